/*
 * Drives an updater through checking, downloading and installing, and turns its states into
 * screens, questions and a final answer. Run repeats three steps: NextPhase starts the phase that
 * fits the updater's state, Result decides whether the outcome is final, and MayContinue asks the
 * player where needed. Completeness is determined once, at construction, and decides whether the
 * player may give up after a failure. The download is framed by two analytics events, and its
 * number and restarts are kept in the preferences so that they outlast the run.
 */
#include "game/startup/content_update.h"

#include "engine/application/disk_space.h"
#include "engine/core/analytics.h"
#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/core/loading_screens.h"
#include "engine/core/message_boxes.h"
#include "engine/logging/logger.h"
#include "engine/texts/locale_manager.h"
#include "platform/app/app.h"
#include "platform/base/format.h"
#include "platform/base/frame.h"
#include "platform/kits/phone.h"
#include "platform/outside/environment.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("GameResourcesUpdaterController");
// The preferences hold the values under these names, so renaming a key would lose the stored
// count.
constexpr const char *idKey = "DownloadId", *retriesKey = "DownloadRetryCount";

std::string Words(const char* key) { return LocaleManager::Instance()->GetString("preload", key); }

int64_t FreeSpace() { return Container::Get<INativePlugin>()->FreeFileSystemSizeInBytes(); }

// Shows the loading screen for the lifetime of this object.
class Waiting {
  public:
    // The member screen_ is initialized before this body runs, although it is declared at the end
    // of the class.
    explicit Waiting(LoadingScreenType type, const Func<float>& getProgress = {}) { screen_->Show(type, getProgress); }
    Waiting(const Waiting&) = delete;
    // The run may have ended meanwhile, which destroys the screen.
    ~Waiting() {
        // A screen that isn't an Owner gives null here and is treated as still existing.
        const auto* owner = dynamic_cast<const Owner*>(screen_.get());
        if (owner && !owner->StillExists()) return;
        screen_->Show(LoadingScreenType::Endless);  // removes the texts and the bar, since the startup's screen stays
        // Two calls of Hide match two of Show: the constructor's and the one above.
        screen_->Hide();
        screen_->Hide();
    }
    ILoadingScreen* operator->() const { return screen_.get(); }

  private:
    const std::shared_ptr<ILoadingScreen> screen_ = Container::Get<ILoadingScreenProvider>()->Current();
};

// Ties the setting to a scope, so it is also taken back if the coroutine is destroyed while it
// waits.
struct Awake {
    Awake() { phone::StayAwake(true); }
    Awake(const Awake&) = delete;
    ~Awake() { phone::StayAwake(false); }
};

}  // namespace

// Members are initialized in the order of their declaration, and this relies on it: the updater
// needs options_ and urls_, and IsComplete reads options_ and the updater. Moving wasComplete_ or
// updater_ further up in the class would use members that don't exist yet.
ContentUpdate::ContentUpdate(Preferences& preferences, ContentUpdateOptions options)
    : preferences_(preferences),
      options_(std::move(options)),
      urls_(std::make_shared<SecureUpdatesUrlProvider>(60, ResourcesUpdater::ServerUpdatePath() + "/*")),
      updater_(Make<ResourcesUpdater>(app::TheContent(), AppPaths::PersistentData(), urls_, options_)),
      wasComplete_(IsComplete()) {}

bool ContentUpdate::HasServer() { return !TheEnvironment().Url("content", "").empty(); }

// The options decide what complete means. A list of forced resources takes precedence over
// baseOnly, and without either, the full content counts.
bool ContentUpdate::IsComplete() const {
    if (!options_.forced.empty()) return updater_->ForcedResourcesAreFull();
    return options_.baseOnly ? updater_->BaseResourcesAreFull() : updater_->ResourcesAreFull();
}

Task<bool> ContentUpdate::Run(bool isDue) {
    const bool isForced = !options_.forced.empty();
    if (wasComplete_ && isForced) log.Info("Forced resources are full!");
    // Complete content is checked for updates only if that is due, and never for forced resources.
    // Incomplete content goes on in either case.
    if (wasComplete_ && (!isDue || isForced)) co_return false;
    if (!wasComplete_) {
        if (isForced)
            log.Info("Forced resources are not full. Update will be forced!");
        else if (options_.baseOnly)
            log.Info("DownloadBaseResourcesOnly flag is set and main resources are not full. Update will be forced!");
        else
            log.Info("Resources are not full. Update will be forced!");
        updater_->PrintStatistics(true);
    }
    // A smooth run goes from the check to UpdatesAvailable, to the download and then to the
    // installation. Result returns nullopt after the first two, so the loop goes on, and an answer
    // after the third.
    while (true) {
        co_await NextPhase();
        if (const std::optional<bool> needsRestart = Result()) co_return *needsRestart;
        const bool mayContinue = co_await MayContinue();
        if (!mayContinue) co_return false;
    }
}

