-- A mine in play, for previews of its screen: one place with items, large objects and fog. Cells count from 0.
--   map   "." a cell, R rock, L a lamp, P and Q plants, F a cell under fog
local item, marks = include "parts/mine_item", include "parts/mine_marks"
local fog, fogCard = include "parts/mine_fog", include "parts/mine_fog_card"
local pieces, things = include "parts/mine_pieces", include "parts/places/mine"

local map = { "FFFFFFF", "FFFFFFF", "FFFFFFF", "R..PRLR", "......R", "R......", ".......", ".......", "RL.....",
  "FFF...Q",
  "FFF...R" }
local left, top = 34, 174

-- Column, row, item, mark
local finds = { { 0, 4, "light_1" }, { 1, 4, "light_1" }, { 5, 4, "tools_2" }, { 1, 5, "own_2" }, { 2, 5, "tools_1" },
  { 5, 5, "own_3", "task" }, { 6, 5, "event_energy_2" }, { 0, 6, "light_4" }, { 1, 6, "own_1" }, { 3, 6, "tools_5" },
  { 4, 6, "light_2" }, { 6, 6, "own_5" }, { 0, 7, "prize_box_1" }, { 2, 7, "tools_3", "more" },
    { 3, 7, "own_4", "task" },
  { 2, 8, "gold_2" }, { 3, 8, "light_5" }, { 4, 8, "tools_4" } }
-- Emitter, endless emitter, sight, barrier: column, row, size
local spots = { { 3, 4, 2, 2 }, { 5, 7, 2, 2 }, { 3, 9, 3, 2 }, { 1, 3, 2, 1 } }

local chains = { "jewels", "lake", "critters", "bones", "sailors", "sun" }

return function(place)
  local function find(name) return "mine_finds:" .. name:gsub("own", chains[place]) end
  local inside = { box{ left = 0, top = top - pieces.sky, w = 768, h = pieces.sky + #map * 100 + pieces.ground,
    pieces.back(place) } }
  local function put(x, y, w, h, ...)
    inside[#inside + 1] = box{ left = left + x * 100, top = top + y * 100, w = w * 100 - 4, h = h * 100 - 4, ... }
  end
  local function eachCell(kinds, draw)
    for y, row in ipairs(map) do
      for x = 1, 7 do
        local kind = row:sub(x, x)
        if kinds:find(kind, 1, true) then put(x - 1, y - 1, 1, 1, draw(x + y, kind)) end
      end
    end
  end
  eachCell(".", function(odd) return pieces.cell(place, odd % 2 + 1) end)
  eachCell("L", function() return pieces.lamp(place) end)
  eachCell("RPQ", function(odd, kind)
    return pieces.rock(place, ({ R = "rock_" .. odd % 3 + 1, P = "plant_1", Q = "plant_2" })[kind])
  end)
  for i, one in ipairs(spots) do
    put(one[1], one[2], one[3], one[4], picture{ sprite = "mine_things:" .. things[place][i] .. "_1", fill = 0 },
      i == 2 and marks.timer("timer", 0.6))
  end
  for _, one in ipairs(finds) do
    put(one[1], one[2], 1, 1, item("find", find(one[3]), one[4] and marks[one[4]] "mark"))
  end
  put(0, 0, 7, 3, fog(1), fogCard("blocker", { { find "light_5" }, { find "own_4" }, { find "tools_6", "2" } }))
  put(0, 9, 3, 2, fog(2), fogCard("blocker", { { find "light_4" }, { find "own_2" } }, true))
  return inside
end
