-- The Lamp Mine: an old engine has left its tunnel, and rails lead on towards the viewer.
local cavern, gems = require "pictures/mine/cavern", require "pictures/mine/gems"
local colors, tools = require("pictures/mine/skins")[1], require "pictures/mine/tools"
local things, way = require "pictures/mine/things/lamps", require "pictures/garden/way"
local beam = tools.beam

-- The tunnel: frames of beams, the last one in full light
local function tunnel()
  return each({ { 0.62, 0.5 }, { 0.8, 0.75 }, { 1, 1 } }, function(one)
    local size = one[1]
    return faded(one[2], at(384, 520, beam(-130, 8, -130, -250, 30, 2) .. beam(130, 8, 130, -250, 30, 3) ..
      beam(-166, -250, 166, -250, 34, 4) .. beam(-126, -170, -70, -240, 20, 5) .. beam(126, -170, 70, -240, 20, 6),
        size))
  end)
end

-- Rails on their sleepers, from the tunnel to the viewer
local rails = way.through{ { 388, 556, 34 }, { 430, 700, 56 }, { 402, 880, 78 }, { 330, 1080, 102 }, { 350, 1330, 132 },
  { 394, 1640, 168 } }

local function track()
  local sleepers = steps(19, function(i)
    local x, y, half = rails:along((i / 18) ^ 0.86)
    return beam(x - half * 1.34, y, x + half * 1.34, y + half * 0.04, half * 0.24, i + 3)
  end)
  local function rail(side)
    local outer, inner = {}, {}
    for i = 0, 24 do
      local x, y, half = rails:along(i / 24)
      outer[#outer + 1] = { x + side * half * 1.03, y }
      table.insert(inner, 1, { x + side * half * 0.92, y })
    end
    local path = smooth(outer) .. "L" .. smooth(inner):sub(2) .. "Z"
    return behind(path, "#2B2250", -5, 7) .. flat(path, "#FFF3D8 #C9C3E0 #8E88B8", "", fromAbove)
  end
  return blur(7, behind(rails:track(26), colors.shade, -4, 6), 0.35) ..
    faded(0.5, flat(rails:track(24), "#C98A6C #7E5668 #4E3A66", "", fromAbove)) .. sleepers .. rail(-1) .. rail(1)
end

local function inside()
  return tunnel() .. tools.lamp(236, 356, 1, 70) .. tools.lamp(532, 356, 1, 70) ..
    at(476, 462, things.engine(), 1.02) .. at(208, 474, things.cart(), 0.86) .. track() ..
    each({ { 150, 700, 1.3, "teal" }, { 640, 760, 1.5, "violet" }, { 596, 1010, 1.4, "pink" }, { 96, 930, 1.5, "blue" },
      { 646, 1240, 1.7, "teal" }, { 120, 1250, 1.6, "violet" } }, function(one)
      return cavern.standing(colors, one[1], one[2] + 4, 110 * one[3]) .. gems.cluster(one[1], one[2], one[3], one[4])
    end) .. tools.lamp(610, 606, 1.1) .. tools.lamp(140, 1100, 1.4) .. tools.lamp(590, 1400, 1.6) ..
    cavern.set(colors, "26cf-fe0f", 560, 880, 110, -12) .. cavern.set(colors, "1faa8", 200, 828, 84)
end

local function dress(x, y, w, i)
  local color = ({ "teal", "pink", "violet", "blue" })[i // 3 % 4 + 1]
  return i % 3 == 0 and gems.cluster(x, y + w * 0.2, w / 62, color) or ""
end

return function()
  return cavern.draw(colors, { seed = 3, dress = dress, sky = "#FFF3C0 #FFD27A #F0A05A", glow = "#FFD58A",
    view = spot(384, 430, 190, 200, "#FFFFFF", 0.85), inside = inside() })
end
