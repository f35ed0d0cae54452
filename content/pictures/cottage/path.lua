-- The path: from the door to the gate and on towards the viewer.
local way = require "pictures/garden/way"

local middle = way.through{ { 504, 748, 36 }, { 496, 788, 37 }, { 456, 846, 39 }, { 398, 916, 42 }, { 360, 1004, 46 },
  { 356, 1100, 51 }, { 376, 1200, 56 }, { 396, 1300, 62 }, { 396, 1400, 68 }, { 384, 1510, 76 }, { 380, 1640, 86 } }

local stones = { "#FFF8EA #F3E3C8", "#F8EBD3 #E8D3B0", "#FFFDF6 #F8EBD6", "#F3E2CA #E0C8A4", "#FBEBDE #EED5C2" }

local path = {}

function path.old() return middle:worn() .. middle:weeds() end

function path.new()
  local chance = dice(5)
  return middle:bed("#D6B277 #C29A5E", "#F4DCA8 #E6C486") ..
    cut(middle:track(5), middle:paved(752, 0.3, chance, stones, "#A97F4C")) .. middle:border(chance)
end

return path
