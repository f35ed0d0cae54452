-- The large objects of the mine, which cover several cells. The game enlarges pictures of the board by 1.15, so that
-- they fill their cells.
local skins, tools = require "pictures/mine/skins", require "pictures/mine/tools"
local Factor = 1.15

-- Emitter, endless emitter, sight and barrier of each place
local sizes = { { 2, 2 }, { 2, 2 }, { 3, 2 }, { 2, 1 } }
local names = require "templates/parts/places/mine"

-- The outlines of the four pieces into which a barrier breaks. They overlap, so that no gaps are visible before.
local breaks = { "M-110 -60H12L0 -24L14 6L-40 14L-110 4Z", "M4 -60H110V10L50 2L6 6L-8 -24Z",
  "M-110 -4L-40 6L6 -2L6 24L16 60H-110Z", "M6 -2L50 -6L110 2V60H8L-2 24Z" }

local function pieces(name, w, h, drawn)
  for i, form in ipairs(breaks) do
    begin()
    mark{ name .. "_piece_" .. i, w = w / 2 + 8, h = h / 2 + 4, scale = 1.75,
      at(i % 2 == 1 and w / 2 or 8, i < 3 and h / 2 or 4, cut(form, drawn()), 0.94 / Factor) }
  end
end

group{ "mine_things", single = true, quality = 90 }
for place, list in ipairs(names) do
  local things = require("pictures/mine/things/" .. skins[place].name)
  for i, name in ipairs(list) do
    local w, h = sizes[i][1] * 100 / Factor, sizes[i][2] * 100 / Factor
    begin()
    local drawn = (i == 4 and tools.shadow(190, 38) or "") .. things[name]()
    mark{ name .. "_1", w = w, h = h, scale = 1.75, at(w / 2, h / 2, drawn, 0.94 / Factor) }
    if i == 4 and not names.rises[name] then pieces(name, w, h, things[name]) end
  end
end
