-- A large cherry tree with a swing, which hangs behind the treetop. Origin: foot of the trunk.
local colors = require "pictures/garden/colors"
local nature = require "pictures/garden/nature"
local cos, sin, pi = math.cos, math.sin, math.pi

local crown = { { -96, -330, 100, 80 }, { 88, -350, 108, 82 }, { -10, -430, 130, 92 }, { 0, -318, 110, 60 } }

local function swing()
  return at(112, -30, line("M-30 -290V0M30 -290V0", "#8C5A33", 5) .. line("M-29 -290V0M31 -290V0", "#D9A06A", 1.6) ..
    solid("M-42 -4H42Q46 -4 46 0V7Q46 11 42 11H-42Q-46 11 -46 7V0Q-46 -4 -42 -4Z", colors.wood, { depth = 5 }))
end

-- Blossoms on the upper three parts of the treetop
local function blossoms()
  local toss = dice(23)
  return each(95, function()
    local oval = crown[math.floor(toss(1, 3.99))]
    local angle, far = toss(0, 2 * pi), math.sqrt(toss(0, 0.86))
    local x, y = oval[1] + oval[3] * far * cos(angle), oval[2] + oval[4] * far * sin(angle)
    local size, flower = toss(0.5, 0.85), ""
    for i = 0, 4 do
      local turn = math.rad(72 * i + toss(0, 20))
      flower = flower .. disc(4.4 * sin(turn), -4.4 * cos(turn), 3.9, "#FFEAF1")
    end
    return at(x, y, disc(-1, 2, 8, "#B85585", { opacity = 0.25 }) .. flower .. disc(0, 0, 2.4, "#F2709C"), size)
  end)
end

local function fallenPetals()
  local chance = dice(17)
  return each(26, function()
    return at(chance(-150, 170), chance(10, 62), oval(0, 0, 8, 4.4, "#FFC9DA"), 1, chance(-40, 40))
  end)
end

local function new()
  local trunk = "M-50 12Q-29 -4 -30 -60Q-30 -150 -48 -216L-112 -300L-70 -322L-30 -268L-14 -380H6L10 -262L76 -340" ..
    "L112 -306L42 -206Q29 -140 30 -60Q31 -4 60 12Q20 18 4 9Q-20 20 -50 12Z"
  return shadow(-62, 30, 230, 44, 0.5, 0.25) .. spot(-10, 12, 70, 16, "#1F4A2C", 0.5, 0.2) ..
    solid(trunk, colors.bark, { depth = 16, shade = "#3A1F12" }) ..
    line("M-8 -40Q-12 -110 -4 -170M8 -20Q12 -80 6 -120", "#7A4728", 4, { opacity = 0.5 }) ..
    cut(trunk, blur(10, oval(-10, -250, 190, 120, "#4A1E16"), 0.6)) .. shadow(100, 14, 56, 10, 0.45, 0.2) ..
    leaves(crown, "pink", 6, 36) .. blossoms() ..
    steps(8, function(i)
      return tuft(-50 + i * 15, 14 - math.abs(i - 3.5), 0.9, "#4FA850")
    end) .. fallenPetals()
end

-- --- Old: bare, with a hole in its trunk

local bark, barkShade = "#A9987F #85745E #5E5142", "#2E251D"

local function lastLeaves()
  return each({ { -128, -330, 20 }, { 130, -352, -30 }, { 84, -396, 50 }, { -70, -388, 0 }, { 14, -424, 70 },
    { 160, -314, 10 }, { -160, -318, -40 }, { 46, -380, 30 } }, function(leaf)
    return emoji("1f342", leaf[1], leaf[2], 26, { turn = leaf[3] })
  end)
end

local function fallenSwing()
  return at(104, 12, solid("M-42 -5H42V6H-42Z", colors.oldWood, { depth = 3 }) ..
    line("M-30 -4Q-40 -20 -20 -14T-8 -4", "#8C7458", 3.5), 1, -8)
end

local function old()
  return shadow(-50, 14, 190, 40, 0.45, 0.2) ..
    each({ { -74, -286, -84, -336, -70, -382, 15, 4 }, { 76, -296, 66, -346, 84, -392, 15, 4 },
      { -104, -312, -130, -320, -156, -310, 10, 3 }, { 104, -328, 136, -330, 156, -312, 9, 3 },
      { 4, -320, 22, -362, 44, -376, 13, 4 }, { 4, -340, -16, -378, -38, -400, 12, 3 } }, function(one)
      return nature.limb(one[1], one[2], one[3], one[4], one[5], one[6], one[7], one[8], bark)
    end) ..
    solid("M-50 12Q-28 -4 -27 -70Q-26 -150 -36 -206Q-66 -276 -130 -324L-126 -331Q-66 -300 -24 -262Q-10 -340 8 -428" ..
      "L15 -427Q12 -340 20 -264Q62 -300 124 -352L130 -346Q78 -284 34 -204Q24 -150 27 -66Q29 -6 60 12Q24 18 4 9" ..
      "Q-20 20 -50 12Z", bark, { depth = 13, shade = barkShade }) ..
    oval(2, -120, 22, 32, "#3B3029") .. oval(4, -118, 15, 24, "#2A211B") ..
    line("M-8 -40Q-12 -70 -6 -90M8 -170Q4 -210 10 -240", "#5E5142", 3.5, { opacity = 0.6 }) ..
    lastLeaves() .. fallenSwing() ..
    weeds(-24, 24, 0.7, 3) .. weeds(30, 24, 0.7, 8) .. weeds(4, 26, 0.7, 5) ..
    emoji("1f342", -90, 26, 26) .. emoji("1f342", 100, 20, 24, { turn = 90 })
end

return { old = old, new = new, swing = swing }
