/*
 * Connects the board's session with the view, orders, inventory, live events and script, and turns
 * taps, drags and buttons into moves. Most handlers follow one path: check whether input is
 * allowed, ask the session or its Moves() for a move, and pass the returned events to the view's
 * Show. The frame update does the same for script changes and timers. An empty list of events is
 * treated as a move that didn't happen. If the board can't be opened, `session_` is null, which
 * the frame update and other callbacks check first.
 */
#include "game/merge_screen/merge_game_scene.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/database_error_handler.h"
#include "engine/scenes/scenes_manager.h"
#include "game/ads/ads.h"
#include "game/economy/player_game.h"
#include "game/hud/quit_with_message.h"
#include "game/merge_screen/board_analytics.h"
#include "game/settings/balance_info.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace Game::MergeGames {

void MergeGameScene::OnInit() {
    try {
        session_ = std::make_unique<BoardSession>(hooks_);
        // The returned events are dropped and no handler is connected yet, so what happened
        // meanwhile is neither animated nor reported by this scene.
        session_->Moves().AdvanceTimers(UnixNow(), false);  // catches up on the time while the game was closed
        LocationScene::OnInit();
        ShowBoard();
    } catch (const std::exception& error) {
        LogError(error.what());
        // A null session makes OnSceneUpdate, OnClickCell and others return early, and without
        // touches MayDrag refuses as well.
        session_ = nullptr;
        acceptsTouches_ = false;
        if (!DatabaseErrorHandler::Instance()->TryShowAlertDialog())
            Windows::OfferDatabaseRescue("The garden can’t be opened. Restart your phone, then try again.");
    }
}

void MergeGameScene::ShowBoard() {
    // Comes first because the view, the orders and the inventory are given the hooks below.
    hooks_.Setup(Script(), session_->GetBoard(), view_->Cells());
    session_->Moves().OnEvent.Add(*this, &MergeGameScene::OnBoardEvent);
    // OnEvent above passes single events, OnMove the whole list of a move. The delayed callbacks
    // copy the cell number, since `event` may be gone when they run.
    session_->OnMove.Add(*this, [this](const BoardEvents& move) {
        for (const BoardEvent& event : move) {
            if (events_.OnBoardEvent(event)) AfterCommit([this, cell = event.cell] { view_->ShowTicket(cell); });
            if (event.cutReward > 0)
                AfterCommit([this, cell = event.cell] { events_.OnPointsCut(view_->Cells()[cell]->Center()); });
        }
    });
    session_->OnFillOrder.Add(events_, &EventsOnBoard::OnFillOrder);
    events_.OnMarksExpired.Add(*this, &MergeGameScene::ClearTournamentMarks);
    view_->Setup(*session_, hooks_, *this);
    scriptBoard_ = std::make_shared<ScriptBoard>(session_->GetBoard(), view_->Cells());
    view_->Hints().SetScriptBoard(scriptBoard_);
    orders_->Setup(*session_, *view_, hooks_);
    ItemsStack& stack = orders_->Ribbon().Stack();
    stack.OnClick.Add(*this, [this, &stack] { TakeFromStack(stack.Icon()); });
    session_->Resources().Inventory().OnStore.Add(*this, &MergeGameScene::SaveScriptChanges);
    inventory_->Setup(*session_, *view_, hooks_);
    // Needs the ribbon, so the orders are set up before the inventory. Later changes arrive
    // through OnMarked.
    inventory_->SetNeededItems(orders_->Ribbon().GetTaskItemsKeys());
    orders_->OnGuestPays.Add(events_, &EventsOnBoard::OnGuestPays);
    orders_->OnMarked.Add(*this,
                          [this](const std::set<std::string>& neededKeys) { inventory_->SetNeededItems(neededKeys); });
    btnBack_->OnClick.Add(*this, &MergeGameScene::OnClickBack);
    orders_->Ribbon().OnClickDecorNotification.Add(
        *this, [](int) { Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached(); });
    const ItemInfoPanel& info = view_->Info();
    info.OpenChestButton().OnClick.Add(*this, &MergeGameScene::OpenChest);
    info.UnlockBoxButton().OnClick.Add(*this, &MergeGameScene::UnlockBox);
    info.SpeedUpButton().OnClick.Add(*this, &MergeGameScene::SpeedUp);
    info.SpeedUpAdsButton().OnClick.Add(*this, &MergeGameScene::OpenBubbleByAds);
    info.SellButton().OnClick.Add(*this, &MergeGameScene::Sell);
    info.UndoButton().OnClick.Add(*this, &MergeGameScene::UndoSale);
    view_->Rectangles().OnClick.Add(*this, &MergeGameScene::OnClickBlocker);
    view_->Rectangles().OnUnlock.Add(*this, &MergeGameScene::OnClickUnlockBlocker);
    // Touches are off while a rectangle opens, and a drag in progress is cancelled.
    view_->Rectangles().OnOpening.Add(*this, [this](bool isOpening) { SetItemEventsEnabled(!isOpening); });
    events_.Follow();
    // Only sets a flag, as the level may change while the board is out of sight. OnSceneUpdate
    // acts on it when the board can be seen.
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this,
                                                                        [this](int) { mayOpenBlockers_ = true; });
}

