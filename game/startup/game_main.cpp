/*
 * Runs the startup as a table of steps that Main() works through in order, awaiting those that are
 * tasks and stopping at the first that reports failure. Steps pass results on through services in
 * Container and through a few members: remoteValues_ carries the pending response from
 * FetchRemoteValues() to ChooseBalance(), and updates_, created by RegisterUpdater(), serves
 * LookForUpdates() and the check at a new session. The order of the table is therefore an order of
 * dependencies. The last methods react to events of the run, such as pauses, low memory and fatal
 * errors, which may also arrive before the startup has finished.
 */
#include "game/startup/game_main.h"

#include "engine/application/android_native_plugin.h"
#include "engine/core/analytics.h"
#include "engine/core/app_global.h"
#include "engine/core/app_paths.h"
#include "engine/core/configuration.h"
#include "engine/core/container.h"
#include "engine/core/loading_screens.h"
#include "engine/core/message_boxes.h"
#include "engine/core/parsing.h"
#include "engine/database/database_error_handler.h"
#include "engine/database/sqlite_connection.h"
#include "engine/extras/media/asset_bundles.h"
#include "engine/logging/log_writer.h"
#include "engine/resources/install_time_asset.h"
#include "engine/resources/res_manager.h"
#include "engine/resources/text_sprites.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scenes/start_scenes.h"
#include "engine/scripting/lua_app_config.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/support/cloud_services.h"
#include "engine/support/crash_logger.h"
#include "engine/support/logs_sender.h"
#include "engine/texts/languages.h"
#include "engine/texts/locale_manager.h"
#include "engine/time/session_manager.h"
#include "engine/time/timers_scheduler.h"
#include "engine/ui/windows/window_stack.h"
#include "game/ads/start_ads.h"
#include "game/analytics/game_analytics_manager.h"
#include "game/analytics/providers.h"
#include "game/cloud_save/accounts.h"
#include "game/hud/quit_with_message.h"
#include "game/links/deeplink.h"
#include "game/main_screen/trophy_room.h"
#include "game/settings/balance_info_provider.h"
#include "game/settings/consent.h"
#include "game/settings/game_remote_config.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "game/settings/start_settings.h"
#include "game/shop/delivery.h"
#include "game/shop/interstitials.h"
#include "game/startup/content_check.h"
#include "game/startup/loading_screen.h"
#include "game/startup/logs.h"
#include "game/startup/message_box.h"
#include "game/startup/player_database.h"
#include "game/startup/reminders.h"
#include "game/startup/update_times.h"
#include "game/startup/version_update.h"
#include "game/startup/watchers.h"
#include "game/windows/start_windows.h"
#include "game/windows/win_app_update.h"
#include "game/windows/win_consent.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/kits/watchdog.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/zip/zip.h"

namespace Game {

namespace {

// Drops the event while no analytics manager is registered. Pauses and memory warnings can occur
// at any time, so callers can't rely on the manager being there.
void Report(AnalyticsEvent event) {
    if (const auto analytics = Container::Find<IAnalyticsManager>()) analytics->Send(std::move(event));
}

// A package without links.json has no code to use, and the step then does nothing.
void ReadLinkCode() {
    if (const auto code = app::TheContent().BuiltIn("links.json")) Deeplink::UseCode(*code);
}

}  // namespace

// One of the three pointers is set, depending on the constructor that the table entry selects, and
// Main() runs the step accordingly. Methods are told apart by their return type: bool for an
// immediate result, Task<bool> for one that is awaited. Lambdas in the table must not capture
// anything, since they are converted to plain function pointers.
struct GameMain::Step {
    const char* name;
    bool (GameMain::*now)() = nullptr;
    Task<bool> (GameMain::*later)() = nullptr;
    void (*function)() = nullptr;

