-- The lake. It is clear in the distance; its near part, the bay, has dried up.
local way = require "pictures/garden/way"

local water = {}

water.shore = smooth({ { -300, 640 }, { -240, 478 }, { 60, 462 }, { 250, 452 }, { 480, 458 }, { 720, 450 },
  { 1060, 454 }, { 1130, 800 }, { 1060, 1080 }, { 880, 1112 }, { 720, 1140 }, { 580, 1146 }, { 450, 1128 },
  { 330, 1092 }, { 258, 1030 }, { 240, 950 }, { 216, 884 }, { 130, 842 }, { -40, 826 }, { -200, 812 }, { -300, 780 } },
  true)

-- Short lines of light, longer and further apart towards the viewer
local function ripples()
  local chance = dice(4)
  return each(74, function(i)
    local t = i / 74
    local y, w = 470 + 660 * t ^ 1.25, chance(18, 34) * (0.7 + 1.5 * t)
    return area(chance(-180, 940), y, w, 2 + 2.4 * t, 1.2 + t, "#FFFFFF", { opacity = chance(0.3, 0.6) })
  end)
end

-- The reflection of the sun
local function glitter()
  local chance = dice(9)
  return spot(690, 640, 190, 260, "#FFF6D6", 0.5) .. each(54, function(i)
    local t = i / 54
    local w = chance(8, 26) * (0.6 + t)
    return area(690 + chance(-60, 60) * (0.6 + t) - w / 2, 474 + 420 * t, w, 2.4 + 2 * t, 2, "#FFFFFF",
      { opacity = chance(0.5, 0.95) })
  end)
end

function water.draw()
  local shore = water.shore
  -- The beach is wide in the foreground and narrow in the distance.
  return line(shore, "#FBE9BD", 11) .. below(600, 120, line(shore, "#E2C58C", 34) .. line(shore, "#FBE9BD", 26)) ..
    flat(shore, "#FFEBCB #CDEDE2 #86DADF #4FC3D9 #35ADD2 #2C9FCB", "", fromAbove) ..
    cut(shore, softLine(shore, "#B5F5EA", 110, 0.85) .. glitter() .. ripples() ..
      line(shore, "#FFFFFF", 9, { opacity = 0.85 }) ..
      -- Morning mist
      spot(150, 482, 330, 20, "#FFFFFF", 0.75) .. spot(690, 488, 300, 18, "#FFFFFF", 0.7) ..
      spot(430, 512, 330, 13, "#FFFFFF", 0.55) .. spot(800, 534, 260, 12, "#FFFFFF", 0.5))
end

-- --- In the bay

-- The course of the bridge from the near bank to the island
water.bridge = way.through{ { 378, 1150, 62 }, { 356, 1060, 56 }, { 352, 970, 49 }, { 374, 880, 42 }, { 398, 796, 36 },
  { 404, 716, 31 } }

-- The area of the lilies, extended by `more`
function water.lilies(more) return pebble(626, 1018, 168 + more, 78 + more, 0.04, 5, 12) end

-- A bird on the water with its shadow
function water.bird(code, x, y, size)
  return oval(x, y + size * 0.36, size * 1.1, size * 0.2, "#146A84", { opacity = 0.35 }) .. emoji(code, x, y, size) ..
    area(x - size * 0.5, y + size * 0.36, size, 3.5, 2, "#FFFFFF", { opacity = 0.8 })
end

return water
