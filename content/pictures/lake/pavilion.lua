-- The pavilion on its island. Origin: foot of the steps.
local house = require "pictures/garden/house"
local water = require "pictures/lake/water"
local cos, sin, pi = math.cos, math.sin, math.pi

local pavilion = {}

local marble = {
  new = { stone = "#FFFFFF #FBF0DF #D6BE98", trim = "#FFFFFF #EFDDBF", shade = "#8A5A2C", rib = "#1D72A8",
    dome = { "#9BE1F8 #4FBBEA #2583BE", "#BDEDFB #6BCBF0 #318FC8" } },
  old = { stone = "#CFC8B2 #B3A98F #8B8169", trim = "#D3CDB8 #A79E86", shade = "#3E3A2A", rib = "#4C5A5C",
    dome = { "#A3B0AE #7F908F #5E6F70", "#B1BCB8 #8B9B99 #687979" } },
}

-- Seven sections between ribs that meet at the top
local function dome(look)
  local rx, ry, low, high = 166, 26, -176, -300
  local function rim(a) return -rx * cos(a), low + ry * sin(a) end
  local function up(a) return trace("Q# # 0 #", (rim(a)) * 0.94, high + 22, high) end
  local function down(a)
    local x, y = rim(a)
    return trace("M0 #Q# # # #", high, x * 0.94, high + 22, x, y)
  end
  local fields = each(7, function(i)
    local a, b = pi * (i - 1) / 7, pi * i / 7
    return flat(down(a) .. trace("A# # 0 0 0 # #", rx, ry, rim(b)) .. up(b) .. "Z", look.dome[i % 2 + 1])
  end)
  local ribs = each(6, function(i) return down(pi * i / 7) end)
  return fields .. rounding(down(0) .. trace("A# # 0 0 0 # #", rx, ry, rx, low) .. up(pi) .. "Z",
      { depth = 22, shade = "#0F4A70", dark = 0.5, bright = 0.55 }) ..
    line(ribs, look.rib, 3.5, { opacity = 0.6 }) .. at(3, 0, line(ribs, "#FFFFFF", 1.8, { opacity = 0.45 }))
end

local function roof(look, isOld)
  local rim = "M-166 -175A166 26 0 0 0 166 -175"
  local gold = line(rim, "#C98A1E", 11) .. line(rim, "#FFD76A", 7) .. at(0, -2, line(rim, "#FFF6CF", 2)) ..
    blur(6, line("M52 -284Q112 -262 132 -212", "#FFFFFF", 13), 0.45) .. line("M0 -362V-384", "#DB8F1B", 5) ..
    ball(0, -390, 10, 10, "#FFF3B0 #FFC93C #C98A1E")
  return blur(5, oval(-4, -144, 290, 40, "#5A3414"), 0.35) ..
    solid("M-152 -176A152 24 0 0 0 152 -176V-160A152 24 0 0 1 -152 -160Z", look.stone, { depth = 6 }) .. dome(look) ..
    solid("M-24 -294Q-20 -302 -20 -326H20Q20 -302 24 -294Q0 -286 -24 -294Z", look.stone, { depth = 5 }) ..
    solid("M-30 -324Q-24 -356 0 -364Q24 -356 30 -324Q0 -314 -30 -324Z", look.dome[1],
      { depth = 7, shade = "#0F4A70" }) ..
    (isOld and line(rim, "#A79E86", 8) or gold)
end

local function column(x, y, h, w, look)
  return solid(trace("M# # # # # # # #Z", x - w, y, x - w, y - h, x + w, y - h, x + w, y), look.stone,
      { depth = 6, way = { 1, 0, 0, 0 }, shade = look.shade }) ..
    area(x - w - 5, y - 9, 2 * w + 10, 11, 3, look.trim) .. area(x - w - 5, y - h, 2 * w + 10, 10, 3, look.trim)
end

-- Three round steps, wider towards the bottom
local function stairs(look)
  return each({ { 186, 30, 4 }, { 168, 27, -8 }, { 152, 24, -20 } }, function(one)
    local rx, ry, y = table.unpack(one)
    return solid(trace("M# #A# # 0 0 0 # #V#A# # 0 0 1 # #Z", -rx, y - 14, rx, ry, rx, y - 14, y, rx, ry, -rx, y),
      look.stone, { depth = 8, way = { 1, 0, 0, 0.3 }, shade = look.shade }) ..
      oval(0, y - 14, 2 * rx, 2 * ry, look.trim)
  end)
end

local function railing(x1, y1, x2, y2)
  local bars = each(5, function(i)
    return trace("M# #v-36", x1 + (x2 - x1) * i / 6, y1 + (y2 - y1) * i / 6)
  end)
  local function rail(up) return trace("M# # # #", x1, y1 - up, x2, y2 - up) end
  return line(bars, "#E9D7BC", 5) .. line(bars, "#FFFFFF", 3) .. line(rail(38), "#D9C09A", 9) ..
    line(rail(40), "#FFFFFF", 6)
end

