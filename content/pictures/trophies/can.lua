-- A golden watering can full of flowers
local gold = require "pictures/trophies/gold"

local body = "M-52 -112Q-58 -40 -50 -2Q0 10 50 -2Q58 -40 52 -112Z"

local function hoops()
  return cut(body, line("M-60 -84Q0 -72 60 -84M-60 -24Q0 -10 60 -24", "#A85A10", 4, { opacity = 0.6 }) ..
    line("M-60 -81Q0 -69 60 -81M-60 -21Q0 -7 60 -21", "#FFF6C8", 3, { opacity = 0.8 }))
end

return function()
  return gold.bar("M-34 -112Q-92 -116 -84 -62Q-78 -34 -46 -30", 12, "M-36 -112Q-88 -115 -82 -70") ..
    gold.solid("M40 -46L96 -128L112 -118L52 -14Z", 7) .. at(106, -128, gold.solid("M-24 -9H24L15 10H-15Z", 5), 1, 34) ..
    emoji("1f337", -24, -124, 58, { turn = -14 }) .. emoji("1f337", 26, -121, 54, { turn = 16 }) ..
    emoji("1f339", 0, -137, 66, { turn = 2 }) .. gold.solid(body, 15, { 0.95, 0, 0.05, 0.8 }) ..
    oval(0, -112, 104, 20, "#FFF3B0 #C97F1A") .. hoops() .. disc(4, -50, 17, "#E6476F") ..
    disc(4, -51, 15, "#FFB4CC #EE5F8C") .. flat("M4 -40C-10 -50 -6 -62 4 -55C14 -62 18 -50 4 -40Z", "#FFFFFF") ..
    gold.shine{ { 32, -92, 1.2 }, { 100, -136, 0.9 } }
end
