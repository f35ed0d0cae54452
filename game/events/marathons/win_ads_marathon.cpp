/*
 * Shows the rewards of the marathon as a scrolling list, with one button for the next ad and one
 * to buy the rest. The event grants and counts; the window follows with taken_, which trails the
 * event's index until the rewards fly off. A click goes through WatchAd() to the event, whose
 * OnAdEnded leads to ShowGranted() if there is a reward, as does a purchase. That animation may
 * outlast the run, so it closes the window itself, and OnTimeOver() stands back meanwhile.
 */
#include "game/events/marathons/win_ads_marathon.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "game/ads/ads.h"
#include "game/events/marathons/game_event_ads_marathon_info.h"
#include "game/hud/counters.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::GameEvents {

// --- Reward

void AdsMarathonItem::Show(const Reward& reward) { rewardsPanel_->AddReward(reward); }

// Works both ways, because ShowTaken() calls it for the whole list, including rewards from the
// current index on.
void AdsMarathonItem::SetTaken(bool isTaken) {
    completeIcon_->SetActive(isTaken);
    rewardsPanelBack_->SetSprite(isTaken ? "ads_marathon_win:reward_back2" : "ads_marathon_win:reward_back1");
}

void AdsMarathonItem::Describe() {
    Class<AdsMarathonItem> c("Game.GameEvents.AdsMarathonItem");
    c.bases<Component>();
    c.parts<&AdsMarathonItem::rewardsPanel_, &AdsMarathonItem::rewardsPanelBack_, &AdsMarathonItem::completeIcon_>();
}

// --- Window

void WinAdsMarathon::Initialize(const Ref<GameEventAdsMarathonInfo>& event) {
    if (!event) return Close();
    WinGameEventAbstract::Initialize(event);
    marathon_ = event;
    ads_ = Container::Get<IAdManager>();
    AddItems();
    event->OnProgressSet.Add(*this, &WinAdsMarathon::ShowTaken);
    event->OnAdEnded.Add(*this, &WinAdsMarathon::OnAdEnded);
    event->AdPause().OnFinish().AddListener({*this, &WinAdsMarathon::ShowAdButton});
    event->AdPause().SubtimerEvent().AddListener({*this, &WinAdsMarathon::ShowPause});
    ads_->OnRewardedVideoLoaded.Add(*this, [this](const AdInfo&) { ShowAdButton(); });
    adsButton_->TheButton().OnClick.Add(*this, &WinAdsMarathon::WatchAd);
    ShowAdButton();
    if (!ads_->Enabled()) ads_->Init(0);
    // Both listeners are added before Initialize() is called, so that they are in place for
    // whatever it reports.
    purchase_->OnPurchase.Add(*this, &WinAdsMarathon::OnPurchase);
    purchase_->OnMissing.Add(*this, [this] { purchase_->Host().SetActive(false); });  // centres the other button
    purchase_->Initialize(event->Sku());
}

void WinAdsMarathon::AddItems() {
    for (const Reward& reward : marathon_->Rewards()) {
        AdsMarathonItem& item =
            Object::Copy(items_.size() % 2 == 0 ? *itemPrefabL_ : *itemPrefabR_, itemsContent_.Get());
        item.Show(reward);
        items_.emplace_back(&item);
    }
    // The layout must be up to date before ShowTaken() scrolls, because the scroll position is
    // worked out from where the items lie.
    RebuildLayout(*itemsContent_);
    ShowTaken();
}

void WinAdsMarathon::ShowTaken() {
    taken_ = static_cast<size_t>(marathon_->CurItemIndex());
    for (size_t i = 0; i < items_.size(); i++) items_[i]->SetTaken(i < taken_);
    ShowNext();
}

// Scrolls the next reward fully into view.
void WinAdsMarathon::ShowNext() {
    // Once 5 of 5 rewards are taken, the last item, 4, stays in view. The list isn't empty here,
    // as the event rejects a script without rewards.
    const Object& next = items_[std::min(taken_, items_.size() - 1)]->Host();
    scrollRect_->SetPosition(scrollRect_->PositionOf(next, 0));
}

