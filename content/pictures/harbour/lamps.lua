-- Lamps on both sides of the quay, on the canvas
local colors = require "pictures/garden/colors"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"

local lamps = {}

local function lamp(x, y, metal, glass, frame)
  local pillar = "M-14 4Q-6 -8 -5 -30L-4 -250H4L5 -30Q6 -8 14 4Q0 9 -14 4Z"
  return at(x, y, spot(-8, 2, 34, 9, "#1F3A35", 0.55, 0.3) ..
    solid(pillar, metal, { depth = 3, way = { 1, 0, 0, 0 } }) ..
    solid("M-19 -296H19L12 -250H-12Z", glass, { depth = 5 }) ..
    line("M0 -250V-294", frame, 2.5) .. solid("M-25 -294Q0 -324 25 -294Z", metal, { depth = 4 }),
    frame == "#5E5C50" and { 0.8, 1 } or 1)
end

-- Flowers around the foot of a lamp
local function tub(x, y)
  local plants = { { 0, -46, 42, 24 } }
  return at(x, y, spot(-8, 0, 52, 12, "#1F3A35", 0.5, 0.3) .. leaves(plants, "green", 4, 9) ..
    nature.blossoms(plants, 13, { "pink", "white", "blue" }, 7) ..
    solid("M-38 -34H38L31 0Q0 8 -31 0Z", "#8FDDF7 #45B6E9 #2179B0", { depth = 6, shade = "#0F4A70" }) ..
    line("M-35 -22H35", "#FFFFFF", 5))
end

local places = { 276, 512 }

function lamps.new()
  return each(places, function(x)
    return spot(x, 1170, 42, 46, "#FFFBE4", 0.65) ..
      lamp(x, 1444, "#5B7C92 #37566B #26404F", "#FFFFFF #FFEFA8 #FFC63F", "#37566B") ..
      ball(x, 1130, 5, 5, colors.brass) .. tub(x, 1458)
  end) .. market.garland(276, 1196, 512, 1196, 34, 1)
end

-- The old lamps are slightly thinner, so that the restored ones cover them.
function lamps.old()
  return each(places, function(x)
    return lamp(x, 1444, "#8C8A7C #5E5C50", "#7B8684 #5A6462", "#5E5C50") .. weeds(x - 13, 1450, 0.9, x % 7) ..
      weeds(x + 19, 1452, 0.8, x % 5)
  end)
end

return lamps
