-- The Golden Sheaf: a barn at the edge of an autumn field, with the harvest in front.
local evening = require "pictures/festival/evening"
local house = require "pictures/garden/house"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local people = require "pictures/people/people"
local awards = require "pictures/contests/awards"
local fair = require "pictures/contests/fair"

local harvest = {}

harvest.look = { sky = "#6FB9E8 #A9D6EE #FBE3B4 #FFD08A", sun = "#FFF3C4", cloud = "#FFFFFF #FFF6E6 #F3CFA6",
  hills = { "#D9B98A", "#D6A860", "#E0B04E #D69A3C" }, lawn = "#F8DC7C #E6B44A #A9883A",
  rim = "#FFF6B8", shade = "#8A5A1E" }

-- A red barn, 300 wide, with its foot at (x, y)
local function barn(x, y, size)
  local front = "M-120 4V-150L-70 -220L0 -256L70 -220L120 -150V4Z"
  local roof = "M-136 -140L-76 -226L0 -264L76 -226L136 -140"
  local boards = every(20, -110, 110, function(dx) return trace("M# 6V-260", dx) end)
  return at(x, y, spot(-14, 6, 180, 34, "#6A4A1C", 0.5, 0.4) ..
    house.wall(front, "#F58A66 #D9542F #963018", "M-140 -150L-74 -226L0 -262L74 -226L140 -150") ..
    cut(front, line(boards, "#7A2410", 2.4, { opacity = 0.4 })) ..
    line(roof, "#8A2E16", 24, { more = 'transform="translate(0 6)"' }) .. line(roof, "#FFF6E4", 16) ..
    flat("M-52 4V-104H52V4Z", "#6B3A1C #3F2010", "", fromAbove) ..
    line("M-52 4V-104H52V4M-50 2L0 -50M50 2L0 -50", "#FFF6E4", 8) ..
    solid("M-24 -146V-184H24V-146Z", "#5A2E14", { depth = 4 }) .. line("M-24 -146V-184H24V-146Z", "#FFF6E4", 7), size)
end

local function sheaves(list)
  local sheaf = spot(-4, 2, 50, 9, "#6A4A1C", 0.5, 0.4) .. awards.sheaf()
  return each(list, function(one) return at(one[1], one[2], sheaf, one[3]) end)
end

local function trees(y, list)
  return each(list, function(one, i) return nature.farTree(one[1], y + i % 3 * 4, one[2], i + 3, "old") end)
end

-- The background of podium and guests, for x from -192 to 960
function harvest.scenery()
  local look = harvest.look
  return evening.place(-192, 960, 322, look) ..
    trees(336, { { -170, 0.9 }, { -30, 0.8 }, { 300, 0.7 }, { 470, 0.7 }, { 540, 0.8 }, { 930, 0.9 } }) ..
    evening.lawn({ { -192, 356 }, { 40, 344 }, { 260, 352 }, { 480, 342 }, { 720, 354 }, { 960, 344 } }, look) ..
    barn(96, 404, 1.04) .. barn(900, 420, 0.9) ..
    sheaves{ { 300, 372, 0.46 }, { 352, 366, 0.4 }, { 470, 368, 0.44 }, { 560, 384, 0.6 }, { 660, 392, 0.78 },
      { 740, 404, 0.86 }, { -60, 420, 0.9 }, { -140, 430, 1 } } ..
    market.garland(96, 138, 420, 190, 24, 1.1) .. market.garland(420, 190, 900, 188, 20, 1.1)
end

-- The background below, visible on wide screens beside the table: crops that still have to be carried in. 1000 high.
function harvest.sides()
  local chance = dice(5)
  return area(-192, 0, 1152, 1000, 0, "#C79E42 #BC8F38 #A67A2E") .. each(8, function(i)
    local x, y = i % 2 == 0 and chance(840, 890) or chance(-122, -72), 90 + i * 112
    if i // 2 % 2 == 0 then return sheaves{ { x, y, 1.05 } } end
    return spot(x - 8, y, 96, 20, "#6A4A1C", 0.5, 0.4) .. fair.pumpkin(x - 22, y - 8, 1.3) ..
      fair.pumpkin(x + 46, y + 14, 0.9)
  end)
end

local function first() return fair.pumpkin(0, 0, 1.12) end
local function second() return emoji("1f33d", 0, -38, 82) end
local function third() return emoji("1f955", 0, -36, 78) end

function harvest.steps(x, y, size) return fair.steps(x, y, size, { first, second, third }, fair.blocks.straw) end

-- The judges who look over the edge of the table, and the emoji in their paws
harvest.jury = { { "lion", "1f347" }, { "hamster", "1f34e" } }

-- The guests, 664 x 300
function harvest.guests()
  local look = harvest.look
  return evening.place(0, 664, 176, look) .. trees(188, { { 220, 0.5 }, { 260, 0.6 }, { 430, 0.55 }, { 480, 0.6 } }) ..
    evening.lawn({ { 0, 200 }, { 160, 192 }, { 330, 198 }, { 500, 190 }, { 664, 198 } }, look) ..
    barn(96, 250, 0.7) .. sheaves{ { 210, 232, 0.4 }, { 470, 232, 0.4 }, { 540, 244, 0.56 }, { 610, 250, 0.62 } } ..
    people.at(122, 302, 0.6, "hamster", "1f34e") .. people.at(540, 302, 0.6, "lion", "1f347") ..
    harvest.steps(332, 272, 0.8)
end

return harvest
