#include "game/cloud_save/cloud_helper.h"

#include "engine/application/disk_space.h"
#include "engine/core/app_main.h"
#include "engine/core/handlers_holder.h"
#include "engine/core/native_plugin.h"
#include "engine/core/parsing.h"
#include "engine/database/data_requester.h"
#include "engine/database/database_files.h"
#include "engine/services/account/player_assets.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/time/timers_scheduler.h"
#include "engine/ui/windows/dialogs.h"
#include "game/cloud_save/garden_archive.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

using namespace DeduzUrazod;

constexpr const char* uploadName = "upload_save_event";
// Followed by the account's key. Set until the sync after a log-in has completed: if it was cut short, the next start
// does it.
const std::string pendingSyncKey = "__cloud_helper_sync_owed__";

bool IsOnline() { return Container::Get<INetworkReachabilityService>()->IsNetworkReachable(); }
bool HasRoom() { return DiskSpaceChecker(Container::Get<INativePlugin>()).IsEnough(); }
std::string Words(const char* key) { return Translated("preload", key); }
// Messages that aren't a response to the player are queued until no other window is open.
void ShowMessage(bool isQuiet, const std::string& text, const std::string& ok, const Action<>& then = {}) {
    if (isQuiet) return Container::Get<IWindowsManager>()->PushWindow("Win1BtnDlg", {text, ok, false, then});
    const auto window = Open<Win1BtnDlg>(text, ok);
    if (window && then) window->OnClosed.Add(then);
}

// The saved garden replaces this one at the next start, however the player closes the window.
void ShowFound(bool isQuiet) {
    if (!isQuiet) audio::Play("common:garden_found");
    ShowMessage(isQuiet, Words("CLOUD_SAVE_FOUNDED"), Words("BTN_OK"), Action<>([] { app::TheApp().Restart(); }));
}

class CounterGuard {
  public:
    explicit CounterGuard(int& count) : count_(count) { ++count_; }
    ~CounterGuard() { --count_; }
    CounterGuard(const CounterGuard&) = delete;

  private:
    int& count_;
};

// For the log: with the part after the question mark, anybody could download the garden.
std::string WithoutKey(const std::string& url) { return url.substr(0, url.find('?')); }

}  // namespace

CloudHelper::CloudHelper()
    : assets_(Container::Get<IPlayerAssetService>()),
      facebook_(Container::Get<IFacebook>()),
      apple_(Container::Get<IAppleSignIn>()),
      games_(Container::Get<IAppleGameCenterAuth>()),
      google_(Container::Get<IGoogleSignIn>()),
      playGames_(Container::Get<IGooglePlayGamesAuth>()),
      amazon_(Container::Get<ILoginWithAmazon>()),
      uploadTimer_(Container::Get<ITimersScheduler>()->GetOrCreateTimer(uploadName, uploadName, 0, false)),
      preferences_(app::TheApp().GetPreferences()),
      next_(preferences_) {
    HandlersHolder::Instance().AddHandler(uploadName, [this](int) { Save(); });
    if (uploadTimer_->GetAndResetHandlerCallsCount(uploadName) > 0 || IsSyncPending()) Save();
    network_.ExecuteWhenNetworkConnected({*this, &CloudHelper::LogInToGames});
    Container::Get<IAppMain>()->OnApplicationPauseEvent().AddListener({*this, [this](bool isPaused) {
        if (!isPaused) WelcomePlayer().RunDetached();
    }});
    WelcomePlayer().RunDetached();
}

// Retries for some seconds, since a device's network may not work yet after a pause. A check that began before the pause
// may end after it, but doesn't include what another device has saved in the meantime.
Task<> CloudHelper::WelcomePlayer() {
    returned_ = TheEnvironment().SinceStart();
    while (syncs_ > 0) co_await NextFrame();
    isLatest_ = false;
    while (!isLatest_ && HasJustReturned() && !AccountsOf(Systems()).empty()) {
        co_await FollowOtherDevices();
        co_await RealSeconds(3);
    }
}

// Returns whether messages about other gardens may still appear. Later, they would interrupt the player.
bool CloudHelper::HasJustReturned() const {
    constexpr double seconds = 15;
    return (TheEnvironment().SinceStart() - returned_).TotalSeconds() < seconds;
}

