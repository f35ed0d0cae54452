-- Fills of the greenhouse, from the lit side to the dark one. Extends those of the gardens.
local colors = require "pictures/garden/colors"

return setmetatable({
  clay = "#FFB388 #E98255 #B4532F",
  clayRim = "#FFC7A2 #F29467 #C4633B",
  mint = "#D9F5E6 #9FDDC2 #62B096",
  tin = "#8FDDF7 #4DB4DE #2A7FAE",
  wicker = "#F6CF8F #D9A05A #9C6630",
  soil = "#8A5233 #6A3C24 #4A2818",
  lamp = "#FFFBE0 #FFE38A #FFB93C",
  iron = "#7C8C93 #55656D #37454D",
}, { __index = colors })
