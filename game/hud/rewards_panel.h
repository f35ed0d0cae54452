// Rewards in windows: a card for each item, with its picture and amount. When the player takes them, they fly to their
// counters.
//
//     rewards_->AddReward(reward);
//     rewards_->Take([&] { return event->ClaimReward(); });
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/rewards/reward.h"
#include "platform/base/task.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::UI {

class RewardObject : public Component {
  public:
    // Returns false and logs an error for an item that can't be displayed.
    virtual bool AssignRewardItem(const std::shared_ptr<IRewardItem>& item);
    const std::shared_ptr<IRewardItem>& RewardItem() const { return item_; }  // null if there is none
    Object* Icon() const { return iconImage_ ? &iconImage_->Host() : nullptr; }
    Text* Label() const { return iconText_.Get(); }
    RewardItemType Style() const { return style_; }
    static void Describe();

  protected:
    bool Refuse(const IRewardItem& item);  // returns false

  private:
    std::string PictureOf(const IRewardItem& item) const;

    RewardItemType style_ = RewardItemType::Currency;  // item type that this card is for, in RewardsPanelWithStyles
    bool hideTextForSingleItem_ = false;
    bool prefersRewardIcons_ = false;  // for items of the board whose ItemRewardIcon the content has
    Ref<Image> iconImage_;             // may be null, like the text
    Ref<Text> iconText_;
    std::vector<Color> colors_;  // of currencies, in the order of AllCurrencies; all others keep the text's own colour
    std::shared_ptr<IRewardItem> item_;
};

// Only for currencies, each of which can have a text with a style of its own.
class CurrencyRewardObject final : public RewardObject {
  public:
    bool AssignRewardItem(const std::shared_ptr<IRewardItem>& item) override;
    static void Describe();

  private:
    std::vector<Ref<Text>> currencyTexts_;  // in the order of AllCurrencies; all others use `iconText`
};

// A closed gift on a button. A tap shows its contents.
class RewardObjectChest final : public Component {
  public:
    // Hidden if there is no reward. An empty `sprite` keeps the button's own picture.
    void AssignReward(const std::shared_ptr<Reward>& reward, const std::string& sprite = {});
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::shared_ptr<Reward> assignedReward_;
};

class RewardsPanel : public Component {
  public:
    void AddReward(const Reward& reward);  // in display order
    void AddRewardItem(const std::shared_ptr<IRewardItem>& item);
    void AddRewardAsChest(const std::shared_ptr<Reward>& reward, const std::string& sprite);  // doesn't fly when taken
    // Scales the panel down if its rewards need more width than it has. Not for panels that are resized to their content.
    void ShrinkToFit();
    void UpdateView();  // shows the last reward again, for example after a change of language
    void Clear();
    const std::vector<Ref<RewardObject>>& Objects() const { return objects_; }
    // Lets everything fly to its counter. Completes when all of it has landed, with true if a flight was cancelled.
    void AnimateCharging(const Action<bool>& onComplete);
    Task<bool> AnimateCharging();
    // Calls `give` to store what the panel shows, and then lets it fly to its counters, which are frozen until it
    // arrives. Returns the result of `give`.
    bool Take(const std::function<bool()>& give, const char* sound = "preload:collect_reward");
    static void Describe();

  protected:
    virtual const RewardObject& PrefabFor(const IRewardItem&) const { return *rewardPrefab_; }

  private:
    Ref<RewardObject> rewardPrefab_;
    Ref<RewardObjectChest> rewardChestPrefab_;
    std::vector<Ref<RewardObject>> objects_;
    std::vector<Ref<RewardObjectChest>> chests_;
    std::optional<Reward> reward_;  // the last one that was added
};

// A panel with special cards for some item types.
class RewardsPanelWithStyles final : public RewardsPanel {
  public:
    static void Describe();

  protected:
    const RewardObject& PrefabFor(const IRewardItem& item) const override;

  private:
    std::vector<Ref<RewardObject>> stylePrefabs_;
};

// A single reward as text, "50 Diamonds", in the colour of its currency. Only supports currencies.
class TextRewardsPanel final : public Component {
  public:
    void AddReward(const Reward& reward);
    void AddRewardItem(const std::shared_ptr<IRewardItem>& item);
    void Clear();
    static void Describe();

  private:
    Ref<Text> rewardPrefab_;
    std::vector<Color> colors_;  // in the order of AllCurrencies
    std::vector<Ref<Text>> texts_;
};

}  // namespace Game::UI
