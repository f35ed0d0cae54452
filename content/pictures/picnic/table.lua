-- The game seen from the side: on a table with a checked cloth, with guests behind it. 664 x 300.
local die = require "pictures/picnic/die"
local figure = require "pictures/picnic/figure"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local people = require "pictures/people/people"
local sky = require "pictures/garden/sky"

local red = "#F4735A"

local function garden()
  return area(0, 0, 664, 170, 0, "#5FC4F0 #A6E0F6 #E9F9F4") .. spot(560, 20, 260, 170, "#FFFDE8", 0.9) ..
    sky.clouds{ { 120, 64, 1, 0.9 }, { 330, 92, 0.7, 0.8 }, { 598, 90, 0.8, 0.75 } } ..
    flat("M0 170V120Q90 84 190 118Q320 78 430 116Q540 84 664 110V170Z", "#A8DFC9 #84CBB4", "", fromAbove) ..
    lawn.hill({ { 0, 152 }, { 160, 140 }, { 330, 150 }, { 500, 138 }, { 664, 150 } }, "#B9E67A #8AD060 #6FC255") ..
    each({ { 26, 168, 1.5 }, { 74, 160, 1.1 }, { 268, 158, 1.1 }, { 330, 164, 1.4 }, { 396, 158, 1 }, { 590, 160, 1.2 },
      { 642, 168, 1.6 } }, function(one, i) return nature.farTree(one[1], one[2], one[3], i, i % 3 == 0 and "pink") end)
end

-- A point on the table: u from -1 to 1 sideways, v from 0 at its far edge to 1 at the near one
local function on(u, v)
  local near = 0.78 + 0.22 * v
  return 332 + 340 * u * near, 190 + 66 * v * (0.78 + 0.22 * v)
end

local function quad(u1, u2, v1, v2)
  local x1, y1 = on(u1, v1)
  local x2 = on(u2, v1)
  local x3, y3 = on(u2, v2)
  return trace("M# #H#L# #H#Z", x1, y1, x2, x3, y3, (on(u1, v2)))
end

local function cloth()
  local function stripe(u1, u2, v1, v2) return flat(quad(u1, u2, v1, v2), red, 'opacity="0.4"') end
  local checks = steps(18, function(i) return stripe(-1.2 + i * 0.14, -1.13 + i * 0.14, -0.02, 1) end) ..
    steps(4, function(i) return stripe(-1.3, 1.3, i * 0.26, i * 0.26 + 0.13) end)
  return blur(6, area(-20, 180, 704, 20, 0, "#2F6A2A"), 0.5) .. area(0, 189, 664, 70, 0, "#FFF9EE #FFF1DC") .. checks ..
    area(0, 256, 664, 50, 0, "#FFF3E0 #F6DDBE") .. steps(19, function(i)
      return area(-20 + i * 47, 256, 23, 50, 0, red, { opacity = 0.42 })
    end) .. area(0, 254, 664, 4, 2, "#FFFFFF", { opacity = 0.8 }) .. area(0, 278, 664, 14, 0, red, { opacity = 0.3 })
end

-- A wooden board with fields around a lawn
local function board()
  local paints = { "#58D5C2", "#FFF0D2", "#58D5C2", "#82D64C", "#58D5C2", "#B488EE", "#FFF0D2", "#58D5C2", "#FF8E68" }
  local function field(u, v, i)
    local form, color = quad(u, u + 0.135, v, v + 0.23), paints[i % #paints + 1]
    return behind(form, "#7A4A22", 0, 3, ' opacity="0.5"') ..
      flat(form, mix(color, "#FFFFFF", 0.25) .. " " .. color, "", fromAbove) .. line(form, "#FFFFFF", 1.5, { opacity = 0.5 })
  end
  local whole = quad(-0.72, 0.72, 0.05, 0.97)
  return blur(5, behind(whole, "#3B2412", -5, 9), 0.45) .. behind(whole, "#8C4F24", 0, 8) ..
    flat(whole, "#F6BE7C #DD9450", "", fromAbove) .. flat(quad(-0.69, 0.69, 0.1, 0.93), "#F7DFA8") ..
    flat(quad(-0.52, 0.52, 0.36, 0.66), "#B9E67A #7CC95B", "", fromAbove) ..
    steps(9, function(i) return field(-0.665 + i * 0.149, 0.11, i) .. field(-0.665 + i * 0.149, 0.69, i + 4) end) ..
    field(-0.665, 0.4, 2) .. field(0.527, 0.4, 5)
end

local function sitting(x, name, holds, size) return people.at(x, 204, size or 0.54, name, holds) end

return function()
  return garden() .. sitting(216, "fox", "1f9c1", 0.5) .. sitting(452, "koala", "2615", 0.5) ..
    sitting(96, "bear", "1f96a", 0.58) .. sitting(570, "panda", "1f353", 0.58) .. cloth() .. board() ..
    emoji("1f9fa", 52, 226, 74) .. emoji("1f9c3", 618, 226, 52) .. emoji("1f353", 98, 250, 30) ..
    at(322, 238, figure.front(), 1.12) ..
    at(452, 214, die.shadow(56, 10) .. die.draw(56, die.turned(52, 24, 12)))
end
