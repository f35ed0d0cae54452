// The merge screen: it turns what fingers do on the board into moves, and shows what came of them.
//
// A move is stored before anything of it is shown. What still moves when the player goes on, or when the focus is lost,
// is settled at once, so nobody ever waits for a movement.
#pragma once
#include "game/hud/top_bar.h"
#include "game/merge_board/rules/board_storage.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/items_animator.h"
#include "game/merge_board/view/pair_hint.h"
#include "game/merge_screen/bag.h"
#include "game/merge_screen/item_info_panel.h"
#include "game/merge_screen/item_on_cursor.h"
#include "game/merge_screen/onlookers.h"
#include "game/merge_screen/win_inventory.h"

namespace Game::MergeGames {

class MergeGameScene final : public Component, public IItemEventsHandler {
  public:
    void OnPressItem(Cell& cell, bool isDown) override;
    void OnClickItem(Cell& cell) override;
    void OnBeginDragItem(Cell& cell, const PointerEvent& pointer) override;
    void OnDragItem(Cell& cell, const PointerEvent& pointer) override;
    void OnEndDragItem(Cell& cell, const PointerEvent& pointer) override;
    static void Describe();

  protected:
    void OnCreated() override;
    void OnUpdate() override;
    void OnFocus(bool focus) override;
    void OnDestroyed() override;

  private:
    void OpenBoard();
    void CreateCells();

    void Select(int cell, bool frameOnly);
    void TakeFrameAway();
    void Unselect();
    void Activate(int cell);
    void OpenChest();
    void UnlockBox();
    void Sell();
    void UndoSale();

    void ReturnItemAtOnce();

    // --- The bag
    Ref<Object> BagIcon() const;
    void OpenBag();
    void PutIntoBag(int cell);
    void TakeFromBag(int slot);

    // --- What came of a move. Each ends when it has landed.
    void Show(const BoardEvents& events);
    Task<> ShowMove(int cell, int from);
    Task<> ShowMerge(int cell, BoardItemState item, bool webTorn);
    Task<> ShowSpawn(int cell, int from);
    void PlaySpawnSound();
    Task<> ShowRemoved(int cell, BoardItemState item);
    void ShowCashed(int cell, const BoardItemState& item);
    Task<> Collect(int cell, BoardItemState item, Ref<Object> counterIcon);
    Task<> ShowBlocker(int cell, int place);
    Task<> ShowChest(int cell);
    Task<> ShowBubbleBurst(int cell);
    void ShowChanged(int cell);
    void ShowInfo(const BoardItemState& item);
    void ShowInfoOf(int cell);
    void SelectUnlessOther(int cell, int selectedBefore);
    void Warn(const Object& place, const char* text);
    void ShowHintLater();

    Ref<Object> cellBacksContainer_, cellsContainer_, selection_, cellBackPrefab_;
    Ref<Cell> cellPrefab_;
    Ref<ItemInfoPanel> itemInfoPanel_;
    Ref<CellPopups> cellPopups_;
    Ref<ItemsAnimator> itemsAnimator_;
    Ref<PairHintController> hintController_;
    Ref<SkeletonAnimContainer> skeletonAnimContainer_;
    Ref<Button> btnInventory_;
    Ref<Windows::TopBar> topBar_;
    Ref<WinInventory> winInventory_;
    Ref<Onlookers> onlookers_;

    std::shared_ptr<IMergeGameResourceManager> resources_;
    std::unique_ptr<Board> board_;
    std::unique_ptr<BoardStorage> storage_;
    NoStory boxes_;
    std::unique_ptr<BoardMoves> moves_;
    std::unique_ptr<BagMoves> bag_;
    int64_t time_ = 0;  // up to which timers have run
    double lastSpawn_ = 0;
    int spawnsInARow_ = 0;

    std::vector<Cell*> cells_;
    int selected_ = -1;
    ItemOnCursor itemOnCursor_{*this};
    ItemOnCursor::Dropped dropped_;  // what comes of it flies on from there
};

}  // namespace Game::MergeGames
