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
-- { the first guest of the day, the one who pays the suitcase }
local firstAndLast = { { "rabbit", "fox" }, { "frog", "lion" }, { "fox", "mouse" }, { "bear", "rabbit" },
  { "cat", "fox" }, { "tiger", "frog" }, { "hamster", "hamster" }, { "panda", "fox" }, { "dog", "hamster" },
  { "fox", "frog" }, { "lion", "panda" }, { "tiger", "hamster" }, { "fox", "frog" }, { "lion" } }
local viewPorts = { 3, 3, 4, 4, 4, 4, 5 }  -- visible orders, by the number of orders completed that day

-- `Emitters` are the contents of the day's suitcase.
local days = {
  { -- merging and completing orders; webs and closed cells; the first stage of the garden
    ViewPorts = { 1, 1, 2, 2, 3, 3, 3, 4 },
    orders = [[
      aa2, ab2, aa3, ab3 aa2, aa4, ab4 +bA1, aa3 ab4, aa5, ab5, aa4 ab4 +cE1, ab5 aa4, aa6, ab5 aa5 +2diamonds, ab6,
      aa6 ab4, ab6 aa5, ? aa4 ab5, ? aa6]] },
  { -- the suitcase brings the tree, and orders now ask for two kinds of items
    Emitters = { "ec1" },
    orders = [[
      ac2, ab5 aa4, ac3, ab5 aa5 +bA1, ac4, ab6, ? aa7 +3diamonds, aa4 ab3, ac5 aa5 +cE2, aa4 ac3, ac4 ab3, ac6,
      ab5 aa4, ac4 aa3, ab5 ac5, ab5, aa5 ac4, ac6 ab4, ? aa4, ? aa6, ? ab4]] },
  { -- the bucket; the inventory stores what isn't needed yet
    Emitters = { "ed1" },
    orders = [[
      ad2, aa5 ab5, ad3, aa5 ac4 +bA1, ad4, ab5 ac4, ? ab7 +3diamonds, aa5, ab6 +cE2, ad4 ac3, ad6 aa5, aa4 ad3,
      ad6, ab5, aa5 ab4, ad6 ac5, aa5, ac5 ab4, ab6 ad4, ? aa4, ? aa6, ? ad5]] },
  { -- the fountain produces by itself; coins and bolts merge like everything else
    Emitters = { "eh1", "bA1", "cE2" },
    orders = [[
      ac5, ab6, ab5 ac4, ac6 aa5 +bA1, ab5, aa6 ac5, ad5, ? aa7 ab5 +3diamonds, ac6 +cE2, ac4 ab4, ad7, ad6 aa4,
      aa5, ab5, ac6 aa4, ac5 ad4, aa6 ab5, ad6 ab4, ac5 ab4, ac6, aa6 ad6, ab4 ad4, ac6 aa4, ad6 aa5 +cE3, ? ac5,
      ? ab6 aa5, ? ac5 ad4]] },
  { -- the teapot is in a gift that takes a minute to open
    Emitters = { "bF1" },
    orders = [[
      af2 ad4, ab6 ac4, af3 ab4, ab6 ac5 +bA1, af4 aa4, aa6 ad5, af5 ac4, ? ad7 aa5 +3diamonds, af6 +cE2, ab4 af4,
      ac6 aa5, ad6 af4, ab5, af5, aa6 ac5, ab4 ad4, af6 ab6, ac6 aa4, aa5 ad4, ad6, af6 ad6, ab4 ac4, aa6 ac4,
      af6 ab5 +cE3, ? af5 aa4, ? ad6 ac5, ? ac5 ab4]] },
  { -- the wand raises an item by a level, the scissors cut it up
    Emitters = { "jA1", "sA1", "ei1" },
    orders = [[
      ac6 aa4, ab4 aa4, ad6 ab5, ad5 +bA1, ab6 ad4, ac5, ? aa7 ac5 +5diamonds, af6 ab4, aa5 +cE2, ab6 af6, af5 ad4,
      ac6 ab5, aa5 ad4, ac6 ad6 +cE2, ab5, aa6 af4, aa5 ac4, ac6 af6, ad5, ad6 aa4, af7, ab5 ac4, aa6,
      ad6 af5 +cE3, ? ab5, ? aa6 ac4, ? ad5]] },
  { -- the anchor
    Emitters = { "bE1" },
    orders = [[
      ae2 ab4, ac6 af4, ae3 aa4, af6 ab6 +bA1, ae4, ad6 ac4, ae5 aa4, ? ad7 ab5 +5diamonds, ae6 ab4 +cE2, af4 ad4,
      ac6 aa5, af5, aa6 ae5, ae5 +cE2, ad6 af5, ac4 ae4, ab6 ac4, af5 ad4, ab6 ae6, ab5, aa6 ae4, ad6 ac6, aa5 ae4,
      af6 ab5, aa6 af5 +cE3, ? ac4 ad4, ? aa6 ac4, ? ad5 af4]] },
  { -- a second plant and a second nest: emitters can be merged too
    Emitters = { "ea1", "eb1" },
    orders = [[
      ad6 af4, ab5, aa7, ab5 ac4 +bA1, ab6 aa4, ad5 ac5, af6 ac6, ? ab7 aa6 +5diamonds, af5 +cE3, ae6 ab5, ad5,
      ac6 af6, ad5 ae5, aa6 ac4 +cE3, af5 aa5, ae6 ad6, ab5 ac4, ad6 ab4, af5 aa4, ae6 ac6, aa5, ae6, ad5 af5,
      ab6 ac6, ad6, aa7 +cE3, ? af5 ab4, ? ae6 ab5, ? ae5 ac4, ? aa6 ad5]] },
  { -- the toolbox, the last new emitter
    Emitters = { "bG1" },
    orders = [[
      ag2, af6 ad4, ag3 ab5, ac7 +bA1, ag4 af4, af6 aa5, ag5, aa7 ad5, ? ag6 ae6 +5diamonds +cE3, ac5 ab5, aa6,
      ag5 ad4, ac7, ae5 af4 +cE3, ag6 ae4, ab5, aa7, ad5, ae6, ac5, ab6 ag6, aa5 af5, ac6, ab5 ae5, ac7 ag5,
      af6 ad4, aa7 +cE3, ? ab5 ad4, ? ae6 aa5, ? af5 ac5, ? ab6]] },
  { -- a second tree; long orders that may take days
    Emitters = { "ec1", "bB1" },
    orders = [[
      ae6 af5, ad5, ab7, ac5 af5 +bA1, ad6 ae4, ab5 aa4, af7 ag5, ae5 ac4, ? aa7 ad6 +5diamonds +cE3, aa6 ag5,
      ab5 ad5, ae6 af6, ac5 ag4, af6 aa4 +cE3, ad5 ae5, ac6 ae6, aa5 ab5, ab6 af4, ad5 ag5, ac7 af5, ac5, ae6,
      ag5 ad4, ag7 aa5, ab5 ac5, aa6, ab6 af6, ad7 +cE3, ? ae5, ? ac6 ab4, ? aa5 ag4, ? af6 ad5]] },
  { -- a second bucket; a chain's last item has an order of its own
    Emitters = { "ed1", "ae6", "ae6" },
    orders = [[
      ae6 ab5, ad5 ac4, af7 ag5, aa5 ad4 +bA1, ae6 ac4, ae5 ab5, aa7 ag5, af5, ? af7 ac6 +8diamonds +cE3, aa6 ae4,
      ad5 ab5, ag7 ab5, af5 ae5, ac6 ag5 +cE3, ac5, ad7, aa5, ag6 ae4, ad5 af4, ab6 ag6, aa5 ab4, ac6, af5 ad5, aa7,
      ae5 ag4, ab6 ae5, ac6 aa6, ad7 af5 +cE3, ? ab5 ag4, ? ae6 af4, ? ac5 aa4, ? ad6 ab5]] },
  { -- a second teapot
    Emitters = { "ef1", "bB1" },
    orders = [[
      ac6, af5 ae5, ag7 ad5, aa5 ad4 +bA1, ag6, ab5, af7, aa5, ac6 ae4 +cE3, ? ag7 ab6 +8diamonds, aa5 ad4, ae6 ad6,
      af5, ac6 +cE3, ae5, ac7, ab5 ag5, af6 aa5, ad5 af4, ag6 ac6, ab5 ae5, aa6 ac5, ag5 ad4, ae6 ab6, af5, ae6 af5,
      aa7, ab7 ad5 +cE3, ? aa5 ac5, ? ad6, ? ag5 ac4, ? ag6 aa4]] },
  { -- a second anchor; the feast is prepared
    Emitters = { "ee1", "ei1" },
    orders = [[
      ae6, ab5, af7, ab5 ac5 +bA1, aa6, ad5 ag5, aa7, af5, ae6 +cE3, ? ab7 ae6 +8diamonds, ag5 ad4, ab7 ac5,
      af5 ad5, ac6 aa4 +cE3, ag5 af4, ac7, aa5, ae6 af4, ab5 ae5, ag6 ac6, ab5, ad6 ag4, ae5, af6 ad6, aa5, af6,
      aa7, ad7 ag5 +cE3, ? ab5 ae4, ? ac6 ad5, ? ab5 ae5, ? ac6 ag4]] },
  { -- a second toolbox; the feast
    Emitters = { "eg1", "bB1" },
    orders = [[
      af6, aa5 ab5, ag6 ac6, ae5 +bA1, ad6 af4, ae5 aa4, ad7 ac5, ag5 ab4, ab6 +cE3, ? aa7 af6 +8diamonds, ac5, af7,
      ad5 ae4, aa6 ac4 +cE3, ag5 ab4, ad6 aa6, ae5, ag6 af4, ac5, af6 aa6, ad5, ag6 ae4, ab5 ac5, ae6 aa4, ag7 ab5,
      ad5 af5, ad6 ac5, ab5 aa5, ag7 aa7 +bB1 +25diamonds, ? ae6, ? ab5 ac4, ? af6 ag5, ? ae5, ? ad6, ? af5 ac5]] },
}

