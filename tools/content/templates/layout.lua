-- Sizes and places as the game will find them, for the checks, for pictures of the templates, and for what the flat
-- tree must know: how big an object is that takes its size from a picture.
-- An object gets .rect = { x, y, w, h }, counted from its parent's upper left corner.
local notes = require "notes"
local source = require "source"

local layout = {
  fitsTo = 0.6,        -- a text that may shrink keeps at least this part of its size
  smallest = 18,       -- letters below can't be read on a phone
  lineHeight = 1.21,   -- of Fredoka, in parts of the letters' size
}

function layout.picture(name)
  return name and host.pictures[source.fullName(name)]
end

local function sides(value)
  if type(value) == "table" then return value[1], value[2], value[3], value[4] end
  value = value == true and 0 or value or 0
  return value, value, value, value
end
layout.sides = sides

-- The two distances from the parent's edges along an axis, or nothing.
local function edges(set, horizontal)
  if set.fill then
    local l, t, r, b = sides(set.fill)
    if horizontal then return l, r end
    return t, b
  end
  if horizontal then return set.left, set.right end
  return set.top, set.bottom
end
layout.edges = edges

-- Whether an object takes its size along an axis from what is in it, so that it may change in the game.
function layout.followsContent(object, horizontal)
  local near, far = edges(object.set, horizontal)
  return not (near and far) and not object.set[horizontal and "w" or "h"] and (object.words or object.arrange) and true
end

function layout.isPlacedByParent(object) return object.place ~= nil and not object.set.free end

-- --- Texts

