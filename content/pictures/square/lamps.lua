-- Two lamps with small flags between them.
local ground = require "pictures/square/ground"
local sweets = require "pictures/square/sweets"
local shade = sweets.shade

local lamps = {}

local places = { { 232, 1226 }, { 552, 1226 } }

local function bunting()
  local x1, x2, y, hang = 236, 548, 1040, 30
  local function cord(t) return x1 + (x2 - x1) * t, y + 4 * hang * t * (1 - t) end
  local colors = { "#FF9DBB #E8588C", "#9CEBE0 #2FA9AC", "#FFE79A #F2B03C" }
  return line(trace("M# #Q# # # #", x1, y, (x1 + x2) / 2, y + 2 * hang, x2, y), "#8C6A9E", 4) ..
    each(11, function(i)
      local left, leftY = cord((i - 0.86) / 11)
      local right, rightY = cord((i - 0.14) / 11)
      return flat(trace("M# # # # # #Z", left, leftY, right, rightY, (left + right) / 2 - 2, (leftY + rightY) / 2 + 27),
        colors[i % 3 + 1], "", fromAbove)
    end)
end

local function lamp()
  local globes = each({ { -30, -184 }, { 30, -184 }, { 0, -206 } }, function(one)
    return at(one[1], one[2], spot(0, 0, 46, 46, "#FFE9A0", 0.75) .. ball(0, 0, 15, 16, "#FFFFFF #FFF6CF #FFD777") ..
      solid("M-9 14H9L5 22H-5Z", "#A384B4 #5E4378", { depth = 2 }))
  end)
  local roses = { { -10, -130 }, { 4, -120 }, { 12, -128 }, { -2, -112 } }
  return shade(-10, 2, 34, 9, 0.6, 0.3) ..
    solid("M-15 4Q-8 -8 -6 -24H6Q8 -8 15 4Z", "#8C6A9E #5E4378", { depth = 4 }) ..
    solid("M-5 -20V-190H5V-20Z", "#A384B4 #6E5088", { depth = 3, way = { 1, 0, 0, 0 } }) ..
    line("M0 -150Q-30 -150 -30 -172M0 -150Q30 -150 30 -172", "#6E5088", 5) .. globes ..
    leaves({ { -3, -126, 17, 13 }, { 8, -116, 12, 11 } }, "green", 5, 6) .. each(roses, function(one, i)
      return ball(one[1], one[2], 5.5, 5.5, i % 2 == 0 and "#FFFFFF #FFD3E2" or "#FF9DBB #D4517F")
    end)
end

function lamps.new()
  return each(places, function(one) return ground.fresh(one[1], one[2] + 8, 50, 18) end) .. bunting() ..
    each(places, function(one) return at(one[1], one[2], lamp()) end)
end

function lamps.old()
  return each(places, function(one)
    return at(one[1], one[2], spot(-6, 6, 46, 10, "#8F8550", 0.7, 0.3) ..
      solid("M-15 4Q-8 -6 -6 -20L-4 -32L4 -26L6 -20Q8 -6 15 4Z", "#9A8C94 #6E6068", { depth = 4 }) ..
      ball(-27, 2, 10, 9, "#E3DAC4 #B8AC92 #8A7E68") .. weeds(2, 8, 0.5, 4))
  end)
end

return lamps
