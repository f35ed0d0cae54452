-- Drawing functions for plants: treetops and bushes, weeds, grass, flowers. Based on forms.lua.

local concat, format = table.concat, string.format
local cos, sin = math.cos, math.sin

-- --- Leaves

-- From shade to light
local foliage = {
  green = "#246B4A #3B9350 #5BB152 #86CE5E #BDE877 #E2F79B",
  deep = "#175549 #23735A #37925F #5CB266 #8ACB6E #B9E283",
  far = "#4FA58A #62B795 #7CC99C #9CDAA5 #BDE8AE #D8F3BE",
  pink = "#A94C7D #CB6491 #E683A9 #F8A6C3 #FFC9DA #FFEAF0",
  old = "#5D5E42 #76754E #918D5E #AAA570 #C2BD86 #D8D4A2",
}
local brightest = 0.86  -- of a clump; lighter shades are for single leaves
local shades = 9        -- the number of colours for clumps

-- The bounding box of all ovals.
local function extent(list)
  local left, top, right, bottom = 1e9, 1e9, -1e9, -1e9
  for _, oval in ipairs(list) do
    local x, y, rx, ry = table.unpack(oval)
    left, right = math.min(left, x - rx), math.max(right, x + rx)
    top, bottom = math.min(top, y - ry), math.max(bottom, y + ry)
  end
  return left, top, right, bottom
end