std::vector<CloudHelper::System> CloudHelper::Systems() const {
    return {facebook_, apple_, games_, google_, playGames_, amazon_};
}

Json::Object CloudHelper::AccountsOf(const std::vector<System>& systems) {
    Json::Object accounts;
    for (const System& system : systems) {
        if (system->IsLoggedIn()) accounts.push_back({system->UserIdKey(), system->UserId()});
    }
    return accounts;
}

bool CloudHelper::HasSignedOut(const Json::Object& accounts) const {
    const Json::Object now = AccountsOf(Systems());
    return std::ranges::any_of(
        accounts, [&](const Json::Entry& account) { return std::ranges::find(now, account) == now.end(); });
}

// --- Saving

void CloudHelper::ScheduleUploadProgress(int seconds) {
    if (uploadTimer_->IsActive()) uploadTimer_->Stop();
    uploadTimer_->Start(seconds);
}

// Returns whether the better garden still has to be chosen. Until then, this one must not replace the one that is saved
// for these accounts.
bool CloudHelper::IsSyncPending() const {
    const Json::Object accounts = AccountsOf(Systems());
    const auto isPending = [&](const Json::Entry& account) {
        return preferences_.GetInt(pendingSyncKey + account.name) == 1;
    };
    return !isGardenDiscarded_ && !accounts.empty() && (!next_.HasSaved() || std::ranges::any_of(accounts, isPending));
}

void CloudHelper::Save() {
    if (syncs_ > 0) return ScheduleUploadProgress(20);  // the garden must not change while it is compared
    IsSyncPending() ? SyncProgress({}, true) : SaveLatest().RunDetached();
}

// Retries after a minute, or at the next start, if there is no network or the backend fails.
Task<> CloudHelper::SaveLatest() {
    bool isSaved = co_await FollowOtherDevices();
    if (isSaved) isSaved = co_await UploadProgress();
    if (isSaved || isGardenDiscarded_) co_return;
    if (!std::exchange(isCounted_, true)) CountSave();  // no other device has the latest state of this garden
    ScheduleUploadProgress(60);
}

// The player may have continued this garden on another device. Or a backup has restored the garden of an earlier day, with
// the player's ID: then the next upload would replace the later one.
Task<bool> CloudHelper::FollowOtherDevices() {
    while (syncs_ > 0 || uploads_ > 0) co_await NextFrame();
    const Json::Object accounts = AccountsOf(Systems());
    if (isLatest_ || accounts.empty() || isGardenDiscarded_ || !IsOnline()) co_return true;
    if (IsSyncPending()) co_return false;
    const CounterGuard sync(syncs_);
    const ServiceResponse answer = co_await assets_->GetSave(accounts);
    isLatest_ = answer.IsSuccess();
    const std::vector<SavedGarden> gardens = SavedGarden::AllIn(answer.body);
    const bool isReplaced = IsSavedHere() && std::ranges::none_of(gardens, [this](const SavedGarden& saved) {
        return next_.IsFromHere(saved.hash);
    });
    // While both gardens remain saved, this one is only replaced if nothing is lost and the player has hardly begun.
    const Func<bool, Progress, Kin> mayReplace([this, isReplaced](Progress saved, Kin kin) {
        if (isReplaced) return kin != Kin::Another;
        return kin == Kin::Later && HasJustReturned() && CurrentProgress().IsWithin(saved);
    });
    for (const SavedGarden& saved : gardens) {
        if (next_.IsFromHere(saved.hash)) break;  // the others are worth less
        if (rejected_.contains(saved.hash) || (!isReplaced && !HasJustReturned())) continue;
        const Synced outcome = co_await Compare(saved, accounts, true, mayReplace, isReplaced);
        if (outcome == Synced::Found) {
            ShowFound(true);
            co_return false;
        }
        // What has replaced the last save must not be replaced in turn before it was compared, nor by a version that can't
        // read it.
        if (isReplaced && (outcome == Synced::Not || outcome == Synced::TooNew)) co_return isLatest_ = false;
        const bool isCompared = outcome != Synced::Not && outcome != Synced::Unclear;
        if (isCompared && (isReplaced || HasJustReturned())) rejected_.insert(saved.hash);
        if (!isCompared) isLatest_ = false;
    }
    constexpr int mostFailures = 3;  // in a row; then saving is more important, if the backend responds at all
    failures_ = isLatest_ ? 0 : failures_ + 1;
    co_return isLatest_ || (failures_ >= mostFailures && answer.result != RequestResult::NetworkError);
}

