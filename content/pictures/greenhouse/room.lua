-- Everything in the greenhouse behind the hidden objects, from back to front.
local frame = require "pictures/greenhouse/frame"
local floor = require "pictures/greenhouse/floor"
local plants = require "pictures/greenhouse/plants"
local pots = require "pictures/greenhouse/pots"
local goods = require "pictures/greenhouse/goods"
local bench = require "pictures/greenhouse/bench"
local stand = require "pictures/greenhouse/stand"
local lights = require "pictures/greenhouse/lights"
local puddle = require "pictures/greenhouse/puddle"
local colors = require "pictures/greenhouse/colors"

local mint, tin = colors.mint, colors.tin

local function hanging()
  return plants.vine({ { -210, 160, 20 }, { 118, 380, 20 }, { 110, 440, 15 }, { 124, 520, 9 } }, 5, "#FFFFFF") ..
    plants.vine({ { 980, 160, 20 }, { 652, 380, 20 }, { 664, 470, 16 }, { 646, 590, 8 } }, 7, "#FFFFFF") ..
    lights.string(-60, 256, 384, 116, 50, 9) .. lights.string(384, 116, 828, 256, 50, 9) ..
    at(168, 140, plants.basket(150, 4, "#FF9DBD")) .. at(594, 136, plants.basket(132, 8, "#FFFFFF"))
end

-- In front of the back panes: herbs and garlic hung to dry, and seed packets on a string
local function drying()
  return at(296, 384, plants.bunch("#E9DCFF #B195EE #7A58C4", 3)) ..
    at(342, 384, plants.bunch("#FFF3B0 #FFC93C #DE9416", 5)) .. at(408, 384, plants.garlic()) ..
    at(470, 384, plants.bunch("#FFE3EC #FF8FB5 #CB6491", 9)) ..
    line("M516 572Q582 600 648 566", "#9C6630", 2.6) .. goods.pegged(540, 582, "1f33b", "#FFB52E", 6) ..
    goods.pegged(584, 588, "1f345", "#E8573A", -5) .. goods.pegged(626, 578, "1f33c", "#62B096", 4)
end

local function sill()
  return pots.flower(292, 738, 38, 30, "1f331", 38) .. pots.flower(338, 738, 36, 28, "1f335", 40, mint, mint) ..
    at(460, 738, goods.jar("#E3F7B8 #8FC95B #4F8F3A"), 0.8) .. pots.flower(500, 738, 38, 30, "1f331", 40) ..
    pots.flower(546, 738, 36, 28, "1f33f", 40, tin, tin)
end

-- On the wall behind the workbench
local function wall()
  return at(354, 800, goods.board()) .. at(480, 812, goods.spade(), 0.27) .. at(500, 820, goods.rake(), 0.26) ..
    at(522, 812, goods.spade(), 0.23)
end

local function leftSide()
  return at(38, 1010, plants.swiss{ { -130, -300, 1.1, -40, 2 }, { 130, -250, 0.86, 34, 2 },
    { 106, -430, 0.9, 20, 1 }, { -40, -470, 1, -14, 1 }, { 150, -110, 0.7, 60, 3 }, { 30, -300, 1, 10, 3 },
    { 30, -120, 0.9, -12, 2 } }) ..
    pots.with(196, 1052, 70, 50, plants.fern(0.7), tin, tin) .. at(stand.x, stand.y, stand.draw()) ..
    pots.with(-110, 1190, 130, 110, plants.blades(2.1, 8), tin, tin)
end

local function rightSide()
  return at(884, 1130, pots.barrel()) .. pots.with(836, 1240, 110, 84, plants.fern(1.1), mint, mint) ..
    at(646, 880, goods.spade(), { 1, -1 }, 6) .. emoji("1f426", 640, 846, 52) ..
    at(780, 850, goods.rake(), { 1, -1 }, -6) .. at(744, 912, goods.hose()) ..
    at(706, 1150, pots.clay(150, 126) .. at(0, -120, plants.lemonTree()))
end

-- --- On the floor

-- An emoji of an animal. `way` -1 mirrors it.
local function animal(code, x, y, size, way)
  return spot(x - 4, y + size * 0.42, size * 0.5, size * 0.1, "#4A2412", 0.5, 0.3) ..
    at(x, y, emoji(code, 0, 0, size), { way, 1 })
end

-- Grass between the stones
local function joints()
  return each({ { 610, 1003 }, { 96, 1140 }, { 566, 1222 }, { 444, 1298 }, { 20, 1140 }, { 330, 1302 } },
    function(one, i) return grass(one[1], one[2], 0.42, i, 0.9) end)
end

local function petalsOnTheFloor()
  local chance = dice(41)
  return each(18, function(i)
    local petal = oval(0, 0, 9, 5, i % 3 == 0 and "#FFFFFF" or "#FF9DBD")
    return at(chance(210, 600), chance(1150, 1300), petal, 1, chance(-50, 50))
  end)
end

return function()
  return frame() .. floor() .. joints() .. hanging() .. drying() .. sill() ..
    wall() .. leftSide() .. rightSide() .. at(bench.x, bench.y, bench.draw()) ..
    at(352, bench.shelf, goods.jar("#FFB9A0 #E8573A #A8281A")) .. pots.flower(412, bench.shelf, 44, 32, "1f335", 46) ..
    animal("1faa3", 50, 1130, 88, 1) .. at(376, 1212, puddle()) .. petalsOnTheFloor() .. at(500, 1152, goods.boots()) ..
    animal("1f408", 316, 1128, 92, -1) .. animal("1f994", 366, 1276, 60, -1)
end
