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
#include "game/cloud_save/reset_game.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"

namespace Game {
namespace {

constexpr const char* uploadName = "upload_save_event";

std::string Words(const char* key) { return Translated("preload", key); }
// Messages that aren't a response to the player are queued until no other window is open.
void ShowMessage(bool isQuiet, const std::string& text, const char* ok, const Action<>& onClosed = {}) {
    if (isQuiet) return Container::Get<IWindowsManager>()->PushWindow("Win1BtnDlg", {text, Words(ok), false, onClosed});
    const auto window = Open<Win1BtnDlg>(text, Words(ok));
    if (window && onClosed) window->OnClosed.Add(onClosed);
}

// A preference that exists from the log-in with an account until the better garden has been chosen.
std::string LogInKey(const std::string& userIdKey) { return "__cloud_helper_log_in__" + userIdKey; }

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
      next_(preferences_) {
    HandlersHolder::Instance().AddHandler(uploadName, Action<int>(*this, [this](int) { Save(); }));
    // The first save replaces a garden that the device has lost. Until then, the player may retry a failed download.
    network_.ExecuteWhenNetworkConnected(
        {*this, [this] { CompleteLogIns(preferences_.Has(lastSaveKey) ? Mode::Silent : Mode::Quiet, {}); }});
    if (network_.IsConnected()) LogInToGames();
    if (uploadTimer_->GetAndResetHandlerCallsCount(uploadName) > 0) Save();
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

// Tries again later during an upload, which lacks the latest changes, and during a search, which may replace this garden.
void CloudHelper::Save() {
    if (searches_.IsLocked() || uploads_.IsLocked()) return ScheduleUploadProgress(20);
    const Action<bool> onSearched(*this, [this](bool isSynced) {
        if (!isSynced) UploadProgress(false).RunDetached();
    });
    // The first save would replace a garden that the device may have lost, and the search for that may have failed.
    if (!preferences_.Has(lastSaveKey)) return CompleteLogIns(Mode::Silent, onSearched);
    onSearched(false);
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
    if (!network_.IsConnected() || (IsGardenDiscarded() && !isCopyBeforeSync)) co_return false;
    const TimeSpan began = TheEnvironment().SinceStart();

    // The metadata is created before the copy, since it must not report more progress than the copy contains.
    Json::Object metadata = Metadata();
    GardenArchive archive = co_await GardenArchive::Pack(*this);
    if (archive.bytes.empty()) co_return false;
    const size_t size = archive.bytes.size();
    const ServiceResponse response =
        co_await assets_->Put(TheEnvironment().device.package, isCopyBeforeSync ? "sync" : "saves", "zip",
                              std::move(metadata), std::move(archive.bytes));
    if (!response.IsSuccess()) co_return false;
    if (isCopyBeforeSync) {
        LogInfo("CloudHelper: PreSync save uploaded.");
        co_return true;
    }
    preferences_.SetText(lastSaveKey, archive.hash);
    LogInfo("CloudHelper: Save uploaded. {} / {}. Time {:.2f} sec.", archive.hash, size,
            (TheEnvironment().SinceStart() - began).TotalSeconds());
    co_return true;
}

Task<bool> CloudHelper::RemoveAllAssets() {
    isBeingRemoved_ = true;
    // An upload that ends later would bring this garden back.
    const TaskMutex::Lock noSearch = co_await searches_.Acquire();
    const TaskMutex::Lock noUpload = co_await uploads_.Acquire();
    const ServiceResponse response = co_await assets_->RemoveAllAssets();
    isBeingRemoved_ = response.IsSuccess();
    if (isBeingRemoved_) preferences_.Delete(lastSaveKey);
    co_return isBeingRemoved_;
}

// RemoveAllAssets() isn't called for a player who starts over without an account on the backend.
bool CloudHelper::IsGardenDiscarded() const {
    return isBeingReplaced_ || isBeingRemoved_ || next_.IsChosen() || ResetGameHandler::IsConfirmed();
}

// --- Signing in

// The social network's SDK requires a newer operating system than the game.
bool CloudHelper::HasFacebook() const {
    return facebook_->IsAvailable() && Container::Get<INativePlugin>()->AndroidSdk() > 23;
}

void CloudHelper::LogInFacebook(const Action<bool>& onComplete) {
    LogIn(facebook_, Mode::Normal, onComplete, {"public_profile"}).RunDetached();
}
void CloudHelper::LogInApple(const Action<bool>& onComplete) { LogIn(apple_, Mode::Normal, onComplete).RunDetached(); }
void CloudHelper::LogInGoogle(const Action<bool>& onComplete) {
    LogIn(google_, Mode::Normal, onComplete).RunDetached();
}
void CloudHelper::LogInAmazon(const Action<bool>& onComplete) {
    ShowWaiting();
    LogIn(amazon_, Mode::Normal, onComplete).RunDetached();
}

Task<> CloudHelper::LogIn(System system, Mode mode, Action<bool> onComplete, std::vector<std::string> permissions) {
    const bool isQuiet = mode != Mode::Normal;
    AuthResult result = AuthResult::Error;
    if (network_.IsConnected()) {
        logIns_[system.get()] = onComplete;
        preferences_.SetInt(LogInKey(system->UserIdKey()), 1);  // only counts once the player is signed in
        result = co_await system->Login(std::move(permissions));
        const auto latest = logIns_.extract(system.get());
        if (!latest) co_return;  // another log-in with this account has ended first
        onComplete = latest.mapped();
    }
    if (result == AuthResult::Success) {
        const Action<bool> onSynced(*this, [this, isQuiet, onComplete](bool isSynced) {
            if (!isSynced && !isQuiet) SignOut({});
            onComplete(isSynced);
        });
        co_return co_await Sync({system}, mode, onSynced);
    }
    if (!isQuiet) HideWaiting();
    if (result == AuthResult::Error) ShowMessage(false, Words("CONNECTION_ERROR"), "BTN_OK");
    onComplete(false);
}

// The operating system may sign the player in without asking.
void CloudHelper::LogInToGames() {
    using Permissions = AppleGameCenterPermissions;
    if (games_->IsAvailable() && !games_->IsLoggedIn())
        LogIn(games_, Mode::Quiet, {}, {Permissions::AuthenticateOnlyOnFutureLogins, Permissions::LimitLoginAttempts})
            .RunDetached();
    if (playGames_->IsAvailable() && !playGames_->IsLoggedIn()) LogIn(playGames_, Mode::Quiet).RunDetached();
}

// Without a last save, the device may have lost its garden, and any account may have it.
void CloudHelper::CompleteLogIns(Mode mode, const Action<bool>& onComplete) {
    const bool isSaved = preferences_.Has(lastSaveKey);
    std::vector<System> systems = Systems();
    std::erase_if(systems, [&](const System& system) {
        return !system->IsLoggedIn() || (isSaved && !preferences_.Has(LogInKey(system->UserIdKey())));
    });
    if (systems.empty()) return onComplete(false);
    Sync(std::move(systems), mode, onComplete).RunDetached();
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
    Sync(system ? std::vector{system} : Systems(), quiet ? Mode::Quiet : Mode::Normal, resultCallback).RunDetached();
}

Task<> CloudHelper::Sync(std::vector<System> systems, Mode mode, Action<bool> onComplete) {
    const bool isQuiet = mode != Mode::Normal;
    const TaskMutex::Lock lock = co_await searches_.Acquire();
    // The log-in before this one may have failed, which signs the player out.
    const Json::Object accounts = AccountsOf(systems);
    if (accounts.empty()) {
        LogError("CloudHelper: Social Ids is not provided");
        co_return onComplete(false);
    }
    if (!isQuiet) ShowWaiting();
    Synced outcome = !isQuiet && next_.IsChosen() ? Synced::Found : Synced::Not;
    if (!IsGardenDiscarded()) {  // otherwise, the next start searches for these accounts
        const Cleanup chosen([this] { isBeingReplaced_ = false; });
        try {
            outcome = co_await ChooseGarden(accounts, mode);
        } catch (const Cancelled&) {  // a script has destroyed all windows, and with them a question to the player
            onComplete(false);
            throw;
        } catch (const std::exception&) {  // such as a file that can't be deleted
            LogCurrentException("CloudHelper");
        }
        if (outcome != Synced::Not && outcome != Synced::TooNew)
            for (const Json::Entry& account : accounts) preferences_.Delete(LogInKey(account.name));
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
}

Task<CloudHelper::Synced> CloudHelper::ChooseGarden(Json::Object accounts, Mode mode) {
    // Waits for an upload that is still running, so that the list and the hash of the last save match.
    (void)co_await uploads_.Acquire();
    ServiceResponse response = co_await assets_->GetSave(accounts);
    while (!response.IsSuccess()) {
        if (!co_await AskToRetry(mode == Mode::Normal)) co_return Synced::Not;
        response = co_await assets_->GetSave(accounts);
    }
    const std::optional<SavedGarden> saved = SavedGarden::FirstIn(response.body);
    Synced outcome = Synced::Saved;
    if (!saved)
        LogInfo("CloudHelper: No assets found. Upload current asset.");
    else if (EqualIgnoringCase(saved->hash, preferences_.GetText(lastSaveKey)))
        LogInfo("CloudHelper: The hash matched. Upload current asset.");
    else
        outcome = co_await Compare(*saved, mode);
    if (outcome != Synced::Saved && outcome != Synced::Damaged) co_return outcome;
    const bool isSaved = co_await UploadWithRetries(false, mode);
    co_return isSaved ? outcome : Synced::Not;
}

// Returns Saved if this device's garden is the one to save.
Task<CloudHelper::Synced> CloudHelper::Compare(SavedGarden saved, Mode mode) {
    if (Utils::CompareVersions(saved.version, TheEnvironment().device.version) > 0) co_return Synced::TooNew;
    const std::string archive = co_await Download(saved, mode != Mode::Silent);
    // With a full disk, an intact garden can't be opened either.
    if (archive.empty() || !DiskSpaceChecker(Container::Get<INativePlugin>()).IsEnough()) co_return Synced::Not;

    const std::filesystem::path file = GardenForNextStart::FileOf(saved.hash);
    std::optional<AdoptedGarden> garden;
    if (co_await GardenArchive::Unpack(archive, file))
        garden = AdoptGarden(file, Container::Get<IPlayerGame>()->Id(), app::TheContent());
    // The preference is missing after the loss of a database: then, the saved garden must win.
    const bool isEarlier = garden && garden->isOwn && preferences_.Has(lastSaveKey);
    Synced outcome = Synced::Saved;
    if (!garden) {
        LogError("CloudHelper: The saved garden {} is damaged", saved.hash);
        outcome = Synced::Damaged;
    } else if (ReplacesGarden(CurrentProgress(), {saved.ltv.value_or(garden->ltv), saved.level}, isEarlier)) {
        isBeingReplaced_ = true;  // so that the copy contains all payments
        const bool isCopied = co_await UploadWithRetries(true, mode);
        if (isCopied || mode == Mode::Normal) {  // the player may decide to go on without a copy
            next_.Choose(saved.hash);
            co_return Synced::Found;
        }
        outcome = Synced::Not;
    }
    DatabaseFileHandler::Remove(file);
    co_return outcome;
}

// Returns an empty text if the archive can't be downloaded, or isn't the one that the backend has listed.
Task<std::string> CloudHelper::Download(SavedGarden saved, bool mayAsk) {
    http::Response response = co_await http::Send({.url = saved.url});
    while (!response.IsSuccess() || response.body.empty()) {
        if (!co_await AskToRetry(mayAsk)) co_return "";
        response = co_await http::Send({.url = saved.url});
    }
    const std::string hash = GardenArchive::HashOf(response.body);
    if (hash == saved.hash) co_return std::move(response.body);
    LogError("CloudHelper: Incorrect asset \"{}\" hash {} != {}", WithoutKey(saved.url), saved.hash, hash);
    co_return "";
}

Task<bool> CloudHelper::UploadWithRetries(bool isCopyBeforeSync, Mode mode) {
    while (!co_await UploadProgress(isCopyBeforeSync)) {
        if (!co_await AskToRetry(mode == Mode::Normal)) co_return false;
    }
    co_return true;
}

Task<bool> CloudHelper::AskToRetry(bool mayAsk) {
    if (!mayAsk) co_return false;
    while (!Container::Get<IAppMain>()->AppInitialized()) co_await NextFrame();  // the loading screen covers windows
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
