-- Small lamps on a string, and their light.
local colors = require "pictures/greenhouse/colors"

local lights = {}

-- A string between two points that sags by `sag`, with `count` lamps
function lights.string(x1, y1, x2, y2, sag, count)
  local function on(t) return x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + 4 * sag * t * (1 - t) end
  local middle, low = (x1 + x2) / 2, (y1 + y2) / 2 + 2 * sag
  return line(trace("M# #Q# # # #", x1, y1, middle, low, x2, y2), "#4F6A5C", 3.2) .. each(count, function(i)
    local x, y = on((i - 0.5) / count)
    return spot(x, y + 14, 44, 44, "#FFF6DC", 0.75) .. area(x - 4, y - 2, 8, 9, 2, colors.iron) ..
      ball(x, y + 16, 8.5, 11, colors.lamp) .. oval(x + 2.5, y + 12, 4, 6, "#FFFFFF", { opacity = 0.9 })
  end)
end

-- The lantern on the workbench. Origin: centre of its foot.
function lights.lantern()
  return spot(0, -44, 190, 150, "#FFD65C", 0.55) .. spot(0, -2, 60, 12, "#4A2412", 0.5, 0.3) ..
    line("M-16 -92Q0 -128 16 -92", "#55656D", 4) ..
    solid("M-26 -74L-14 -94H14L26 -74Z", "#5CC4EE #2E9FDB #1F7DB5", { depth = 4 }) ..
    solid("M-23 -74H23L27 -10H-27Z", "#FFFDE8 #FFE99A #FFC64A", { depth = 6, shade = "#D98214" }) ..
    ball(0, -34, 7, 14, "#FFFFFF #FFF6C8 #FF9F1E") .. line("M-9 -74L-11 -10M9 -74L11 -10", "#1F7DB5", 3.4) ..
    solid("M-32 -12H32V0Q0 5 -32 0Z", "#5CC4EE #2E9FDB #1F7DB5", { depth = 4 })
end

return lights
