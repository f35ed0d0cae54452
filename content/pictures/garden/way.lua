-- Winding paths through a garden, and flat stones to pave them.
local cos, sin, pi = math.cos, math.sin, math.pi

local Way = {}
Way.__index = Way

local way = {}

-- Creates a path from points { x, y, half the width }, from back to front.
function way.through(list) return setmetatable(list, Way) end

-- Eases the way from one point to the next, so that the path bends instead of having corners.
local function eased(t) return t * t * (3 - 2 * t) * 0.35 + t * 0.65 end

-- Returns centre and half the width at a fraction of the length, from 0 to 1.
function Way:along(t)
  local place = 1 + t * (#self - 1)
  local i = math.min(math.floor(place), #self - 1)
  local a, b, u = self[i], self[i + 1], eased(place - i)
  return a[1] + (b[1] - a[1]) * u, a[2] + (b[2] - a[2]) * u, a[3] + (b[3] - a[3]) * u
end

-- Returns centre and half the width at a given y.
function Way:at(y)
  for i = 1, #self - 1 do
    local a, b = self[i], self[i + 1]
    if (y - a[2]) * (y - b[2]) <= 0 then
      local t = eased((y - a[2]) / (b[2] - a[2]))
      return a[1] + (b[1] - a[1]) * t, a[3] + (b[3] - a[3]) * t
    end
  end
  local first, last = self[1], self[#self]
  local nearer = math.abs(y - first[2]) < math.abs(y - last[2]) and first or last
  return nearer[1], nearer[3]
end

-- The outline, extended by `wider` on both sides
function Way:track(wider)
  local list = {}
  for i = 1, #self do list[#list + 1] = { self[i][1] - self[i][3] - wider, self[i][2] } end
  for i = #self, 1, -1 do list[#list + 1] = { self[i][1] + self[i][3] + wider, self[i][2] } end
  return smooth(list, true)
end

-- --- Old and restored

-- A worn path in dry colours
function Way:worn(outside, inside)
  return faded(0.8, flat(self:track(-9), outside or "#B9A86A #A8905C #93804C", "", fromAbove)) ..
    faded(0.6, flat(self:track(-22), inside or "#A98C5C #977A4C", "", fromAbove))
end

-- Weeds and stones on the path
function Way:weeds()
  local chance = dice(5)
  return each(15, function(i)
    local x, y, half = self:along(i / 16)
    local plant = weeds(x + chance(-half, half) * 0.6, y, 0.5 + 0.3 * i / 15, i)
    local sx, sy = x + chance(-half, half) * 0.5, y + chance(10, 40)
    return plant .. oval(sx - 2, sy + 4, half * 0.5, half * 0.24, "#5E4A2C", { opacity = 0.4 }) ..
      ball(sx, sy, half * 0.25, half * 0.13, "#CFC6B2 #AFA48C #8C816A")
  end)
end

-- The ground below the stones of a restored path, with its shadow on the lawn
function Way:bed(edge, inside, shade)
  return blur(5, behind(self:track(9), shade or "#2F7A3C", -4, 5), 0.45) ..
    flat(self:track(7), edge, "", fromAbove) .. flat(self:track(2), inside, "", fromAbove)
end

-- Grass on both sides, and daisies beside every third tuft
function Way:border(chance, green, colors)
  return each(46, function(i)
    local x, y, half = self:along(i / 47)
    local side, size = i % 2 == 0 and 1 or -1, half / 130
    return tuft(x + side * (half + chance(2, 10)), y + 6, chance(0.7, 1.1) * (0.7 + size), green or "#4FA850") ..
      (i % 3 == 0 and daisy(x + side * (half + chance(12, 20)), y, 0.6 + size,
        colors and colors[i // 3 % #colors + 1] or wildColor(i // 3)) or "")
  end)
end

-- --- Paving

-- A flat stone, nearly rectangular with rounded corners, lit from the upper right
function way.stone(x, y, rx, ry, fill, chance, joint)
  local corners = {}
  for k = 1, 8 do
    local angle, far = pi * (k - 0.5) / 4, chance(0.94, 1.05)
    local dx, dy = cos(angle), sin(angle)
    corners[k] = { x + rx * far * (dx > 0 and 1 or -1) * math.abs(dx) ^ 0.55,
      y + ry * far * (dy > 0 and 1 or -1) * math.abs(dy) ^ 0.55 }
  end
  local form = smooth(corners, true)
  return at(-1.5, 1 + ry * 0.16, flat(form, joint, 'opacity="0.8"')) .. flat(form, fill, "", { 0.8, 0, 0.2, 1 }) ..
    line(trace("M# #Q# # # #", x - rx * 0.5, y - ry * 0.72, x + rx * 0.4, y - ry * 0.9, x + rx * 0.78, y - ry * 0.1),
      "#FFFFFF", 1 + ry * 0.06, { opacity = 0.6 })
end

-- A round terrace with two rings of stones
function way.terrace(x, y)
  return oval(x, y + 6, 300, 96, "#B48A54") .. oval(x, y, 300, 96, "#FFF6E4 #EFD9B2") .. each(2, function(ring)
    local count = 9 + ring * 6
    return steps(count, function(i)
      local angle = 2 * pi * i / count
      return ball(x + 62 * ring * cos(angle), y + 19 * ring * sin(angle), 15, 7.5,
        i % 2 == 0 and "#FFFFFF #F3E3C8 #D6BE98" or "#F8EBD3 #E6D0AC #C6A97E")
    end)
  end)
end

-- A row of stones over the full width, with staggered joints
local function row(x, y, half, high, count, chance, fills, joint)
  local joints = {}
  for i = 0, count do
    local moved = i > 0 and i < count and chance(-0.16, 0.16) or 0
    joints[i] = x - half - 4 + (2 * half + 8) * (i + moved) / count
  end
  return each(count, function(i)
    local from, to = joints[i - 1], joints[i]
    return way.stone((from + to) / 2, y + chance(-1.5, 1.5), (to - from) / 2 - 2, high - 1.5,
      fills[math.floor(chance(1, 5.99))], chance, joint)
  end)
end

-- Rows of three and four stones, alternating, from a given y. `share` is the height of a row relative to the width.
function Way:paved(from, share, chance, fills, joint)
  local rows, y = {}, from
  while y < 1640 do
    local x, half = self:at(y)
    rows[#rows + 1] = row(x, y, half, half * share, 3 + #rows % 2, chance, fills, joint)
    y = y + half * share * 2
  end
  return table.concat(rows)
end

return way
