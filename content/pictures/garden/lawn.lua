-- Drawing functions for lawns: waves, each lower and greener than the one behind, and the plants on them.
local canvas = require "pictures/garden/canvas"

local lawn = {}

-- --- Waves

-- A wave of lawn: light along its edge, shade on what is behind. `look` may contain other colours: light, dark.
function lawn.hill(edge, fill, light, shade, look)
  look = look or { light = "#EAF9A8", dark = "#2F8A4A" }
  local form = lawn.below(edge, 460)
  return (shade and blur(16, behind(form, look.dark, -8, -16), shade) or "") .. flat(form, fill, "", fromAbove) ..
    cut(form, blur(7, line(smooth(edge), look.light, 20), light or 0.8))
end

-- A wave of lawn without blur filters, whose edges would be visible where it continues in another picture
function lawn.wave(edge, fill, light, shade, look)
  look = look or { light = "#EAF9A8", dark = "#2F8A4A" }
  local rim = smooth(edge)
  local form = rim .. trace("L# 1700 # 1700Z", edge[#edge][1], edge[1][1])
  return at(-8, -8, softLine(rim, look.dark, 84, shade)) .. flat(form, fill, "", fromAbove) ..
    cut(form, softLine(rim, look.light, 44, light))
end

-- A shape whose upper edge is a smooth line; its lower edge is `deep` below the ends of that line
function lawn.below(edge, deep)
  local first, last = edge[1], edge[#edge]
  return smooth(edge) .. trace("L# # # #Z", last[1], last[2] + deep, first[1], first[2] + deep)
end

-- --- Grass and flowers

-- The scale of plants at a given y: the nearer, the larger
function lawn.size(y) return 0.62 + 0.5 * (y - 668) / 930 end

-- Four flowers around a point
function lawn.flowers(x, y, chance, color)
  local size = lawn.size(y)
  return each(4, function()
    return daisy(x + chance(-30, 30) * size, y + chance(-14, 12) * size, chance(0.8, 1.1) * size, color)
  end)
end

-- Single blades between two heights, every third one bright
local function blades(o, chance)
  local text, from, to = { "", "" }, o.from or 640, o.to or 1600
  for i = 1, o.blades or 420 do
    local y = from + (to - from) * chance(0, 1) ^ 0.9
    local x, size, kind = chance(canvas.left, canvas.right), 0.35 + 0.55 * (y - 640) / 960, i % 3 == 0 and 2 or 1
    if not o.isFree or o.isFree(x, y) then
      text[kind] = text[kind] .. trace("M# #q# # # #M# #q# # # #", x, y, -2 * size, -7 * size, -7 * size, -10 * size,
        x, y, 2 * size, -8 * size, 6 * size, -12 * size)
    end
  end
  return line(text[1], o.dark or "#4FA34A", 2, { opacity = 0.4 }) ..
    line(text[2], o.bright or "#D3F08A", 2, { opacity = 0.55 })
end

-- Daisies beside every seventh tuft
local function daisies(x, y, i, chance)
  return i % 7 == 0 and each(3, function()
    return daisy(x + chance(-34, 34), y + chance(-14, 14), chance(0.55, 0.8) + 0.35 * (y - 668) / 930,
      wildColor(i // 7))
  end) or ""
end

-- Plants on a whole lawn: single blades, and one tuft in each area of 144 x 116.
--   blades               number of blades, between the heights `from` and `to`; dark, bright: their colours
--   rows                 rows of tufts, from the height `tufts` down
--   isFree(x, y)         whether there is lawn
--   wild(x, y, i, chance)   draws other plants beside a tuft
function lawn.grown(o)
  o = o or {}
  local chance = dice(11)
  return blades(o, chance) .. steps(8 * (o.rows or 8), function(i)
    local x = canvas.left + (i % 8 + chance(0.05, 0.95)) * 144
    local y = (o.tufts or 668) + (i // 8 + chance(0.05, 0.95)) * 116
    if o.isFree and not o.isFree(x, y) then return end
    return grass(x, y, lawn.size(y), i + 1, 0.55) .. (o.wild or daisies)(x, y, i, chance)
  end)
end

-- Wild flowers around a restored part: at each { x, y } a few of one colour
function lawn.blossoms(seed, places, chance, colors)
  chance, colors = chance or dice(seed), colors or { "#FFFFFF", "#FFD3E2", "#FFE07A" }
  return each(places, function(place, i)
    local x, y = place[1], place[2]
    return grass(x, y + 4, lawn.size(y), seed + i, 0.9) .. lawn.flowers(x, y, chance, colors[(i + seed) % #colors + 1])
  end)
end

-- Wild flowers beside every fourth tuft: see lawn.grown.
function lawn.wild(x, y, i) return i % 4 == 0 and lawn.blossoms(i, { { x, y } }, dice(i + 1)) or "" end

-- Dry ground below an old part
function lawn.dry(x, y, rx, ry, color) return spot(x, y, rx, ry, color or "#B9A95C", 0.85, 0.45) end

-- --- Complete lawns

local Lawn = {}
Lawn.__index = Lawn

-- Waves from back to front: { from, high, colours, edge, light, shade } each; the gradient begins at `from` and is
-- `high`. `look` contains further colours: light, dark, bright and blades of the grass, flowers.
function lawn.of(waves, look) return setmetatable({ waves = waves, look = look or {} }, Lawn) end

-- Draws some of the waves, or all.
function Lawn:draw(first, last)
  return each(table.move(self.waves, first or 1, last or #self.waves, 1, {}), function(wave)
    return lawn.hill(wave[4], wave[3], wave[5], wave[6], self.look.dark and self.look)
  end)
end

-- The colour at a given y, for an object whose foot is at `foot`
function Lawn:color(y, foot)
  local wave = self.waves[1]
  for _, one in ipairs(self.waves) do
    if (foot or y) > one[1] + 24 then wave = one end
  end
  return tone(wave[3], (y - wave[1]) / wave[2])
end

-- Fresh lawn below a restored part. Covers the old ground.
function Lawn:fresh(x, y, rx, ry)
  local fill = mix(self:color(y - ry, y), "#FFFFFF", 0.05) .. " " .. self:color(y, y) .. " " .. self:color(y + ry, y)
  return blur(9, flat(pebble(x, y, rx, ry, 0.05, 5, 12), fill, "", fromAbove))
end

-- Fresh lawn below a restored row along the front, whose origin is at y 1440
function Lawn:strip(from, to)
  return blur(6, area(from - 14, -30, to - from + 28, 54, 18, self:color(1410) .. " " .. self:color(1464)))
end

function Lawn:blossoms(seed, places)
  return each(places, function(place, i)
    return lawn.blossoms(seed + i - 1, { place }, dice(seed + i), self.look.flowers)
  end)
end

-- Grass and wild flowers wherever `isFree(x, y)`
function Lawn:grown(isFree)
  local look = self.look
  return lawn.grown{ isFree = isFree, dark = look.blades, bright = look.bright, wild = function(x, y, i)
    return i % 7 == 0 and lawn.flowers(x, y, dice(i), look.flowers[i % #look.flowers + 1]) or ""
  end }
end

return lawn
