-- A cave that opens to a wide view: walls behind each other, waves of ground, boulders around everything. It covers the
-- canvas of a garden. Behind the mine's board y 230 to 540 is visible, in other places all of it.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local rock = require "pictures/mine/rock"
local sky = require "pictures/garden/sky"

local cavern = {}

local middle, base = 384, 640

-- The outline of an opening, `half` wide to each side, with its peak at `top`
local function arch(half, top)
  local x, w = middle, half
  return smooth{ { x - w * 1.04, base + 60 }, { x - w, base - 120 }, { x - w * 0.94, top + w * 0.56 },
    { x - w * 0.72, top + w * 0.22 }, { x - w * 0.34, top + w * 0.03 }, { x + w * 0.06, top },
    { x + w * 0.46, top + w * 0.06 }, { x + w * 0.78, top + w * 0.26 }, { x + w * 0.96, top + w * 0.6 },
    { x + w * 1.01, base - 130 }, { x + w * 1.03, base + 60 } } .. "Z"
end
local opening = arch(300, 132)

-- Facets in a wall, slightly darker or lighter than it
local function facets(colors, light, half)
  local chance = dice(half)
  return each(26, function(i)
    local angle = -math.pi * chance(0.02, 0.98)
    local x, y = middle + half * 0.98 * math.cos(angle), 320 + 250 * math.sin(angle) * half / 340
    local form = rock.round({ { x - chance(16, 30), y - chance(8, 16) }, { x + chance(8, 26), y - chance(14, 26) },
      { x + chance(18, 32), y + chance(2, 18) }, { x - chance(4, 20), y + chance(14, 26) } }, 8)
    return flat(form, tone(colors.rock, light + (i % 2 == 0 and 0.22 or -0.02)), 'opacity="0.4"')
  end)
end

-- The walls, each lighter than the one in front, with light on their edges
local function walls(colors)
  return each({ { 452, 4, 0.16 }, { 396, 50, 0.3 }, { 346, 92, 0.44 } }, function(one)
    local form, light = arch(one[1], one[2]), one[3]
    return blur(9, behind(form, colors.shade, -6, -7), 0.6) ..
      flat(form, tone(colors.rock, light + 0.14) .. " " .. tone(colors.rock, light), "", { 0.7, 0, 0.3, 1 }) ..
      cut(form, blur(5, line(form, tone(colors.rock, light + 0.34), 9), 0.6) .. facets(colors, light, one[1]))
  end)
end

-- The edges of the waves of ground, from far to near
local waves = {
  { { -200, 548 }, { 60, 528 }, { 300, 516 }, { 470, 514 }, { 720, 530 }, { 970, 552 } },
  { { -200, 760 }, { 30, 716 }, { 280, 740 }, { 520, 712 }, { 760, 738 }, { 970, 712 } },
  { { -200, 1010 }, { 60, 1048 }, { 330, 1010 }, { 600, 1040 }, { 800, 1000 }, { 970, 1034 } },
  { { -200, 1360 }, { 60, 1322 }, { 320, 1346 }, { 580, 1318 }, { 780, 1350 }, { 970, 1322 } },
}
local function ground(colors)
  local look = { light = tone(colors.ground, 0), dark = colors.shade }
  return each(waves, function(wave, i)
    local from, to = (i - 1) / #waves, i / #waves
    return lawn.hill(wave, tone(colors.ground, from) .. " " .. tone(colors.ground, to) .. " " ..
      tone(colors.ground, math.min(1, to + 0.14)), 0.75, i > 1 and 0.4, look)
  end)
end

