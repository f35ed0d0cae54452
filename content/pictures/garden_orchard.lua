-- The second garden, an orchard around a mill: positions of all parts, and the plants around them.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local ground = require "pictures/orchard/ground"
local mill = require "pictures/orchard/mill"
local apples = require "pictures/orchard/apples"
local lemons = require "pictures/orchard/lemons"
local path = require "pictures/orchard/path"
local hives = require "pictures/orchard/hives"
local cart = require "pictures/orchard/cart"
local beds = require "pictures/orchard/beds"
local sunflowers = require "pictures/orchard/sunflowers"

local dry = lawn.dry
local function fresh(x, y, rx, ry) return ground.lawn:fresh(x, y, rx, ry) end
local function blossoms(seed, places) return ground.lawn:blossoms(seed, places) end
local old, new = {}, {}

function old.mill() return dry(370, 724, 280, 48) .. at(420, 712, mill.old(), { 1.164, 1.178 }) end
function new.mill()
  return fresh(370, 724, 286, 46) .. at(420, 712, mill.new(), 1.18) .. blossoms(2, { { 230, 752 }, { 586, 748 } }) ..
    nature.animal("1f413", 322, 762, 62) .. nature.animal("1f425", 366, 780, 30)
end
function new.sails() return at(420, 299, mill.sails(), 1.18) end

old.apples, new.apples = apples.old, apples.new
old.lemons, new.lemons = lemons.old, lemons.new
old.path, new.path = path.old, path.new

function old.hives() return dry(664, 1010, 150, 60) .. at(664, 1010, hives.old()) end
function new.hives()
  return fresh(666, 1010, 136, 62) .. at(664, 1010, hives.new()) .. blossoms(5, { { 574, 1052 }, { 764, 1050 } })
end

function old.cart() return dry(140, 1130, 190, 62) .. at(140, 1112, cart.old(), 1.14) end
function new.cart()
  return fresh(134, 1132, 180, 56) .. at(140, 1112, cart.new(), 1.14) ..
    blossoms(6, { { -6, 1168 }, { 270, 1180 } }) .. nature.animal("1f994", 200, 1172, 54)
end

function old.beds() return dry(606, 1216, 200, 104) .. at(606, 1204, beds.old()) end
function new.beds() return fresh(614, 1214, 192, 104) .. at(606, 1204, beds.new()) end

for i, name in ipairs{ "sunflowers_left", "sunflowers_right" } do
  old[name] = function() return at(0, 1430, sunflowers.old(i)) end
  new[name] = function() return at(0, 1430, sunflowers.new(i)) end
end

canvas.garden("orchard", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, flower = "1f33c",
  small = { -10, 52, 860 }, round = { 420, 450, 400 },
  light = function() return sky.light("#FFF3D2", 0.24, 0.08) end,
})
