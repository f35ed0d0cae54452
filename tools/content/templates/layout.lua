-- Places and sizes as objects give them. measure.lua finds the rest.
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

return layout
