-- The fish stall
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local market = require "pictures/garden/market"
local nature = require "pictures/garden/nature"
local new, old = house.new, house.old

local stall = {}

-- A crate of ice with two equal emoji on it
local function crate(x, y, code)
  return at(x, y, steps(6, function(i)
    return ball(-29 + i * 11.6, -14 - i % 2 * 5, 10, 9, "#FFFFFF #E6F6FC #B5DCEC")
  end) .. each({ -1, 1 }, function(side)
    return emoji(code, side * 15, -26 + side * 3, 44, { turn = side * 8 })
  end) .. solid("M-35 -12H35V14H-35Z", new.wood, { depth = 4 }))
end

function stall.new()
  return spot(-14, 26, 176, 42, "#1F4A35", 0.55, 0.35) .. line("M-112 10V-190M112 10V-190", "#C9AE88", 10) ..
    line("M-110 10V-190M114 10V-190", "#FFFFFF", 6) ..
    -- The back wall, and the things that hang on it
    solid("M-108 -44V-182H108V-44Z", "#D9EEF5 #B9DCEA #93C2DA", { depth = 10, shade = "#1F5A7C" }) ..
    line("M-60 -180V-50M-20 -180V-50M20 -180V-50M60 -180V-50", "#8FBBD2", 3, { opacity = 0.6 }) ..
    line("M-96 -150Q-50 -118 0 -146T96 -150", "#C9A574", 4) .. emoji("1f41f", -54, -118, 36, { turn = 80 }) ..
    emoji("1f41f", 46, -118, 36, { turn = 96 }) .. emoji("2693", -2, -122, 40) ..
    crate(-74, -54, "1f41f") .. crate(0, -58, "1f980") .. crate(74, -54, "1f990") ..
    solid("M-128 -44H128L120 22H-120Z", "#8FDDF7 #45B6E9 #2179B0", { depth = 10, shade = "#0F4A70" }) ..
    line("M-112 -12Q-98 -24 -84 -12T-56 -12T-28 -12T0 -12T28 -12T56 -12T84 -12T112 -12", "#FFFFFF", 6,
      { opacity = 0.9 }) .. line("M-132 -44H132", "#FFFFFF", 9) ..
    market.awning(-210, 280, 44, { colors.blue, colors.cloth }) .. market.sign(0, -220, 88, 46, "1f41f", 36)
end

function stall.old()
  return spot(-6, 18, 150, 40, "#4E6A44", 0.5, 0.4) .. flat(pebble(0, 16, 126, 32, 0.08, 3, 10), "#C2B283 #A08E62") ..
    solid("M-100 -40H96V16H-92Z", old.wood, { depth = 8 }) ..
    line("M-96 -20H94M-94 0H94", "#5E4A34", 3, { opacity = 0.7 }) ..
    line("M-92 -36L-98 -118M88 -36L104 -92", "#85745E", 9) ..
    solid("M-104 -72Q-30 -110 40 -66Q86 -60 104 -40Q40 -38 0 -52Q-60 -60 -104 -40Z", "#A9BCC0 #82979C #61757A",
      { depth = 7 }) .. house.board(60, 24, 90, 12) .. nature.weeds(-112, 32, 40, 6, 0.8, 20)
end

return stall
