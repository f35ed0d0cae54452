-- The paving: rings around a centre, as in a lollipop, and an avenue towards the viewer.
local way = require "pictures/garden/way"
local sweets = require "pictures/square/sweets"
local cos, sin, pi = math.cos, math.sin, math.pi

local paving = {}

local plaza = { x = 392, y = 976, rx = 452, ry = 226 }
local avenue = way.through{ { 392, 1170, 88 }, { 390, 1290, 90 }, { 388, 1420, 94 }, { 386, 1540, 99 },
  { 385, 1660, 104 }, { 384, 1800, 110 } }
local tones = { "#FFFBF0 #FBE7CF", "#FFE3E3 #F8C6CB", "#FFF3DC #F6DAB4", "#FFD9D2 #F4B9B6" }
local cracked = { "#D9CBB4 #B9A88C", "#CDBFA8 #AD9C82", "#D3C3B4 #B3A08E" }

-- The colour of a stone: alternately cream and pink, with a few exceptions
local function tint(row, isOld, chance)
  if isOld then return cracked[math.floor(chance(1, 3.99))] end
  return tones[(row % 2 * 2 + (chance(0, 1) < 0.25 and 1 or 0)) % 4 + 1]
end

-- A stone of a ring: between two radii and two angles
local function wedge(r1, r2, a, b, fill, joint)
  local flatness = plaza.ry / plaza.rx
  local function place(r, angle) return plaza.x + r * cos(angle), plaza.y + r * flatness * sin(angle) end
  local function arc(r, sweep, angle)
    local x, y = place(r, angle)
    return trace("A# # 0 0 # # #", r, r * flatness, sweep, x, y)
  end
  local x1, y1 = place(r1, a)
  local x2, y2 = place(r2, a)
  local form = trace("M# # # #", x1, y1, x2, y2) .. arc(r2, 1, b) .. trace("L# #", place(r1, b)) .. arc(r1, 0, a) .. "Z"
  local dx, dy = x2 - x1, y2 - y1
  local gleam = trace("M# #L# #", x1 + dx * 0.2, y1 + dy * 0.2, x1 + dx * 0.8, y1 + dy * 0.8)
  return flat(form, fill, 'stroke="' .. joint .. '" stroke-width="3.4" stroke-linejoin="round"', { 0.8, 0, 0.2, 1 }) ..
    line(gleam, "#FFFFFF", 2, { opacity = 0.4 })
end

local function rings(isOld)
  local chance, joint = dice(4), isOld and "#8F7C62" or "#E6B79C"
  return each(11, function(ring)
    local r1, r2 = 38 * ring - 4, 38 * ring + 33
    local count = math.floor(2 * pi * r2 / 62)
    return each(count, function(i)
      local a = 2 * pi * (i + ring % 2 * 0.5) / count
      if isOld and chance(0, 1) < 0.16 then return "" end
      return wedge(r1, r2, a, a + 2 * pi / count, tint(ring, isOld, chance), joint)
    end)
  end)
end

local function rows(isOld)
  local chance, text, y, row = dice(5), {}, 1178, 0
  while y < 1650 do
    local x, w = avenue:at(y)
    local high, wide = w * 0.2, w / 2
    for i = -1.5, 1.5 do
      local fill = tint(row, isOld, chance)
      if not isOld or chance(0, 1) > 0.2 then
        text[#text + 1] = way.stone(x + wide * i, y, wide / 2 - 1.5, high - 1.5, fill, chance,
          isOld and "#7D6C54" or "#C98F78")
      end
    end
    y, row = y + high * 2, row + 1
  end
  return table.concat(text)
end

local function paved(isOld)
  local rim, bed = "#FFFDF6", "#F3C9AE #E6B094"
  if isOld then rim, bed = "#A89878", "#A8966E #8F7C58" end
  local x, y, w, h = plaza.x, plaza.y, 2 * plaza.rx, 2 * plaza.ry
  local shade = blur(7, oval(x - 10, y + 14, w + 20, h + 16, sweets.evening), 0.4) ..
    blur(5, at(-6, 4, flat(avenue:track(10), sweets.evening)), 0.35)
  local middle = oval(x, y, 68, 34, "#FFFFFF #FFF0EA") ..
    at(x, y, flat(sweets.heart, "#FF9DBB #F2739C"), { 0.72, 0.42 })
  return (isOld and "" or shade) .. flat(avenue:track(8), rim) .. oval(x, y, w + 18, h + 14, rim) ..
    oval(x, y, w, h, bed) .. flat(avenue:track(0), bed) .. rows(isOld) .. oval(x, y, w, h, bed) .. rings(isOld) ..
    (isOld and "" or middle) ..
    -- Low sunlight from the right, and shade on the other side
    cut(trace("M# #a# # 0 1 1 # 0a# # 0 1 1 # 0Z", x - w / 2, y, w / 2, h / 2, w, w / 2, h / 2, -w),
      spot(760, 880, 440, 190, "#FFD27A", isOld and 0.25 or 0.5) .. spot(60, 1110, 420, 170, "#9A6BC4", 0.28))
end

-- The ground below the carousel and the cart, extended by `more`. Their pictures include that part of the paving.
local function underRoundabout(more) return pebble(626, 962, 178 + more, 92 + more * 0.6, 0.03, 5, 12) end
local function underCart(more) return pebble(118, 986, 160 + more, 74 + more * 0.6, 0.03, 5, 12) end
function paving.underRoundabout() return within(underRoundabout(8), 6, paved(false)) end
function paving.underCart() return within(underCart(8), 6, paved(false)) end

-- The old ones remain visible until they are restored.
function paving.new() return without(underRoundabout(-18) .. underCart(-18), 6, paved(false)) end

function paving.old()
  local green = { { 300, 880 }, { 420, 1060 }, { 250, 1090 }, { 500, 860 }, { 360, 960 }, { 540, 1130 }, { 340, 1250 },
    { 430, 1330 }, { 350, 1400 }, { 420, 1490 } }
  return paved(true) .. each(green, function(one, i) return weeds(one[1], one[2], 0.7, i + 2) end)
end



return paving