void MergeGameScene::OnBoardEvent(const BoardEvent& event) {
    Analytics::ReportBoardEvent(*session_->GetBoard(), event);
    hooks_.OnBoardEvent(event);
    // Once the last sale can't be undone any more, the panel must stop offering it.
    if (view_->Info().OffersUndo() && !session_->Moves().CanUndoSale()) view_->Unselect();
}

void MergeGameScene::OpenBlockers() {
    const int level = Container::Get<IPlayerGame>()->XpPointsHandler().Level();
    view_->Show(session_->Moves().OpenBlockers(level));
    // Uses the same level as the move above, so the buttons of the remaining rectangles match what
    // was just opened.
    view_->Rectangles().UpdateButtons(level);
}

void MergeGameScene::OnActivate() {
    LocationScene::OnActivate();
    // Stays false until AfterFadeOut, so blockers don't open behind the fade.
    isSeen_ = false;
    if (!session_) return;
    if (session_->Resources().Orders()) orders_->Ribbon().UpdateDecorNotification(true);
    hooks_.CheckTutorial();
}

// A changed balance is only applied once the player has left the board.
void MergeGameScene::OnDeactivate() {
    LocationScene::OnDeactivate();
    Container::Get<IBalanceInfoProvider>()->SetActualBalanceName(BalanceEntity::MergeGame);
}

void MergeGameScene::OnClickBack() {
    // Leaving the board ends the chance to undo the last sale.
    session_->Moves().ForgetSale();
    view_->Unselect();
    hooks_.OnClickBack();
}

void MergeGameScene::AfterFadeOut() {
    LocationScene::AfterFadeOut();
    // Set on every arrival, so levels gained elsewhere count as well.
    isSeen_ = mayOpenBlockers_ = true;
}

void MergeGameScene::OnFocusLost() {
    LocationScene::OnFocusLost();
    if (session_) view_->SettleAll();
}

void MergeGameScene::OnFocus(bool focus) {
    if (!focus && session_) view_->SettleAll();
}

// Scripts may change the board at any time. The next frame stores and shows that, unless the player leaves or the game is
// paused, or the script also changes the inventory: items would be lost or doubled if the game was killed in between.
void MergeGameScene::SaveScriptChanges() {
    if (session_) session_->Moves().SaveScriptChanges();
}

void MergeGameScene::CallScriptHook(std::string_view function) {
    LocationScene::CallScriptHook(function);
    // Runs after the hook, because the hook itself may have changed the board.
    SaveScriptChanges();
}

void MergeGameScene::OnPause(bool isPaused) {
    if (isPaused) SaveScriptChanges();
}

void MergeGameScene::OnDestroyed() {
    LocationScene::OnDestroyed();
    // The comparison with the database is only made on development devices, and only if the board
    // was opened.
    if (!TheEnvironment().device.development || !session_) return;
    for (const int cell : session_->FindDifferences()) {
        LogError("Cell {} contained a different item than the database when the board was closed", cell);
    }
}

// Called every frame; timers advance once a second.
void MergeGameScene::OnSceneUpdate() {
    LocationScene::OnSceneUpdate();
    if (!session_) return;
    // The exchange stands last so that the flag is only cleared when the blockers really are
    // opened. Out of focus or behind the fade, the request waits for a later frame.
    if (InFocus() && isSeen_ && std::exchange(mayOpenBlockers_, false)) OpenBlockers();
    if (InFocus()) hooks_.TryShowTutorial();
    view_->RunHints(InFocus());
    view_->Show(session_->Moves().StoreScriptChanges());
    view_->ShowTaskMarks();  // scripts may also have changed these
    const int64_t now = UnixNow();
    // With `time_` at 100, further frames in second 100 return here, and the first frame in 101
    // goes on. After a gap, say from 100 to 160, there is one update with 160, not sixty, which
    // works because the absolute time is passed on.
    if (std::exchange(time_, now) == now) return;
    view_->Show(session_->Moves().AdvanceTimers(now, isSeen_));
    view_->ShowTimers(now);
    inventory_->Refresh();  // items in the inventory have timers, too
}

