// Connects the orders with the board: marks the items that orders need, and delivers them. A filled order is stored as
// one action before any of it is shown.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/merge_screen/board_view.h"
#include "game/orders/task_board.h"

namespace Game::MergeGames {

class OrdersOnBoard final : public Component {
  public:
    // All arguments must outlive this object.
    void Setup(BoardSession& session, BoardView& view, LuaApi& script);
    // To be called after each change of the board.
    void MarkTaskItems(bool isForced);
    // While disabled, no order can be filled.
    void SetItemEventsEnabled(bool isEnabled) { acceptsTouches_ = isEnabled; }
    TaskBoard& Ribbon() const { return *taskBoard_; }
    // Schedules an upload of the player's progress, for when they pause for a moment.
    static void ExecuteCloudSync();

    Event<Vector2> OnGuestPays;                    // a guest has received everything; rewards fly from this position
    Event<const std::set<std::string>&> OnMarked;  // keys of the items that the shown orders need
    static void Describe();

  private:
    void FollowSales();
    void OnClickTaskItem(TaskCell& cell);
    void Complete(Ref<TaskCell> cell);
    bool Store(const std::shared_ptr<BaseTask>& task);
    Task<> Serve(Ref<TaskCell> cell, std::vector<BoardItemState> items, std::vector<Vector2> from);
    Task<> Show(Ref<TaskCell> cell, std::vector<BoardItemState> items, std::vector<Vector2> from);
    void ThrowRewards(const BaseTask& task, Vector2 from);

    Ref<TaskBoard> taskBoard_;
    BoardSession* session_ = nullptr;
    BoardView* view_ = nullptr;
    LuaApi* script_ = nullptr;
    bool isMarking_ = false, acceptsTouches_ = true;
};

}  // namespace Game::MergeGames
