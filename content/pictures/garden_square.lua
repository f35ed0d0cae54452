-- The fifth garden, a square of sweets at sunset, with a bakery whose tower is a cupcake.
local canvas = require "pictures/garden/canvas"
local sky = require "pictures/garden/sky"
local ground = require "pictures/square/ground"

local old, new = {}, { smoke = require("pictures/square/bakery").smoke }
for _, name in ipairs{ "paving", "bakery", "roundabout", "cart", "lamps", "bench", "fountain", "balloons" } do
  local thing = require("pictures/square/" .. name)
  old[name], new[name] = thing.old, thing.new
end

-- The sun is low, so its rays come from the side.
local function light()
  local rays = sky.rays(760, 60, 1300, { { 1.9, 0.08 }, { 2.1, 0.06 }, { 2.3, 0.12 }, { 2.6, 0.07 } })
  return spot(760, 300, 700, 700, "#FFD98A", 0.3) .. blur(12, flat(rays, "#FFF3C8"), 0.16)
end

canvas.garden("square", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, isOpaque = true, light = light, flower = "1f337",
  small = { 0, 306, 760 }, round = { 306, 544, 390 },
})
