-- The background of a reward in a window, `h` high: light, and sparkles in front, each { x, y, size, turn }.
local light = include "parts/light"

return function(h, size, sparkles, shown)
  return box{ w = 500, h = h, light(size, "#FFD65C", "#FFF3B0"), shown,
    each(sparkles, function(one)
      return picture{ sprite = "icons:sparkle", x = one[1], y = one[2], size = one[3], turn = one[4] }
    end) }
end
