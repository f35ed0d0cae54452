-- Valley of Bones: the excavators have just found the largest skeleton.
local cavern, sky = require "pictures/mine/cavern", require "pictures/garden/sky"
local colors, things = require("pictures/mine/skins")[4], require "pictures/mine/things/bones"
local tools, way = require "pictures/mine/tools", require "pictures/garden/way"

-- Distant table mountains
local function mesas()
  return each({ { 96, 402, 150, 130 }, { 250, 440, 110, 90 }, { 560, 430, 120, 100 }, { 690, 390, 150, 140 } },
    function(one)
    local x, y, w, h = table.unpack(one)
    return flat(trace("M# #Q# # # #L# #H#Z", x - w * 0.42, y, x, y - 12, x + w * 0.42, y + 2, x + w * 0.6, y + h,
      x - w * 0.62), "#F6B98A #E08F66 #EDB98C", 'opacity="0.85"', { 1, 0, 0, 1 }) ..
      line(trace("M# #h#M# #h#", x - w * 0.42, y + 26, w * 0.8, x - w * 0.46, y + 52, w * 0.9), "#C9704E", 5,
        { opacity = 0.35 })
  end)
end

local function view()
  return spot(540, 180, 220, 190, "#FFFDE0", 0.95) .. sky.clouds{ { 230, 240, 1.1, 0.95 }, { 470, 300, 0.8, 0.85 },
      { 620, 250, 0.7, 0.8 } } .. mesas()
end

-- The tracks of the animal whose bones these are, with three toes each
local track = way.through{ { 420, 580, 24 }, { 450, 700, 40 }, { 400, 880, 56 }, { 330, 1080, 76 }, { 350, 1330, 104 },
  { 400, 1650, 130 } }
local function steps_in_sand()
  return steps(13, function(i)
    local x, y, half = track:along((i / 12) ^ 0.9)
    local side = i % 2 == 0 and -0.6 or 0.6
    local toes = "M-9 14Q-20 2 -22 -18Q-12 -10 -6 -2Q-6 -20 0 -30Q6 -20 6 -2Q12 -10 22 -18Q20 2 9 14Q0 20 -9 14Z"
    return at(x + half * side, y, behind(toes, "#FFF6D8", -1.6, 2.4) .. flat(toes, "#B8713F", 'opacity="0.5"'),
      half / 34)
  end)
end

local function dunes()
  local chance = dice(5)
  return each(46, function(i)
    local y = 580 + i * 22
    local w = chance(50, 110) * (0.5 + i / 46)
    return line(trace("M# #q# # # 0", chance(20, 700), y, w / 2, -w * 0.1, w), i % 2 == 0 and "#FFF8DC" or "#B8713F", 3,
      { opacity = 0.4 })
  end)
end

local function inside()
  return dunes() .. cavern.standing(colors, 372, 540, 420, 0.6) .. at(150, 462, things.crane(), 0.94) ..
    at(612, 452, things.tent(), 1.06) .. at(366, 424, things.skeleton(), 1.38) ..
    flat("M150 548Q250 520 372 540Q500 520 600 552Q480 572 372 566Q250 574 150 548Z", "#FFF0C4 #F2CB8C", "",
      fromAbove) ..
    steps_in_sand() .. cavern.set(colors, "1f335", 640, 760, 140) .. cavern.set(colors, "1f335", 110, 1080, 170) ..
    cavern.set(colors, "1f9b4", 180, 730, 92, 20) .. cavern.set(colors, "1f95a", 570, 950, 70) ..
    cavern.set(colors, "1f95a", 628, 966, 62, 14) .. cavern.set(colors, "1faa3", 200, 900, 96) ..
    cavern.set(colors, "1f9b4", 560, 1180, 120, -30) .. cavern.set(colors, "1f41a", 226, 1240, 92) ..
    at(600, 1390, things.ropes(), 1.3) .. cavern.set(colors, "1f98e", 150, 1400, 130) .. tools.lamp(520, 700, 0.9)
end

-- Dry grass, and bones in the rock
local function dress(x, y, w, i)
  local found = ({ [0] = "1f41a", [4] = "1f335", [7] = "1f9b4" })[i % 9]
  return weeds(x - w * 0.3, y + w * 0.14, w / 90, i, { "#C98F4A", "#E3B565", "#F0CF86", "#A8703A" }) ..
    (found and emoji(found, x + w * 0.16, y - w * 0.1, w * 0.8, { turn = i * 5 % 30 - 15 }) or "")
end

return function()
  return cavern.draw(colors, { seed = 9, dress = dress, sky = "#4FB8EE #9ADBF4 #FFF0D0", glow = "#FFF3C0",
    view = view(), inside = inside(), rays = 0.34 })
end
