#include "game/merge_screen/board_view.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/view/effects.h"
#include "platform/base/format.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeGames {

void BoardView::Setup(BoardSession& session, LuaApi& script, IItemEventsHandler& fingers) {
    session_ = &session;
    script_ = &script;
    board_ = session.GetBoard();
    CreateCells(fingers);
    itemsAnimator_->Setup(*board_, cells_, *skeletonAnimContainer_);
    itemsAnimator_->OnBusy.Add(*this, &BoardView::OnBusy);
    itemInfoPanel_->Setup(board_->Settings());
    itemInfoPanel_->OnFilled.Add(*this, [this] { script_->OnUpdateCellInfo(info_ ? &*info_ : nullptr, selected_); });
    itemInfoPanel_->OnMoved.Add(*this, &BoardView::OnInfoMoved);
    for (int cell = 0; cell < board_->CellsCount(); cell++) itemsAnimator_->Show(cell);
    hintController_->Setup([this] { return PairHintController::CellsOf(FindPairsForHint(*board_)); },
                           [this](int cell) { return Ref<Object>(&cells_[cell]->Item().Icon()); });
    RebuildLayout(*cellsContainer_);
    rectBlockers_->Setup(*board_, cells_);
    ShowBoost();
    const auto boost = DeduzUrazod::Container::Get<IEnergyBoost>();
    for (auto* change : {&boost->OnChangeAvailability, &boost->OnChangeActivity})
        change->Add(*this, [this](bool) { ShowBoost(); });
}

void BoardView::ShowBoost() {
    for (const Cell* cell : cells_) cell->Item().SetBoosted(script_->IsEnergyBoosted());
}

void BoardView::CreateCells(IItemEventsHandler& fingers) {
    for (const Ref<Object>& grid : {cellBacksContainer_, cellsContainer_}) {
        grid->Get<Grid>()->SetColumns(board_->Size().x);
    }
    for (int i = 0; i < board_->CellsCount(); i++) {
        Object::Copy(*cellBackPrefab_, cellBacksContainer_.Get()).SetName(fmt::format("{:03}", i));
        Cell& cell = Object::Copy(*cellPrefab_, cellsContainer_.Get());
        cell.Initialize(board_, i, fingers);
        cell.Item().Setup(board_->Settings(), *skeletonAnimContainer_);
        cells_.push_back(&cell);
    }
}

void BoardView::ShowTimers(int64_t now) {
    for (const BoardCell& cell : *board_) {
        const auto time = cell.Item.GetTimer(now);
        if (time) cells_[cell.Index]->Item().ShowTimer(time->Fill);
        if (time && cell.Index == selected_) ShowTime(cell.Item, time->Seconds);
    }
}

void BoardView::SettleAll() {
    CancelDrag();
    itemsAnimator_->SettleAll();
}

void BoardView::Warn(const Object& place, const std::string& textId) {
    if (TryShowTextPopup(place, textId)) PlaySound("warning", 1);
    PlayHaptic(TapticFeedback::Warning);
}

bool BoardView::TryShowTextPopup(const Object& place, const std::string& textId, int number) {
    return cellPopups_->TryShow(place, Format(Translated("merge_game", textId), number));
}

void BoardView::WarnAt(int cell, const char* text) { Warn(cells_[cell]->Host(), text); }

// --- The selected cell

void BoardView::Select(int cell, bool frameOnly) {
    session_->Moves().ForgetSale();
    selected_ = cell;
    selection_->SetActive(true);
    itemsAnimator_->Select(*selection_, cell, frameOnly);
    ShowInfo((*board_)[cell].Item);
}

void BoardView::HideSelection() {
    selected_ = -1;
    selection_->SetActive(false);
}

void BoardView::Unselect() {
    HideSelection();
    info_.reset();
    itemInfoPanel_->Hide();
}

void BoardView::ShowInfo(const BoardItemState& item) {
    info_ = item;
    itemInfoPanel_->Show(item);
    if (const auto time = item.GetTimer(UnixNow())) ShowTime(item, time->Seconds);
}