void MergeGameScene::SetItemEventsEnabled(bool isEnabled) {
    acceptsTouches_ = isEnabled;
    orders_->SetItemEventsEnabled(isEnabled);
    // Without this, an item lifted before touches were turned off could still be dropped.
    if (!isEnabled) view_->CancelDrag();
}

// --- Taps

void MergeGameScene::OnPressCell(int cell, bool isDown) {
    // A release is always passed on, so a cell that was pressed before touches were turned off
    // doesn't stay pressed. A new press needs touches on and no item held.
    if (!isDown || (acceptsTouches_ && !view_->Held().IsHeld())) view_->Animator().Press(cell, isDown);
}

void MergeGameScene::OnClickCell(int cell) {
    if (!session_ || !acceptsTouches_ || view_->Held().IsHeld()) return;
    const BoardCell& clicked = (*session_->GetBoard())[cell];
    // Taps on a cell in animation are ignored, except while it is opening. `clicked` is a
    // reference, so the checks below see the cell as Settle left it.
    if (clicked.HasAnimation && !view_->Animator().IsOpening(cell)) return;
    view_->Animator().Settle(cell);
    if (clicked.IsCovered || (!clicked.HasItem() && !clicked.Item.Blocker)) return;
    // The first tap selects a cell, and a tap on the selected cell uses its item.
    if (cell == view_->Selected()) return Activate(cell);
    view_->Select(cell);
    view_->Animator().Wobble(cell);
    PlayVariedSound("select_item");
    PlayHaptic(TapticFeedback::Selection);
}

// Only money freezes the counters: they may still be waiting for another reward.
void MergeGameScene::Activate(int cell) {
    const auto& settings = (*session_->GetBoard())[cell].Item.Settings;
    // Has to be found out before the move, which may take the item out of the cell.
    const bool isMoney = settings && settings->Currency;
    if (isMoney) view_->SuspendCounters();
    const BoardEvents events = session_->Activate(cell, UnixNow());
    // If the money was cashed, the counters stay suspended here. If not, they must be resumed, or
    // they would remain frozen.
    if (isMoney && (events.empty() || events[0].what != BoardEvent::What::Cashed)) view_->ResumeCounters();
    view_->Show(events);
}

// Runs a move that needs nothing but a cell on the selected one. Without a selection, which is a
// negative number, it does nothing.
void MergeGameScene::Do(BoardEvents (BoardMoves::*move)(int cell)) {
    if (view_->Selected() >= 0) view_->Show((session_->Moves().*move)(view_->Selected()));
}

void MergeGameScene::UnlockBox() {
    if (view_->Selected() >= 0) view_->Show(session_->UnlockBox(view_->Selected(), UnixNow()));
}

void MergeGameScene::SpeedUp() {
    const int cell = view_->Selected();
    if (cell < 0) return;
    // A copy, because Unlock changes the cell, while the report and the sound need the item as it
    // was. The price is asked for beforehand for the same reason.
    const BoardItemState item = *GetItem(cell);
    const int price = session_->Moves().GetUnlockPrice(cell, UnixNow());
    const BoardEvents events = session_->Moves().Unlock(cell, UnixNow());
    // Nothing was unlocked, so nothing is reported or played.
    if (events.empty()) return;
    Analytics::Unlocked(item, price);
    if (item.InBubble()) PlaySound("unlock_bubble", 1);
    view_->Show(events);
}

// The bubble doesn't burst during the ad.
void MergeGameScene::OpenBubbleByAds() {
    const int cell = view_->Selected();
    if (cell < 0) return;
    session_->Moves().Pause(cell);
    // Keeps the cell by value: the selection may be another one when the ad ends.
    Container::Get<IAdManager>()->ShowRewardedVideo("ad_open_bubble", {*this, [this, cell](bool isEarned) {
        // Comes before the check of the reward, so the pause also ends if the player gave up on
        // the ad.
        session_->Moves().Pause(-1);
        const BoardEvents events = isEarned ? session_->Moves().OpenBubble(cell) : BoardEvents();
        if (!events.empty()) {
            hooks_.Bubbles().OpenBubbleByAds();
            PlaySound("unlock_bubble", 1);
        }
        view_->Show(events);
    }});
}

