-- The Flower Show: tents on a lawn above the bay, with pots brought by the participants.
local evening = require "pictures/festival/evening"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local people = require "pictures/people/people"
local fair = require "pictures/contests/fair"

local show = {}

show.look = { sky = "#4FBDEE #8AD8F6 #CFF2F8 #F4FCF0", sun = "#FFFBE0", cloud = "#FFFFFF #FFFFFF #D6EDF9",
  hills = { "#A9DCD8", "#93D2AE", "#8ED08A #7CC46A" }, lawn = "#C4EC84 #86D06A #4FA85C",
  rim = "#F4FFC0", shade = "#2F8A5A" }

local blue = "#BFE9FB #5CB8EA #2A78B4"

local function farTrees(y, list)
  return each(list, function(one, i) return nature.farTree(one[1], y + i % 3 * 4, one[2], i + 3) end)
end

-- The background of podium and guests, for x from -192 to 960
function show.scenery()
  local look = show.look
  return evening.place(-192, 960, 322, look) ..
    farTrees(338, { { 210, 0.8 }, { 262, 0.64 }, { 500, 0.66 }, { 560, 0.8 } }) ..
    evening.lawn({ { -192, 356 }, { 40, 344 }, { 260, 352 }, { 480, 342 }, { 720, 354 }, { 960, 344 } }, look) ..
    fair.tent(-110, 440, 1) .. fair.tent(880, 440, 1) .. fair.tent(118, 402, 0.86) .. fair.tent(650, 402, 0.86) ..
    fair.tent(384, 366, 0.42) ..
    each({ { -110, 90, 118, 100, 34 }, { 118, 100, 384, 216, 16 }, { 384, 216, 650, 100, 16 }, { 650, 100, 880, 90, 34 } },
      function(one) return market.garland(one[1], one[2], one[3], one[4], one[5], 1.1) end)
end

-- The background below, visible on wide screens beside the table: pots that wait for their turn. 1000 high.
function show.sides()
  local chance, flowers = dice(12), { "1f339", "1f337", "1f33b", "1fabb", "1f33c" }
  local pots = { blue, "#FFE9A0 #F5BE3C #B97C16", "#FFC09A #E58252 #A84A26", "#C9FFF4 #42C9B4 #13796E" }
  return area(-192, 0, 1152, 1000, 0, "#6ABC63 #5DAE62 #4A985C") .. each(14, function(i)
    local x, y = i % 2 == 0 and chance(826, 912) or chance(-144, -58), 172 + (i - 1) * 62
    return shadow(x - 6, y, 56, 14, 0.5, 0.3) .. at(x, y, fair.pot(flowers[i % 5 + 1], 92, pots[i % 4 + 1]), 1.25) ..
      tuft(x - 52, y + 8, 1.4, "#3F9644") .. daisy(x + 54, y + 10, 1.5, wildColor(i))
  end)
end

local function first() return fair.pot("1f33b", 104) end
local function second() return fair.pot("1f339", 78, blue) end
local function third() return fair.pot("1f337", 74, "#FFE9A0 #F5BE3C #B97C16") end

function show.steps(x, y, size) return fair.steps(x, y, size, { first, second, third }, fair.blocks.painted) end

-- The judges who look over the edge of the table, and the emoji in their paws
show.jury = { { "koala", "1f4cb" }, { "rabbit", "1f337" } }

-- The guests of the show, 664 x 300
function show.guests()
  local look = show.look
  return evening.place(0, 664, 176, look) ..
    farTrees(190, { { 210, 0.5 }, { 250, 0.6 }, { 430, 0.55 }, { 470, 0.6 } }) ..
    evening.lawn({ { 0, 200 }, { 160, 192 }, { 330, 198 }, { 500, 190 }, { 664, 198 } }, look) ..
    fair.tent(86, 250, 0.62) .. fair.tent(590, 250, 0.62) .. market.garland(86, 34, 590, 34, 26, 0.9) ..
    people.at(122, 302, 0.6, "koala", "1f4cb") .. people.at(540, 302, 0.6, "rabbit", "1f337") ..
    show.steps(332, 272, 0.8)
end

return show
