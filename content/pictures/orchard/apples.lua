-- The apple tree. Origin: foot of the trunk.
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local dry = require("pictures/garden/lawn").dry
local lawn = require("pictures/orchard/ground").lawn
local basket = require "pictures/orchard/basket"
local new, old = house.new, house.old

local apples = {}

local crown = { { -86, -262, 96, 76 }, { 90, -266, 92, 74 }, { 4, -346, 112, 84 }, { 0, -236, 96, 52 } }

local function tree()
  local trunk = "M-40 10Q-22 -4 -22 -60Q-22 -120 -60 -210L-28 -226L0 -180L32 -228L62 -212Q22 -120 24 -60Q26 -4" ..
    " 46 10Q8 24 -40 10Z"
  return spot(-40, 14, 190, 36, "#2F5A25", 0.5, 0.25) .. solid(trunk, new.bark, { depth = 13, shade = "#3A1F12" }) ..
    leaves(crown, "green", 6, 25) .. nature.sprigs(crown, 25, 6) .. nature.fruit(crown, 46, "1f34e", 33, 6)
end

-- All branches end inside the restored treetop.
local function bareTree()
  local branches = each({ { -66, -228, -86, -262, -80, -312, 12 }, { 58, -254, 92, -262, 134, -256, 11 },
    { -6, -280, 14, -318, 46, -350, 12 }, { -88, -250, -120, -250, -146, -262, 8 },
    { 66, -266, 74, -300, 62, -334, 9 } }, function(one, i)
    local x1, y1, cx, cy, x2, y2, w = table.unpack(one)
    return nature.limb(x1, y1, cx, cy, x2, y2, w, 3, old.bark) .. emoji("1f342", x2, y2, 26, { turn = i * 50 })
  end)
  local trunk = "M-38 10Q-21 -4 -21 -60Q-20 -130 -32 -176Q-62 -232 -122 -272L-118 -280Q-56 -252 -20 -220Q-14 -290" ..
    " -32 -366L-24 -369Q0 -300 6 -226Q40 -266 98 -312L104 -305Q56 -244 26 -178Q20 -130 22 -60Q24 -4 44 10" ..
    "Q8 22 -38 10Z"
  return spot(-30, 10, 130, 26, "#2F5A25", 0.45, 0.2) .. branches ..
    solid(trunk, old.bark, { depth = 11, shade = "#2E251D" }) .. oval(0, -106, 18, 26, "#3B3029") ..
    line("M-6 -30Q-10 -60 -4 -80M8 -140Q4 -170 8 -196", "#5E5142", 3, { opacity = 0.6 })
end

local function ladder(x, y, turn)
  return at(x, y, line("M-16 0L-8 -230M20 0L22 -230", "#A9612F", 8) ..
    line("M-15 0L-7 -230M21 0L23 -230", "#F3B877", 4) ..
    each(9, function(i) return line(trace("M# #H#", -16 + i * 0.8, -i * 24, 20 + i * 0.2), "#D9A06A", 6) end), 1, turn)
end

function apples.new()
  return lawn:fresh(30, 832, 200, 44) .. at(20, 826, tree(), 1.16) .. ladder(136, 848, 5) ..
    basket(72, 856, 1.05, "1f34e") .. basket(196, 842, 0.9, "1f34e") .. emoji("1f34e", 10, 852, 26) ..
    lawn:blossoms(3, { { -20, 862 }, { 240, 868 } })
end

function apples.old()
  return dry(30, 832, 200, 44) .. at(20, 826, bareTree(), 1.16) .. weeds(-50, 846, 0.8, 4) ..
    weeds(96, 844, 0.8, 7) .. emoji("1f342", 130, 842, 26) .. emoji("1f342", -20, 854, 26, { turn = 70 })
end

return apples
