-- The scenery of the harbour on a clear morning: distant coast, sea, lawn, beach.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local way = require "pictures/garden/way"

local ground = {}

-- --- Sky and distant coast

function ground.sky()
  return area(canvas.left, canvas.top, canvas.w, 440, 0, "#3FB2EA #7BD0F2 #C2ECF3 #FFF6DE #FFEFC8") ..
    sky.sun "#FFFDF0" .. sky.clouds({ { 90, 92, 1.5, 0.95 }, { 262, 172, 1.05, 0.85 }, { 620, 108, 1.1, 0.75 },
      { -40, 220, 1.3, 0.8 }, { 300, 260, 1.5, 0.6 }, { 880, 200, 1.6, 0.8 }, { -150, 110, 1.4, 0.7 } },
      "#FFFFFF #FFFFFF #D3EEF5")
end

local function gull(x, y, size)
  return at(x, y, flat("M-22 -6Q-12 -16 0 0Q12 -16 22 -6Q12 -10 2 5H-2Q-12 -10 -22 -6Z", "#FFFFFF #C9DDEA", "",
    fromAbove), size)
end

-- A few white houses on the coast
local function village(x, y, size)
  return at(x, y, each({ { -50, 0, 20, 15 }, { -26, -6, 22, 22 }, { 2, -2, 18, 17 }, { 22, -8, 22, 20 },
    { 48, 0, 20, 14 } }, function(one, i)
    local w, h = one[3], one[4]
    return at(one[1], one[2] - h, area(0, 0, w, h + 4, 2, "#FFFFFF #E6E3DC") ..
      flat(trace("M-3 0L# -10 # 0Z", w / 2, w + 3), i % 2 == 0 and "#F6A88C" or "#8CC6E6") ..
      area(w / 2 - 2.5, 6, 5, 6, 1, "#7FA9C0"))
  end), size)
end

local function coast()
  return flat("M-192 334V270Q-110 236 -30 258Q70 222 170 262Q250 274 330 334Z", "#A9D3E4 #B5E0D8", "", fromAbove) ..
    flat("M540 334Q620 292 700 300Q790 268 870 292Q930 284 960 276V334Z", "#B3DAE8 #BFE6DC", "", fromAbove) ..
    flat("M-192 334V300Q-90 282 10 300Q110 296 220 334Z", "#A3DBB4 #84CBA6", "", fromAbove) .. village(60, 316, 0.9)
end

-- --- The sea

local seaColors = "#2FA6CC #3FBAD4 #5CCDD8 #86E0DB #AEEFE0"

-- A small wave: a bright arc, thickest in the middle
local function ripple(x, y, half, opacity, color)
  local thick = 1 + half * 0.08
  return shape(trace("M# #Q# # # #Q# # # #Z", x - half, y, x, y - thick * 2.4, x + half, y, x, y + thick * 0.6,
    x - half, y), color, { opacity = opacity })
end

-- First the reflection of the sun, then waves everywhere
local function ripples()
  local chance = dice(4)
  return each(64, function(i)
    return ripple(742 + chance(-0.5, 0.5) * (50 + i * 5), 326 + i * i * 0.13, chance(8, 16) + i * 0.3, chance(0.6, 1),
      "#FFFCE0")
  end) .. each(80, function(i)
    return ripple(chance(canvas.left, canvas.right), 330 + i * i * 0.145, 12 + i * 0.36, chance(0.3, 0.6), "#FFFFFF")
  end)
end

local function sea()
  local deep = each({ { 820, 470, 200, 26 }, { 60, 440, 240, 20 }, { 700, 620, 180, 34 }, { 880, 800, 180, 50 } },
    function(one) return spot(one[1], one[2], one[3], one[4], "#1C8DB8", 0.35) end)
  return area(canvas.left, 322, canvas.w, 1010, 0, seaColors) ..
    area(canvas.left, 320, canvas.w, 5, 0, "#FFFFFF", { opacity = 0.5 }) .. deep .. ripples() ..
    nature.afloat("26f5", 604, 396, 46) .. nature.afloat("26f5", 250, 356, 24) .. gull(560, 262, 1) ..
    gull(616, 236, 0.75) .. gull(300, 250, 0.85) .. gull(256, 286, 0.6)
end

-- --- The land

-- Sea and sand are lawns, too, so that fresh() can cover the old ground below restored parts everywhere.
ground.lawn = lawn.of({
  { 580, 506, "#C3EC8E #9BDB7C #76C96E", { { -192, 566 }, { -60, 562 }, { 120, 574 }, { 270, 602 }, { 400, 630 },
    { 560, 646 }, { 960, 660 } }, 0.85, 0.3 },
  { 804, 524, "#B2E582 #88D070 #68C067", { { -192, 850 }, { -20, 862 }, { 160, 856 }, { 330, 846 }, { 520, 830 },
    { 960, 812 } }, 0.65, 0.4 },
  { 1060, 520, "#A2DD78 #78C866 #5DB562", { { -192, 1082 }, { -20, 1078 }, { 160, 1096 }, { 360, 1110 }, { 560, 1096 },
    { 960, 1066 } }, 0.55, 0.34 },
  { 1330, 482, "#8FD36C #6CBE60 #50A95A", { { -192, 1340 }, { 0, 1350 }, { 240, 1338 }, { 470, 1346 }, { 700, 1332 },
    { 960, 1344 } }, 0.5, 0.3 } },
  { light = "#F0FBB4", dark = "#2F8A5A", bright = "#DFF7A0", blades = "#45A058",
    flowers = { "#FFFFFF", "#FFD3E2", "#BFE3FF" } })
