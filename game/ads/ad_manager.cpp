/*
 * Starts the ad service, loads ads, shows one at a time and passes the service's news on as events
 * and callbacks. Begin claims `shown_` for an ad, Play stores the callbacks and asks the service
 * to show it, OnNews calls them as reports arrive, and End frees `shown_` for the next ad. OnNews
 * itself ends interstitials and failed ads, while a rewarded ad that was shown is ended by the
 * code that requested it. A touch that reaches the game long after a request stands in for a
 * report that never came.
 */
#include "game/ads/ad_manager.h"

#include "engine/core/app_main.h"
#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/dialogs.h"
#include "game/settings/consent.h"
#include "platform/app/app.h"
#include "platform/kits/watchdog.h"
#include "platform/outside/environment.h"

namespace Game {
namespace {

using ads::AdEventKind, ads::Kind;

const VortaLog log = LogManager::GetLogger("AdManager");

const char* NameOf(Kind kind) { return kind == Kind::Rewarded ? "RewardedAd" : "InterstitialAd"; }
Kind KindOf(AdType type) { return type == AdType::RewardedVideo ? Kind::Rewarded : Kind::Interstitial; }

double Now() { return TheEnvironment().SinceStart().TotalSeconds(); }

ads::Setup SetupFor(const AdKinds& kinds) {
    const Preferences& preferences = app::TheApp().GetPreferences();
    // Both conditions must hold: until the privacy question has been shown, a stored setting
    // doesn't count as consent.
    const bool isAsked = GameConsent::IsPrivacyShown(preferences, app::TheApp().IsOffscreen());
    return {.key = TheEnvironment().Key("ads"),
            .hasInterstitials = kinds.hasInterstitials,
            .hasRewarded = kinds.hasRewarded,
            .loadsRewardedItself = kinds.loadsRewarded,
            .userId = TheEnvironment().device.id,
            .hasConsent = isAsked && GameConsent::IsAdsIdAgree(preferences)};
}

void ShowNoAdMessage(const Action<>& onClosed) {
    LocaleManager& texts = *LocaleManager::Instance();
    const auto window =
        Open<Win1BtnDlg>(texts.GetString("common", "ADS_CANT_SHOW_TEXT"), texts.GetString("common", "BTN_OK"));
    // Without a window nothing would ever report its closing, so the caller continues at once.
    if (!window) return onClosed();
    window->OnClosed.Add(onClosed);
}

// An error in a callback must not keep the player from ads, or from the game after one.
void Call(const Action<>& callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        log.Error(error);
    }
}

}  // namespace

AdManager::AdManager(AdKinds kinds) : kinds_(kinds) {
    ads::OnNews().Add(*this, &AdManager::OnNews);
    Container::Get<IAppMain>()->OnApplicationPauseUnsafeEvent().AddListener({*this, [](bool isPaused) {
        if (ads::IsOpen()) ads::SetPaused(isPaused);
    }});
    TheInput().OnTouch.Add(*this, &AdManager::OnTouch);
}

// --- Service

void AdManager::Init(float initDelayTimeSec) {
    // May be called repeatedly, as Start lets only the first call through. An immediate call
    // overtakes a delayed one, which then does nothing.
    if (initDelayTimeSec > 0)
        StartLater(initDelayTimeSec).RunDetached();
    else
        Start().RunDetached();
}

Task<> AdManager::StartLater(float seconds) {
    co_await RealSeconds(seconds);
    co_await Start();
}

Task<> AdManager::Start() {
    // The flag is set before the first wait, so a second call returns at once, even while the
    // service is still opening. That is why other methods check ads::IsOpen() and not just
    // `isStarted_`.
    if (std::exchange(isStarted_, true)) co_return;
    watchdog::SetLabel("Init Ad SDK");
    Call([this] { OnInitStart.Invoke(); });
    log.Info("AdvertiserId: {}", ads::AdvertiserId());
    // Has to be read before the service is opened below, or a first start would look like a later
    // one.
    const bool isFirst = !ads::IsOpen();  // the service outlives a run
    const double began = Now();
    co_await ads::Open(SetupFor(kinds_));
    if (isFirst)
        log.Info("IronSource init time: {:.0f}ms", (Now() - began) * 1000);
    else
        log.Info("IronSource subsequent init");
    watchdog::SetLabel(Container::Get<IAppMain>()->AppInitialized() ? "Game" : "Game initializing");
    log.Info("AdManager SDK is initialized");
    // Rewarded ads aren't requested here: SetupFor has already told the service whether to load
    // them by itself.
    if (kinds_.hasInterstitials && kinds_.loadsInterstitials) ads::Load(Kind::Interstitial);
    Call([this] { OnInitComplete.Invoke(); });
}

