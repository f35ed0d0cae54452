-- The last garden, a castle in the evening light: positions of all parts.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/castle/ground"
local castle = require "pictures/castle/castle"
local terrace = require "pictures/castle/terrace"
local avenue = require "pictures/castle/avenue"
local fountain = require "pictures/castle/fountain"
local glasshouse = require "pictures/castle/glasshouse"
local peacocks = require "pictures/castle/peacocks"
local hedges = require "pictures/castle/hedges"
local trees = require "pictures/castle/trees"

local dry = lawn.dry
local function fresh(x, y, rx, ry) return ground.lawn:fresh(x, y, rx, ry) end
local old, new = {}, {}

function old.castle()
  return dry(384, 722, 270, 36) .. shadow(354, 724, 258, 34, 0.5, 0.4) .. at(384, 716, castle.old(), 1.06)
end
function new.castle()
  return fresh(384, 724, 268, 30) .. shadow(346, 726, 256, 32, 0.55, 0.4) .. at(384, 716, castle.new(), 1.06)
end

function old.terrace() return at(384, 866, terrace.old()) end
function new.terrace() return at(384, 866, terrace.new()) end

old.avenue, new.avenue = avenue.old, avenue.new

function old.fountain() return at(384, 1046, fountain.old()) end
function new.fountain() return at(384, 1046, fountain.new()) end

function old.glasshouse() return dry(96, 1064, 126, 30) .. at(96, 1062, glasshouse.old(), 0.9) end
function new.glasshouse() return fresh(96, 1066, 134, 34) .. at(96, 1062, glasshouse.new(), 0.9) end

function old.peacocks() return at(668, 1044, peacocks.old()) end
function new.peacocks() return at(668, 1044, peacocks.new()) end

function old.hedges() return at(384, 1306, hedges.old(), 1.25) end
function new.hedges() return at(384, 1306, hedges.new(), 1.25) end

for i = 1, 4 do
  old["trees_" .. i] = function() return trees.old(i) end
  new["trees_" .. i] = function() return trees.new(i) end
end

canvas.garden("castle", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, light = ground.light, flower = "1f339",
  small = { -86, 88, 940 }, round = { 384, 446, 400 },
})
