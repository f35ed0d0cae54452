// A guest with an order on the ribbon: the items that they need, how many of them are available, and the reward.
#pragma once
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/orders/tasks.h"
#include "game/rewards/reward_item.h"
#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class IMergeGameResourceManager;
class TaskBoard;

// One of the items that a guest needs.
class UiTaskBoardItem final : public Component, public PointerClickHandler {
  public:
    // An available item has a tick, unless the whole order is Ready to be filled.
    enum class Mark { Missing = 0, Ticked = 1, Ready = 2 };

    void Assign(const BoardItem& item, const IMergeGameResourceManager& resm);
    const std::string& Key() const { return key_; }
    void SetMark(Mark mark);
    void SetOnSale(bool isOnSale) { saleLabel_->SetActive(isOnSale); }
    Object& Icon() const { return iconImage_->Host(); }

    Event<const std::string&> OnClick;  // with its key
    void OnPointerClick(PointerEvent&) override { OnClick.Raise(key_); }
    static void Describe();

  private:
    Ref<Image> iconImage_, taskBack_;
    Ref<Object> completed_, saleLabel_;
    std::string key_;
    Mark mark_ = Mark::Missing;
};

// One item of the guest's reward.
class TaskRewardObject final : public Component {
  public:
    void Show(std::shared_ptr<IRewardItem> item);
    const std::shared_ptr<IRewardItem>& RewardItem() const { return item_; }
    const Ref<Image>& Icon() const { return iconImage_; }
    static void Describe();

  private:
    std::shared_ptr<IRewardItem> item_;
    Ref<Image> iconImage_;
    Ref<Text> iconText_;
};

class TaskCell final : public Component {
  public:
    // Shows `task` until the next call.
    void Setup(std::shared_ptr<BaseTask> task, const IMergeGameResourceManager& resm);
    const std::shared_ptr<BaseTask>& GetTask() const { return task_; }

    // `items` are the numbers of available items by key. An order for two equal items needs two of them.
    void MarkTaskItems(std::map<std::string, int> items);
    float TaskMarkValue() const { return markValue_; }  // share of the items that is available, 0 to 1
    bool CanBeCompleted() const { return markValue_ == 1; }
    void UpdateSaleLabels(const std::set<std::string>& itemsForSale);  // labels items that the shop sells today
    // To be called when a live event has begun or ended, since orders only give its currency while it is active.
    void UpdateRewards();
    void SetInteractable(bool isInteractable);
    void Press();  // as if the player had tapped the button that fills the order
    // True from the tap until the guest has paid: the card stays although its order is gone, and can't be pressed
    // again.
    bool IsBeingServed() const { return isBeingServed_; }
    void SetBeingServed(bool isBeingServed);
    bool BringsSuitcase() const;  // whether the reward includes the suitcase that starts the story's next day
    void SayHello() const;
    void Cheer();  // makes the guest hop with joy

    const std::vector<Ref<UiTaskBoardItem>>& Items() const { return items_; }
    Object& Body() const { return *body_; }                   // everything visible, which may move within the ribbon
    Ref<Image> GetRewardIcon(const IRewardItem& item) const;  // null if this item of the reward isn't shown

    Event<TaskCell&> OnComplete;            // the player has tapped the button to fill the order
    Event<const std::string&> OnClickItem;  // with the item's key
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void ShowGuest();
    void ShowRewards();
    void FitWidth();
    Ref<TaskBoard> Ribbon() const;
    Task<> Remind();

    Ref<Object> body_, taskItemsRoot_, rewardsPanel_;
    Ref<Object> suitcase_;  // shown if the guest brings it
    Ref<Image> npcImage_, card_;
    Ref<Object> character_;  // replaces the guest's picture if the content has an animated figure
    Ref<Button> btnComplete_;
    Ref<UiTaskBoardItem> taskItemPrefab_;
    Ref<TaskRewardObject> rewardPrefab_;

    std::shared_ptr<BaseTask> task_;
    std::vector<Ref<UiTaskBoardItem>> items_;
    std::vector<Ref<TaskRewardObject>> rewards_;
    float width_ = 0;  // of a normal card
    float markValue_ = 0;
    bool isBeingServed_ = false;
    Vector2 guestPosition_, rewardsPosition_;
    Animations movements_{*this};
};

}  // namespace Game::MergeGames
