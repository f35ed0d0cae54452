-- The teapot, by level: an old one, one of porcelain with a cup, and a golden one on a table full of cake.
local words = require "pictures/items/words"

local whole = emoji("1fad6", 48, 48, 96)
local porcelain = words.dyed("#7C8CC0 #C3D0EE #F3F6FF #FFFFFF", 0.22, 0.55, whole)
local golden = words.dyed(words.gold, 0.14, 0.72, whole)

return {
  whole,
  at(-1, -8, porcelain, 0.98) .. emoji("1f33a", 40, 47, 25) .. emoji("1f338", 57, 37, 15) ..
    emoji("1f338", 58, 57, 13) .. emoji("1f375", 70, 70, 44),
  solid("M10 76H86Q91 76 90 80Q88 84 82 84H56V86Q66 86 68 90H28Q30 86 40 86V84H14Q8 84 6 80Q5 76 10 76Z",
    "#FFFFFF #E8E2F4 #A79CC6", { depth = 3 }) ..
    at(11, 4, golden, 0.78) .. emoji("1f451", 48, 13, 26) .. emoji("1f9c1", 18, 65, 30) .. emoji("1f370", 79, 66, 27),
}
