-- The trophy house; samples show the first `count` trophies. They are won in this order, the cup last.
local garden = include "parts/garden"
local order = { "can", "rose", "egg", "ship", "cup" }

return function(count, ...)
  local done = {}
  for i = 1, count do done[order[i]] = true end
  return garden("trophies", done, ...)
end
