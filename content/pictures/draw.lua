-- Drawing functions. All return SVG.
-- Lengths are in canvas units; y points down from the upper left corner of the object's rectangle. Shadows extend
-- beyond it. A fill is one colour or several, from top to bottom: "#FFFBF0 #FFEFCF".

local concat, format = table.concat, string.format

-- The drawn frames by name, with their sizes, corners and shadows: see templates/frames.lua.
local list = load(framesSource, "frames.lua")()
frames = { margins = list.margins }
for _, frame in ipairs(list) do
  local corners = frame.corners
  if type(corners) == "number" then corners = { corners, corners, corners, corners } end
  frames[frame[1]] = { w = frame[2], h = frame[3], corners = corners, tile = frame.tile, shadow = frame.shadow }
end

function checkFrames()
  for _, frame in ipairs(list) do
    assert(frames[frame[1]].drawn, "no picture list draws '" .. frame[1] .. "'")
  end
end

-- Like pairs, but in a fixed order.
function sorted(values)
  local names = {}
  for name in pairs(values) do names[#names + 1] = name end
  table.sort(names)
  local i = 0
  return function()
    i = i + 1
    return names[i], values[names[i]]
  end
end

function number(value) return (format("%.2f", value):gsub("%.?0+$", "")) end

-- Mixes two colours.
function mix(a, b, t)
  local mixed = "#"
  for i = 2, 6, 2 do
    local from, to = tonumber(a:sub(i, i + 1), 16), tonumber(b:sub(i, i + 1), 16)
    mixed = mixed .. format("%02X", math.floor(from + (to - from) * t + 0.5))
  end
  return mixed
end

function colorsOf(fill)
  local list = {}
  for color in fill:gmatch "%S+" do list[#list + 1] = color end
  return list
end

-- Returns the colour at a position in a fill, from 0 to 1.
function tone(fill, t)
  local list = colorsOf(fill)
  local place = math.max(0, math.min(1, t)) * (#list - 1)
  local index = math.min(math.floor(place), #list - 2)
  return mix(list[index + 1], list[index + 2], place - index)
end

-- Returns the value for a `fill` or `stroke` attribute, and the definition that must precede it. A panel is drawn small
-- and stretched between its corners; `tall` is the height at which its colours are right.
local function paint(fill, y, height, tall, corner)
  local list = colorsOf(fill)
  if #list == 1 then return list[1], "" end
  local stops = {}
  for i = 0, #list - 1 do stops[#stops + 1] = i / (#list - 1) end
  local place = function(t) return t end
  if tall and tall > height then
    stops[#stops + 1] = corner / tall
    stops[#stops + 1] = 1 - corner / tall
    table.sort(stops)
    place = function(t)
      local at = t * tall
      if at <= corner then return at / height end
      if at >= tall - corner then return (at - tall + height) / height end
      return (corner + (at - corner) * (height - 2 * corner) / (tall - 2 * corner)) / height
    end
  end
  local text = {}
  for i, t in ipairs(stops) do
    text[i] = format('<stop offset="%s" stop-color="%s"/>', format("%.4f", place(t)), tone(fill, t))
  end
  local id = "f" .. (fill .. number(y) .. "h" .. number(height) .. "t" .. number(tall or 0)):gsub("%W", "_")
  return "url(#" .. id .. ")", format(
    '<linearGradient id="%s" gradientUnits="userSpaceOnUse" x1="0" x2="0" y1="%s" y2="%s">%s</linearGradient>',
    id, number(y), number(y + height), concat(text))
end

-- Returns further attributes in a fixed order: blur, opacity, and any other of SVG.
local function attributes(more)
  local text, filter = "", ""
  if more.blur then
    local id = "b" .. number(more.blur):gsub("%W", "_")
    filter = format('<filter id="%s" x="-60%%" y="-60%%" width="220%%" height="220%%">' ..
      '<feGaussianBlur stdDeviation="%s"/></filter>', id, number(more.blur))
    text = format(' filter="url(#%s)"', id)
  end
  if more.opacity then text = text .. format(' opacity="%s"', number(more.opacity)) end
  if more.more then text = text .. " " .. more.more end
  return text, filter
end

-- A rectangle with rounded corners.
function area(x, y, w, h, radius, fill, more)
  more = more or {}
  local color, gradient = paint(fill, y, h, more.tall, more.corner)
  local text, filter = attributes(more)
  return format('%s%s<rect x="%s" y="%s" width="%s" height="%s" rx="%s" fill="%s"%s/>', gradient, filter,
    number(x), number(y), number(w), number(h), number(radius), color, text)
end

-- The border of a rectangle, `width` wide and completely inside it.
function edge(x, y, w, h, radius, color, width, more)
  local text, filter = attributes(more or {})
  return format('%s<rect x="%s" y="%s" width="%s" height="%s" rx="%s" fill="none" stroke="%s" stroke-width="%s"%s/>',
    filter, number(x + width / 2), number(y + width / 2), number(w - width), number(h - width),
    number(math.max(radius - width / 2, 0)), color, number(width), text)
end

function disc(x, y, radius, fill, more)
  return area(x - radius, y - radius, 2 * radius, 2 * radius, radius, fill, more)
end

function oval(x, y, w, h, fill, more)
  local color, gradient = paint(fill, y - h / 2, h)
  local text, filter = attributes(more or {})
  return format('%s%s<ellipse cx="%s" cy="%s" rx="%s" ry="%s" fill="%s"%s/>', gradient, filter, number(x), number(y),
    number(w / 2), number(h / 2), color, text)
end

-- A shape given by an SVG path. `from` and `to` are the heights between which a gradient runs.
function shape(path, fill, more)
  more = more or {}
  local from = more.from or 0
  local color, gradient = paint(fill, from, (more.to or 100) - from)
  local text, filter = attributes(more)
  return format('%s%s<path d="%s" fill="%s"%s/>', gradient, filter, path, color, text)
end

-- A line with round caps and joins.
function line(path, color, width, more)
  local text, filter = attributes(more or {})
  return format('%s<path d="%s" fill="none" stroke="%s" stroke-width="%s" stroke-linecap="round" ' ..
    'stroke-linejoin="round"%s/>', filter, path, color, number(width), text)
end

-- An emoji by its code point, `size` wide and centred at x, y. `turn` is in degrees.
function emoji(code, x, y, size, more)
  if not hasEmoji(code) then error(format('there is no emoji "%s"', code), 2) end
  more = more or {}
  local text, filter = attributes(more)
  local turn = more.turn and format(' transform="rotate(%s %s %s)"', number(more.turn), number(x), number(y)) or ""
  return format('%s<image x="%s" y="%s" width="%s" height="%s" xlink:href="emoji:%s"%s%s/>', filter,
    number(x - size / 2), number(y - size / 2), number(size), number(size), code, turn, text)
end

-- White text with a dark outline, as used by the game on colours.
function letters(text, x, y, size, outline, fill)
  local common = format('font-family="Fredoka SemiBold" font-weight="600" font-size="%s" text-anchor="middle" x="%s"',
    number(size), number(x))
  local dark = format('fill="%s" stroke="%s" stroke-width="%s" stroke-linejoin="round"', outline, outline,
    number(size * 0.19))
  return format('<text %s y="%s" %s>%s</text><text %s y="%s" %s>%s</text><text %s y="%s" fill="%s">%s</text>',
    common, number(y + size * 0.06), dark, text, common, number(y), dark, text, common, number(y),
    fill or "#FFFFFF", text)
end

-- Soft light that fades outwards.
function glow(x, y, radius, color, strength)
  strength = strength or 1
  local id = "r" .. color:sub(2) .. "_" .. number(strength * 100)
  local stops = ""
  for away = 0, 1, 1 / 6 do
    stops = stops .. format('<stop offset="%.3f" stop-color="%s" stop-opacity="%.3f"/>', away, color,
      strength * (1 - away) ^ 2 * (1 + 2 * away))
  end
  return format('<radialGradient id="%s">%s</radialGradient><circle cx="%s" cy="%s" r="%s" fill="url(#%s)"/>', id,
    stops, number(x), number(y), number(radius), id)
end

local shadows = {
  panel = { down = 7, blur = 6 },
  small = { down = 3, blur = 2.5 },
}

-- Returns the entry of templates/frames.lua for a picture of the kit. Other pictures specify these values themselves.
local function known(p)
  local frame = frames[p[1]]
  if not frame or p.w or type(p[2]) == "number" and type(p[3]) == "number" then return end
  frame.drawn = true
  for key, value in pairs(frame) do
    p[key] = p[key] == nil and value or p[key]
  end
  p.margin = p.margin or frames.margins[p.shadow]
end

-- A picture that stretches between its corners: a name, the radius of its corners, and layers from bottom to top.
--   tall    the usual height of such a panel, at which its colours are spread evenly
--   halo    the colour of a glow around it
-- A layer is a rounded rectangle: its distance from the edge, `fill`, `edge` and `line` (colour and width of the
-- border), `radius`, `opacity`. `down` leaves the upper rim of the layer below visible, which makes the panel look
-- recessed; `high` is a fraction of the panel's height.
function panel(p)
  known(p)
  local radius, w, h = p[2], p.w, p.h
  local drawn = {}
  local shadow = shadows[p.shadow]
  if shadow then
    drawn[1] = area(0, shadow.down, w, h, radius, "#3B2412", { blur = shadow.blur, opacity = 0.38 })
  end
  if p.halo then drawn[#drawn + 1] = area(-3, -3, w + 6, h + 6, radius + 3, p.halo, { blur = 3 }) end
  for i = 3, #p do
    local layer = p[i]
    local inset, down = layer[1] or 0, layer.down or 0
    local high = layer.high and layer.high * h or h - 2 * inset - down
    local round = math.min(layer.radius or math.max(radius - inset, 0), high / 2)
    if layer.fill then
      drawn[#drawn + 1] = area(inset, inset + down, w - 2 * inset, high, round, layer.fill,
        { tall = p.tall and p.tall - 2 * inset, corner = p.corners and p.corners[2] - inset,
          opacity = layer.opacity })
    end
    if layer.edge then
      drawn[#drawn + 1] = edge(inset, inset + down, w - 2 * inset, high, round, layer.edge, layer.line,
        { opacity = layer.opacity })
    end
  end
  p.svg = concat(drawn)
  picture(p)
end

-- A picture that keeps its proportions: name, width and height (unless templates/frames.lua has them), and the drawing.
-- `under` is the shape that casts the shadow.
function mark(p)
  known(p)
  if p.w == nil then p.w, p.h = table.remove(p, 2), table.remove(p, 2) end
  p.svg = p[2]
  local shadow = shadows[p.shadow]
  if shadow and p.under then
    p.svg = format('<filter id="under" x="-60%%" y="-60%%" width="220%%" height="220%%"><feGaussianBlur ' ..
      'stdDeviation="%s"/></filter><g transform="translate(0 %s)" opacity="0.38" filter="url(#under)">%s</g>%s',
      number(shadow.blur), number(shadow.down), p.under, p.svg)
  end
  picture(p)
end

-- The cover of a closed cell: a flat parcel seen from above, inconspicuous, so that the open part attracts attention.
parcel = area(0, 5, 96, 89, 17, "#8F5C2C") .. area(0, 0, 96, 90, 17, "#E3B57D #CB935A")
parcelLines = edge(3, 3, 90, 84, 14, "#F3CF9C", 2.5, { opacity = 0.55 })
parcelTape = area(36, 0, 24, 90, 0, "#F3D9A6", { opacity = 0.55 })
parcelSeal = disc(48, 45, 19, "#F6DFB4") .. shape("M48 32.5C61 41 58.5 53 48 56.5C37.5 53 35 41 48 32.5Z", "#C48B4E") ..
  line("M48 40V56", "#F6DFB4", 2.6)
