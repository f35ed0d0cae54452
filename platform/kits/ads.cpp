/*
 * Plays the part of an ad service on the desktop. Each kind of ad goes from None through Loading
 * to Ready, and back to None when it is shown or its load fails. Requests to the kit decide
 * whether a load succeeds, system_ui displays the ad, and listeners learn of the outcomes through
 * OnNews(). Rewarded ads can reload by themselves if the setup asks for it.
 */
#include "platform/kits/ads.h"

#include "platform/outside/kit.h"

namespace pond::ads {

namespace {

constexpr Kit kit("ads");

class Agent final : public Owner {
  public:
    Task<> Open(const Setup& setup);
    bool IsOpen() const { return isOpen_; }
    Task<> Load(Kind kind);
    void Show(Kind kind, const std::string& placement);
    bool IsReady(Kind kind) const { return StateOf(kind) == State::Ready; }

    Event<const News&> onNews;

  private:
    enum class State { None, Loading, Ready };
    State& StateOf(Kind kind) { return states_[static_cast<int>(kind)]; }
    State StateOf(Kind kind) const { return states_[static_cast<int>(kind)]; }
    Task<> Begin(Setup setup);
    void LoadAutomatically(Kind kind);
    void OnAdEvent(Kind kind, const std::string& placement, system_ui::AdEvent event);

    bool wasOpened_ = false, isOpen_ = false, loadsRewardedItself_ = false;
    Task<> opening_;
    // Indexed by the value of Kind, which therefore has to be 0 or 1.
    State states_[2] = {};
};

Agent& TheAgent() {
    static Agent& agent = *new Agent;
    return agent;
}

Info InfoOf(Kind kind) {
    return {.adUnit = kind == Kind::Rewarded ? "rewarded_video" : "interstitial",
            .adNetwork = "desktop",
            .revenue = kit.Get("Revenue", 0.01)};
}

Task<> Agent::Open(const Setup& setup) {
    // Only the first call starts anything; later ones get the same task, and their setup is
    // ignored.
    if (!std::exchange(wasOpened_, true)) opening_ = Begin(setup);
    return opening_;
}

// Takes the setup by value, since a reference could dangle once the coroutine is suspended.
Task<> Agent::Begin(Setup setup) {
    co_await kit.Request("Open", {{"interstitials", setup.hasInterstitials},
                                  {"rewarded", setup.hasRewarded},
                                  {"userId", setup.userId},
                                  {"consent", setup.hasConsent}});
    isOpen_ = true;
    // Has to precede LoadAutomatically(), which tests it.
    loadsRewardedItself_ = setup.hasRewarded && setup.loadsRewardedItself;
    LoadAutomatically(Kind::Rewarded);
}

void Agent::LoadAutomatically(Kind kind) {
    if (kind == Kind::Rewarded && loadsRewardedItself_) Load(kind).RunDetached();
}

Task<> Agent::Load(Kind kind) {
    if (StateOf(kind) != State::None) co_return;
    // Set before the first wait, so that a second Load() in the meantime returns at the check
    // above, without any news.
    StateOf(kind) = State::Loading;
    News news{.kind = kind, .what = AdEventKind::Ready};
    try {
        co_await kit.Request(kind == Kind::Rewarded ? "LoadRewarded" : "LoadInterstitial");
        news.info = InfoOf(kind);
    } catch (const KitError& error) {
        news = {.kind = kind, .what = AdEventKind::LoadFailed, .errorCode = error.code, .error = error.what()};
    }
    // Delays success and failure alike. It comes after the try block because a catch block can't
    // contain co_await.
    co_await RealSeconds(1);
    const bool isReady = news.what == AdEventKind::Ready;
    // Stored before the news goes out, so that a listener can call Show() or Load() right away.
    StateOf(kind) = isReady ? State::Ready : State::None;
    onNews.Raise(news);
    if (isReady) co_return;
    // The state is None during this pause, so an explicit Load() can start earlier; the automatic
    // one then ends at once if that ad is loading or ready.
    co_await RealSeconds(10);
    LoadAutomatically(kind);
}

void Agent::Show(Kind kind, const std::string& placement) {
    if (!IsReady(kind)) return OnAdEvent(kind, placement, system_ui::AdEvent::Failed);
    // The ad is used up before it appears, so another Show() reports ShowFailed until a new one
    // has loaded.
    StateOf(kind) = State::None;
    system_ui::ShowAd(kind, {*this, [=, this](system_ui::AdEvent event) { OnAdEvent(kind, placement, event); }},
                      placement);
}

void Agent::OnAdEvent(Kind kind, const std::string& placement, system_ui::AdEvent event) {
    using system_ui::AdEvent;
    News news{.kind = kind, .what = AdEventKind::Opened, .info = InfoOf(kind)};
    if (event == AdEvent::Closed) news.what = AdEventKind::Closed;
    if (event == AdEvent::Rewarded) {
        news.what = AdEventKind::Rewarded;
        news.reward = {.placement = placement, .name = "reward", .amount = 1};
    }
    if (event == AdEvent::Failed) {
        news.what = AdEventKind::ShowFailed;
        news.error = "no ad to show";
    }
    // Opened and Rewarded don't get here, so the automatic reload waits until the ad has closed or
    // failed.
    if (event == AdEvent::Closed || event == AdEvent::Failed) LoadAutomatically(kind);
    onNews.Raise(news);
}

}  // namespace

Event<const News&>& OnNews() { return TheAgent().onNews; }

Task<> Open(const Setup& setup) { return TheAgent().Open(setup); }
std::string AdvertiserId() { return "desktop"; }
bool IsOpen() { return TheAgent().IsOpen(); }
void SetPaused(bool isPaused) { kit.LogCall("SetPaused", {{"paused", isPaused}}); }

bool IsReady(Kind kind) { return TheAgent().IsReady(kind); }
bool IsCapped(Kind kind, const std::string& placement) { return kit.Get("IsCapped", false); }
void Load(Kind kind) { TheAgent().Load(kind).RunDetached(); }
void Show(Kind kind, const std::string& placement) { TheAgent().Show(kind, placement); }

}  // namespace pond::ads
