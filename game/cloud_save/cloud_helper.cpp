#include "game/cloud_save/cloud_helper.h"

#include <tuple>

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
#include "game/cloud_save/reset_game.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

using namespace DeduzUrazod;

constexpr const char* uploadName = "upload_save_event";

bool IsOnline() { return Container::Get<INetworkReachabilityService>()->IsNetworkReachable(); }
std::string Words(const char* key) { return Translated("preload", key); }
// Messages that aren't a response to the player are queued until no other window is open.
void ShowMessage(bool isQuiet, const std::string& text, const char* ok, const Action<>& onClosed = {}) {
    if (isQuiet) return Container::Get<IWindowsManager>()->PushWindow("Win1BtnDlg", {text, Words(ok), false, onClosed});
    const auto window = Open<Win1BtnDlg>(text, Words(ok));
    if (window && onClosed) window->OnClosed.Add(onClosed);
}

// A preference that exists from the log-in with an account until the better garden has been chosen. If that is cut short,
// the next save does it.
std::string LogInKey(const Json::Entry& account) { return "__cloud_helper_log_in__" + account.name; }

// Called after each search before an upload. If the search has failed, the upload must wait for the next one, since it
// could replace a better garden. Once all searches have failed for more than a day, uploads no longer wait.
bool MustWait(Preferences& preferences, bool hasFailed) {
    constexpr const char* key = "__cloud_helper_fails_since__";
    const int today = static_cast<int>(UnixNow() / (24 * 60 * 60));
    if (!hasFailed)
        preferences.Delete(key);
    else if (!preferences.Has(key))
        preferences.SetInt(key, today);
    return hasFailed && std::abs(today - preferences.GetInt(key)) < 2;
}

bool IsTooNew(const SavedGarden& saved) {
    return Utils::CompareVersions(saved.version, TheEnvironment().device.version) > 0;
}

auto Worth(const SavedGarden& saved) { return std::tuple(saved.ltv.value_or(0), saved.level, saved.time); }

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
      uploadTimer_(Container::Get<ITimersScheduler>()->GetOrCreateTimer(uploadName, uploadName)),
      preferences_(app::TheApp().GetPreferences()),
      next_(preferences_),
      last_(preferences_) {
    last_.RememberLoss();
    HandlersHolder::Instance().AddHandler(uploadName, Action<int>(*this, [this](int) { Save(true).RunDetached(); }));
    network_.ExecuteWhenNetworkConnected({*this, [this] { Begin().RunDetached(); }});
}

