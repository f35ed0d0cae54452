-- A die in the game's perspective: a cube with rounded edges, seen from above, lit from the upper right. y points down
-- and z up.
local sin, cos, sqrt = math.sin, math.cos, math.sqrt

local die = {}

local light = { 0.42, -0.62, 0.66 }
local ivory = "#8A76A6 #B4A2C2 #D8CAD4 #F5EADF #FFFAEC #FFFFFF"  -- from shade to light
local round = 0.36                                               -- the rounded fraction of half an edge

-- Faces 1 to 6: their normal, and the two directions along them. Opposite faces add up to 7.
local faces = {
  { { 0, 0, 1 }, { 1, 0, 0 }, { 0, 1, 0 } }, { { 0, -1, 0 }, { 1, 0, 0 }, { 0, 0, 1 } },
  { { -1, 0, 0 }, { 0, 1, 0 }, { 0, 0, 1 } }, { { 1, 0, 0 }, { 0, 1, 0 }, { 0, 0, 1 } },
  { { 0, 1, 0 }, { 1, 0, 0 }, { 0, 0, 1 } }, { { 0, 0, -1 }, { 1, 0, 0 }, { 0, 1, 0 } },
}

-- The positions of the pips on each face
local a = 0.44
local pips = {
  { { 0, 0 } }, { { -a, -a }, { a, a } }, { { -a, -a }, { 0, 0 }, { a, a } },
  { { -a, -a }, { a, -a }, { -a, a }, { a, a } }, { { -a, -a }, { a, -a }, { 0, 0 }, { -a, a }, { a, a } },
  { { -a, -a }, { a, -a }, { -a, 0 }, { a, 0 }, { -a, a }, { a, a } },
}

-- --- Rotations, as rows of a matrix

-- Around x, then y, then z, in degrees
function die.turned(x, y, z)
  local a, b, c = math.rad(x), math.rad(y), math.rad(z)
  local sa, ca, sb, cb, sc, cc = sin(a), cos(a), sin(b), cos(b), sin(c), cos(c)
  return { { cc * cb, cc * sb * sa - sc * ca, cc * sb * ca + sc * sa },
    { sc * cb, sc * sb * sa + cc * ca, sc * sb * ca - cc * sa }, { -sb, cb * sa, cb * ca } }
end

local function apply(turn, p)
  local function along(row) return row[1] * p[1] + row[2] * p[2] + row[3] * p[3] end
  return { along(turn[1]), along(turn[2]), along(turn[3]) }
end

-- --- The body: a grid of small flat pieces on each face, denser where it is curved

local marks = {}
for i = 0, 7 do marks[#marks + 1] = -1 + round * i / 7 end
for i = 1, 5 do marks[#marks + 1] = (1 - round) * (i / 3 - 1) end
for i = 0, 7 do marks[#marks + 1] = 1 - round + round * i / 7 end

local function bent(value) return math.max(round - 1, math.min(1 - round, value)) end

-- Returns a point of the surface and its normal, rotated. u and v are from -1 to 1 on the face.
local function surface(face, u, v, turn)
  local inner, out, long = {}, {}, 0
  for i = 1, 3 do
    local place = face[1][i] + face[2][i] * u + face[3][i] * v
    inner[i] = bent(place)
    out[i] = place - inner[i]
    long = long + out[i] * out[i]
  end
  long = sqrt(long)
  for i = 1, 3 do
    out[i] = out[i] / long
    inner[i] = inner[i] + out[i] * round
  end
  return apply(turn, inner), apply(turn, out)
end

-- Slightly darker towards the lower left, so that flat faces look curved
local function colorAt(place, looks)
  local shine = looks[1] * light[1] + looks[2] * light[2] + looks[3] * light[3]
  return tone(ivory, 0.28 + 0.68 * shine + 0.055 * (place[1] - place[2]))
end

local function piece(face, i, j, turn, half)
  local middle, looks = surface(face, (marks[i] + marks[i + 1]) / 2, (marks[j] + marks[j + 1]) / 2, turn)
  if looks[3] < -0.02 then return "" end
  local corners = {}
  for k, corner in ipairs{ { i, j }, { i + 1, j }, { i + 1, j + 1 }, { i, j + 1 } } do
    local place = surface(face, marks[corner[1]], marks[corner[2]], turn)
    corners[k] = points(place[1] * half, place[2] * half)
  end
  local color = colorAt(middle, looks)
  return string.format('<path d="M%sL%sL%sL%sZ" fill="%s" stroke="%s" stroke-width="0.7"/>', corners[1], corners[2],
    corners[3], corners[4], color, color)
end

-- --- Pips: hollows that are light below and dark above, with a soft shine at the lower left. The single pip of the one
-- is larger and coral.

local function hollows(value, turn, half)
  local face = faces[value]
  local looks, u, v = apply(turn, face[1]), apply(turn, face[2]), apply(turn, face[3])
  if looks[3] < 0.04 then return "" end
  local lit = math.max(0, looks[1] * light[1] + looks[2] * light[2] + looks[3] * light[3])
  local r, dark, bright = 0.165 * half, "#3A2A5E", "#7A67A8"
  if value == 1 then r, dark, bright = 0.25 * half, "#C2371A", "#FF8A5E" end
  return each(pips[value], function(pip)
    local x = (looks[1] + u[1] * pip[1] + v[1] * pip[2]) * half
    local y = (looks[2] + u[2] * pip[1] + v[2] * pip[2]) * half
    local function put(size, dx, dy, color, opacity)
      return string.format('<circle r="%s" transform="matrix(%.4f %.4f %.4f %.4f %.2f %.2f)" fill="%s" opacity="%s"/>',
        number(r * size), u[1], u[2], v[1], v[2], x + dx * r, y + dy * r, color, number(opacity))
    end
    return put(1.12, -0.08, 0.12, "#FFFFFF", 0.15 + 0.75 * lit) .. put(1, 0, 0, dark, 1) ..
      put(0.74, -0.14, 0.16, bright, 0.75) .. put(0.62, -0.02, 0.02, dark, 0.6)
  end)
end

-- Draws the die around its centre; `size` is the length of an edge, `turn` a matrix.
function die.draw(size, turn)
  local half = size / 2
  return each(faces, function(face)
    return steps((#marks - 1) ^ 2, function(i)
      return piece(face, i // (#marks - 1) + 1, i % (#marks - 1) + 1, turn, half)
    end)
  end) .. each(6, function(value) return hollows(value, turn, half) end)
end

-- The shadow on the felt: the higher the die, the more distant and paler
function die.shadow(size, high)
  return blur(4 + high * 0.09, oval(-size * 0.13 - high * 0.5, size * 0.15 + high * 0.62, size * (1.12 + high * 0.002),
    size * (1.06 + high * 0.002), "#0E3A2C"), math.max(0.22, 0.55 - high * 0.003))
end

return die
