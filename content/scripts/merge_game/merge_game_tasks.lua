-- Creates all orders: of the story, for a chain's last item, daily and endless ones. `this` is the reader that calls
-- these functions. What the guests order is in story.lua and after_story.lua.
for _, names in ipairs{ "DeduzUrazod", "Game", "Game.MergeGames", "Game.MergeGames.MergeGame" } do
  import("Game", names)
end
dofile "chains.lua"
dofile "story.lua"
dofile "after_story.lua"

local top, emitterOf = {}, {}  -- the last level and the emitter, by chain
for _, chain in ipairs(chains) do top[chain[1]] = chain[2] end
for _, emitter in ipairs(emitters) do emitterOf[emitter[3]] = emitter[1] end

-- Called when the player was assigned to another balance: its values apply from now on.
function extern_UpdateConfigs()
  reloadfile "story.lua"
  reloadfile "after_story.lua"
end

-- Checks the items first: the reward is calculated from their levels.
local function rewardOf(order)
  for _, key in ipairs(order.Items) do
    if not this.resm:ValidateItem(key) then error("an order asks for the unknown item " .. key) end
  end
  return Reward(order.Reward, "task")
end

local function fill(task, order)
  for _, key in ipairs(order.Items) do task:AddItem(key, this.resm) end
  return task
end

-- --- The story

function extern_GetGameDayTasksCount() return #story end

function extern_FetchGameDayTask(day)
  local known = story[day + 1]
  if not known then return nil end
  local task = GameDayTask(#known.Tasks, true)
  for _, count in ipairs(known.ViewPorts) do task:AddViewPort(count) end
  return task
end

-- The suitcase leads to the next day, so no single order does.
function extern_FetchGameDaySubTask(day, index)
  local known = story[day + 1]
  local order = known and known.Tasks[index + 1]
  if not order then return nil end
  local reward = rewardOf(order)
  return fill(GameDaySubTask(order.CharName, day, index, order.Required, false, reward, order.PiggyBankReward), order)
end

function extern_FetchGameDayTaskEmitters(day, items)
  for _, key in ipairs(story[day + 1] and story[day + 1].Emitters or {}) do
    local isKnown, item = BoardItem.TryCreate(key, this.resm)
    if not isKnown then error("a suitcase contains the unknown item " .. key) end
    items:Add(item)
  end
end

function extern_SearchGameDayTaskEmitters(start)
  for day = math.max(start, 0), #story - 1 do
    if story[day + 1].Emitters then return day end
  end
  return -1
end

-- --- Orders for a chain's last item

function extern_GetMaxLevelTaskChainKeys(keys)
  for chain, level in pairs(top) do keys:Add(chain .. level) end
end

-- Returns whether the player has made the emitter's best level, or will be able to merge it. That takes four emitters
-- of level 1, and one of level 2 counts as two. Three are enough here: the story brings two, the second one late, so
-- the fourth is still to come. Emitters in the stack count, too.
local function canMakeBest(emitter)
  if this.resm.PropsStorage:HasItem(emitter .. 3) then return true end
  local stack = Container.Get "Game.MergeGames.MergeGame.IDbAccess"
  local worth, sum = { [emitter .. 1] = 1, [emitter .. 2] = 2 }, 0
  local function add(key) sum = sum + (worth[key] or 0) end
  for _, key in each(this.resm:GetBoardAndInventoryItems(BoardItemsFetchMode.All)) do add(key) end
  for i = 0, stack:GetItemsCountInStack() - 1 do add(select(2, stack:TryGetTopItemFromStack(i))) end
  return sum >= 3
end

function extern_FetchMaxLevelTask(key)
  local chain, level = key:match "^(%a+)(%d+)$"
  if top[chain] ~= tonumber(level) then return nil end
  local emitter = emitterOf[chain]
  if canMakeBest(emitter) then emitter = nil end
  local order = afterStory.MaxLevel(chain, top[chain], emitter, this.resm.EndlessModeFlag, math.random)
  return MaxLevelTask(order.CharName, Reward(order.Reward, "task"), order.PiggyBankReward, key, 1, this.resm)
end

-- --- Daily and endless orders

-- Returns the chains that the player's emitters produce, sorted by key.
local function chainsOf(keys)
  local chains, isKnown = {}, {}
  for _, key in ipairs(keys) do
    local chain = key:match "^%a+"
    if top[chain] and not isKnown[chain] then
      isKnown[chain] = true
      chains[#chains + 1] = chain
    end
  end
  table.sort(chains)
  return chains
end

local function add(tasks, Kind, orders)
  for _, order in ipairs(orders) do
    tasks:Add(fill(Kind(order.CharName, rewardOf(order), order.PiggyBankReward), order))
  end
end

function extern_FetchEveryDayTasks(level, current, tasks, emitters)
  if level < afterStory.DailyFromLevel then return end
  local keys = {}
  for _, emitter in each(emitters) do
    if emitter.Items then
      for _, item in each(emitter.Items) do keys[#keys + 1] = item.Key end
    end
  end
  local chains = chainsOf(keys)
  if #chains > 0 then add(tasks, EveryDayTask, afterStory.Daily(level, chains, current, top, math.random)) end
end

function extern_GetEndlessTasksViewport() return afterStory.EndlessViewPort end

function extern_GetEndlessTasksEmitters(list)
  for _, emitter in ipairs(emitters) do list:Add(emitter[1] .. 1) end
end

function extern_FetchEndlessTasks(emitters, tasks)
  local keys = {}
  for _, emitter in each(emitters) do
    for _, item in each(emitter.DropList) do keys[#keys + 1] = item.Key end
  end
  local chains = chainsOf(keys)
  if #chains > 0 then add(tasks, EndlessTask, afterStory.Endless(chains, top, math.random)) end
end
