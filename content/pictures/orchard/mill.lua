-- The mill. Origin: foot of the tower.
local colors = require "pictures/garden/colors"
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local new, old = house.new, house.old
local flowers = nature.flowers

local mill = {}

local tower = "M-84 4Q-70 -150 -58 -326H58Q70 -150 84 4Q0 16 -84 4Z"
local cap = "M-72 -318Q-66 -392 0 -414Q66 -392 72 -318Q0 -300 -72 -318Z"

local function footing(x1, x2, y, look, seed)
  local chance = dice(seed)
  return steps((x2 - x1) // 25 + 1, function(i)
    return ball(x1 + 25 * i, y + chance(-3, 3), 16 + chance(-2, 2), 11, look.stones[math.floor(chance(1, 3.99))])
  end)
end

-- Bricks where the plaster has come off
local function bricks(x, y, colors)
  return steps(5, function(row)
    local left = x + row % 2 * 9 - (row > 2 and 7 or 0)
    return area(left, y + row * 10, 17, 8, 3, colors[1], { opacity = 0.75 }) ..
      (row % 2 == 0 and area(left + 20, y + row * 10, 13, 8, 3, colors[2], { opacity = 0.75 }) or "")
  end)
end

-- The storehouse beside the tower, with a lean-to roof
local function store(look)
  local roof = "M-222 -86Q-216 -100 -204 -108L-60 -190L-40 -92Q-130 -78 -222 -86Z"
  return house.wall("M-202 4V-96H-40V4Z", look.wall, "M-210 -92H-30") .. footing(-190, -60, -3, look, 5) ..
    house.roof(roof, { -224, -190, -36, -94 }, look, 6) .. house.window(-140, -26, 40, 42, look)
end

-- The gallery around the tower with its supports
local function gallery(look)
  return each({ -88, -44, 44, 88 }, function(x)
    return line(trace("M# -116L# -146", x * 0.78, x * 1.12), tone(look.wood, 0.9), 8)
  end) .. cut(tower, blur(6, flat("M-90 -138Q0 -104 90 -138L84 -104Q0 -70 -84 -104Z", "#7A4A22"), 0.4)) ..
    solid("M-112 -164Q0 -130 112 -164V-148Q0 -112 -112 -148Z", look.wood, { depth = 6 })
end

local function onGallery(x) return -162 + 17 * (1 - (x / 112) ^ 2) end

local function railing()
  local function place(i)
    local x = -106 + i * 21.2
    return x, onGallery(x)
  end
  local top = steps(11, function(i)
    local x, y = place(i)
    return (i == 0 and "M" or "L") .. points(x, y - 34)
  end)
  return steps(11, function(i)
    local x, y = place(i)
    return line(trace("M# #V#", x, y, y - 32), "#D9B98C", 7) .. line(trace("M# #V#", x + 1, y, y - 32), "#FFFFFF", 4)
  end) .. line(top, "#C9A574", 10) .. line(top, "#FFFFFF", 6) .. each({ -78, -26, 26, 78 }, function(x)
    return house.flowerBox(x, onGallery(x) - 10, 44, { flowers.pink, flowers.white, flowers.gold })
  end)
end

-- The parts common to the old and the restored mill
local function building(look, brick)
  return cut("M-210 4V-104L-50 -184V4Z", blur(8, flat(tower, "#5A2A1C", 'transform="translate(-11 4)"'), 0.35)) ..
    solid(tower, look.wall, { depth = 17, way = { 1, 0.1, 0, 0.2 }, dark = 0.42 }) ..
    cut(tower, blur(7, area(-90, -326, 180, 34, 0, "#7A4A22"), 0.5) .. bricks(-66, -92, brick) ..
      bricks(30, -250, brick)) ..
    footing(-72, 76, -1, look, 8) .. house.window(2, -214, 34, 50, look) .. gallery(look)
end

local function sack(x, y, size)
  local form = "M-17 2Q-25 -14 -18 -30Q-12 -38 -8 -40L-13 -50H13L8 -40Q13 -38 18 -30Q25 -14 17 2Q0 7 -17 2Z"
  return at(x, y, spot(-4, 0, 26, 7, "#5A3414", 0.5) .. solid(form, "#FFF3DA #EBD2A2 #C29F66", { depth = 6 }) ..
    line("M-9 -40H9", "#B9763F", 4), size)
