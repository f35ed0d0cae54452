-- The third garden, a small harbour: positions of all parts, and the plants around them.
local canvas = require "pictures/garden/canvas"
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local ground = require "pictures/harbour/ground"
local lighthouse = require "pictures/harbour/lighthouse"
local home = require "pictures/harbour/house"
local quay = require "pictures/harbour/quay"
local pier = require "pictures/harbour/pier"
local boats = require "pictures/harbour/boats"
local stall = require "pictures/harbour/stall"
local beach = require "pictures/harbour/beach"
local rope = require "pictures/harbour/rope"
local lamps = require "pictures/harbour/lamps"

local dry = lawn.dry
local function fresh(x, y, rx, ry) return ground.lawn:fresh(x, y, rx, ry) end
local function blossoms(seed, places) return ground.lawn:blossoms(seed, places) end
local old, new = {}, {}

new.beam = lighthouse.beam
function old.lighthouse() return at(452, 664, lighthouse.old(), { 1.084, 1.1 }) end
function new.lighthouse() return fresh(424, 674, 126, 24) .. at(452, 664, lighthouse.new(), 1.1) end

function old.house() return dry(146, 846, 214, 46) .. at(156, 834, home.old(), { 0.956, 0.968 }) end
function new.house()
  return fresh(140, 848, 222, 46) .. at(156, 834, home.new(), 0.97) ..
    quay.steps{ { 248, 862 }, { 286, 876 }, { 322, 866 } } .. blossoms(2, { { -20, 872 }, { 130, 882 } })
end

old.quay, new.quay = quay.old, quay.new

function old.pier() return at(408, 868, pier.old()) end
function new.pier() return ground.sea:fresh(626, 922, 206, 60) .. at(408, 868, pier.new()) end

function old.boats()
  return at(616, 1082, boats.old(), 0.9) .. house.board(532, 1122, 70, 12) .. house.board(700, 1122, 56, -20)
end
function new.boats()
  return ground.sea:fresh(614, 1076, 184, 92) .. at(616, 1076, boats.new(), 1.06) ..
    nature.afloat("1f6f6", 746, 1134, 88) .. nature.afloat("1f9a2", 492, 1140, 56)
end

function old.stall() return dry(112, 1186, 190, 60) .. at(112, 1168, stall.old(), 1.1) end
function new.stall()
  return fresh(112, 1188, 194, 56) .. at(112, 1168, stall.new(), 1.1) ..
    quay.steps{ { 176, 1214 }, { 214, 1226 }, { 254, 1216 }, { 292, 1224 } } ..
    blossoms(6, { { -40, 1222 }, { 40, 1240 } }) .. nature.animal("1f408", 104, 1210, 66)
end

function old.beach() return at(656, 1288, beach.old()) end
function new.beach() return ground.sand:fresh(656, 1287, 164, 46) .. at(656, 1300, beach.new()) end

for i, name in ipairs{ "rope_left", "rope_right" } do
  old[name] = function() return at(0, 1440, rope.old(i)) end
  new[name] = function() return at(0, 1440, rope.new(i)) end
end
old.lamps, new.lamps = lamps.old, lamps.new

canvas.garden("harbour", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, flower = "1f33a",
  small = { -110, 108, 1000 }, round = { 400, 410, 384 },
  light = function() return sky.light("#FFFFF0", 0.16, 0.06) end,
})
