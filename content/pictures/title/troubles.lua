-- Small pictures for messages that nobody likes to read, 300 x 150 each.
local sky = require "pictures/garden/sky"
local colors = require "pictures/garden/colors"

local troubles = {}

-- A cloud whose waves reach nobody.
function troubles.offline()
  local cloud = at(150, 92, sky.cloud(0, 0, 2, 1), { 1.1, 1 })
  local waves = "M110 84A58 58 0 0 1 192 84M127 101A34 34 0 0 1 175 101"
  return spot(150, 78, 146, 70, "#6FCDF2", 0.6, 0.3) .. cloud ..
    cut("M0 0H300V150H0Z", line(waves, "#7FB2D0", 11) .. disc(151, 119, 8.5, "#7FB2D0")) ..
    disc(206, 112, 25, "#FFFFFF") .. disc(206, 112, 20.5, "#FF9A76 #F2653F") ..
    line("M198 104L214 120M214 104L198 120", "#FFFFFF", 6.5)
end

-- A chest that nothing more goes into. From the back to the front: picture, x, y, size, turn.
local things = {
  { "1f33b", 118, 40, 58, -8 }, { "1f388", 184, 34, 56, 12 }, { "1f9f8", 84, 66, 62, -16 }, { "1f381", 150, 62, 62, 4 },
  { "26f5", 214, 66, 58, 14 }, { "1f34e", 58, 88, 48, -14 }, { "1f369", 116, 88, 48, 0 }, { "1f41a", 182, 88, 46, 0 },
  { "1f337", 244, 86, 50, 34 },
}
function troubles.full()
  return oval(150, 144, 236, 14, "#3B2412", { blur = 4, opacity = 0.35 }) ..
    each(things, function(one) return emoji(one[1], one[2], one[3], one[4], { turn = one[5] }) end) ..
    solid("M42 98H258L250 138Q249 144 242 144H58Q51 144 50 138Z", colors.wood, { depth = 7 }) ..
    line("M48 122H252", "#8C4F22", 3, { opacity = 0.5 }) ..
    solid("M34 94Q34 89 40 89H260Q266 89 266 94V102Q266 107 260 107H40Q34 107 34 102Z", colors.wood, { depth = 4 })
end

return troubles
