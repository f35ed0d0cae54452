/*
 * Looks for a new application version in the store and for newer content on the server, and tells
 * the caller whether a version must be installed or a restart is needed. The constructor may
 * create the store query, which LookForVersion() then awaits; content is looked for only if no
 * version has to be installed first. OfferVersion() asks the player and leaves Install() running
 * on its own. When each check is due again depends on times in the preferences.
 */
#include "game/startup/version_update.h"

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/core/native_plugin.h"
#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "engine/ui/console/commands.h"
#include "game/settings/remote_config.h"
#include "game/settings/remote_models.h"
#include "game/startup/content_update.h"
#include "game/startup/update_times.h"
#include "game/windows/win_app_update.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"

namespace Game {
namespace {

using Windows::AppVersionUpdateReward, Windows::WinAppUpdate;

const VortaLog log = LogManager::GetLogger("GameResourcesUpdaterController");
const VortaLog storeLog = LogManager::GetLogger("GooglePlayUpdateManager");

// Decides when to look for newer content.
UpdateTimeChecker ContentTimeChecker() {
    // A new checker per call is enough, since the time itself is in the preferences, under a key
    // of its own.
    constexpr int hoursBetweenChecks = 12;
    return {app::TheApp().GetPreferences(), hoursBetweenChecks, "check_content_time"};
}

void LogPacks(bool onlyMissing) {
    Make<ResourcesUpdater>(app::TheContent(), AppPaths::PersistentData(), nullptr)->PrintStatistics(onlyMissing);
}

bool IsPlayerBusy() { return Container::Get<IWindowsManager>()->IsPlayerBusy(); }

// Clears all three times, so that both checks are due again and the period for postponing a
// version begins anew.
void ForgetTimes() {
    Container::Get<IUpdateTimeChecker>()->ResetLastCheckTime();
    Container::Get<IAppUpdateSkipTimeChecker>()->ResetTime();
    ContentTimeChecker().ResetLastCheckTime();
}

}  // namespace

// The commands are static and call free functions, so they are added once and don't depend on this
// object. IUpdateTimeChecker has to be registered before the constructor runs.
GameResourcesUpdaterController::GameResourcesUpdaterController(Preferences& preferences) : preferences_(preferences) {
    [[maybe_unused]] static const auto& packs = Console::TheCommands().Add<bool>(
        "packs", "Logs each content pack's state and size; true: only of incomplete ones", LogPacks);
    [[maybe_unused]] static const auto& lookForUpdates =
        Console::TheCommands().Add<>("look_for_updates", "Makes the next start check for updates", ForgetTimes);
    if (Container::Get<IUpdateTimeChecker>()->IsTimeToUpdate()) storeQuery_ = QueryStore();
}

Task<app_update::Availability> GameResourcesUpdaterController::QueryStore() {
    constexpr double timeout = 10;  // seconds, since the startup waits for it
    try {
        const Availability answer = co_await Within(timeout, app_update::Check());
        storeLog.Info("appUpdateInfoResult: {}", EnumerationText(typeOf<Availability>, static_cast<int>(answer)));
        co_return answer;
    } catch (const std::exception& error) {
        // This one error stays out of the log. Like the other exceptions caught here it ends as
        // Unknown, which LookForVersion() treats as no new version.
        if (error.what() != std::string_view("UpdateNotAllowed"))
            storeLog.Error("Failed to check app update: {}", error.what());
    }
    co_return Availability::Unknown;
}

// If a new version has to be installed first, doesn't look for content: it would be for the old version.
Task<GameResourcesUpdaterController::Outcome> GameResourcesUpdaterController::TryCheckAndDownloadUpdates() {
    Outcome outcome;
    outcome.mustInstallVersion = co_await LookForVersion();
    if (!outcome.mustInstallVersion && ContentUpdate::HasServer()) outcome.needsRestart = co_await LookForContent();
    co_return outcome;
}

// Offers a new version at most every 12 hours, or at each start if the remote configuration forces it. If every version
// that can't be skipped were offered at each start, players whose store fails to install it couldn't play any more.
Task<bool> GameResourcesUpdaterController::LookForVersion() {
    const auto offer = Container::Get<IGameRemoteConfig>()->GetModel("app_update", AppUpdateRemoteConfig::Default());
    const bool isOffered = Utils::CompareVersions(offer.VersionToUpdate, TheEnvironment().device.version) > 0;
    const auto checks = Container::Get<IUpdateTimeChecker>();
    const auto skipping = Container::Get<IAppUpdateSkipTimeChecker>();
    // CanSkip() begins the player's period on its first call, so it's asked only about a version
    // that is on offer and not forced.
    const bool canSkip = isOffered && !offer.ForceUpdate && skipping->CanSkip();
    // Makes the check below due whatever the last time was. As the time isn't renewed at the end
    // either, a forced update is checked at each start.
    if (offer.ForceUpdate) checks->ResetLastCheckTime();
    if (!checks->IsTimeToUpdate()) co_return false;
    if (isOffered)
        log.Info("A new application version is available according to RC: '{}', current version: '{}'",
                 offer.VersionToUpdate, TheEnvironment().device.version);
    // The constructor made no query if the check wasn't due then, as with a forced update within
    // the interval.
    if (!storeQuery_.State()) storeQuery_ = QueryStore();
    // Taking the task out leaves the member empty, so another call makes a new query instead of
    // awaiting a finished one.
    const Availability answer = co_await std::exchange(storeQuery_, {});
    // Any other answer restarts the period for postponing, which therefore counts from the last
    // check that found nothing.
    const bool hasNewVersion = answer == Availability::Available || answer == Availability::InProgress;
    if (hasNewVersion)
        co_await OfferVersion(canSkip);
    else
        skipping->RenewTime();
    if (!offer.ForceUpdate) checks->RenewLastCheckTime();
    co_return hasNewVersion && !canSkip;
}

// If anything fails, the game continues with its current content. The next start resumes an interrupted download.
Task<bool> GameResourcesUpdaterController::LookForContent() {
    // Read once, before the download, because it also decides about the renewal below. Renewing
    // when no check was due would push the time on: someone who starts the game every 6 hours
    // would never reach the 12.
    const bool isDue = ContentTimeChecker().IsTimeToUpdate();
    bool needsRestart = false;
    try {
        const auto update = Make<ContentUpdate>(preferences_);
        needsRestart = co_await update->Run(isDue);
    } catch (const std::exception& error) {
        LogException(error, "looking for newer content", this);
    }
    // Reached after a caught failure too, so the next check then waits for the whole interval.
    if (isDue) ContentTimeChecker().RenewLastCheckTime();
    co_return needsRestart;
}

// Returns once the player has answered. The window stays open for a version that can't be skipped.
Task<> GameResourcesUpdaterController::OfferVersion(bool canSkip) {
    const Ref<WinAppUpdate> question = Open<WinAppUpdate>(AppVersionUpdateReward(), canSkip);
    question->onOkButton = {};  // the store's own dialog comes first
    const bool isWanted = co_await question->Result();
    if (isWanted)
        Install(canSkip).RunDetached();
    else
        log.Info("Application update was skipped by user");
    if (!canSkip) Open<WinAppUpdate>(AppVersionUpdateReward(), false);
}

// A flexible update is downloaded in the background, and installed once that doesn't interrupt the player.
Task<> GameResourcesUpdaterController::Install(bool canSkip) {
    // A version that can't be skipped isn't installed flexibly, even if the store allows it. If
    // neither kind is possible, the player is sent to the store's page instead.
    const bool isFlexible = canSkip && app_update::Allows(app_update::Kind::Flexible);
    if (!isFlexible && !app_update::Allows(app_update::Kind::Immediate))
        co_return Container::Get<INativePlugin>()->OpenApplicationPageInStore();
    bool isStarted = false;
    try {
        storeLog.Info(isFlexible ? "Starting flexible app update" : "Starting immediate app update");
        const std::string status =
            co_await app_update::Start(isFlexible ? app_update::Kind::Flexible : app_update::Kind::Immediate);
        storeLog.Info("request.Status = {}; request.Error = NoError", status);
        storeLog.Info("App update was started successfully");
        // Gives up control once per round; without the co_await, the loop would block the frames
        // in which the player can finish.
        while (IsPlayerBusy()) {
            storeLog.Info("Waiting to install app update");
            co_await NextFrame();
        }
        storeLog.Info("Trying to install app update");
        // Set before Complete(), so that the handler below can tell a failed installation from a
        // failed start.
        isStarted = true;
        co_await app_update::Complete();
    } catch (const KitError& error) {
        if (!isStarted) storeLog.Info("request.Status = Failed; request.Error = {}", error.what());
        if (error.what() == std::string_view("UserCanceled"))
            storeLog.Warning("App update was cancelled by user");
        else
            storeLog.Error("Failed to {} app update: {}", isStarted ? "install" : "start", error.what());
    }
}

// The reward comes from the same function as the one in OfferVersion(), so the player is given
// what the offer showed.
void GameResourcesUpdaterController::TryQueueRewardWindow() const {
    if (Windows::WinAppUpdateReward::NeedReward(preferences_))
        Container::Get<IWindowsManager>()->PushWindow("WinAppUpdateReward",
                                                      {std::make_shared<Reward>(AppVersionUpdateReward())});
}

}  // namespace Game
