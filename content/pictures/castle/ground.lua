-- The land around the castle in the evening light: a golden sky, mountains in the haze, woods, four waves of lawn.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local sky = require "pictures/garden/sky"

local ground = {}

-- --- Background

function ground.sky()
  return area(canvas.left, canvas.top, canvas.w, 700, 0, "#4FA8F2 #92CDF9 #D3E9F4 #FFF0CC #FFD88E #FFC56C") ..
    spot(760, 40, 640, 460, "#FFFDF4", 0.8) .. spot(820, 350, 620, 260, "#FFC968", 0.6) ..
    spot(744, 10, 200, 200, "#FFFFF4", 0.95, 0.3) ..
    sky.clouds({ { 128, 96, 1.5, 0.95 }, { 16, 236, 1.1, 0.85 }, { 600, 206, 1.05, 0.9 }, { -120, 130, 1.4, 0.8 },
      { 880, 250, 1.5, 0.85 }, { 236, 300, 0.7, 0.8 }, { 690, 330, 0.7, 0.75 } }, "#FFFFFF #FFF4D6 #FBC9A6")
end

local function mountains()
  local peaks = { "M-260 600L-250 440Q-196 356 -160 392Q-112 436 -40 600Z",
    "M-130 600Q-90 460 -34 388Q8 316 46 352Q76 400 130 452Q190 520 230 600Z",
    "M540 600Q580 500 620 434Q664 372 700 412Q750 470 790 600Z",
    "M660 600Q710 470 752 402Q790 344 826 384Q880 430 990 600Z" }
  return each(peaks, function(peak)
    return solid(peak, "#B4B8EE #CCC0E2 #F3D3BE", { depth = 22, way = fromAbove, shade = "#7078C8", dark = 0.34,
      light = "#FFF0D2", bright = 0.5 })
  end) .. flat("M-192 612V486Q-90 440 10 476Q120 430 230 480Q390 450 520 486Q640 440 760 480Q860 446 960 470V612Z",
    "#A8CDB4 #BBD69C #D3E08C", "", fromAbove)
end

-- Round trees in the haze, with cypresses in front
local function woods()
  local chance, crowns = dice(8), {}
  for x = canvas.left - 20, canvas.right + 40, 44 do
    crowns[#crowns + 1] = { x + chance(-9, 9), 544 + chance(-9, 5), 32 * chance(0.8, 1.15), 32 * chance(0.8, 1.2) }
  end
  return leaves(crowns, "far", 44, 11.5) .. each({ { -150, 0.9 }, { -116, 1.15 }, { -30, 1 }, { 6, 1.25 },
    { 42, 0.95 }, { 684, 1 }, { 718, 1.3 }, { 752, 0.95 }, { 858, 1.2 }, { 894, 0.9 } }, function(one)
    return at(one[1], 584, solid("M0 -110Q17 -62 17 -26Q15 4 0 4Q-15 4 -17 -26Q-17 -62 0 -110Z",
      "#D3EA7C #5FB46A #257A5C", { depth = 9, shade = "#1C5548", light = "#FFF3A8" }), one[2])
  end) .. spot(384, 600, 700, 60, "#FFEFB0", 0.5)
end

-- --- The lawn

ground.lawn = lawn.of{
  { 580, 506, "#EAEE80 #C6DC64 #9CCB56", { { -192, 604 }, { -20, 588 }, { 160, 580 }, { 384, 574 }, { 600, 580 },
    { 790, 590 }, { 960, 582 } }, 0.9, 0.3 },
  { 804, 524, "#DCE86C #B2D45A #88C250", { { -192, 822 }, { 0, 830 }, { 200, 834 }, { 384, 836 }, { 570, 834 },
    { 770, 828 }, { 960, 818 } }, 0.6, 0.4 },
  { 1060, 520, "#C8DE62 #9CCC55 #73BA4C", { { -192, 1122 }, { -20, 1112 }, { 160, 1126 }, { 384, 1146 },
    { 600, 1126 }, { 780, 1108 }, { 960, 1116 } }, 0.55, 0.34 },
  { 1330, 482, "#A8D25A #7EBE4E #5BA848", { { -192, 1352 }, { 0, 1362 }, { 240, 1352 }, { 470, 1366 }, { 700, 1352 },
    { 960, 1358 } }, 0.45, 0.3 },
}

-- Visible on wide screens only
local function bushes()
  return each({ { 852, 716, 84, 60, "deep" }, { 906, 700, 70, 90, "green" }, { -130, 720, 80, 70, "deep" },
    { 900, 1010, 84, 60, "green" }, { -160, 1060, 80, 64, "deep" } }, function(one, i)
    local x, y, rx, ry, kind = table.unpack(one)
    return shadow(x - 8, y + 8, rx * 1.3, 24, 0.5, 0.3) .. leaves({ { x, y - ry * 0.8, rx, ry } }, kind, i + 2, 17)
  end)
end

function ground.draw()
  return mountains() .. woods() .. ground.lawn:draw() .. spot(384, 1680, 900, 230, "#2F8443", 0.7, 0.2) .. bushes() ..
    lawn.grown()
end

-- The light over everything: rays, gold at the upper right, cool shade at the lower left
function ground.light()
  local rays = sky.rays(800, -140, 1700, { { 1.74, 0.08 }, { 1.95, 0.07 }, { 2.12, 0.12 }, { 2.38, 0.08 },
    { 2.58, 0.1 } })
  return sky.fading("sun", 800, -140, 1500, "#FFF0B0") .. blur(14, flat(rays, "url(#sun)"), 0.2) ..
    spot(860, 20, 900, 900, "#FFEFCB", 0.2) .. spot(-160, 1500, 620, 900, "#3F4FA0", 0.1) ..
    spot(800, 960, 820, 420, "#FFD23C", 0.1)
end

return ground
