-- Potted lemon trees on a round stone terrace
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local dry = require("pictures/garden/lawn").dry
local way = require "pictures/garden/way"
local lawn = require("pictures/orchard/ground").lawn
local basket = require "pictures/orchard/basket"
local new = house.new

local lemons = {}

local function lemonTree(x, y, size, seed)
  local ovals = { { 0, -160, 66, 60 } }
  return at(x, y, spot(-14, 2, 62, 15, "#5A3414", 0.5, 0.3) .. line("M0 -56V-120", "#8C5A33", 11) ..
    line("M2 -56V-120", "#D9A06A", 4) .. leaves(ovals, "deep", seed, 15) ..
    nature.fruit(ovals, 34, "1f34b", 28, seed) ..
    solid("M-34 -50H34L26 0Q0 7 -26 0Z", "#FFFFFF #F3E9DA #CDB48C", { depth = 7 }) ..
    flat("M-33 -38H33L30 -18H-30Z", new.door, "", { 1, 0, 0, 0 }) ..
    line("M-24 -28H-24M-12 -28H-12M0 -28H0M12 -28H12M24 -28H24", "#FFFFFF", 7) ..
    solid("M-38 -60H38V-46H-38Z", "#FFFFFF #F3E2C4 #CDB48C", { depth = 4 }), size)
end

function lemons.new()
  return lawn:fresh(660, 812, 164, 62) .. spot(648, 822, 170, 54, "#1F5A35", 0.5, 0.45) .. way.terrace(656, 811) ..
    lemonTree(656, 786, 0.92, 3) .. lemonTree(574, 822, 1, 5) .. lemonTree(738, 824, 1, 8) ..
    basket(656, 850, 0.8, "1f34b") .. lawn:blossoms(4, { { 518, 872 }, { 788, 872 } })
end

local function oldPot(x, y, size, turn)
  return at(x, y, solid("M-34 -50H34L26 0Q0 7 -26 0Z", "#B99C86 #947865 #6F5848", { depth = 7 }) ..
    solid("M-38 -60H38V-46H-38Z", "#C4AA94 #9C806C", { depth = 4 }), size, turn)
end

function lemons.old()
  return dry(656, 806, 176, 60) .. flat(pebble(656, 806, 130, 38, 0.07, 4, 11), "#C9B183 #A98F60") ..
    each({ 574, 738 }, function(x)
      return spot(x - 8, 822, 44, 11, "#4A3A14", 0.5) ..
        line(trace("M# 772V706l-14 -30m14 28l20 -34m-13 22l0 -30", x), "#85745E", 6) .. oldPot(x, 823, 0.88) ..
        emoji("1f342", x + 18, 674, 22)
    end) .. oldPot(660, 836, 0.85, 84) .. weeds(628, 842, 0.8, 3) .. weeds(758, 836, 0.9, 5) ..
    weeds(548, 830, 0.8, 8)
end

return lemons
