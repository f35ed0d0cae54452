-- The layout of mine boards, the same for all six places: cells of 96 units with gaps of 4. What each place looks like
-- is in content/templates/parts/mine_pieces.lua.
import("Game", "Game.MergeGames.MergeMiner")

-- The scenery of the place is visible above the first row.
local left, right, top, bottom = 34, 34, 470, 60

-- { name on the map, kind of piece, whether it is drawn above the lamps' light }. "rock" covers any number of cells,
-- all others one.
local walls = {
  { "rock", UiElement.BoardWall1, true }, { "rock1", UiElement.BoardWall1L, true },
  { "rock2", UiElement.BoardWall1R, true }, { "rock3", UiElement.BoardWall1T, true },
  { "lamp", UiElement.BoardWall2, false },
  { "plant1", UiElement.BoardWallC1, true }, { "plant2", UiElement.BoardWallC2, true },
}

function extern_GetSkinSettings(skin)
  local settings = _create_build_settings(96, 96, 4, 4)
  _settings_set_back_offset(settings, left, right, top, bottom)
  for _, wall in ipairs(walls) do
    local piece = _settings_add_wall(settings, table.unpack(wall))
    -- A piece is 4 units wider than its cell.
    _wall_set_pos_offset(piece, -2, 2)
  end
  -- Offsets of the masks that clip an item behind a wall to its visible part: above a ledge, beside its left end,
  -- beside its right end, above a single stone.
  for mask = 1, 4 do _settings_add_wall_mask_pos(settings, mask, 0, 0) end
  return settings
end
