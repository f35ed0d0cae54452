-- Small pictures for error messages, 300 x 150 each.
local awards = require "pictures/contests/awards"
local clouds = require "pictures/title/clouds"
local sky = require "pictures/garden/sky"
local colors = require "pictures/garden/colors"

local troubles = {}

-- A cloud whose signal reaches nobody
function troubles.offline()
  local cloud = at(150, 92, sky.cloud(0, 0, 2, 1), { 1.1, 1 })
  local waves = "M110 84A58 58 0 0 1 192 84M127 101A34 34 0 0 1 175 101"
  return spot(150, 78, 146, 70, "#6FCDF2", 0.6, 0.3) .. cloud ..
    cut("M0 0H300V150H0Z", line(waves, "#7FB2D0", 11) .. disc(151, 119, 8.5, "#7FB2D0")) ..
    disc(206, 112, 25, "#FFFFFF") .. disc(206, 112, 20.5, "#FF9A76 #F2653F") ..
    line("M198 104L214 120M214 104L198 120", "#FFFFFF", 6.5)
end

-- A sleeping projector in front of its screen
function troubles.no_film()
  return oval(150, 140, 268, 16, "#3B2412", { blur = 4, opacity = 0.3 }) ..
    line("M74 136L104 112V60M134 136L104 112", "#8A5A34", 7) ..
    solid("M34 16H174V100H34Z", "#FFFFFF #F1F4F8 #C6D2E0", { depth = 6, shade = "#3D4C6B" }) ..
    solid("M26 10Q26 5 31 5H177Q182 5 182 10V16Q182 21 177 21H31Q26 21 26 16Z", colors.wood, { depth = 4 }) ..
    emoji("1f4fd-fe0f", 232, 98, 98) .. emoji("1f4a4", 256, 34, 56) ..
    line("M70 52Q78 60 86 52M122 52Q130 60 138 52", "#9FB2C8", 5) .. line("M96 70Q104 76 112 70", "#9FB2C8", 4.5)
end

-- An open gift box that only contains a leaf
function troubles.empty_gift()
  local red, gold = "#FF9FB4 #EE4A6E #A81C44", "#FFF0A8 #FFCF4A #E8931F"
  return oval(150, 140, 190, 16, "#3B2412", { blur = 4, opacity = 0.35 }) ..
    solid("M92 66H208L196 54H104Z", "#9A5A10 #6E3A0A", { depth = 4 }) .. emoji("1f343", 152, 44, 58, { turn = -14 }) ..
    solid("M90 66H210V134Q210 140 204 140H96Q90 140 90 134Z", gold, { depth = 10, shade = "#8A4208" }) ..
    solid("M138 66H162V140H138Z", red, { depth = 4 }) ..
    at(240, 112, solid("M-42 -12H42V10H-42Z", gold, { depth = 6, shade = "#8A4208" }) ..
      solid("M-10 -12H10V10H-10Z", red, { depth = 3 }) .. awards.bow(-16, red), 0.9, 24)
end

-- A parcel that waits in the rain
function troubles.parcel()
  return oval(150, 134, 214, 26, "#8FD3F0 #4FA6D8") .. oval(138, 131, 150, 14, "#FFFFFF", { opacity = 0.35 }) ..
    at(206, 34, sky.cloud(0, 0, 1, 1, "#FFFFFF #E3EDF6 #A9BED3")) ..
      at(92, 30, sky.cloud(0, 0, 0.8, 0.9, "#FFFFFF #E3EDF6 #A9BED3")) ..
    line("M70 58l-5 14M102 62l-5 14M216 66l-5 14M244 60l-5 14M190 74l-4 10", "#5FB4E2", 5) ..
      emoji("1f4e6", 150, 94, 90) ..
    line("M96 134Q150 150 204 134", "#FFFFFF", 4, { opacity = 0.7 })
end

-- A garden that has been transferred from another device
function troubles.cloud()
  return spot(150, 84, 148, 72, "#6FCDF2", 0.75, 0.3) .. at(150, 78, clouds.garden(), 0.76) ..
    at(236, 104, clouds.mark("#9BE15A #4BAE2E", "M-9 1L-3 8L10 -7"))
end

-- A garden saved by a newer version of the game, ahead of this one
function troubles.two_gardens()
  return spot(150, 84, 148, 72, "#6FCDF2", 0.75, 0.3) .. faded(0.85, at(68, 104, clouds.garden(), 0.4)) ..
    at(190, 76, clouds.garden(true), 0.6) .. at(116, 120, clouds.mark("#6FD3F7 #2E9FDB", "M0 9V-8M-8 -1L0 -9L8 -1"))
end

return troubles
