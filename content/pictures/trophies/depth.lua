-- The house in depth: all lines meet in one point at the middle of its back wall. `near` is 1 at that wall and grows
-- towards the eye.
local depth = {
  x = 384, y = 690,                  -- where lines meet
  half = 262,                        -- of the back wall's width
  peak = 236, bend = 296, eaves = 470, sill = 884, floor = 952,
}

-- A point by its place on the back wall, `side` away from the middle.
function depth.place(side, y, near) return depth.x + side * near, depth.y + (y - depth.y) * near end

-- How high the bow of the roof is, and the path of a whole arch: two posts and the bow between them.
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
