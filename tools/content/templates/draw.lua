-- Draws a template with its sample data as an SVG, as a preview without running the game. It refers to the pictures as
-- PNG files beside it, "kit/card.png", drawn at twice their size with their shadows.
local build = require "build"
local layout = require "layout"

local draw = {}

local signs = { ["&"] = "&amp;", ["<"] = "&lt;", [">"] = "&gt;" }
local function escaped(text) return (text:gsub("[&<>]", signs)) end

local out, clips

local function put(format, ...) out[#out + 1] = format:format(...) end

-- Draws a section of a picture, in the picture's units, stretched to a rectangle.
local function piece(href, whole, sx, sy, sw, sh, x, y, w, h)
  if sw <= 0 or sh <= 0 or w <= 0 or h <= 0 then return end
  put('<svg x="%.2f" y="%.2f" width="%.2f" height="%.2f" viewBox="%.2f %.2f %.2f %.2f" preserveAspectRatio="none">' ..
    '<image href="%s" width="%.2f" height="%.2f" preserveAspectRatio="none"/></svg>', x, y, w, h, sx, sy, sw, sh, href,
    whole.w, whole.h)
end

local function untinted(image, w, h)
  local known = layout.picture(image.sprite)
  if not known then return end
  local href = image.sprite:gsub(":", "/") .. ".png"
  local l, t, r, b = table.unpack(known.shadow or { 0, 0, 0, 0 })
  local whole = { w = known.w + l + r, h = known.h + t + b }
  if image.tile then
    for y = 0, h - 1, known.h do
      for x = 0, w - 1, known.w do
        local cw, ch = math.min(known.w, w - x), math.min(known.h, h - y)
        piece(href, whole, 0, 0, cw, ch, x, y, cw, ch)
      end
    end
    return
  end
  if image.keepsShape then
    local scale = math.min(w / known.w, h / known.h)
    local x, y = (w - known.w * scale) / 2, (h - known.h * scale) / 2
    put('<image href="%s" x="%.2f" y="%.2f" width="%.2f" height="%.2f"/>', href, x - l * scale, y - t * scale,
      whole.w * scale, whole.h * scale)
    return
  end
  -- Corners that don't fit are scaled down.
  local fitX = math.min(1, w / math.max(1, known.left + known.right))
  local fitY = math.min(1, h / math.max(1, known.top + known.bottom))
  local from = { { 0, l + known.left, whole.w - r - known.right, whole.w },
    { 0, t + known.top, whole.h - b - known.bottom, whole.h } }
  local to = { { -l, known.left * fitX, w - known.right * fitX, w + r },
    { -t, known.top * fitY, h - known.bottom * fitY, h + b } }
  for j = 1, 3 do
    for i = 1, 3 do
      piece(href, whole, from[1][i], from[2][j], from[1][i + 1] - from[1][i], from[2][j + 1] - from[2][j],
        to[1][i], to[2][j], to[1][i + 1] - to[1][i], to[2][j + 1] - to[2][j])
    end
  end
end

-- Tinting replaces the colour of white pictures.
local function picture(image, w, h)
  if not image.tint then return untinted(image, w, h) end
  local id = "t" .. image.tint:sub(2)
  put('<filter id="%s"><feFlood flood-color="%s"/><feComposite in2="SourceAlpha" operator="in"/></filter>', id,
    image.tint)
  put('<g filter="url(#%s)">', id)
  untinted(image, w, h)
  put("</g>")
end

local function letters(words, w, h)
  local lines, scale, pictures = host.lines(words.shown, words.size, w, h, words.wrap, words.fit)
  local size = words.size * scale
  local high = size * 1.21  -- line height of Fredoka
  local top = words.valign == "top" and 0 or words.valign == "bottom" and h - #lines * high or (h - #lines * high) / 2
  local x = words.align == "left" and 0 or words.align == "right" and w or w / 2
  local anchor = words.align == "left" and "start" or words.align == "right" and "end" or "middle"
  for i, line in ipairs(lines) do
    local y = top + (i - 1) * high + size * 0.955
    local common = ('x="%.2f" text-anchor="%s" font-family="Fredoka" font-weight="600" font-size="%.2f"'):format(x,
      anchor, size)
    if words.outline then
      for _, lower in ipairs{ 0.06, 0 } do
        put('<text %s y="%.2f" fill="%s" stroke="%s" stroke-width="%.2f" stroke-linejoin="round">%s</text>', common,
          y + lower * size,
          words.outline, words.outline, size * 0.19, escaped(line))
      end
    end
    put('<text %s y="%.2f" fill="%s">%s</text>', common, y, words.color, escaped(line))
  end
  local names = words.shown:gmatch('<sprite name="([^"]+)">')
  for _, one in ipairs(pictures) do
    local name, base = names(), top + (math.tointeger(one.line) - 1) * high + size * 0.955
    put('<image href="%s.png" x="%.2f" y="%.2f" width="%.2f" height="%.2f"/>', name:find(":") and name:gsub(":", "/") or
      "icons/" .. name, one.x, base - one.w * 0.84, one.w, one.w)
  end
end

local function isCut(object)
  for _, component in ipairs(object.components) do
    if component.type.name:match("[^.]+$") == "Clip" then return true end
  end
end

-- Rounds to whole units, to avoid visible seams between the parts of a picture.
local function rounded(rect)
  local whole = {}
  for key, value in pairs(rect) do whole[key] = math.floor(value + 0.5) end
  return whole
end

local function object(one)
  if one.set.hidden then return end
  local rect, set = rounded(one.rect), one.set
  local px, py = 0.5, 0.5
  if set.pivot then px, py = set.pivot[1], 1 - set.pivot[2] end
  local scale = set.scale or 1
  local sx, sy = type(scale) == "table" and scale[1] or scale, type(scale) == "table" and scale[2] or scale
  local cx, cy = rect.w * px, rect.h * py
  put('<g transform="translate(%.2f %.2f) rotate(%g) scale(%g %g) translate(%.2f %.2f)">', rect.x + cx,
    rect.y + cy, -(set.turn or 0), sx, sy, -cx, -cy)
  if one.image and one.image.sprite then picture(one.image, rect.w, rect.h) end
  if one.words then letters(one.words, rect.w, rect.h) end
  if isCut(one) then
    clips = clips + 1
    put('<clipPath id="c%d"><rect width="%.2f" height="%.2f"/></clipPath><g clip-path="url(#c%d)">', clips, rect.w,
      rect.h, clips)
  end
  for _, child in ipairs(one.children) do object(child) end
  if isCut(one) then put("</g>") end
  put("</g>")
end

-- Returns the topmost edge: children may extend beyond the upper edge.
local function highest(one, y)
  local top = y
  for _, child in ipairs(one.children) do
    if not child.set.hidden then top = math.min(top, highest(child, y + child.rect.y)) end
  end
  return top
end

local function svg(tree)
  local root = tree.root
  out, clips = {}, 0
  local margin = build.fillsScreen(tree) and 0 or 60
  local top = margin > 0 and highest(root, 0) - margin or 0
  local size = rounded(root.rect)
  local w, h = size.w + 2 * margin, size.h + margin - math.floor(top)
  put('<svg xmlns="http://www.w3.org/2000/svg" width="%g" height="%g" viewBox="%g %g %g %g">', w, h, -margin, top, w, h)
  if margin > 0 then put('<rect x="-60" y="%g" width="100%%" height="100%%" fill="#5E4630"/>', top) end
  object(root)
  put("</svg>")
  return table.concat(out, "\n")
end

function draw.all()
  local drawn = {}
  for name, tree in pairs(build.samples) do drawn[name] = svg(tree) end
  return drawn
end

return draw