// Includes purchases whose receipt the backend is still checking, so that paying players keep their garden.
Progress CloudHelper::CurrentProgress() const {
    const auto purchases = Container::Get<ILtvHelper>();
    return {purchases->LifetimeValue() + purchases->CalculateLifetimeValue(purchases->UnverifiedProducts()),
            Container::Get<IPlayerGame>()->XpPointsHandler().Level()};
}

Json::Object CloudHelper::Metadata(Json::Object accounts) const {
    const auto player = Container::Get<IPlayerGame>();
    Json::Object metadata{{"asset", Json::Object{{"level", CurrentProgress().level},
                                                 {"diamonds", player->GetCurrencyValue(CurrencyType::Diamonds)},
                                                 {"gold", player->GetCurrencyValue(CurrencyType::Gold)},
                                                 {"ltv", CurrentProgress().ltv}}}};
    std::ranges::move(accounts, std::back_inserter(metadata));
    return metadata;
}

Task<bool> CloudHelper::UploadProgress(bool isCopyBeforeSync) {
    return Upload(AccountsOf(Systems()), isCopyBeforeSync);
}

Task<bool> CloudHelper::Upload(Json::Object accounts, bool isCopyBeforeSync) {
    if (!IsOnline() || uploads_ > 0 || (isGardenDiscarded_ && !isCopyBeforeSync)) co_return false;
    const CounterGuard upload(uploads_);

    // The metadata is created before the copy, since it must not report more progress than the copy contains.
    Json::Object metadata = Metadata(std::move(accounts));
    if (!std::exchange(isCounted_, false)) CountSave();
    GardenArchive archive = co_await GardenArchive::Pack(*this);
    if (archive.bytes.empty() || (isGardenDiscarded_ && !isCopyBeforeSync)) co_return false;
    const size_t size = archive.bytes.size();
    if (!isCopyBeforeSync) next_.SetSentHash(archive.hash);
    const ServiceResponse answer =
        co_await assets_->Put(TheEnvironment().device.package, isCopyBeforeSync ? "sync" : "saves", "zip",
                              std::move(metadata), std::move(archive.bytes));
    if (!answer.IsSuccess()) co_return false;
    if (!isCopyBeforeSync) next_.SetLastHash(archive.hash), next_.CountSaves();
    LogInfo(isCopyBeforeSync ? "CloudHelper: PreSync save uploaded."
                             : fmt::format("CloudHelper: Save uploaded. {} / {}.", archive.hash, size));
    co_return true;
}

Task<bool> CloudHelper::RemoveAllAssets() {
    isGardenDiscarded_ = true;
    while (uploads_ > 0 || syncs_ > 0) co_await NextFrame();
    const ServiceResponse answer = co_await assets_->RemoveAllAssets();
    if (answer.IsSuccess())
        next_.SetLastHash("");
    else
        isGardenDiscarded_ = next_.IsChosen();
    co_return answer.IsSuccess();
}

// --- Signing in

// The social network's SDK requires a newer operating system than the game.
bool CloudHelper::HasFacebook() const {
    return facebook_->IsAvailable() && Container::Get<INativePlugin>()->AndroidSdk() > 23;
}
bool CloudHelper::HasSyncFeature() const {
    return HasFacebook() || HasSignInWithGoogle() || HasSignInWithApple() || HasLoginWithAmazon();
}
bool CloudHelper::HasLogin() const {
    return HasFacebookLogin() || HasAppleLogin() || HasGoogleLogin() || HasAmazonLogin();
}

