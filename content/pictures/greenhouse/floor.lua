-- The floor of the greenhouse: rows of stones that become larger towards the viewer.
local depth = require "pictures/greenhouse/depth"
local place, floor = depth.place, depth.floor

local tints = { "#F6E3BF", "#EFD7AE", "#F9EACB", "#E8CDA2", "#F2DDBB" }
local wide, gap = 54, 1.6

-- A stone between `far` and `near`, with a light upper edge; `side` is where it begins
local function stone(side, far, near, color)
  local x1, top = place(side + gap, floor, far)
  local x2 = place(side + wide - gap, floor, far)
  local x3, foot = place(side + wide - gap, floor, near)
  local x4 = place(side + gap, floor, near)
  if x2 < -200 or math.min(x1, x4) > 970 then return end
  local round = 5 * near
  return flat(trace("M# #H#L# #Q# # # #H#Q# # # #Z", x1, top + 2, x2, x3, foot - round, x3, foot - 2, x3 - round,
    foot - 2, x4 + round, x4, foot - 2, x4, foot - round), mix(color, "#FFFFFF", 0.12) .. " " .. color, "",
    fromAbove) .. line(trace("M# #H#", x1 + 4, top + 4, x2 - 4), "#FFFFFF", 1.2 * near, { opacity = 0.5 })
end

local function stones()
  local chance, near = dice(3), 1
  return each(13, function(row)
    local far = near
    near = far * 1.105
    return steps(26, function(i)
      return stone((i - 13 + row % 2 / 2) * wide, far, near, tints[math.floor(chance(1, 5.99))])
    end)
  end)
end

-- Darker along the walls
return function()
  local left, back = place(-depth.half, floor, 1)
  local edge, near = place(-depth.half, floor, depth.nearest)
  local ground = trace("M# #H#L# #V1640H#V#Z", left, back, 768 - left, 768 - edge, near, edge, near)
  local walls = trace("M# #L# #M# #L# #", edge, near, left, back, 768 - edge, near, 768 - left, back)
  return flat(ground, "#CFA873 #BE9662", "", fromAbove) .. cut(ground, stones() ..
    spot(384, 840, 520, 70, "#5A3414", 0.42) .. blur(16, line(walls, "#5A3414", 60), 0.4))
end
