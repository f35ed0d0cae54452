-- The bucket, by level: empty, with the first catch, and a chest from the bottom of the sea.
local containers = require "pictures/treasure/containers"

local whole = emoji("1faa3", 48, 48, 96)

return {
  whole,
  emoji("1fab8", 67, 27, 40, { turn = 8 }) .. emoji("1f41a", 31, 28, 37, { turn = -16 }) .. emoji("1f980", 49, 29, 40) ..
    at(12, 24, whole, 0.76),
  at(48, 90, containers.openChest(emoji("1fab8", -46, -124, 110) .. emoji("1f420", 0, -138, 104, { turn = -14 }) ..
    emoji("1f980", 54, -118, 90) .. emoji("1f41a", -40, -92, 74), "#7CCBFA #3C93E2 #1C4A9C"), 0.41),
}