void CloudHelper::LogInFacebook(const Action<bool>& onComplete) {
    LogIn(facebook_, onComplete, {"public_profile"}, false).RunDetached();
}
void CloudHelper::LogInApple(const Action<bool>& onComplete) { LogIn(apple_, onComplete, {}, false).RunDetached(); }
void CloudHelper::LogInGoogle(const Action<bool>& onComplete) { LogIn(google_, onComplete, {}, false).RunDetached(); }
void CloudHelper::LogInAmazon(const Action<bool>& onComplete) {
    ShowWaiting();
    LogIn(amazon_, onComplete, {}, false).RunDetached();
}

Task<> CloudHelper::LogIn(System system, Action<bool> onComplete, std::vector<std::string> permissions, bool isQuiet) {
    const std::string pendingKey = pendingSyncKey + system->UserIdKey();
    AuthResult result = AuthResult::Error;
    if (IsOnline()) {
        const int number = ++logIns_[system.get()];
        if (!isQuiet) preferences_.SetInt(pendingKey, 1);
        result = co_await system->Login(std::move(permissions));
        if (number != logIns_[system.get()]) co_return;
    }
    if (result == AuthResult::Success) {
        preferences_.SetInt(pendingKey, 1);
        const bool isSynced = co_await Sync(AccountsOf({system}), isQuiet, onComplete);
        if (!isSynced) system->LogOut();  // without an upload: the account may have a better garden
        co_return;
    }
    if (!isQuiet) co_await HideWaiting();
    if (result == AuthResult::Error) ShowMessage(isQuiet, Words("CONNECTION_ERROR"), Words("BTN_OK"));
    onComplete(false);
}

// The operating system may sign the player in without asking.
void CloudHelper::LogInToGames() {
    for (const System& system : {games_, playGames_}) {
        if (system->IsAvailable() && !system->IsLoggedIn()) LogIn(system, {}, {}, true).RunDetached();
    }
}

// While gardens are being compared, the saved one may be the better one and must not be replaced.
void CloudHelper::SignOut(const Action<bool>& onComplete) {
    if (HasLogin() && uploadTimer_->IsActive() && syncs_ == 0 && !IsSyncPending()) {
        uploadTimer_->Stop();
        SaveLast(AccountsOf(Systems())).RunDetached();
    }
    LogOutOfAll(onComplete);
    if (!next_.IsChosen() || !HasSignedOut(foundAccounts_)) return;
    next_.Forget();  // the player keeps this garden
    isGardenDiscarded_ = false;
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue("Win1BtnDlg");  // the message about the other garden
}

// Unsaved progress still belongs to the accounts that are being signed out.
Task<> CloudHelper::SaveLast(Json::Object accounts) {
    const bool isLatest = co_await FollowOtherDevices();  // begins before the accounts are signed out
    if (isLatest) co_await Upload(std::move(accounts), false);
}

void CloudHelper::LogOutOfAll(const Action<bool>& onComplete) {
    for (const System& system : {facebook_, apple_, google_, amazon_}) {
        if (!system->IsLoggedIn()) continue;
        system->LogOut();
        onComplete(true);
    }
}

// --- Choosing between two gardens

void CloudHelper::SyncProgress(const Action<bool>& resultCallback, bool quiet) {
    Sync(AccountsOf(Systems()), quiet, resultCallback).RunDetached();
}

Task<bool> CloudHelper::Sync(Json::Object accounts, bool isQuiet, Action<bool> onComplete) {
    Synced outcome = Synced::Not;
    if (accounts.empty()) {
        LogError("CloudHelper: Social Ids is not provided");
    } else {
        if (!isQuiet) ShowWaiting();
        outcome = co_await ChooseGarden(accounts, isQuiet);
    }
    const bool isFound = outcome == Synced::Found || (outcome == Synced::Later && !isQuiet);
    const bool isSynced = isFound || outcome == Synced::Later || outcome == Synced::Saved || outcome == Synced::Damaged;
    const bool isOpen = outcome == Synced::Not || outcome == Synced::Unclear || outcome == Synced::Later;
    if (!isOpen) {  // otherwise the next start tries again, for accounts that are still signed in
        for (const Json::Entry& account : accounts) preferences_.Delete(pendingSyncKey + account.name);
    }
    if (!isQuiet) co_await HideWaiting();
    onComplete(isSynced);
    if (isFound) ShowFound(isQuiet);
    if (outcome == Synced::TooNew && !isQuiet) OfferNewVersion().RunDetached();
    if (outcome == Synced::Unclear && !isQuiet)
        ShowMessage(false, Words(HasRoom() ? "CLOUD_SAVE_TORN" : "NO_SPACE_ERROR"), Words("BTN_OK"));
    if (outcome == Synced::Damaged) ShowMessage(isQuiet, Words("CLOUD_SAVE_DAMAGED"), Words("BTN_OK"));
    co_return isSynced;
}

