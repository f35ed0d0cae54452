// Orders, between ribbon and board: it marks what guests wish for, and gives it to them. Everything about a filled order
// is stored as one action before anything of it is shown.
#pragma once
#include "game/merge_screen/board_view.h"
#include "game/merge_screen/guest_words.h"
#include "game/orders/task_board.h"

namespace Game::MergeGames {

class OrdersOnBoard final : public Component {
  public:
    // All outlive it.
    void Setup(BoardSession& session, BoardView& view, LuaApi& script);
    // After each change of the board.
    void MarkTaskItems(bool isForced);
    void GreetDay();
    void SetItemEventsEnabled(bool isEnabled) { hearsFingers_ = isEnabled; }  // off: no order can be filled
    TaskBoard& Ribbon() const { return *taskBoard_; }
    // What the player has done is worth keeping safe, once they pause for a moment.
    static void ExecuteCloudSync();

    Event<Vector2> OnGuestPays;                    // a guest has everything; from where he throws what he gives
    Event<const std::set<std::string>&> OnMarked;  // what the shown orders ask for
    static void Describe();

  private:
    void FollowSales();
    void OnClickTaskItem(TaskCell& cell);
    void Complete(Ref<TaskCell> cell);
    bool Store(const std::shared_ptr<BaseTask>& task);
    void Report(const BaseTask& task) const;
    Task<> Show(Ref<TaskCell> cell, std::vector<BoardItemState> items, std::vector<Vector2> from);
    void ThrowRewards(const BaseTask& task, Vector2 from);

    Ref<TaskBoard> taskBoard_;
    Ref<GuestWords> guestWords_;
    BoardSession* session_ = nullptr;
    BoardView* view_ = nullptr;
    LuaApi* script_ = nullptr;
    bool isMarking_ = false, hearsFingers_ = true;
};

}  // namespace Game::MergeGames
