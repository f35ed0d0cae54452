-- The carousel.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local market = require "pictures/garden/market"
local paving = require "pictures/square/paving"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade
local cos, sin, pi = math.cos, math.sin, math.pi

local roundabout = {}

local function base(side, floor)
  return shade(-22, 14, 176, 46, 0.55, 0.4) .. solid("M-146 -22A146 38 0 0 0 146 -22V2A146 38 0 0 1 -146 2Z",
    side, { depth = 8, way = { 1, 0, 0, 0.3 } }) .. oval(0, -22, 292, 76, floor)
end

local function horse(x, y, size)
  local pole = trace("M# #V-190", x, y + 34)
  return line(pole, "#C98A1E", 6) .. at(1, 0, line(pole, "#FFE79A", 2.6)) .. emoji("1f3a0", x, y, size)
end

-- Small lamps along a semicircle
local function lights(rx, ry, y, count, size, one, other)
  return each(count, function(i)
    local a = pi * (0.06 + 0.88 * (i - 1) / (count - 1))
    return ball(-rx * cos(a), y + ry * sin(a), size, size, i % 2 == 0 and one or other or one)
  end)
end

function roundabout.new()
  return paving.underRoundabout() ..
    at(626, 984, base("#FFE79A #FFC94F #DB8F1B", "#FFF6E4 #F9DCCB") ..
      lights(146, 38, -9, 13, 6, "#FFFFFF #FFE3EC #F0A8C2", "#9CEBE0 #4FC9C4 #2596A0") ..
      solid("M-44 -26V-196H44V-26Q0 -12 -44 -26Z", "#FFFFFF #FFE9EE #E9A9C0", { depth = 12, way = { 1, 0, 0, 0 } }) ..
      each(3, function(i) return oval(-50 + i * 25, -104, 18, 60, "#9CEBE0 #4FC9C4") end) ..
      spot(0, -100, 130, 70, "#FFF0B0", 0.5) .. horse(-98, -76, 74) .. horse(98, -76, 74) .. horse(-36, -58, 92) ..
      horse(52, -58, 92) .. blur(5, oval(0, -170, 290, 70, "#5A1A2C"), 0.4) ..
      market.tent(160, 40, -192, -306, 11, "#FF9DBB #F2739C #C94A78", "#FFFFFF #FFF3E6 #F0CDBC") ..
      lights(158, 38, -186, 15, 6.5, "#FFFFFF #FFF3B0 #FFC93C") .. line("M0 -304V-336", "#DB8F1B", 5) ..
      flat("M2 -338L40 -326L2 -314Z", "#9CEBE0 #2FA9AC") .. ball(0, -306, 9, 8, "#FFF3B0 #FFC93C #C98A1E"), 1.04)
end

function roundabout.old()
  local ribs = "M0 -84L-104 -44M0 -84L58 -92M0 -84L108 -38"
  return lawn.dry(626, 966, 170, 70, "#A8966E") .. at(626, 984, base("#BDA893 #9A8672 #7A6856", "#C9B8A2 #A8967E") ..
    solid("M-26 -20V-84H26V-20Z", "#B8A294 #97806F #75614F", { depth = 8 }) .. line(ribs, "#6E5C4A", 9) ..
    line(ribs, "#A08A72", 5) .. line("M-84 -24L-76 -62M92 -20L88 -52", "#A89060", 6) ..
    house.board(-40, -10, 90, 12, 16) .. house.board(60, -4, 80, -14, 16) .. weeds(-110, 12, 0.9, 4) ..
    weeds(20, 24, 0.9, 7) .. weeds(116, 8, 0.8, 10) ..
    emoji("1f342", -50, 0, 28) .. emoji("1f342", 84, 4, 26, { turn = 70 }), 1.04)
end


return roundabout
