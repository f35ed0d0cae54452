// The ribbon over the board: a card for each guest with an order, those first whose wishes are nearly there, and cards for
// what else waits. It shows; whoever fills an order takes the items, pays, and then lets the ribbon go on.
//
// One layout says where everything lies. What finds itself at another place slides there, so a change never waits for a
// movement.
#pragma once
#include "game/economy/currency.h"
#include "game/orders/ribbon_items.h"
#include "game/orders/task_cell.h"
#include "platform/base/animations.h"
#include "platform/ui/scroll_view.h"

namespace Game {
class IDecorLocationsManager;
}

namespace Game::MergeGames {

class TaskBoard final : public Component {
  public:
    // Shows what there is now.
    void Setup(std::shared_ptr<IMergeGameResourceManager> resm);

    // Guests with new orders come, those whose order is gone leave.
    void UpdateTasks(bool isForced);
    // Marks the orders that can be filled from so many items of each key.
    void MarkTaskItems(const std::map<std::string, int>& itemsForMark, bool isForced);
    void UpdateStackState(bool isForced);      // also ends HoldStack
    void HoldStack() { isStackHeld_ = true; }  // until what it gets is on its way
    void UpdateDecorNotification(bool isForced);

    void UpdateSaleLabels(std::set<std::string> itemsForSale);

    std::set<std::string> GetTaskItemsKeys() const;         // all that is wished for
    bool HasOneTaskWithItem(const std::string& key) const;  // that, and nothing else
    int GetTasksToCompleteCount() const;
    void SetRibbonInteractable(bool isInteractable);
    ItemsStack& Stack() const { return *stack_; }
    const std::vector<Ref<TaskCell>>& Cells() const { return cells_; }  // in their order

    // The card is about to be filled: it comes into view, and where its guest gives something for the board, beside the
    // stack. So many seconds pass until it is there.
    float BringForth(const TaskCell& cell);

    Event<TaskCell&> OnComplete;
    Event<const std::string&> OnClickItemInfo;
    Event<int> OnClickDecorNotification;
    Event<> OnNewTasks;  // what is there must be marked anew
    static void Describe();

  private:
    void OnTasksChanged();
    void OnStackChanged() {
        if (!isStackHeld_) UpdateStackState(false);
    }
    void OnMoneyChanged(CurrencyType currency, int64_t before, int64_t now);
    void ResetTasks();
    void UpdateNoTaskPanel(bool isForced);
    void OnSpecialItemChanged(const Ref<Object>& item, bool isActive, bool isForced);
    TaskCell& AddCell(const std::shared_ptr<BaseTask>& task);

    // Changes the ribbon, and lets everything slide to where it lies then.
    void Rearrange(const std::function<void()>& change, bool isForced);
    void LineUpGuests();
    float FocusOn(const Object& item);
    void Slide(Ref<Object> body, float from);
    void Appear(Ref<Object> body);
    void Leave(Ref<Object> item, Ref<Object> body, bool isKept);

    Ref<ItemsStack> stack_;
    Ref<DecorNotifications> decorNotification_;
    Ref<NoTaskPanel> noTaskPanel_;
    Ref<TaskCell> taskCellPrefab_;
    Ref<Object> contentRt_;
    Ref<ScrollView> scroll_;

    std::shared_ptr<IMergeGameResourceManager> resm_;
    std::vector<Ref<SpecialTaskBoardItem>> specialItems_;
    std::vector<Ref<TaskCell>> cells_;
    int firstGuest_ = 0;  // his place among all that the ribbon holds
    std::map<std::string, int> marked_;
    bool isMarked_ = false;  // all cards know it
    std::set<std::string> itemsForSale_;
    bool isStackHeld_ = false;
    Animations slides_{*this}, scales_{*this}, scrolls_{*this};
};

}  // namespace Game::MergeGames
