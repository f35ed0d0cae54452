-- The meadow behind a screen. The sun is a separate picture, since wide screens show mirrored copies of the meadow. On
-- the tallest screens, plain sky hides the copies above, whose clouds are upside down.
local wide = include "parts/wide"

return function()
  return box{ "scenery", wide{ sprite = "meadow", w = 1152, h = 1712 },
    picture{ sprite = "white", tint = "#58C4F0", w = 5760, h = 1712, y = 1712 },
    picture{ sprite = "glow", size = 540, x = 264, y = 702, tint = "#FFF6C8" } }
end
