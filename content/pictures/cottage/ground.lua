-- The permanent scenery: sky, hills in the haze, the sea with a lighthouse, sand, lawn.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"

local ground = {}

function ground.sky()
  local rays = sky.rays(716, -40, 900, { { 1.72, 0.1 }, { 2.02, 0.07 }, { 2.3, 0.12 }, { 2.66, 0.08 } })
  return area(canvas.left, canvas.top, canvas.w, 420, 0, "#4FBEEF #7FD2F6 #BDEBF9 #E9F9F4") ..
    spot(700, -20, 560, 460, "#FFFFF6", 0.66) .. spot(716, -40, 170, 170, "#FFFFFF", 0.85, 0.25) ..
    sky.clouds{ { 250, 66, 1.5, 0.9 }, { 470, 150, 1.1, 0.8 }, { 610, 60, 0.9, 0.65 }, { 20, 170, 1.2, 0.7 },
      { -110, 60, 1.4, 0.7 }, { 880, 130, 1.5, 0.75 } } .. blur(9, flat(rays, "#FFFFFF"), 0.16)
end

-- --- The sea

local function lighthouse(x, y, size)
  local tower = "M-15 0L-10 -74H10L15 0Z"
  return at(x, y, solid(tower, "#FFFFFF #F3E9DC #D9C7B8", { depth = 6, way = { 1, 0, 0, 0.2 } }) ..
    cut(tower, flat("M-20 -16H20V-32H-20ZM-20 -48H20V-62H-20Z", "#FF8A66 #E85A3A #C9431F", "", { 1, 0, 0, 0 })) ..
    area(-14, -79, 28, 6, 3, "#7A4A3A") .. area(-8, -94, 16, 16, 2, "#FFF3B0 #FFD65C") ..
    solid("M-12 -93Q0 -112 12 -93Z", "#FF8A66 #D94F2C", { depth = 4 }), size)
end

local function headland()
  return spot(640, 366, 110, 12, "#1E8FA8", 0.5, 0.3) ..
    solid("M548 366Q560 338 598 332Q622 306 660 314Q700 320 716 346Q738 352 744 366Q640 376 548 366Z",
      "#A9DE74 #6DBE5C #3F9A5E", { depth = 12, shade = "#1F6A4C" }) ..
    flat("M548 366Q640 378 744 366Q738 356 716 358Q640 368 572 356Q552 358 548 366Z", "#FBE7B5 #E3C58A") ..
    leaves({ { 618, 330, 18, 12 }, { 690, 336, 16, 11 } }, "deep", 3, 7) .. lighthouse(654, 320, 0.9)
end

-- The emoji of the boat includes water, which is cut off and replaced by a white line.
local function boat()
  return oval(594, 430, 46, 8, "#146A84", { opacity = 0.4 }) ..
    cut("M560 380H630V428H560Z", emoji("26f5", 594, 414, 48)) ..
    area(572, 426, 44, 3.5, 2, "#FFFFFF", { opacity = 0.8 })
end

function ground.sea()
  local farHills = flat("M-192 330V262Q-120 214 -30 250Q40 214 130 250Q230 300 330 330Z", "#A8DFC9 #8FD0C4", "",
    fromAbove) .. flat("M470 330Q520 282 580 286Q620 262 690 272Q770 250 850 276Q910 262 960 280V330Z",
    "#9EDBC0 #7CC9AE", "", fromAbove)
  local chance = dice(4)
  local glitter = each(34, function(i)
    local y, w = 332 + i * 3.6, chance(16, 30) + i * 1.1
    return area(chance(canvas.left, canvas.right), y, w, 2 + i * 0.07, 2, "#FFFFFF", { opacity = chance(0.25, 0.55) })
  end)
  return farHills .. area(canvas.left, 322, canvas.w, 190, 0, "#2FB0D6 #46C4DC #7BE0DC") ..
    spot(690, 330, 220, 60, "#FFFFFF", 0.55) .. glitter .. headland() .. boat()
end

-- --- The land

local function shore()
  local edge = smooth{ { 960, 452 }, { 860, 462 }, { 760, 470 }, { 640, 466 }, { 520, 474 }, { 300, 470 },
    { -192, 470 } }
  return line(edge, "#FFFFFF", 18, { opacity = 0.5 }) .. line(edge, "#FFFFFF", 7) ..
    flat(edge .. "V700H960Z", "#FFF1CC #F6DCA2", "", { 0, 0, 0, 0.4 }) ..
    lawn.hill({ { -192, 494 }, { 0, 500 }, { 240, 520 }, { 470, 526 }, { 620, 506 }, { 790, 520 }, { 960, 498 } },
      "#B9E67A #93D466", 0.7)
end

-- Small bluish trees: { x, y, size } each
local function farTrees()
  return each({ { 610, 556, 0.8 }, { 662, 562, 1.25 }, { 706, 556, 0.85 }, { 772, 568, 1.6 }, { 836, 560, 1 },
    { 884, 572, 1.45 }, { 940, 562, 1.05 }, { -166, 566, 1.5 }, { -110, 560, 1 }, { -58, 568, 1.3 }, { 152, 560, 1 },
    { 196, 566, 1.3 } }, function(one, i)
    local x, y, size = table.unpack(one)
    return spot(x - 8, y + 2, 46 * size, 9 * size, "#3B8F49", 0.5, 0.2) .. nature.farTree(x, y, size, i + 2)
  end)
end

ground.lawn = lawn.of{
  { 580, 506, "#B4E474 #9ADA68 #7CC95B", { { -192, 626 }, { -60, 600 }, { 120, 584 }, { 330, 580 }, { 520, 592 },
    { 690, 634 }, { 830, 650 }, { 960, 640 } }, 0.8, 0.35 },
  { 804, 524, "#A6DF6C #84CD5D #72C159", { { -192, 850 }, { -20, 868 }, { 160, 862 }, { 330, 830 }, { 520, 804 },
    { 700, 812 }, { 830, 830 }, { 960, 812 } }, 0.6, 0.4 },
  { 1060, 520, "#98D866 #7AC85A #62B755", { { -192, 1092 }, { -20, 1082 }, { 160, 1092 }, { 360, 1120 },
    { 560, 1096 }, { 740, 1060 }, { 960, 1066 } }, 0.5, 0.34 },
  { 1330, 482, "#84CD5D #6ABC56 #57AE51", { { -192, 1330 }, { 0, 1344 }, { 240, 1336 }, { 470, 1352 }, { 700, 1336 },
    { 960, 1340 } }, 0.4, 0.3 },
}

-- Bushes that are visible on wide screens only
local function bushes()
  local bush = nature.bush
  return bush(800, 676, { { 0, -34, 46, 38 }, { 40, -52, 48, 50 } }, "green", 12) ..
    bush(846, 736, { { 0, -48, 84, 58 }, { 54, -104, 76, 66 } }, "deep", 4) ..
    bush(-176, 742, { { 0, -70, 80, 80 } }, "deep", 6) .. bush(912, 1010, { { 0, -50, 84, 60 } }, "green", 7) ..
    bush(-158, 1090, { { 0, -50, 84, 60 } }, "green", 8) .. bush(920, 1270, { { 0, -50, 80, 56 } }, "deep", 9)
end

function ground.draw()
  return ground.sea() .. shore() .. farTrees() .. ground.lawn:draw() ..
    spot(384, 1680, 900, 230, "#2F8443", 0.75, 0.2) .. lawn.grown() .. bushes()
end

return ground
