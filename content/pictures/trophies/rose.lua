-- A rose under a glass dome
local gold = require "pictures/trophies/gold"

local dome = "M-62 -12V-118Q-62 -186 0 -188Q62 -186 62 -118V-12Z"

return function()
  return gold.foot(164, 22, "#E9B57A #B9763F #6E3F1F") .. gold.solid("M-76 -20H76V-12H-76Z", 3) ..
    flat(dome, "#F1FCFF #C9EEF8 #A4DDF0", 'opacity="0.5"') .. spot(0, -90, 66, 80, "#FFF6C8", 0.7) ..
    emoji("1f339", 0, -84, 130) .. oval(-22, -22, 20, 9, "#E6476F") .. oval(26, -20, 17, 8, "#FF7FA0") ..
    line(dome, "#FFFFFF", 4, { opacity = 0.95 }) ..
    line("M44 -122Q44 -162 18 -170M45 -104V-96", "#FFFFFF", 8, { opacity = 0.8 }) .. gold.ball(0, -194, 10, 10) ..
    gold.shine{ { -40, -150, 1 } }
end
