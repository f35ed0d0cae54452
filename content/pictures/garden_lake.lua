-- The fourth garden, a pavilion on a lake full of birds, early in the morning.
local canvas = require "pictures/garden/canvas"
local sky = require "pictures/garden/sky"
local ground = require "pictures/lake/ground"

local old, new = {}, {}
for _, name in ipairs{ "lake", "pavilion", "bridge", "lilies", "willow", "nests", "path", "flowers" } do
  local thing = require("pictures/lake/" .. name)
  old[name], new[name] = thing.old, thing.new
end

canvas.garden("lake", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, isOpaque = true, flower = "1fabb",
  small = { 40, 222, 740 }, round = { 400, 462, 330 },
  light = function() return blur(12, flat(sky.beams(), "#FFFFFF"), 0.12) end,
})