-- In energy: 0.8 for level 1, twice as much for each further level.
local function cost(key) return 0.8 * 2 ^ (tonumber(key:match "%d+$") - 1) end
local function round(x)
  local step = x < 20 and 1 or x < 100 and 5 or x < 400 and 10 or 20
  return math.floor(x / step + 0.5) * step
end

-- Returns this guest, or else the next in turn, and moves them to the end of the queue. If it would be `busy`, whose other
-- order is visible at the same time, Hanna comes instead.
local function takeTurn(guest, busy)
  for i, other in ipairs(guests) do
    if other == (guest or guests[1]) then
      table.insert(guests, table.remove(guests, i))
      break
    end
  end
  local chosen = guest or guests[#guests]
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
  local first, last = table.unpack(firstAndLast[number] or {})
  for _, guest in ipairs(day.Guests or {}) do guests[#guests + 1] = guest end
  day.ViewPorts = day.ViewPorts or viewPorts
  day.Tasks = {}
  local texts, required = {}, 0
  for text in day.orders:gmatch "[^,]+" do
    texts[#texts + 1] = text
    if not text:find "?" then required = #texts end
  end
  for i, text in ipairs(texts) do
    local paysSuitcase = i == required and number < #days
    local isBesideLast = i < required and i > required - 5  -- at most five orders are visible
    day.Tasks[i] = order(text, i == 1 and first or paysSuitcase and last or nil, isBesideLast and last, paysSuitcase)
  end
end
story = days
