// The ribbon above the board: a card for each guest with an order, those that are nearly complete first, and cards for
// other things that wait. It only displays them: the code that fills an order takes the items, pays the reward, and
// then updates the ribbon.
//
// A single layout determines all positions. Whatever has a new position slides there, so a change never has to wait for
// an animation.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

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
    // Shows the current state.
    void Setup();

    // Adds guests with new orders, and removes those whose order is gone. Calls `onFinish` once the new ones are there.
    void UpdateTasks(bool isForced, const Animations::Completion& onFinish = {});
    // Marks the orders that can be filled, given the number of available items for each key.
    void MarkTaskItems(const std::map<std::string, int>& itemsForMark, bool isForced);
    void UpdateStackState(bool isForced);  // also ends Hold()
    // To be called before an order is filled: hides new guests and the effects of the reward until the guest pays.
    void Hold() { isHeld_ = true; }
    void UpdateDecorNotification(bool isForced);

    void UpdateSaleLabels(std::set<std::string> itemsForSale);

    std::set<std::string> GetTaskItemsKeys() const;         // of all items that orders need
    bool HasOneTaskWithItem(const std::string& key) const;  // the only order, for this item alone
    int GetTasksToCompleteCount() const;
    void SetRibbonInteractable(bool isInteractable);
    ItemsStack& Stack() const { return *stack_; }
    const std::vector<Ref<TaskCell>>& Cells() const { return cells_; }  // in display order
    int OrderOf(const TaskCell& cell) const;                            // its index among them
    void SetOrder(const TaskCell& cell, int order);                     // lasts until the orders are marked again

    // To be called before an order is filled: brings its card into view, and moves it beside the stack if the guest
    // gives an item for the board. Returns the seconds until the card is there.
    float BringIntoView(const TaskCell& cell);

    // To be called once a guest has received everything. Returns the seconds until the card is gone.
    float Dismiss(TaskCell& cell);

    Event<TaskCell&> OnComplete;
    Event<const std::string&> OnClickItemInfo;
    Event<int> OnClickDecorNotification;
    Event<> OnNewTasks;        // all orders have to be marked again
    Event<int> OnCardsMoving;  // 1 when a card begins to slide, appear or leave, -1 when it has done so
    static void Describe();

  private:
    void OnTasksChanged();
    void OnStackChanged() { ShowStack(false); }
    void ShowStack(bool isForced);
    void OnMoneyChanged(CurrencyType currency, int64_t before, int64_t now);
    void ResetTasks();
    void UpdateNoTaskPanel(bool isForced);
    void OnSpecialItemChanged(const Ref<Object>& item, bool isActive, bool isForced);
    TaskCell& AddCell(const std::shared_ptr<BaseTask>& task);

    // Changes the ribbon, and lets everything slide to its new position.
    void Rearrange(const std::function<void()>& change, bool isForced = false);
    void LineUpGuests();
    float FocusOn(const Object& item, bool isForced = false, const Animations::Completion& onFinish = {});
    void Animate(Animations& animations, const Tween& tween, const Ref<Object>& body,
                 const Animations::Completion& onFinish = {});
    void Slide(Ref<Object> body, float from, float seconds);
    void Appear(Ref<Object> body, const Animations::Completion& onFinish = {});
    enum class Then { Destroy, Hide };
    void Leave(Ref<Object> item, Ref<Object> body, Then then);

    Ref<ItemsStack> stack_;
    Ref<DecorNotifications> decorNotification_;
    Ref<NoTaskPanel> noTaskPanel_;
    Ref<TaskCell> taskCellPrefab_;
    Ref<Object> contentRt_;
    Ref<ScrollView> scroll_;

    std::vector<Ref<SpecialTaskBoardItem>> specialItems_;
    std::vector<Ref<TaskCell>> cells_;
    std::map<std::string, int> marked_;
    bool isMarked_ = false;  // `marked_` is shown on all cards
    std::set<std::string> itemsForSale_;
    bool isHeld_ = false;
    Animations slides_{*this}, scales_{*this}, scrolls_{*this};
};

}  // namespace Game::MergeGames
