-- Mushroom Hollow: the largest mushroom is inhabited.
local cavern, nature = require "pictures/mine/cavern", require "pictures/garden/nature"
local colors, things = require("pictures/mine/skins")[3], require "pictures/mine/things/hollow"
local tools, way = require "pictures/mine/tools", require "pictures/garden/way"

local path = way.through{ { 384, 560, 34 }, { 426, 700, 50 }, { 392, 880, 68 }, { 322, 1080, 90 }, { 344, 1330, 118 },
  { 392, 1650, 150 } }

-- Round stones in pairs
local function stones()
  local chance = dice(6)
  return blur(6, behind(path:track(6), colors.shade, -4, 6), 0.3) ..
    faded(0.55, flat(path:track(4), "#C8DC8C #7FAE5E #4E8A52", "", fromAbove)) .. steps(24, function(i)
      local x, y, half = path:along((i / 23) ^ 0.88)
      return each({ -0.5, 0.5 }, function(side)
        return way.stone(x + half * (side + chance(-0.08, 0.08)), y + half * chance(-0.1, 0.1), half * chance(0.4, 0.5),
          half * chance(0.2, 0.26), ({ "#FFFFFF #EFEFD2 #BFC79A", "#FBF8E0 #E2E2BC #AEB88A" })[i % 2 + 1], chance,
            "#3A6A4A")
      end)
    end)
end

-- Vines from the ceiling
local function vines()
  return each({ { 120, 330 }, { 196, 250 }, { 300, 190 }, { 470, 200 }, { 566, 262 }, { 652, 340 } }, function(one, i)
    local x, y = one[1], one[2]
    return line(trace("M# 60Q# # # #", x - 10, x + 18, y * 0.6, x, y), "#4E6A3A", 8) ..
      line(trace("M# 60Q# # # #", x - 9, x + 19, y * 0.6, x + 1, y), "#86A85A", 3) ..
      leaves({ { x, y, 24, 26 }, { x + 8, y - 60, 15, 12 }, { x - 4, y - 110, 14, 12 } },
        i % 2 == 0 and "green" or "deep", i, 9)
  end)
end

local function fireflies()
  local chance = dice(13)
  return each(34, function()
    local x, y, size = chance(70, 700), chance(200, 1240), chance(0.7, 1.3)
    return spot(x, y, 17 * size, 17 * size, "#F6FF9A", 0.9) .. disc(x, y, 3.4 * size, "#FFFFFF")
  end)
end

local function view()
  return spot(384, 330, 220, 230, "#FFFFFF", 0.8) .. each({ { 150, 1.5 }, { 236, 1 }, { 320, 1.2 }, { 460, 1.1 },
    { 548, 1.3 }, { 640, 1.6 } }, function(one, i) return faded(0.6, nature.farTree(one[1], 530, one[2] * 2.4, i)) end)
end

local plants = { { 160, 760, 1.1, true }, { 108, 800, 0.7 }, { 606, 800, 1.2 }, { 664, 830, 0.7, true },
  { 150, 1130, 1.3 }, { 590, 1190, 1.5, true }, { 520, 1230, 0.8 }, { 150, 1440, 1.6, true }, { 630, 1500, 1.5 } }

local function inside()
  local mushroom = things.mushroom
  return leaves({ { 110, 536, 70, 34 }, { 214, 526, 50, 24 }, { 660, 536, 74, 36 }, { 560, 526, 46, 22 } }, "deep", 8,
      16) .. cavern.standing(colors, 384, 536, 330) .. mushroom(168, 540, 1.5, true, -5) ..
    mushroom(612, 542, 1.6, true, 6) .. at(384, 420, things.mushrooms(), 1.5) .. mushroom(250, 556, 0.66, false, -8) ..
    mushroom(526, 560, 0.74, false, 8) .. stones() .. each(plants, function(one, i)
      return cavern.standing(colors, one[1], one[2], 110 * one[3]) ..
        grass(one[1] + 40 * one[3], one[2] + 6, one[3] * 1.3, i, 0.9) ..
        mushroom(one[1], one[2], one[3], one[4], one[1] % 9 - 4) .. tuft(one[1] - 12, one[2] + 10, one[3], "#6FBF56")
    end) .. cavern.set(colors, "1f994", 250, 880, 96) .. cavern.set(colors, "1f40c", 520, 930, 90) ..
      tools.lamp(504, 660, 0.8)
end

-- Moss on all boulders, mushrooms on some
local function dress(x, y, w, i)
  return leaves({ { x - w * 0.1, y + w * 0.08, w * 0.74, w * 0.24 }, { x + w * 0.4, y + w * 0.24, w * 0.3, w * 0.2 } },
    i % 2 == 0 and "deep" or "green", i, w * 0.15) ..
    (i % 4 == 1 and things.mushroom(x - w * 0.1, y + w * 0.02, w / 120, i % 8 == 1, i % 7 - 3) or "")
end

return function()
  return cavern.draw(colors, { seed = 7, dress = dress, sky = "#FBFFD8 #CDF29A #7FCB86", glow = "#E6FFB4",
    view = view(), inside = inside() .. vines() .. fireflies(), rays = 0.34 })
end
