// The view of the board: its cells, the selected cell with the info bar, the dragged item, and the animations of each
// move. It never changes the board.
#pragma once
#include <cstdint>

#include "game/merge_board/view/board_view_base.h"
#include "game/merge_board/view/items_animator.h"
#include "game/merge_screen/board_session.h"
#include "game/merge_screen/item_info_panel.h"
#include "game/merge_screen/lua_api.h"
#include "game/merge_screen/rect_blockers.h"

namespace Game::MergeGames {

class BoardView final : public BoardViewBase<Board, Cell, ItemsAnimator, ItemInfoPanel> {
  public:
    // All arguments must outlive this object.
    void Setup(BoardSession& session, LuaApi& script, ICellTouchHandler& touches);

    RectBlockers& Rectangles() const { return *rectBlockers_; }
    ItemInfoPanel& Info() const { return *itemInfoPanel_; }
    const SkeletonAnimContainer& Figures() const { return *skeletonAnimContainer_; }

    // Shows the events of a move, each with its animation. Arriving items come from the screen position `arrivesFrom`.
    void Show(const BoardEvents& events, Vector2 arrivesFrom = {});
    void ShowTimers(int64_t now);
    void ShowUndo();         // only the button that undoes the last sale
    void SuspendCounters();  // freezes the counters, until earned money has flown to them
    void ResumeCounters();
    void ShowTicket(int cell);  // shows that the player got a ticket for a board game
    void StopCoins();           // those of the last sale
    void ShowTaskMarks();       // to be called when orders have changed, or the items available for them
    PairHintController& Hints() const { return *hintController_; }
    void Landed() override;
    Event<bool> OnLanded;  // an item has come to rest; true after a merge

    void PlaySpawnSound() { spawnSound_.Play(); }
    static void Describe();

  private:
    void CreateCells(ICellTouchHandler& touches);
    void ShowBoost();
    bool WouldMerge(int from, int to) const override { return session_->Moves().WouldMerge(from, to); }
    void OnSelected() override;
    void OnHeld() override;
    void ShowInfo(const BoardItemState& item) override;
    void ShowOne(const BoardEvent& event, int& blockers, Vector2 arrivesFrom);
    Task<> ShowMove(int cell);
    Task<> ShowRoomMade(int cell, int from);
    Task<> ShowMerge(BoardEvent event);  // also shows cuts
    Task<> ShowSpawn(int cell, int from, bool isGiven);
    Task<> ShowReturned(int cell);
    Task<> ShowArrival(int cell, BoardItemState item, Vector2 from);
    Task<> ShowRemoved(int cell, BoardItemState item);
    void ShowCashed(int cell, const BoardItemState& item);
    void ThrowCoins(int cell, const BoardItemState& sold);
    Task<> ShowBlocker(int cell, int order);
    Task<> ShowChest(int cell);
    Task<> ShowBubbleBurst(int cell);
    void ShowChanged(int cell);
    void ShowTime(const BoardItemState& item, int seconds);
    void ShowInfoOf(int cell);
    void RefreshInfo();
    void SelectUnlessOther(int cell, int selectedBefore);
    void OnInfoMoved(bool forced);
    void OnBusy(bool isBusy, bool forced);

    Ref<Object> cellBacksContainer_, cellsContainer_, cellBackPrefab_;
    Ref<Cell> cellPrefab_;
    Ref<SkeletonAnimContainer> skeletonAnimContainer_;
    Ref<RectBlockers> rectBlockers_;

    BoardSession* session_ = nullptr;
    LuaApi* script_ = nullptr;
    int coins_ = 0;  // id of the coins' animation for the last sale
};

}  // namespace Game::MergeGames
