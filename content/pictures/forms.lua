-- Drawing functions for large pictures: rounded shapes in soft light from the upper right. Based on draw.lua; plants
-- are in forms_plants.lua. A fill is a list of colours from the lit side to the dark one.

local concat, format = table.concat, string.format

-- Names for gradients and clip paths. They restart with each picture, so that a change to one doesn't affect the
-- others.
local used = 0
function begin() used = 0 end
function unused()
  used = used + 1
  return "s" .. used
end

-- Returns a random number generator with a fixed seed: a function that returns a number between two others.
function dice(seed)
  seed = seed * 7919 + 13
  for _ = 1, 3 do seed = (seed * 16807) % 2147483647 end
  return function(from, to)
    seed = (seed * 16807) % 2147483647
    return from + (to - from) * seed / 2147483647
  end
end

-- Joins the drawings for each number up to `what`, or for each value of a list.
function each(what, draw)
  local drawn = {}
  if type(what) == "number" then
    for i = 1, what do drawn[i] = draw(i) or "" end
  else
    for i, value in ipairs(what) do drawn[i] = draw(value, i) or "" end
  end
  return concat(drawn)
end

-- Joins `count` drawings, for each number from 0.
function steps(count, draw)
  return each(count, function(i) return draw(i - 1) end)
end

