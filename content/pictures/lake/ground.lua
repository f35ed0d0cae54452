-- The permanent scenery, early in the morning: sky, mountains in the haze, the far shore, lawn.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local water = require "pictures/lake/water"

local ground = {}

-- --- Sky and far shore

local function crane(x, y, size)
  local wings = "M-20 -7Q-9 -12 0 0Q9 -12 20 -7"
  return at(x, y, line(wings, "#FFFFFF", 5) .. line(wings, "#6F8FC0", 2.6), size)
end

function ground.sky()
  local rays = sky.rays(730, -30, 900, { { 1.75, 0.1 }, { 2.05, 0.07 }, { 2.33, 0.12 }, { 2.68, 0.08 } })
  return area(canvas.left, canvas.top, canvas.w, 560, 0, "#5FB8F0 #93CEF6 #CFDDF7 #FBDDE2 #FFE2C2 #FFEBCB") ..
    spot(720, 20, 600, 420, "#FFF7E2", 0.8) .. spot(726, -10, 170, 170, "#FFFFFF", 0.9, 0.25) ..
    sky.clouds({ { 216, 92, 1.3, 0.85 }, { 486, 164, 1, 0.8 }, { 20, 196, 1.1, 0.7 }, { -120, 70, 1.4, 0.7 },
      { 890, 170, 1.5, 0.75 } }, "#FFFFFF #FFF9EE #FBDCCB") .. blur(12, flat(rays, "#FFFFFF"), 0.2) ..
    crane(70, 96, 1) .. crane(108, 112, 0.9) .. crane(36, 116, 0.85) .. crane(142, 134, 0.75) .. crane(4, 140, 0.7)
end

-- A mountain in the haze, lit on its right side
local function mountain(x, y, w)
  return flat(trace("M# 470C# 440 # # # #C# # # # # #C# # # 460 # 470Z", x - w, x - w * 0.6, x - w * 0.34, y + 8, x - 6,
    y, x + w * 0.2, y - 2, x + w * 0.34, y + 70, x + w * 0.5, y + 96, x + w * 0.66, y + 120, x + w * 0.8, x + w),
    "#DCE3F7 #B7C5EE #A9BBE6 #C9DAEC", "", { 0.8, 0, 0.3, 1 })
end

-- A tiny boathouse on the far shore
local function boathouse(x, y)
  return at(x, y, area(-26, -24, 52, 26, 2, "#FFFDF6 #F3E0C8") .. area(-8, -18, 16, 20, 3, "#7FC9EA #4FA9D6") ..
    area(14, -17, 7, 8, 2, "#7FC9EA") .. flat("M-33 -22L-20 -44H20L33 -22Z", "#FFA888 #EE7A58") ..
    line("M-20 -44H20", "#FFD3BE", 3))
end

local function distance()
  local hills = smooth{ { -200, 390 }, { -60, 362 }, { 90, 392 }, { 230, 372 }, { 400, 404 }, { 560, 392 },
    { 700, 366 }, { 830, 394 }, { 970, 376 } } .. "V480H-200Z"
  local trees = { { -170, 1.5 }, { -118, 1.1 }, { -70, 1.4 }, { -20, 1 }, { 26, 1.3 }, { 74, 0.9 }, { 116, 1.15 },
    { 164, 0.8 }, { 204, 1 }, { 246, 0.75 }, { 560, 0.8 }, { 596, 1 }, { 640, 0.8 }, { 676, 1.15 }, { 726, 0.9 },
    { 770, 1.3 }, { 824, 1 }, { 870, 1.4 }, { 930, 1.1 } }
  return mountain(-130, 306, 200) .. mountain(250, 326, 190) .. mountain(70, 282, 230) .. mountain(520, 322, 180) ..
    mountain(840, 312, 210) .. mountain(662, 286, 230) .. flat(hills, "#9CD6C8 #C6E9C6", "", fromAbove) ..
    each(trees, function(one, i)
      local x, y, size = one[1], 456 + i % 3 * 3, one[2]
      return spot(x - 8 * size, y + 2, 42 * size, 8 * size, "#3B8F49", 0.45, 0.2) .. nature.farTree(x, y, size, i + 2)
    end) .. boathouse(616, 462) ..
    blur(12, area(canvas.left - 40, 426, canvas.w + 80, 26, 13, "#FFFFFF"), 0.55)
end

-- --- The near shore

local function shore()
  return lawn.wave({ { -192, 790 }, { 60, 796 }, { 300, 800 }, { 960, 800 } }, "#C2EA84 #98D96E #74C75E", 0.8, 0.2) ..
    lawn.wave({ { -192, 1066 }, { -20, 1046 }, { 130, 1068 }, { 260, 1120 }, { 480, 1150 }, { 700, 1130 },
      { 960, 1110 } }, "#A9E070 #82CC5E #66BA58", 0.6, 0.34) ..
    lawn.wave({ { -192, 1330 }, { 0, 1344 }, { 240, 1336 }, { 470, 1352 }, { 700, 1336 }, { 960, 1340 } },
      "#88CF60 #6ABC56 #54AC52", 0.45, 0.3) .. spot(384, 1680, 900, 230, "#2F8443", 0.75, 0.2) ..
    lawn.grown{ from = 820, to = 1610, blades = 500, tufts = 820, rows = 7, wild = lawn.wild, isFree = function(x, y)
      return y > 1170 or x < 190 and y > 880 and (y < 1040 or y > 1080)
    end }
end

-- Cattails
function ground.reeds(x, y, size)
  return at(x, y, oval(6, 2, 60, 10, "#146A84", { opacity = 0.3 }) ..
    line("M0 0q-2 -40 4 -76M10 0q4 -36 16 -60M-8 0q-4 -26 -12 -40", "#3F9644", 5) ..
    line("M1 0q-2 -40 4 -74M11 0q4 -36 16 -58", "#8FD264", 1.8) ..
    line("M4 -66l1 -22M25 -54l4 -18", "#8C5A33", 10) .. line("M6 -68l1 -18M27 -56l4 -14", "#C98A54", 3), size)
end

-- Bushes beyond the edges of narrow screens
local function bush(x, y, list, kind, seed)
  return shadow(x - 8, y + 4, 110, 22, 0.5, 0.3) .. at(x, y, leaves(list, kind, seed, 16))
end

function ground.draw()
  return distance() .. shore() .. water.draw() .. ground.reeds(-150, 816) ..
    bush(-150, 1010, { { 0, -50, 84, 60 } }, "deep", 6) ..
    bush(910, 1200, { { 0, -50, 84, 60 }, { -60, -26, 40, 34 } }, "green", 7)
end

-- Fresh lawn and shore below a restored part. Covers the old ground.
function ground.fresh(x, y, rx, ry)
  return within(pebble(x, y, rx, ry, 0.05, 5, 12), 9, shore() .. water.draw())
end

return ground
