-- What there is on the merge board: chains of items, what each of them does, and how a new board looks. The program
-- reads it once at the start; `this` is whom it asks whether an item exists.
for _, names in ipairs{ "Game", "Game.MergeGames", "Game.MergeGames.Common", "Game.MergeGames.MergeGame" } do
    import("Game", names)
end

-- Chains by their letters: how many levels, the pictures' name, how hard its items are to get (0: nobody asks for them).
local chains = {
    { "aa", 10, "flowers", 1 }, { "ab", 9, "birds", 1 }, { "ac", 9, "fruit", 2 }, { "ad", 9, "sea", 2 },
    { "ae", 7, "boats", 3 }, { "af", 8, "sweets", 3 }, { "ag", 8, "homes", 4 },
}

-- What gives items, and the chain that it gives. After a cycle it rests until the time since its first item is over.
local emitters = {
    { "ea", "plant", "aa" }, { "eb", "nest", "ab" }, { "ec", "tree", "ac" }, { "ed", "bucket", "ad" },
    { "ee", "anchor", "ae" }, { "ef", "teapot", "af" }, { "eg", "toolbox", "ag" },
}
local cycle = { items = 60, seconds = 600 }
local weights = { 78, 18, 4 }  -- of its chain's first levels

-- Boxes: a number of items by weight. A gift must be unlocked first, which takes its time. The suitcase brings what the
-- story needs next, or else its own items in turn.
local boxes = {
    { "bA", "parcel", count = 5, items = { { "aa2", 3 }, { "ab2", 3 }, { "ac2", 2 }, { "ad2", 2 } } },
    { "bB", "gift", count = 4, seconds = 120, items = { { "aa4", 3 }, { "ab4", 3 }, { "ac3", 2 }, { "ad3", 2 } } },
    { "bM", "suitcase", source = "tasks", items = { { "ec1", 1 }, { "ed1", 1 } } },
}

-- A new board. "." is an empty cell, an item's key one in a web, "#" a closed cell.
local size = { 7, 9 }
local map = [[
#    #    #    ab4  #    #    #
#    #    ac3  aa3  ab3  #    #
#    ad2  .    .    .    ac2  #
#    ab2  .    .    .    aa2  #
aa4  .    .    .    .    .    ab3
#    .    .    .    .    ad1  #
#    ac2  ab1  .    aa1  ab2  #
#    #    ad3  aa3  ac3  #    #
#    #    #    ab4  #    #    #]]
-- What lies in the closed cells, in their order: it comes out in a web.
local hidden = [[
aa7  ac6  ab5       ad5  ac7  ab7
ab6  aa5                 ad4  aa6
ac4                           ab5
aa5                           ac4

ab5                           aa5
ad4                           ac5
aa6  ab5                 ac4  ad6
ad7  ac6  aa6       ab6  ad5  aa7]]
local atStart = { "ea1", "eb1", "bM1", "bA1", "bB1", "aa1", "aa1", "ab1", "ab1" }

local settingsCount = 0
local function addItem(settings, key, what)
    settings:AddChainItemSettings(what)
    settingsCount = settingsCount + 1
    settings:FillChainItemsMap(key, settingsCount)
end

local function addChains(settings)
    local function add(key, count, kind, picture, difficulty)
        settings.ChainsInfo:Add(key, ChainInfo(count, kind, "items", picture, kind == ChainType.Item, difficulty or 0))
    end
    for _, chain in ipairs(chains) do add(chain[1], chain[2], ChainType.Item, chain[3], chain[4]) end
    for _, emitter in ipairs(emitters) do add(emitter[1], 1, ChainType.Item, emitter[2]) end
    for _, box in ipairs(boxes) do add(box[1], 1, ChainType.Box, box[2]) end
end

local function addEmitter(settings, emitter)
    local what = ChainItemSettings()
    local gives = what:AddEmitterSettings(EmitterType.ConstOneByOne)
    gives.UnlockPrice = 10
    gives:AddCycle(cycle.items, cycle.seconds)
    for level, weight in ipairs(weights) do gives:AddDropItem(emitter[3] .. level, weight, this) end
    addItem(settings, emitter[1] .. 1, what)
end

local function addBox(settings, box)
    local what = ChainItemSettings()
    local holds = what:AddBoxSettings()
    if box.count then holds.ItemsCount = box.count end
    if box.seconds then holds.LockedTime = box.seconds end
    if box.source then holds.ItemsSource = box.source end
    for _, item in ipairs(box.items) do holds:AddItem(item[1], item[2], this) end
    addItem(settings, box[1] .. 1, what)
end

function extern_FetchSettings(settings)
    settings.BoardSize = Point(size[1], size[2])
    settings.BoardItemMoveTime, settings.BoardItemDropTime = 0.2, 0.5
    addChains(settings)
    for _, chain in ipairs(chains) do
        for level = 1, chain[2] do
            local what = ChainItemSettings()
            what.SellCost = level > 2 and (level - 2) ^ 2 // 1 | 0 or 0
            addItem(settings, chain[1] .. level, what)
        end
    end
    for _, emitter in ipairs(emitters) do addEmitter(settings, emitter) end
    for _, box in ipairs(boxes) do addBox(settings, box) end
    for key in map:gmatch "%S+" do settings:AddMapItem(key == "." and "" or key) end
    for _, key in ipairs(atStart) do settings:AddItemAtStart(key) end
end

-- One for each cell; all open beside a merge.
function extern_FetchBlockers(blockers)
    local next = hidden:gmatch "%S+"
    for key in map:gmatch "%S+" do
        local _, blocker = BlockerInfo.TryCreate(key == "#" and next() .. ".1" or "", this)
        blockers:Add(blocker)
    end
end

-- All items look the same everywhere.
function extern_FetchKeysWithIcons(keys) end

function extern_FetchCollections(collections)
    for i, chain in ipairs(chains) do
        collections:Add(CollectSettings(chain[1], 1, i, Reward({ diamonds = 5 }, "collection"), chain[2]))
    end
end
