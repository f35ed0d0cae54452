// Rewards in windows: a card for each thing, with its picture and how much of it. When the player takes them, they fly to
// where they belong.
//
//     rewards_->AddReward(reward);
//     rewards_->Take([&] { return event->ClaimReward(); });
#pragma once
#include <functional>

#include "game/rewards/reward.h"
#include "platform/base/task.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::UI {

class RewardObject final : public Component {
  public:
    // False, with an error line, for what can't be shown.
    bool AssignRewardItem(const std::shared_ptr<IRewardItem>& item);
    const std::shared_ptr<IRewardItem>& RewardItem() const { return item_; }
    Object& Icon() const { return iconImage_->Host(); }
    RewardItemType Style() const { return style_; }
    static void Describe();

  private:
    RewardItemType style_ = RewardItemType::Currency;  // what it is made for, where kinds look different
    bool hideTextForSingleItem_ = false;
    Ref<Image> iconImage_;
    Ref<Text> iconText_;
    std::vector<Color> colors_;  // of money, in the order of AllCurrencies; without one the text keeps its own
    std::shared_ptr<IRewardItem> item_;
};

// A closed gift, on a button: a tap tells what is in it.
class RewardObjectChest final : public Component {
  public:
    // Without a reward it isn't to be seen. An empty sprite: the button's own picture.
    void AssignReward(const std::shared_ptr<Reward>& reward, const std::string& sprite = {});
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::shared_ptr<Reward> assignedReward_;
};

class RewardsPanel : public Component {
  public:
    void AddReward(const Reward& reward);  // as it is sorted
    void AddRewardItem(const std::shared_ptr<IRewardItem>& item);
    void AddRewardAsChest(const std::shared_ptr<Reward>& reward, const std::string& sprite);  // nothing of it flies
    void Clear();
    const std::vector<Ref<RewardObject>>& Objects() const { return objects_; }
    // Ends when all has landed: whether something was cancelled on the way.
    Task<bool> AnimateCharging();
    // `give` stores what the panel shows; then it flies to its counters, which wait for it. Whether it was stored.
    bool Take(const std::function<bool()>& give, const char* sound = "preload:collect_reward");
    static void Describe();

  protected:
    virtual const RewardObject& PrefabFor(const IRewardItem&) const { return *rewardPrefab_; }

  private:
    Ref<RewardObject> rewardPrefab_;
    Ref<RewardObjectChest> rewardChestPrefab_;
    std::vector<Ref<RewardObject>> objects_;
    std::vector<Ref<RewardObjectChest>> chests_;
};

// Some kinds of things have a card of their own.
class RewardsPanelWithStyles final : public RewardsPanel {
  public:
    static void Describe();

  protected:
    const RewardObject& PrefabFor(const IRewardItem& item) const override;

  private:
    std::vector<Ref<RewardObject>> stylePrefabs_;
};

// A single reward in words, "50 Diamonds", each currency in its colour. Only currencies have words.
class TextRewardsPanel final : public Component {
  public:
    void AddReward(const Reward& reward);
    void AddRewardItem(const std::shared_ptr<IRewardItem>& item);
    void Clear();
    static void Describe();

  private:
    Ref<Text> rewardPrefab_;
    std::vector<Color> colors_;  // in the order of AllCurrencies; without one it keeps the prefab's
    std::vector<Ref<Text>> texts_;
};

}  // namespace Game::UI
