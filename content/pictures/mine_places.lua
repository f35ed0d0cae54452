-- The mine's six places, one group each: the scenery around the board, and the pieces of the boards.
local board, gate = require "pictures/mine/board", require "pictures/mine/gate"
local canvas = require "pictures/garden/canvas"
local skins = require "pictures/mine/skins"

local view = require "templates/parts/places/mine_view"

-- A picture that begins at (0, 0), or at x and y. `scale` is in pixels per unit; tiled pictures need 2, otherwise the
-- tiles would have another size.
local function piece(name, w, h, scale, drawn, o)
  o = o or {}
  mark{ name, w = w, h = h, scale = scale, tile = not scale or nil, margin = o.margin,
    at(-(o.x or 0), -(o.y or 0), drawn) }
end

local function stone(name, drawn)
  begin()
  piece(name, 100, 100, 1.6, drawn, { margin = 16 })
end

for place, colors in ipairs(skins) do
  group{ "merge_miner_" .. place, quality = 90 }
  begin()
  local scenery = require("pictures/mine/places/" .. colors.name)()
  piece("scenery", canvas.w, canvas.h, 0.5, scenery, { x = canvas.left, y = canvas.top })
  -- The part above the board, at full resolution
  piece("view", view.w, view.h, 1, scenery, view)
  begin()
  piece("gate", canvas.w, 520, 1, gate(colors), { x = canvas.left, y = -220 })
  for i = 1, 2 do
    begin()
    piece("cell_" .. i, 96, 96, 2, board.cell(colors, i))
    stone("plant_" .. i, board.plant(colors, i))
  end
  for i = 1, 3 do stone("rock_" .. i, board.rock(colors, i)) end
  stone("lamp", board.lamp(colors))
  begin()
  piece("rocks", 200, 200, nil, board.rocks(colors))
  begin()
  piece("side", 120, 300, nil, board.side(colors))
  begin()
  piece("ledge", 960, 84, 1, board.ledge(colors))
  panel{ "bed", 30, w = 80, h = 160, corners = { 34, 34, 34, 34 }, tall = 1200, { 0, fill = colors.bed },
    { 0, edge = colors.shade, line = 5, opacity = 0.4 } }
end