Task<CloudHelper::Synced> CloudHelper::ChooseGarden(Json::Object accounts, bool isQuiet) {
    while (syncs_ > 0) co_await NextFrame();  // it may be unpacking the same garden
    if (next_.IsChosen()) co_return Synced::Later;
    const CounterGuard sync(syncs_);
    while (uploads_ > 0) co_await NextFrame();
    Synced outcome = Synced::Again;
    while (outcome == Synced::Again) {
        const ServiceResponse answer = co_await assets_->GetSave(accounts);
        if (!answer.IsSuccess()) {
            if (!co_await AskToRetry(isQuiet)) co_return Synced::Not;
            continue;
        }
        const std::vector<SavedGarden> gardens = SavedGarden::AllIn(answer.body);
        if (gardens.empty()) LogInfo("CloudHelper: No assets found. Upload current asset.");
        outcome = Synced::Saved;
        for (const SavedGarden& saved : gardens) {
            outcome = co_await Compare(saved, accounts, isQuiet, {}, true);
            if (outcome != Synced::Damaged) break;
        }
    }
    if (outcome != Synced::Saved && outcome != Synced::Damaged) co_return outcome;
    const bool isSaved = co_await UploadWithRetries(false, isQuiet);
    co_return isSaved ? outcome : Synced::Not;
}

// Returns Saved if this device's garden is the one to save.
Task<CloudHelper::Synced> CloudHelper::Compare(SavedGarden saved, Json::Object accounts, bool isQuiet,
                                               Func<bool, Progress, Kin> mayReplace, bool keepsCopy) {
    if (next_.IsFromHere(saved.hash)) {
        LogInfo("CloudHelper: The hash matched. Upload current asset.");
        co_return Synced::Saved;
    }
    if (Utils::CompareVersions(saved.version, TheEnvironment().device.version) > 0) co_return Synced::TooNew;
    http::Response answer = co_await http::Send({.url = saved.url});
    if (answer.status == 404 || answer.status == 410) {
        LogError(fmt::format("CloudHelper: The saved garden {} no longer exists", saved.hash));
        co_return Synced::Damaged;
    }
    if (!answer.IsSuccess() || answer.body.empty()) {
        const bool isAgain = co_await AskToRetry(mayReplace || (isQuiet && !HasJustReturned()));
        co_return isAgain ? Synced::Again : Synced::Not;
    }
    const std::string archive = std::move(answer.body);
    if (const std::string hash = GardenArchive::HashOf(archive); hash != saved.hash) {
        LogError(
            fmt::format("CloudHelper: Incorrect asset \"{}\" hash {} != {}", WithoutKey(saved.url), saved.hash, hash));
        co_return Synced::Unclear;
    }
    if (!HasRoom()) co_return mayReplace ? Synced::Not : Synced::Unclear;  // no garden can be opened with a full disk

    const std::filesystem::path file = GardenForNextStart::FileOf(saved.hash);
    DownloadedGarden garden;
    if (co_await GardenArchive::Unpack(archive, file))
        garden = DownloadedGarden::Prepare(file, Container::Get<IPlayerGame>()->Id(), app::TheApp().GetContent());
    if (HasSignedOut(accounts)) {  // signed out meanwhile: the player keeps this garden
        DatabaseFileHandler::Remove(file);
        co_return Synced::Not;
    }
    const int64_t ltv = saved.ltv ? *saved.ltv : Container::Get<ILtvHelper>()->CalculateLifetimeValue(garden.purchases);
    const bool isGood = garden.state == DownloadedGarden::State::Good;
    const Progress progress{ltv, saved.level};
    const bool isAllowed = !mayReplace || mayReplace(progress, garden.kin);
    if (!isGood || !isAllowed || !ReplacesGarden(CurrentProgress(), progress, garden.kin)) {
        DatabaseFileHandler::Remove(file);
        if (isGood || !keepsCopy) co_return Synced::Saved;
        if (garden.state == DownloadedGarden::State::TooNew) co_return Synced::TooNew;
        const bool isKept = co_await KeepDamaged(std::move(saved), archive, isQuiet);
        co_return isKept ? Synced::Damaged : Synced::Not;
    }
    isGardenDiscarded_ = true;
    // A later state of this garden contains it, and needs no copy each time that the player changes the device.
    if (keepsCopy || garden.kin != Kin::Later) co_await UploadWithRetries(true, isQuiet);
    isGardenDiscarded_ = !HasSignedOut(accounts);
    if (!isGardenDiscarded_) co_return Synced::Not;
    next_.Choose(saved.hash);
    foundAccounts_ = std::move(accounts);
    co_return Synced::Found;
}

