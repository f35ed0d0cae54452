-- The script of the main screen; `this` is the screen. Decides where buttons lead, and counts actions for the tutorial.
import("Game", "DeduzUrazod")
import("Game", "Game")

dofile "/first_steps.lua"

done = {}

local function part(name)
  local found = this.Host:Find(name)
  return found and found.IsActiveInHierarchy and found
end
-- Returns where the player drags the selected stage's tool; nil if no stage is selected.
local function restoreSpot()
  local first = this.Host:Find "restoreSpot"
  if not first then return end
  for _, stage in each(first.Parent.Parent.Children) do
    local place = stage:Find "restoreSpot"
    if place and place.IsActiveInHierarchy then return place end
  end
end
local resources = Container.Get "Game.MergeGames.MergeGame.IMergeGameResourceManager"
local function isRestored(what) return done[what] and not this.HasAnimations end  -- and all animations have ended
local steps = FirstSteps{
  -- Comes first: the player may have tapped another sign than the one that the next step points at.
  { "main_screen_restore", ends = "stage", soon = true, find = function()
    local place = restoreSpot()
    local price = place and place.Parent:Find "affordable"
    return price and price.IsActiveInHierarchy and { place.Parent:Find "actionIcon", place }
  end },
  { "main_screen_click_on_decor_action", ends = "stage", leads = true, find = function()
    local price = part "affordable"  -- of the first stage that the player can afford
    return price and { price.Parent }
  end },
  { "main_screen_restored", ends = "play", soon = true, find = function() return isRestored "cottage" and {} end },
  { "main_screen_click_on_play_button", ends = "play", leads = true,
    find = function() return isRestored "stage" and part "btnPlay" and { part "btnPlay" } end },
  { "main_screen_finds", ends = "play", find = function()
    local books = part "btnCollections"
    local isBusy = this.HasAnimations or Container.Get "Game.IDecorLocationsManager":GetStagesToComplete() > 0
    return books and not isBusy and resources:GetCollectionsRewardCount() >= 5 and { books }
  end },
}

local function count(what)
  done[what] = (done[what] or 0) + 1
  steps.did(what)
end
function extern_PointHand(hand) steps.point(hand) end

function extern_OnClickPlay()
  count "play"
  Container.Get("DeduzUrazod.IScenesManager"):SwitchScene("merge_game")
end

function extern_CheckTutorial() count "check" end
function extern_OnUpdate() if this.InFocus then steps.look() end end

function extern_OnDecorStageCompleted()
  local place = restoreSpot()
  done.cottage = place and place.Parent.Name == "stage_cottage"
  count "stage"
end
