-- The pond with its bridge. Origin: centre of the water.
local colors = require "pictures/garden/colors"
local cos, sin, pi = math.cos, math.sin, math.pi

local deep = "#0F5C78"         -- shade along the edge of the water
local waterShadow = "#146A84"  -- shadows on the water

-- --- The bridge

local function arch(x, y) return trace("M# #Q# # # #", x - 132, y + 20, x, y - 74, x + 132, y + 20) end

-- Five posts and a handrail that follow the arch
local function railing(x, y)
  local posts = steps(5, function(i)
    local t = i / 4
    local px, py = -122 + 244 * t + x, 16 - 4 * 44 * t * (1 - t) + y
    return solid(trace("M# #V#Q# # # #V#Z", px - 6, py + 6, py - 44, px, py - 52, px + 6, py - 44, py + 6),
      "#FFD09A #DB9555 #A9612F", { depth = 4, way = { 1, 0, 0, 0 } })
  end)
  return posts .. line(arch(x, y - 36), "#9A5626", 11) .. line(arch(x, y - 38), "#F3B877", 8) ..
    line(arch(x + 1, y - 40), "#FFE0B4", 2.6)
end

local function bridge()
  local deck = "M-140 22Q-6 -78 128 18L146 44Q4 -46 -126 50Z"
  local joints = steps(14, function(i)
    local t = i / 13
    local x, y = -140 + 268 * t, 22 - 4 * 49 * t * (1 - t) - 4 * t
    return trace("M# #L# #", x, y, x + 15, y + 30)
  end)
  return blur(6, at(-4, 40, flat(deck, deep)), 0.45) .. railing(-4, 0) .. behind(deck, "#8C4F22", 0, 11) ..
    solid(deck, "#FFCB8F #E3A05E #C07A3E", { depth = 7 }) ..
    cut(deck, line(joints, "#9A5626", 3, { opacity = 0.75 })) .. railing(13, 30)
end

-- --- On and around the water

-- A leaf with a notch
local function lily(x, y, size)
  return oval(x - 2, y + 4 * size, 46 * size, 18 * size, waterShadow, { opacity = 0.4 }) ..
    flat(trace("M# #L# #A# # 0 1 1 # #Z", x, y, x + 22 * size, y - 5 * size, 23 * size, 9 * size, x + 19 * size,
      y + 6 * size), "#A9E26C #6DC155 #3F9A4C")
end

local function water()
  local shore = pebble(0, 2, 164, 66, 0.05, 6, 11)
  local edge = '<path d="' .. shore .. '" fill="none" stroke="' .. deep .. '" stroke-width="13" ' ..
    'transform="translate(0 -2)"/>'
  local gleams = each({ { -120, -16, 36 }, { 60, -40, 44 }, { -70, 48, 50 }, { 50, 56, 34 }, { 104, 12, 28 } },
    function(one) return area(one[1], one[2], one[3], 3.6, 2, "#FFFFFF", { opacity = 0.65 }) end)
  return flat(shore, "#1F8FB8 #35B4D6 #6FDAE0 #B4F3EA", "", fromAbove) ..
    cut(shore, blur(5, edge, 0.55) .. spot(60, 40, 90, 20, "#FFFFFF", 0.6)) .. gleams
end

local function stones()
  return each({ { -172, 14 }, { -150, 52 }, { 168, -22 }, { 172, 34 }, { 96, 74 }, { -60, 80 }, { 0, 84 } },
    function(one, n)
      local smaller = n % 3
      return ball(one[1], one[2], 19 - smaller * 3, 13 - smaller * 2, "#FFFDF6 #E3DACB #A99F92")
    end)
end

local function reeds()
  return each({ { -168, -16 }, { -150, -38 }, { 150, -50 }, { 166, -40 } }, function(one)
    local x, y = one[1], one[2]
    return line(trace("M# #q-2 -30 4 -56M# #q4 -26 14 -44", x, y + 10, x + 8, y + 10), "#4FA850", 4) ..
      line(trace("M# #l1 -16", x + 3, y - 40), "#8C5A33", 9)
  end)
end

local function new()
  return spot(0, 8, 214, 104, "#3B8F49", 0.5, 0.5) ..
    solid(pebble(0, 0, 186, 82, 0.045, 6, 11), "#FFF3D2 #F1D8A2 #D9B87C", { depth = 12 }) .. water() ..
    lily(-104, 26, 1) .. lily(-70, 42, 0.7) .. emoji("1fab7", -104, 13, 36) .. lily(110, -22, 0.7) ..
    stones() .. reeds() .. at(18, -8, bridge()) ..
    oval(30, 58, 62, 14, waterShadow, { opacity = 0.35 }) .. emoji("1f986", 30, 36, 58)
end

-- --- Old: a puddle, and the remains of the bridge

local function fallenPlanks()
  return each({ { -64, 6, -24 }, { 30, -14, 14 }, { 70, 26, -8 } }, function(one)
    return at(one[1], one[2], solid("M-52 -8H48L54 -2L50 8H-50L-55 2Z", "#B49B78 #8F7757 #6E5A40", { depth = 5 }), 1,
      one[3])
  end)
end

local function old()
  return spot(0, 8, 214, 104, "#7C8A48", 0.5, 0.5) ..
    solid(pebble(0, 0, 168, 68, 0.07, 6, 11), "#C2AC7A #A48C5C #85704A", { depth = 10 }) ..
    flat(pebble(4, 8, 116, 38, 0.1, 9, 10), "#7D8454 #666E46 #53583A") ..
    line("M-54 2Q-30 -4 -6 2M20 18Q40 12 60 18", "#A9AE78", 3.5, { opacity = 0.7 }) .. fallenPlanks() ..
    solid("M-118 34V-40Q-112 -48 -106 -40V34Z", colors.oldWood, { depth = 4 }) ..
    solid("M118 20V-26L128 -34L130 20Z", colors.oldWood, { depth = 4 }) ..
    steps(10, function(i)
      local x, y = cos(2 * pi * i / 10), sin(2 * pi * i / 10)
      return weeds(156 * x, 10 + 62 * y, y < -0.3 and 0.5 or 0.8 + i % 3 * 0.2, i + 3)
    end)
end

return { old = old, new = new }
