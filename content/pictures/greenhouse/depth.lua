-- Central perspective of the greenhouse: all lines lead to the vanishing point. Measures are relative to that point and
-- refer to the back wall: sideways and upwards. `near` is 1 at the wall and increases towards the viewer.
local depth = {
  middle = 384, horizon = 560,
  half = 264, ridge = 372, eaves = 180, sill = -176, floor = -300,
  nearest = 2.3,  -- where the side walls leave the canvas
}

function depth.place(side, up, near) return depth.middle + side * near, depth.horizon - up * near end

return depth
