-- A golden cup with a leaf
local gold = require "pictures/trophies/gold"

local bowl = "M-88 -272Q-90 -170 -46 -132Q-24 -112 0 -112Q24 -112 46 -132Q90 -170 88 -272Z"

local function foot()
  return gold.foot(150, 44, "#A06AC8 #7A45A6 #4E2678") ..
    gold.solid("M-60 -52H60Q66 -52 66 -46V-42H-66V-46Q-66 -52 -60 -52Z", 5) ..
    area(-34, -36, 68, 24, 7, "#FFF0B0 #E8A93A") ..
    gold.solid("M-44 -50Q-14 -66 -13 -96H13Q14 -66 44 -50Z", 9) .. gold.ball(0, -102, 22, 13)
end

local function leaf()
  return disc(0, -196, 33, "#B5640F") .. disc(0, -198, 31, "#D8FF9A #7CD648 #3C9A34") ..
    flat("M-2 -180C-20 -190 -18 -212 8 -220C20 -202 14 -184 -2 -180Z", "#FFFFFF", 'opacity="0.95"') ..
    line("M-4 -178Q2 -196 6 -210", "#58B43C", 3)
end

return function()
  return foot() .. each({ -1, 1 }, function(side)
    return gold.bar(trace("M# -246Q# -256 # -206Q# -160 # -146", side * 74, side * 142, side * 134, side * 124,
      side * 56), 18)
  end) .. gold.solid(bowl, 20, { 0.95, 0, 0.1, 0.8 }) ..
    cut(bowl, flat("M42 -272Q46 -190 16 -140Q60 -170 66 -272Z", "#FFFFFF", 'opacity="0.5"') ..
      blur(5, area(-100, -274, 200, 16, 0, "#8A4A0C"), 0.35)) ..
    oval(0, -272, 182, 34, "#FFF3B0 #E8A02A") .. oval(0, -270, 156, 24, "#9A5610 #D98A1E") .. leaf() ..
    gold.shine{ { 48, -236, 1.6 }, { -58, -262, 1.1 }, { 100, -246, 1 } }
end
