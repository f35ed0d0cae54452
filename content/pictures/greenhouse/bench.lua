-- The workbench: two drawers above an open shelf.
local colors = require "pictures/greenhouse/colors"

-- Centre of its foot, and the y of the surfaces on which things stand
local bench = { x = 392, y = 1116, top = 864, shelf = 1058 }

local function leg(x)
  return solid(trace("M# -250H#V0Q# 5 # 0Z", x - 13, x + 13, x, x - 13), colors.wood, { depth = 6 })
end

-- The left one has a keyhole.
local function drawer(x, isLocked)
  local front = trace("M# -222H#V-154H#Z", x - 96, x + 96, x - 96)
  return area(x - 100, -226, 200, 76, 7, "#8C4F27") ..
    solid(front, "#FFD9A6 #EDB271 #CB8445", { depth = 7, way = fromAbove }) ..
    line(trace("M# -206q40 5 78 -1M# -172q60 -6 104 2", x - 78, x - 30), "#B9763F", 2, { opacity = 0.5 }) ..
    (isLocked and disc(x, -190, 15, colors.brass) .. disc(x, -193, 4.5, "#5E3320") ..
      shape(trace("M# -192L# -181H#Z", x, x + 4, x - 4), "#5E3320") or
      oval(x, -181, 30, 12, "#8C4F27", { opacity = 0.5 }) .. ball(x, -189, 12, 11, colors.brass))
end

function bench.draw()
  local half = 222
  return spot(-16, 4, 290, 42, "#4A2412", 0.6, 0.4) ..
    solid("M-192 -150H192V-10H-192Z", "#8F6A48 #7A5436 #5E3C26", { depth = 14, bright = 0 }) ..
    line("M-130 -148V-12M-66 -148V-12M0 -148V-12M66 -148V-12M130 -148V-12", "#4A2C1A", 2.5, { opacity = 0.5 }) ..
    solid("M-206 -62L206 -62L216 -42V-28H-216V-42Z", colors.wood, { depth = 6 }) ..
    line("M-214 -43H214", "#FFE0B3", 2.5, { opacity = 0.7 }) ..
    leg(-204) .. leg(204) ..
    solid("M-216 -238H216V-144H-216Z", colors.wood, { depth = 8 }) .. drawer(-105, true) .. drawer(105) ..
    blur(4, area(-216, -238, 432, 14, 0, "#5A3414"), 0.5) ..
    solid(trace("M# -286H#L# -252V-236Q# -232 # -232H#Q# -232 # -236V-252Z", -half + 24, half - 24, half + 8, half + 8,
      half + 2, -half - 2, -half - 8, -half - 8), "#FFE3BC #F3B877 #D08A4C", { depth = 7, way = fromAbove }) ..
    line(trace("M# -251H#", -half - 5, half + 5), "#FFF0D6", 3, { opacity = 0.8 }) ..
    line("M-170 -276H-40M-120 -266H60M20 -274H150M-10 -259H190", "#C98A50", 2, { opacity = 0.45 })
end

return bench
