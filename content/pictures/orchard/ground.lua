-- The scenery of the orchard on a golden afternoon: hills with fields, meadows, the lawn.
local canvas = require "pictures/garden/canvas"
local colors = require "pictures/garden/colors"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"

local ground = {}

function ground.sky()
  return area(canvas.left, canvas.top, canvas.w, 480, 0, "#46AAEE #7EC8F6 #D2EEF9 #FFF1D6 #FFDDA4") ..
    spot(780, 270, 860, 110, "#FFCB84", 0.85) .. sky.sun "#FFF9EA" ..
    sky.clouds({ { 236, 96, 1.5, 0.95 }, { 60, 196, 1.15, 0.8 }, { 600, 196, 1.2, 0.8 }, { 660, 90, 0.9, 0.7 },
      { -110, 70, 1.5, 0.8 }, { 880, 160, 1.5, 0.8 } }, "#FFFFFF #FFFAF2 #FFDDC4")
end

-- --- Hills with fields

-- A field that narrows upwards: from `x1` at its upper edge to `x2` at its lower one, with the widths w1 and w2
local function field(x1, x2, w1, w2, fill, furrow)
  local high, low = 284, 480
  local rows = each(7, function(i) return trace("M# #L# #", x1 + w1 * i / 8, high, x2 + w2 * i / 8, low) end)
  return flat(trace("M# #H#L# # # #Z", x1, high, x1 + w1, x2 + w2, low, x2, low), fill, "", fromAbove) ..
    line(rows, furrow, 2.4, { opacity = 0.5 })
end

local function fields()
  local wheat, lavender, clover = { "#FFE9A6 #F6CF6C", "#D9A544" }, { "#C6B0E4 #A88FD6", "#7F63B8" },
    { "#CFE58E #A9D27A", "#7FB85F" }
  return faded(0.85, each({ { -144, -210, 104, 150, wheat }, { -32, -50, 88, 130, lavender },
    { 65, 90, 116, 160, clover }, { 562, 520, 108, 140, clover }, { 680, 676, 110, 150, wheat },
    { 800, 850, 90, 120, lavender } }, function(one)
    return field(one[1], one[2], one[3], one[4], table.unpack(one[5]))
  end))
end

local function poplar(x, y, size)
  return spot(x - 6 * size, y + 1, 16 * size, 4 * size, "#4C8A55", 0.5) ..
    at(x, y, solid("M0 2Q-11 -2 -10 -24Q-8 -50 0 -62Q8 -50 10 -24Q11 -2 0 2Z", "#B7DB93 #7CBD76 #57986A",
      { depth = 4, shade = "#2F6B4C" }), size)
end

local function balloon(x, y, size)
  local hull = "M-5 40Q-12 26 -20 13Q-31 -4 -27 -20Q-20 -44 0 -44Q20 -44 27 -20Q31 -4 20 13Q12 26 5 40Z"
  return at(x, y, line("M-5 38L-4 54M5 38L4 54", "#A9612F", 1.5) .. area(-6, 52, 12, 10, 3, "#D98F4C #8C4F22") ..
    flat(hull, colors.cloth) .. cut(hull, flat("M-30 -50H-15V50H-30ZM-6 -50H6V50H-6ZM15 -50H30V50H15Z",
      colors.gold)) .. rounding(hull, { depth = 7, dark = 0.45, bright = 0.5, shade = "#7A4A1C" }), size)
end

local function hills()
  local near = lawn.below({ { -192, 330 }, { -40, 306 }, { 130, 322 }, { 330, 344 }, { 520, 322 }, { 700, 298 },
    { 860, 306 }, { 960, 320 } }, 260)
  return flat(lawn.below({ { -192, 240 }, { 0, 262 }, { 180, 226 }, { 330, 252 }, { 500, 222 }, { 680, 256 },
      { 850, 224 }, { 960, 244 } }, 260), "#C6D3F2") ..
    flat(lawn.below({ { -192, 268 }, { -60, 236 }, { 90, 262 }, { 250, 232 }, { 420, 268 }, { 600, 246 },
      { 760, 268 }, { 960, 236 } }, 260), "#A9BEEC #D3DCE8", "", { 0, 0, 0, 0.35 }) ..
    flat(near, "#DFEC94 #BFDF86", "", { 0, 0, 0, 0.4 }) .. cut(near, fields()) ..
    each({ { -120, 312, 0.6 }, { -98, 310, 0.5 }, { 176, 330, 0.62 }, { 196, 332, 0.75 }, { 218, 336, 0.6 },
      { 556, 318, 0.7 }, { 576, 314, 0.55 }, { 800, 302, 0.6 }, { 820, 302, 0.75 } }, function(one)
      return poplar(one[1], one[2], one[3])
    end) .. balloon(104, 262, 0.85)
