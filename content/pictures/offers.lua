-- Windows with offers and rewards: their scenery and animated parts.
local film = require "pictures/offers/film"
local harvest = require "pictures/offers/harvest"
local people = require "pictures/people/people"
local pig = require "pictures/offers/pig"
local scene = require "pictures/offers/scene"
local stall = require "pictures/offers/stall"
local street = require "pictures/offers/street"
local study = require "pictures/offers/study"

-- --- Lotte's piggy bank

group{ "piggy_bank_win", quality = 92 }
scene.mark("study", 430, study.draw)

-- The parts of the pig around its centre: { name, x, y, width, height }, and the function that draws them
for _, part in ipairs{
  { "body", -176, -272, 352, 296, pig.body }, { "face", -122, -42, 244, 146, pig.face },
  { "face_blinks", -122, -42, 244, 146, function() return pig.face(true) end },
  { "ear_left", -52, -80, 88, 104, function() return pig.ear(-1) end },
  { "ear_right", -36, -80, 88, 104, function() return pig.ear(1) end }, { "tail", -42, -40, 84, 72, pig.tail },
} do
  begin()
  mark{ part[1], w = part[4], h = part[5], at(-part[2], -part[3], part[6]()) }
end
begin()
mark{ "diamonds", w = 104, h = 84, at(52, 80, pig.diamonds()) }
begin()
mark{ "mark", w = 46, h = 46, disc(23, 25, 22, "#3B2412", { blur = 2, opacity = 0.35 }) ..
  disc(23, 23, 22, "#FFFFFF") ..
  disc(23, 23, 18, "#FFE58A #FFB52E") .. emoji("1f511", 23, 23, 27) }

-- --- Finn's parcels

group{ "rewards_marathon_win", quality = 92 }
scene.mark("street", 344, street.draw)
begin()
mark{ "fence", w = 700, h = 122, margin = 6, scale = 1.6, street.fence() }
begin()
mark{ "finn", w = 300, h = 340, people.draw("fox", "1f4e6") }
begin()
mark{ "parcels", w = 290, h = 176, at(150, 164, street.parcels()) }

-- Strong colours, since C++ changes the hue of every second free parcel.
local dot = disc(0, 0, 6, "#FFFFFF")
local star = shape("M0 -11L3 -4L11 -3L5 2L7 10L0 6L-7 10L-5 2L-11 -3L-3 -4Z", "#FFFFFF")
for name, look in sorted{
  marathon_free = { "#7FDCF8 #3FB4EA #1F86CC", "#0F4A80", "#FFF3B8 #FFD24A #FFF3B8", "#B9690F", dot },
  marathon_paid = { "#FFE48A #FFC23D #F3961F", "#9A4A08", "#FF8FA8 #E23F63 #FF8FA8", "#8E1838", star },
} do
  begin()
  mark{ name, w = 200, h = 312, margin = { 8, 6, 8, 14 },
    area(0, 6, 200, 312, 28, "#3B2412", { blur = 4, opacity = 0.4 }) ..
    street.card(table.unpack(look)) }
end

-- A lock in two pieces, and a tick for collected parcels
begin()
mark{ "lock_bow", w = 52, h = 50, line("M9 46V25A17 17 0 0 1 43 25V46", "#6F7F93", 14) ..
  line("M9 46V25A17 17 0 0 1 43 25V46", "#C9D5E2", 9) .. line("M12 24A15 15 0 0 1 26 11", "#FFFFFF", 3.5) }
begin()
mark{ "lock_body", w = 72, h = 58, margin = { 6, 4, 6, 10 },
  area(0, 5, 72, 56, 15, "#3B2412", { blur = 3, opacity = 0.4 }) ..
  solid("M14 0H58Q72 0 72 14V42Q72 58 56 58H16Q0 58 0 42V14Q0 0 14 0Z", "#FFE58A #FFC23D #EE9420",
    { depth = 7, shade = "#8A4A08" }) .. disc(36, 25, 8, "#7A3F0A") .. area(32.5, 26, 7, 18, 3.5, "#7A3F0A") }
begin()
mark{ "done", w = 104, h = 104, margin = 8, disc(52, 57, 51, "#28661A", { blur = 3, opacity = 0.45 }) ..
  disc(52, 52, 52, "#FFFFFF") .. ball(52, 52, 44, 44, "#B6EE78 #6CC93C #3F9E28") ..
  line("M32 54L46 68L73 38", "#FFFFFF", 12) }

-- --- Film night

group{ "ads_marathon_win", quality = 92 }
scene.mark("evening", 860, film.draw)
begin()
mark{ "duckling", w = 130, h = 132, at(60, 106, film.hero(), 0.31) }
begin()
mark{ "theo", w = 300, h = 340, people.draw("frog", "1f37f") }
begin()
mark{ "stand", w = 250, h = 120, margin = { 4, 40, 4, 6 }, film.stand() }
begin()
mark{ "stones", w = 150, h = 86, margin = 6, film.stones() }
panel{ "reward_back1", 26, w = 72, h = 108, corners = { 30, 30, 30, 30 }, margin = { 8, 6, 8, 12 }, shadow = "small",
  { fill = "#FFFBF0 #FFEFCF", edge = "#E9C48F", line = 3 } }
panel{ "reward_back2", 26, w = 72, h = 108, corners = { 30, 30, 30, 30 }, margin = { 8, 6, 8, 12 }, shadow = "small",
  { fill = "#E1F5BC #C9EA98", edge = "#8CCB5A", line = 3 } }

-- --- Harvest days

group{ "collect_rewards_event_win", quality = 92 }
scene.mark("fields", 440, harvest.draw)
scene.mark("event_image", 300, harvest.evening)
begin()
mark{ "table", w = 290, h = 150, margin = { 12, 10, 12, 14 }, harvest.table() }

-- --- The shop

group{ "shop_win", quality = 92 }
begin()
mark{ "stall_closed", w = 420, h = 360, stall.closed() }
begin()
mark{ "sold_sign", w = 150, h = 108, at(75, 78, stall.sign(142, emoji("1f49a", 0, 0, 42))) }

-- For messages about purchases: <sprite name="messages:thanks">
group{ "messages", quality = 92 }
for name, draw in sorted{ thanks = stall.thanks, nothing_bought = stall.nothing,
  stall_closed = function() return at(62, 0, stall.closed(), 0.42) end } do
  begin()
  mark{ name, w = 300, h = 150, draw() }
end