Task<bool> CloudHelper::UploadWithRetries(bool isCopyBeforeSync, bool isQuiet) {
    while (true) {
        while (uploads_ > 0) co_await NextFrame();  // a scheduled one
        if (co_await UploadProgress(isCopyBeforeSync)) co_return true;
        if (!co_await AskToRetry(isQuiet)) co_return false;
    }
}

// The next upload may replace the damaged garden among the saved ones. So it is also stored as a copy, like the one
// before a sync: support may still repair it.
Task<bool> CloudHelper::KeepDamaged(SavedGarden saved, std::string archive, bool isQuiet) {
    LogError(fmt::format("CloudHelper: The saved garden {} is damaged", saved.hash));
    Json::Object metadata{{"asset", Json::Object{{"level", saved.level}, {"ltv", saved.ltv.value_or(0)}}}};
    std::ranges::move(AccountsOf(Systems()), std::back_inserter(metadata));
    while (true) {
        const ServiceResponse answer =
            co_await assets_->Put(TheEnvironment().device.package, "sync", "zip", metadata, archive);
        if (answer.IsSuccess()) co_return true;
        if (!co_await AskToRetry(isQuiet)) co_return false;
    }
}

// Returns false at once if `isQuiet`.
Task<bool> CloudHelper::AskToRetry(bool isQuiet) {
    if (isQuiet) co_return false;
    const Ref<Win2BtnDlg> question =
        Open<Win2BtnDlg>(Words("CONNECTION_ERROR"), Words("BTN_RETRY"), Words("BTN_CANCEL"));
    co_return co_await question->Result();
}

Task<> CloudHelper::OfferNewVersion() {
    const Ref<Win2BtnDlg> question = Open<Win2BtnDlg>(Format(Words("NEW_VERSION_AVAILABLE"), Words("APPSTORE_GOOGLE")),
                                                      Words("BTN_DOWNLOAD"), Words("BTN_CANCEL"));
    if (co_await question->Result()) Container::Get<INativePlugin>()->OpenApplicationPageInStore();
}

void CloudHelper::ShowWaiting() {
    if (waiting_) return;
    waiting_ = Open("WinWaiting", {Translated("common", "TRANSACTION_WAIT")});
    waitingSince_ = ThisFrame().real;
}

// The window stays open for at least 0.8 seconds, so that its text can be read.
Task<> CloudHelper::HideWaiting() {
    if (!waiting_) co_return;
    co_await RealSeconds(waitingSince_ + 0.8 - ThisFrame().real);
    if (waiting_) waiting_->Close();
    waiting_ = nullptr;
}

void CloudHelper::Describe() {
    Class<ICloudHelper> helper("Game.ICloudHelper");
    helper.method("ScheduleUploadProgress", &ICloudHelper::ScheduleUploadProgress);
    helper.method("SyncProgress", &ICloudHelper::SyncProgress);
    helper.method("SignOut", &ICloudHelper::SignOut);
    helper.property("HasSyncFeature", &ICloudHelper::HasSyncFeature);
    helper.property("HasLogin", &ICloudHelper::HasLogin);
    Class<CloudHelper> made("Game.CloudHelper");
    made.bases<ICloudHelper>();
    made.constructor<>();
}

}  // namespace Game
