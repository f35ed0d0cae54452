/*
 * Builds the cells of the board and keeps the info bar in step with the selected one. Setup
 * connects the session, the script, the animator and the info bar, and has to run before the other
 * methods, which use the pointers that it stores. A selection passes through OnSelected to
 * ShowInfo, and ShowTimers then updates the time as it goes by.
 */
#include "game/merge_screen/board_view.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/view/effects.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeGames {

void BoardView::Setup(BoardSession& session, LuaApi& script, ICellTouchHandler& touches) {
    session_ = &session;
    script_ = &script;
    board_ = session.GetBoard();
    // Comes first, because the animator and the rectangles' blockers are given the cells that it
    // creates.
    CreateCells(touches);
    animator_->Setup(*board_, cells_, *skeletonAnimContainer_);
    animator_->OnBusy.Add(*this, &BoardView::OnBusy);
    itemInfoPanel_->Setup(board_->Settings());
    // The script gets null while the bar tells of no item, for example after ShowUndo, which
    // resets info_.
    itemInfoPanel_->OnFilled.Add(*this, [this] { script_->OnUpdateCellInfo(info_ ? &*info_ : nullptr, selected_); });
    itemInfoPanel_->OnMoved.Add(*this, &BoardView::OnInfoMoved);
    Begin("merge_game");
    RebuildLayout(*cellsContainer_);
    rectBlockers_->Setup(*board_, cells_);
    ShowBoost();
    const auto boost = Container::Get<IEnergyBoost>();
    // The handlers ignore the flag they are given, because ShowBoost asks the script for the
    // current state.
    for (auto* change : {&boost->OnChangeAvailability, &boost->OnChangeActivity})
        change->Add(*this, [this](bool) { ShowBoost(); });
}

void BoardView::ShowBoost() {
    for (const Ref<Cell>& cell : cells_) cell->Item().SetBoosted(script_->IsEnergyBoosted());
}

void BoardView::CreateCells(ICellTouchHandler& touches) {
    for (const Ref<Object>& grid : {cellBacksContainer_, cellsContainer_}) {
        grid->Get<Grid>()->SetColumns(board_->Size().x);
    }
    // cells_[i] has to show board cell i, since the other methods look cells up by
    // BoardCell::Index.
    for (int i = 0; i < board_->CellsCount(); i++) {
        Object::Copy(*cellBackPrefab_, cellBacksContainer_.Get()).SetName(fmt::format("{:03}", i));
        Cell& cell = Object::Copy(*cellPrefab_, cellsContainer_.Get());
        cell.Initialize(board_, i, touches);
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

// --- The selected cell

void BoardView::OnSelected() {
    if (selected_ < 0) return;
    // The info bar is about to tell of this item, so the last sale can't be undone from there any
    // more.
    session_->Moves().ForgetSale();
    ShowInfo((*board_)[selected_].Item);
}

void BoardView::ShowInfo(const BoardItemState& item) {
    BoardViewBase::ShowInfo(item);
    // Shows the time at once instead of waiting for the next ShowTimers.
    if (const auto time = item.GetTimer(UnixNow())) ShowTime(item, time->Seconds);
}

// A price is only shown for an item on the board, not while it is being dragged.
void BoardView::ShowTime(const BoardItemState& item, int seconds) {
    const int price = selected_ >= 0 ? session_->Moves().GetUnlockPrice(selected_, UnixNow()) : 0;
    // The script is asked about ads only if the item is in a bubble.
    itemInfoPanel_->ShowTime(item, seconds, price, item.InBubble() && script_->Bubbles().CanOpenBubbleByAds(price));
}

void BoardView::ShowInfoOf(int cell) {
    // For a cell that has just changed. Without the check, it would replace what the bar says of
    // another selected item.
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
    // For example, cell 5 was selected when an item was dropped on cell 9. If 5 is still selected
    // when it lands, 9 gets selected; if the player has tapped 12, that stays.
    if (held_.IsHeld() || selected_ != selectedBefore) return;
    if ((*board_)[cell].HasItem())
        Select(cell);
    else
        Unselect();
}

// --- The dragged item

// Dims all items on which a dragged joker or scissors can't be used.
void BoardView::OnHeld() {
    // Once nothing is held, there is no chain, so the loop below makes all items opaque again.
    const auto chain = held_.IsHeld() ? board_->Settings().ChainsInfo.Find((*board_)[held_.Cell()].Item.Type) : nullptr;
    const bool isBooster = chain && chain->IsBooster;
    for (const BoardCell& cell : *board_) {
        const bool isUseless =
            isBooster && cell.HasItem() && !cell.HasAnimation && !WouldMerge(held_.Cell(), cell.Index);
        cells_[cell.Index]->Item().SetAlpha(isUseless ? 0.2f : 1);
    }
}

void BoardView::Describe() {
    Class<BoardView> c("Game.MergeGames.MergeGame.BoardView");
    c.bases<Component>();
    c.parts<&BoardView::cellBacksContainer_, &BoardView::cellsContainer_, &BoardView::selection_,
            &BoardView::cellBackPrefab_, &BoardView::cellPrefab_, &BoardView::itemInfoPanel_,
            &BoardView::cellPopups_>();
    c.parts("itemsAnimator", &BoardView::animator_);
    c.parts<&BoardView::hintController_, &BoardView::skeletonAnimContainer_, &BoardView::rectBlockers_>();
}

}  // namespace Game::MergeGames