// Only for use while `isStarted_` is false. Otherwise Start returns at once, and the load could be
// requested before the service is open.
Task<> AdManager::StartFor(Kind kind) {
    co_await Start();
    ads::Load(kind);
}

bool AdManager::Has(Kind kind) const { return kind == Kind::Rewarded ? kinds_.hasRewarded : kinds_.hasInterstitials; }

bool AdManager::CanShow(Kind kind) const { return ads::IsOpen() && Has(kind) && ads::IsReady(kind); }

const std::string& AdManager::PlacementOf(Kind kind) const {
    return kind == Kind::Rewarded ? RewardedVideoPlacementId : InterstitialPlacementId;
}

bool AdManager::IsCapped(Kind kind) const {
    // A closed service or an ad kind that isn't used also counts as capped.
    return !ads::IsOpen() || !Has(kind) || ads::IsCapped(kind, PlacementOf(kind));
}

void AdManager::LoadInterstitial(bool useDelay) {
    if (!kinds_.hasInterstitials || CanShowInterstitial()) return;
    // The first request also starts the service, and then loads without the delay, even if one was
    // asked for.
    if (!isStarted_) return StartFor(Kind::Interstitial).RunDetached();
    if (!ads::IsOpen()) return;
    if (!useDelay) return ads::Load(Kind::Interstitial);
    // At most one delayed load is pending; further requests share its wait instead of restarting
    // it.
    if (nextLoad_.IsDone()) nextLoad_ = LoadLater();
}

void AdManager::LoadRewardedVideo() {
    if (!kinds_.hasRewarded) return;
    if (!isStarted_) return StartFor(Kind::Rewarded).RunDetached();
    if (ads::IsOpen()) ads::Load(Kind::Rewarded);
}

void AdManager::LoadNextInterstitial() {
    if (kinds_.loadsInterstitials) LoadInterstitial(true);
}

// Waits longer after each failure in a row.
Task<> AdManager::LoadLater() {
    // The delay is 17 seconds without failures, 18 after one, 24 after three, and stays at 144
    // from seven on. A loaded interstitial resets the count.
    co_await RealSeconds((1 << std::min(loadFailures_, 7)) + 16);
    ads::Load(Kind::Interstitial);
}

// --- Showing an ad

bool AdManager::Begin(AdType type, const std::string& source) {
    // `shown_` stays set until End, also while a rewarded ad is still loading, so a second request
    // is refused for all that time.
    if (shown_) return false;
    shown_ = type;
    // News from the service names only the kind of ad, so OnNews looks up the source here.
    sources_[static_cast<int>(KindOf(type))] = source;
    watchdog::SetLabel("BeforeAdShow");
    OnBeforeAdShow.Raise(source, type);
    // `pause_` is created after the handlers of OnBeforeAdShow have run, and End clears it before
    // it raises OnAfterAdShow.
    pause_.emplace();
    return true;
}

void AdManager::End(bool wasShown) {
    if (!shown_) return;
    // Clearing `shown_` first makes a repeated End harmless, and lets a handler of OnAfterAdShow
    // begin the next ad.
    const AdType type = *std::exchange(shown_, {});
    if (wasShown) DataAccess::GlobalValueSet(LastAdTimeKey, UnixNow());
    requested_.reset();
    unreportedEnd_.Stop();
    pause_.reset();
    watchdog::SetLabel("Game");
    OnAfterAdShow.Raise(sources_[static_cast<int>(KindOf(type))], type, wasShown);
}

void AdManager::Play(const AdCallbacks& callbacks) {
    // Needs a successful Begin, since `shown_` is read below. This replaces whatever callbacks the
    // previous ad left unused, and like `requested_` it is set before Show, so that news arriving
    // during that call finds both.
    callbacks_ = callbacks;
    const Kind kind = KindOf(*shown_);
    log.Info("{}: Trying to show", NameOf(kind));
    requested_ = Now();
    ads::Show(kind, PlacementOf(kind));
}

