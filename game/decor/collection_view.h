// A collection in its window: the levels of a chain, how many the player has found, and the reward for all of them.
// Each found item offers a little energy first, then shows its picture.
#pragma once
#include <cstddef>
#include <memory>
#include <vector>

#include "engine/ui/components/resource_task_rect_layout.h"
#include "game/hud/rewards_panel.h"
#include "game/merge_board/items/settings.h"
#include "game/merge_board/view/chain_level.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game::MergeGames {
class IMergeGameResourceManager;
}

namespace Game {

// The player's progress in a collection.
struct CollectionProgress {
    int waiting = 0;    // found, but their energy hasn't been taken
    int collected = 0;  // found, and their energy has been taken
    bool isGiftReady = false, isGiftTaken = false;

    static CollectionProgress Of(const MergeGames::CollectSettings& collection,
                                 MergeGames::IMergeGameResourceManager& content);
    int Rewards() const { return waiting + isGiftReady; }
};

class CollectionItem final : public MergeGames::ChainLevel {
  public:
    void SetReward(bool hasReward);
    Button& RewardButton() const { return *btnReward_; }
    Object& RewardIcon() const { return *rewardIcon_; }
    static void Describe();

  private:
    Task<> Wobble();

    Ref<Button> btnReward_;
    Ref<Object> rewardIcon_;
    Animations animations_{*this};
};

// A collection in the list. Its pictures are loaded while it is near the visible part.
class CollectionView final : public Component,
                             public UI::IResourceTaskRectElement,
                             public IResourceTaskEventsHandler<int> {
  public:
    void Setup(std::shared_ptr<MergeGames::CollectSettings> collection, MergeGames::IMergeGameResourceManager& content);
    void Update();  // call after a reward was taken
    const MergeGames::CollectSettings& Collection() const { return *collection_; }
    int Rewards() const { return found_.Rewards(); }
    Object& GiftIcon() const { return gift_->Icon() ? *gift_->Icon() : gift_->Host(); }

    Event<int> OnClickGetReward;  // receives the level
    Event<> OnClickGetFinalReward;
    const Ref<CollectionItem>& Item(int level) const { return items_[static_cast<size_t>(level - 1)]; }

    const Object& RectTransform() const override { return Host(); }
    const ResourceTaskList& ResourceTasks() const override { return pictures_; }
    void OnLoadingDone(IResourceTask& picture, const int& level) override;
    void OnBeforeUnLoading(IResourceTask& picture, const int& level) override;
    static void Describe();

  private:
    void AddItem(int level);
    void ShowItem(int level);
    void ShowGift();
    Task<> Pulse();
    Task<> FillTo(float fraction);

    Ref<Text> title_, progressValue_;
    Ref<Slider> progress_;
    Ref<Object> itemsContainer_, rewardPanel_, completedPanel_;
    Ref<CollectionItem> itemInfoPrefab_;
    Ref<Button> btnGetReward_;
    Ref<UI::RewardObject> gift_;

    std::shared_ptr<MergeGames::CollectSettings> collection_;
    MergeGames::IMergeGameResourceManager* content_ = nullptr;  // outlives this object
    CollectionProgress found_;
    std::vector<Ref<CollectionItem>> items_;
    ResourceTaskList pictures_;  // of the items that the player has found
    Animations pulses_{*this}, fills_{*this};
};

}  // namespace Game
