-- A painted golden egg on a cushion
local gold = require "pictures/trophies/gold"

local function cushion()
  return solid("M-88 -4Q-100 -20 -84 -40Q-40 -52 0 -50Q40 -52 84 -40Q100 -20 88 -4Q40 8 0 6Q-40 8 -88 -4Z",
    "#FF9DB8 #E8557F #A62A58", { depth = 13, shade = "#5E0F34" }) .. line("M-84 -20Q0 -8 84 -20", "#FFD65C", 4) ..
    gold.ball(-90, -8, 9, 9) .. gold.ball(90, -8, 9, 9) .. oval(-4, -42, 96, 18, "#6E1038", { opacity = 0.5, blur = 3 })
end

return function()
  local painted = line("M-60 -112L-36 -98L-12 -112L12 -98L36 -112L60 -98", "#FFFFFF", 5, { opacity = 0.85 }) ..
    line("M-60 -78L-36 -64L-12 -78L12 -64L36 -78L60 -64", "#E6476F", 6) .. disc(-24, -128, 4, "#FFFFFF") ..
    disc(0, -134, 4, "#FFFFFF") .. disc(24, -128, 4, "#FFFFFF")
  return cushion() .. gold.solid("M0 -172Q50 -160 54 -92Q54 -38 0 -38Q-54 -38 -54 -92Q-50 -160 0 -172Z", 18,
    { 0.95, 0, 0.1, 0.9 }, painted) .. gold.shine{ { 28, -142, 1.4 } }
end
