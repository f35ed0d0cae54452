-- The script of the mine's screen: its tutorial steps. `this` is the screen, Event the live event, LevelIndex the
-- place's index from 0.
import("Game", "DeduzUrazod")
dofile "things.lua"
dofile "/first_steps.lua"

local firstFog, hasDug, hasKeys
local clearedBefore  -- the number of removed blockers when another one could be removed; false if none can

local function at(cells)
  local objects = {}
  for i, cell in each(cells) do objects[#objects + 1] = cell.RectTransform end
  return objects, cells[0]
end
local function twins()
  for _, name in ipairs{ mines[LevelIndex + 1].chain, "light", "tools" } do
    local cells = FindUnlockedItems(letters(name) .. 1, 2, false)
    if cells then return at(cells) end
  end
end
-- Scrolls to distant cells first. Returns them once they are in view.
local function inSight(cells, focus, state)
  if cells and (state() or focus() and state()) then return at(cells) end
end
-- A barrier and what opens it, if both fit on the screen with the barrier in its middle.
local function door()
  local cells, rows = GetTutorialUnlockItem(), 3
  if not cells then return end
  local item, barrier = cells[0].RectTransform, cells[1].RectTransform
  if math.abs(item.WorldPosition.y - barrier.WorldPosition.y) < (rows + 0.5) * item.Size.y then return cells end
end

local steps = FirstSteps({
  { "merge_miner_merge", ends = "merge", leads = true, find = twins },
  { "merge_miner_fog", ends = "fog", leads = true, low = 40,
    find = function() return firstFog and { firstFog.Host } end },
  { "merge_miner_dig", ends = "dig", find = function()
    local canClear = clearedBefore == GetRemovedBlockersCount()
    local cart = not canClear and not twins() and GetTutorialEmitters(1)
    if cart then return at(cart) end
  end },
  { "merge_miner_tap_on_progress_panel", low = 60, find = function()
    return hasKeys and { this.Host:Find "prizePanel" }
  end },
  { "merge_miner_door", ends = "door",
    find = function() return inSight(door(), FocusOnUnlockItem, GetScrollUnlockItemState) end },
  { "merge_miner_rest", ends = "merge", find = function()
    local cells = hasDug and GetTutorialEndlessEmitter()
    if cells and cells[0].Item.IsEmitterLocked then
      return inSight(cells, FocusOnEndlessEmitter, GetScrollEndlessEmitterState)
    end
  end },
}, function() return this.HasItemOnCursor end)  -- a text could cover where the item is dropped

function extern_TryShowTutorial() return steps.look() end
-- Shows a step as soon as scrolling has ended. If the player acted first, no other step could scroll any more.
function extern_CheckTutorial()
  if this.InFocus and (GetScrollUnlockItemState() or GetScrollEndlessEmitterState()) then steps.show() end
end
function extern_PointHand(hand) steps.point(hand) end
function extern_PlacePopup(popup) steps.place(popup, 70) end  -- 70: keeps the button above a selected item visible
function extern_GetTutorialMode(name, isShown) return 1 end  -- the player may always scroll and drag

function extern_OnItemMerged(key) steps.did "merge" end
function extern_OnBarrierRemoved(cell) steps.did "door" end
function extern_OnClickActionDrop(cell)
  hasDug = true
  steps.did "dig"
  Container.Get "Game.ITutorial":SetCompleted "merge_miner_dig"  -- also if the player needed no help
end
function extern_OnBlockerActivated(fog) firstFog = firstFog or fog end
function extern_OnBlockerUnlockStateChanged(fog, canOpen)
  clearedBefore = canOpen and GetRemovedBlockersCount()
  steps.did "fog"
end
function extern_OnEventKeysChanged() hasKeys = GetRemovedBlockersCount() > 0 end