// Returns whether the game has to restart, or nullopt while another phase must follow.
std::optional<bool> ContentUpdate::Result() const {
    switch (updater_->State()) {
        case UpdateState::NothingToUpdate: log.Info("Nothing to update.."); [[fallthrough]];
        // With skipsVersionUpdate, no restart is requested here, even if the updater needs one.
        case UpdateState::InstallUpdatesSuccessfull: return !options_.skipsVersionUpdate && updater_->NeedsRestart();
        case UpdateState::UpdatesAvailable:
            if (!options_.baseOnly) return std::nullopt;
            log.Info("DownloadBaseResourcesOnly flag is set. Only base resources will be updated..");
            // If base resources are missing, the download has to follow. Otherwise the available
            // updates are left alone and the game goes on without a restart.
            if (!updater_->BaseResourcesAreFull()) return std::nullopt;
            log.Info("Base resources are full. Other updates will be skipped..");
            return false;
        case UpdateState::UpdatesCheckFailed:
            // A failed check ends the run without a question if the content was complete.
            // Otherwise it goes on to the question whether to retry.
            if (wasComplete_) return false;
            break;
        default: break;
    }
    // A damaged update has been deactivated: the next run uses the shipped content.
    const bool isDeactivated = HasFailed() && !app::TheContent().Files().IsUpToDate();
    return isDeactivated ? std::optional(true) : std::nullopt;
}

Task<> ContentUpdate::NextPhase() {
    switch (updater_->State()) {
        // A repeated check follows the update of the URL provider's policy.
        case UpdateState::UpdatesCheckFailed: urls_->UpdatePolicy(); [[fallthrough]];
        case UpdateState::None: return Check();
        case UpdateState::UpdatesAvailable:
        // A failed download is started again without another check.
        case UpdateState::DownloadUpdatesFailed: return Download();
        // Reached after a successful download and after a failed installation, which is thus
        // repeated without downloading again.
        default: return Install();
    }
}

// Without a request, there is nothing to wait for.
Task<> ContentUpdate::Check() {
    if (options_.skipsVersionUpdate) co_return co_await updater_->Check();
    const Waiting screen(LoadingScreenType::Endless);
    screen->SetInfoText(Words("CHECKING_UPDATES"));
    co_await updater_->Check();
}

Task<> ContentUpdate::Download() {
    // Has to come before the download, since it records how much is missing.
    ReportStart();
    const double began = ThisFrame().game;
    {
        // The screen and the wake lock end with this block, so a question asked after a failure
        // doesn't appear over the progress bar.
        const Waiting screen(LoadingScreenType::Progress,
                             {*updater_, [updater = updater_.get()] { return updater->Progress(); }});
        screen->SetCaptionText(Words("DOWNLOADING_UPDATES"));
        const Awake phone;
        co_await updater_->Download();
    }
    // Adds up the attempts: one that fails after 40 seconds and one that succeeds after 20 give
    // 60.
    seconds_ += ThisFrame().game - began;
    if (updater_->State() == UpdateState::DownloadUpdatesSuccessfull) ReportEnd();
}

Task<> ContentUpdate::Install() {
    const Waiting screen(LoadingScreenType::Endless);
    screen->SetInfoText(Words("INSTALLING_UPDATES"));
    co_await updater_->Install();
}

bool ContentUpdate::HasFailed() const {
    const UpdateState state = updater_->State();
    return state == UpdateState::UpdatesCheckFailed || state == UpdateState::DownloadUpdatesFailed ||
           state == UpdateState::InstallUpdatesFailed;
}

// Tells whether the next phase fits on the disk. Only a download with missing packs needs room,
// namely their size plus the reserve that DiskSpaceChecker requires; other states pass.
bool ContentUpdate::HasDiskSpace() const {
    const UpdateState state = updater_->State();
    const bool downloads = state == UpdateState::UpdatesAvailable || state == UpdateState::DownloadUpdatesFailed;
    if (!downloads || updater_->MissingPacksSize() == 0) return true;
    return FreeSpace() >= updater_->MissingPacksSize() + DiskSpaceChecker::FreeSpaceRequirement;
}

