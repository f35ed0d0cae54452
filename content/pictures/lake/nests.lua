-- Nesting boxes.
local house = require "pictures/garden/house"
local lawn = require "pictures/garden/lawn"
local ground = require "pictures/lake/ground"

local nests = {}

-- A small house with a round door on a pole, `high` above the ground
local function nestingBox(x, y, high, size, fill, top)
  local gable = "M-48 -52Q-50 -56 -46 -60L-5 -100Q0 -104 5 -100L46 -60Q50 -56 48 -52L42 -46Q38 -44 34 -47L0 -79" ..
    "L-34 -47Q-38 -44 -42 -46Z"
  local box = solid("M-34 4L-30 -58H30L34 4Q0 10 -34 4Z", fill, { depth = 9 }) .. disc(0, -30, 14, "#FFF3DC") ..
    disc(0, -30, 11, "#5A3414") .. disc(1.5, -28.5, 9, "#3A1F12") .. line("M0 -8V-2", "#8C4F22", 6) ..
    at(-2, 7, flat("M-46 -50L0 -96L46 -50L38 -42L0 -78L-38 -42Z", "#5A2A1C", 'opacity="0.35"')) ..
    flat("M-30 -56L0 -84L30 -56Z", fill) .. solid(gable, top, { depth = 6 })
  return at(x, y, spot(-8, 0, 34, 8, "#1F5A35", 0.55, 0.2) .. solid(trace("M-6 4V#H6V4Z", -high),
    "#FFFFFF #F3E6D0 #CDB48C", { depth = 4, way = { 1, 0, 0, 0 } }) .. at(0, -high, box), size)
end

function nests.new()
  return ground.fresh(112, 1128, 160, 80) ..
    nestingBox(40, 1108, 96, 0.95, "#FFFFFF #FFF0CF #E3C593", "#9BE1F8 #4FBBEA #2583BE") ..
    nestingBox(190, 1116, 74, 0.9, "#FFF3B8 #FFD76A #DFA232", "#FFFFFF #F8EBD6 #D6BE98") ..
    nestingBox(116, 1156, 138, 1.12, "#FFD9E2 #FFB3C6 #DE7E9A", "#FFB08C #F67C55 #D94F2C") ..
    spot(46, 1172, 60, 14, "#1F5A35", 0.5, 0.2) .. emoji("1faba", 46, 1146, 76) .. emoji("1f426", 216, 1144, 50) ..
    lawn.blossoms(5, { { 170, 1182 }, { -20, 1166 } }, dice(6))
end

function nests.old()
  local function box(x, y, turn)
    return at(x, y, solid("M-34 4L-30 -54H30L34 4Z", house.old.wood, { depth = 8 }) .. disc(0, -28, 11, "#3B3029") ..
      solid("M-46 -48L0 -92L46 -48L38 -40L0 -74L-38 -40Z", "#A58E80 #7B685A", { depth = 5 }), 0.82, turn)
  end
  return lawn.dry(112, 1150, 150, 56) .. house.board(68, 1150, 164, -8, 16) .. box(60, 1142, -74) ..
    box(160, 1152, 28) .. house.board(116, 1174, 100, 10, 16) .. weeds(20, 1170, 0.9, 5) .. weeds(120, 1182, 0.8, 8) ..
    weeds(200, 1166, 0.9, 11)
end


return nests