-- Returns the clumps that fill all ovals, the dark ones first. Their light depends on the position in their oval and in
-- the whole treetop.
local function clumps(list, chance, size)
  local left, top, right, bottom = extent(list)
  local all = {}
  for _, oval in ipairs(list) do
    local x, y, rx, ry = table.unpack(oval)
    local radius = size or math.min(rx, ry) * 0.3
    local count = math.floor(8 + rx * ry / (radius * radius) * 2.4)
    for i = 1, count do
      local angle, away = i * 2.39996, math.sqrt((i - 0.5) / count)  -- arranged like the seeds of a sunflower
      local dx, dy = cos(angle) * away, sin(angle) * away
      local r = radius * chance(0.72, 1.1) * (1.16 - 0.4 * away)
      local cx, cy = x + dx * (rx - r * 0.4), y + dy * (ry - r * 0.4)
      local whole = 0.45 * ((cx - left) / (right - left) - 0.5) - 0.7 * ((cy - top) / (bottom - top) - 0.5)
      local light = 0.44 + 0.3 * (0.5 * dx - 0.85 * dy) + 0.62 * whole + chance(-0.04, 0.04)
      all[#all + 1] = { light = math.max(0, math.min(0.999, light)), x = cx, y = cy, r = r }
    end
  end
  table.sort(all, function(a, b) return a.light == b.light and a.x < b.x or a.light < b.light end)
  return all
end

-- Creates a gradient for each shade. Returns their names, and the definitions that must precede the clumps.
local function clumpFills(colors)
  local names = {}
  return names, each(shades, function(i)
    local t = (i - 1) / (shades - 1) * brightest
    names[i] = unused()
    local fill = concat({ tone(colors, t + 0.13), tone(colors, t + 0.06), tone(colors, t + 0.01),
      tone(colors, t - 0.04) }, " ")
    return format('<radialGradient id="%s" cx="0.5" cy="0.5" r="0.6" fx="0.64" fy="0.24">%s</radialGradient>',
      names[i], (stops(fill)))
  end)
end

-- A few leaves of a clump that catch the light.
local function gleams(clump, colors, chance)
  return each(3, function()
    local angle, far = chance(-2.4, 0.6), clump.r * chance(0.25, 0.95)
    return format('<ellipse rx="%s" ry="%s" transform="translate(%s %s) rotate(%d)" fill="%s" opacity="0.8"/>',
      number(2.2 + clump.r * 0.07), number(1.3 + clump.r * 0.035), number(clump.x + far * cos(angle)),
      number(clump.y + far * sin(angle)), math.floor(chance(-70, 40)),
      tone(colors, clump.light * brightest + chance(0.1, 0.3)))
  end)
end

-- Clumps of leaves that fill the ovals { x, y, rx, ry }; `size` is the size of a clump.
function leaves(list, kind, seed, size)
  local chance, colors = dice(seed or 1), foliage[kind]
  local all = clumps(list, chance, size)
  local names, fills = clumpFills(colors)
  return fills .. each(all, function(clump)
    return format('<circle cx="%s" cy="%s" r="%s" fill="url(#%s)"/>', number(clump.x), number(clump.y),
      number(clump.r), names[math.floor(clump.light * shades) + 1]) ..
      (clump.r > 9 and gleams(clump, colors, chance) or "")
  end)
end

-- --- On the ground

function tuft(x, y, size, color, opacity)
  local blades = each({ { -9, -9 }, { -3, -15 }, { 4, -13 }, { 10, -8 } }, function(tip)
    local dx, dy = tip[1] * size, tip[2] * size
    return trace("M# #Q# # # #", x, y, x + dx * 0.15, y + dy * 0.7, x + dx, y + dy)
  end)
  return line(blades, color or "#3F9644", 3.2 * size, { opacity = opacity or 1 })
end

-- A few blades of grass on a darker spot.
function grass(x, y, size, seed, opacity)
  local chance = dice(seed)
  local tufts = each(4, function(i)
    return tuft(x + chance(-26, 26) * size, y + chance(-7, 7) * size, chance(0.7, 1.15) * size,
      i % 2 == 0 and "#3F9644" or "#57AE4E")
  end)
  return faded(opacity or 0.8, spot(x, y, 44 * size, 13 * size, "#3F9644", 0.35) .. tufts)
end

-- Tall weeds: curved blades that fan out, alternately light and dark.
function weeds(x, y, size, seed, colors)
  local chance = dice(seed)
  colors = colors or { "#6F8F3C", "#8AA548", "#A9B85A", "#5C7F3A" }
  return spot(x, y, 30 * size, 8 * size, "#4E5A28", 0.5, 0.2) .. each(9, function(i)
    local lean, high, wide = chance(-26, 26) * size, chance(24, 58) * size, 4.5 * size
    local foot, color = x + lean * 0.3, colors[i % #colors + 1]
    local blade = trace("M# #Q# # # #Q# # # #Q# # # #Z", foot - wide, y, foot - wide * 0.5, y - high * 0.6, x + lean,
      y - high, foot + wide * 1.2, y - high * 0.5, foot + wide, y, foot, y + wide, foot - wide, y)
    return flat(blade, mix(color, "#E4E8A0", 0.18) .. " " .. color .. " #4E6130", "", { 0.6, 0, 0.4, 1 })
  end)
end

-- The shadow around the base of an object, mostly to the lower left.
function standing(x, y, w, strength) return shadow(x - w * 0.08, y, w * 0.62, w * 0.15, strength or 0.5, 0.25) end

-- --- Flowers

-- Five petals around a centre, the first one rotated by `turn` degrees.
function petals(x, y, rx, ry, size, color, turn)
  return steps(5, function(i)
    local angle = math.rad(72 * i + (turn or 0))
    return disc(x + rx * sin(angle), y - ry * cos(angle), size, color)
  end)
end

function daisy(x, y, size, color)
  return oval(x, y + 4 * size, 17 * size, 9 * size, "#2F7A3C", { opacity = 0.25 }) ..
    petals(x, y, 5 * size, 4.4 * size, 4.2 * size, color) .. disc(x, y, 3.4 * size, "#FFB52E")
end

-- The colours of daisies and other wild flowers, in turn.
function wildColor(i) return ({ "#FFFFFF", "#FFD3E2", "#FFE07A" })[i % 3 + 1] end

-- A rose without leaves, pink or pale.
function rose(x, y, size, isPale)
  return disc(x - 1, y + 3, size, "#2F7A3C", { opacity = 0.3 }) ..
    ball(x, y, size, size, isPale and "#FFFFFF #FFE3EC #F0A8C2" or "#FFD3E2 #FF7FA9 #CF4479") ..
    ball(x + 1, y - 1, size * 0.5, size * 0.5, isPale and "#FFF3F7 #FFC2D6" or "#FFB4CE #E8588C")
end
