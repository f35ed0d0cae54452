-- Beehives in front of a lavender hedge
local house = require "pictures/garden/house"
local nature = require "pictures/garden/nature"
local sin = math.sin
local old = house.old

local hives = {}

local function hive(x, y, size, fill, floors)
  return at(x, y, spot(-8, 4, 50, 12, "#1F5A35", 0.55, 0.25) .. line("M-26 0V10M26 0V10", "#8C5A33", 8) ..
    steps(floors, function(i)
      return at(0, -i * 34, solid("M-34 0V-33H34V0Z", fill, { depth = 7 }) ..
        line("M-31 -1H31", "#5A3414", 2.5, { opacity = 0.35 }))
    end) .. area(-15, -12, 30, 7, 3.5, "#4A2410") .. area(-20, -5, 40, 5, 2, "#FFFFFF #EBD6B0") ..
    at(0, -floors * 34, oval(0, 14, 18, 11, "#FFFFFF", { opacity = 0.45 }) ..
      solid("M-41 3H41L32 -17H-32Z", "#FFFFFF #F3E2C4 #C9A878", { depth = 5 })), size)
end

-- A bee with its flight path
local function bee(x, y, size, turn, flight)
  return line(flight, "#FFFFFF", 3, { opacity = 0.75, more = 'stroke-dasharray="1 9"' }) ..
    emoji("1f41d", x, y, size, { turn = turn })
end

function hives.new()
  local hedge, chance = {}, dice(7)
  for i = 0, 6 do hedge[i + 1] = { -106 + i * 36, -36 - 8 * sin(i), 30, 25 } end
  return leaves(hedge, "deep", 12, 11) .. steps(45, function(i)
    return ball(-126 + i * 5.8, -48 + chance(-22, 10), 5, 8, i % 4 == 0 and "#F6EDFF #CDB6F5 #8C6AD0" or
      nature.flowers.violet)
  end) .. hive(-76, -2, 1, "#FFF0A8 #FFCB4A #DB8F1B", 2) .. hive(78, -4, 1, "#FFD9C4 #FF9A76 #D95C38", 2) ..
    hive(0, 18, 1.08, "#B5EBFB #56BFEC #2789C2", 3) .. bee(-38, -110, 36, -10, "M-10 -4Q-90 -50 -44 -98") ..
    bee(66, -122, 34, 14, "M86 -30Q120 -90 76 -114") .. bee(-110, -76, 28, -20, "M-80 -10Q-120 -30 -106 -66")
end

function hives.old()
  local fallen = { { -60, -6, 0.9, 78 }, { 14, -14, 0.9, -8 }, { 72, 6, 0.85, 100 } }
  return flat(pebble(0, 2, 116, 34, 0.08, 3, 10), "#BFA869 #9C8652") .. each(fallen, function(one)
    return at(one[1], one[2], solid("M-32 0V-40H32V0Z", old.wood, { depth = 7 }) ..
      line("M-28 -14H28M-28 -28H28", "#5E4A34", 2.5, { opacity = 0.6 }) .. area(-13, -11, 26, 7, 3, "#33271C") ..
      solid("M-38 -38H38L30 -52H-30Z", "#C9BEA6 #857A64", { depth = 4 }), one[3], one[4])
  end) .. nature.weeds(-88, 24, 32, 6, 0.75, 30)
end

return hives
