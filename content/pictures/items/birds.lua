-- A hen, made of the emoji of a rooster in white. Comb, face and legs keep their colours.
local words = require "pictures/items/words"

local rooster = emoji("1f413", 48, 48, 96)
local hen = words.dyed(words.white, 0.12, 0.62, rooster) ..
  cut("M10 2H46V26H36.4L31 16.4Q27 12.2 22 12.9Q16.6 14 15.6 20V42H10Z", rooster) ..
  cut(circle(21.6, 24.4, 7.2), rooster) .. cut("M20 80H66V96H20Z", rooster)

return { hen = hen }
