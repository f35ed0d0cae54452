// The view of the board: its cells, the selected cell with the info bar, the dragged item, and the animations of each
// move. It never changes the board.
#pragma once
#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/item_on_cursor.h"
#include "game/merge_board/view/items_animator.h"
#include "game/merge_board/view/pair_hint.h"
#include "game/merge_screen/board_session.h"
#include "game/merge_screen/board_sounds.h"
#include "game/merge_screen/item_info_panel.h"
#include "game/merge_screen/lua_api.h"
#include "game/merge_screen/rect_blockers.h"

namespace Game::MergeGames {

class BoardView final : public Component {
  public:
    // All arguments must outlive this object.
    void Setup(BoardSession& session, LuaApi& script, IItemEventsHandler& fingers);

    const std::vector<Cell*>& Cells() const { return cells_; }
    RectBlockers& Rectangles() const { return *rectBlockers_; }
    ItemsAnimator& Animator() const { return *itemsAnimator_; }
    ItemInfoPanel& Info() const { return *itemInfoPanel_; }
    const SkeletonAnimContainer& Figures() const { return *skeletonAnimContainer_; }

    // Shows the events of a move, each with its animation. Arriving items come from the screen position `arrivesFrom`.
    void Show(const BoardEvents& events, Vector2 arrivesFrom = {});
    void ShowTimers(int64_t now);
    void SettleAll();  // ends all animations and returns the dragged item
    void Warn(const Object& place, const std::string& textId);
    bool TryShowTextPopup(const Object& place, const std::string& textId, int number = 0);  // false: one is visible

    // --- The selected cell
    int Selected() const { return selected_; }  // -1 if none
    void Select(int cell, bool frameOnly);
    void HideSelection();
    void Unselect();
    void ShowUndo();         // only the button that undoes the last sale
    void SuspendCounters();  // freezes the counters, until earned money has flown to them
    void ResumeCounters();
    void ShowTicket(int cell);  // shows that the player got a ticket for a board game
    void StopCoins();           // those of the last sale
    void ShowTaskMarks();       // to be called when orders have changed, or the items available for them
    PairHintController& Hints() const { return *hintController_; }
    void RunHints(bool areRunning) { hintController_->SetEnabled(areRunning); }
    void Landed(bool isMerge = false);  // to be called when an item has come to rest
    Event<bool> OnLanded;               // an item has come to rest; true after a merge

    // --- The dragged item
    const ItemOnCursor& Held() const { return held_; }
    void Lift(int cell, const PointerEvent& pointer);
    void Follow(const PointerEvent& pointer);
    ItemOnCursor::Dropped ReleaseItem();
    void CancelDrag();  // without animation

    void PlaySpawnSound() { spawnSound_.Play(); }
    static void Describe();

  private:
    void CreateCells(IItemEventsHandler& fingers);
    void ShowBoost();
    void DimUseless();
    void ShowOne(const BoardEvent& event, int& blockers, Vector2 arrivesFrom);
    bool ShowHeld(const BoardEvent& event);
    Task<> ShowMove(int cell);
    Task<> ShowRoomMade(int cell, int from);
    Task<> ShowMerge(BoardEvent event);  // also shows cuts
    Task<> ShowSpawn(int cell, int from, bool isGiven);
    Task<> ShowReturned(int cell);
    Task<> ShowArrival(int cell, BoardItemState item, Vector2 from);
    Task<> ShowRemoved(int cell, BoardItemState item);
    void ShowCashed(int cell, const BoardItemState& item);
    void ThrowCoins(int cell, const BoardItemState& sold);
    Task<> ShowBlocker(int cell, int place);
    Task<> ShowChest(int cell);
    Task<> ShowBubbleBurst(int cell);
    void ShowChanged(int cell);
    void ShowInfo(const BoardItemState& item);
    void ShowTime(const BoardItemState& item, int seconds);
    void ShowInfoOf(int cell);
    void RefreshInfo();
    void SelectUnlessOther(int cell, int selectedBefore);
    void WarnAt(int cell, const char* text);
    void OnInfoMoved(bool forced);
    void OnBusy(bool isBusy, bool forced);

    Ref<Object> cellBacksContainer_, cellsContainer_, selection_, cellBackPrefab_;
    Ref<Cell> cellPrefab_;
    Ref<ItemInfoPanel> itemInfoPanel_;
    Ref<CellPopups> cellPopups_;
    Ref<ItemsAnimator> itemsAnimator_;
    Ref<PairHintController> hintController_;
    Ref<SkeletonAnimContainer> skeletonAnimContainer_;
    Ref<RectBlockers> rectBlockers_;

    BoardSession* session_ = nullptr;
    LuaApi* script_ = nullptr;
    std::shared_ptr<Board> board_;
    std::vector<Cell*> cells_;
    int selected_ = -1;
    std::optional<BoardItemState> info_;  // shown in the info bar
    ItemOnCursor held_;
    ItemOnCursor::Dropped dropped_;  // where the next animations of the item start
    int coins_ = 0;                  // id of the coins' animation for the last sale
    SpawnSound spawnSound_;
};

}  // namespace Game::MergeGames
