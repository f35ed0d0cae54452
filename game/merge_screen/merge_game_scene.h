// The merge screen: turns pointer events on the board into moves, and passes the results to the view.
//
// A move is stored before any of it is shown. Animations still running when the player continues, or when the focus is
// lost, are ended immediately, so the player never waits for one.
//
// In the script merge_game/merge_game.lua, this object is called `this`. A new feature of the board gets a class of its
// own beside this one, which uses the session for moves and the view for display.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/scenes/location_scene.h"
#include "game/merge_board/view/script_board.h"
#include "game/merge_screen/back_to_main_screen_button.h"
#include "game/merge_screen/board_view.h"
#include "game/merge_screen/events_on_board.h"
#include "game/merge_screen/inventory_on_board.h"
#include "game/merge_screen/orders_on_board.h"

namespace Game::MergeGames {

class MergeGameScene final : public LocationScene, public ICellTouchHandler {
  public:
    bool MayDrag(int cell) override;
    void OnPressCell(int cell, bool isDown) override;
    void OnClickCell(int cell) override;
    void OnBeginDragCell(int cell, const PointerEvent& pointer) override;
    void OnDragCell(const PointerEvent& pointer) override { view_->Follow(pointer); }
    void OnEndDragCell(const PointerEvent& pointer) override;

    // While disabled, the board ignores the pointer, and a dragged item returns to its cell.
    bool ItemEventsEnabled() const { return acceptsTouches_; }
    void SetItemEventsEnabled(bool isEnabled);

    BoardSession& Session() const { return *session_; }
    BoardView& View() const { return *view_; }
    void OnClickBack();                       // the button itself switches the scene
    void TakeFromStack(const Object& stack);  // the top item flies from there to the board

    static void Describe();

  protected:
    std::string GetLuaScriptPath() const override { return "merge_game/merge_game.lua"; }
    void CallScriptHook(std::string_view function) override;
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void AfterFadeOut() override;
    void OnFocusLost() override;
    void OnFocus(bool focus) override;
    void OnPause(bool isPaused) override;
    void OnSceneUpdate() override;
    void OnDestroyed() override;

  private:
    void ShowBoard();
    void SaveScriptChanges();
    void OpenBlockers();  // those that the player's level allows
    void Activate(int cell);
    // Executes the action of an info bar button for the selected cell.
    void Do(BoardEvents (BoardMoves::*move)(int cell));
    void OpenChest() { Do(&BoardMoves::OpenChest); }
    void UnlockBox();
    void SpeedUp();
    void OpenBubbleByAds();
    void Sell();
    void UndoSale();

    void OnClickBlocker(const UiRectBlocker& blocker);
    void OnClickUnlockBlocker(const UiRectBlocker& blocker);

    void OnBoardEvent(const BoardEvent& event);
    void ClearTournamentMarks();

    // --- For the script
    std::shared_ptr<Board> GetBoard() const { return session_ ? session_->GetBoard() : nullptr; }
    std::shared_ptr<BoardItemState> GetItem(int cell) const;
    // Returns null for an index outside the board, such as -1, the result of a search that finds no cell.
    Ref<Cell> GetCell(int cell) const;
    void SelectCell(const Ref<Cell>& cell, std::optional<bool> frameOnly, std::optional<bool> forced);
    void RemoveItemOnCursor(bool returnOnBoard);
    void ShowItemInformation(const std::string& key) const;
    bool PostMergeTournamentScore(const BoardItemState& item);
    void SkipSelectedCell() {
        if (!view_->Info().OffersUndo()) view_->Unselect();
    }

    Ref<BoardView> view_;
    Ref<OrdersOnBoard> orders_;
    Ref<InventoryOnBoard> inventory_;
    Ref<BackToMainScreenButton> btnBack_;

    LuaApi hooks_;
    EventsOnBoard events_{hooks_};
    std::unique_ptr<BoardSession> session_;  // null if the board can't be read
    std::shared_ptr<ScriptBoard> scriptBoard_;
    bool acceptsTouches_ = true;
    bool isSeen_ = false;           // the scene's fade-in is over, and the player sees the board
    bool mayOpenBlockers_ = false;  // the player's level may allow some to be opened
    int64_t time_ = 0;              // up to which timers have advanced
};

}  // namespace Game::MergeGames
