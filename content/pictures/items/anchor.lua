-- The anchor, by level: from the beach, golden with a rope, and the wheel of a large ship.
local words = require "pictures/items/words"

local whole = emoji("2693", 48, 48, 96)
local golden = words.dyed(words.gold, 0.22, 0.76, whole)

-- A twisted rope along a Bézier curve, given by its end points and control points
local function rope(x1, y1, x2, y2, x3, y3, x4, y4, width)
  local function place(t)
    local a, b, c, d = (1 - t) ^ 3, 3 * t * (1 - t) ^ 2, 3 * t * t * (1 - t), t ^ 3
    return a * x1 + b * x2 + c * x3 + d * x4, a * y1 + b * y2 + c * y3 + d * y4
  end
  local count = 26
  return steps(count, function(i)
    local x, y = place(i / count)
    local nextX, nextY = place((i + 0.5) / count)
    return at(x, y, oval(0, 0, width * 1.15, width * 0.62, "#FFF0CF #E3B878 #A8703A"), 1,
      math.deg(math.atan(nextY - y, nextX - x)) + 52)
  end)
end

-- Eight handles around a ring
local function wheel()
  local wood = "#D9A078 #9C5E42 #5C2F28"
  return steps(8, function(i)
    return at(48, 48, solid("M-3.4 -8H3.4L3.6 -32Q6.5 -37 3.6 -41.5Q0 -44 -3.6 -41.5Q-6.5 -37 -3.6 -32Z", wood,
      { depth = 2 }), 1, 45 * i)
  end) .. line(circle(48, 48, 27), "#6B382C", 11.5) .. line(circle(48, 48.5, 27), "#B5704F", 9) ..
    line(circle(48, 46.6, 28.4), "#EDBD98", 2, { opacity = 0.8 }) .. line(circle(48, 48, 21.8), "#FFCB4F", 2.2) ..
    line(circle(48, 48, 32.4), "#FFCB4F", 2.2)
end

return {
  whole,
  rope(49, 14, 78, -4, 92, 40, 52, 45, 8.5) .. golden .. rope(56, 44, 34, 44, 14, 50, 27, 66, 8.5),
  wheel() .. disc(48, 48, 20, "#4FA3F0 #2B6FD0") .. at(24.5, 24, golden, 0.49),
}