// --- Rewarded ads

void WinAdsMarathon::ShowAdButton() {
    // A video that loads or a pause that ends during an ad must not bring back the button that
    // WatchAd() disabled.
    if (IsClosing() || marathon_->IsAdShowing()) return;
    if (marathon_->AdPause().IsActive()) return ShowPause(marathon_->AdPause().GetTimeRemains());
    adsButton_->TheButton().Label()->SetText(Translated("common", "BTN_FREE"));
    if (ads_->CanShowRewardedVideo())
        adsButton_->EndWaiting();
    else
        adsButton_->BeginWaiting();
}

void WinAdsMarathon::ShowPause(TimeSpan remaining) {
    adsButton_->TheButton().SetInteractable(false);
    adsButton_->TheButton().Label()->SetText(TimeTools::TimeLeft(remaining));
}

void WinAdsMarathon::WatchAd() {
    if (marathon_->State() != EventState::Started) return;  // the run is over, and the window about to close
    adsButton_->TheButton().SetInteractable(false);
    // Comes before the ad, since the event grants the reward before this window hears of it, and
    // the counters could otherwise run ahead of the flight.
    Container::Get<UI::ICurrencyUIHandlersManager>()->SuspendUpdate();
    marathon_->WatchAd();
}

void WinAdsMarathon::OnAdEnded(bool isGiven) {
    if (isGiven) return ShowGranted().RunDetached();
    Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate();
    // The time may have run out during the ad, when OnTimeOver() leaves the window open.
    if (marathon_->State() == EventState::Started)
        ShowAdButton();
    else
        Close();
}

void WinAdsMarathon::OnPurchase(bool isPaid) {
    if (isPaid) ShowGranted().RunDetached();
}

// Lets the rewards that the event has granted fly off, one after the other. Closes the window after the last one of the
// run.
Task<> WinAdsMarathon::ShowGranted() {
    const bool isOver = marathon_->State() != EventState::Started;
    const auto claimed = static_cast<size_t>(marathon_->CurItemIndex());
    if (isOver)
        CanvasGroup().SetTakesPointer(false);
    else
        ShowAdButton();
    // Declared before the flights, so it runs after they are gone, however the coroutine is left.
    // The window may no longer exist by then.
    const Cleanup shown([this, isOver] {
        if (isOver && StillExists()) Close();
    });
    std::vector<Task<bool>> flights;
    if (taken_ < claimed) audio::Play("preload:collect_reward2");
    // Advancing the member keeps an overlapping call from sending the same reward twice. With
    // taken_ at 2 and claimed at 5, items 2, 3 and 4 start 0.15 seconds apart. Nothing flies if a
    // late payment didn't move the index.
    while (taken_ < claimed) {
        flights.push_back(items_[taken_]->Rewards().AnimateCharging());
        items_[taken_++]->SetTaken(true);
        ShowNext();
        co_await Seconds(0.15f);
    }
    for (Task<bool>& flight : flights) {
        co_await flight;
    }
}

// If the last ad has brought a reward, the window closes only after that has flown off.
void WinAdsMarathon::OnTimeOver() {
    // The index is ahead between the grant and the flight, for example 3 against a taken_ of 2.
    // ShowGranted() then closes the window.
    const bool hasAll = std::cmp_equal(taken_, marathon_->CurItemIndex());
    if (!marathon_->IsAdShowing() && hasAll) WinGameEventAbstract::OnTimeOver();
}

void WinAdsMarathon::Describe() {
    Class<WinAdsMarathon> c("Game.GameEvents.WinAdsMarathon");
    c.bases<WinGameEventAbstract>();
    c.method("Initialize", &WinAdsMarathon::Initialize);
    using W = WinAdsMarathon;
    c.parts<&W::scrollRect_, &W::adsButton_, &W::purchase_, &W::itemsContent_, &W::itemPrefabL_, &W::itemPrefabR_>();
}

}  // namespace Game::GameEvents