ground.sea = lawn.of{ { 322, 960, seaColors } }
ground.sand = lawn.of{ { 1190, 260, "#FFF6DC #FBE4B4 #F0CF94" } }

-- The quay leads from the lighthouse towards the viewer.
ground.quay = way.through{ { 452, 668, 30 }, { 436, 720, 34 }, { 392, 800, 39 }, { 350, 890, 43 }, { 336, 990, 47 },
  { 350, 1090, 52 }, { 380, 1190, 57 }, { 398, 1300, 63 }, { 396, 1400, 69 }, { 386, 1510, 76 }, { 384, 1640, 86 } }

-- The edge of the beach
local waterline = { { 462, 1222 }, { 520, 1246 }, { 610, 1232 }, { 710, 1216 }, { 830, 1200 }, { 1000, 1184 } }

-- The outline of the land: behind the house, around the lighthouse, along the quay, then the beach
local function outline(dx, dy)
  local list = { { -230, 566 }, { -60, 556 }, { 120, 566 }, { 270, 596 }, { 350, 630 }, { 440, 630 }, { 560, 640 },
    { 590, 676 }, { 552, 712 }, { 494, 736 } }
  for y = 780, 1180, 40 do
    local x, half = ground.quay:at(y)
    list[#list + 1] = { x + half + 6, y }
  end
  table.move(waterline, 1, #waterline, #list + 1, list)
  local moved = {}
  for i, one in ipairs(list) do moved[i] = { one[1] + dx, one[2] + dy } end
  return smooth(moved) .. "V1700H-230Z"
end

local function beach()
  local edge, chance = { { 420, 1190 }, table.unpack(waterline) }, dice(9)
  return line(smooth(edge), "#FFFFFF", 13, { opacity = 0.9 }) ..
    flat(lawn.below(edge, 300), "#FFF6DC #FBE4B4 #F0CF94", "", { 0, 0, 0, 0.6 }) ..
    blur(3, line(smooth(edge), "#E3BF86", 7, { more = 'transform="translate(0 9)"' }), 0.6) ..
    each(40, function() return oval(chance(450, 950), chance(1262, 1340), 5, 3, "#D9B378", { opacity = 0.6 }) end)
end

local function rocks()
  return faded(0.5, oval(580, 734, 150, 22, "#FFFFFF") .. oval(612, 706, 80, 16, "#FFFFFF")) ..
    each({ { 604, 672, 26, 18 }, { 590, 694, 36, 24 }, { 548, 716, 42, 24 }, { 632, 704, 20, 13 },
      { 506, 736, 30, 18 }, { 574, 734, 24, 14 } }, function(one, i)
      return solid(pebble(one[1], one[2], one[3], one[4], 0.14, i + 3, 8), "#E9E0D2 #C2B6A4 #8C8274", { depth = 9 })
    end)
end

-- Visible on wide screens only
local function bushes()
  local bush = nature.bush
  return bush(-176, 700, { { 0, -60, 70, 70 }, { 50, -26, 46, 40 } }, "deep", 6) ..
    bush(-164, 1000, { { 0, -50, 80, 60 } }, "green", 8) .. bush(-150, 1290, { { 0, -50, 80, 56 } }, "deep", 9) ..
    bush(900, 1318, { { 0, -40, 76, 50 } }, "green", 7)
end

local function land()
  local lawn, wall = ground.lawn, outline(5, 20)
  return line(outline(0, 0), "#FFFFFF", 30, { opacity = 0.28 }) .. blur(8, flat(outline(6, 34), "#0F6A84"), 0.5) ..
    -- The wall of the quay above the water
    flat(wall, "#B5A48A #9C8A70", "", fromAbove) .. line(wall, "#FFFFFF", 4, { opacity = 0.7 }) ..
    cut(outline(0, 0), area(canvas.left, 540, canvas.w, 160, 0, "#FFF1CC #F6DCA2") .. lawn:draw(1, 3) .. beach() ..
      lawn:draw(4, 4)) .. spot(384, 1680, 900, 230, "#2F8450", 0.7, 0.2) .. rocks() ..
    lawn:grown(function(x, y)
      local middle, half = ground.quay:at(y)
      return x < middle - half and y > 640 or y > 1370
    end) .. bushes()
end

function ground.draw() return coast() .. sea() .. land() end

return ground
