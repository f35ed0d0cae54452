-- The game's root script. Creates most of the game's services, in the order in which they depend on each other.
import("Game", "DeduzUrazod")
import("Game", "DeduzUrazod.Actions")
import("Game", "DeduzUrazod.GameOn")
import("Game", "DeduzUrazod.HiddenObjects")
import("Game", "Game")
import("Game", "Game.GameEvents")
import("Game", "Game.GameTasks")
import("Game", "Game.MergeGames.MergeGame")
import("Game", "Game.UI")
dofile "time_texts.lua"
dofile "ui/window_texts.lua"

local function register(interface, service)
    Container.Register(interface, service)
    return service
end

local windows = Container.Get("DeduzUrazod.IWindowsManager")

-- Queued windows open in quiet moments: the player isn't dragging anything, and no reward is flying to its counter. In the
-- garden, they also wait until its bars are visible, since their own rewards fly to counters there.
local counters, links
local function isGardenBusy()
    local scenes = Container.Get("DeduzUrazod.IScenesManager")
    if scenes.CurSceneName ~= "main_screen" then return false end
    local garden = scenes.CurSceneObject
    return garden.HasAnimations or garden.VMode ~= ViewMode.Default
end
function extern_OnUpdate()
    if counters and counters:IsQuiet() and not isGardenBusy() and not windows:IsPlayerBusy() then
        windows:TryShowWindow()
    end
end

-- Called once per start, after the services written in C++ have been registered.
function extern_OnInit()
    DbFilePatcher():Execute()  -- applies a database that support has repaired
    Worker.Initialize()
    register("Game.MergeGames.MergeGame.IDbAccess", DbAccess())
    register("Game.IEveryDayEvent", EveryDayEvent())
    register("Game.IPlayerGame", PlayerGame())
    -- Registered now, initialised below: rewards may contain event currencies.
    local events = register("Game.GameEvents.IGameEventsManager", GameEventsManager())
    -- The items of the merge board.
    local board = register("Game.MergeGames.MergeGame.IMergeGameResourceManager", MergeGameResourceManager())
    register("Game.ICurrencyHelper", CurrencyHelper())
    register("Game.UI.ICurrencyUIHandlersManager", CurrencyUIHandlersManager())
    register("Game.UI.IRewardsAnimationHandler", RewardsAnimationHandler())
    register("Game.UI.ITopPanel", TopPanel())
    -- Adds the player's progress to all analytics events, so it comes before the services that send some.
    local gardens = register("Game.IDecorLocationsManager", DecorLocationsManager())
    register("Game.IPlayerActivityInspector", PlayerActivityInspector())  -- live events adapt their bots to it
    register("DeduzUrazod.GameOn.IGameOnManager", GameOnManager(Container.Get("Game.IPlayerGame").Name))
    local tournaments = register("Game.ITournamentManager", TournamentManager())
    register("DeduzUrazod.IBadgeHandler", BadgeHandler())
    events:Initialize()
    register("Game.ILootBoxManager", LootBoxManager())  -- stored boxes may contain any of the above
    register("Game.ICloudHelper", CloudHelper())
    register("DeduzUrazod.HiddenObjects.IUIPanelsHandler", UIPanelsHandler())
    register("Game.IRateUsController", RateUsController())
    local windowsHelper = register("Game.IWindowsHelper", WindowsHelper())
    -- Only the window about a finished garden leads on to the next one. If it was lost, queue it again.
    if gardens:IsCurrentLocationFinished() and not windows:IsWindowInQueue("WinDecorLocationCompleted") then
        windowsHelper:ShowDecorLocationCompletedWindow(gardens.CurrentLocationIndex)
    end

    board:RegisterTaskGenerators()
    register("DeduzUrazod.PaymentSystem.IValidationRequestProvider", ValidationRequestProvider())
    register("Game.IBankManager", BankManager())
    register("Game.GameTasks.IGameTasksManager", GameTasksManager()):Initialize()
    register("Game.GameTasks.IDailyTasksHandler", DailyTasksHandler()):Initialize()
    register("Game.ITutorial", Tutorial())
    tournaments:ScheduleGameEventsUpdate(600, true)

    -- Deep links are held back until the game can be played.
    links = register("Game.IDeeplinkProvider", DeeplinkProvider())
    local messages = register("Game.IInAppMessagesHandler", InAppMessagesHandler(InAppEvents()))
    register("Game.IGameDeeplinkHandler", GameDeeplinkHandler(links, messages))

    -- All listeners for new sessions are registered by now.
    Container.Get("DeduzUrazod.ISessionManager"):SendPendingEvents()
end

-- Called at the end of the start: the first scene is loaded, and the loading screen can go.
function extern_OnGameInitialized(loadingScreen)
    counters = Container.Get("Game.UI.ICurrencyUIHandlersManager")
    loadingScreen:OnStartChapter()
    loadingScreen:Destroy()
    links:OneTimeInit()
    -- Resumes actions that scripts left unfinished when the game was closed: their tags begin with "start_". Most kinds
    -- need a loaded scene.
    Worker.Instance:RestorePendingActionsByTagMask("start_")
end