void MergeGameScene::Sell() {
    const int cell = view_->Selected();
    if (cell < 0 || (*session_->GetBoard())[cell].HasAnimation) return;
    // Must come before the sale, so the counters don't run ahead of the animation. If nothing was
    // sold, they are resumed at once.
    view_->SuspendCounters();
    const BoardEvents events = session_->Moves().Sell(cell);
    if (events.empty()) return view_->ResumeCounters();
    if (session_->Moves().CanUndoSale()) {  // unless the script has selected another item
        view_->HideSelection();
        view_->ShowUndo();
    }
    view_->Show(events);
}

void MergeGameScene::UndoSale() {
    const int cell = session_->Moves().SoldFrom();
    if (cell >= 0 && (*session_->GetBoard())[cell].HasAnimation) return;  // the sold item is still shrinking
    const BoardEvents events = session_->Moves().UndoSale();
    if (events.empty()) return view_->Unselect();
    // With NoMoney the coins, counters and selection stay as they are, and only the event is
    // shown. Otherwise what is left of the sale's animation is stopped first, and the returned
    // item is selected.
    if (events[0].what != BoardEvent::What::NoMoney) {
        view_->StopCoins();
        view_->ResumeCounters();
        view_->Select(events[0].cell);
    }
    view_->Show(events);
}

void MergeGameScene::TakeFromStack(const Object& stack) {
    if (view_->Held().IsHeld()) return;
    const BoardEvents events = session_->TakeFromStack();
    if (events.empty()) return;
    // Warns at the stack itself and skips the sound, the animation and the call of the script.
    if (events[0].what == BoardEvent::What::NoPlace) return view_->Popups().Warn(stack, "NO_PLACE_ON_BOARD");
    view_->PlaySpawnSound();
    view_->Show(events, stack.WorldPosition());
    hooks_.OnClickStack();
}

// --- Drags

bool MergeGameScene::MayDrag(int cell) {
    // After a failed OnInit `acceptsTouches_` is false, so this returns before the null session is
    // used.
    if (!acceptsTouches_ || view_->Held().IsHeld()) return false;
    const BoardCell& lifted = (*session_->GetBoard())[cell];
    return !lifted.HasAnimation && lifted.HasItem() && !lifted.Item.IsLocked() && !lifted.IsCovered;
}

void MergeGameScene::OnBeginDragCell(int cell, const PointerEvent& pointer) {
    // Any animation of the cell is settled before its item is lifted.
    view_->Animator().Settle(cell);
    view_->Lift(cell, pointer);
    hooks_.OnDragBegin(cell);
}

void MergeGameScene::OnEndDragCell(const PointerEvent& pointer) {
    // Ignores other pointers, such as a second finger, while an item is held.
    if (!view_->Held().IsHeldBy(pointer)) return;
    const int under = view_->CellUnder(pointer);
    const ItemOnCursor::Dropped dropped = view_->ReleaseItem();
    // Dropped outside the board, the item goes back: from cell 12 with nothing under the pointer
    // this is Drop(12, 12), and over cell 7 it is Drop(12, 7).
    const int from = dropped.cell, to = under < 0 ? from : under;
    // A cancelled drag never puts the item into the inventory, even if the pointer was over the
    // button.
    if (!pointer.wasCancelled && inventory_->GetButton().IsOver(pointer.over.Get()))
        return inventory_->Put(from, dropped);
    const BoardEvents events = session_->Drop(from, to);
    // The cell has been without its lifted item, so it is drawn again from the board's new state
    // before the events play.
    view_->Animator().Show(from);
    view_->Show(events);
}

// --- Rectangles

void MergeGameScene::OnClickBlocker(const UiRectBlocker& blocker) {
    view_->Popups().ShowLevelOf(blocker.Host(), blocker.Blocker().Level);
}

void MergeGameScene::OnClickUnlockBlocker(const UiRectBlocker& blocker) {
    const RectBlocker& opened = blocker.Blocker();  // the button is only shown from that level on
    // One blocked cell is enough to name the rectangle, so the first is used.
    view_->Show(session_->Moves().OpenRect(opened.BlockedCellIndexes.front(), opened.Level));
}

// --- Live events

void MergeGameScene::ClearTournamentMarks() {
    // The window closes first, so it doesn't go on showing items from before the reset. The
    // inventory is read again only after the reset, or it would keep the old state.
    inventory_->CloseWindow();
    view_->Show(session_->Moves().ResetTournamentRewards());
    session_->Resources().Inventory().ReadInventory();
}

}  // namespace Game::MergeGames
