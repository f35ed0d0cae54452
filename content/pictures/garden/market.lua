-- Drawing functions for markets and celebrations: awnings, signs, garlands, parasols.
local colors = require "pictures/garden/colors"
local cos, sin, pi = math.cos, math.sin, math.pi

local market = {}

-- A round cloth roof: `count` sections in two colours, from the tip to the rim. `fold` is where the cloth bends.
function market.tent(rx, ry, low, high, count, one, other, fold)
  local function rim(i) return -rx * cos(pi * i / count), low + ry * sin(pi * i / count) end
  local bend = high + (low - high) * (fold or 0.3)
  return each(count, function(i)
    local x1, y1 = rim(i - 1)
    local x2, y2 = rim(i)
    return flat(trace("M0 #Q# # # #Q# # # #Q# # 0 #Z", high, x1 * 0.7, bend, x1, y1, (x1 + x2) / 2,
      math.max(y1, y2) + rx * 0.11, x2, y2, x2 * 0.7, bend, high), i % 2 == 0 and one or other)
  end)
end

-- A parasol, seen slightly from above. Its top is 236 above the ground. Doesn't include a pole.
function market.parasol(stripe, shade)
  local whole = "M0 -236Q-92 -218 -128 -150Q-120 -128 0 -124Q120 -128 128 -150Q92 -218 0 -236Z"
  return market.tent(128, 22, -150, -236, 6, colors.cloth, stripe, 0.21) ..
    cut(whole, blur(10, line("M-140 -150Q-70 -236 0 -250", shade, 22), 0.4) ..
      blur(7, line("M30 -232Q86 -212 112 -160", "#FFFFFF", 16), 0.55)) .. ball(0, -240, 8, 8, colors.brass)
end

-- A striped awning from `y` down; its scallops begin `drop` below
function market.awning(y, w, drop, stripes)
  local count, half = 7, w * 0.45
  return blur(4, area(-w / 2, y + drop, w, 16, 6, "#5A2A1C"), 0.35) .. steps(count, function(i)
    local x1, x2, r = -w / 2 + w * i / count, -w / 2 + w * (i + 1) / count, w / count / 2
    return flat(trace("M# #L# # # #A# # 0 0 1 # #Z", x1 * 0.86, y, x2 * 0.86, y, x2, y + drop, r, r, x1, y + drop),
      stripes[i % 2 + 1], "", fromAbove)
  end) .. solid(trace("M# #H#V#H#Z", -half, y - 8, half, y + 2, -half), stripes[1], { depth = 3 })
end

-- A sign with an emoji
function market.sign(x, y, w, h, code, size)
  local right, low = w / 2, h / 2
  local plate = trace("M# #H#q7 0 7 7V#q0 7 -7 7H#q-7 0 -7 -7V#q0 -7 7 -7Z", 7 - right, -low, right - 7, low - 7,
    7 - right, 7 - low)
  return at(x, y, solid(plate, "#FFFDF2 #F6E2BC #D6B684", { depth = 4 }) .. emoji(code, 0, 0, size))
end

-- Lights and small flags on a sagging string
function market.garland(x1, y1, x2, y2, hang, size)
  local flags, count = { colors.coral, colors.gold, colors.blue }, math.floor(math.abs(x2 - x1) / 26 / size)
  return line(trace("M# #Q# # # #", x1, y1, (x1 + x2) / 2, (y1 + y2) / 2 + hang * 2, x2, y2), "#5B7C92", 2.6 * size) ..
    each(count - 1, function(i)
      local t = i / count
      local one = i % 2 == 0 and spot(0, 8, 16, 16, "#FFEFA0", 0.6) .. ball(0, 8, 6, 7.5, "#FFFFFF #FFEFA0 #FFC63F") or
        flat("M-10 0h20l-10 22Z", flags[i // 2 % 3 + 1])
      return at(x1 + (x2 - x1) * t, y1 + (y2 - y1) * t + 4 * hang * t * (1 - t), one, size)
    end)
end

return market
