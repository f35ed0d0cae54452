#pragma once
#include <string>

#include "game/events/win_game_event.h"
#include "game/hud/rewards_panel.h"
#include "platform/effects/skeleton.h"

namespace Game {
class WinPurchaseHelper;
}

namespace Game::GameEvents {

class GameEventRewardsMarathonInfo;

// One of Finn's parcels. Only the first of the remaining ones can be opened.
class RewardsMarathonItem final : public Component {
  public:
    void Show(const GameEventRewardsMarathonInfo& event, int index);
    int Index() const { return index_; }
    Task<> Unlock();
    Task<> Open();  // lets the reward and then itself shrink to nothing
    void Appear();

    Event<RewardsMarathonItem&> OnClaim, OnPaid;
    static void Describe();

  private:
    Ref<Image> backImage_;
    Ref<UI::RewardsPanel> rewardsPanel_;
    Ref<Button> btnClaim_;
    Ref<Text> btnClaimCaption_;
    Ref<Skeleton> lockIcon_, completeIcon_;
    Ref<WinPurchaseHelper> purchase_;
    int index_ = 0;
    std::string sku_;         // empty if free
    bool isMissing_ = false;  // the store doesn't sell it
    Animations movements_{*this};
};

class WinRewardsMarathon final : public WinGameEventAbstract {
  public:
    void Initialize(const Ref<GameEventRewardsMarathonInfo>& event);
    static void Describe();

  private:
    Ref<RewardsMarathonItem> AddItem(int index);  // null after the last one
    void Claim(RewardsMarathonItem& item);
    Task<> ShowOpened(Ref<RewardsMarathonItem> item);
    void SlideFrom(float distance);

    Ref<Object> itemsContent_;
    Ref<RewardsMarathonItem> itemPrefab_;
    Ref<GameEventRewardsMarathonInfo> marathon_;
};

}  // namespace Game::GameEvents
