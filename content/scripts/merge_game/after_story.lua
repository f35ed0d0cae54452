-- Orders beside the story and after it. An item of level n counts for 0.8 * 2 ^ (n - 1) energy, as in the story.
-- `chains` are the letters of those whose emitter the player has, `top` tells each chain's last level.
local guests = { "rabbit", "bear", "panda", "fox", "cat", "koala", "frog", "tiger", "dog", "lion" }  -- those of the story
local turn  -- so that nobody stands there twice

local function order(items, reward, goldShare, random)
  local energy = 0
  for _, key in ipairs(items) do energy = energy + 0.8 * 2 ^ (tonumber(key:match "%d+") - 1) end
  reward.gold, reward.xp_points = math.floor(energy * goldShare + 1.5), math.floor(energy / 4 + 1.5)
  turn = ((turn or random(#guests)) + 3) % #guests
  return { CharName = guests[turn + 1], Items = items, Reward = reward,
    PiggyBankReward = math.max(1, math.floor(energy / 25 + 0.5)) }
end

-- Items of these levels, each from the next chain, so that all have their turn; never a chain's last item.
local function from(chains, top, levels, turn)
  local items = {}
  for i, level in ipairs(levels) do
    local chain = chains[(turn + i - 1) % #chains + 1]
    items[i] = chain .. math.min(level, top[chain] - 1)
  end
  return items
end

afterStory = {
  -- Every day from level 6 on: a short one, a middle one and a long one, but never more than three at a time. They pay
  -- in energy and diamonds; gold is the story's.
  DailyFromLevel = 6,
  Daily = function(level, chains, pending, top, random)
    local more = level < 10 and 0 or level < 18 and 1 or 2
    local wishes = {
      { levels = { 4 + more }, reward = { mg_items = { cE1 = 1 } } },
      { levels = { 5 + more, 4 + more }, reward = { diamonds = 1 } },
      { levels = { 6 + more }, reward = { diamonds = 2, mg_items = { cE2 = 1 } } },
    }
    local new, turn = {}, random(#chains)
    for i = pending + 1, 3 do
      new[#new + 1] = order(from(chains, top, wishes[i].levels, turn + 2 * i), wishes[i].reward, 0.2, random)
    end
    return new
  end,

  -- One piece of a chain's last item is enough: ItemsCount is 1. It brings diamonds by the length of the chain, and the
  -- better one of what gives the chain. With the player's own two it makes the best. The order is made anew at each start:
  -- each chain has its guest, who is still the same then.
  MaxLevel = function(chain, level, random)
    local diamonds = { [7] = 2, [8] = 3, [9] = 6, [10] = 12 }
    local made = order({ chain .. level },
      { diamonds = diamonds[level], mg_items = { [chain:gsub("^a", "e") .. 2] = 1 } }, 1, random)
    made.CharName = guests[chain:byte(2) % #guests + 1]
    return made
  end,

  -- When story and garden are done: a dozen at a time, four of them on the ribbon. Every third brings energy, the last
  -- one a gift. All bring points of the tournament that is only for now: a quarter of what the items take to grow.
  EndlessViewPort = 4,
  Endless = function(chains, top, random)
    local sizes = { { 5 }, { 6, 5 }, { 7 }, { 5, 4 }, { 6, 6 }, { 6 }, { 5, 5 }, { 7, 5 }, { 7 }, { 6, 4 }, { 5 },
      { 7, 6 } }
    local new, turn = {}, random(#chains)
    for i, levels in ipairs(sizes) do
      local reward = i == #sizes and { diamonds = 5, mg_items = { bB1 = 1 } }
        or i % 3 == 0 and { mg_items = { cE2 = 1 } } or i % 6 == 1 and { diamonds = 1 } or {}
      local items, merges = from(chains, top, levels, turn + 2 * i), 0
      for _, key in ipairs(items) do merges = merges + 2 ^ (tonumber(key:match "%d+") - 1) end
      reward.ge_currency = { GameEventType.EndgameTournament, math.floor(merges / 4 + 0.5) }
      new[i] = order(items, reward, 0.2, random)
    end
    return new
  end,
}