end

function mill.new()
  local left = { { -206, -26, 26, 34 }, { -180, -8, 34, 16 }, { -96, -2, 34, 13 } }
  local right = { { 92, -18, 30, 28 }, { 116, -6, 26, 16 } }
  return spot(-50, 10, 200, 38, "#2F5A25", 0.55, 0.35) .. store(new) .. building(new, { "#E8AF8C", "#F0C3A0" }) ..
    railing() .. house.door(4, 3, 56, 96, new) .. house.roof(cap, { -74, -412, 74, -324 }, new, 4, 0.86) ..
    line("M0 -414V-436", "#DB8F1B", 5) .. ball(0, -440, 8, 8, colors.brass) ..
    leaves(left, "green", 8, 11) .. leaves(right, "deep", 9, 11) ..
    nature.blossoms({ left[1], left[2], right[1] }, 16, { "pink", "white", "pink" }, 21) .. sack(-92, 10, 0.95) ..
    sack(-66, 16, 0.8)
end

-- One of the four sails, upwards from the hub
local function sail()
  local sheet = "M5 -52H40Q45 -118 38 -190H5Z"
  local bars = "M-16 -60V-190M22 -56V-190" .. steps(9, function(i) return trace("M-16 #H40", -60 - i * 16) end)
  return solid(sheet, "#FFFFFF #FFF6E2 #EBD2A6", { depth = 8 }) ..
    cut(sheet, flat("M0 -192H50V-164H0ZM0 -92H50V-76H0Z", "#FF9A76 #F2653F", "", { 1, 0, 0, 0 })) ..
    line(bars, "#D9A06A", 3, { opacity = 0.85 }) .. line("M0 0V-194", "#A9612F", 10) .. line("M2 0V-194", "#E3A05E", 5)
end

-- Origin: the hub, around which they turn.
function mill.sails()
  return steps(4, function(i) return at(0, 0, sail(), 1, 90 * i + 24) end) ..
    ball(0, 0, 19, 19, "#FFE0B4 #D98F4C #A9612F") .. ball(0, 0, 10, 10, colors.brass)
end

-- The sails have fallen down: the stumps are within the cap and one leans on the storehouse, hidden by the restored
-- mill.
function mill.old()
  local fallen = "M0 0V-194M-16 -60V-190M22 -56V-190" ..
    steps(6, function(i) return trace("M-16 #H26", -60 - i * 16) end)
  local hole = pebble(-26, -352, 19, 14, 0.3, 3, 8)
  return spot(-50, 10, 190, 34, "#2F5A25", 0.5, 0.35) .. store(old) ..
    at(-176, 0, line(fallen, "#8C7458", 4) .. line("M0 0V-194", "#745F45", 10) .. line("M2 0V-194", "#98805E", 5),
      0.94, 32) ..
    building(old, { "#8F7B6C", "#9C8878" }) .. line("M-106 -160V-188M-21 -150V-176M84.8 -156V-184", "#98805E", 5.5) ..
    house.door(4, 3, 56, 96, old) .. house.roof(cap, { -74, -412, 74, -324 }, old, 4, 0.86) ..
    flat(hole, "#3B3029") .. cut(hole, line("M-50 -356L0 -348", "#8C7458", 6)) ..
    ball(8, -348, 14, 14, old.wood) .. line("M8 -348L-24 -372M8 -348L44 -330M8 -348L26 -384", "#98805E", 9) ..
    line("M-40 -300L-28 -270L-38 -248L-22 -226M50 -120L38 -92L48 -66", "#8C8068", 3.5) ..
    leaves({ { -70, -20, 18, 30 }, { 76, -12, 16, 18 } }, "old", 8, 9) .. weeds(-200, 12, 0.8, 4) ..
    weeds(-120, 14, 0.9, 8) .. weeds(60, 14, 0.8, 6) .. weeds(-40, 14, 0.7, 9)
end

return mill
