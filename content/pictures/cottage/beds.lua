-- The flower bed: an oval of earth behind a ring of stones. Origin: its centre.
local colors = require "pictures/garden/colors"
local cos, sin, pi = math.cos, math.sin, math.pi

-- An emoji of a plant with its shadow
local function growing(code, x, y, size, turn)
  return oval(x - size * 0.08, y + size * 0.42, size * 0.6, size * 0.16, "#3A2412", { opacity = 0.35 }) ..
    emoji(code, x, y, size, { turn = turn })
end

-- `count` stones on half an oval, beginning at the angle `from`
local function stones(count, from, rx, ry, w, h)
  return each(count, function(i)
    local angle = from + pi * (i - 0.5) / count
    return ball(rx * cos(angle), ry * sin(angle), w, h, i % 2 == 1 and "#FFFDF6 #EBDCC4 #BFA685" or
      "#F8EBD6 #DDC8A8 #B0946E")
  end)
end

-- From back to front: y, size of the plants, half the width of the row, count, kinds
local rows = {
  { -60, 82, 128, 6, { "1f33b" }, wave = 10 },
  { -30, 62, 142, 7, { "1fabb", "1f339", "1fabb", "1f33a" } },
  { 2, 62, 140, 6, { "1f337", "1f337", "1f33c", "1f339", "1f337" } },
  { 30, 50, 104, 5, { "1f33c", "1fabb", "1f33c", "1f337" } },
}

local function flowers()
  local chance = dice(6)
  return each(rows, function(row)
    local y, size, half, count, kinds = table.unpack(row)
    return steps(count, function(i)
      return growing(kinds[i % #kinds + 1], -half + 2 * half * i / (count - 1) + chance(-7, 7),
        y + chance(-8, 7) - (row.wave or 0) * sin(i * 2), size * chance(0.9, 1.12), chance(-9, 9))
    end)
  end)
end

local function new()
  local furrows = steps(8, function(i)
    return line(trace("M# #q12 -7 24 0", -130 + i * 36, -14 + i % 2 * 20), "#5E3320", 4, { opacity = 0.5 })
  end)
  return shadow(-12, 30, 196, 74, 0.5, 0.5) ..
    solid(pebble(0, 0, 168, 56, 0.06, 4, 11), colors.earth, { depth = 14, shade = "#2E160C" }) ..
    furrows .. stones(12, pi, 170, 57, 16, 11) ..
    leaves({ { -70, -30, 90, 22 }, { 70, -32, 90, 22 } }, "deep", 12, 13) .. flowers() ..
    stones(16, 0, 172, 60, 18, 12.5) .. emoji("1f98b", 150, -104, 40, { turn = 24 })
end

local function old()
  local fallenStones = steps(11, function(i)
    local angle = 2 * pi * i / 15 + 0.2
    return ball(150 * cos(angle), 6 + 46 * sin(angle), 15, 10, "#C9C1AA #A79E86 #81785F")
  end)
  return shadow(-12, 30, 196, 74, 0.5, 0.5) ..
    solid(pebble(0, 4, 156, 48, 0.1, 4, 11), "#B79C6C #93774C #74603C", { depth = 12 }) .. fallenStones ..
    each(11, function(i) return weeds(-130 + i * 22, -26 + i * 37 % 52, 0.85 + i % 3 * 0.16, i) end) ..
    emoji("1f342", -60, 30, 34) .. emoji("1f342", 84, 14, 30, { turn = 80 })
end

return { old = old, new = new }