-- Marks like <link="terms"> take no room.
function layout.lines(words, width)
  local lines = {}
  for paragraph in (words.shown:gsub("<[%a/][^>]*>", "") .. "\n"):gmatch("(.-)\n") do
    if words.wrap and width then
      local line = ""
      for word in paragraph:gmatch("%S+") do
        local longer = line == "" and word or line .. " " .. word
        if line ~= "" and host.measure(longer, words.size) > width + 0.5 then
          lines[#lines + 1] = line
          line = word
        else
          line = longer
        end
      end
      lines[#lines + 1] = line
    else
      lines[#lines + 1] = paragraph
    end
  end
  return lines
end

local function textWidth(words, width)
  local widest = 0
  for _, line in ipairs(layout.lines(words, width)) do widest = math.max(widest, host.measure(line, words.size)) end
  return math.ceil(widest)
end
local function textHeight(words, width)
  return math.ceil(#layout.lines(words, width) * words.size * layout.lineHeight)
end

-- --- How big an object wants to be

local function flowing(object)
  local list = {}
  for _, child in ipairs(object.children) do
    if not child.set.hidden and not child.set.free then list[#list + 1] = child end
  end
  return list
end

local function isAlong(kind, horizontal) return (kind == "row") == horizontal end

local wanted

local function wantedByWords(object, horizontal)
  local words = object.words
  if not horizontal then return textHeight(words, object.rect and object.rect.w) end
  local takesWhatItGets = object.set.wide and (words.wrap or words.fit)
  return takesWhatItGets and 0 or textWidth(words)
end

local function wantedByChildren(object, horizontal)
  local arrange, children = object.arrange, flowing(object)
  local l, t, r, b = sides(arrange.pad)
  local padding = horizontal and l + r or t + b
  if arrange.kind == "grid" then
    local count = horizontal and math.min(arrange.columns, #children) or math.ceil(#children / arrange.columns)
    local axis = horizontal and 1 or 2
    return padding + count * arrange.cell[axis] + math.max(0, count - 1) * arrange.gap[axis]
  end
  local sum, most = 0, 0
  for _, child in ipairs(children) do
    local size = wanted(child, horizontal)
    sum, most = sum + size, math.max(most, size)
  end
  if isAlong(arrange.kind, horizontal) then return padding + sum + math.max(0, #children - 1) * arrange.gap end
  return padding + most
end

-- What is too long can be scrolled.
local function cutsItsContent(object)
  for _, component in ipairs(object.components) do
    if component.type.name == "Game.Clip" then return true end
  end
end

-- As big as its picture, else so that its children have room.
local function wantedOtherwise(object, horizontal)
  local picture = object.image and layout.picture(object.image.sprite)
  if picture then return picture[horizontal and "w" or "h"] end
  if cutsItsContent(object) then return 0 end
  local most = 0
  for _, child in ipairs(object.children) do
    local near, far = edges(child.set, horizontal)
    local size = child.set.hidden and 0 or wanted(child, horizontal) + (near or 0) + (far or 0)
    most = math.max(most, size)
  end
  return most
end

-- The size that an object has of itself: written down, or by its content.
function wanted(object, horizontal)
  local written = object.set[horizontal and "w" or "h"]
  if written then return written end
  local byContent = object.words and wantedByWords or object.arrange and wantedByChildren or wantedOtherwise
  return byContent(object, horizontal)
end

-- --- Giving out the room

-- Where a child stands in what is left over: at the beginning, in the middle, at the end.
local function share(align, horizontal)
  if align:find(horizontal and "left" or "top") then return 0 end
  if align:find(horizontal and "right" or "bottom") then return 1 end
  return 0.5
end

local function placeFreely(child, horizontal, room)
  local near, far = edges(child.set, horizontal)
  local size = near and far and room - near - far or wanted(child, horizontal)
  local at
  if near then
    at = near
  elseif far then
    at = room - far - size
  else
    at = (room - size) / 2 + (horizontal and (child.set.x or 0) or -(child.set.y or 0))
  end
  return at, size
end

-- Where the room inside the padding begins, and how much it is.
local function inside(arrange, horizontal, room)
  local l, t, r, b = sides(arrange.pad)
  if horizontal then return l, room - l - r end
  return t, room - t - b
end

-- A child's part of what is left over, or nothing.
local function partOf(child, horizontal)
  local part = child.set[horizontal and "wide" or "tall"]
  return part == true and 1 or part or nil
end

local function placeAcross(object, horizontal, room)
  local begin, inner = inside(object.arrange, horizontal, room)
  local places = {}
  for _, child in ipairs(flowing(object)) do
    local size = partOf(child, horizontal) and inner or wanted(child, horizontal)
    places[child] = { begin + (inner - size) * share(object.arrange.align, horizontal), size }
  end
  return places
end

local function placeAlong(object, horizontal, room)
  local arrange, children = object.arrange, flowing(object)
  local at, inner = inside(arrange, horizontal, room)
  local left, parts = inner - math.max(0, #children - 1) * arrange.gap, 0
  for _, child in ipairs(children) do
    local part = partOf(child, horizontal)
    parts = parts + (part or 0)
    left = left - (part and 0 or wanted(child, horizontal))
  end
  if parts == 0 then at = at + left * share(arrange.align, horizontal) end
  local places = {}
  for i = 1, #children do
    local child = children[arrange.reverse and #children + 1 - i or i]
    local part = partOf(child, horizontal)
    local size = part and math.max(0, left) * part / parts or wanted(child, horizontal)
    places[child] = { at, size }
    at = at + size + arrange.gap
  end
  return places
end

local function placeInGrid(object, horizontal, room)
  local arrange, children = object.arrange, flowing(object)
  local begin, inner = inside(arrange, horizontal, room)
  local axis = horizontal and 1 or 2
  local count = horizontal and math.min(arrange.columns, #children) or math.ceil(#children / arrange.columns)
  local size, gap = arrange.cell[axis], arrange.gap[axis]
  local used = count * size + math.max(0, count - 1) * gap
  begin = begin + (inner - used) * share(arrange.align, horizontal)
  local places = {}
  for i, child in ipairs(children) do
    local index = horizontal and (i - 1) % arrange.columns or (i - 1) // arrange.columns
    places[child] = { begin + index * (size + gap), size }
  end
  return places
end

local function placeChildren(object, horizontal, room)
  if not object.arrange then return {} end
  if object.arrange.kind == "grid" then return placeInGrid(object, horizontal, room) end
  return (isAlong(object.arrange.kind, horizontal) and placeAlong or placeAcross)(object, horizontal, room)
end

local function placeAxis(object, horizontal)
  local room = object.rect[horizontal and "w" or "h"]
  local places = placeChildren(object, horizontal, room)
  for _, child in ipairs(object.children) do
    local place = places[child] or { placeFreely(child, horizontal, room) }
    child.rect = child.rect or {}
    child.rect[horizontal and "x" or "y"], child.rect[horizontal and "w" or "h"] = place[1], place[2]
    placeAxis(child, horizontal)
  end
end

-- First all widths, then the heights that follow from them.
function layout.place(root, w, h)
  root.rect = { x = 0, y = 0, w = w or wanted(root, true) }
  placeAxis(root, true)
  root.rect.h = h or wanted(root, false)
  placeAxis(root, false)
end

-- --- What can only be seen now

local function checkText(object)
  local words, rect = object.words, object.rect
  if words.size < layout.smallest then
    notes.add(object, "%s: letters of %g are too small to read, %d is the least", object.name, words.size,
      layout.smallest)
  end
  if words.shown == "" then return end
  local width, height = textWidth(words, rect.w), textHeight(words, rect.w)
  local least = words.fit and layout.fitsTo or 1
  if width * least > rect.w + 1 then
    notes.add(object, '%s: "%s" is %.0f wide, its place %.0f', object.name, words.shown:sub(1, 40), width * least,
      rect.w)
  elseif words.wrap and height * least * least > rect.h + 1 then
    notes.add(object, '%s: "%s" is %.0f high, its place %.0f', object.name, words.shown:sub(1, 40), height, rect.h)
  end
end

local function checkContent(object)
  for _, horizontal in ipairs{ true, false } do
    local size = object.rect[horizontal and "w" or "h"]
    local needs = wantedByChildren(object, horizontal)
    if needs > size + 1 and #flowing(object) > 0 then
      notes.add(object, "%s: its content is %.0f %s, itself only %.0f", object.name, needs,
        horizontal and "wide" or "high", size)
    end
  end
end

function layout.check(object)
  local picture = object.image and layout.picture(object.image.sprite)
  if picture and not object.image.tile and not layout.followsContent(object, true) then
    local rect = object.rect
    if rect.w + 0.5 < picture.left + picture.right or rect.h + 0.5 < picture.top + picture.bottom then
      notes.add(object, "%s: %.0f x %.0f is smaller than the corners of the picture %s", object.name, rect.w, rect.h,
        object.image.sprite)
    end
  end
  if object.words then checkText(object) end
  if object.arrange then checkContent(object) end
  for _, child in ipairs(object.children) do layout.check(child) end
end

return layout
