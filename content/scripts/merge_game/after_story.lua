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

afterStory = {
  -- Daily orders, from level 6 on: a short, a medium and a long one, and never more than three open at a time. They pay
  -- in energy and diamonds, since gold is mainly earned in the story. As they grow, each pays more diamonds.
  DailyFromLevel = 6,
  Daily = function(level, chains, pending, top, random)
    local more = level < 10 and 0 or level < 18 and 1 or 2
    local kinds = {
      { levels = { 4 + more }, reward = { diamonds = more > 0 and more or nil, mg_items = { cE1 = 1 } } },
      { levels = { 5 + more, 4 + more }, reward = { diamonds = 1 + more } },
      { levels = { 6 + more }, reward = { diamonds = 2 + more, mg_items = { cE2 = 1 } } },
    }
    local new, turn = {}, random(#chains)
    for i = pending + 1, 3 do
      new[#new + 1] = order(pickItems(chains, top, kinds[i].levels, turn + 2 * i), kinds[i].reward, 0.2, random)
    end
    return new
  end,

  -- Asks for one item of a chain's last level (ItemsCount is 1). Pays diamonds by the length of the chain, and a level
  -- 2 emitter of that chain: merged with the player's own two, it makes the best one. `emitter` is nil for players who
  -- have that or can make it: they get a parcel or a gift instead, since further emitters could neither be merged nor
  -- sold and would fill the board. This order is generated again at each start, so the guest depends only on the chain.
  MaxLevel = function(chain, level, emitter, random)
    local diamonds = { [7] = 2, [8] = 3, [9] = 6, [10] = 12 }
    local item = emitter and emitter .. 2 or level < 8 and "bA1" or "bB1"
    local made = order({ chain .. level }, { diamonds = diamonds[level], mg_items = { [item] = 1 } }, 1, random)
    made.CharName = guests[chain:byte(2) % #guests + 1]
    return made
  end,

  -- When story and gardens are complete: twelve orders at a time, four of them visible. Every third pays energy, the
  -- last one a gift. All pay points of the Golden Sheaf tournament: a quarter of the level 1 items that they take.
  EndlessViewPort = 4,
  Endless = function(chains, top, random)
    local sizes = { { 5 }, { 6, 5 }, { 7 }, { 5, 4 }, { 6, 6 }, { 6 }, { 5, 5 }, { 7, 5 }, { 7 }, { 6, 4 }, { 5 },
      { 7, 6 } }
    local new, turn = {}, random(#chains)
    for i, levels in ipairs(sizes) do
      local reward = i == #sizes and { diamonds = 5, mg_items = { bB1 = 1 } }
        or i % 3 == 0 and { mg_items = { cE2 = 1 } } or i % 6 == 1 and { diamonds = 1 } or {}
      local items, merges = pickItems(chains, top, levels, turn + 2 * i), 0
      for _, key in ipairs(items) do merges = merges + 2 ^ (tonumber(key:match "%d+") - 1) end
      reward.ge_currency = { GameEventType.EndgameTournament, math.floor(merges / 4 + 0.5) }
      new[i] = order(items, reward, 0.2, random)
    end
    return new
  end,
}
