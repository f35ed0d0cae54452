-- The first garden, a cottage by the sea: positions of all parts, and the plants around them.
local canvas = require "pictures/garden/canvas"
local lawn = require "pictures/garden/lawn"
local nature = require "pictures/garden/nature"
local sky = require "pictures/garden/sky"
local ground = require "pictures/cottage/ground"
local cottage = require "pictures/cottage/cottage"
local tree = require "pictures/cottage/tree"
local fountain = require "pictures/cottage/fountain"
local beds = require "pictures/cottage/beds"
local pond = require "pictures/cottage/pond"
local tea = require "pictures/cottage/tea"
local path = require "pictures/cottage/path"
local fence = require "pictures/cottage/fence"

local dry, blossoms = lawn.dry, lawn.blossoms
local function fresh(x, y, rx, ry) return ground.lawn:fresh(x, y, rx, ry) end
local old, new = {}, {}

function old.cottage()
  return dry(396, 734, 262, 54) .. at(388, 724, standing(6, 6, 400) .. at(0, 0, cottage.old(), 1.14))
end
function new.cottage()
  return fresh(390, 738, 276, 48) ..
    at(388, 724, shadow(-30, 18, 250, 50, 0.55, 0.35) .. at(0, 0, cottage.new(), 1.14)) ..
    blossoms(2, { { 160, 752 }, { 300, 752 }, { 640, 740 } }) .. nature.animal("1f408", 402, 770, 64)
end
function new.smoke() return at(388, 724, cottage.smoke(), 1.14) end

function old.tree() return dry(10, 838, 196, 46) .. at(10, 826, tree.old(), 1.12) end
function new.tree()
  return fresh(20, 842, 190, 46) .. at(10, 826, tree.new(), 1.12) .. blossoms(3, { { 120, 862 }, { -90, 856 } })
end
function new.swing() return at(10, 826, tree.swing(), 1.12) end

function old.fountain() return dry(602, 962, 200, 84) .. at(602, 950, fountain.old(), 0.93) end
function new.fountain()
  return fresh(604, 956, 180, 88) .. at(602, 950, fountain.new(), 0.93) ..
    blossoms(4, { { 478, 1016 }, { 744, 1004 }, { 650, 1040 } })
end

function old.beds() return dry(156, 998, 190, 84) .. at(156, 986, beds.old(), 0.9) end
function new.beds() return fresh(152, 996, 172, 74) .. at(156, 986, beds.new(), 0.9) end

function old.pond() return dry(606, 1212, 184, 108) .. at(606, 1204, pond.old(), 0.87) end
function new.pond()
  return fresh(610, 1212, 172, 100) .. at(606, 1204, pond.new(), 0.87) ..
    blossoms(6, { { 500, 1296 }, { 640, 1304 } }) .. nature.animal("1f407", 560, 1074, 60)
end

function old.tea() return dry(140, 1280, 180, 76) .. at(140, 1276, tea.old()) end
function new.tea()
  return fresh(140, 1272, 168, 82) .. at(140, 1274, tea.new()) .. blossoms(7, { { 10, 1328 }, { 270, 1332 } })
end

old.path, new.path = path.old, path.new

function old.fence() return at(0, 1440, fence.old()) end
function new.fence() return at(0, 1440, fence.new()) end
function new.gate() return at(396, 1444, fence.gate()) end

canvas.garden("cottage", {
  old = old, new = new, sky = ground.sky, ground = ground.draw, isOpaque = true, flower = "1f33a",
  small = { 38, 212, 700 }, round = { 390, 548, 366 },
  light = function() return sky.light("#FFFFFF", 0.17) end,
})