// An ad on the screen receives all touches. If one reaches the game instead, the ad is gone or never came, and the
// service may have failed to report it.
void AdManager::OnTouch(const Touch& touch) {
    constexpr double timeout = 15;  // seconds until an ad has appeared
    // For an ad requested at second 100, touches count from second 115 on. If one comes at 120 and
    // no report follows, the ad is ended at 123.
    if (touch.phase != TouchPhase::Began || !requested_ || Now() - *requested_ < timeout) return;
    if (unreportedEnd_.IsDone()) unreportedEnd_ = EndUnreported();
}

Task<> AdManager::EndUnreported() {
    constexpr double gracePeriod = 3;  // seconds for a report that is only late
    co_await RealSeconds(gracePeriod);
    // End stops this task when it clears `shown_`, so after the wait there is still an ad to read.
    const Kind kind = KindOf(*shown_);
    log.Warning("{}: The service didn't report its end", NameOf(kind));
    // Supplying the missing report takes the usual path, so callbacks, events and End run as if
    // the service had sent it.
    OnNews({.kind = kind, .what = AdEventKind::Closed});
    ads::Load(kind);
}

void AdManager::ShowInterstitial(const std::string& source, const AdCallbacks& callbacks) {
    // Begin is tested last because it claims `shown_` and raises OnBeforeAdShow; if an earlier
    // condition fails, there is nothing to undo.
    if (!CanShowInterstitial() || IsInterstitialCapped() || !Begin(AdType::Interstitial, source)) {
        log.Info("InterstitialAd: Fail");
        return callbacks.onFail();
    }
    Play(callbacks);
}

void AdManager::ShowInterstitial(const std::string& source, const Action<bool>& onComplete) {
    const auto complete = [onComplete](bool wasShown) {
        log.Info(wasShown ? "InterstitialAd: Complete" : "InterstitialAd: Fail");
        onComplete(wasShown);
    };
    // Begin comes first here, unlike in the other overload, so a request without an available ad
    // is still announced by OnBeforeAdShow and finished by End(false).
    if (!Begin(AdType::Interstitial, source)) return complete(false);
    if (CanShowInterstitial() && !IsInterstitialCapped())
        return Play({.onFail = [complete] { complete(false); }, .onHide = [complete] { complete(true); }});
    End(false);
    complete(false);
}

void AdManager::ShowRewardedVideo(const std::string& source, const AdCallbacks& callbacks) {
    // This doesn't wait for the service, so an ad must already be available; the other overload
    // waits for one.
    Init(0);
    if (!CanShowRewardedVideo()) return ShowNoAdMessage(callbacks.onFail);
    if (!Begin(AdType::RewardedVideo, source)) return callbacks.onFail();
    AdCallbacks ending = callbacks;
    // OnNews leaves the end of a shown rewarded ad to this callback. End runs before the caller's
    // `onHide`, which can therefore request another ad.
    ending.onHide = {*this, [this, onHide = callbacks.onHide] {
        End(true);
        onHide();
    }};
    Play(ending);
}

void AdManager::ShowRewardedVideo(const std::string& source, const Action<bool>& onComplete) {
    const auto complete = [onComplete](bool isRewarded) {
        log.Info(isRewarded ? "RewardedAd: Complete with reward" : "RewardedAd: Complete");
        onComplete(isRewarded);
    };
    // Claims `shown_` before the wait for an ad, so that no other ad can begin meanwhile.
    if (!Begin(AdType::RewardedVideo, source)) return complete(false);
    Init(0);
    PlayRewarded(complete).RunDetached();
}

