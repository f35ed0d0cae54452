-- The parts of the mine's board: templates that C++ copies for each place, and animations of the items.
local item, marks, fogCard = include "parts/mine_item", include "parts/mine_marks", include "parts/mine_fog_card"
local things = include "parts/places/mine"

-- The pointer area also covers the gap around the cell, so that an item can be dropped there. It grows with the cell,
-- since some items cover several.
local function cell(name, content)
  return box{ name, UiBoardCell{ dropItemAnim = "effects/drop_item", mergeItemAnim = "effects/merge_item" },
    size = 96, box{ Pointer{}, fill = -2 }, content }
end
-- An item half hidden behind a wall
local behindWall = box{ "wallMask", Mask{}, size = 96, box{ "content", size = 96, item "item" } }

-- A point on its way to the sign
local function coin(name)
  return box{ name, size = 64, picture{ sprite = "glow", size = 110, tint = "#FFE07A" },
    picture{ sprite = "icons:key", fill = 0 } }
end

local function ofEachPlace(name) return each(6, function(place) return "mine/" .. name .. "_" .. place end) end

local figures = {}
local function moves(name, ...)
  for _, how in ipairs{ ... } do figures[#figures + 1] = "effects/" .. name .. "_1_" .. how end
end
moves("prize_box", "idle", "open", "disappear")
for _, names in ipairs(things) do
  local emitter, endless, _, barrier = table.unpack(names)
  moves(emitter, "idle", "open", "disappear")
  moves(endless, "idle", "open")
  moves(barrier, "idle", "open")
end

return {
  figures = SkeletonAnimContainer{ animAssets = figures },
  pieces = UiElementsFactory{ templates = {
    BoardBack = ofEachPlace "back", CellBack1 = ofEachPlace "cell_1", CellBack2 = ofEachPlace "cell_2",
    BoardWall1 = ofEachPlace "rocks", BoardWall1L = ofEachPlace "rock_1", BoardWall1R = ofEachPlace "rock_2",
    BoardWall1T = ofEachPlace "rock_3", BoardWall2 = ofEachPlace "lamp", BoardWallC1 = ofEachPlace "plant_1",
    BoardWallC2 = ofEachPlace "plant_2", BoardShadow = { "mine/fog_shade" }, BoardFog1 = { "mine/fog_1" },
    BoardFog2 = { "mine/fog_2" }, BoardFog3 = { "mine/fog_3" },
    -- For scripts
    Item = { "itemPrefab" }, ItemsMark = { "itemsMark" }, ItemFill = { "itemFill" }, TaskMark = { "taskMark" },
    TimerPanel = { "timerPanel" }, BoardCell = { "boardCell" }, BoardCellWithMask = { "boardCellWithMask" },
    RectBlocker = { "rectBlocker" }, EmitterCoin = { "emitterCoin" }, CellDrop = { "effects/drop_item" },
    CellMergeItems = { "effects/merge_item" } } },
  templates = { template(cell("boardCell", item "item")),
    template(cell("boardCellWithMask", behindWall)), template(item "itemPrefab"), template(fogCard "rectBlocker"),
    template(coin "emitterCoin"), template(marks.task "taskMark"), template(marks.more "itemsMark"),
    template(marks.timer "timerPanel"), template(marks.fill "itemFill") },
}
