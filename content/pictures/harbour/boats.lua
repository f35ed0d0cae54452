-- The boats. The water surface is 10 below their centre; everything below it is cut off.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local market = require "pictures/garden/market"
local old = house.old

local boats = {}

local hull = "M-128 -54Q-60 -34 0 -34Q70 -34 134 -70Q124 -10 96 26H-92Q-120 0 -128 -54Z"

local function swimming(boat, half)
  return oval(-4, 8, half * 2.1, 34, "#0F5C78", { opacity = 0.35 }) .. cut("M-300 -320H300V10Q0 26 -300 10Z", boat) ..
    line(trace("M# 10Q0 26 # 10", -half, half), "#FFFFFF", 6, { opacity = 0.85 }) ..
    line(trace("M# 28Q0 38 # 26", -half * 0.7, half * 0.8), "#FFFFFF", 3.5, { opacity = 0.5 })
end

local function cabin()
  return solid("M-58 -32V-92H22L30 -32Z", "#FFFFFF #FBF1E0 #DCC5A0", { depth = 8 }) ..
    area(-48, -80, 26, 24, 6, "#9FE0F5 #4FA9D6") .. area(-14, -80, 26, 24, 6, "#9FE0F5 #4FA9D6") ..
    solid("M-68 -90H32Q36 -104 26 -104H-60Q-70 -104 -68 -90Z", "#FFB08C #F67C55 #C9431F", { depth = 4 })
end

function boats.new()
  return swimming(line("M54 -36V-176", "#A9612F", 8) .. line("M56 -36V-176", "#F3B877", 3) ..
    flat("M54 -178L94 -166L54 -154Z", colors.gold) .. cabin() ..
    solid(hull, "#8FDDF7 #45B6E9 #2179B0", { depth = 14, shade = "#0F4A70" }) ..
    cut(hull, line("M-130 -46Q-60 -26 0 -26Q70 -26 136 -62", "#FFFFFF", 15) ..
      flat("M-130 8H140V30H-130Z", "#F2653F #C9431F", "", fromAbove)) ..
    market.garland(54, -170, -112, -52, 10, 0.62) .. market.garland(54, -170, 126, -70, 6, 0.62) ..
    disc(88, -30, 11, "#FFF3DA") .. disc(88, -30, 6, "#2179B0") .. emoji("1f6df", 2, -46, 30), 122)
end

-- A sunken boat, deep enough for the restored one to cover it
function boats.old()
  return swimming(at(0, 26, solid(hull, old.wood, { depth = 14, shade = "#3A2E26" }) ..
    line("M-118 -24Q0 -4 124 -40M-108 0Q0 14 112 -12", "#5E4A34", 3, { opacity = 0.7 }) ..
    flat(pebble(30, -6, 26, 17, 0.25, 4, 8), "#33291F") .. line("M-20 -36L-28 -110", "#85745E", 10), 1, -13), 100)
end

return boats
