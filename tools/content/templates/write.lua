-- Writes an object tree as JSON lines; ../templates.h describes the format.
local layout = require "layout"
local types = require "types"

local write = {}

-- --- JSON

local escapes = { ['"'] = '\\"', ["\\"] = "\\\\", ["\n"] = "\\n", ["\r"] = "\\r", ["\t"] = "\\t" }
local function quoted(text)
  return '"' .. text:gsub('[%c"\\]', function(c) return escapes[c] or ("\\u%04x"):format(c:byte()) end) .. '"'
end

local function number(value)
  if math.type(value) == "integer" then return tostring(value) end
  local rounded = math.floor(value * 10000 + 0.5) / 10000
  if rounded == math.floor(rounded) then return ("%d"):format(rounded) end
  return ("%.4f"):format(rounded):gsub("0+$", "")
end

local function json(value)
  if type(value) == "string" then return quoted(value) end
  if type(value) == "number" then return (number(value)) end
  if type(value) ~= "table" then return tostring(value) end
  local parts = {}
  if value == types.emptyList or #value > 0 then
    for i, part in ipairs(value) do parts[i] = json(part) end
    return "[" .. table.concat(parts, ",") .. "]"
  end
  local keys = {}
  for key in pairs(value) do keys[#keys + 1] = key end
  table.sort(keys)
  for i, key in ipairs(keys) do parts[i] = quoted(key) .. ":" .. json(value[key]) end
  return "{" .. table.concat(parts, ",") .. "}"
end
write.json = json

-- --- Placement

-- Returns anchors, position and size along one axis. `first` and `last` are the distances from its beginning and end
-- (left and right, bottom and top).
local function axis(first, last, move, size, pivot)
  if first and last then return 0, 1, first * (1 - pivot) - last * pivot, -first - last end
  if first then return 0, 0, first + size * pivot, size end
  if last then return 1, 1, -last - size * (1 - pivot), size end
  return 0.5, 0.5, (move or 0) + size * (pivot - 0.5), size
end
write.axis = axis

-- Objects that fit their content grow away from their anchored edge; others rotate and scale around their centre.
local function pivotOf(object)
  local set = object.set
  if set.pivot then return set.pivot[1], set.pivot[2] end
  local x, y = 0.5, 0.5
  local left, right = layout.edges(set, true)
  local top, bottom = layout.edges(set, false)
  if layout.followsContent(object, true) and (left or right) then x = left and 0 or 1 end
  if layout.followsContent(object, false) and (top or bottom) then y = top and 1 or 0 end
  return x, y
end

local function placement(object, line)
  local set, rect = object.set, object.rect
  local px, py = pivotOf(object)
  if layout.isPlacedByParent(object) then
    local w = not set.wide and not layout.followsContent(object, true) and rect.w or 0
    local h = not set.tall and not layout.followsContent(object, false) and rect.h or 0
    if object.place == "grid" then w, h = 0, 0 end
    if w ~= 0 or h ~= 0 then line.size = { w, h } end
  else
    local left, right = layout.edges(set, true)
    local top, bottom = layout.edges(set, false)
    local x0, x1, x, w = axis(left, right, set.x, rect.w, px)
    local y0, y1, y, h = axis(bottom, top, set.y, rect.h, py)
    if x0 ~= 0.5 or x1 ~= 0.5 or y0 ~= 0.5 or y1 ~= 0.5 then line.anchors = { x0, y0, x1, y1 } end
    if x ~= 0 or y ~= 0 then line.pos = { x, y } end
    if w ~= 0 or h ~= 0 then line.size = { w, h } end
  end
  if px ~= 0.5 or py ~= 0.5 then line.pivot = { px, py } end
  if set.turn and set.turn ~= 0 then line.turn = set.turn end
  if set.scale and set.scale ~= 1 then line.scale = set.scale end
  if set.hidden then line.off = true end
end

-- --- Lines

local order = { "anchors", "pos", "size", "pivot", "turn", "scale", "off", "has" }

local function componentText(component)
  local parts = { '{"is":' .. quoted(component.type.name) }
  local names = {}
  for name in pairs(component.values) do names[#names + 1] = name end
  table.sort(names)
  for _, name in ipairs(names) do parts[#parts + 1] = quoted(name) .. ":" .. json(component.values[name]) end
  return table.concat(parts, ",") .. "}"
end

local function addLines(object, root, lines)
  local line = {}
  placement(object, line)
  local has = {}
  for _, component in ipairs(object.components) do has[#has + 1] = componentText(component) end
  local parts = { '{"path":' .. quoted(object.path == "" and root or root .. "/" .. object.path) }
  for _, key in ipairs(order) do
    if key == "has" and #has > 0 then
      parts[#parts + 1] = '"has":[' .. table.concat(has, ",") .. "]"
    elseif line[key] ~= nil then
      parts[#parts + 1] = quoted(key) .. ":" .. json(line[key])
    end
  end
  lines[#lines + 1] = table.concat(parts, ",") .. "}"
  for _, child in ipairs(object.children) do addLines(child, root, lines) end
end

function write.tree(root, templates)
  local lines = {}
  addLines(root, root.name, lines)
  for _, template in ipairs(templates) do addLines(template, "@" .. template.name, lines) end
  return table.concat(lines, "\n") .. "\n"
end

return write
