// What the views of the merge board and the mine have in common: the selected cell, the dragged item, the bar that
// describes either, and hints. Each view adds its own animations.
#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "game/merge_board/view/board_sounds.h"
#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/item_on_cursor.h"
#include "game/merge_board/view/pair_hint.h"

namespace Game::MergeGames {

// `Movements` animates the items, and `Bar` is an InfoBar.
template <class Board, class Cell, class Movements, class Bar>
class BoardViewBase : public Component {
  public:
    using Item = typename Movements::Item;

    const std::vector<Ref<Cell>>& Cells() const { return cells_; }
    Movements& Animator() const { return *animator_; }
    CellPopups& Popups() const { return *cellPopups_; }
    void RunHints(bool areRunning) { hintController_->SetEnabled(areRunning); }
    // Ends all animations, and returns the dragged item to its cell.
    void SettleAll() {
        CancelDrag();
        animator_->SettleAll();
    }

    // --- The selected cell

    int Selected() const { return selected_; }  // -1 if none
    void Select(int cell) {
        selected_ = cell;
        selection_->SetActive(true);
        animator_->Select(*selection_, cell);
        OnSelected();
    }
    // Leaves the bar as it is.
    void HideSelection() {
        selected_ = -1;
        selection_->SetActive(false);
        OnSelected();
    }
    // Also hides the bar, which describes a dragged item even after it was used up.
    void Unselect() {
        HideSelection();
        info_.reset();
        itemInfoPanel_->Hide();
    }

    // --- The dragged item

    const ItemOnCursor& Held() const { return held_; }
    void Lift(int cell, const PointerEvent& pointer) {
        const Item& item = (*board_)[cell].Item;
        HideSelection();
        hintController_->Stop();
        ShowInfo(item);
        held_.Take(cell, animator_->ShowCopy(item, cells_[cell]->Center()).Host(), pointer);
        OnHeld();
        cells_[cell]->Item().Hide();
        PlayVariedSound("lift_item");
    }
    // Moves the item if this pointer holds it, and highlights the one with which it would merge.
    void Follow(const PointerEvent& pointer) {
        if (!held_.IsHeldBy(pointer)) return;
        held_.Follow(pointer);
        const int under = CellUnder(pointer);
        animator_->Highlight(under >= 0 && WouldMerge(held_.Cell(), under) ? under : -1);
    }
    int CellUnder(const PointerEvent& pointer) const {  // -1 if none
        const Object* over = pointer.wasCancelled ? nullptr : pointer.over.Get();
        const Cell* cell = over ? over->GetInParents<Cell>() : nullptr;
        return cell ? cell->Index() : -1;
    }
    ItemOnCursor::Dropped ReleaseItem() {
        animator_->Highlight(-1);
        dropped_ = held_.Release();
        OnHeld();
        return dropped_;
    }
    // Returns the dragged item to its cell, without animation.
    void CancelDrag() {
        if (!held_.IsHeld()) return;
        ReleaseItem();
        animator_->Show(dropped_.cell);
        Select(dropped_.cell);
        Landed();
    }

  protected:
    // To be called once the cells exist. `texts` is the file with the warnings.
    void Begin(const char* texts) {
        cellPopups_->Setup(texts);
        for (int cell = 0; cell < std::ssize(cells_); cell++) animator_->Show(cell);
        hintController_->Setup([this] { return PairHintController::CellsOf(FindPairsForHint(*board_)); },
                               [this](int cell) { return Ref<Object>(&ItemOf(cell).Icon()); });
    }

    using View = typename Movements::View;
    View& ItemOf(int cell) const {  // its view, also while it is dragged
        return held_.IsHeld() && cell == held_.Cell() ? *held_.Body().Get<View>() : cells_[cell]->Item();
    }

    // Displays the state of the dragged item after an event. If the event changes more than its state, returns the item
    // to its cell instead, and returns false.
    bool ShowHeld(int cell, bool changesStateOnly) {
        if (!held_.IsHeld() || cell != held_.Cell()) return false;
        if (!changesStateOnly) {
            CancelDrag();
            return false;
        }
        const Item& item = (*board_)[cell].Item;
        ShowInfo(item);
        ItemOf(cell).Show(item);
        return true;
    }
    void WarnAt(int cell, const char* textId) { cellPopups_->Warn(cells_[cell]->Host(), textId); }

    virtual bool WouldMerge(int from, int to) const = 0;
    virtual void OnSelected() = 0;  // another cell is selected, or none
    virtual void OnHeld() = 0;      // an item was lifted or released
    virtual void ShowInfo(const Item& item) {
        info_ = item;
        itemInfoPanel_->Show(item);
    }
    // To be called when an item has come to rest.
    virtual void Landed() {
        if (!held_.IsHeld()) hintController_->Refresh();
    }

    Ref<Object> selection_;
    Ref<Movements> animator_;
    Ref<Bar> itemInfoPanel_;
    Ref<CellPopups> cellPopups_;
    Ref<PairHintController> hintController_;

    std::shared_ptr<Board> board_;  // shared with scripts
    std::vector<Ref<Cell>> cells_;
    int selected_ = -1;
    std::optional<Item> info_;  // the item in the bar
    ItemOnCursor held_;
    ItemOnCursor::Dropped dropped_;  // where the animation of a dropped item starts
    SpawnSound spawnSound_;
};

}  // namespace Game::MergeGames
