-- Orders beside and after the story. An item of level n is worth 0.8 * 2 ^ (n - 1) energy, as in the story. `chains`
-- are the keys of the chains whose emitter the player has; `top` maps each chain to its last level.
local guests = { "rabbit", "bear", "panda", "fox", "cat", "koala", "frog", "tiger", "dog", "lion" }  -- as in the story
local turn  -- rotates the guests, so that none has two orders at once

local function order(items, reward, goldShare, random)
  local energy = 0
  for _, key in ipairs(items) do energy = energy + 0.8 * 2 ^ (tonumber(key:match "%d+") - 1) end
  reward.gold, reward.xp_points = math.floor(energy * goldShare + 1.5), math.floor(energy / 4 + 1.5)
  turn = ((turn or random(#guests)) + 3) % #guests
  return { CharName = guests[turn + 1], Items = items, Reward = reward,
    PiggyBankReward = math.max(1, math.floor(energy / 25 + 0.5)) }
end

-- Returns one item for each of these levels, each from the next chain in turn, but never a chain's last item. The remote
-- difficulty raises all levels.
local function pickItems(chains, top, levels, turn)
  local items = {}
  for i, level in ipairs(levels) do
    local chain = chains[(turn + i - 1) % #chains + 1]
    items[i] = chain .. math.min(level + _get_task_difficulty(), top[chain] - 1)
  end
  return items
end

-- Returns which of the three sizes a daily order has, or nil if it only pays gold. The reward shows that, while the levels
-- of the items also depend on the length of the chain and on the remote difficulty.
local function sizeOf(task)
  local size
  for _, item in each(task.Reward.Items) do
    if item.ItemType == RewardItemType.MergeGameItem then return item.Key == "cE1" and 1 or 3 end
    if item.Type == CurrencyType.Diamonds then size = 2 end
  end
  return size
end

afterStory = {
  -- Daily orders, from level 6 on: a short, a medium and a long one. Each size returns on the day after its last one was
  -- filled. They pay energy and diamonds, and all the same bonus of gold and experience: for whoever only has five minutes
  -- a day, that is half of what they earn. `current` are all open orders.
  DailyFromLevel = 6,
  Daily = function(level, chains, current, top, random)
    local more, diamonds = level < 10 and 0 or level < 24 and 1 or 2, level < 10 and 0 or level < 18 and 1 or 2
    local kinds = {
      { levels = { 4 + more }, reward = { diamonds = diamonds > 0 and diamonds or nil, mg_items = { cE1 = 1 } } },
      { levels = { 5 + more, 4 + more }, reward = { diamonds = 1 + diamonds } },
      { levels = { 6 + more }, reward = { diamonds = 2 + diamonds, mg_items = { cE2 = 1 } } },
    }
    local isOpen, count, isStoryOver = {}, 0, true
    for _, task in each(current) do
      if task.Type == TaskType.GameDay then isStoryOver = false end
      if task.Type == TaskType.EveryDay then
        count = count + 1
        isOpen[sizeOf(task) or 0] = true
      end
    end
    local new, turn = {}, random(#chains)
    local function add(levels, reward, goldShare)
      new[#new + 1] = order(pickItems(chains, top, levels, turn + 2 * #new), reward, goldShare, random)
      return new[#new].Reward
    end
    for i, kind in ipairs(kinds) do
      if not isOpen[i] then
        local reward = add(kind.levels, kind.reward, 0.2)
        reward.gold, reward.xp_points = reward.gold + (more > 0 and 100 or 40), reward.xp_points + 20
      end
    end
    -- Whoever completes the story before the gardens still needs gold.
    if isStoryOver and count < 4 then
      for _, levels in ipairs{ { 6, 5 }, { 7 }, { 6, 6 }, { 7, 5 }, { 7, 6 } } do add(levels, {}, 1) end
    end
    return new
  end,

  -- Asks for one item of a chain's last level (ItemsCount is 1). Pays diamonds by the length of the chain, and a level
  -- 2 emitter of that chain: merged with the player's own two, it makes the best one. `emitter` is nil for players who
  -- have that or can make it: they get a parcel or a gift instead, since further emitters could neither be merged nor
  -- sold and would fill the board. This order is generated again at each start, so the guest depends only on the chain.
  -- In endless mode, more diamonds replace most of the gold.
  MaxLevel = function(chain, level, emitter, isEndless, random)
    local diamonds = isEndless and { [7] = 3, [8] = 5, [9] = 9, [10] = 18 } or { [7] = 2, [8] = 3, [9] = 6, [10] = 12 }
    local item = emitter and emitter .. 2 or level < 8 and "bA1" or "bB1"
    local made = order({ chain .. level }, { diamonds = diamonds[level], mg_items = { [item] = 1 } },
      isEndless and 0.2 or 1, random)
    made.CharName = guests[chain:byte(2) % #guests + 1]
    return made
  end,

  -- When story and gardens are complete: twelve orders at a time, four of them visible. Gold buys nothing then. By turns,
  -- they also pay a diamond and energy, halfway a basket, and at the end a gift. All pay points of the Golden Sheaf
  -- tournament: a quarter of the level 1 items that they take.
  EndlessViewPort = 4,
  Endless = function(chains, top, random)
    local sizes = { { 5 }, { 6, 5 }, { 7 }, { 5, 4 }, { 6, 6 }, { 6 }, { 5, 5 }, { 7, 5 }, { 7 }, { 6, 4 }, { 5 },
      { 7, 6 } }
    local new, turn = {}, random(#chains)
    for i, levels in ipairs(sizes) do
      local reward = i == #sizes and { diamonds = 5, mg_items = { bB1 = 1 } }
        or i == 6 and { mg_items = { cE2 = 1, ei1 = 1 } } or i % 3 == 0 and { mg_items = { cE2 = 1 } }
        or i % 3 == 2 and { diamonds = 1 } or {}
      local items, merges = pickItems(chains, top, levels, turn + 2 * i), 0
      for _, key in ipairs(items) do merges = merges + 2 ^ (tonumber(key:match "%d+") - 1) end
      reward.ge_currency = { GameEventType.EndgameTournament, math.floor(merges / 4 + 0.5) }
      new[i] = order(items, reward, 0.15, random)
    end
    return new
  end,
}
