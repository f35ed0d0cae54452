-- An arch of balloons over the avenue, with lollipops beside it.
local sweets = require "pictures/square/sweets"
local shade = sweets.shade
local cos, sin, pi = math.cos, math.sin, math.pi

local balloons = {}

local colors = { "#FFD3E0 #FF8FB3 #D4517F", "#C9F6F0 #5CCFC8 #2A9AA2", "#FFF3B8 #FFCF5C #E09A2A",
  "#FFFFFF #FFF0F4 #F0B9CC", "#E6DAFF #B79AF0 #7F5FC4", "#FFC9AE #FF9068 #D95A3A" }

-- A lollipop as tall as a child, with a spiral
local function lollipop(x, y, size, color)
  local spiral = "M0 -92" .. each(52, function(i)
    return trace("L# #", i * 0.72 * cos(i * 0.36), -92 + i * 0.72 * sin(i * 0.36))
  end)
  return at(x, y, shade(-8, 0, 32, 8, 0.55, 0.3) .. line("M0 0V-60", "#E3C6B0", 8) ..
    line("M1 0V-60", "#FFFFFF", 5) ..
    solid("M-34 -92A34 34 0 1 1 34 -92A34 34 0 1 1 -34 -92Z", colors[color], { depth = 10,
      inside = line(spiral, "#FFFFFF", 8, { opacity = 0.75 }) }) ..
    each({ -12, 0, 12 }, function(dx) return tuft(dx, 4, 0.8, "#4FA850") end), size)
end

-- Returns the point at the distance `way` along an arch (up one side, over the top and down the other), and the
-- direction outwards.
local function alongArch(way, r, high)
  if way < high then return -r, -way, 1, 0 end
  if way > high + pi * r then return r, way - 2 * high - pi * r, 1, 0 end
  local a = (way - high) / r
  return -r * cos(a), -high - r * sin(a), cos(a), sin(a)
end

function balloons.new()
  local r, high, chance, list = 118, 158, dice(15), {}
  for way = 0, 2 * high + pi * r, 21 do
    local x, y, dx, dy = alongArch(way, r, high)
    for side = -1, 1 do
      local away = side * 17 + chance(-3, 3)
      list[#list + 1] = { x + dx * away, y - 16 + dy * away + side % 2 * 8,
        side == 0 and chance(19, 25) or chance(13, 20) }
    end
  end
  table.sort(list, function(a, b) return a[3] < b[3] end)
  return at(390, 1440, shade(-r - 12, 6, 56, 14, 0.6, 0.3) .. shade(r - 10, 6, 56, 14, 0.6, 0.3) ..
    lollipop(-r - 62, -2, 1, 1) .. lollipop(r + 62, -2, 1, 3) .. lollipop(-r - 96, 14, 0.78, 2) ..
    lollipop(r + 96, 14, 0.78, 4) .. each(list, function(one, i)
      local x, y, size = table.unpack(one)
      return disc(x - 3, y + 5, size, "#7A2A4E", { opacity = 0.2 }) ..
        ball(x, y, size * 0.96, size * 1.04, colors[i % #colors + 1]) ..
        at(x + size * 0.34, y - size * 0.42, oval(0, 0, size * 0.5, size * 0.26, "#FFFFFF", { opacity = 0.75 }), 1, 35)
    end) ..
    each({ -r, r }, function(x)
      return leaves({ { x - 24, -2, 24, 15 }, { x + 24, -2, 24, 15 }, { x, 2, 26, 14 } }, "green", 4, 9)
    end))
end

function balloons.old()
  return at(390, 1440, each({ -138, 138 }, function(x, i)
    return line(trace("M# 0Q# -40 # -84", x, x - 6, x + 10), "#8F8072", 7) ..
      oval(x - 14, -4, 34, 13, "#C9A0A8 #9C767E") .. oval(x + 16, -8, 28, 12, "#A9B4B0 #7F8C88") ..
      weeds(x + 4, 2, 0.6, i + 4)
  end))
end


return balloons