-- Boulders along both sides and below the ceiling, from back to front: x, y, half the width, half the height if it
-- differs, and the range of the rock's colours that they use.
local far, near, small, ceiling = { 0.1, 0.76 }, { 0.04, 0.66 }, { 0.18, 0.84 }, { 0, 0.42 }
local stones = {
  { -30, 470, 74, look = far }, { 800, 466, 72, look = far }, { -62, 590, 92, look = far },
    { 828, 592, 90, look = far },
  { 34, 560, 34, 28, look = small }, { 732, 552, 36, 30, look = small }, { 28, 650, 44, 34, look = small },
  { 748, 652, 40, 32, look = small }, { -90, 740, 112, look = near }, { 866, 742, 112, look = near },
  { -108, 930, 128, look = near }, { 880, 936, 126, look = near }, { 14, 800, 46, 36, look = small },
  { 760, 812, 50, 40, look = small }, { 24, 1010, 56, 44, look = small }, { 752, 1024, 48, 38, look = small },
  { -104, 1150, 138, look = near }, { 884, 1160, 140, look = near }, { -96, 1400, 152, look = near },
  { 874, 1412, 150, look = near }, { 40, 1260, 56, 46, look = small }, { 742, 1276, 60, 48, look = small },
  { 58, 1540, 84, 66, look = small }, { 730, 1560, 82, 62, look = small },
  { -120, 210, 120, look = ceiling }, { -26, 300, 84, look = ceiling }, { 892, 206, 120, look = ceiling },
  { 796, 300, 82, look = ceiling }, { 12, 150, 88, look = ceiling }, { 756, 152, 90, look = ceiling },
  { -90, 20, 128, look = ceiling }, { 860, 16, 130, look = ceiling }, { 122, 40, 92, look = ceiling },
  { 250, 2, 84, look = ceiling }, { 382, -26, 92, look = ceiling }, { 522, -8, 84, look = ceiling },
  { 650, 34, 96, look = ceiling }, { 72, 222, 38, 32, look = near }, { 186, 96, 40, 30, look = near },
  { 318, 62, 36, 26, look = near }, { 456, 58, 38, 28, look = near }, { 584, 90, 40, 30, look = near },
  { 700, 220, 40, 34, look = near },
}

-- `dress` draws the plants on a boulder, given its position and size. Boulders on the ceiling remain bare.
local function frame(colors, seed, dress)
  return spot(-170, 900, 230, 700, colors.foot, 0.95, 0.3) .. spot(938, 900, 230, 700, colors.foot, 0.95, 0.3) ..
    each(stones, function(one, i)
      local x, y, w, h = one[1], one[2], one[3], one[4] or one[3] * 0.9
      return rock.boulder(x, y, w, h, rock.dimmed(colors, one.look[1], one.look[2]), seed + i * 7) ..
        (one.look ~= ceiling and y > 400 and dress(x, y - h * 0.7, w, i) or "")
    end)
end

-- A complete place.
--   sky                 colours in the opening; view: drawing clipped to the opening; glow: the colour of its light
--   ground              replaces the waves of ground; inside: the objects on it
--   dress(x, y, w, i)   draws the plants on a boulder; w is half its width
--   haze, rays          strength of the light in the air, and of the light from above
function cavern.draw(colors, o)
  local glow, haze = o.glow or colors.lamp, o.haze or 0.2
  local beams = sky.rays(500, -60, 1200, { { 1.42, 0.07 }, { 1.62, 0.05 }, { 1.8, 0.1 }, { 2.04, 0.06 } })
  return area(canvas.left, canvas.top, canvas.w, canvas.h, 0, tone(colors.rock, 0.06) .. " " ..
      tone(colors.rock, 0.2)) .. walls(colors) .. flat(opening, o.sky, "", fromAbove) .. cut(opening, o.view) ..
    cut(opening, blur(8, line(opening, colors.shade, 14), 0.35)) .. spot(middle, 330, 440, 330, glow, haze * 2) ..
    (o.ground or ground(colors)) .. o.inside .. frame(colors, o.seed, o.dress) ..
    spot(middle, 400, 500, 330, glow, haze * 0.4) .. sky.fading("ray", 470, 60, 1000, glow) ..
    blur(12, flat(beams, "url(#ray)"), o.rays or 0.26)
end

-- The shadow of an object on the ground
function cavern.standing(colors, x, y, w, strength)
  return spot(x - w * 0.06, y, w * 0.6, w * 0.11, colors.shade, strength or 0.5, 0.3)
end

-- An emoji standing on the ground
function cavern.set(colors, code, x, y, size, turn)
  return cavern.standing(colors, x, y + size * 0.42, size * 0.8) .. emoji(code, x, y, size, { turn = turn })
end

return cavern
