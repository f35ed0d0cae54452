// A plain row of orders without guests, each for a single item. For minigames, whose script defines the orders. Orders
// that can be filled come first. An item that is dropped on its order fills it.
#pragma once
#include "game/orders/task_cell.h"
#include "platform/ui/scroll_view.h"

namespace Game::MergeGames {

class PlainTaskBoard final : public Component {
  public:
    void AddTask(const std::string& itemKey);
    bool IsTasksCompleted() const { return tasks_.empty(); }
    std::set<std::string> GetTaskItemsKeys() const;
    void MarkTaskItems(const std::set<std::string>& itemsForMark);
    // Returns false if `target` isn't an order for this item.
    bool TryFinishTask(const Object& target, const std::string& itemKey);

    Event<const std::string&> OnTaskCompleted;  // the item's key; raised after the order has disappeared
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::vector<std::string> itemsAtStart_;
    Ref<UiTaskBoardItem> taskCellPrefab_;
    Ref<ScrollView> taskScroll_;
    std::vector<Ref<UiTaskBoardItem>> tasks_;  // in display order
    Animations movements_{*this};
};

}  // namespace Game::MergeGames