local function teaTable()
  return spot(-6, -40, 60, 12, "#8A5A2C", 0.4, 0.3) ..
    solid("M-5 -40V-78H5V-40L18 -36H-18Z", "#FFFFFF #E9D7BC", { depth = 3 }) ..
    oval(0, -78, 66, 17, "#D9C09A") .. oval(0, -81, 66, 17, "#FFFFFF #FFF3DC") .. emoji("1fad6", -9, -98, 38) ..
    emoji("2615", 18, -91, 22)
end

local function columns(look, inside)
  return stairs(look) .. column(-84, -46, 128, 7, look) .. column(84, -46, 128, 7, look) .. (inside or "") ..
    column(-124, -28, 148, 9, look) .. column(124, -28, 148, 9, look) .. column(-56, -16, 160, 9, look) ..
    column(56, -16, 160, 9, look)
end

local function roses(list, seed, size)
  local chance = dice(seed)
  return each(list, function(one, i)
    local x, y, r = one[1] + chance(-3, 3), one[2] + chance(-3, 3), chance(0.8, 1.15) * size
    local isPale = i % 3 == 0
    return disc(x - 1, y + 2.5, r, "#2F7A3C", { opacity = 0.3 }) ..
      ball(x, y, r, r, isPale and "#FFFFFF #FFE3EC #F0A8C2" or "#FFC3A8 #FF7F66 #D94F3A") ..
      ball(x + 1, y - 1, r * 0.5, r * 0.5, isPale and "#FFF3F7 #FFC2D6" or "#FFB09A #EE5F48")
  end)
end

-- Leaves and roses that hang between the columns and climb up the outer ones
local function garland()
  local green, red = {}, {}
  for _, span in ipairs{ { -124, -56 }, { -56, 56 }, { 56, 124 } } do
    for i = 0, 8 do
      local t, wide = i / 8, span[2] - span[1]
      local x, y = span[1] + wide * t, -158 + 1.28 * wide * t * (1 - t)
      green[#green + 1] = { x, y, 12, 9 }
      red[#red + 1] = { x, y }
    end
  end
  for i = 0, 9 do
    for _, side in ipairs{ -134, 134 } do
      green[#green + 1] = { side + 7 * sin(i * 1.3), -12 - i * 15, 14, 11 }
      red[#red + 1] = { side + 13 * sin(i * 1.9), -12 - i * 15 }
    end
  end
  return leaves(green, "green", 5, 8) .. roses(red, 3, 7)
end

-- The restored island is slightly larger, to cover the rim of the old one.
local function island(isOld)
  local more = isOld and 0 or 5
  local rim = pebble(400, 678, 268 + more, 56 + more, 0.035, 6, 14)
  local top = pebble(400, 670, 250 + more, 48 + more, 0.035, 6, 14)
  local sand, green = "#FFF3D2 #F3DBA8", "#C8EE88 #9FDC70 #78C662"
  if isOld then sand, green = "#D8C79A #B9A676", "#C3BF76 #A5A45E #83874A" end
  return (isOld and "" or blur(8, at(-10, 12, flat(rim, "#1B7FA0")), 0.45)) ..
    line(rim, "#FFFFFF", 7, { opacity = 0.8 }) ..
    solid(rim, sand, { depth = 9, dark = isOld and 0.38 or 0.22, shade = "#8A5A2C" }) ..
    solid(top, green, { depth = 12, dark = 0.28, shade = "#1F6A4C" })
end

function pavilion.new()
  local look = marble.new
  local railings = spot(0, -60, 120, 70, "#FFF3C0", 0.55) .. railing(-124, -30, -84, -46) ..
    railing(84, -46, 124, -30) .. teaTable()
  return island(false) .. leaves({ { 170, 640, 34, 26 }, { 214, 656, 26, 18 } }, "deep", 4, 11) ..
    leaves({ { 630, 644, 34, 26 }, { 590, 632, 24, 28 } }, "green", 7, 11) ..
    roses({ { 162, 630 }, { 180, 646 }, { 196, 628 }, { 216, 652 }, { 616, 640 }, { 638, 628 }, { 646, 650 },
      { 594, 618 } }, 4, 6) .. spot(386, 676, 226, 26, "#1F5A35", 0.5, 0.4) ..
    -- Clear water is visible between the columns.
    within("M262 490H538V652H262Z", 2, water.draw()) ..
    at(400, 668, columns(look, railings) .. railing(-115, -28, -65, -16) .. railing(65, -16, 115, -28) .. roof(look) ..
      garland(), 1.1) .. emoji("1f54a-fe0f", 556, 296, 58)
end

function pavilion.old()
  local look = marble.old
  local holes = each({ { -70, -222, 30, 20, 3 }, { 40, -262, 22, 14, 7 }, { 92, -206, 20, 15, 5 } }, function(one)
    return house.hole(one[1], one[2], one[3], one[4], one[5], "#37413F")
  end)
  return island(true) .. at(400, 668, columns(look) .. roof(look, true) .. holes .. house.board(-90, -64, 88, 38, 16) ..
    house.board(88, -70, 88, -24, 16) ..
    leaves({ { -140, -20, 16, 30 }, { 142, -14, 16, 18 }, { -138, -172, 18, 10 } }, "old", 8, 10) ..
    weeds(-70, 12, 0.8, 4) .. weeds(20, 18, 0.7, 9) .. weeds(110, 10, 0.8, 6), 1.1)
end


return pavilion
