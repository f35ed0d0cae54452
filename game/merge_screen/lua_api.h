// Calls the functions of the merge screen's script, merge_game/merge_game.lua.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scripting/script_hooks.h"
#include "game/events/game_events.h"
#include "game/merge_board/rules/moves.h"
#include "game/merge_board/view/cell.h"
#include "game/merge_screen/ads_bubble.h"
#include "game/orders/tasks.h"

namespace Game::MergeGames {

class LuaApi final : public IMovesCompanion, public ScriptHooks {
  public:
    // All arguments must outlive this object, except for the board, which is shared with scripts.
    void Setup(LuaScriptHelper& script, std::shared_ptr<Board> board, const std::vector<Ref<Cell>>& cells);

    AdsBubbleController& Bubbles() { return bubbles_; }

    // --- Decisions
    // Only the low 32 bits of the script's number count.
    int GetInventorySlotPrice(int capacity) {
        return static_cast<int>(GetResult<int64_t>("extern_GetInventorySlotPrice", capacity));
    }

    // --- Notifications. `item` is null if the panel shows none, and `cell` is -1 if it isn't that of a cell.
    void CheckTutorial() { Call("extern_CheckTutorial"); }
    void TryShowTutorial() { Call("extern_TryShowTutorial"); }
    void OnAnimationStarted() { Call("extern_OnAnimationStarted"); }
    void OnAnimationFinished() { Call("extern_OnAnimationFinished"); }
    void OnDragBegin(int cell) { Call("extern_OnDragBeginCell", (*cells_)[cell]); }
    void OnMergeAnimCompleted(int cell) { Call("extern_OnMergeAnimCompleted", (*cells_)[cell]); }
    void OnDropItemFromBox(int cell) { Call("extern_OnDropItemFromBox", Item(cell)); }
    void OnTaskCompleteByClick(const std::shared_ptr<BaseTask>& task) { Call("extern_OnTaskCompleteByClick", task); }
    void OnClickStack() { Call("extern_OnClickStack"); }
    void OnClickBack() { Call("extern_OnClickBack"); }
    void OnGameEventActivate(GameEvents::IGameEventInfo& event) { Call("extern_OnGameEventActivate", &event); }
    void OnGameEventFinished(GameEvents::IGameEventInfo& event) { Call("extern_OnGameEventFinished", &event); }
    void OnUpdateCellInfo(const BoardItemState* item, int cell);
    void OnFinishUpdateCellInfoAnimation(const BoardItemState* item, int cell, bool forced);
    // Passes on an event of the board, after it was stored.
    void OnBoardEvent(const BoardEvent& event);

    // --- IMovesCompanion
    void BeforeMerge(const BoardItemState& dragged, int cell) override;
    void AfterRise(int cell) override { Call("extern_HandleMergeItem", Item(cell)); }
    bool IsNeedShowBubbleOnMerge(const BoardItemState& item) override;
    int GetEmitterUnlockPrice(const EmitterSettings& settings, int remainingSeconds) override;
    std::optional<BoardItem> GetItemFromItemsBox(int boxLevel) override;
    int GetBoxUnlockPrice(const BoxSettings& settings, int remainingSeconds) override;
    bool IsEnergyBoosted() override;

  private:
    using SharedItem = std::shared_ptr<BoardItemState>;
    SharedItem Item(int cell) const { return {board_, &(*board_)[cell].Item}; }
    static SharedItem CopyOf(const BoardItemState* item) {
        return item ? std::make_shared<BoardItemState>(*item) : nullptr;
    }

    AdsBubbleController bubbles_;
    std::shared_ptr<Board> board_;
    const std::vector<Ref<Cell>>* cells_ = nullptr;
};

}  // namespace Game::MergeGames
