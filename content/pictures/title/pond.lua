-- The pond in front of the garden on a spring morning: the background of the loading screen at the start. Uses the
-- canvas of the gardens.
local canvas = require "pictures/garden/canvas"
local sky = require "pictures/garden/sky"
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/cottage/ground"
local cottage = require "pictures/cottage/cottage"
local tree = require "pictures/cottage/tree"

local horizon = 190  -- offset from the horizon of the gardens, to make room for the logo

local function heaven()
  local cloud = sky.cloud
  return area(canvas.left, canvas.top, canvas.w, 620, 0, "#4FBEEF #7FD2F6 #BDEBF9 #E9F9F4") ..
    spot(700, -20, 640, 560, "#FFFFF6", 0.7) .. spot(716, -40, 190, 190, "#FFFFFF", 0.85, 0.25) ..
    cloud(96, 70, 1.3, 0.85) .. cloud(640, 440, 1.2, 0.75) .. cloud(40, 420, 1.4, 0.8) .. cloud(-110, 240, 1.5, 0.7) ..
    cloud(880, 300, 1.6, 0.75) .. cloud(470, 30, 1, 0.6) ..
    blur(9, flat(sky.rays(716, -40, 1100, { { 1.72, 0.1 }, { 2.02, 0.07 }, { 2.3, 0.12 }, { 2.66, 0.08 } }),
      "#FFFFFF"), 0.18)
end

-- --- The garden behind it

local function bush(x, y, list, kind, seed)
  return shadow(x, y + 8, 100, 20, 0.5, 0.3) .. at(x, y, leaves(list, kind, seed, 15))
end

-- From the door down to the water
local function path()
  return each({ { 490, 874, 22 }, { 502, 888, 25 }, { 494, 904, 28 }, { 508, 921, 31 }, { 500, 940, 34 } },
    function(one, i)
      local x, y, r = table.unpack(one)
      return at(x, y, oval(-2, 3, r * 2.1, r * 0.66, "#1F5A35", { opacity = 0.35 }) ..
        solid(pebble(0, 0, r, r * 0.28, 0.07, i + 2, 8), "#FFFDF6 #F1E3CB #D2B996", { depth = 3, dark = 0.25 }))
    end)
end

local function beach()
  local edge = smooth{ { -192, 668 }, { 60, 662 }, { 300, 672 }, { 560, 664 }, { 760, 656 }, { 960, 664 } }
  return line(edge, "#FFFFFF", 16, { opacity = 0.5 }) .. line(edge, "#FFFFFF", 7) ..
    flat(edge .. "V760H-192Z", "#FFF1CC #F6DCA2", "", fromAbove)
end

local function garden()
  local hill = lawn.hill
  return beach() ..
    hill({ { -192, 700 }, { 0, 694 }, { 240, 704 }, { 470, 710 }, { 620, 694 }, { 790, 706 }, { 960, 694 } },
      "#C4EC88 #9EDB6E", 0.7) ..
    bush(700, 742, { { 0, -30, 52, 36 }, { 56, -46, 50, 52 } }, "far", 4) ..
    hill({ { -192, 790 }, { 0, 780 }, { 240, 760 }, { 470, 764 }, { 700, 790 }, { 960, 770 } },
      "#B4E474 #8FD463 #72C159", 0.8, 0.35) ..
    at(404, 862, shadow(-30, 18, 250, 44, 0.5, 0.35) .. cottage.smoke() .. cottage.new(), 0.84) .. path() ..
    bush(800, 880, { { 0, -44, 74, 52 }, { 60, -84, 70, 62 } }, "deep", 4) ..
    lawn.blossoms(3, { { 236, 892 }, { 620, 886 }, { 716, 900 }, { 330, 920 } }) ..
    at(4, 926, tree.new(), 1.02) .. emoji("1f98b", 660, 820, 38, { turn = 14 })
end

-- --- The pond

-- The objects behind the pond, upside down and out of focus
local function reflections()
  return blur(16, spot(10, 1050, 210, 110, "#FF9CC0", 0.75) .. spot(360, 1020, 170, 80, "#F4936C", 0.6) ..
    spot(500, 1030, 70, 110, "#FFFBEA", 0.75) .. spot(830, 1050, 130, 70, "#3F9A5E", 0.55))
end

local function glitter()
  local chance = dice(21)
  return each(60, function()
    local far = chance(0, 1)
    local y, w = 990 + 430 * far, chance(20, 40) + 44 * far
    return area(chance(canvas.left, canvas.right), y, w, 2.4 + 2.4 * far, 2, "#FFFFFF", { opacity = chance(0.2, 0.6) })
  end)
end

