-- The items of the merge board: their chains, what each item does, and the board of a new player. Loaded once at the
-- start; `this` can check whether an item exists. tests/game/first_hour.cpp shows how the game plays with these values:
-- run it after changing them.
for _, names in ipairs{ "Game", "Game.MergeGames", "Game.MergeGames.Common", "Game.MergeGames.MergeGame" } do
  import("Game", names)
end

dofile "chains.lua"

-- By the emitter's level: the weights of the produced item's levels, and of a parcel.
local weights = {
  { 780, 180, 30, parcel = 10 }, { 520, 340, 125, parcel = 15 }, { 280, 420, 280, parcel = 20 },
}
local restSeconds = 300  -- counted from the first item after the previous rest

-- The fountain throws out coins by itself, then rests; the basket disappears when it is empty.
local others = {
  { "eh", "fountain", EmitterType.ConstAllAtOnce, items = 3, seconds = 1800, gives = { { "cG1", 8 }, { "cD1", 1 } } },
  { "ei", "basket", EmitterType.Temporary, items = 8, seconds = 0,
    gives = { { "aa3", 2 }, { "ab3", 2 }, { "ac3", 2 }, { "ad3", 2 } } },
}

-- Boxes contain `count` items, chosen by weight. Those with `seconds` must be unlocked first, one box at a time. The
-- suitcase contains what the story needs next, otherwise its own items in turn. merge_game.lua chooses what is in a
-- gift. Parcels and unlocked gifts can be sold, for less than their content is worth: otherwise, players whose board and
-- inventory are full of them couldn't make any move.
local boxes = {
  { "bA", "parcel", count = 4, sell = 1, items = { { "aa3", 3 }, { "ab3", 3 }, { "cG1", 3 }, { "cE1", 2 } } },
  { "bB", "gift", count = 4, seconds = 120, sell = 1, source = "emitter_item", items = {} },
  { "bE", "gift_blue", count = 1, seconds = 60, items = { { "ee1", 1 } } },
  { "bF", "gift_pink", count = 1, seconds = 60, items = { { "ef1", 1 } } },
  { "bG", "gift_green", count = 1, seconds = 60, items = { { "eg1", 1 } } },
  { "bM", "suitcase", source = "tasks", items = { { "bB1", 1 }, { "ei1", 1 }, { "jA1", 1 } } },
}

-- Boosters work on items of all chains above: the wand raises an item by a level, the scissors cut it into three. Who
-- has no use for scissors can sell them: otherwise, they would fill the board within two months.
local boosters = { { "jA", "wand", ChainType.Joker }, { "sA", "scissors", ChainType.Scissors, sell = 1 } }

-- The value of each level, paid out by a tap.
local currencies = {
  { "cE", "energy", CurrencyType.Energy, { 5, 12, 30, 70, 160 } },
  { "cD", "diamonds", CurrencyType.Diamonds, { 1, 3, 7, 16, 36 } },
  { "cG", "gold", CurrencyType.Gold, { 5, 12, 30, 70, 160 } },
}

-- By the item's level. A sale pays a third of the gold that an order would pay; buying the bubble costs fewer diamonds
-- than the energy for the item.
local sellCost = { 0, 1, 1, 2, 4, 8, 16, 32, 64, 128 }
local bubbleCost = { [4] = 1, [5] = 2, [6] = 3, [7] = 5, [8] = 10, [9] = 20, [10] = 40 }