// Waits until an ad is available, shows it, and waits up to a second more for the reward, which may be reported after
// the ad has closed.
Task<> AdManager::PlayRewarded(Action<bool> onComplete) {
    // Waits 10 seconds at first, 16 after three misses in a row and at most 20 from five on.
    const double timeout = 10 + 2 * std::min(misses_, 5), begin = Now();
    if (!CanShowRewardedVideo()) log.Warning("RewardedAd: Waiting for loading..");
    while (!CanShowRewardedVideo() && Now() - begin < timeout) co_await NextFrame();
    if (!CanShowRewardedVideo()) {
        ++misses_;
        // Ends the request before the message opens, so `pause_` isn't held while it is read;
        // `onComplete` follows once it has closed.
        End(false);
        co_return ShowNoAdMessage([onComplete] { onComplete(false); });
    }
    misses_ = 0;
    // The callbacks share ownership of the promises, because a late reward may resolve one after
    // this coroutine has finished.
    const auto end = std::make_shared<Promise<bool>>();
    const auto reward = std::make_shared<Promise<bool>>();
    Play({.onFail = [end] { end->Resolve(false); }, .onReward = [reward] { reward->Resolve(true); }, .onHide = [end] {
        end->Resolve(true);
    }});
    const bool wasShown = co_await end->Wait();
    // OnNews calls End(false) itself after a failed show, so it isn't needed here.
    if (!wasShown) co_return onComplete(false);
    bool isRewarded = reward->IsDone();
    try {
        if (!isRewarded) {
            const double closed = Now();
            log.Info("RewardedAd: onHide waiting for reward");
            // On a timeout Within throws, the assignment doesn't happen, and `isRewarded` stays
            // false.
            isRewarded = co_await Within(1, reward->Wait());
            log.Warning("RewardedAd: Reward after onHide in {:.0f}ms", (Now() - closed) * 1000);
        }
    } catch (const TimedOut&) {
        log.Warning("RewardedAd: Reward is not received after 1000ms");
    }
    // Comes after the wait for the reward, so no other ad can replace the callbacks meanwhile, and
    // before `onComplete`, which may request the next one.
    End(true);
    onComplete(isRewarded);
}

// --- Events of the service

// Each callback is cleared before the call, since it may show the next ad.
void AdManager::OnNews(const ads::News& news) {
    const bool isRewardedAd = news.kind == Kind::Rewarded;
    const char* const name = NameOf(news.kind);
    // A copy, since a callback below may begin another ad of this kind and overwrite the entry.
    const std::string source = sources_[static_cast<int>(news.kind)];
    switch (news.what) {
        case AdEventKind::Ready:
            if (!isRewardedAd) loadFailures_ = 0;
            if (isRewardedAd && news.info) log.Info("{}: {}", name, news.info->adNetwork);
            (isRewardedAd ? OnRewardedVideoLoaded : OnInterstitialLoaded).Raise(news.info);
            break;
        case AdEventKind::LoadFailed:
            if (isRewardedAd) break;  // the service retries by itself
            // Counted before the load is scheduled, so the delay already includes this failure.
            ++loadFailures_;
            LoadInterstitial(true);
            break;
        case AdEventKind::ShowFailed:
            log.Warning("{}: {} : {}", name, news.errorCode, news.error);
            Call(std::exchange(callbacks_.onFail, {}));
            (isRewardedAd ? OnRewardedVideoFailed : OnInterstitialFailed)
                .Raise(source, AdError{news.errorCode, news.error}, news.info);
            // Ends both kinds of ads, as the callbacks for a failed show don't call End.
            End(false);
            if (!isRewardedAd) LoadNextInterstitial();
            break;
        case AdEventKind::Opened:
            unreportedEnd_.Stop();  // the player tapped while waiting for the ad
            log.Info("{}: Showed", name);
            Call(std::exchange(callbacks_.onShow, {}));
            (isRewardedAd ? OnRewardedVideoDisplayed : OnInterstitialDisplayed).Raise(source, news.info);
            break;
        case AdEventKind::Clicked:
            // Only the first click reaches the callback, while the event is raised for each one.
            Call(std::exchange(callbacks_.onClicked, {}));
            if (isRewardedAd)
                OnRewardedVideoClicked.Raise(source, news.reward, news.info);
            else
                OnInterstitialClicked.Raise(source, news.info);
            break;
        case AdEventKind::Rewarded:
            log.Info("{}: onReward", name);
            OnRewardedVideoReward.Raise(source, news.reward, news.info);
            // Closing an ad leaves `onReward` in place, so a reward reported afterwards still
            // arrives, unless Play has replaced the callbacks.
            Call(std::exchange(callbacks_.onReward, {}));
            break;
        case AdEventKind::Closed:
            unreportedEnd_.Stop();
            log.Info("{}: onHide", name);
            Call(std::exchange(callbacks_.onHide, {}));
            (isRewardedAd ? OnRewardedVideoHidden : OnInterstitialHidden).Raise(source, news.info);
            if (isRewardedAd) break;  // ShowRewardedVideo ends it
            End(true);
            LoadNextInterstitial();
    }
}

}  // namespace Game
