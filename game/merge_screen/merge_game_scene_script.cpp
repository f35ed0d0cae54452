// What the board's script, merge_game/merge_game.lua, can do with the screen; there it is called `this`.
#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/merge_screen/win_item_information.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {

// The returned pointer shares ownership of the whole board, so a script that keeps an item also
// keeps the board alive. It points at the place inside the cell, so after a move it shows whatever
// that cell holds then. The index isn't checked here: callers must pass one that lies on the
// board.
std::shared_ptr<BoardItemState> MergeGameScene::GetItem(int cell) const {
    const std::shared_ptr<Board> board = GetBoard();
    return board ? std::shared_ptr<BoardItemState>(board, &(*board)[cell].Item) : nullptr;
}

// The cells come from the view, so this works even if there is no session.
Ref<Cell> MergeGameScene::GetCell(int cell) const {
    const auto& cells = view_->Cells();
    return cell >= 0 && cell < std::ssize(cells) ? cells[cell] : nullptr;
}

// `forced` skips the animation of the item, like `frameOnly`. Without a cell, clears the selection.
void MergeGameScene::SelectCell(const Ref<Cell>& cell, std::optional<bool> frameOnly, std::optional<bool> forced) {
    // SkipSelectedCell() keeps the selection while the info bar offers to undo a sale.
    if (!cell) return SkipSelectedCell();
    // A cell whose item isn't active leaves the current selection as it is.
    const auto item = GetItem(cell->Index());
    if (!item || !item->IsActive()) return;
    view_->Select(cell->Index());
    // An argument that the script leaves out counts as false, so SelectCell(cell) alone makes the
    // item wobble.
    if (!frameOnly.value_or(false) && !forced.value_or(false)) view_->Animator().Wobble(cell->Index());
}

// The dragged item returns to its cell in any case. `returnOnBoard` also selects it.
void MergeGameScene::RemoveItemOnCursor(bool returnOnBoard) {
    if (returnOnBoard) return view_->CancelDrag();
    // ReleaseItem() is called only while an item is held. The cell it returns tells the animator
    // which item to show again.
    if (view_->Held().IsHeld()) view_->Animator().Show(view_->ReleaseItem().cell);
}

void MergeGameScene::ShowItemInformation(const std::string& key) const {
    // A key from which no item can be created opens no window.
    if (const auto item = BoardItem::TryCreate(key, *Container::Get<IMergeGameResourceManager>()))
        Open<WinItemInformation>(*item);
}

// The points fly from the item's cell, or from the middle of the board if the item has left it. Returns false if no
// merge tournament is active or the item doesn't carry any points.
bool MergeGameScene::PostMergeTournamentScore(const BoardItemState& item) {
    // The session is checked before the board is read below, and the tournament hears of the
    // points before they are shown.
    const auto tournament = Container::Get<GameEvents::IGameEventsManager>()->GetActiveEvent("event_merge_tournament");
    if (!tournament || !session_ || item.MergeTournamentReward() < 1) return false;
    const Board& board = *session_->GetBoard();
    // Compares addresses, not contents, so that equal items in different cells aren't confused. A
    // copy of an item is therefore never found and counts as one that has left the board: with 63
    // cells, its points start from cell 63 / 2 = 31.
    const auto cell = std::ranges::find(board, &item, [](const BoardCell& each) { return &each.Item; });
    const int from = cell == board.end() ? board.CellsCount() / 2 : cell->Index;
    tournament->OnBoardEvent({.what = BoardEvent::What::Cut, .cell = from, .cutReward = item.MergeTournamentReward()});
    // The flight waits until the move is stored. Only the index is captured, because the item may
    // have changed by then.
    AfterCommit([this, from] { events_.OnPointsCut(view_->Cells()[from]->Center()); });
    return true;
}

