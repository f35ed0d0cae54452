-- Tea in the garden: a table under a parasol, with two chairs. Origin: foot of the table.
local colors = require "pictures/garden/colors"
local market = require "pictures/garden/market"
local way = require "pictures/garden/way"

-- `side` is -1 for the left chair and 1 for the right one.
local function chair(side)
  local wood, legs = colors.whiteWood, "#D9C09A"
  return at(side * 92, 16, line("M-28 -14L-31 30M-7 -10L-6 34M24 -12L27 28", legs, 6) ..
    solid("M-32 -18L-40 -82Q-40 -94 -28 -92L-12 -88Q-4 -86 -5 -76L-9 -22Z", wood, { depth = 5 }) ..
    flat("M-27 -30L-31 -72L-14 -69L-16 -32Z", "#9BD664") .. line("M-22 -28L-25 -74", "#FFFFFF", 4) ..
    solid("M-34 -20L-8 -26L32 -20L6 -10Z", wood, { depth = 3 }) ..
    flat("M-34 -20L6 -10L32 -20V-13L6 -2L-34 -12Z", legs) .. ball(-1, -20, 27, 8, "#A5E6FA #45B6E9 #2789C2"),
    { -side, 1 })
end

local function new()
  return shadow(-12, 22, 176, 62, 0.55, 0.45) .. way.terrace(0, 14) .. chair(-1) .. chair(1) ..
    spot(-8, 36, 66, 14, "#5A3414", 0.45, 0.2) ..
    solid("M-8 30Q-7 0 -7 -20H7Q7 0 8 30Q22 34 26 40H-26Q-22 34 -8 30Z", "#FFFFFF #EAD6B4 #C2A274", { depth = 4 }) ..
    oval(0, -22, 138, 44, "#C9A574") .. oval(0, -28, 138, 44, "#FFFFFF #F8E9CE") ..
    line("M0 -30V-150", "#B9763F", 9) .. line("M2 -30V-150", "#F3B877", 4) .. market.parasol(colors.coral, "#7A2A1C") ..
    emoji("1fad6", -32, -46, 50) .. emoji("1f370", 36, -42, 42)
end

-- A heap of wood with a torn parasol. Low, so that it hides none of the restored parts behind it.
local function old()
  local wood = "#BDA27C #98805E #745F45"
  local crate = solid("M-40 -40H40V24H-40Z", wood, { depth = 8 }) ..
    line("M-40 -18H40M-40 4H40M-33 -36L33 20", "#5E4A34", 4, { opacity = 0.8 })
  local planks = each({ { -54, 10, -14, 1.3 }, { -48, -10, 10, 1.2 }, { -20, 32, 4, 1.5 }, { 66, 34, -10, 1 } },
    function(one)
      return at(one[1], one[2], solid("M-50 -9H46L52 -3L48 9H-48L-53 2Z", wood, { depth = 5 }), one[4], one[3])
    end)
  return spot(-6, 12, 150, 46, "#5A6A34", 0.55, 0.4) .. flat(pebble(0, 8, 124, 36, 0.08, 3, 10), "#B9A86A #9C8A56") ..
    at(22, 0, crate, 1, 7) .. planks .. line("M-96 26L-40 -30", "#8F7757", 8) ..
    solid("M-36 -36Q-84 -34 -100 6Q-78 -8 -66 2Q-60 -16 -42 -8Q-42 -24 -30 -26Z", "#D0A090 #A87C6E #85605A",
      { depth = 7 }) ..
    steps(7, function(i)
      return weeds(-116 + i * 38, 30 + i % 2 * 14, 0.9 + i % 3 * 0.15, i + 20)
    end)
end

return { old = old, new = new }
