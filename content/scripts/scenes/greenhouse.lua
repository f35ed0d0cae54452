-- The greenhouse in the rain: when the player has found twelve objects, the sun comes out. A key opens the drawer, and
-- a dry rose must be watered before the last butterfly appears. Every second search takes place at night, by
-- torchlight. `this` is the HoLocation.
import("Game", "DeduzUrazod")
import("Game", "DeduzUrazod.HiddenObjects")
import("Game", "DeduzUrazod.Audio")
import("Game", "Game")

local places = { key = "drawer", watering_can = "rose" }
local isOpen, isWatered

local function show(name, isShown) this:SetItemActive(name, isShown) end

-- Each visit starts a new search.
function extern_OnActivate()
    isOpen, isWatered = false, false
    for name in pairs(places) do
        if Inventory.Instance:HasItem(name) then Inventory.Instance:Remove(name, false) end
    end
    this:ResetState()
    show("rainbow", false)
    show("rose_new", false)
    AmbientPlayer.Instance:Stop("meadow", true)  -- still playing if the previous search was completed
    local isNight = this.CompletionCount % 2 == 1
    show("darkness", isNight)
    if this.EntryCount == 0 then this:Say("LOOK_ROUND") end
    if not isNight then return end
    this:SoundPlay("torch")
    this:Say("NIGHT")
end

function extern_OnPreprocessSearchList() this:IncludeToSearchList("butterflies", false) end
function extern_GetAmountOfItemsToFind() return 12 end

function extern_OnFocus()
    if not isWatered then show("butterfly_3", false) end
end

-- --- Tools

function extern_GetPlaceForTool(tool) return places[tool] end

local function openDrawer()
    isOpen = true
    this:SoundPlay("drawer")
    Container.Get("DeduzUrazod.IScenesManager"):OpenCloseup("greenhouse_drawer")
end

local function waterRose()
    isWatered = true
    this:SoundPlay("water")
    this:FadeItem("rose_dry", false)
    this:FadeItem("rose_new", true)
    this:FadeItem("butterfly_3", true)
end

-- Handles a tap on something that needs a tool.
local function tapTarget(target, tool, use, otherwise)
    if Inventory.Instance:HasItem(tool) then this:UseTool(tool, target, use)
    else this:Say(otherwise) end
end

function extern_OnClickItem(item)
    local name = item.Name
    if places[name] then this:TakeTool(item)
    elseif name == "drawer" and isOpen then openDrawer()
    elseif name == "drawer" then tapTarget(item, "key", openDrawer, "LOCKED")
    elseif name == "rose" and not isWatered then tapTarget(item, "watering_can", waterRose, "THIRSTY")
    else return false end
    return true
end

-- Called when the player drops a tool that was dragged out of the panel.
function extern_OnClickWithItemOnCursor()
    local place = this:GetItem(places[this.ItemOnCursor.Name])
    return this:IsItemOnCursorOver(place) and extern_OnClickItem(place)
end

-- When only the last butterfly is missing, the hint points at what makes it appear.
function extern_ModifyHintObject(id)
    if id or isWatered then return id end
    return this:GetItem(Inventory.Instance:HasItem("watering_can") and "rose" or "watering_can").Id
end

function extern_OnMessage(message)
    if message == "drawer_searched" then this:GiveHint() end
end

-- --- The end

function extern_SearchComplete() this:SerializeFoundItems() end

-- Pays gold only once a day, so that a player without energy can take a break instead of searching on for gold. Another
-- time zone can set the date back by up to two days, which doesn't make it a new one.
local function todaysReward()
    local today = math.floor(TavroTime.Now.Ticks / 864000000000)
    local ahead = DataAccess.GlobalValueGet("greenhouse_paid", 0) - today
    if ahead >= 0 and ahead <= 2 then return nil end
    DataAccess.GlobalValueSet("greenhouse_paid", today)
    return Reward({ gold = this.CompletionCount % 2 == 0 and 40 or 60 }, "greenhouse")
end

-- The reward is paid at once; its window opens after the celebration.
function extern_AllObjectsFound()
    local reward = todaysReward()
    if reward then Container.Get("Game.ICurrencyHelper"):Reward(reward) end
    if this:GetItem("darkness").Active then this:FadeItem("darkness", false) end
    this:Complete()
    this:FadeItem("rain", false)
    show("ripples", false)
    AmbientPlayer.Instance:Stop("rain", true)
    AmbientPlayer.Instance:Play("meadow", 1, true, true)
    this:FadeItem("rainbow", true)
    this:Say("ALL_FOUND")
    this:Celebrate(function()
        if reward then Container.Get("DeduzUrazod.IWindowsManager"):OpenWindowLua("WinReward", { reward }) end
    end)
end

function extern_OnPenaltyForBadClicks() this:PointAtHints() end
