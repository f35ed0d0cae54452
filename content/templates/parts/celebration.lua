-- Behind what is celebrated in a window, `h` high: light, and four sparkles in front: { x, y, size, turn } each.
local light = include "parts/light"

return function(h, size, sparkles, shown)
  return box{ w = 500, h = h, light(size, "#FFD65C", "#FFF3B0"), shown,
    each(sparkles, function(one)
      return picture{ sprite = "icons:sparkle", x = one[1], y = one[2], size = one[3], turn = one[4] }
    end) }
end
