-- A rope between white posts along the front, above a hedge
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local lawn = require("pictures/harbour/ground").lawn
local old = house.old

local rope = {}

-- The two halves of the rope: from, to
local halves = { { -196, 250 }, { 544, 966 } }

local function post(x)
  return spot(x - 6, 4, 26, 8, "#1F5A35", 0.5, 0.3) ..
    at(x, 4, solid("M-10 2V-76H10V2Z", "#FFFFFF #F6EAD6 #CDB48C", { depth = 5, way = { 1, 0, 0, 0 } }) ..
      area(-10, -66, 20, 10, 0, "#5CC4EE #1F7DB5") .. ball(0, -76, 13, 7, "#FFFFFF #DCC5A0"))
end

function rope.new(i)
  local from, to = table.unpack(halves[i])
  local hedge, chance = {}, dice(4)
  for x = from + 10, to - 6, 44 do hedge[#hedge + 1] = { x, -20 + chance(-3, 3), 30, 25 } end
  local path = every(76, from + 88, to, function(x) return trace("M# -56Q# -22 # -56", x - 76, x - 38, x) end)
  return lawn:strip(from, to) .. leaves(hedge, "green", 4, 11) ..
    nature.blossoms(hedge, 22, { "white", "blue", "pink" }, 6) .. every(76, from + 12, to, post) ..
    line(path, "#A9702F", 10) .. line(path, "#F3CF94", 6) ..
    line(path, "#FFF0CF", 2, { more = 'stroke-dasharray="5 6"' })
end

function rope.old(i)
  local from, to = table.unpack(halves[i])
  local chance = dice(from % 40 + 4)
  return every(76, from + 12, to, function(x)
    return chance(0, 1) < 0.75 and at(x, 4, solid(trace("M-7 2V#H7V2Z", -chance(44, 62)), old.wood,
      { depth = 4, way = { 1, 0, 0, 0 } }), 1, chance(-9, 9))
  end) .. every(40, from, to, function(x) return weeds(x + chance(-10, 10), 12, chance(0.5, 0.75), x + 300) end)
end

return rope
