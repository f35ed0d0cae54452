-- The fruit cart
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local sin, cos, pi = math.sin, math.cos, math.pi
local new, old = house.new, house.old

local cart = {}

local function wheel(x, y, r, dark, middle, bright)
  return spot(x, y, r, r, "#3A2412", 0.45, 0.7) .. line(circle(x, y, r - 4), dark, 9) ..
    line(circle(x, y, r - 5), middle, 5.5) .. steps(8, function(i)
      local angle = pi * i / 4 + 0.2
      return line(trace("M# #L# #", x, y, x + (r - 6) * cos(angle), y + (r - 6) * sin(angle)), bright, 5)
    end) .. ball(x, y, 8, 8, bright .. " " .. dark)
end

-- Fruit in two rows: { code, x, y, size }; the front row casts a shadow on the other
local function heap()
  return each({ { "1f349", -60, -92, 72 }, { "1f34d", 4, -108, 78 }, { "1f347", 66, -94, 64 },
    { "1f34b", -22, -72, 44 }, { "1f350", 36, -74, 46 }, { "1f34a", -84, -52, 46 }, { "1f34e", -46, -50, 48 },
    { "1f351", -4, -50, 50 }, { "1f34e", 40, -48, 46 }, { "1f34a", 82, -52, 46 } }, function(one, i)
    local code, x, y, size = table.unpack(one)
    return (i > 3 and spot(x - 3, y + 6, size * 0.46, size * 0.42, "#5A2A10", 0.4, 0.3) or "") ..
      emoji(code, x, y, size, { turn = i * 7 % 20 - 10 })
  end)
end

function cart.new()
  return spot(-14, 24, 176, 42, "#1F5A35", 0.55, 0.35) .. line("M-104 -30V-176M104 -30V-176", "#A9612F", 10) ..
    line("M-102 -30V-176M106 -30V-176", "#F3B877", 4) ..
    solid("M-104 -30V-92H104V-30Z", "#D98F4C #A9612F #7A4222", { depth = 8 }) .. heap() ..
    solid("M-126 -34H126L114 20H-114Z", new.wood, { depth = 10 }) ..
    line("M-122 -16H122M-118 2H118", "#A9612F", 3, { opacity = 0.6 }) .. line("M-130 -34H130", "#FFD9A6", 9) ..
    line("M120 -18L168 -32", "#A9612F", 9) .. market.sign(0, -5, 88, 32, "1f34e", 28) ..
    wheel(-62, 22, 34, "#8C4F22", "#E3A05E", "#F3B877") .. wheel(70, 22, 34, "#8C4F22", "#E3A05E", "#F3B877") ..
    market.awning(-200, 266, 42, { colors.coral, colors.cloth })
end

function cart.old()
  return spot(-6, 14, 150, 40, "#5A6A34", 0.5, 0.4) .. flat(pebble(0, 12, 122, 32, 0.08, 3, 10), "#BFA869 #9C8652") ..
    at(8, -10, solid("M-96 -34H92L82 18H-84Z", old.wood, { depth = 8 }) ..
      line("M-92 -18H88M-88 0H86", "#5E4A34", 3, { opacity = 0.7 }) .. line("M84 -20L98 -23", "#745F45", 8), 1, 11) ..
    wheel(-46, 0, 32, "#745F45", "#98805E", "#98805E") ..
    at(70, 26, wheel(0, 0, 30, "#745F45", "#98805E", "#98805E"), { 1, 0.4 }) .. house.board(-96, 26, 70, -14) ..
    nature.weeds(-110, 32, 38, 6, 0.8, 20)
end

return cart
