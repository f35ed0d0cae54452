-- Objects that partly cover some hidden objects. Each function is a picture.
local plants = require "pictures/greenhouse/plants"
local pots = require "pictures/greenhouse/pots"
local goods = require "pictures/greenhouse/goods"
local bench = require "pictures/greenhouse/bench"
local stand = require "pictures/greenhouse/stand"
local lights = require "pictures/greenhouse/lights"
local garden = require "pictures/greenhouse/garden"
local colors = require "pictures/greenhouse/colors"

local mint, tin = colors.mint, colors.tin
local before = {}

-- A short vine that hangs over an edge
local function trailing(x, y, long, seed)
  return plants.vine({ { x, y, 10 }, { x + 14, y + long * 0.4, 9.5 }, { x + 8, y + long, 5 } }, seed)
end

function before.stand()
  local x, on = stand.x, stand.on
  return pots.flower(x - 50, on(4), 50, 40, "1f335", 74) ..
    pots.with(x + 40, on(4), 60, 44, plants.blades(0.8, 3), mint, mint) ..
    pots.flower(x - 52, on(3), 56, 42, "1fabb", 76, tin, tin) .. pots.flower(x + 54, on(3), 54, 42, "1fabb", 80) ..
    pots.with(x - 36, on(2), 66, 50, plants.fern(0.6)) .. at(x + 22, on(2), goods.jar("#FFF6A0 #FFD33C #DE9416")) ..
    pots.flower(x + 62, on(2), 48, 38, "1f33a", 56, mint, mint) ..
    pots.stack(x - 52, on(1), 56, 3) .. pots.flower(x + 50, on(1), 60, 46, "1f337", 74) ..
    trailing(x + 84, on(3) + 6, 112, 3) .. trailing(x - 84, on(2) + 6, 84, 6)
end

-- The dry rose. When it is watered, another picture with another emoji replaces it.
function before.rose(code) return pots.flower(214, bench.top, 56, 44, code, 80) end

function before.benchTop()
  local y = bench.top
  return at(330, y - 14, goods.tray()) .. pots.flower(288, y + 2, 44, 34, "1f33c", 54, tin, tin) ..
    at(432, y - 4, lights.lantern()) .. pots.flower(574, y - 2, 60, 46, "1f33b", 90) ..
    at(516, y - 10, goods.jar("#FFB9A0 #E8573A #A8281A")) .. trailing(614, y - 8, 104, 12)
end

function before.benchShelf()
  local y = bench.shelf
  return pots.stack(226, y, 50, 2) .. at(284, y, goods.jar("#FFD9A0 #F7A23C #C96A1A")) ..
    emoji("1f9fa", 482, y - 32, 78) .. pots.flower(558, y, 52, 38, "1f33f", 56)
end

function before.floorLeft()
  return at(150, 1256, pots.sack()) .. pots.stack(42, 1282, 92, 2) ..
    pots.flower(236, 1280, 58, 46, "1f33c", 64, mint, mint)
end

-- An umbrella, left open to dry
local function umbrella()
  local handle = line("M0 -40V96Q0 112 14 110Q24 106 22 96", "#8C5A33", 8)
  return spot(650, 1286, 130, 20, "#4A2412", 0.5, 0.3) ..
    at(668, 1214, handle .. at(0, 184, garden.parasol()), 0.86, -38)
end

function before.floorRight()
  local harvest = emoji("1f345", -54, -64, 54) .. emoji("1f96c", 2, -74, 66) .. emoji("1f345", 56, -64, 52)
  return umbrella() .. at(556, 1296, pots.crate(harvest), 0.8)
end

-- --- Above everything

-- Shade in the corners, and the warm light of the lantern
function before.light()
  return spot(-192, 1560, 560, 760, "#7A3F22", 0.24) .. spot(960, 1560, 560, 760, "#7A3F22", 0.24) ..
    spot(-192, -88, 560, 600, "#2B5A80", 0.32) .. spot(960, -88, 560, 600, "#2B5A80", 0.32) ..
    spot(430, 836, 330, 260, "#FFD98A", 0.2)
end

-- Leaves close to the viewer, out of focus
function before.nearLeft()
  return blur(2.6, plants.leaf(-150, 1650, 2.3, -16, 2) .. plants.leaf(-90, 1700, 2, 34, 3) ..
    plants.leaf(-190, 1560, 1.9, -50, 1))
end

function before.nearRight()
  return blur(2.6, plants.leaf(930, 1650, 2.3, 14, 2) .. plants.leaf(870, 1710, 1.9, -36, 3) ..
    plants.leaf(970, 1540, 1.9, 40, 1))
end

return before
