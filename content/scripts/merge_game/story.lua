-- The orders of the story, day by day; read by merge_game_tasks.lua. Commas separate orders, spaces the items of one
-- order.
--   ?    optional: the next day begins without it
--   +    an extra reward besides gold and experience, which are calculated from the items
-- The last order of a day that isn't optional also pays the suitcase, which begins the next day.
--
-- Guests take turns, on the first day in the order that the tutorial's texts assume. Lotte and Hanna have cards of
-- their own beside the orders. Never add a guest to this list, which would give them orders that players already have:
-- let them join with a new day instead, by `Guests = { "owl" }`.
local guests = { "rabbit", "bear", "panda", "fox", "tiger", "dog", "koala", "cat", "lion", "frog" }
local viewPorts = { 3, 3, 4, 4, 4, 4, 5 }  -- visible orders, by the number of orders completed that day

-- `Emitters` are the contents of the day's suitcase. `First` is the guest of the day's first order, `Last` the one who
-- pays the next suitcase, or ends the story. Guests who are `Away` have no order that day.
local days = {
  { -- merging and completing orders; webs and closed cells; the first stage of the garden
    ViewPorts = { 1, 1, 2, 2, 3, 3, 3, 4 },
    First = "rabbit", Last = "fox",
    orders = [[
      aa2, ab2, aa3, ab3 aa2, aa4, ab4 +bA1, aa3 ab4, aa5, ab5, aa4 ab4 +cE1, ab5 aa4, aa6, ab5 aa5 +2diamonds, ab6,
      aa5, ab5 aa5, ? aa4 ab5, ? aa6]] },
  { -- the suitcase brings the tree, and orders now ask for two kinds of items
    Emitters = { "ec1" },
    First = "frog", Last = "lion",
    orders = [[
      ac2, ab5 aa4, ac3, ab5 aa5 +bA1, ac4, ab6, ? aa7 +3diamonds, aa4 ab3, ac5 aa5 +cE2, aa4 ac3, ac4 ab3, ac6,
      ab5 aa4, ac4 aa3, ab5 ac5, ab5, aa5 ac4, ac6 ab4, ? aa4, ? aa6, ? ab4]] },
  { -- the bucket; the inventory stores what isn't needed yet
    Emitters = { "ed1" },
    First = "fox", Last = "mouse",
    orders = [[
      ad2, aa5 ab5, ad3, aa5 ac4 +bA1, ad4, ab5 ac4, ? ab7 +3diamonds, aa5, ab6 +cE2, ad4 ac3, ad6 aa5, aa4 ad3,
      ad6, ab5, aa5 ab4, ad6 ac5, aa5, ac5 ab4, ab6 ad4, ? aa4, ? aa6, ? ad5]] },
  { -- the fountain produces by itself; coins and bolts merge like everything else
    Emitters = { "eh1", "bA1", "cE2" },
    First = "bear", Last = "rabbit",
    orders = [[
      ac5, ab6, ab5 ac4, ac6 aa5 +bA1, ab5, aa6 ac5, ad5, ? aa7 ab5 +3diamonds, ac6 +cE2, ac4 ab4, ad7, ad6 aa4,
      aa5, ab5, ac6 aa4, ac5 ad4, aa6 ab5, ad6 ab4, ac5 ab4, ac6, aa6 ad6, ab4 ad4, ac6 aa4, ad6 aa5 +cE3, ? ac5,
      ? ab6 aa5, ? ac5 ad4]] },
  { -- the teapot is in a gift that takes a minute to open
    Emitters = { "bF1" },
    First = "cat", Last = "fox",
    orders = [[
      af2 ad4, ab6 ac4, af3 ab4, ab6 ac5 +bA1, af4 aa4, aa6 ad5, af5 ac4, ? ad7 aa5 +3diamonds, af6 +cE2, ab4 af4,
      ac6 aa5, ad6 af4, ab5, af5, aa6 ac5, ab4 ad4, af6 ab6, ac6 aa4, aa5 ad4, ad6, af6 ad6, ab4 ac4, aa6 ac4,
      af6 ab5 +cE3, ? af5 aa4, ? ad6 ac5, ? ac5 ab4]] },
  { -- the wand raises an item by a level, the scissors cut it up
    Emitters = { "jA1", "sA1", "ei1" },
    First = "tiger", Last = "frog",
    orders = [[
      ac6 aa4, ab4 aa4, ad6 ab5, ad5 +bA1, ab6 ad4, ac5, ? aa7 ac5 +5diamonds, af6 ab4, aa5 +cE2, ab6 af6, af5 ad4,
      ac6 ab5, aa5 ad4, ac6 ad6 +cE2, ab5, aa6 af4, aa5 ac4, ac6 af6, ad5, ad6 aa4, af7, ab5 ac4, aa6,
      ad6 af5 +cE3, ? ab5, ? aa6 ac4, ? ad5]] },
  { -- the anchor
    Emitters = { "bE1" },
    First = "hamster", Last = "hamster",
    orders = [[
      ae2 ab4, ac6 af4, ae3 aa4, af6 ab6 +bA1, ae4, ad6 ac4, ae5 aa4, ? ad7 ab5 +5diamonds, ae6 ab4 +cE2, af4 ad4,
      ac6 aa5, af5, aa6 ae5, ae5 +cE2, ad6 af5, ac4 ae4, ab6 ac4, af5 ad4, ab6 ae6, ab5, aa6 ae4, ad6 ac6, aa5 ae4,
      af6 ab5, aa6 af5 +cE3, ? ac4 ad4, ? aa6 ac4, ? ad5 af4]] },
  { -- a second plant and a second nest: emitters can be merged too
    Emitters = { "ea1", "eb1" },
    First = "panda", Last = "fox",
    orders = [[
      ad6 af4, ab5, aa7, ab5 ac4 +bA1, ab6 aa4, ad5 ac5, af6 ac6, ? ab7 aa6 +5diamonds, af5 +cE3, ae6 ab5, ad5,
      ac6 af6, ad5 ae5, aa6 ac4 +cE3, af5 aa5, ae6 ad6, ab5 ac4, ad6 ab4, af5 aa4, ae6 ac6, aa5, ae6, ad5 af5,
      ab6 ac6, ad6, aa7 +cE3, ? af5 ab4, ? ae6 ab5, ? ae5 ac4, ? aa6 ad5]] },
  { -- the toolbox, the last new emitter
    Emitters = { "bG1" },
    First = "dog", Last = "hamster",
    orders = [[
      ag2, af6 ad4, ag3 ab5, ac7 +bA1, ag4 af4, af6 aa5, ag5, aa7 ad5, ? ag6 ae6 +5diamonds +cE3, ac5 ab5, aa6,
      ag5 ad4, ac7, ae5 af4 +cE3, ag6 ae4, ab5, aa7, ad5, ae6, ac5, ab6 ag6, aa5 af5, ac6, ab5 ae5, ac7 ag5,
      af6 ad4, aa7 +cE3, ? ab5 ad4, ? ae6 aa5, ? af5 ac5, ? ab6]] },
  { -- a second tree; long orders that may take days
    Emitters = { "ec1", "bB1" },
    First = "fox", Last = "frog",
    orders = [[
      ae6 af5, ad5, ab7, ac5 af5 +bA1, ad6 ae4, ab5 aa4, af7 ag5, ae5 ac4, ? aa7 ad6 +5diamonds +cE3, aa6 ag5,
      ab5 ad5, ae6 af6, ac5 ag4, af6 aa4 +cE3, ad5 ae5, ac6 ae6, aa5 ab5, ab6 af4, ad5 ag5, ac7 af5, ac5, ae6,
      ag5 ad4, ag7 aa5, ab5 ac5, aa6, ab6 af6, ad7 +cE3, ? ae5, ? ac6 ab4, ? aa5 ag4, ? af6 ad5]] },
  { -- a second bucket; a chain's last item has an order of its own
    Emitters = { "ed1", "ae6", "ae6" },
    First = "lion", Last = "panda",
    orders = [[
      ae6 ab5, ad5 ac4, af7 ag5, aa5 ad4 +bA1, ae6 ac4, ae5 ab5, aa7 ag5, af5, ? af7 ac6 +8diamonds +cE3, aa6 ae4,
      ad5 ab5, ag7 ab5, af5 ae5, ac6 ag5 +cE3, ac5, ad7, aa5, ag6 ae4, ad5 af4, ab6 ag6, aa5 ab4, ac6, af5 ad5, aa7,
      ae5 ag4, ab6 ae5, ac6 aa6, ad7 af5 +cE3, ? ab5 ag4, ? ae6 af4, ? ac5 aa4, ? ad6 ab5]] },
  { -- a second teapot
    Emitters = { "ef1", "bB1" },
    First = "tiger", Last = "hamster",
    orders = [[
      ac6, af5 ae5, ag7 ad5, aa5 ad4 +bA1, ag6, ab5, af7, aa5, ac6 ae4 +cE3, ? ag7 ab6 +8diamonds, aa5 ad4, ae6 ad6,
      af5, ac6 +cE3, ae5, ac7, ab5 ag5, af6 aa5, ad5 af4, ag6 ac6, ab5 ae5, aa6 ac5, ag5 ad4, ae6 ab6, af5, ae6 af5,
      aa7, ab7 ad5 +cE3, ? aa5 ac5, ? ad6, ? ag5 ac4, ? ag6 aa4]] },
  { -- a second anchor
    Emitters = { "ee1", "ei1" },
    First = "fox", Last = "frog",
    orders = [[
      ae6, ab5, af7, ab5 ac5 +bA1, aa6, ad5 ag5, aa7, af5, ae6 +cE3, ? ab7 ae6 +8diamonds, ag5 ad4, ab7 ac5,
      af5 ad5, ac6 aa4 +cE3, ag5 af4, ac7, aa5, ae6 af4, ab5 ae5, ag6 ac6, ab5, ad6 ag4, ae5, af6 ad6, aa5, af6,
      aa7, ad7 ag5 +cE3, ? ab5 ae4, ? ac6 ad5, ? ab5 ae5, ? ac6 ag4]] },
  { -- a second toolbox. The story once ended here, so the order with the suitcase follows all others
    Emitters = { "eg1", "bB1" },
    First = "lion", Last = "fox",
    orders = [[
      af6, aa5 ab5, ag6 ac6, ae5 +bA1, ad6 af4, ae5 aa4, ad7 ac5, ag5 ab4, ab6 +cE3, ? aa7 af6 +8diamonds, ac5, af7,
      ad5 ae4, aa6 ac4 +cE3, ag5 ab4, ad6 aa6, ae5, ag6 af4, ac5, af6 aa6, ad5, ag6 ae4, ab5 ac5, ae6 aa4, ag7 ab5,
      ad5 af5, ad6 ac5, ab5 aa5, ag7 aa7 +bB1 +25diamonds, ? ae6, ? ab5 ac4, ? af6 ag5, ? ae5, ? ad6, ? af5 ac5,
      ae6 ad5 +cE3]] },
  { -- Finn brings the mail of weeks: three parcels, and orders from all chains
    Emitters = { "bA1", "bA1", "bA1" },
    First = "fox", Last = "rabbit",
    orders = [[
      ae5 aa4, af6, ac6 ab5, ag5, ad6 ac5 +cE2, aa7, ab5 ae4, ag6 af5 +3diamonds, ad5, ac6, ae6 ad5, ab7 +cE3, ? ac6,
      ? af5 ad4, ? ae5]] },
  { -- Bruno bakes: every order includes something sweet
    Emitters = { "ei1" },
    First = "bear", Last = "hamster",
    orders = [[
      af5 ac4, af6, ab6 af4, af5, ? af7 ac6 +8diamonds, ac5 af5, af6 ad5 +cE2, aa4 af4, ac6 af5, ae5 af5, af6 ag5,
      af7 +cE3, ? ag5 af4, ? af6, ? ac6 af5]] },
  { -- Cleo has an afternoon off: many small orders
    Emitters = { "cE3" }, Away = { "cat" },
    First = "panda", Last = "dog",
    orders = [[
      ad5, aa5 ag4, ac5, ae5, ab5 ad4 +bA1, ag5, af5 ac4, aa5, ad5 ae4 +3diamonds, ab5, ac5 ag5, aa6, ae5 aa5, ag6,
      ac5, ad6, ab6 +cE3, ? ad5, ? aa6, ? ac5]] },
  { -- Cleo is back, and knows all fish by name: sea life
    Emitters = { "bB1" },
    First = "cat", Last = "tiger",
    orders = [[
      ad6, ab5 ad4, ad5 ae5, ad7, ag5 ad4 +cE2, ad6 af5, aa6, ? ad8 +8diamonds, ad5 ac5, ae6 ad5, ag5, ad6 ac5,
      ad7 aa4 +cE3, ? ad6, ? ag5 ad5, ? af5]] },
  { -- somebody's birthday: two sundaes merge into the cake, which has a guest of its own
    Emitters = { "af7", "af7" },
    First = "hamster", Last = "koala",
    orders = [[
      ac6, aa5 af4, ab6 ac5, ag6, ae5 ad5 +bA1, aa7, ac5, ag5 ab5 +3diamonds, ad6 ae5, af5, ab6, ac7 aa4 +cE3,
      ? ae5 ag4, ? ab6, ? ad5 aa5]] },
  { -- the flower show: every order includes a flower
    Emitters = { "jA1" },
    First = "rabbit", Last = "lion",
    orders = [[
      aa5, aa6 ac5, aa5 ae5, aa7, ab5 aa4, aa6 ag5 +cE2, ad5 aa5, ? aa8 af5 +8diamonds, aa6, af6 aa5, ab6 aa4, ag5 aa5,
      aa7 ac5 +cE3, ? aa5 ad4, ? aa6, ? ag5 aa5]] },
  { -- Oskar builds stairs: each order is a step larger than the last
    Emitters = { "sA1", "bA1" },
    First = "dog", Last = "fox",
    orders = [[
      ag4, ac5, ag5 aa4, ad5 ae5, ab6 ac4, ag6 ad5 +cE2, ae6 aa6, ag7 af4 +5diamonds, ab7 ag5 +cE3, ? af5, ? ae5 ab5,
      ? aa6, ? ag6 ac5]] },
  { -- it rains, and everybody needs a roof: homes, and two that merge into the castle
    Emitters = { "ag7", "ag7" },
    First = "tiger", Last = "frog",
    orders = [[
      ag5, ag6 ab5, ac5 ag4, ag6, ? ag7 ae6 +8diamonds, ad6 ag5 +bA1, aa5 ag5, ab7, ag5 af5, ag6 ac6, ae5 aa4, ae5,
      ag6 ad5, ag7 +cE3, ? ag5 ad4, ? ab6, ? ag5]] },
  { -- Milo is away, to see a sunrise from its beginning; birds for those who get up early
    Emitters = { "bB1" }, Away = { "koala" },
    First = "frog", Last = "panda",
    orders = [[
      ab5, ab6 ac5, ae6, ab5 ag5, ab7, ad5 ab4 +cE2, ab6 af5, aa6, ab5 ac5 +3diamonds, ae5 ab5, ag5 ab5, ac6,
      ab7 ad5 +cE3, ? ab6, ? aa5 ab4, ? ag6]] },
  { -- Milo is back, and slept through it; boats, so that he is nearer next time
    Emitters = { "cE3", "bA1" },
    First = "koala", Last = "cat",
    orders = [[
      ae5, ac6 ad5, ae6 aa5, ag5, ? ab8 +8diamonds, ae5 af5 +cE2, ac7, ae6, ad6 ab5, ae5 ag5, aa6 ac5, ag5 ae5, af6,
      ae6 ab6 +cE3, ? ae5, ? ad6, ? af5 ae4]] },
  { -- Theo counts to three: three orders of each size, and three currencies in the suitcase
    Emitters = { "cG3", "cE3", "cD2" },
    First = "frog", Last = "bear",
    orders = [[
      aa5, ac5, ae5, ab6, ad6, ag6 +bA1, af5 aa5, ac5 ab5, ae5 ad5 +3diamonds, aa6 ag5, ab6 af5, ac6 ad5, ae6 aa6,
      ab7, ac7 +cE3, ? ad5, ? ag5, ? af5]] },
  { -- the regatta: boats, and two ferries that merge into the cruise ship. Leopold sails with it
    Emitters = { "ae6", "ae6" },
    First = "tiger", Last = "lion",
    orders = [[
      ae5 ad5, ae6, ab6 ae4, ad7, ae5 ac5 +cE2, ae6 ag5, aa6 ae5, ? ad8 ae5 +8diamonds, ae5, ad6 ae6, af6, ab5, ag5 ae6,
      ad7 ae5 +cE3, ? ae5 aa5, ? ad6, ? ae6]] },
  { -- Leopold is away; Hanna packs two picnic baskets for those who stay
    Emitters = { "ei1", "ei1" }, Away = { "lion" },
    First = "hamster", Last = "rabbit",
    orders = [[
      ac6, af5 ac5, aa6 ad5, ac7, ag5 af5 +bA1, ab6 ac5, af7, ac5 ae5 +3diamonds, ad6 af5, ac6, ac5 ab5, ad6,
      aa7 ac6 +cE3, ? af6, ? ac5 ag5, ? ab6]] },
  { -- the harvest: fruit, and two pineapples that merge into the watermelon
    Emitters = { "ac8", "ac8" }, Away = { "lion" },
    First = "bear", Last = "dog",
    orders = [[
      ac6 ag5, ac7, ac5 ab5, aa6 ac6, ? ac8 af6 +10diamonds, ac5 ad5 +cE2, af6 ac5, ac7, ae6 ac5, ab6, ac6 ag5, af5,
      ac6 ab6, ac7 ad5 +cE3, ? ac6, ? aa5 ac5, ? ae6]] },
  { -- Pia paints the bay: an item of each chain, then a larger one of each
    Emitters = { "jA1", "bA1" }, Away = { "lion" },
    First = "panda", Last = "fox",
    orders = [[
      aa5, ab5, ac5, ad5, ae5, af5, ag5 +bA1, aa7, ab6, ac7, ad6, ae6, af7, ag6 ac6 +5diamonds +cE3, ? ad6, ? ab6,
      ? aa5 af5]] },
  { -- Leopold is back, with a lotus from another castle's pond
    Emitters = { "aa9" },
    First = "lion", Last = "mouse",
    orders = [[
      ag6, aa6 ae5, ab7, ad5 ag5, ? aa8 ab7 +10diamonds, af6 aa5 +cE2, ae6 ac5, aa7, ag6 ad5, ab5, ac6 af6, ad5,
      ac6 ag5, ag7 aa5 +cE3, ? ae6, ? ac6 ab5, ? ad6]] },
  { -- Lotte likes to count: many orders
    Emitters = { "cD3", "bA1" },
    First = "mouse", Last = "koala",
    orders = [[
      ab5, ac5 ad4, ag5, af5, aa5 ae5, ad5, ac6, ab5 ag4 +cE2, ae5, af5 aa5, ad6, ac5, ag5 ae4 +3diamonds, ab6, aa6,
      af6, ae5 ad5 +bA1, ac6, ag6, ab7 +cE3, ? ac6, ? aa5 ag5, ? ad6]] },
  { -- the highest tide of the year: sea life, and two dolphins that merge into the whale
    Emitters = { "ad8", "ad8" },
    First = "cat", Last = "tiger",
    orders = [[
      ad6 ae5, ad7, aa6 ad5, ae6 ab5, ? ad8 ag6 +10diamonds, ad6 af5 +cE2, ac7, ad5 ae6, ad7 aa5, ag6, ad6 ac5, ab5,
      ag5 ad6, ad7 ae6 +cE3, ? ad6, ? ab5 ad5, ? ae6]] },
  { -- the long table needs wood, and a boat to fetch it: homes and boats
    Emitters = { "bB1", "sA1" },
    First = "dog", Last = "tiger",
    orders = [[
      ag6, ae5 ag5, ag7, ab6 ae5, af6 ag5 +cE2, ae6, ag6 ad5 +3diamonds, ac7, ag5 aa6, ae6 ag6, ab6 ac5, ac6, ae6 ab5,
      ag7 af5 +cE3, ? ag6, ? ae6, ? ad5 ag5]] },
  { -- nobody is in a hurry: few orders, but long ones
    Emitters = { "cE3", "ei1" },
    First = "koala", Last = "cat",
    orders = [[
      ab7 ac6, aa6, ad7 ag5 +3diamonds, af6 ae5 +bA1, ab8, ac6, ag6, ae6 ad5, aa7 af6 +3diamonds +cE3, ? ae6, ? ad6 ag6,
      ? ab6]] },
  { -- the parrot repeats everything: each order returns a level higher
    Emitters = { "ab8" },
    First = "fox", Last = "frog",
    orders = [[
      ab5, ab6, ad5 ab5, ad6 ab6, ac6 +cE2, ac7, ag5 ab5, ag6 ab6, ? ab8 ad6 +10diamonds, af5, af6, ac5 ab5,
      ac6 ab6, ae5 ab6, ae6 ab7 +cE3, ? aa5, ? aa6, ? ac5 ab5]] },
  { -- Rosie sows for next year: larger flowers
    Emitters = { "jA1", "bB1" },
    First = "rabbit", Last = "bear",
    orders = [[
      aa6, ac5 aa5, aa7, ad6 aa5, aa6 ae5 +bA1, ag6 aa6, ab7, aa5 af5 +5diamonds, aa7 ac5, ae6, aa6 ad5, ac6, ag5 aa6,
      aa8 +cE3, ? aa6 ag5, ? ab6, ? aa5 ac5]] },
  { -- the carousel turns: the same orders come round again and again
    Emitters = { "cG3", "cE3", "bA1" },
    First = "hamster", Last = "panda",
    orders = [[
      af6 aa5, ab6, ac7, af6 ad5, ab6 +cE2, ac7 ae5, af6 ag5, ? af7 ab7 +10diamonds, ab6, ac7 aa5, af6, ab6 ad5,
      af6 ae5, ab6, ac7 +cE3, ? af6, ? ab6 ag5, ? ac6]] },
  { -- Theo rehearses with the band: always two items of the same level
    Emitters = { "bB1", "bA1" },
    First = "frog", Last = "lion",
    orders = [[
      ab5 ae5, ac6 ad6, ag5 aa5, af6 ab6, ad5 ac5 +cE2, ae6 ag6, aa6 af6, ab5 ad5 +5diamonds, ac6 ae6, ag6 aa6, ae5 af5,
      af6 ag6, ad5 ag5, ab7 ad7 +cE3, ? ac5 af5, ? aa5 ag5, ? ae6 ad6]] },
  { -- Bruno has lit all ovens: larger sweets
    Emitters = { "ei1", "af6" },
    First = "bear", Last = "hamster",
    orders = [[
      af6 ac5, af7, ab6 af5, ac6 af6, aa7 +bA1, af6 ad5, ac7 af5, ag6 +5diamonds, af7, ae6 af5, ac6, ab6, ad5 af6,
      af7 ac6 +cE3, ? af6 aa5, ? ab6, ? ac6 af5]] },
  { -- Tara's boat is ready, and Milo rows out in it before the sun is up
    Emitters = { "ae6", "bB1" }, Away = { "koala" },
    First = "tiger", Last = "dog",
    orders = [[
      ae6, ad6 ae5, ag7, ae6 ab6, aa6 +cE2, ae5 ac6, ad7, ae6 af5, ? ad8 ae6 +10diamonds, ab6 ag5, ae6, aa7 ae6,
      ad6 af5, ac6, ag5 ae5, ae6 ag6 +cE3, ? ae5, ? ad6 ac5, ? ab6]] },
  { -- Milo has seen the whole sunrise, and Pia wants its colors: flowers, birds and fruit
    Emitters = { "jA1", "cE3" },
    First = "koala", Last = "panda",
    orders = [[
      ac7, aa6 ab5, af6, ad7 ac5, ab6 +bA1, aa7 ae5, ac6 ag6, ab7 +5diamonds, af6 ad5, aa6, ac7 af6, ag6, ad6, af6 ag5,
      ab7 aa6 +cE3, ? ac6, ? af6 ad5, ? aa6]] },
  { -- flowers for the table, and another lotus: two of them merge into the bouquet
    Emitters = { "aa9" },
    First = "rabbit", Last = "fox",
    orders = [[
      aa7, ag6 ad5, aa6 ac6, ab7, aa6 ae6 +cE2, ? aa8 ac7 +12diamonds, af6, aa7 ag5, ad6, aa6 ab6, ac7 ae5, af6 aa5,
      ag6, aa6 ab5, aa8 +cE3, ? aa6, ? ag6 af5, ? ad6]] },
  { -- Finn carries out the invitations, and everybody sends something along
    Emitters = { "bA1", "bA1", "bB1" },
    First = "fox", Last = "mouse",
    orders = [[
      ab6 ac5, ad6 ae5, af6 ag5, aa7, ac6 ad5 +bA1, ag6 ab6, ae6 af5, ac7 aa5 +5diamonds, ad6, ab7, ag6 ae5, af6 ac6,
      aa6, ac5 ag6, ad7 ab6 +cE3, ? aa6, ? ag5 ae5, ? af6]] },
  { -- the evening before the feast: two parrots merge into the peacock
    Emitters = { "ab8", "ab8" },
    First = "lion", Last = "cat",
    orders = [[
      ag7, ab6 af5, ac6 ae6, ad7, aa6 ag5 +cE2, ab7 ac5, af6, ae6 ad6, ag7 aa5, ac6, ? ab8 af7 +12diamonds, ad6 ab6,
      ag6, ab6 ae5, aa7 af6 +cE3, ? ag6, ? ac6 ae5, ? ad6]] },
  { -- the feast: one long table, a band, and a place for everybody. Finn has no mail, and stays
    Emitters = { "bB1", "bB1", "ei1" },
    First = "lion", Last = "fox",
    orders = [[
      ag6 af5, ab7, ac6 ad6, ae6, aa7 af5 +bA1, ad6 ag6, ac7, ab6 ae6, af7, ag7 aa6 +cE3, ad7, ae6 ac6, ab7 af6, aa6,
      ac7 ad6, ag6, ? aa8 ag7 +12diamonds, af6, ag6 ab6, ae6 aa6, aa8 af7 +bB1 +50diamonds, ? ab6, ? ac6 ag5, ? ad6,
      ? af6 aa5, ? ae6, ? ag6 ad5]] },
}

