-- Determines sizes and positions with the game's own layouts (../measuring.h): for checks, for previews, and for
-- objects whose size depends on a picture or on children. Adds to each object .rect = { x, y, w, h }, relative to the
-- parent's upper left corner, and .needs = { w, h }.
local errors = require "errors"
local layout = require "layout"
local write = require "write"

local measure = {}

local smallest = 18  -- smallest legible font size on a phone
local fitsTo = 0.6   -- a text with `fit` may shrink to this fraction of its size

-- Whether a clip cuts off the content, which can then be scrolled.
local function cutsItsContent(object)
  for _, component in ipairs(object.components) do
    if component.type.name == "Game.Clip" then return true end
  end
end

-- Returns the specified size along an axis, or that of the picture. Returns nil if the content determines it.
local function ownSize(object, side)
  local set = object.set
  if set[side] then return set[side] end
  if object.words or object.arrange then return nil end
  if layout.isPlacedByParent(object) and set[side == "w" and "wide" or "tall"] then return 0 end
  local picture = object.image and layout.picture(object.image.sprite)
  return picture and picture[side] or cutsItsContent(object) and 0 or nil
end

-- Converts an alignment to its C++ value: from the upper left, row by row.
local function alignment(align)
  local side = align:find "left" and 0 or align:find "right" and 2 or 1
  local level = align:find "top" and 0 or align:find "bottom" and 2 or 1
  return level * 3 + side
end

local function share(part) return part == true and 1 or part or 0 end

local function componentsOf(object)
  local set, words, look = object.set, object.words, object.arrange
  local has = {
    { is = "Content.OwnSize", width = ownSize(object, "w"), height = ownSize(object, "h") },
    { is = "Game.LayoutItem", wide = share(set.wide), tall = share(set.tall),
      free = (set.hidden or set.free) and true or false },
  }
  if words then has[#has + 1] = { is = "Game.Text", text = words.shown, size = words.size, wrap = words.wrap } end
  if look then
    local l, t, r, b = layout.sides(look.pad)
    local isGrid = look.kind == "grid"
    local function pair(value) return isGrid and { x = value[1], y = value[2] } or value end
    has[#has + 1] = {
      is = "Game." .. look.kind:gsub("^%l", string.upper), align = alignment(look.align), reverse = look.reverse,
      pad = { left = l, top = t, right = r, bottom = b }, gap = pair(look.gap),
      cell = isGrid and pair(look.cell) or nil,
      columns = look.columns,
    }
  end
  return has
end

-- Returns the object's line for the measuring tree. The edge to which it is anchored doesn't depend on its size.
local function lineOf(object)
  local set = object.set
  local left, right = layout.edges(set, true)
  local top, bottom = layout.edges(set, false)
  local px = left and not right and 0 or right and not left and 1 or 0.5
  local py = bottom and not top and 0 or top and not bottom and 1 or 0.5
  local x0, x1, x, w = write.axis(left, right, set.x, 0, px)
  local y0, y1, y, h = write.axis(bottom, top, set.y, 0, py)
  return write.json{ path = object.path == "" and "all" or "all/" .. object.path, anchors = { x0, y0, x1, y1 },
    pos = { x, y }, size = { w, h }, pivot = { px, py }, has = componentsOf(object) }
end

function measure.place(root, w, h)
  local objects, lines = {}, {}
  local function add(object)
    objects[#objects + 1], lines[#lines + 1] = object, lineOf(object)
    for _, child in ipairs(object.children) do add(child) end
  end
  add(root)
  for i, place in ipairs(host.measure(table.concat(lines, "\n"), w or 0, h or 0)) do
    objects[i].rect, objects[i].needs = place, { w = place.needsW, h = place.needsH }
  end
end

-- Whether a word is too long for a line.
local function breaksWords(words, rect)
  local lines = host.lines(words.shown, words.size * (words.fit and fitsTo or 1), rect.w, rect.h, true, false)
  for i = 1, #lines - 1 do
    if lines[i]:find "%w$" and lines[i + 1]:find "^%w" then return true end
  end
end

local function checkText(object)
  local words, rect, needs = object.words, object.rect, object.needs
  if words.size < smallest then
    errors.add(object, "%s: font size %g is too small to read, the minimum is %d", object.name, words.size, smallest)
  end
  local least, start = words.fit and fitsTo or 1, words.shown:sub(1, 40)
  if needs.w * least > rect.w + 1 and not words.wrap then
    errors.add(object, '%s: "%s" needs a width of %.0f but has %.0f', object.name, start, needs.w * least, rect.w)
  elseif needs.w * least > rect.w + 1 and breaksWords(words, rect) then
    errors.add(object, '%s: "%s" has a word that is wider than the available %.0f', object.name, start, rect.w)
  elseif words.wrap and needs.h * least * least > rect.h + 1 then
    errors.add(object, '%s: "%s" needs a height of %.0f but has %.0f', object.name, start, needs.h, rect.h)
  end
end

local function checkContent(object)
  for side, word in pairs{ w = "width", h = "height" } do
    if object.needs[side] > object.rect[side] + 1 then
      errors.add(object, "%s: its content needs a %s of %.0f but has %.0f", object.name, word, object.needs[side],
        object.rect[side])
    end
  end
end

function measure.check(object)
  local picture = object.image and layout.picture(object.image.sprite)
  if picture and not object.image.tile and not layout.followsContent(object, true) then
    local rect = object.rect
    if rect.w + 0.5 < picture.left + picture.right or rect.h + 0.5 < picture.top + picture.bottom then
      errors.add(object, "%s: %.0f x %.0f is smaller than the corners of the picture %s", object.name, rect.w, rect.h,
        object.image.sprite)
    end
  end
  if object.words then checkText(object) end
  if object.arrange then checkContent(object) end
  for _, child in ipairs(object.children) do measure.check(child) end
end

return measure