    constexpr Step(const char* name, bool (GameMain::*step)()) : name(name), now(step) {}
    constexpr Step(const char* name, Task<bool> (GameMain::*step)()) : name(name), later(step) {}
    // A step of another module, which declares it in its own header. It can't fail.
    constexpr Step(const char* name, void (*step)()) : name(name), function(step) {}
};

// New services are added here, after those that they depend on. Services that scripts construct are created in the step
// "version", by extern_OnInit in content/scripts/application.lua.
const GameMain::Step GameMain::steps[] = {
    {"log", &BeginLog},
    {"cloud services", [] { Container::Register<ICloudServicesInitializator>(Make<CloudServicesInitializator>()); }},
    {"watchers", &RegisterWatchers},
    {"content check", &RegisterContentCheck},
    {"root", &GameMain::RegisterRoot},
    {"device", &GameMain::RegisterDevice},
    {"disk space", &GameMain::WaitForDiskSpace},
    {"remote values", &GameMain::FetchRemoteValues},
    {"content", &GameMain::WaitForContent},
    {"inline pictures", &TMP_SpriteAssetsHolder::Start},
    {"resources", &GameMain::LoadResources},
    {"message boxes", [] { Container::Register<IMessageBoxProvider>(std::make_shared<MessageBoxProvider>()); }},
    {"loading screen", &GameMain::ShowLoadingScreen},
    {"script files", &GameMain::RegisterScripts},
    {"texts", &GameMain::LoadTexts},
    {"database", &GameMain::OpenDatabase},
    {"old logs", &GameMain::SendOldLogs},
    {"session", &GameMain::RegisterSession},
    {"timers", [] { Container::Register(MakeTimersScheduler()); }},
    {"scenes", [] { RegisterScenes(); }},
    {"options", &RegisterOptions},
    {"windows", &RegisterWindows},
    {"reminders", &RegisterReminders},
    {"accounts", &RegisterAccounts},
    {"updater", &GameMain::RegisterUpdater},
    {"purchases", &RegisterPurchases},
    {"analytics", &RegisterAnalytics},
    {"window layer", &GameMain::LoadWindowLayer},
    {"balance", &GameMain::ChooseBalance},
    {"consent", &GameMain::AskForConsent},
    {"sign-ins", &RegisterSignIns},
    {"milestones", &RegisterSocialAnalytics},
    {"ads", &StartAds},
    {"interstitials", &RegisterInterstitials},
    {"updates", &GameMain::LookForUpdates},
    {"links", &ReadLinkCode},
    {"trophies", &RegisterTrophyRoom},
    {"scripts", &GameMain::RunScripts},
    {"version", &GameMain::ReportVersion},
    {"first scene", &GameMain::ShowFirstScene},
};

// The next step doesn't begin while an awaited one is pending, so a step that waits for the player
// or a download holds back everything after it.
Task<bool> GameMain::Main() {
    for (size_t i = 0; i < std::size(steps); ++i) {
        const Step step = steps[i];
        // Content updates contain neither the schema of the database nor what the store delivers.
        isUpdateSuspected_ = step.name != std::string_view("database") && step.name != std::string_view("content");
        // Stays true for a plain function, which has no result to report.
        bool isOk = true;
        if (step.function)
            step.function();
        else if (step.now)
            isOk = (this->*step.now)();
        else
            isOk = co_await (this->*step.later)();
        // The steps after a failed one aren't run, so their services stay unregistered. The log
        // names the step, which is often the quickest way to find the cause.
        if (isOk) continue;
        LogError("GameMain: Startup ended at step '{}'", step.name);
        co_return false;
    }
    // Ends the period without automatic unloading that began in RegisterRoot(). After a failed
    // step this line isn't reached, and the flag stays off.
    AssetBundlesManager::Instance().SetAutoUnloadBundlesFlag(this, true);
    co_return true;
}

bool GameMain::RegisterRoot() {
    Container::Register<IAppMain>(*this);
    Container::Register<ICrashLogger>(Make<CrashLogger>());
    Container::Register<IConfiguration>(std::make_shared<TavroConfiguration>("pondra"));
    AppGlobal::InitAppVars();
    // Bundles loaded by one step have to stay available to later ones. Main() turns automatic
    // unloading on again after the last step.
    AssetBundlesManager::Instance().SetAutoUnloadBundlesFlag(this, false);
    LogInfo("AppMain: Pondra {} uses {}", Version(), LuaState::GetVersionString());
    LogInfo("AppMain: {}", ZipReader::GetVersionString());
    LogInfo("AppMain: {}", SqliteConnection::GetVersionString());
    return true;
}

// Has to run before WaitForDiskSpace(), which gets the native plugin from the container.
bool GameMain::RegisterDevice() {
    constexpr int interval = 1000;  // milliseconds
    Container::Register<INetworkReachabilityService>(Make<NetworkReachabilityService>(interval));
    Container::Register<INativePlugin>(Make<AndroidNativePlugin>());
    return true;
}

Task<bool> GameMain::WaitForDiskSpace() {
    // Converted to double so that the larger units keep their fractions. For 1,610,612,736 bytes
    // the log shows 1572864.00 KiB, 1536.00 MiB and 1.50 GiB.
    const auto freeBytes = static_cast<double>(Container::Get<INativePlugin>()->FreeFileSystemSizeInBytes());
    LogInfo("Storage: {:.0f} B, {:.2f} KiB, {:.2f} MiB, {:.2f} GiB", freeBytes, freeBytes / (1 << 10),
            freeBytes / (1 << 20), freeBytes / (1 << 30));
    // The amount logged above decides nothing here. CheckDiskSpace() determines how long to wait,
    // and the step succeeds once it completes.
    co_await CheckDiskSpace();
    co_return true;
}

// The response is awaited later, in ChooseBalance().
bool GameMain::FetchRemoteValues() {
    const std::shared_ptr<IGameRemoteConfig> remote = Make<GameRemoteConfig>(StartParameters());
    Container::Register(remote);
    // Shared with the callback, since the response can arrive long after this method has returned.
    // The task is taken from the promise before the fetch starts, so remoteValues_ is ready even
    // if the callback runs at once.
    const auto answer = std::make_shared<Promise<bool>>();
    remoteValues_ = answer->Wait();
    remote->FetchData([answer](bool isAnswered) { answer->Resolve(isAnswered); }, 0);
    return true;
}

// The store delivers the content together with the game, but not always all at once.
Task<bool> GameMain::WaitForContent() {
    const std::shared_ptr<IGoogleInstallTimePlayAsset> pack = Make<GoogleInstallTimePlayAsset>(
        app::TheContent().BuiltIn("install_time_play_asset_flag.txt"), app::TheContent().Folder() / "Main.zip");
    Container::Register(pack);
    // An inactive pack ends the startup at once, and a ready one lets it continue without waiting.
    // In the remaining case the result of the wait decides.
    if (!pack->IsActive()) co_return false;
    if (pack->IsReady()) co_return true;
    const bool isLoaded = co_await pack->WaitForAsset();
    if (!isLoaded) LogError("AppMain: GoogleAssets error!");
    co_return isLoaded;
}

// Loads what is used everywhere. Each screen loads its own resources.
Task<bool> GameMain::LoadResources() {
    // The tasks are awaited one after another, not in parallel. Without a preloadInfoHolder_ the
    // list stays empty, and just the two audio groups below are loaded.
    std::vector<ResourceLoadTask> tasks;
    if (preloadInfoHolder_) tasks = preloadInfoHolder_->GetResourcesForLoading();
    for (const ResourceLoadTask& task : tasks) co_await task.LoadAsync();
    const std::vector<std::string> groups{"preload", "common"};
    for (const std::string& group : groups)
        co_await ResManagerProvider::Get(ResourceType::Audio)->LoadResourceAsync(group, this);
    co_return true;
}

bool GameMain::ShowLoadingScreen() {
    const std::shared_ptr<ILoadingScreenProvider> screens = std::make_shared<LoadingScreenProvider>();
    // This shared_ptr points to the ILoadingScreen part but shares ownership with the component's
    // own pointer. Building a new one from the raw pointer would create a second, independent
    // owner, and the screen would be deleted twice.
    screens->SetLoadingScreen(
        std::shared_ptr<ILoadingScreen>(loadingScreen_->shared_from_this(), loadingScreen_.Get()));
    Container::Register<ILoadingScreenProvider>(screens);
    // Raises the screen's counter to 1, the value that OnStartChapter() expects when it hides the
    // screen. Endless needs no progress function, which suits steps of unknown length.
    loadingScreen_->Show(LoadingScreenType::Endless);
    return true;
}

bool GameMain::RegisterScripts() {
    // Checked here so that a missing archive ends the startup at this step and not at the first
    // call of a script.
    auto pack = app::TheContent().Pack("_scripts.zip");
    if (!pack) {
        LogError("ZipLuaScriptsFileSystem: Scripts zip file '_scripts.zip' was not found!");
        return false;
    }
    Container::Register<ILuaFileSystem>(
        std::make_shared<ZipLuaScriptsFileSystem>(std::make_shared<ScriptsInZip>(std::move(pack))));
    return true;
}

// The order matters: Init() comes before the use of LangCode, and the content learns the language
// before the locale manager reads files through it. The group "preload" is also where
// ShowFatalErrorMessage() looks for its text.
bool GameMain::LoadTexts() {
    AppLangs::Init();
    app::TheContent().SetLanguage(std::string(AppLangs::LangCode));
    LocaleManager::Initialize([](const std::string& path) { return app::TheContent().Asset(path); });
    return LocaleManager::Instance()->LoadStrings("Assets/GameData/ui/_locale/_preload", "preload");
}

// An empty result means that the database couldn't be opened, and ends the startup. Otherwise it
// is the version that last stored its number, which SendOldLogs(), ReportVersion() and
// ShowFirstScene() compare with the current one.
bool GameMain::OpenDatabase() {
    const auto previous = OpenPlayerDatabase(Version());
    if (previous) SetPreviousVersion(*previous);
    return previous.has_value();
}

// Logs are sent after an update, since they show how the new version copes with existing data.
bool GameMain::SendOldLogs() {
    const bool hasGrown = Utils::CompareVersions(Version(), PreviousVersion()) > 0;
    // Reading the flag also clears it, so that one request doesn't cause a second upload. The task
    // runs detached, and the startup goes on without waiting for the network.
    PackAndSendLogs(std::exchange(needsToSendLogs, false) || hasGrown).RunDetached();
    return true;
}

// Runs at the startup and again after a fatal error. The sender is registered once and then
// reused. Without an address nothing is wanted for sending, but the logs are still passed to
// PackLogs().
Task<> GameMain::PackAndSendLogs(bool isWanted) {
    const std::string address = LogsAddress();
    if (!Container::Find<ILogsSender>()) Container::Register(MakeLogsSender(AppPaths::Logs(), address));
    isWanted = isWanted && !address.empty();
    co_await PackLogs(*this, isWanted);
    // Comes after packing but before sending, so a slow upload doesn't delay the mark that the
    // backup is complete.
    SetLogBackupComplete();
    co_await SendLogs(*this, isWanted);
}

bool GameMain::RegisterSession() {
    constexpr int timeOut = 20 * 60;  // seconds
    const auto session = MakeSessionManager(timeOut, app::TheApp().GetPreferences());
    Container::Register(session);
    // The listener runs for later sessions too, not just at the startup. Besides looking for a new
    // version, it reads the watchdog's limits again, so that a long run picks up remote values
    // that have arrived in the meantime.
    session->OnNewSession().AddListener({*this, [this] {
        if (updateCheck_.IsDone()) updateCheck_ = LookForVersionQuietly();  // the previous one may still be running
        const auto limits =
            Container::Get<IGameRemoteConfig>()->GetModel("anr_watchdog", ANRSupervisorRemoteConfig::Default);
        watchdog::SetLimits({limits.CheckInterval, limits.WarningTimeout, limits.AnrTimeout, limits.MaxTimeout});
    }});
    // The lambda holds its own copy of the session pointer and doesn't depend on this object.
    OnApplicationPauseUnsafeEvent().AddListener([session](bool isPaused) {
        if (isPaused)
            session->Pause();
        else
            session->Resume();
    });
    return true;
}

// Has to run before LookForUpdates(), which uses updates_ without checking it.
bool GameMain::RegisterUpdater() {
    constexpr int hoursBetweenChecks = 12, hoursToSkip = 72;
    Preferences& preferences = app::TheApp().GetPreferences();
    Container::Register<IUpdateTimeChecker>(std::make_shared<UpdateTimeChecker>(preferences, hoursBetweenChecks));
    Container::Register<IAppUpdateSkipTimeChecker>(
        std::make_shared<AppUpdateSkipTimeChecker>(preferences, hoursToSkip));
    updates_ = Make<GameResourcesUpdaterController>(preferences);
    // The event is raised near the end of ShowFirstScene(), so the reward window isn't queued
    // while the startup is still going on.
    OnGameInitializedEvent().AddListener({*updates_, [this] { updates_->TryQueueRewardWindow(); }});
    return true;
}

Task<bool> GameMain::LoadWindowLayer() {
    const Ref<Scene> layer = co_await TheScenes().Load("Assets/GameData/scenes/ui_windows/ui_windows.scene");
    // The provider has been registered since the step "message boxes", but receives its box here,
    // after the layer has been loaded. If the layer is null, the step still fails.
    Container::Get<IMessageBoxProvider>()->SetMessageBox(std::make_shared<MessageBox>());
    co_return layer != nullptr;
}

// The limit counts from this step, not from the start of the fetch. If the response takes 14
// seconds and the steps in between took 6, the wait here lasts 8. If it takes longer than the
// limit, the startup continues without it.
Task<bool> GameMain::ChooseBalance() {
    constexpr double timeout = 10;  // seconds, for all services together
    if (!remoteValues_.IsDone()) LogInfo("RemoteConfig: Waiting data fetch");
    try {
        co_await Within(timeout, remoteValues_);
    } catch (const TimedOut&) {  // each service logs its own timeout
    }
    // Created after the wait, so that values that arrived in time are available to it.
    Container::Register<IBalanceInfoProvider>(Make<BalanceInfoProvider>());
    co_return true;
}

// When offscreen, consent counts as given unless the preferences say otherwise.
Task<bool> GameMain::AskForConsent() {
    if (GameConsent::IsPrivacyShown(app::TheApp().GetPreferences(), app::TheApp().IsOffscreen())) co_return true;
    // If the window can't be opened, the startup continues. Otherwise it stays here until the
    // window has a result, which this step doesn't evaluate.
    if (const auto window = Open<Windows::WinConsent>()) co_await window->Result();
    co_return true;
}

// If a new version has to be installed first, the startup ends here, with its window open. It also ends here if new
// content has been installed, which the next run uses.
Task<bool> GameMain::LookForUpdates() {
    const auto outcome = co_await updates_->TryCheckAndDownloadUpdates();
    // Restart() may return before the process ends. The loop below then keeps later steps from
    // running with content that is about to be replaced. Its condition doesn't change, so it has
    // no end of its own, but it yields each frame so that windows keep working.
    if (outcome.needsRestart) app::TheApp().Restart();
    while (outcome.mustInstallVersion || outcome.needsRestart) co_await NextFrame();
    co_return true;
}

// Called for each new session. Always waits for the next frame: after a long pause, a timeout that began before it would
// end at once.
Task<> GameMain::LookForVersionQuietly() {
    // Until the game is initialised, LookForUpdates() does this check as a step, and updates_ may
    // not exist yet.
    if (!AppInitialized()) co_return;
    // Asks again each frame until the player is free, so that an offer of a new version doesn't
    // interrupt a window in use.
    do {
        co_await NextFrame();
    } while (Container::Get<IWindowsManager>()->IsPlayerBusy());
    co_await updates_->LookForVersion();
}

// Has to come before ReportVersion(), which makes the first calls into the script.
bool GameMain::RunScripts() {
    LuaAppScriptReflection::Initialize();
    return true;
}

// Returns false if extern_OnInit fails, or if the script can't be loaded. The function itself is optional.
static bool InitScript() {
    // A missing function is accepted just for a script that has been loaded, and the call is then
    // skipped. If the script itself is missing, isOptional is false, and the result of Call()
    // decides.
    const LuaScriptHelper* script = LuaAppScriptReflection::Helper();
    const bool isOptional = script && script->LuaObject && !script->IsFunction("extern_OnInit");
    return isOptional || LuaAppScriptReflection::Call("extern_OnInit");
}

// If a later step fails, the next start reports the new version again, since its number is stored last.
Task<bool> GameMain::ReportVersion() {
    const std::string previous = PreviousVersion(), version = Version();
    const bool hasGrown = Utils::CompareVersions(version, previous) > 0;
    // Skipped for an unchanged or lower version. Native listeners hear of the change before the
    // script does, and both before extern_OnInit, so old data can be adapted before the script
    // starts to use it.
    if (hasGrown) {
        LogWarning("AppMain: App version changed from {} to {}", previous, version);
        Windows::WinAppUpdateReward::SetNeedReward(app::TheApp().GetPreferences());
        app::TheContent().CleanupOldResources();
        // Older versions didn't send the player's name to analytics.
        if (Utils::CompareVersions(previous, "1.2.12") < 0)
            Container::Get<IGameAnalyticsManager>()->SendPlayerNameChangedEvent({});
        OnApplicationVersionChanged.Invoke(previous, version);
        LuaAppScriptReflection::Call("extern_OnAppVersionChanged", previous, version);
    }
    if (!InitScript()) co_return false;
    if (!hasGrown) co_return true;
    // Leaves a frame between extern_OnInit and the second notification, for work that the script
    // has started there.
    co_await NextFrame();
    LuaAppScriptReflection::Call("extern_OnAppVersionChangedAfterInit", previous, version);
    co_return true;
}

Task<bool> GameMain::ShowFirstScene() {
    // Windows such as the one for consent had to be visible above the loading screen during the
    // earlier steps. From here on, the screen hides the change of scenes.
    loadingScreen_->CoverEverything();
    // Without this setting, extern_OnGameInitialized opens the first scene.
    const auto scene = LuaAppConfig::Get<std::string>("AppConfig.FirstScene", "");
    if (!scene.empty()) {
        if (!co_await Container::Get<IScenesManager>()->SwitchScene(scene)) co_return false;
    }
    if (!LuaAppScriptReflection::Call("extern_OnGameInitialized", loadingScreen_)) co_return false;
    // With 1.3.0 stored and 1.4.0 running, a failure in any step before this line leaves 1.3.0 in
    // place, and the next start repeats the work for the update. A lower version doesn't overwrite
    // the stored number.
    if (Utils::CompareVersions(Version(), PreviousVersion()) > 0) StoreVersion(Version());
    DatabaseErrorHandler::Instance()->EngineInitialized();
    // Comes after the version has been stored and the database's error handler has been told, so
    // listeners find the game fully initialised.
    OnGameInitializedEvent().Invoke();
    const auto remote = Container::Get<IGameRemoteConfig>();  // all features have added their parameters by now
    for (const std::string& key : remote->GetKeysByPrefix(""))
        if (!remote->HasParameter(key)) LogWarning("There is no remote value \"{}\"", key);
    watchdog::SetLabel("Game");
    co_return true;
}

// --- Events of the run

void GameMain::OnPause(bool isPaused) {
    AppMain::OnPause(isPaused);
    Report(AnalyticsEvent(isPaused ? "app_focus_lost" : "app_focus_gain"));
}

void GameMain::OnQuit() {
    AppMain::OnQuit();
    Report(AnalyticsEvent("app_quit"));
}

// The watchdog stops first, so that a slow teardown isn't taken for a hang.
void GameMain::OnDestroyed() {
    watchdog::Stop();
    AppMain::OnDestroyed();
}

// Metrics are doubles, which hold whole numbers exactly up to 2^53, or 8 PiB when counting bytes,
// so no precision is lost here.
void GameMain::ApplicationOnLowMemory(int64_t usedMemory, int64_t freeMemory) {
    AnalyticsEvent event("memory_warning");
    event.AddMetric("size", static_cast<double>(usedMemory));
    event.AddMetric("free_mem_size", static_cast<double>(freeMemory));
    Report(std::move(event));
}

void GameMain::ShowFatalErrorMessage(const Action<>&) {
    std::string message = "An unknown error has occurred. Try to restart the application.";
    // The English text remains for errors that occur before the step "texts", when there may be no
    // locale manager yet.
    if (auto* texts = LocaleManager::Instance()) texts->TryGetString("preload", "FATAL_ERROR", message);
    Windows::OfferDatabaseRescue(std::move(message));
    // Support can only repair a garden that it has received.
    Container::Get<ILogWriter>()->Start();  // starts a new file, so that the previous one can be packed
    // Passing true requests the upload without a change of version. If the error came before
    // SendOldLogs(), the sender is registered by this call.
    PackAndSendLogs(true).RunDetached();
}

// The loading screen is required, and ShowLoadingScreen() uses it without a check. The holder is
// optional, which is why LoadResources() tests it.
void GameMain::Describe() {
    Class<GameMain> c("Game.GameMain");
    c.bases<AppMain>();
    c.field("loadingScreen", &GameMain::loadingScreen_).hidden();
    c.field("preloadInfoHolder", &GameMain::preloadInfoHolder_).hidden().optional();
}

}  // namespace Game
