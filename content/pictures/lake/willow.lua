-- The willow. Origin: foot of the trunk.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local ground = require "pictures/lake/ground"
local water = require "pictures/lake/water"

local willow = {}

-- Leaves on both sides of a hanging twig. `light` is 0 to 4.
local function twig(x, y, long, sway, light, chance)
  local count = math.floor(long / 11)
  local fill = { "#2E7F50", "#4CA552", "#74C257", "#A2DA62", "#CBEE82" }
  return each(count, function(i)
    local t, side = i / count, i % 2 == 0 and 1 or -1
    local color = fill[math.max(1, math.min(5, math.floor(light + chance(-0.5, 1.2) + (1 - t) * 1.1)))]
    return string.format('<ellipse rx="%.1f" ry="%.1f" fill="%s" transform="translate(%s) rotate(%.0f)"/>', 5.2 - 2 * t,
      14 - 4 * t, color, points(x + sway * t * t + side * 3.5, y + long * t), side * 24 - sway * t * 0.5)
  end)
end

-- Many twigs side by side, from `from` to `to`
local function curtain(chance, count, from, to, top, light, long)
  return each(count, function(i)
    local t = (i - 0.5) / count
    local a = 2 * t - 1
    return twig(from + (to - from) * t + chance(-6, 6), top + 74 * a * a + chance(-12, 12),
      long * (1 - 0.25 * math.abs(a)) * chance(0.72, 1.12), 26 * a, light + a * 0.9, chance)
  end)
end

function willow.new()
  local chance = dice(8)
  local trunk = "M-48 14Q-24 -4 -29 -70Q-32 -160 -27 -250L-54 -330L-20 -338L6 -282L32 -352L60 -340L32 -240" ..
    "Q23 -160 27 -70Q29 -4 56 14Q20 20 4 10Q-20 22 -48 14Z"
  return ground.fresh(32, 890, 190, 40) .. at(32, 874, spot(-40, 26, 210, 40, "#1F5A35", 0.5, 0.25) ..
    curtain(chance, 26, -172, 182, -400, 0.9, 300) ..
    leaves({ { -96, -316, 84, 92 }, { 100, -318, 86, 92 }, { 0, -350, 90, 60 } }, "deep", 4, 18) ..
    solid(trunk, "#D9A878 #A8754A #6B4630", { depth = 15, shade = "#3A1F12" }) ..
    line("M-10 -30Q-16 -110 -6 -180M8 -20Q10 -90 12 -150", "#7A4F33", 4, { opacity = 0.5 }) ..
    leaves({ { -76, -400, 108, 62 }, { 76, -404, 108, 64 }, { 0, -446, 112, 56 } }, "green", 6, 15) ..
    curtain(chance, 20, -204, 210, -410, 1.7, 270) .. curtain(chance, 18, -180, 196, -456, 2.6, 210) ..
    curtain(chance, 14, -120, 146, -504, 3.3, 130) ..
    each(8, function(i) return tuft(-60 + i * 14, 16 - math.abs(i - 4.5), 0.9, "#4FA850") end)) ..
    water.bird("1f986", 196, 790, 46) .. water.bird("1f986", 156, 804, 32)
end

function willow.old()
  local bark = house.old.bark
  local trunk = "M-44 14Q-22 -4 -24 -70Q-26 -150 -15 -226Q-14 -310 1 -388L10 -388Q6 -310 14 -226Q14 -150 20 -70" ..
    "Q24 -4 50 14Q20 20 4 10Q-20 22 -44 14Z"
  local boughs = { { -90, -330, -134, -350, -142, -296, 11, 4 }, { 88, -330, 130, -350, 140, -296, 11, 4 },
    { -56, -306, -78, -314, -80, -288, 8, 3 }, { 54, -306, 76, -314, 78, -286, 8, 3 },
    { 6, -376, 40, -410, 54, -360, 9, 4 }, { 4, -376, -24, -408, -40, -356, 9, 4 },
    { -4, -196, -22, -300, -96, -334, 24, 10 }, { 4, -196, 22, -300, 94, -334, 24, 10 } }
  -- The ends of the branches, from which a few dead twigs and leaves still hang
  local ends = { { -142, -298 }, { -118, -332 }, { -96, -330 }, { -80, -290 }, { -40, -358 }, { 54, -362 },
    { 78, -288 }, { 92, -330 }, { 116, -332 }, { 140, -298 } }
  local dead = each(ends, function(one, i)
    return trace("M# #q# 22 # #", one[1], one[2], one[1] * 0.04, one[1] * 0.02, 38 + i % 3 * 11)
  end)
  return lawn.dry(26, 880, 170, 40) .. at(32, 874, spot(-40, 20, 170, 36, "#1F5A35", 0.45, 0.2) ..
    line(dead, "#85745E", 3) ..
    each(boughs, function(one)
      local x1, y1, cx, cy, x2, y2, w1, w2 = table.unpack(one)
      return nature.limb(x1, y1, cx, cy, x2, y2, w1, w2, bark)
    end) .. solid(trunk, bark, { depth = 12, shade = "#2E251D" }) .. oval(0, -120, 22, 32, "#3B3029") ..
    oval(2, -118, 15, 24, "#2A211B") .. each({ 1, 3, 5, 7, 9, 10 }, function(i)
      return emoji("1f342", ends[i][1], ends[i][2] + 40, 24, { turn = i * 50 })
    end) ..
    weeds(-24, 24, 0.7, 3) .. weeds(30, 24, 0.7, 8) .. emoji("1f342", -90, 26, 26))
end


return willow
