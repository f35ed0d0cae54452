-- Boxes, closed and open. Emoji only exist for closed ones, so the open ones are drawn from them.
group{ "items", single = true, quality = 90 }

local function box(name, closed, open)
  mark{ name .. "_1", 96, 96, closed }
  mark{ name .. "_1_open", 96, 96, open }
  mark{ name .. "_1_open_icon", 96, 96, open }
end

-- --- The parcel. Its lid is a rhombus with a flap at each edge.

local left, back, right, front = { 12, 28.3 }, { 47.8, 5.3 }, { 84.2, 27.5 }, { 48.7, 50.8 }

-- A flap between two corners. Its outer edge is moved by dx and dy, and slightly shorter.
local function flap(a, b, dx, dy, narrower, fill, from, to)
  local nx, ny = (b[1] - a[1]) * narrower, (b[2] - a[2]) * narrower
  return shape(trace("M# #L# #L# #L# #Z", a[1], a[2], b[1], b[2], b[1] + dx - nx, b[2] + dy - ny, a[1] + dx + nx,
    a[2] + dy + ny), fill, { from = from, to = to, more =
    'stroke="#B98052" stroke-width="0.8" stroke-linejoin="round"' })
end

local function openParcel()
  local inside = shape("M12 28.3L47.8 5.3L84.2 27.5L48.7 50.8Z", "#5E3A22 #8A5A36", { from = 5, to = 50 }) ..
    shape("M12 28.3L47.8 5.3V22L20 38Z", "#A87046") .. shape("M84.2 27.5L47.8 5.3V22L76 38Z", "#93603A") ..
    glow(48, 30, 24, "#FFE98A", 1)
  return at(6.5, 14, flap(left, back, -9, -13, 0.08, "#D9A676 #C48E5E", -8, 28) ..
    flap(back, right, 9, -13, 0.08, "#E3B485 #CF9A69", -8, 28) .. emoji("1f4e6", 48, 48, 96) .. inside ..
    flap(left, front, -10, 11, 0.06, "#E6B98C #D6A271", 28, 62) ..
    flap(front, right, 10, 11, 0.06, "#EBC197 #DDAA78", 28, 62), 0.86) .. emoji("2728", 48, 16, 26)
end
box("parcel", emoji("1f4e6", 48, 48, 96), openParcel())

-- --- Gifts: cut in two below the lid, which hovers above. `hue` rotates all colours, in degrees. Each kind has its own
-- colours, since only equal gifts merge.

local function gift(name, hue)
  local closed = emoji("1f381", 48, 48, 96)
  local function colored(drawn)
    if not hue then return drawn end
    return '<filter id="hue"><feColorMatrix type="hueRotate" values="' .. hue .. '"/></filter><g filter="url(#hue)">' ..
      drawn .. "</g>"
  end
  local lid, body = cut("M0 0H96V45H0Z", closed), cut("M0 46H96V105H0Z", closed)
  box(name, colored(closed), glow(48, 42, 40, "#FFF3A6", 1) ..
    colored(at(9, 23, body .. '<g transform="translate(3 -12) rotate(-13 12 45)">' .. lid .. "</g>", 0.76)) ..
    oval(47, 58, 44, 7, "#FFF7C8", { blur = 2, opacity = 0.95 }))
end
gift("gift")
gift("gift_blue", 215)
gift("gift_pink", 300)
gift("gift_green", 120)

-- --- The suitcase
box("suitcase", emoji("1f9f3", 48, 48, 96), require "pictures/items/suitcase")
