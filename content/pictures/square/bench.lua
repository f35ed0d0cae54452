-- A bench between tubs of flowers.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/square/ground"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade

local bench = {}

local function tub(x, y, fill, rim, inside)
  return at(x, y, shade(-8, 2, 44, 11, 0.5, 0.3) .. inside ..
    solid("M-36 -42H36L28 4Q0 10 -28 4Z", fill, { depth = 8 }) .. area(-40, -48, 80, 13, 6, rim))
end

local function fullTub(x, y, codes)
  local flowers = { { -18, -74 }, { 18, -74 }, { 0, -86 }, { -4, -62 } }
  return tub(x, y, "#FFFFFF #FFE0E6 #EBA3B8", "#FFE79A #F2B03C", leaves({ { 0, -52, 32, 18 } }, "green", 3, 9) ..
    each(flowers, function(one, i)
      return emoji(codes[i % #codes + 1], one[1], one[2], 40, { turn = one[1] * 0.6 })
    end))
end

local function slat(y, w, fill, turn)
  return at(0, y, solid(trace("M# -7H#Q# 0 # 7H#Q# 0 # -7Z", -w, w, w + 5, w, -w, -w - 5, -w), fill, { depth = 5 }), 1,
    turn)
end

local frame = "M-66 2V-84M66 2V-84M-78 4V-34H-60M78 4V-34H60"

function bench.new()
  local wood = "#FFD7A2 #EDA862 #BF7438"
  return ground.fresh(96, 1322, 168, 44) ..
    leaves({ { 20, 1268, 40, 44 }, { 70, 1260, 44, 42 }, { 126, 1262, 44, 44 }, { 174, 1270, 36, 42 } }, "pink", 5,
      10) ..
    at(96, 1322, shade(-12, 6, 120, 20, 0.5, 0.4) .. line(frame, "#7A5A94", 8) .. slat(-84, 80, wood) ..
      slat(-66, 80, wood) .. slat(-48, 80, wood) .. slat(-30, 88, wood) .. slat(-17, 90, wood), 0.86) ..
    fullTub(4, 1334, { "1f337", "1f33c" }) .. fullTub(200, 1336, { "1f33a", "1f337" }) .. emoji("1f429", 126, 1320, 66)
end

function bench.old()
  local wood = house.old.wood
  local function empty(x, y) return tub(x, y, "#B7A08A #927C66 #705C48", "#BDA893 #8F7A64", weeds(0, -34, 0.8, 4)) end
  return lawn.dry(96, 1324, 160, 36) ..
    at(96, 1322, shade(-12, 6, 120, 20, 0.5, 0.4) .. line(frame, "#7A6E70", 8) ..
      slat(-76, 74, wood, 9) .. slat(-26, 84, wood, -5) .. weeds(-30, 10, 0.8, 4) .. weeds(50, 12, 0.8, 8), 0.86) ..
    empty(4, 1334) .. empty(200, 1336)
end


return bench
