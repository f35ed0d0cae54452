-- The permanent scenery at sunset: sky, the town in the haze, lawn.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local shade = require("pictures/square/sweets").shade
local cos, pi = math.cos, math.pi

local ground = {}

-- --- Sky and town

function ground.sky()
  return area(canvas.left, canvas.top, canvas.w, 700, 0, "#7F95E3 #BFA6E2 #F4AFC8 #FFC6AC #FFE3A6 #FFF0C4") ..
    spot(640, 440, 560, 420, "#FFF0B8", 0.85) .. spot(640, 436, 170, 170, "#FFFBE6", 0.9, 0.3) ..
    disc(640, 436, 62, "#FFFFFF #FFF8D8 #FFEBAE") ..
    sky.clouds({ { 216, 84, 1.5, 0.85 }, { 478, 178, 1.1, 0.8 }, { 20, 210, 1.2, 0.8 }, { 600, 70, 0.9, 0.7 },
      { -120, 70, 1.4, 0.7 }, { 890, 150, 1.5, 0.75 } }, "#FFF6E4 #FFE0D2 #F3B3C4")
end

-- A hot-air balloon far above the town
local function airship(x, y, size)
  local fields = each(7, function(i)
    local x1, x2 = -46 * cos(pi * (i - 1) / 7), -46 * cos(pi * i / 7)
    return flat(trace("M0 -50C# -46 # 14 # 48H#C# 14 # -46 0 -50Z", x1 * 1.3, x1 * 1.2, x1 * 0.22, x2 * 0.22, x2 * 1.2,
      x2 * 1.3), i % 2 == 0 and "#FFB39A #F58A7A #D9627A" or "#FFF6EC #FFE0D6 #E9B3C0")
  end)
  return at(x, y, fields .. line("M-9 48L-7 62M9 48L7 62", "#A8688C", 1.6) ..
    area(-9, 61, 18, 13, 4, "#D99A6A #A8688C"), size)
end

-- A house of the distant town in the haze, with lights in its windows
local function farHouse(x, w, h, i)
  local foot = 596
  local wall = ({ "#EDB9CB #DDA2C0", "#F6C9BF #E6AFB8", "#DDB3D6 #C99CC8" })[i % 3 + 1]
  local roof = ({ "#C685AE #B073A4", "#D98F9E #C27C98", "#A984BF #9573B0" })[i % 3 + 1]
  return area(x - w / 2, foot - h, w, h + 8, 0, wall) ..
    flat(trace("M# # # # # #Z", x - w / 2 - 6, foot - h + 3, x, foot - h - w * 0.46, x + w / 2 + 6, foot - h + 3), roof,
      "", { 1, 0, 0, 1 }) ..
    each(w // 24, function(k) return area(x - w / 2 + k * 24 - 14, foot - h + 14, 10, 14, 4, "#FFEFB4") end)
end

local function town()
  local houses = { { -160, 80, 76 }, { -92, 58, 100 }, { -28, 70, 70 }, { 40, 60, 92 }, { 96, 54, 66 },
    { 566, 56, 60 }, { 622, 60, 82 }, { 686, 70, 58 }, { 752, 56, 84 }, { 812, 64, 62 }, { 880, 72, 88 },
    { 940, 56, 64 } }
  return flat("M-192 640V470Q-90 420 30 462Q150 410 280 458Q420 420 560 470Q700 440 820 474Q900 450 960 468V640Z",
      "#D9A6CC #E9B7C2", 'opacity="0.75"', fromAbove) ..
    each(houses, function(one, i) return farHouse(one[1], one[2], one[3], i) end) ..
    blur(14, area(canvas.left - 40, 570, canvas.w + 80, 30, 15, "#FFE9C4"), 0.6) .. airship(58, 388, 0.8)
end

-- --- The lawn

-- Small flowering trees, alternating with bluish ones
local function trees()
  return each({ { -160, 1.5, "pink" }, { -96, 1.1, "far" }, { -40, 1.45, "pink" }, { 24, 1.1, "far" },
    { 70, 1.35, "pink" }, { 590, 1, "far" }, { 640, 1.3, "pink" }, { 700, 1, "far" }, { 752, 1.4, "pink" },
    { 826, 1.1, "far" }, { 886, 1.5, "pink" }, { 944, 1.1, "far" } }, function(one, i)
    local x, y, size = one[1], 640 + i % 3 * 8, one[2]
    return spot(x - 8 * size, y + 2, 42 * size, 8 * size, "#6E7F46", 0.45, 0.2) ..
      nature.farTree(x, y, size, i + 2, one[3])
  end)
end

local function grass()
  return lawn.wave({ { -192, 616 }, { 0, 608 }, { 300, 600 }, { 560, 606 }, { 960, 612 } }, "#E4EA92 #B9D670 #93C260",
      0.7, 0.15, { light = "#FFF6B8", dark = "#7A8F4A" }) .. trees() ..
    lawn.wave({ { -192, 1160 }, { 60, 1180 }, { 390, 1196 }, { 700, 1184 }, { 960, 1160 } }, "#CDE67A #9FD066 #76B85A",
      0.6, 0.3, { light = "#FFF6B8", dark = "#5E8A46" }) ..
    lawn.wave({ { -192, 1400 }, { 0, 1412 }, { 240, 1404 }, { 470, 1418 }, { 700, 1404 }, { 960, 1408 } },
      "#ACD868 #84C25C #5AA656", 0.45, 0.3, { light = "#FFF6B8", dark = "#4A7F46" }) ..
    spot(384, 1700, 900, 230, "#3F7F4E", 0.7, 0.2) ..
    lawn.grown{ to = 1610, blades = 520, tufts = 640, rows = 9, wild = lawn.wild, isFree = function(x, y)
      return y > 1220 and math.abs(x - 390) > 110 or y > 660 and y < 740
    end }
end

-- Bushes that are visible on wide screens only
local function bush(x, y, list, kind, seed)
  return shade(x - 8, y + 4, 110, 22, 0.5, 0.3) .. at(x, y, leaves(list, kind, seed, 16))
end

function ground.draw()
  return town() .. grass() .. bush(-150, 900, { { 0, -50, 84, 60 } }, "pink", 6) ..
    bush(930, 900, { { 0, -50, 84, 60 } }, "deep", 7) ..
    bush(910, 1330, { { 0, -50, 84, 60 }, { -60, -26, 40, 34 } }, "pink", 9)
end

-- Fresh lawn below a restored part. Covers the old ground.
function ground.fresh(x, y, rx, ry) return within(pebble(x, y, rx, ry, 0.05, 5, 12), 9, grass()) end

return ground