local function water()
  local edge = smooth{ { -192, 1020 }, { -60, 990 }, { 120, 962 }, { 300, 950 }, { 480, 954 }, { 660, 970 },
    { 820, 1000 }, { 960, 1030 } }
  local all = edge .. "V1640H-192Z"
  return line(edge, "#57A84A", 44) .. line(edge, "#E9C98C", 25) .. line(edge, "#FFF0C4", 20) ..
    flat(all, "#1F8FBE #2BAED8 #4CCBE2 #8BE6E6 #8BE6E6", "", fromAbove) ..
    cut(all, blur(10, line(edge, "#0F5C78", 40), 0.6) .. reflections() .. spot(700, 1150, 300, 60, "#FFFFFF", 0.4) ..
      glitter())
end

-- Stones and reeds along the edge of the lawn
local function stone(x, y, r)
  return oval(x, y + r * 0.6, r * 2.6, r * 0.7, "#0F5C78", { opacity = 0.4 }) ..
    ball(x, y, r, r * 0.7, "#FFFDF6 #E3DACB #A99F92")
end
local function reed(x, y)
  return line(trace("M# #q-3 -40 6 -74M# #q6 -34 20 -56M# #q-4 -24 -14 -40", x, y, x, y, x, y), "#3F9A4C", 5) ..
    line(trace("M# #l2 -20", x + 5, y - 62), "#8C5A33", 11)
end
local function bank()
  return stone(-120, 1004, 22) .. stone(64, 972, 18) .. stone(96, 974, 23) .. stone(246, 956, 19) ..
    stone(588, 966, 24) .. stone(624, 972, 20) .. stone(716, 984, 25) .. stone(880, 1014, 21) ..
    reed(-40, 996) .. reed(150, 974) .. reed(168, 976) .. reed(676, 986) .. reed(764, 1000) .. reed(782, 1004)
end

-- A leaf on the water with a notch, lit from the right
local function lily(x, y, size, flower)
  return at(x, y, oval(-5, 7, 92, 36, "#0F5C78", { opacity = 0.4 }) ..
    solid("M4 0L42 -10A46 17 0 1 0 44 6Z", "#C4F07A #7BCB5A #3B9350", { depth = 4, shade = "#1F6A4C" }) ..
    (flower and emoji("1fab7", -4, -17, 62) or ""), size)
end
local function lilies()
  return lily(196, 1040, 0.6) .. lily(250, 1052, 0.42) .. lily(706, 1096, 0.74, true) .. lily(774, 1114, 0.56) ..
    lily(12, 1196, 0.9, true) .. lily(-70, 1224, 0.7) .. lily(90, 1390, 1.3, true) .. lily(200, 1412, 0.9) ..
    lily(880, 1230, 1, true) .. lily(660, 1404, 1.2) .. lily(748, 1372, 0.9, true)
end

-- Petals that have fallen off the tree
local function petals()
  local chance = dice(17)
  return each(26, function()
    local x, y = chance(-190, 300), chance(1010, 1190)
    return at(x, y, oval(-2, 3, 13, 6, "#0F5C78", { opacity = 0.3 }) .. oval(0, 0, 13, 7, "#FFEAF0 #F8A6C3"), 1,
      math.floor(chance(-40, 40)))
  end)
end

-- --- The lawn in the foreground, behind the progress bar, with flowers out of focus in the corners

local function corner(x, crown, seed, flowers)
  return blur(2.6, at(x, 1640, leaves(crown, "deep", seed, 24)) .. each(flowers, function(one)
    return emoji("1f33a", x + one[1], 1640 + one[2], one[3], { turn = one[4] })
  end))
end

local function corners()
  return corner(-60, { { 0, -20, 140, 92 }, { 96, 14, 76, 46 } }, 3, { { 46, -84, 84, -10 }, { -34, -104, 66, 20 },
      { 116, -22, 60, 30 } }) ..
    corner(826, { { 0, -24, 140, 96 }, { -96, 14, 76, 46 } }, 5, { { -48, -92, 86, 16 }, { 34, -108, 66, -14 },
      { -120, -20, 60, -20 } })
end

local function nearBank()
  local chance = dice(9)
  return lawn.hill({ { -192, 1370 }, { 0, 1404 }, { 200, 1424 }, { 400, 1428 }, { 600, 1422 }, { 790, 1400 },
      { 960, 1362 } }, "#A6DF6C #72C159 #4FA850 #3B8F49", 0.9, 0.5) ..
    each(16, function(i)
      local x = -180 + i * 70
      return grass(x + chance(-20, 20), 1446 + chance(0, 14) - 0.00012 * (384 - x) ^ 2, 0.9, i, 0.6)
    end) ..
    lawn.blossoms(5, { { 60, 1446 }, { 236, 1462 }, { 566, 1462 }, { 716, 1444 }, { -110, 1420 }, { 890, 1414 } })
end

return function()
  return heaven() .. at(0, horizon, ground.sea()) .. garden() .. water() .. bank() .. petals() .. lilies() ..
    spot(374, 1276, 400, 60, "#0F5C78", 0.62, 0.45) .. nearBank() .. corners()
end
