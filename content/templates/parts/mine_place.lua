-- The scenery behind and in front of a mine board, for one of the six places. C++ assigns pictures with these names
-- from the group of the place: "merge_miner_2:view" and so on.
local view, wide = include "parts/places/mine_view", include "parts/wide"

local function piece(name, place, make, o)
  o[1], o.sample = name, "merge_miner_" .. place .. ":" .. name
  return make(o)
end

local pictures = { "view" }
for i = 1, 15 do table.insert(pictures, "scenery_" .. i) end
for i = 1, 5 do table.insert(pictures, "gate_" .. i) end

return {
  pictures = pictures,
  behind = function(place)
    return box{ "behind", w = 768, h = 1536, piece("scenery", place, wide, { w = 1152, h = 1712 }),
      piece("view", place, picture, { w = view.w, h = view.h, left = view.x, top = view.y }) }
  end,
  gate = function(place) return piece("gate", place, wide, { w = 1152, h = 520, top = -220 }) end,
}
