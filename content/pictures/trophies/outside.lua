-- The view through the glass: the sea with the lighthouse, a lawn with small trees.
local canvas = require "pictures/garden/canvas"
local colors = require "pictures/garden/colors"
local lawn = require "pictures/garden/lawn"
local sky = require "pictures/garden/sky"
local lighthouse = require "pictures/harbour/lighthouse"

local function tree(x, y, size, seed)
  return at(x, y, shadow(-8, 2, 58, 12, 0.5, 0.2) ..
    solid("M-9 2Q-5 -20 -7 -50H8Q5 -20 11 2Z", colors.bark, { depth = 5 }) ..
    leaves({ { 0, -84, 46, 40 }, { -26, -62, 30, 24 }, { 27, -64, 30, 24 } }, "far", seed, 11), size)
end

local function sea()
  return area(canvas.left, 624, canvas.w, 130, 0, "#37B7DA #7BE0DC") .. each(24, function(i)
    return area(canvas.left + i * 397 % canvas.w, 630 + i * 4.6, 26 + i, 3, 1.5, "#FFFFFF", { opacity = 0.5 })
  end)
end

return function()
  return area(canvas.left, canvas.top, canvas.w, 800, 0, "#5FC4F0 #9ADBF6 #D6F3F6 #F3FBEF") ..
    spot(640, 60, 460, 380, "#FFFDE8", 0.85) .. sky.clouds{ { 250, 330, 1.25, 0.95 }, { 520, 420, 0.95, 0.85 },
      { 60, 470, 1, 0.8 }, { 420, 150, 1.2, 0.7 }, { -90, 260, 1.3, 0.8 }, { 850, 360, 1.3, 0.8 } } ..
    flat("M-192 640V570Q-60 520 60 566Q160 520 280 574Q420 530 520 570Q660 520 780 566Q880 540 960 570V640Z",
      "#A8DFC9 #8ACDB8", "", fromAbove) .. sea() .. oval(596, 644, 84, 14, "#FFFDF6 #C9AE88") ..
    oval(596, 640, 76, 11, colors.grass) .. at(596, 641, lighthouse.new(), 0.21) ..
    lawn.hill({ { -192, 752 }, { 60, 734 }, { 384, 746 }, { 700, 728 }, { 960, 748 } }, "#B9E67A #8AD060 #6ABC56",
      0.7, 0.3) ..
    each({ { 168, 776, 0.74 }, { 246, 768, 0.56 }, { 300, 780, 0.66 }, { 470, 774, 0.6 }, { 548, 778, 0.8 },
      { 610, 768, 0.6 }, { 30, 790, 1 }, { 740, 792, 1.05 }, { -100, 800, 1.1 }, { 880, 800, 1.1 } },
      function(one, i) return tree(one[1], one[2], one[3], i) end)
end
