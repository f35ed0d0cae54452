-- The script of the merge screen; `this` is the screen. Sets prices, decides what a merge produces besides the new
-- item, and counts the player's actions for the tutorial.
import("Game", "DeduzUrazod")
import("Game", "Game.MergeGames")

-- How often the player has done something since the screen was opened: done.merge, done.sell ...
done = {}
dofile "first_steps.lua"
local function count(what)
  done[what] = (done[what] or 0) + 1
  firstSteps.did(what)
end

function extern_IsSceneDragEnabled() return false end
function extern_OnDestroy()
  print(("The board is left after %d merges and %d orders"):format(done.merge or 0, done.order or 0))
end

-- --- Prices in diamonds, in proportion to the remaining time
local function part(price, whole, remaining)
  if price < 1 or whole < 1 or remaining < 1 then return 0 end
  return math.max(1, math.ceil(price * remaining / whole))
end
function extern_GetEmitterUnlockPrice(price, longestCycle, remaining) return part(price, longestCycle, remaining) end
function extern_GetBoxUnlockPrice(price, lockedTime, remaining) return part(price, lockedTime, remaining) end

-- The price of the next inventory slot: 10, 15, 20 ...
function extern_GetInventorySlotPrice(capacity) return math.max(10, 5 * (capacity - 4)) end

-- --- Gift boxes. Half of the items come from the player's own emitters, so that they are of use already. The keys of
-- chains that emitters produce begin with "a".
local otherItems = { "cG2", "cG2", "cG2", "cE2", "cE2", "cD1", "cD1" }
function extern_GetItemFromItemsBox(level, emitters)
  count "gift"
  local produced = {}  -- the chains of the player's emitters
  for _, emitter in each(emitters) do
    if emitter.Items then
      for _, item in each(emitter.Items) do produced[#produced + 1] = item.Key:match "^a%a" end
    end
  end
  if #produced > 0 and math.random(2) == 1 then return produced[math.random(#produced)] .. 4 end
  local item = otherItems[math.random(#otherItems)]
  local needsGold = not Container.Get("Game.IDecorLocationsManager").AllDecorsCompletedFlag
  return item == "cG2" and not needsGold and "cD1" or item
end

-- --- The merge tournament. Each merge adds points to the new item, as many as bots get for it. They count when the
-- item is given to a guest. Currency items have no points, since no order asks for them.
local chains  -- nil unless the tournament is running
local points = 0  -- of the two merged items, then also of the new one
local function addPoints(item)
  local isKnown, chain = chains:TryGetInfo(item.Type)
  if not isKnown or chain.Difficulty < 1 then return end
  points = points + math.floor(0.1 * 2 ^ (chain.Difficulty + 0.7 * (item.Level - 1)) + 0.5)
  if points > 0 then item:SetMergeTournamentReward(points) end
end
function extern_OnGameEventActivate(event)
  if event.Name ~= "event_merge_tournament" then return end
  chains = Container.Get("Game.MergeGames.MergeGame.IMergeGameResourceManager").Settings.ChainsInfo
end
function extern_OnGameEventFinished(event)
  if event.Name == "event_merge_tournament" then chains = nil end
end

-- --- Merges. The first two functions run before the new item is stored.
function extern_OnMergeItems(dragged, target)
  count "merge"
  points = dragged.MergeTournamentReward + target.MergeTournamentReward
end
function extern_HandleMergeItem(item)
  done.best = math.max(done.best or 0, item.Level)
  if chains then addPoints(item) end
end
function extern_IsNeedShowBubbleOnMerge(key, probability) return math.random(100) <= probability end

-- --- Other actions
function extern_OnReplaceItem(cell) count "exchange" end
function extern_OnEmitterClick(cell) count "emitter" end
-- Called when a tap takes an item out of a box, or collects a currency item.
function extern_OnCellDoubleClick(cell) count(cell.BoardItem.Settings.Box and "drop" or "tap") end
function extern_OnSellItem(cell) count "sell" end
function extern_OnClickStack() count "stack" end
function extern_OnClickBack() count "back" end
function extern_OnTaskCompleteByClick(order) count "order" end
-- Called when an item was selected: the tutorial hand may move on to its button.
function extern_OnUpdateCellInfo(item)
  chosen = item
  firstSteps.did "choose"
end

-- Called in every frame in which the screen has focus. Beginners see the rule of the game below the board, unless
-- somebody is speaking there. The rule's words are hidden below the bar of an item: while that appears, they would
-- show through.
local rule, words, bar, speaker
function extern_TryShowTutorial()
  local isNew = firstSteps.look()
  rule = rule or this.RootCanvas.Host:Find "rule"
  words = words or rule:Find "words"
  bar = bar or this.RootCanvas.Host:Find "itemInfoPanel"
  speaker = speaker or this.RootCanvas.Host:Find "speaker"
  rule:SetActive(Container.Get("Game.IPlayerGame").XpPointsHandler.Level <= 2 and speaker.Children.Count == 0)
  words:SetActive(not bar.IsActive)
  return isNew
end
