-- The near part of the lake, the bay. In the old garden only puddles are left of it.
local water = require "pictures/lake/water"

local lake = {}

local function puddle(x, y, rx, ry, seed)
  local form = pebble(x, y, rx, ry, 0.14, seed, 10)
  local gleam = trace("M# #h#M# #h#", x - rx * 0.6, y - ry * 0.2, rx * 0.7, x, y + ry * 0.4, rx * 0.5)
  return line(form, "#9C8758", 9) .. flat(form, "#A9B27A #84925E #6C7A4E", "", fromAbove) ..
    cut(form, line(gleam, "#D3D8A6", 3.5, { opacity = 0.7 }))
end

function lake.old()
  local chance = dice(12)
  local mud = smooth{ { 160, 980 }, { 196, 904 }, { 244, 846 }, { 322, 800 }, { 400, 780 }, { 480, 786 }, { 580, 770 },
    { 700, 780 }, { 830, 768 }, { 1100, 776 } } .. "V1300H160Z"
  local cracks = each(26, function()
    local x, y = chance(250, 940), chance(800, 1120)
    return trace("M# #l18 7l-4 12M# #l20 -5", x, y, x + 18, y + 7)
  end)
  local dead = { { 270, 850, 0.7 }, { 520, 826, 0.6 }, { 690, 850, 0.7 }, { 900, 880, 0.8 }, { 520, 940, 0.8 },
    { 740, 1014, 0.9 }, { 500, 1100, 0.9 }, { 650, 1098, 1 }, { 800, 1084, 0.9 }, { 298, 1030, 0.8 } }
  return cut(water.shore, line(mud, "#FFFFFF", 10, { opacity = 0.7 }) ..
      solid(mud, "#E0CE9E #CBB686 #B39C6C", { depth = 14, way = fromAbove }) ..
      line(cracks, "#8F7A4C", 2.6, { opacity = 0.55 })) ..
    puddle(560, 872, 120, 28, 3) .. puddle(800, 940, 130, 34, 5) .. puddle(300, 946, 36, 18, 7) ..
    puddle(600, 1000, 110, 32, 9) .. puddle(470, 1064, 56, 20, 4) .. puddle(860, 1056, 70, 22, 8) ..
    each(dead, function(one, i)
      return weeds(one[1], one[2], one[3], i + 3, { "#A9A25A", "#8F9A4C", "#C2B56A", "#7D8444" })
    end)
end

-- The old bridge and the old lilies remain visible until they are restored.
function lake.new()
  local clear = within("M172 600H1200V1300H172Z", 4,
    without(water.bridge:track(6) .. water.lilies(-26), 5, water.draw()))
  local stars = { { 700, 790, 1.5 }, { 742, 850, 2 }, { 664, 770, 1.1 }, { 604, 806, 1.2 }, { 480, 800, 1.2 },
    { 760, 930, 1.4 }, { 300, 860, 1.2 }, { 470, 1060, 1.3 } }
  return below(736, 16, clear) .. each(stars, function(one)
    return at(one[1], one[2], flat("M0 -10Q1.4 -1.4 10 0Q1.4 1.4 0 10Q-1.4 1.4 -10 0Q-1.4 -1.4 0 -10Z", "#FFFFFF"),
      one[3])
  end) .. water.bird("1f9a2", 560, 856, 92) .. water.bird("1f9a2", 640, 880, 62) ..
    water.bird("1f9a2", 500, 884, 46)
end


return lake
