-- The avenue: from the steps straight to the viewer, in a ring around the fountain's island, which it leaves free.
local canvas = require "pictures/garden/canvas"
local cos, sin, pi = math.cos, math.sin, math.pi

local middle, begins = 384, 868
local ring = { y = 1040, rx = 180, ry = 94, inside = 0.72 }  -- `inside`: the fraction covered by the island

-- Half its width at a given y
local function half(y) return 58 + 0.062 * (y - begins) end

-- An oval around the centre of the island
local function round(rx, ry, sweep)
  return trace("M# #a# # 0 1 # # 0a# # 0 1 # # 0Z", middle - rx, ring.y, rx, ry, sweep or 1, 2 * rx, rx, ry, sweep or 1,
    -2 * rx)
end

local function outline(wider)
  local top, foot, last = half(begins) + wider, half(canvas.bottom + 20) + wider, canvas.bottom + 20
  return trace("M# #H#L# #H#Z", middle - top, begins - 4, middle + top, middle + foot, last, middle - foot) ..
    round(ring.rx + wider, ring.ry + wider * 0.6)
end

-- --- Old: dust, ruts, weeds

local function old()
  local chance = dice(5)
  local ruts = trace("M# 1150L# 1620M# 1150L# 1620", middle - 22, middle - 44, middle + 22, middle + 44)
  return faded(0.85, flat(outline(-12), "#C3B073 #AE955F #97834F", "", fromAbove)) ..
    blur(4, line(ruts, "#8C7442", 13), 0.5) .. each(17, function(i)
      local y = 1140 + i * 27
      return weeds(middle + chance(-0.75, 0.75) * half(y), y, 0.5 + 0.02 * i, i) ..
        ball(middle + chance(-0.7, 0.7) * half(y), y + 12, 9 + i * 0.5, 5 + i * 0.25, "#D6CDB8 #B4A98F #8C816A")
    end) .. each(10, function(i)
      local angle = 2 * pi * i / 10 + 0.2
      return weeds(middle + ring.rx * 0.84 * cos(angle), ring.y + ring.ry * 0.84 * sin(angle), 0.45, i + 30)
    end)
end

-- --- Restored: light slabs with pink diamonds between white kerbs

local slabs = { "#FFF6E0 #F6DFB6", "#FFF0D2 #F0D4A6", "#FFFAEA #FAE8C6" }
local lit = { 0.8, 0, 0.2, 1 }

local function slab(path, fill)
  return behind(path, "#B98A58", -1, 2.5, ' opacity="0.6"') .. flat(path, fill, "", lit)
end

-- Three slabs side by side, with a diamond in the middle one
local function row(y, below, chance)
  local top, foot = half(y) - 7, half(below) - 7
  local my, h, w = (y + below) / 2, (below - y) * 0.32, top * 0.2
  return each(3, function(i)
    local from, to = (2 * i - 5) / 3, (2 * i - 3) / 3
    local left, right = middle + from * top + 1.5, middle + to * top - 1.5
    return slab(trace("M# #H#L# #H#Z", left, y + 1.5, right, middle + to * foot - 1.5, below - 1.5,
      middle + from * foot + 1.5), slabs[math.floor(chance(1, 3.99))]) ..
      line(trace("M# #H#", left + 5, y + 4, right - 4), "#FFFFFF", 2, { opacity = 0.8 })
  end) .. flat(trace("M# #L# #L# #L# #Z", middle, my - h, middle + w, my, middle, my + h, middle - w, my),
    "#FFB39A #F08A86 #D9688A", "", lit)
end

local function straight(chance)
  local drawn, y = {}, begins
  while y < canvas.bottom + 10 do
    local below = y + half(y) * 0.56
    drawn[#drawn + 1] = row(y, below, chance)
    y = below
  end
  return table.concat(drawn)
end

-- `count` slabs between two angles of the ring; every fourth one of the outer circle is pink.
local function circle(from, to, count, isOuter)
  local function place(angle, far) return middle + ring.rx * far * cos(angle), ring.y + ring.ry * far * sin(angle) end
  return steps(count, function(i)
    local a, b = 2 * pi * (i + 0.04) / count, 2 * pi * (i + 0.96) / count
    local x1, y1 = place(a, from)
    local x2, y2 = place(b, from)
    local x3, y3 = place(b, to)
    return slab(trace("M# #L# #L# #L# #Z", x1, y1, x2, y2, x3, y3, place(a, to)),
      isOuter and i % 4 == 1 and "#FFC4AE #EE9C94" or slabs[i % 3 + 1])
  end)
end

local function border(chance)
  local drawn = {}
  for y = ring.y + ring.ry + 20, canvas.bottom, 31 do
    for side = -1, 1, 2 do
      local size, x = 0.5 + (y - begins) / 1500, middle + side * (half(y) + chance(8, 15))
      drawn[#drawn + 1] = tuft(x, y + 6, size * chance(0.9, 1.2), "#4FA850")
      if chance(0, 1) < 0.45 then drawn[#drawn + 1] = daisy(x + side * chance(4, 9), y, size, wildColor(#drawn)) end
    end
  end
  return table.concat(drawn)
end

local function new()
  local chance, bed = dice(5), "#E6C08E #D6A872"
  local whole = round(ring.rx, ring.ry)
  local outside = trace("M# 700H#V#H#Z", canvas.left, canvas.right, canvas.bottom + 40, canvas.left) ..
    round(ring.rx * ring.inside, ring.ry * ring.inside, 0)  -- opposite direction, which makes it a hole
  return cut(outside, blur(5, behind(outline(8), "#2F7A3C", -5, 6), 0.5) ..
    flat(outline(8), "#D9AE7C #C08E5C", "", fromAbove) .. flat(outline(5), "#FFFFFF #FFF3DA", "", fromAbove) ..
    flat(outline(-1), bed, "", fromAbove) .. straight(chance) .. flat(whole, bed, "", fromAbove) ..
    cut(whole, circle(0.73, 0.85, 30) .. circle(0.86, 0.985, 36, true))) .. border(chance)
end

return { old = old, new = new }
