-- The tutorial steps of the merge board, in order. `this` is the screen; `done` counts the player's actions there.
import("Game", "Game")
dofile "/first_steps.lua"

local function at(first, second, third)
  return { first.RectTransform, second and second.RectTransform, third and third.RectTransform }, first
end
local function one(key)
  local found = this.Board:FindItems(key, false, 1)
  if found then return at(found[0]) end
end
local function two(key)
  local found = this.Board:FindItems(key, false, 2)
  if found then return at(found[0], found[1]) end
end
-- Whether a card is completely visible: the row of orders may be wider than the screen.
local function isInView(place) return math.abs(place.WorldPosition.x) + place.Size.x / 2 < 384 end
local function order(fits)
  for _, card in each(this.TaskBoard.Cells) do
    local place = card.RectTransform
    if card.Task and isInView(place) and fits(card) then return { place } end
  end
end
local function part(name)
  local found = this.RootCanvas.Host:Find(name)
  if found.IsActiveInHierarchy then return { found } end
end
local function ribbonPart(name)
  local found = part(name)
  return found and isInView(found[1]) and found
end
-- For steps that put a new item on the board
local function hasRoom() return this.Board:HasFreeCells(1) end

-- Returns a closed cell that a merge in this cell would open
local function closedNeighbour(cell)
  for _, beside in each(this.Board:GetCellsInCross(cell.Index)) do
    if beside.BoardItem.BlockLevel == 1 then return beside end
  end
end
-- Finds an item that no order needs and its twin in a web. `neighbour` may return a cell beside the twin, which the text
-- then doesn't cover either, or reject the twin by returning nothing.
local function withTwinInWeb(neighbour)
  for _, key in ipairs{ "aa3", "ab3", "aa4", "ab4", "ab5", "aa5" } do
    local found = this.Board:FindUnLockedAndLockedItems(key)
    local isSpare = found and (not found[0].BoardItem.TaskMark or two(key))
    local beside = isSpare and neighbour and neighbour(found[1])
    if isSpare and (beside or not neighbour) then return at(found[0], found[1], beside) end
  end
end

local function money(currency) return Container.Get "Game.IPlayerGame":GetCurrencyValue(currency) end

local function ready() return order(function(card) return card.BtnCompleteVisible end) end
-- Finds the card of an order for exactly this item, if the player doesn't have it yet.
local function waitsFor(key)
  return order(function(card)
    local items = card.Task.Items
    return items.Count == 1 and items[0].Key == key and not card.BtnCompleteVisible
  end)
end

firstSteps = FirstSteps({
  { "merge_game_merge", ends = "merge", leads = true, find = function() return two "aa1" end },
  { "merge_game_complete_task", ends = "order", leads = true,
    find = function() return ready() and { ready()[1]:Find "btnComplete" } end },
  { "merge_game_merge_again", ends = "merge", soon = true,
    find = function() if waitsFor "ab2" then return two "ab1" end end },
  { "merge_game_emitter", ends = "emitter", leads = true,
    find = function()
      local isThirdThere = order(function(card) return not card.Task.Items[0].Key:find "^a[ab]2$" end)
      local canTap = money(CurrencyType.Energy) > 0
      if canTap and isThirdThere and not two "aa1" and not ready() then return one "ea1" end
    end },
  { "merge_game_energy", ends = "emitter", find = function() return (done.emitter or 0) >= 3 and {} end },
  { "merge_game_wish", ends = "merge", low = 70, find = function() return waitsFor "aa3" end },
  { "merge_game_blocker", ends = "merge", find = function() return withTwinInWeb(closedNeighbour) end },
  { "merge_game_web", ends = "merge", find = withTwinInWeb },
  { "merge_game_box", ends = "drop",
    find = function()
      if not hasRoom() then return end
      local box, cell = one "bA1"
      return box and part "btnOpenChest" or box, cell
    end },
  { "merge_game_stack", ends = "stack", low = 20,
    find = function() return hasRoom() and ribbonPart "stack" and { part "stack"[1]:Find "button" } end },
  { "merge_game_two_wishes", ends = "order", low = 70,
    find = function()
      return order(function(o)
        return o.Task.CharName == "fox" and o.Task.Items.Count == 2 and o.TaskMarkValue > 0
      end)
    end },
  { "merge_game_currency", ends = "tap", find = function() return one "cG1" end },
  { "merge_game_go_to_garden",
    find = function()
      return Container.Get "Game.IDecorLocationsManager":GetStagesToComplete() > 0 and part "btnBack"
    end },
  { "merge_game_suitcase", ends = "drop", find = function() if hasRoom() then return one "bM1" end end },
  { "merge_game_sell",
    find = function()
      local isItem = chosen and chosen.Key and chosen.Key:find "^a"  -- a parcel should rather be opened
      local isSpare = isItem and not this.Board:FindMarkedItem(chosen.Key)
      return isSpare and this.Board:GetFreeCellsCount() <= 2 and part "btnSellItem"
    end },
  { "merge_game_rest", ends = "tap",
    find = function() return money(CurrencyType.Energy) < 1 and part "energyInfo/plus" end },
  { "merge_game_daily_tasks", low = 60, find = function() return ribbonPart "dailyCard" end },
}, function() return this.HasItemOnCursor end)  -- a text could cover where the item is dropped

function extern_PointHand(hand) firstSteps.point(hand) end
function extern_PlacePopup(popup) firstSteps.place(popup) end