-- Joins the drawings for each step between two numbers.
function every(step, from, to, draw)
  local drawn = {}
  for x = from, to, step do drawn[#drawn + 1] = draw(x) or "" end
  return concat(drawn)
end

-- --- Paths

function points(...)
  local text = {}
  for i, value in ipairs{ ... } do text[i] = number(value) end
  return concat(text, " ")
end

-- Replaces each "#" in a path by a number: trace("M# #H#", x, y, right)
function trace(form, ...)
  local values, i = { ... }, 0
  return (form:gsub("#", function()
    i = i + 1
    return number(values[i])
  end))
end

-- A smooth path through points { x, y }.
function smooth(list, closed)
  local count = #list
  local function p(i)
    if closed then return list[(i - 1) % count + 1] end
    return list[math.max(1, math.min(count, i))]
  end
  local path = "M" .. points(list[1][1], list[1][2])
  for i = 1, closed and count or count - 1 do
    local a, b, c, d = p(i - 1), p(i), p(i + 1), p(i + 2)
    path = path .. "C" .. points(b[1] + (c[1] - a[1]) / 6, b[2] + (c[2] - a[2]) / 6, c[1] - (d[1] - b[1]) / 6,
      c[2] - (d[2] - b[2]) / 6, c[1], c[2])
  end
  return path .. (closed and "Z" or "")
end

-- The path of a circle
function circle(x, y, r)
  return trace("M# #a# # 0 1 1 # 0a# # 0 1 1 # 0Z", x - r, y, r, r, 2 * r, r, r, -2 * r)
end

-- An irregular round path, for ponds, beds and stones.
function pebble(x, y, rx, ry, uneven, seed, corners)
  local chance, list = dice(seed or 1), {}
  corners = corners or 9
  for i = 1, corners do
    local angle, far = 2 * math.pi * i / corners, 1 + chance(-uneven, uneven)
    list[i] = { x + rx * far * math.cos(angle), y + ry * far * math.sin(angle) }
  end
  return smooth(list, true)
end

-- --- Transforming, fading, blurring and clipping the drawing `inside`

-- `scale` may be two numbers; `turn` is in degrees.
function at(x, y, inside, scale, turn)
  local more = turn and format(" rotate(%s)", number(turn)) or ""
  if type(scale) == "table" then
    more = more .. format(" scale(%s %s)", number(scale[1]), number(scale[2]))
  elseif scale then
    more = more .. format(" scale(%.3f)", scale)
  end
  return format('<g transform="translate(%s %s)%s">%s</g>', number(x), number(y), more, inside)
end

function faded(opacity, inside) return format('<g opacity="%s">%s</g>', number(opacity), inside) end

function blur(amount, inside, opacity)
  local id = "q" .. number(amount):gsub("%W", "_")
  return format('<filter id="%s" x="-50%%" y="-50%%" width="200%%" height="200%%">' ..
    '<feGaussianBlur stdDeviation="%s"/></filter><g filter="url(#%s)" opacity="%s">%s</g>', id, number(amount), id,
    number(opacity or 1), inside)
end

function cut(path, inside)
  local id = unused()
  return format('<clipPath id="%s"><path d="%s"/></clipPath><g clip-path="url(#%s)">%s</g>', id, path, id, inside)
end

local everywhere = 'x="-400" y="-200" width="1600" height="2000"'

-- Applies a mask: white shapes show the drawing, black ones hide it.
local function masked(shapes, inside)
  local id = unused()
  return format('<mask id="%s" maskUnits="userSpaceOnUse" %s>%s</mask><g mask="url(#%s)">%s</g>', id, everywhere,
    shapes, id, inside)
end

-- Clips to a path with a soft edge. For drawings on the canvas of a garden.
function within(path, soft, inside)
  return masked(blur(soft, '<path d="' .. path .. '" fill="#FFFFFF"/>'), inside)
end

-- Hides everything inside a path.
function without(path, soft, inside)
  return masked("<rect " .. everywhere .. ' fill="#FFFFFF"/>' ..
    blur(soft, '<path d="' .. path .. '" fill="#000000"/>'), inside)
end

-- Shows only what is below a height, fading in over `soft`.
function below(y, soft, inside)
  local id = unused()
  return masked(format('<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="%d" y2="%d">' ..
    '<stop offset="0" stop-color="#000000"/><stop offset="1" stop-color="#FFFFFF"/></linearGradient>' ..
    '<rect %s fill="url(#%s)"/>', id, y, y + soft, everywhere, id), inside)
end

-- --- Shapes

-- Returns the colour stops of a gradient, and their number.
function stops(fill)
  local list, text = colorsOf(fill), {}
  for i, color in ipairs(list) do
    text[i] = format('<stop offset="%.3f" stop-color="%s"/>', #list == 1 and 0 or (i - 1) / (#list - 1), color)
  end
  return concat(text), #list
end

-- Returns the value for a `fill` attribute, and the gradient that must precede it. The gradient covers the bounding box
-- of the shape; `way` is { x1, y1, x2, y2 } in fractions of it.
function ramp(fill, way)
  local text, count = stops(fill)
  if count == 1 then return fill, "" end
  local id = unused()
  way = way or { 0.8, 0, 0.25, 1 }
  return "url(#" .. id .. ")", format('<linearGradient id="%s" x1="%s" y1="%s" x2="%s" y2="%s">%s</linearGradient>',
    id, number(way[1]), number(way[2]), number(way[3]), number(way[4]), text)
end
fromAbove = { 0, 0, 0, 1 }  -- the direction for ground and water

-- A flat shape with a gradient.
function flat(path, fill, more, way)
  local color, gradient = ramp(fill, way)
  return format('%s<path d="%s" fill="%s" %s/>', gradient, path, color, more or "")
end

-- A shape in one colour, moved: for parts below or behind a picture.
function behind(path, color, x, y, more)
  return format('<path d="%s" fill="%s"%s transform="translate(%s %s)"/>', path, color, more or "", number(x),
    number(y))
end

-- A soft line without a blur filter. A blur ends at the edge of a picture, so ground that continues in several pictures
-- needs this function.
function softLine(path, color, width, strength)
  local count = math.max(12, math.floor(width / 3))
  local one = 1 - (1 - math.min(strength, 0.97)) ^ (1 / count)
  return each(count, function(i)
    return format('<path d="%s" fill="none" stroke="%s" stroke-width="%s" opacity="%.3f"/>', path, color,
      number(width * i / count), one)
  end)
end

-- A shape that looks rounded: darker along its lower left edge, lighter along its upper right one.
--   depth          how far the shading extends inwards
--   shade, light   its colours
--   dark, bright   their opacity
function solid(path, fill, o)
  o = o or {}
  local depth = o.depth or 9
  local function edge(color, width, x, y)
    return format('<path d="%s" fill="none" stroke="%s" stroke-width="%s" transform="translate(%s %s)"/>', path, color,
      number(depth * width), number(depth * x), number(depth * y))
  end
  return flat(path, fill, o.more, o.way) .. cut(path,
    blur(depth * 0.55, edge(o.shade or "#5A3414", 1.6, 0.5, -0.6), o.dark or 0.38) ..
    blur(depth * 0.28, edge(o.light or "#FFFFFF", 0.8, -0.55, 0.4), o.bright or 0.6) .. (o.inside or ""))
end

-- A picture with its hue rotated by `hue` degrees and its saturation multiplied by `strength`.
function recolored(picture, hue, strength)
  local id = unused()
  return '<filter id="' .. id .. '"><feColorMatrix type="hueRotate" values="' .. hue .. '"/><feColorMatrix ' ..
    'type="saturate" values="' .. (strength or 1) .. '"/></filter><g filter="url(#' .. id .. ')">' .. picture .. "</g>"
end

-- Only the shading of a rounded shape, to be drawn over something flat.
function rounding(path, o)
  o.more = 'opacity="0"'
  return solid(path, "#FFFFFF", o)
end

-- A ball or an egg, lit from the upper right.
function ball(x, y, rx, ry, fill, opacity)
  local id = unused()
  return format('<radialGradient id="%s" cx="0.5" cy="0.5" r="0.72" fx="0.7" fy="0.2">%s</radialGradient>' ..
    '<ellipse cx="%s" cy="%s" rx="%s" ry="%s" fill="url(#%s)" opacity="%s"/>', id, (stops(fill)), number(x),
    number(y), number(rx), number(ry), id, number(opacity or 1))
end

-- A soft spot: opaque in the centre, transparent at the edge. `hard` is the opaque fraction.
function spot(x, y, rx, ry, color, opacity, hard)
  local id = unused()
  hard = hard or 0
  return format('<radialGradient id="%s"><stop offset="%s" stop-color="%s"/><stop offset="%s" stop-color="%s" ' ..
    'stop-opacity="0.5"/><stop offset="1" stop-color="%s" stop-opacity="0"/></radialGradient>' ..
    '<ellipse cx="%s" cy="%s" rx="%s" ry="%s" fill="url(#%s)" opacity="%s"/>', id, number(hard), color,
    number(hard + (1 - hard) * 0.5), color, color, number(x), number(y), number(rx), number(ry), id,
    number(opacity or 1))
end

-- The shadow of an object on the lawn.
function shadow(x, y, rx, ry, opacity, hard) return spot(x, y, rx, ry, "#1F5A35", opacity, hard) end
