-- The pieces of the mine's boards, for each of the six places: see parts/mine_pieces.lua
local pieces = include "parts/mine_pieces"

local all = {}
local function add(one) all[#all + 1] = one end

for place = 1, 6 do
  add(pieces.back(place, "back_" .. place))
  for i = 1, 2 do add(pieces.cell(place, i, "cell_" .. i .. "_" .. place)) end
  add(pieces.rocks(place, "rocks_" .. place))
  for _, kind in ipairs{ "rock_1", "rock_2", "rock_3", "plant_1", "plant_2" } do
    add(pieces.rock(place, kind, kind .. "_" .. place))
  end
  add(pieces.lamp(place, "lamp_" .. place))
end

local fog = include "parts/mine_fog"
for i = 1, 3 do add(fog(i, "fog_" .. i)) end
add(picture{ "fog_shade", sprite = "mine:shade", tint = "#1A1038B0", w = 200, h = 200 })
return all