// Getters and methods that need the session or the script's board check for null themselves, since
// the script can call them even if the board couldn't be read.
void MergeGameScene::Describe() {
    using Scene = MergeGameScene;
    Class<Scene> c("Game.MergeGames.MergeGame.MergeGameScene");
    c.bases<LocationScene>();
    c.parts<&Scene::view_, &Scene::orders_, &Scene::inventory_, &Scene::btnBack_>();

    c.property("Board", +[](Scene& s) { return s.scriptBoard_; });
    // One getter serves both spellings of the name, so they can't return different objects. The
    // same holds for the root canvas below.
    const auto taskBoard = +[](Scene& s) { return Ref<TaskBoard>(&s.orders_->Ribbon()); };
    c.property("TaskBoard", taskBoard);
    c.property("taskBoard", taskBoard).onlyThis();
    c.property("WindowsManager", +[](Scene&) { return Container::Get<IWindowsManager>(); });
    const auto rootCanvas = +[](Scene& s) { return Ref<Canvas>(s.view_->Host().GetInParents<Canvas>()); };
    c.property("RootCanvas", rootCanvas);
    c.property("rootCanvas", rootCanvas).onlyThis();
    c.property("settings", +[](Scene&) {
        return ForScripts(Container::Get<IMergeGameResourceManager>()->Settings());
    }).onlyThis();
    // A dragged item takes precedence over the selected one. A negative index means that there is
    // neither, and the script gets null.
    c.property("infoItem", +[](Scene& s) {
        const int cell = s.view_->Held().IsHeld() ? s.view_->Held().Cell() : s.view_->Selected();
        return cell < 0 ? nullptr : s.GetItem(cell);
    }).onlyThis();
    c.property("ItemEventsEnabled", &Scene::ItemEventsEnabled, &Scene::SetItemEventsEnabled);
    c.property("HasItemOnCursor", +[](Scene& s) { return s.view_->Held().IsHeld(); });
    c.method("HasUndoData", +[](Scene& s) { return s.session_ && s.session_->Moves().CanUndoSale(); });
    // GetCell() serves as the range check that GetItem() lacks: an index such as -1 gives null
    // instead of reading outside the board.
    c.method("GetItem", +[](Scene& s, int cell) { return s.GetCell(cell) ? s.GetItem(cell) : nullptr; });
    c.method("GetCell", &Scene::GetCell);
    c.method("SelectCell", &Scene::SelectCell);
    c.method("SkipSelectedCell", &Scene::SkipSelectedCell);
    c.method("RemoveItemOnCursor", &Scene::RemoveItemOnCursor);
    // If the script is called while a move is being stored, these taps follow it.
    c.method("OnClickItem", +[](Scene& s, const Cell& cell) {
        // The scene may be gone when this runs, hence the Ref and its check. The index is copied,
        // so the cell needn't outlive the call.
        AfterCommit([scene = Ref<Scene>(&s), index = cell.Index()] {
            if (scene) scene->OnClickCell(index);
        });
    });
    c.method("OnClickTaskItem", +[](Scene&, TaskCell& taskCell) {
        // The card can disappear before the tap is carried out, for example with its order, so it
        // is checked again.
        AfterCommit([card = Ref<TaskCell>(&taskCell)] {
            if (card) card->Press();
        });
    });
    c.method("GetCellCenterScreenPos", +[](Scene&, const Cell& cell) { return TheScreen().ToPixels(cell.Center()); });
    // Returns false for a missing object, without asking the popups.
    c.method("TryShowTextPopup", +[](Scene& s, const Ref<Object>& object, const std::string& id) {
        return object && s.view_->Popups().TryShow(*object, id);
    });
    c.method("ShowItemInformationWindow", &Scene::ShowItemInformation);
    c.method("PlaySound", +[](Scene&, const std::string& name, float volume) { MergeGames::PlaySound(name, volume); });
    c.method("PlaySpawnSound", +[](Scene& s) { s.view_->PlaySpawnSound(); });
    c.method("ExecuteCloudSync", +[](Scene&) { OrdersOnBoard::ExecuteCloudSync(); });
    c.method("PostMergeTournamentScore", &Scene::PostMergeTournamentScore).onlyThis();
    c.method("TryStartHintController", +[](Scene& s) { s.view_->Hints().TryStart(); });
    c.property("hintController", +[](Scene& s) { return Ref<PairHintController>(&s.view_->Hints()); }).onlyThis();
    // Without a script board, the answer is false and `pairs` stays untouched.
    c.method("TryFindPairForHint",
             +[](Scene& s, Value& pairs) { return s.scriptBoard_ && s.scriptBoard_->TryFindPairForHint(pairs); });
}

}  // namespace Game::MergeGames
