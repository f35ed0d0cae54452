// Animations that only the merge board has, in addition to those of all boards.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "game/merge_board/rules/board.h"
#include "game/merge_board/view/cell.h"
#include "game/merge_board/view/cell_movements.h"

namespace Game::MergeGames {

extern template class CellMovements<Board, Cell>;

class ItemsAnimator final : public CellMovements<Board, Cell> {
  public:
    // All arguments must outlive this object.
    void Setup(Board& board, const std::vector<Ref<Cell>>& cells, const SkeletonAnimContainer& figures);

    // Moves an item to an order: it stays on the board for `delay` seconds, rises towards the player, and lands on
    // `picture`.
    Task<> MoveItemToTask(Ref<Object> picture, BoardItemState item, Vector2 from, float delay);
    // Opens a closed cell. If several open, they do so one after the other, in this `order`. This and the next functions
    // return whether the animation was cut short.
    Task<bool> RemoveBlocker(int cell, int order);
    Task<bool> OpenChest(int cell);
    bool IsOpening(int cell) const { return opening_.contains(cell); }  // whether OpenChest() is running there
    Task<bool> BurstBubble(int cell);
    void FadeIn(int cell);  // the item that a closed rectangle covered, while the cover opens
    void BreakWeb(int cell);
    void BurstRect(int level, Vector2 at);  // the effect of a closed rectangle that opens, if its level has one
    static void Describe();

  private:
    void SetupCopy(UiBoardItem& copy) override;
    std::string OpeningOf(int cell) const;
    void ShrinkBriefly(Ref<Object> picture);

    const SkeletonAnimContainer* figures_ = nullptr;
    std::set<int> opening_;
};

}  // namespace Game::MergeGames