-- In energy: 0.8 for level 1, twice as much for each further level.
local function cost(key) return 0.8 * 2 ^ (tonumber(key:match "%d+$") - 1) end
local function round(x)
  local step = x < 20 and 1 or x < 100 and 5 or x < 400 and 10 or 20
  return math.floor(x / step + 0.5) * step
end

local function leaveQueue(guest)
  for i, other in ipairs(guests) do
    if other == guest then return table.remove(guests, i) end
  end
end

-- Returns this guest, or else the next in turn, and moves them to the end of the queue. If it would be `busy`, whose
-- other order is visible at the same time, Hanna comes instead.
local function takeTurn(guest, busy)
  local chosen = guest or guests[1]
  if leaveQueue(chosen) then guests[#guests + 1] = chosen end
  return chosen == busy and "hamster" or chosen
end

-- Optional orders that pay diamonds stay open for days. Their guest rejoins the queue only after two more such orders,
-- so that no guest has two orders at once.
local waiting = {}
local function takeLongTurn()
  local guest = table.remove(guests, 1)
  waiting[#waiting + 1] = guest
  if #waiting > 2 then guests[#guests + 1] = table.remove(waiting, 1) end
  return guest
end

local function order(text, guest, busy, paysSuitcase)
  local energy, items, reward, gifts = 0, {}, {}, {}
  for number, what in text:gmatch "%+(%d*)(%a+%d*)" do
    if what == "diamonds" then reward[what] = tonumber(number) else gifts[what] = 1 end
  end
  for key in text:gsub("%+%S+", ""):gmatch "%a+%d+" do
    items[#items + 1] = key
    energy = energy + cost(key)
  end
  if paysSuitcase then gifts.bM1 = 1 end
  if next(gifts) then reward.mg_items = gifts end
  reward.gold, reward.xp_points = round(energy + 1), round(energy / 4 + 1)
  local isLong = text:find "?" and reward.diamonds
  return { CharName = isLong and takeLongTurn() or takeTurn(guest, busy), Items = items, Reward = reward,
    PiggyBankReward = math.max(1, math.floor(energy / 25 + 0.5)), Required = not text:find "?" }
end

for number, day in ipairs(days) do
  for _, guest in ipairs(day.Guests or {}) do guests[#guests + 1] = guest end
  local away = {}
  for _, guest in ipairs(day.Away or {}) do away[#away + 1] = leaveQueue(guest) end
  day.ViewPorts = day.ViewPorts or viewPorts
  day.Tasks = {}
  local texts, required = {}, 0
  for text in day.orders:gmatch "[^,]+" do
    texts[#texts + 1] = text
    if not text:find "?" then required = #texts end
  end
  for i, text in ipairs(texts) do
    local isBesideLast = i < required and i > required - 5  -- at most five orders are visible
    local guest = i == 1 and day.First or i == required and day.Last or nil
    day.Tasks[i] = order(text, guest, isBesideLast and day.Last, i == required and number < #days)
  end
  table.move(away, 1, #away, #guests + 1, guests)
end
story = days
