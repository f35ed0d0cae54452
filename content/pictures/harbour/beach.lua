-- The beach: a parasol, deck chairs, a sandcastle
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local market = require "pictures/garden/market"

local beach = {}

local function parasol(x, y, size, turn)
  return at(x, y, line("M0 0V-150", "#B9763F", 9) .. line("M2 0V-150", "#F3B877", 4) ..
    market.parasol(colors.gold, "#7A4A1C"), size, turn)
end

local function deckchair(x, y, fill, shade)
  return at(x, y, spot(-4, 6, 60, 11, "#7A5A2C", 0.45, 0.3) .. line("M-44 4L34 -66M44 4L-30 -30", "#C98A55", 7) ..
    solid("M-40 -22Q-8 -18 12 -42L36 -74L52 -64L26 -28Q-2 2 -44 -8Z", fill,
      { depth = 4, bright = 0.3, shade = shade }) ..
    line("M-42 -15Q-6 -10 18 -37L43 -70", "#FFFFFF", 4.5) .. line("M-44 4L34 -66", "#F3B877", 3))
end

local function sandcastle(x, y, size)
  local fill = "#FFF0C4 #F0CB8A #C9985A"
  return at(x, y, spot(-4, 4, 50, 12, "#8C6430", 0.5, 0.3) .. each({ { 0, 40 }, { -26, 24 }, { 26, 24 } }, function(one)
    return at(one[1], -one[2], solid(trace("M-12 #V0H12V#Z", one[2], one[2]), fill, { depth = 4 }) ..
      solid("M-15 0L0 -20L15 0Z", fill, { depth = 3 }))
  end) .. solid("M-40 4V-18H40V4Q0 12 -40 4Z", fill, { depth = 6 }) ..
    solid("M-7 5V-7Q0 -14 7 -7V6Z", "#A9763C", { depth = 2 }) .. line("M0 -60V-78", "#A9612F", 2.5) ..
    flat("M0 -79L16 -73L0 -67Z", "#F2653F"), size)
end

function beach.new()
  return spot(-30, 8, 120, 22, "#A97C3C", 0.45, 0.3) .. parasol(6, -6, 0.8, 6) ..
    deckchair(-78, 16, colors.blue, "#145680") .. deckchair(32, 18, "#FFB08C #F67C55 #E86038", "#A93A22") ..
    sandcastle(106, 24, 0.9) .. emoji("1f980", 72, 24, 28) .. emoji("1f41a", -126, 18, 28)
end

-- Driftwood, seaweed and the remains of an umbrella
function beach.old()
  return spot(0, 10, 150, 34, "#B08A52", 0.4, 0.4) .. house.board(-60, 0, 120, 12, 18) ..
    house.board(40, 12, 100, -16, 16) .. line("M-20 6Q0 -20 24 -24M6 -8L-8 -24", "#A08866", 9) ..
    steps(5, function(i)
      return flat(pebble(-90 + i * 44, 16 - i % 2 * 14, 24, 8, 0.3, i + 2, 8), "#7C8A5A #5C6A44")
    end) .. solid("M60 -2Q78 -36 116 -26Q108 -8 94 4Z", "#C9B9A0 #9C8C74", { depth = 5 }) ..
    line("M88 -10L74 14", "#85745E", 6)
end

return beach
