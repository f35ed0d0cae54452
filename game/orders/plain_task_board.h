// A plain row of wishes without guests, each for one thing: for a game within the game, whose script says what is wished for.
// Wishes that can be filled come first. A thing that is dropped on its wish fills it.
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
    // False when this object is no wish for such a thing.
    bool TryFinishTask(const Object& target, const std::string& itemKey);

    Event<const std::string&> OnTaskCompleted;  // the key; the row has closed up by then
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::vector<std::string> itemsAtStart_;
    Ref<UiTaskBoardItem> taskCellPrefab_;
    Ref<ScrollView> taskScroll_;
    std::vector<Ref<UiTaskBoardItem>> tasks_;  // in their order
    Animations movements_{*this};
};

}  // namespace Game::MergeGames