-- The board of a new player: "." is an empty cell, "#" a closed one, a key an item in a web. Each corner belongs to one
-- chain, whose items lie there until the story brings its emitter.
local size = { 7, 9 }
local map = [[
#    #    #    aa6  #    #    #
#    #    ab4  aa3  ab3  #    #
#    aa4  .    .    .    aa3  #
#    ab5  .    .    .    ab4  #
aa6  .    .    .    .    .    ab6
#    .    .    .    .    .    #
#    aa5  .    .    .    aa4  #
#    #    ab4  aa3  ab5  #    #
#    #    #    ab7  #    #    #]]
-- The content of the closed cells, in order. After the point: 1 if a merge next to the cell opens it, otherwise the
-- player level that does. The item is then in a web.
local hidden = [[
.12    ac4.4  ac3.1        ad3.1  ad4.6  .16
ac5.5  ac3.1                      ad3.1  ad5.7
ac4.1                                    ad4.1
ab4.1                                    aa4.1

cG1.3                                    cE1.3
af2.1                                    ae2.1
af4.8  af3.1                      ae3.1  ag4.9
.20    ag2.10 af2.1        ae2.1  ag3.11 .24]]
local atStart = { "ea1", "eb1", "bA1", "aa1", "aa1", "ab1", "ab1" }

-- Returns the key of an item, which must exist: C++ would skip an unknown one.
local function known(key)
  if not this:ValidateItem(key) then error("unknown item " .. key, 2) end
  return key
end

-- Adds the settings of one item.
local count = 0
local function addItem(settings, key, what)
  count = count + 1
  settings:AddChainItemSettings(what)
  settings:FillChainItemsMap(key, count)
end

local function addChains(settings)
  local function add(key, levels, kind, picture, difficulty)
    local takesBoosters = difficulty ~= nil
    settings.ChainsInfo:Add(key, ChainInfo(levels, kind, "items", picture, takesBoosters, difficulty or 0))
  end
  for _, chain in ipairs(chains) do add(chain[1], chain[2], ChainType.Item, chain[3], chain[4]) end
  for _, emitter in ipairs(emitters) do add(emitter[1], #weights, ChainType.Item, emitter[2]) end
  for _, emitter in ipairs(others) do add(emitter[1], 1, ChainType.Item, emitter[2]) end
  for _, box in ipairs(boxes) do add(box[1], 1, ChainType.Box, box[2]) end
  for _, booster in ipairs(boosters) do add(booster[1], 1, booster[3], booster[2]) end
  for _, currency in ipairs(currencies) do add(currency[1], #currency[4], ChainType.Currency, currency[2]) end
end

-- From level 4 on, a merge may produce a second item in a bubble. The player can buy it, or watch a rewarded ad if it
-- costs no more than the remote configuration allows. When the bubble bursts, a coin is left.
local function addPlain(settings, chain, level)
  local what = ChainItemSettings()
  what.SellCost = sellCost[level]
  if level > 3 then what:SetBubbleSettings(5, bubbleCost[level], true, "cG1") end
  addItem(settings, chain .. level, what)
end

local function addEmitter(settings, emitter, level)
  local what = ChainItemSettings()
  local gives = what:AddEmitterSettings(EmitterType.ConstOneByOne)
  gives.UnlockPrice = 3
  gives:AddCycle(emitter[4] + 10 * (level - 1), restSeconds)
  for given, weight in ipairs(weights[level]) do gives:AddDropItem(emitter[3] .. given, weight, this) end
  gives:AddDropItem("bA1", weights[level].parcel, this)
  addItem(settings, emitter[1] .. level, what)
end

local function addOther(settings, emitter)
  local what = ChainItemSettings()
  local gives = what:AddEmitterSettings(emitter[3])
  gives.UnlockPrice = 3
  gives:AddCycle(emitter.items, emitter.seconds)
  for _, item in ipairs(emitter.gives) do gives:AddDropItem(item[1], item[2], this) end
  addItem(settings, emitter[1] .. 1, what)
end

local function addBox(settings, box)
  local what = ChainItemSettings()
  local holds = what:AddBoxSettings()
  if box.count then holds.ItemsCount = box.count end
  if box.seconds then holds.LockedTime, holds.UnlockPrice = box.seconds, 2 end
  if box.source then holds.ItemsSource = box.source end
  what.SellCost = box.sell or 0
  for _, item in ipairs(box.items) do holds:AddItem(known(item[1]), item[2], this) end
  addItem(settings, box[1] .. 1, what)
end

local function addBooster(settings, booster)
  local what = ChainItemSettings()
  what.SellCost = booster.sell or 0
  addItem(settings, booster[1] .. 1, what)
end

local function addCurrency(settings, currency)
  for level, value in ipairs(currency[4]) do
    local what = ChainItemSettings()
    what:SetCurrency(currency[3], value)
    addItem(settings, currency[1] .. level, what)
  end
end

function extern_FetchSettings(settings)
  settings.BoardSize = Point(size[1], size[2])
  settings.BoardItemMoveTime, settings.BoardItemDropTime = 0.2, 0.5
  addChains(settings)
  for _, chain in ipairs(chains) do
    for level = 1, chain[2] do addPlain(settings, chain[1], level) end
  end
  for _, emitter in ipairs(emitters) do
    for level = 1, #weights do addEmitter(settings, emitter, level) end
  end
  for _, emitter in ipairs(others) do addOther(settings, emitter) end
  for _, box in ipairs(boxes) do addBox(settings, box) end
  for _, booster in ipairs(boosters) do addBooster(settings, booster) end
  for _, currency in ipairs(currencies) do addCurrency(settings, currency) end
  for key in map:gmatch "%S+" do settings:AddMapItem(key == "." and "" or key) end
  for _, key in ipairs(atStart) do settings:AddItemAtStart(known(key)) end
end

-- One blocker for each cell.
function extern_FetchBlockers(blockers)
  local next = hidden:gmatch "%S+"
  for key in map:gmatch "%S+" do
    local content = key == "#" and next() or ""
    local isKnown, blocker = BlockerInfo.TryCreate(content, this)
    if not isKnown then error("a closed cell can't contain " .. content) end
    blockers:Add(blocker)
  end
end

-- No item has a separate icon: all places show its picture on the board.
function extern_FetchKeysWithIcons(keys) end

function extern_FetchCollections(collections)
  for i, chain in ipairs(chains) do
    collections:Add(CollectSettings(chain[1], chain[5], i, Reward({ diamonds = 5 }, "collection"), chain[2]))
  end
end
