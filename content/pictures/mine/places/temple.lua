-- House of the Sun: stairs lead up to the shrine with its eternal fires.
local cavern, nature = require "pictures/mine/cavern", require "pictures/garden/nature"
local colors, things = require("pictures/mine/skins")[6], require "pictures/mine/things/temple"
local tools = require "pictures/mine/tools"

-- Stairs towards the viewer: a bright step, with its dark front below it
local function stairs()
  return steps(19, function(i)
    local t = (i / 18) ^ 1.25
    local y, half, high = 556 + 1080 * t, 96 + 150 * t, 20 + 52 * t
    return area(384 - half - 6, y + high * 0.5, 2 * half + 12, high, 4, "#B9593E #8E3A40") ..
      area(384 - half, y, 2 * half, high * 0.62, 5, "#FFF3CC #FFDE9A") ..
      area(384 - half, y, 2 * half, 3, 1.5, "#FFFFFF", { opacity = 0.8 }) ..
      area(384 - half * 0.4, y + 2, half * 0.8, high * 0.6, 0, "#F2765A #D9503E") ..
      area(384 - half * 0.4, y + high * 0.62, half * 0.8, high * 0.5, 0, "#B9392E #8E2430")
  end)
end

-- A fire bowl on a pillar beside the stairs
local function bowl(x, y, size)
  return cavern.standing(colors, x, y, 90 * size) .. at(x, y, things.column(0, 0, 44, 120) ..
    at(0, -158, things.fire_bowl(), 0.6), size)
end

local function view()
  return spot(384, 330, 260, 250, "#FFFFFF", 0.85) .. each({ 150, 240, 528, 618 }, function(x)
    return faded(0.45, things.column(x, 560, 44, 330))
  end) .. things.disc(384, 300, 2.3)
end

local function coins()
  local chance = dice(9)
  return each(22, function(i)
    local side = i % 2 == 0 and -1 or 1
    local t = i / 22
    local x, y, size = 384 + side * (150 + 170 * t + chance(-16, 30)), 600 + 960 * t + chance(-20, 20), 30 + 34 * t
    return oval(x - 2, y + size * 0.36, size * 0.9, size * 0.24, colors.shade, { opacity = 0.4 }) ..
      emoji("1fa99", x, y, size, { turn = chance(-30, 30) })
  end)
end

local function inside()
  return leaves({ { 90, 534, 70, 40 }, { 196, 542, 46, 24 }, { 680, 534, 70, 42 }, { 572, 542, 46, 24 } }, "deep", 5,
    16) .. cavern.standing(colors, 384, 548, 420) .. at(384, 432, things.shrine(), 1.36) .. stairs() ..
    bowl(196, 640, 0.86) .. bowl(572, 640, 0.86) .. bowl(140, 960, 1.1) .. bowl(628, 960, 1.1) .. coins() ..
    leaves({ { 150, 1120, 76, 42 }, { 630, 1130, 70, 42 } }, "green", 7, 18) ..
    nature.blossoms({ { 150, 1112, 70, 36 }, { 630, 1122, 64, 36 } }, 26, { "pink", "gold" }, 3) ..
    cavern.set(colors, "1f3fa", 120, 1320, 150) .. cavern.set(colors, "1f5ff", 660, 1320, 150) ..
    emoji("1f98b", 250, 260, 56, { turn = -16 }) .. emoji("1f98b", 560, 230, 44, { turn = 16 })
end

-- Leaves with roses, and gold in the rock
local function dress(x, y, w, i)
  if i % 3 == 1 then return things.disc(x + w * 0.05, y + w * 0.6, w / 120) end
  return leaves({ { x - w * 0.1, y + w * 0.1, w * 0.62, w * 0.22 } }, i % 2 == 0 and "deep" or "green", i, w * 0.14) ..
    rose(x - w * 0.3, y, w * 0.11) .. rose(x + w * 0.16, y + w * 0.06, w * 0.13) ..
      rose(x + w * 0.02, y - w * 0.12, w * 0.1, true)
end

return function()
  return cavern.draw(colors, { seed = 15, dress = dress, sky = "#FFF6C4 #FFD470 #F59A58", glow = "#FFE48A",
    view = view(), inside = inside(), rays = 0.34 })
end
