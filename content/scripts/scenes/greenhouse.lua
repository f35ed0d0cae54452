-- The greenhouse in the rain: the player looks for twelve things, and then the sun comes back. `this` is its HoLocation.

local function show(name, isShown) this:SetItemActive(name, isShown) end

-- Each visit is a new search.
function extern_OnActivate()
    this:ResetState()
    show("rainbow", false)
    show("rose_new", false)
    show("butterfly_3", false)
end

function extern_GetAmountOfItemsToFind() return 12 end

function extern_SearchComplete() this:SerializeFoundItems() end
function extern_AllObjectsFound()
    this:Complete()
    this:FadeItem("rain", false)
    this:FadeItem("rainbow", true)
    this:Celebrate()
end

function extern_OnPenaltyForBadClicks() this:PointAtHints() end
