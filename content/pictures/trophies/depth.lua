-- Central perspective of the trophy house: all lines lead to one point in the centre of the back wall. `near` is 1 at
-- that wall and increases towards the viewer.
local depth = {
  x = 384, y = 690,                  -- the vanishing point
  half = 262,                        -- half the width of the back wall
  peak = 236, bend = 296, eaves = 470, sill = 884, floor = 952,
}

-- Converts a position on the back wall, `side` away from the centre, to a point on the canvas.
function depth.place(side, y, near) return depth.x + side * near, depth.y + (y - depth.y) * near end

-- The height of the arched roof, and the path of a complete arch: two posts and the arch between them
function depth.bow(side)
  local t = math.sqrt(1 - math.abs(side) / depth.half)
  return (1 - t) ^ 2 * depth.eaves + 2 * t * (1 - t) * depth.bend + t * t * depth.peak
end
function depth.arch(near)
  local left, foot = depth.place(-depth.half, depth.floor, near)
  local right, eaves = depth.place(depth.half, depth.eaves, near)
  local _, bend = depth.place(0, depth.bend, near)
  local middle, peak = depth.place(0, depth.peak, near)
  return trace("M# #V#Q# # # #Q# # # #V#", left, foot, eaves, left, bend, middle, peak, right, bend, right, eaves,
    foot)
end

return depth