// A price is only shown for an item on the board, not while it is being dragged.
void BoardView::ShowTime(const BoardItemState& item, int seconds) {
    const int price = selected_ >= 0 ? session_->Moves().GetUnlockPrice(selected_, UnixNow()) : 0;
    itemInfoPanel_->ShowTime(item, seconds, price, item.InBubble() && script_->Bubbles().CanOpenBubbleByAds(price));
}

void BoardView::ShowInfoOf(int cell) {
    if (cell == selected_) ShowInfo((*board_)[cell].Item);
}

void BoardView::ShowUndo() {
    info_.reset();
    itemInfoPanel_->ShowUndo();
}

void BoardView::OnInfoMoved(bool forced) {
    script_->OnFinishUpdateCellInfoAnimation(info_ ? &*info_ : nullptr, selected_, forced);
}

// Does nothing if the player has selected something else in the meantime. The item may have been given to a guest.
void BoardView::SelectUnlessOther(int cell, int selectedBefore) {
    if (held_.IsHeld() || selected_ != selectedBefore) return;
    if ((*board_)[cell].HasItem())
        Select(cell, true);
    else
        Unselect();
}

// --- The dragged item

void BoardView::Lift(int cell, const PointerEvent& pointer) {
    const BoardItemState& item = (*board_)[cell].Item;
    HideSelection();
    hintController_->Stop();
    ShowInfo(item);
    held_.Take(cell, itemsAnimator_->ShowCopy(item, cells_[cell]->Center()).Host(), pointer);
    const auto& chain = board_->Settings().ChainsInfo.Find(item.Type);
    if (chain && chain->IsBooster) DimUseless();
    cells_[cell]->Item().Hide();
    PlayVariedSound("lift_item");
    script_->OnDragBegin(cell);
}

// Dims all items on which the dragged joker or scissors can't be used.
void BoardView::DimUseless() {
    for (const BoardCell& cell : *board_) {
        if (cell.HasItem() && !cell.HasAnimation && !session_->Moves().WouldMerge(held_.Cell(), cell.Index))
            cells_[cell.Index]->Item().SetAlpha(0.2f);
    }
}

void BoardView::Follow(const PointerEvent& pointer) {
    held_.Follow(pointer);
    const Cell* under = pointer.over ? pointer.over->GetInParents<Cell>() : nullptr;
    const bool merges = under && session_->Moves().WouldMerge(held_.Cell(), under->Index());
    itemsAnimator_->Highlight(merges ? under->Index() : -1);
}

ItemOnCursor::Dropped BoardView::ReleaseItem() {
    itemsAnimator_->Highlight(-1);
    for (Cell* cell : cells_) cell->Item().SetAlpha(1);
    return dropped_ = held_.Release();
}

void BoardView::CancelDrag() {
    if (!held_.IsHeld()) return;
    ReleaseItem();
    itemsAnimator_->Show(dropped_.cell);
    Select(dropped_.cell, true);
    Landed();
}

// Shows the event on the dragged item if possible, and returns whether it did. An event that can't be shown there
// returns the item to its cell first.
bool BoardView::ShowHeld(const BoardEvent& event) {
    using What = BoardEvent::What;
    if (!held_.IsHeld() || event.cell != held_.Cell()) return false;
    if (event.what != What::Changed && event.what != What::ChestOpened) {
        CancelDrag();
        return false;
    }
    const BoardItemState& item = (*board_)[event.cell].Item;
    ShowInfo(item);
    held_.Body().Get<UiBoardItem>()->Show(item);
    return true;
}

void BoardView::Describe() {
    Class<BoardView> c("Game.MergeGames.MergeGame.BoardView");
    c.bases<Component>();
    c.parts<&BoardView::cellBacksContainer_, &BoardView::cellsContainer_, &BoardView::selection_,
            &BoardView::cellBackPrefab_, &BoardView::cellPrefab_, &BoardView::itemInfoPanel_, &BoardView::cellPopups_,
            &BoardView::itemsAnimator_, &BoardView::hintController_, &BoardView::skeletonAnimContainer_,
            &BoardView::rectBlockers_>();
}

}  // namespace Game::MergeGames
