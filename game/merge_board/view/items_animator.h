// The movements that only the merge board has, beside those of all boards.
#pragma once
#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/cell.h"
#include "game/merge_board/view/cell_movements.h"

namespace Game::MergeGames {

extern template class CellMovements<Board, Cell>;

class ItemsAnimator final : public CellMovements<Board, Cell> {
  public:
    // All three outlive it.
    void Setup(Board& board, const std::vector<Cell*>& cells, const SkeletonAnimContainer& figures);

    // It waits on the board for so many seconds, rises towards the player, and takes the place of its picture.
    Task<> MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay);
    // A closed cell opens; `place` counts those that open one after the other. This and the next ones tell whether they
    // were cut short.
    Task<bool> RemoveBlocker(int cell, int place);
    Task<bool> OpenChest(int cell);
    Task<bool> BurstBubble(int cell);
    void BreakWeb(int cell);
    static void Describe();

  private:
    void SetupCopy(UiBoardItem& copy) override;
    std::string PictureOf(int cell) const;
    Task<bool> PlayFigure(std::string name, int cell, float seconds);
    void Give(Ref<Object> picture);

    const SkeletonAnimContainer* figures_ = nullptr;
};

}  // namespace Game::MergeGames