// --- Questions

// Returns false if the player gives up after a failure.
Task<bool> ContentUpdate::MayContinue() {
    // 8 MiB. After a failure with less than this free, the player is told about the full disk
    // instead of a general error.
    constexpr int64_t reserved = 8 << 20;
    bool mayContinue = true;
    if (HasFailed()) mayContinue = co_await AskToRetry(FreeSpace() < reserved);
    // A download must not fill the disk, since the game couldn't start then.
    while (mayContinue && !HasDiskSpace()) mayContinue = co_await AskToRetry(true);
    // After a failed download the state is a different one, so a retry doesn't repeat the warning.
    if (mayContinue && updater_->State() == UpdateState::UpdatesAvailable) co_await WarnOfSize();
    co_return mayContinue;
}

Task<> ContentUpdate::WarnOfSize() {
    constexpr int64_t megabyte = 1 << 20, large = 10 * megabyte;
    const int64_t size = updater_->MissingPacksSize();
    // Exactly 10 MiB doesn't count as large yet.
    if (!options_.warnsOfSize || size <= large || TheEnvironment().device.network != "carrier") co_return;
    // The division rounds down, so 26,000,000 bytes are shown as 24. The message has a single
    // button: it informs the player and doesn't let them decline.
    co_await Container::Get<IMessageBoxProvider>()->Current()->MessageAsync(
        "", Format(Words("UPDATE_LARGE_DATA_TEXT"), size / megabyte), Words("BTN_DOWNLOAD"));
}

// The player can only cancel if the installed content is complete.
Task<bool> ContentUpdate::AskToRetry(bool isFull) {
    const auto box = Container::Get<IMessageBoxProvider>()->Current();
    const std::string text = Words(isFull ? "NO_SPACE_ERROR" : "UPDATE_ERROR"), retry = Words("BTN_RETRY");
    if (!wasComplete_) {
        co_await box->MessageAsync("", text, retry);
        co_return true;
    }
    const std::optional<bool> answer = co_await box->MessageAsync("", text, retry, Words("BTN_CANCEL"));
    // Closing the box without an answer gives nullopt, which counts as cancelling.
    co_return answer == true;
}

// --- Analytics

// Includes how often the download was restarted in an earlier run that didn't finish it.
void ContentUpdate::ReportStart() {
    // Only the first start sends an event. The second one stores 1 and the third one 2, so the
    // number of restarts is known to the next run if this one breaks off.
    if (starts_++ > 0) return preferences_.SetInt(retriesKey, starts_ - 1);
    // Kept from the first start, because a later attempt may have less left to load.
    size_ = updater_->MissingPacksSize();
    AnalyticsEvent event("download_start");
    event.AddAttribute("download_name", options_.name);
    event.AddMetric("download_id", preferences_.GetInt(idKey))
        .AddMetric("retry_count", preferences_.GetInt(retriesKey));
    // Reset only after the event has taken the old value, so that this run counts its own
    // restarts.
    preferences_.SetInt(retriesKey, 0);
    Container::Get<IAnalyticsManager>()->Send(std::move(event));
}

void ContentUpdate::ReportEnd() {
    const int id = preferences_.GetInt(idKey);
    // The event below uses the old number, which matches the one sent at the start. With 4 stored,
    // both events carry 4 and the next download gets 5.
    preferences_.SetInt(idKey, id + 1);
    preferences_.SetInt(retriesKey, 0);
    AnalyticsEvent event("download_end");
    event.AddAttribute("download_name", options_.name);
    event.AddMetric("download_id", id)
        .AddMetric("size", static_cast<double>(size_))
        .AddMetric("download_time", seconds_)
        .AddMetric("retry_count", starts_ - 1);
    Container::Get<IAnalyticsManager>()->Send(std::move(event));
    constexpr double kilobyte = 1024;
    if (size_ > 0)
        log.Info("Updates are downloaded successfully in {:.2f}s\nSize: {:.2f}Kib\nSpeed: {:.2f}Kib/s", seconds_,
                 static_cast<double>(size_) / kilobyte, static_cast<double>(size_) / kilobyte / seconds_);
}

}  // namespace Game
