-- The Blossom Festival: its scenery, its guests, and the night after it.
local evening = require "pictures/festival/evening"
local nature = require "pictures/garden/nature"
local people = require "pictures/people/people"

local feast = {}

local bright, night = evening.looks.feast, evening.looks.night

-- Distant cherry trees: { x, size } each
local function farTrees(y, list)
  return each(list, function(one, i) return nature.farTree(one[1], y + i % 3 * 4, one[2], i + 3, "pink") end)
end

-- --- The background of the pass, for x from -192 to 960. The horizon is at 350.

local function meadow()
  local chance = dice(21)
  return each(46, function(i)
    local x, y = chance(-186, 954), chance(400, 690)
    return i % 3 == 0 and daisy(x, y, chance(0.7, 1.1), wildColor(i // 3)) or grass(x, y, chance(0.6, 0.9), i, 0.6)
  end)
end

function feast.scenery()
  return evening.place(-192, 960, 340, bright) ..
    farTrees(352, { { -150, 0.8 }, { 216, 0.62 }, { 276, 0.74 }, { 340, 0.6 }, { 452, 0.66 }, { 520, 0.8 },
      { 900, 0.86 } }) ..
    evening.lawn({ { -192, 372 }, { 40, 360 }, { 260, 368 }, { 480, 356 }, { 720, 372 }, { 960, 360 } }, bright) ..
    meadow() .. evening.tree(-118, 470, 0.86, 5) .. evening.tree(888, 474, 0.9, 8) ..
    evening.lanterns(-30, 190, 320, 96, 34, 5, 0.82) .. evening.lanterns(448, 96, 800, 190, 34, 5, 0.82) ..
    evening.tree(12, 470, 1, 2) .. evening.tree(762, 474, 1.04, 11) .. evening.petals(-190, 40, 1140, 420, 60, 4)
end

-- The background beside the list on wide screens, for x from -192 to 960: more of the lawn, 1000 high
function feast.sides()
  local chance, flowers = dice(12), { "1f337", "1f33c", "1f33a" }
  return area(-192, 0, 1152, 1000, 0, "#6AB070 #5FA76C #4A9268") .. each(6, function(i)
    local x, y = i % 2 == 0 and chance(840, 930) or chance(-160, -70), 60 + i * 150
    return shadow(x, y + 12, 120, 26, 0.5, 0.3) ..
      leaves({ { x, y - 34, 74, 50 }, { x + (i % 2 == 0 and 46 or -46), y - 16, 56, 38 } }, i % 3 == 0 and "pink" or "green",
        i, 15) ..
      each(3, function(k)
        return emoji(flowers[(i + k) % 3 + 1], x - 50 + k * 30 + chance(-6, 6), y + chance(6, 26), 40)
      end)
  end)
end

-- --- Banners of windows, 664 x 300

local function banner(look, isDark)
  return evening.place(0, 664, 190, look) ..
    farTrees(204, { { 176, 0.5 }, { 226, 0.6 }, { 440, 0.55 }, { 492, 0.5 } }) ..
    evening.lawn({ { 0, 214 }, { 160, 206 }, { 330, 212 }, { 500, 204 }, { 664, 212 } }, look) ..
    evening.lanterns(40, 46, 624, 42, 22, 10, 0.74, isDark) .. evening.tree(36, 296, 0.72, 2) ..
    evening.tree(632, 296, 0.74, 11)
end

-- The guests of the festival
function feast.guests()
  return banner(bright) .. evening.petals(10, 20, 644, 260, 40, 6) ..
    each({ { 150, 0.5, "mouse", "1f3ee" }, { 514, 0.5, "koala", "1f361" }, { 246, 0.62, "panda" }, { 420, 0.62, "fox" },
      { 334, 0.68, "rabbit", "1f338" } }, function(one) return people.at(one[1], 303, one[2], one[3], one[4]) end)
end

-- All lanterns but one are out, and petals lie on the grass
function feast.over()
  local chance = dice(9)
  local stars = each(26, function()
    return disc(chance(20, 644), chance(8, 130), chance(0.8, 2), "#FFFFFF", { opacity = chance(0.5, 1) })
  end)
  return banner(night, true) .. stars .. faded(0.3, area(0, 0, 664, 300, 0, "#1C2466")) ..
    evening.petals(10, 226, 644, 70, 40, 6) .. spot(420, 240, 190, 150, "#FFC873", 0.6) ..
    people.at(240, 302, 0.66, "panda", "1f338") .. people.at(424, 302, 0.66, "fox", "1f3ee") ..
    spot(424, 256, 60, 54, "#FFF0A8", 0.5)
end

return feast
