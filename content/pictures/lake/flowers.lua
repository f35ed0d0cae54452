-- The flower bank, left and right of the path.
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/lake/ground"

local flowers = {}

local halves = { { -186, 292 }, { 484, 960 } }  -- from, to

-- A slightly wavy row; the kinds alternate
local function row(from, to, y, size, gap, kinds, chance)
  local i = 0
  return every(gap, from, to, function(x)
    i = i + 1
    return emoji(kinds[i % #kinds + 1], x + chance(-5, 5), y + 7 * math.sin(x / 52) + chance(-6, 6),
      size * chance(0.88, 1.12), { turn = chance(-9, 9) })
  end)
end

function flowers.new()
  local chance = dice(6)
  return each(halves, function(half)
    local from, to = half[1], half[2]
    local middle, wide, hedge = (from + to) / 2, (to - from) / 2, {}
    for x = from + 20, to - 20, 40 do hedge[#hedge + 1] = { x, 1320 + chance(-5, 5), 34, 34 } end
    return ground.fresh(middle, 1334, wide, 36) .. spot(middle - 8, 1350, wide, 18, "#1F5A35", 0.5, 0.6) ..
      leaves(hedge, "deep", 5, 13) ..
      row(from + 24, to - 16, 1268, 62, 43, { "1fabb", "1f339", "1fabb", "1f33c" }, chance) ..
      row(from + 34, to - 16, 1296, 60, 47, { "1f33a", "1fabb", "1f337", "1f33c" }, chance) ..
      row(from + 44, to - 16, 1326, 56, 50, { "1f337", "1f33c", "1fabb", "1f337", "1f33a" }, chance)
  end) .. spot(606, 1398, 60, 12, "#1F5A35", 0.5, 0.2) .. emoji("1f99a", 612, 1346, 116)
end

function flowers.old()
  return each(halves, function(half)
    local from, to = half[1], half[2]
    return lawn.dry((from + to) / 2, 1336, (to - from) / 2 - 10, 26) .. every(44, from + 30, to - 30, function(x)
      return weeds(x, 1340 + x % 3 * 4, 0.8 + x % 2 * 0.2, x + 400)
    end)
  end)
end

return flowers