end

-- --- The lawn

ground.lawn = lawn.of({
  { 580, 506, "#D2E873 #AFDD69 #8BCC5B", { { -192, 612 }, { -60, 596 }, { 120, 590 }, { 330, 596 }, { 520, 588 },
    { 690, 606 }, { 830, 622 }, { 960, 610 } }, 0.85, 0.35 },
  { 804, 524, "#C2E26B #99D260 #7CC257", { { -192, 838 }, { -20, 826 }, { 160, 836 }, { 330, 862 }, { 520, 858 },
    { 700, 830 }, { 830, 818 }, { 960, 830 } }, 0.65, 0.4 },
  { 1060, 520, "#AFDB64 #88C958 #6BB652", { { -192, 1070 }, { -20, 1080 }, { 160, 1100 }, { 360, 1090 }, { 560, 1072 },
    { 740, 1084 }, { 960, 1100 } }, 0.55, 0.34 },
  { 1330, 482, "#98CF58 #76BC51 #5CAB4B", { { -192, 1344 }, { 0, 1332 }, { 240, 1344 }, { 470, 1334 }, { 700, 1350 },
    { 960, 1338 } }, 0.45, 0.3 } },
  { light = "#FFF6A8", dark = "#4C8A3C", bright = "#EEF59A", blades = "#559F43",
    flowers = { "#FFFFFF", "#FFE07A", "#FFC2A8" } })

local function farTree(x, y, size, seed)
  return spot(x - 8, y + 2, 46 * size, 9 * size, "#4C8A45", 0.5, 0.2) .. nature.farTree(x, y, size, seed)
end

-- Two meadows behind the mill, with fruit trees in rows and a few sheep
local function meadows()
  local look = { light = "#FFF9B8", dark = "#849A47" }
  return lawn.hill({ { -192, 410 }, { 0, 424 }, { 240, 408 }, { 470, 420 }, { 620, 402 }, { 790, 396 }, { 960, 410 } },
      "#D7E884 #BFE073", 0.8, 0.25, look) ..
    steps(18, function(i)
      local x = -180 + i * 66
      return (x < 210 or x > 560) and
        farTree(x + 7 * math.sin(i * 2), 452 + i % 2 * 16, 0.62 + i % 3 * 0.06, i + 2) or ""
    end) ..
    lawn.hill({ { -192, 506 }, { 0, 498 }, { 240, 512 }, { 470, 500 }, { 620, 514 }, { 790, 506 }, { 960, 516 } },
      "#DBEB7C #BCE06C", 0.8, 0.25, look) ..
    each({ { -150, 570, 1.5 }, { -70, 562, 1.2 }, { 250, 566, 1 }, { 590, 566, 1.05 }, { 656, 572, 1.25 },
      { 722, 564, 1.05 }, { 790, 576, 1.4 }, { 866, 566, 1.15 }, { 936, 578, 1.4 } }, function(one, i)
      return farTree(one[1], one[2], one[3], i + 4)
    end) ..
    nature.animal("1f411", 236, 484, 24) .. nature.animal("1f411", 264, 490, 26) .. nature.animal("1f411", 560, 488, 24)
end

-- Patches of low sunlight
local function sunnyPlaces()
  return each({ { 700, 700, 260, 46 }, { 260, 940, 260, 50 }, { 760, 920, 240, 44 }, { 200, 1190, 260, 56 },
    { 700, 1400, 280, 54 } }, function(one) return spot(one[1], one[2], one[3], one[4], "#FFF6A0", 0.5) end)
end

-- Visible on wide screens only
local function bushes()
  local bush = nature.bush
  return bush(826, 690, { { 0, -34, 46, 38 }, { 50, -62, 58, 60 } }, "green", 12) ..
    bush(-176, 760, { { 0, -60, 70, 70 } }, "deep", 6) .. bush(916, 960, { { 0, -50, 84, 60 } }, "green", 7) ..
    bush(-164, 1120, { { 0, -50, 80, 60 } }, "green", 8) .. bush(920, 1230, { { 0, -50, 80, 56 } }, "deep", 9)
end

function ground.draw()
  return hills() .. meadows() .. ground.lawn:draw() .. sunnyPlaces() ..
    spot(384, 1680, 900, 230, "#3B8A3C", 0.7, 0.2) .. ground.lawn:grown() .. bushes()
end

return ground
