-- The trophy house, which follows the last garden: a glasshouse above the sea. At first the pedestals only show a pale
-- copy of each trophy, which the trophy then covers.
local canvas = require "pictures/garden/canvas"
local sky = require "pictures/garden/sky"
local outside = require "pictures/trophies/outside"
local glass = require "pictures/trophies/glass"
local floor = require "pictures/trophies/floor"
local plants = require "pictures/trophies/plants"
local pedestal = require "pictures/trophies/pedestal"

-- The centre of each trophy's base, and its size
local trophies = { egg = { 140, 800, 0.9 }, ship = { 614, 800, 0.92 }, cup = { 384, 872, 1.16 },
  can = { 190, 1160, 1.1 }, rose = { 572, 1160, 1.12 } }

local function house()
  return glass() .. floor() .. plants.bushes{ { 150, 936, 44, 30, "deep" }, { 214, 944, 30, 20, "green" },
      { 616, 938, 44, 30, "green" }, { 552, 946, 28, 18, "deep" }, { 34, 1010, 62, 62, "green" },
      { 738, 1010, 62, 62, "deep" }, { -90, 1120, 100, 110, "deep" }, { 862, 1120, 100, 110, "green" } } ..
    plants.basket(252, 430, 290) .. plants.basket(516, 430, 290) ..
    at(384, 1070, pedestal.steps()) .. each({ { 140, 800, 150, 196 }, { 624, 800, 150, 196 }, { 384, 872, 196, 166 },
      { 196, 1160, 172, 150 }, { 572, 1160, 172, 150 } }, function(one)
      return at(one[1], one[2], pedestal.draw(one[3], one[4]))
    end) .. emoji("1fab4", 30, 1278, 128) .. emoji("1fab4", 738, 1278, 128) ..
    plants.roses(-1, 28) .. plants.roses(1, 11)
end

local function pale(inside)
  return '<filter id="pale" x="-20%" y="-20%" width="140%" height="140%"><feColorMatrix values="0 0 0 0 1 0 0 0 0 ' ..
    '0.97 0 0 0 0 0.88 0 0 0 0.62 0"/></filter><g filter="url(#pale)">' .. inside .. "</g>"
end

-- The parts that appear with a trophy: its shadow, and light from above.
local function shadowAndLight(size)
  return spot(0, -94, 150 * size, 150 * size, "#FFE48A", 0.5) ..
    oval(0, 0, 150 * size, 34, "#FFF6C8", { opacity = 0.7, blur = 6 }) ..
    oval(-14, 0, 120 * size, 22, "#5A2A14", { opacity = 0.5, blur = 4 })
end

local old, new = {}, {}
for name, stand in sorted(trophies) do
  local x, y, size = table.unpack(stand)
  local draw = require("pictures/trophies/" .. name)
  old[name] = function() return pale(at(x, y, draw(), size)) end
  new[name] = function() return at(x, y, draw(), size) end
  new[name .. "_shadow"] = function() return at(x, y, shadowAndLight(size)) end
end

canvas.garden("trophies", {
  old = old, new = new, sky = outside, ground = house, isOpaque = true, flower = "1f337", small = { 22, 508, 722 },
  light = function() return sky.light("#FFFFF0", 0.12) end,
})