Task<> CloudHelper::Begin() {
    // A garden that was just taken over is saved at once, since any later backup of the device must contain that save.
    const bool wasDue = uploadTimer_->GetAndResetHandlerCallsCount(uploadName) > 0;
    co_await Save(wasDue || last_.IsLoaded());
    // After the search for a lost garden, since a log-in that finds none saves the current one, which ends that search.
    if (IsOnline()) LogInToGames();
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

// --- Saving

void CloudHelper::ScheduleUploadProgress(int seconds) {
    if (uploadTimer_->IsActive()) uploadTimer_->Stop();
    uploadTimer_->Start(seconds);
}

Task<> CloudHelper::Save(bool hasChanged) {
    if (!IsOnline()) co_return;  // the next change tries again
    // A saved garden may be about to replace this one, and an upload that has begun lacks the last change.
    if (searches_.IsLocked() || uploads_.IsLocked()) co_return ScheduleUploadProgress(20);
    if (const Json::Object accounts = AccountsOf(Systems()); !accounts.empty()) {
        const Synced outcome = co_await SearchBeforeUpload(accounts);
        if (MustWait(preferences_, outcome == Synced::Not) || outcome == Synced::Found) co_return;
        hasChanged = hasChanged || last_.HasLostGarden();  // the upload ends the search for it
    }
    if (!hasChanged || uploads_.IsLocked()) co_return;
    // A log-in may have begun meanwhile. The upload could replace the garden that it is about to find.
    if (searches_.IsLocked()) co_return ScheduleUploadProgress(20);
    UploadProgress(false).RunDetached();
}

Task<CloudHelper::Synced> CloudHelper::SearchBeforeUpload(Json::Object accounts) {
    const ServiceResponse response = co_await assets_->GetSave(accounts);
    if (!response.IsSuccess()) co_return Synced::Not;
    Synced outcome = Synced::Saved;
    if (last_.MayBeWorthMore(SavedGarden::AllIn(response.body)))
        outcome = co_await Sync(accounts, Reason::BeforeUpload, {});
    std::erase_if(accounts, [this](const Json::Entry& account) { return !preferences_.Has(LogInKey(account)); });
    if (outcome != Synced::Saved || accounts.empty() || searches_.IsLocked()) co_return outcome;
    co_return co_await Sync(std::move(accounts), Reason::IncompleteLogIn, {});
}

// Includes purchases whose receipt the backend is still checking, so that paying players keep their garden.
Progress CloudHelper::CurrentProgress() const {
    const auto purchases = Container::Get<ILtvHelper>();
    return {purchases->LifetimeValue() + purchases->CalculateLifetimeValue(purchases->UnverifiedProducts()),
            Container::Get<IPlayerGame>()->XpPointsHandler().Level()};
}

Json::Object CloudHelper::Metadata() const {
    const auto player = Container::Get<IPlayerGame>();
    Json::Object metadata{{"asset", Json::Object{{"level", CurrentProgress().level},
                                                 {"diamonds", player->GetCurrencyValue(CurrencyType::Diamonds)},
                                                 {"gold", player->GetCurrencyValue(CurrencyType::Gold)},
                                                 {"ltv", CurrentProgress().ltv}}}};
    std::ranges::move(AccountsOf(Systems()), std::back_inserter(metadata));
    return metadata;
}

Task<bool> CloudHelper::UploadProgress(bool isCopyBeforeSync) {
    const TaskMutex::Lock lock = co_await uploads_.Acquire();
    if (!IsOnline() || (IsGardenDiscarded() && !isCopyBeforeSync)) co_return false;
    const TimeSpan began = TheEnvironment().SinceStart();

    // The metadata is created before the copy, since it must not report more progress than the copy contains.
    Json::Object metadata = Metadata();
    CountSave();
    GardenArchive archive = co_await GardenArchive::Pack(*this);
    if (archive.bytes.empty()) co_return false;
    const size_t size = archive.bytes.size();
    if (!isCopyBeforeSync) last_.SetSent(archive.hash);
    const ServiceResponse response =
        co_await assets_->Put(TheEnvironment().device.package, isCopyBeforeSync ? "sync" : "saves", "zip",
                              std::move(metadata), std::move(archive.bytes));
    if (!response.IsSuccess()) co_return false;
    if (isCopyBeforeSync) co_return LogInfo("CloudHelper: PreSync save uploaded."), true;
    last_.SetSaved(archive.hash);
    LogInfo(fmt::format("CloudHelper: Save uploaded. {} / {}. Time {:.2f} sec.", archive.hash, size,
                        (TheEnvironment().SinceStart() - began).TotalSeconds()));
    co_return true;
}

Task<bool> CloudHelper::RemoveAllAssets() {
    isGardenDiscarded_ = true;  // payments that arrive during a running upload must wait, too
    {
        const TaskMutex::Lock noSearch = co_await searches_.Acquire();
        const TaskMutex::Lock noUpload = co_await uploads_.Acquire();
        isGardenDiscarded_ = true;  // a failed search has reset this, and later ones check it
    }
    const ServiceResponse response = co_await assets_->RemoveAllAssets();
    if (response.IsSuccess())
        last_.SetRemoved();
    else
        isGardenDiscarded_ = next_.IsChosen();
    co_return response.IsSuccess();
}

// RemoveAllAssets() isn't called for a player who starts over without an account on the backend.
bool CloudHelper::IsGardenDiscarded() const { return isGardenDiscarded_ || ResetGameHandler::IsConfirmed(); }

// --- Signing in

// The social network's SDK requires a newer operating system than the game.
bool CloudHelper::HasFacebook() const {
    return facebook_->IsAvailable() && Container::Get<INativePlugin>()->AndroidSdk() > 23;
}

void CloudHelper::LogInFacebook(const Action<bool>& onComplete) {
    LogIn(facebook_, Reason::LogIn, onComplete, {"public_profile"}).RunDetached();
}
void CloudHelper::LogInApple(const Action<bool>& onComplete) { LogIn(apple_, Reason::LogIn, onComplete).RunDetached(); }
void CloudHelper::LogInGoogle(const Action<bool>& onComplete) {
    LogIn(google_, Reason::LogIn, onComplete).RunDetached();
}
void CloudHelper::LogInAmazon(const Action<bool>& onComplete) {
    ShowWaiting();
    LogIn(amazon_, Reason::LogIn, onComplete).RunDetached();
}

Task<> CloudHelper::LogIn(System system, Reason reason, Action<bool> onComplete, std::vector<std::string> permissions) {
    const bool isQuiet = reason == Reason::AutomaticLogIn;
    AuthResult result = AuthResult::Error;
    Json::Object accounts;
    if (IsOnline()) {
        logIns_[system.get()] = onComplete;
        result = co_await system->Login(std::move(permissions));
        if (result == AuthResult::Success) accounts = AccountsOf({system});
        for (const Json::Entry& account : accounts) preferences_.SetInt(LogInKey(account), 1);
        const auto latest = logIns_.extract(system.get());
        if (!latest) co_return;  // another log-in with this account has ended first
        onComplete = latest.mapped();
    }
    if (result == AuthResult::Success) {
        const Action<bool> onSynced(*this, [this, isQuiet, onComplete](bool isSynced) {
            if (!isSynced && !isQuiet) SignOut({});
            onComplete(isSynced);
        });
        co_await Sync(std::move(accounts), reason, onSynced);
        co_return;
    }
    if (!isQuiet) HideWaiting();
    if (result == AuthResult::Error) ShowMessage(false, Words("CONNECTION_ERROR"), "BTN_OK");
    onComplete(false);
}

// The operating system may sign the player in without asking.
void CloudHelper::LogInToGames() {
    using Permissions = AppleGameCenterPermissions;
    if (games_->IsAvailable() && !games_->IsLoggedIn())
        LogIn(games_, Reason::AutomaticLogIn, {},
              {Permissions::AuthenticateOnlyOnFutureLogins, Permissions::LimitLoginAttempts})
            .RunDetached();
    if (playGames_->IsAvailable() && !playGames_->IsLoggedIn()) LogIn(playGames_, Reason::AutomaticLogIn).RunDetached();
}

void CloudHelper::SignOut(const Action<bool>& onComplete) {
    for (const System& system : {facebook_, apple_, google_, amazon_}) {
        if (!system->IsLoggedIn()) continue;
        system->LogOut();
        onComplete(true);
    }
}

// --- Choosing between two gardens

void CloudHelper::SyncProgress(const Action<bool>& resultCallback, bool quiet, const System& system) {
    const Reason reason = quiet ? Reason::AutomaticLogIn : Reason::LogIn;
    Sync(AccountsOf(system ? std::vector{system} : Systems()), reason, resultCallback).RunDetached();
}

Task<CloudHelper::Synced> CloudHelper::Sync(Json::Object accounts, Reason reason, Action<bool> onComplete) {
    if (accounts.empty()) {
        LogError("CloudHelper: Social Ids is not provided");
        onComplete(false);
        co_return Synced::Not;
    }
    const bool isQuiet = reason != Reason::LogIn;
    if (!isQuiet) HideWaiting();  // it could cover a question of the search that is still running
    const TaskMutex::Lock lock = co_await searches_.Acquire();
    if (!isQuiet) ShowWaiting();
    Synced outcome = !isQuiet && next_.IsChosen() ? Synced::Found : Synced::Not;
    if (!IsGardenDiscarded()) {  // otherwise, a later save searches again
        try {
            outcome = co_await ChooseGarden(accounts, reason);
        } catch (const std::exception&) {  // such as a file that can't be deleted
            LogCurrentException("CloudHelper");
            isGardenDiscarded_ = next_.IsChosen();
        }
        if (outcome != Synced::Not && outcome != Synced::TooNew && reason != Reason::BeforeUpload)
            for (const Json::Entry& account : accounts) preferences_.Delete(LogInKey(account));
    }
    if (!isQuiet) HideWaiting();
    try {
        onComplete(outcome != Synced::Not && outcome != Synced::TooNew);
    } catch (const std::exception&) {  // a script's error must not hide the message from the player
        LogCurrentException("CloudHelper");
    }
    if (outcome == Synced::Found) {
        if (!isQuiet) audio::Play("common:garden_found");
        ShowMessage(isQuiet, Words("CLOUD_SAVE_FOUNDED"), "BTN_OK", Action<>([] { app::TheApp().Restart(); }));
    } else if (outcome == Synced::Damaged) {
        ShowMessage(isQuiet, Words("CLOUD_SAVE_DAMAGED"), "BTN_OK");
    } else if (outcome == Synced::TooNew && !isQuiet) {
        ShowMessage(false, Format(Words("NEW_VERSION_AVAILABLE"), Words("APPSTORE_GOOGLE")), "BTN_DOWNLOAD",
                    Action<>([] { Container::Get<INativePlugin>()->OpenApplicationPageInStore(); }));
    }
    co_return outcome;
}

Task<CloudHelper::Synced> CloudHelper::ChooseGarden(Json::Object accounts, Reason reason) {
    ServiceResponse response = co_await assets_->GetSave(accounts);
    while (!response.IsSuccess()) {
        if (!co_await AskToRetry(reason == Reason::LogIn)) co_return Synced::Not;
        response = co_await assets_->GetSave(accounts);
    }
    std::vector<SavedGarden> gardens = SavedGarden::AllIn(response.body);
    last_.PutLostFirst(gardens);
    // After a backup, only a later save of this device can replace the garden.
    const bool mustBeOwn = reason == Reason::BeforeUpload && !last_.HasLostGarden();
    if (mustBeOwn) std::ranges::sort(gardens, std::greater(), Worth);  // several may be its own
    if (gardens.empty()) LogInfo("CloudHelper: No assets found. Upload current asset.");
    Synced outcome = Synced::Saved;
    for (const SavedGarden& saved : gardens) {
        if (!mustBeOwn && last_.IsOfCurrentGarden(saved.hash)) {
            LogInfo("CloudHelper: The hash matched. Upload current asset.");
            break;
        }
        outcome = co_await Compare(saved, reason, mustBeOwn);
        // The first one counts, unless this device's own is searched for.
        if (outcome != Synced::Damaged && (outcome != Synced::Saved || !mustBeOwn)) break;
    }
    if (reason == Reason::BeforeUpload && outcome == Synced::Saved) co_return outcome;  // Save() uploads changes
    if (outcome != Synced::Saved && outcome != Synced::Damaged) co_return outcome;
    const bool isSaved = co_await UploadWithRetries(false, reason);
    co_return isSaved ? outcome : Synced::Not;
}

// Returns an empty text if the archive can't be downloaded, or isn't the one that the backend has listed.
Task<std::string> CloudHelper::Download(SavedGarden saved, Reason reason) {
    http::Response response = co_await http::Send({.url = saved.url});
    while (!response.IsSuccess() || response.body.empty()) {
        if (!co_await AskToRetry(reason == Reason::LogIn || reason == Reason::AutomaticLogIn)) co_return "";
        response = co_await http::Send({.url = saved.url});
    }
    const std::string hash = GardenArchive::HashOf(response.body);
    if (hash == saved.hash) co_return std::move(response.body);
    LogError(fmt::format("CloudHelper: Incorrect asset \"{}\" hash {} != {}", WithoutKey(saved.url), saved.hash, hash));
    co_return "";
}

// Returns Saved if this device's garden is the one to save.
Task<CloudHelper::Synced> CloudHelper::Compare(SavedGarden saved, Reason reason, bool mustBeOwn) {
    if (IsTooNew(saved) && reason != Reason::BeforeUpload) co_return Synced::TooNew;
    const std::string archive = co_await Download(saved, reason);
    // With a full disk, an intact garden can't be opened either.
    if (archive.empty() || !DiskSpaceChecker(Container::Get<INativePlugin>()).IsEnough()) co_return Synced::Not;
    if (IsTooNew(saved)) co_return co_await CopyForSupport(archive, Synced::Saved);

    const std::filesystem::path file = GardenForNextStart::FileOf(saved.hash);
    DownloadedGarden garden;
    if (co_await GardenArchive::Unpack(archive, file))
        garden = DownloadedGarden::Prepare(file, Container::Get<IPlayerGame>()->Id(), app::TheContent());
    const int64_t ltv = saved.ltv ? *saved.ltv : Container::Get<ILtvHelper>()->CalculateLifetimeValue(garden.purchases);
    const Verdict verdict = garden.Judge(CurrentProgress(), {ltv, saved.level}, mustBeOwn);
    if (verdict == Verdict::Replace) {
        isGardenDiscarded_ = true;  // so that the copy contains all payments
        if (co_await UploadWithRetries(true, reason)) {
            next_.Choose(saved.hash);
            co_return Synced::Found;
        }
        isGardenDiscarded_ = false;
        DatabaseFileHandler::Remove(file);
        co_return Synced::Not;
    }
    DatabaseFileHandler::Remove(file);
    if (verdict == Verdict::Keep) co_return Synced::Saved;

    if (verdict == Verdict::Damaged) LogError(fmt::format("CloudHelper: The saved garden {} is damaged", saved.hash));
    co_return co_await CopyForSupport(archive, verdict == Verdict::Damaged ? Synced::Damaged : Synced::Saved);
}

Task<CloudHelper::Synced> CloudHelper::CopyForSupport(std::string archive, Synced outcome) {
    const ServiceResponse response =
        co_await assets_->Put(TheEnvironment().device.package, "sync", "zip", Metadata(), std::move(archive));
    co_return response.IsSuccess() ? outcome : Synced::Not;
}

Task<bool> CloudHelper::UploadWithRetries(bool isCopyBeforeSync, Reason reason) {
    while (!co_await UploadProgress(isCopyBeforeSync)) {
        if (!co_await AskToRetry(reason == Reason::LogIn)) co_return false;
    }
    co_return true;
}

Task<bool> CloudHelper::AskToRetry(bool mayAsk) {
    if (!mayAsk) co_return false;
    const Ref<Win2BtnDlg> question =
        Open<Win2BtnDlg>(Words("CONNECTION_ERROR"), Words("BTN_RETRY"), Words("BTN_CANCEL"));
    co_return co_await question->Result();
}

void CloudHelper::ShowWaiting() {
    if (!waiting_) waiting_ = Open("WinWaiting", {Translated("common", "TRANSACTION_WAIT")});
}

void CloudHelper::HideWaiting() {
    if (waiting_) waiting_->Close();
    waiting_ = nullptr;
}

}  // namespace Game
