-- The game's own script: it makes most of the game's services, in an order that their constructors want.
import("Game", "DeduzUrazod")
import("Game", "DeduzUrazod.Actions")
import("Game", "DeduzUrazod.GameOn")
import("Game", "DeduzUrazod.HiddenObjects")
import("Game", "Game")
import("Game", "Game.GameEvents")
import("Game", "Game.GameTasks")
import("Game", "Game.MergeGames.MergeGame")
dofile "time_texts.lua"
dofile "ui/window_texts.lua"

local function register(interface, service)
    Container.Register(interface, service)
    return service
end

local windows = Container.Get("DeduzUrazod.IWindowsManager")

-- Windows that wait come in quiet moments: once the player has seen gains arrive, and restored parts stand.
local counters, trophyRoom, links
local function isRestoring()
    local scenes = Container.Get("DeduzUrazod.IScenesManager")
    return scenes.CurSceneName == "main_screen" and scenes.CurSceneObject.HasAnimations
end
function extern_OnUpdate()
    if counters and counters:IsQuiet() and not isRestoring() then windows:TryShowWindow() end
end

-- Once a start, when all that the program itself makes is there.
function extern_OnInit()
    DbFilePatcher():Execute()  -- a garden that support has mended comes with a new version
    Worker.Initialize()
    local rows = register("Game.MergeGames.MergeGame.IDbAccess", DbAccess())
    register("Game.IEveryDayEvent", EveryDayEvent())
    register("Game.IPlayerGame", PlayerGame())
    register("Game.IEnergyBoost", EnergyBoostHandler())
    -- Only made known: rewards may be paid in what events count.
    local events = register("Game.GameEvents.IGameEventsManager", GameEventsManager())
    register("Game.IEventCurrencies", events)

    -- What there is on the board. Its content is read when it is registered: rewards in there ask it for their items.
    local board = register("Game.MergeGames.MergeGame.IMergeGameResourceManager", MergeGameResourceManager(rows))
    register("Game.MergeGames.IMergeGameBaseResourceManager", board)
    board:OneTimeInit()

    register("Game.ICurrencyHelper", CurrencyHelper())
    register("Game.IPlayerActivityInspector", PlayerActivityInspector())  -- live events set their players' pace by it
    register("DeduzUrazod.GameOn.IGameOnManager", GameOnManager(Container.Get("Game.IPlayerGame").Name))
    local tournaments = register("Game.ITournamentManager", TournamentManager())
    register("DeduzUrazod.IBadgeHandler", BadgeHandler())
    events:Initialize()
    register("Game.ILootBoxManager", LootBoxManager())  -- stored boxes may hold all of the above
    register("Game.ICloudHelper", CloudHelper())
    local gardens = register("Game.IDecorLocationsManager", DecorLocationsManager())
    register("DeduzUrazod.HiddenObjects.IUIPanelsHandler", UIPanelsHandler())
    register("Game.IRateUsController", RateUsController())
    local kept = register("Game.IWindowsHelper", WindowsHelper())
    -- The next garden comes only by the window of the finished one: if that was lost, it waits here again.
    if gardens:IsCurrentLocationFinished() and not windows:IsWindowInQueue("WinDecorLocationCompleted") then
        kept:ShowDecorLocationCompletedWindow(gardens.CurrentLocationIndex)
    end

    trophyRoom = TrophyRoomHelper()  -- a new trophy calls the player to the garden

    board:RegisterTaskGenerators()
    register("DeduzUrazod.PaymentSystem.IValidationRequestProvider", ValidationRequestProvider())
    register("Game.IShopOffers", register("Game.IBankManager", BankManager()))
    register("Game.GameTasks.IGameTasksManager", GameTasksManager()):Initialize()
    register("Game.GameTasks.IDailyTasksHandler", DailyTasksHandler()):Initialize()
    register("Game.ITutorial", Tutorial())
    tournaments:ScheduleGameEventsUpdate(600, true)

    -- Links into the game wait until it can be played.
    links = register("Game.IDeeplinkProvider", DeeplinkProvider())
    local messages = register("Game.IInAppMessagesHandler", InAppMessagesHandler())
    register("Game.IGameDeeplinkHandler", GameDeeplinkHandler(links, messages))

    -- What scripts left to be done when the game was closed: their tags begin with "start_".
    Worker.Instance:RestorePendingActionsByTagMask("start_")
    -- Whoever wants to know of a new session listens by now.
    Container.Get("DeduzUrazod.ISessionManager"):SendPendingEvents()
end

-- The start is over: the first scene to play in is there, and the loading screen can go.
function extern_OnGameInitialized(loadingScreen)
    counters = Container.Get("Game.UI.ICurrencyUIHandlersManager")
    loadingScreen:OnStartChapter()
    loadingScreen:Destroy()
    links:OneTimeInit()
end
