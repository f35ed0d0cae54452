-- Positions and sizes as far as objects specify them. measure.lua determines the rest.
local source = require "source"

local layout = {}

function layout.picture(name)
  return name and host.pictures[source.fullName(name)]
end

local function sides(value)
  if type(value) == "table" then return value[1], value[2], value[3], value[4] end
  value = value == true and 0 or value or 0
  return value, value, value, value
end
layout.sides = sides

-- Returns the distances from both edges of the parent along an axis; nil where not given.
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

-- Whether an object fits its content along an axis, so that its size may change in the game.
function layout.followsContent(object, horizontal)
  local near, far = edges(object.set, horizontal)
  return not (near and far) and not object.set[horizontal and "w" or "h"] and (object.words or object.arrange) and true
end

function layout.isPlacedByParent(object) return object.place ~= nil and not object.set.free end

return layout
