/*
 * Declares the window of the ads marathon and the item it copies for each reward. An item can draw
 * itself as taken or not, while the window decides which ones are, by comparing their position in
 * the list with its own count. The window holds the event and the ad service and reacts to what
 * they raise.
 */
#pragma once
#include <cstddef>
#include <memory>
#include <vector>

#include "game/events/win_game_event.h"
#include "game/hud/button_with_spinner.h"
#include "game/hud/rewards_panel.h"
#include "platform/ui/scroll_view.h"

namespace Game {
class IAdManager;
class WinPurchaseHelper;
}  // namespace Game

namespace Game::GameEvents {

class GameEventAdsMarathonInfo;

// A reward in the list of Film Night.
class AdsMarathonItem final : public Component {
  public:
    void Show(const Reward& reward);
    void SetTaken(bool isTaken);
    UI::RewardsPanel& Rewards() const { return *rewardsPanel_; }
    static void Describe();

  private:
    Ref<UI::RewardsPanel> rewardsPanel_;
    Ref<Image> rewardsPanelBack_;
    Ref<Object> completeIcon_;
};

class WinAdsMarathon final : public WinGameEventAbstract {
  public:
    void Initialize(const Ref<GameEventAdsMarathonInfo>& event);
    static void Describe();

  protected:
    void OnTimeOver() override;

  private:
    void AddItems();
    void ShowTaken();
    void ShowAdButton();
    void ShowPause(TimeSpan remaining);
    void WatchAd();
    void OnAdEnded(bool isGiven);
    void OnPurchase(bool isPaid);
    // Catches up from taken_ to the event's index, so it serves a single reward as well as a whole
    // purchase.
    Task<> ShowGranted();
    void ShowNext();

    Ref<ScrollView> scrollRect_;
    Ref<ButtonWithSpinner> adsButton_;
    Ref<WinPurchaseHelper> purchase_;
    Ref<Object> itemsContent_;
    Ref<AdsMarathonItem> itemPrefabL_, itemPrefabR_;

    Ref<GameEventAdsMarathonInfo> marathon_;
    std::shared_ptr<IAdManager> ads_;
    // In the order of the event's rewards, so one index fits both.
    std::vector<Ref<AdsMarathonItem>> items_;
    size_t taken_ = 0;  // number of rewards shown as taken
};

}  // namespace Game::GameEvents
