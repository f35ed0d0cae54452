-- The house is seen along its middle, so everything runs towards one point. Measures are those at the back wall: to the
-- side and up from that point. `near` is 1 at the wall and grows towards the eye.
local depth = {
  middle = 384, horizon = 560,
  half = 264, ridge = 372, eaves = 180, sill = -176, floor = -300,
  nearest = 2.3,  -- where the side walls leave the canvas
}

function depth.place(side, up, near) return depth.middle + side * near, depth.horizon - up * near end

return depth
