// The animations that only the mine has, in addition to those of all boards.
#pragma once
#include <string>
#include <vector>

#include "game/merge_board/view/cell_movements.h"
#include "game/mining/view/ui_board_cell.h"

extern template class Game::MergeGames::CellMovements<Game::MergeMiner::Board, Game::MergeMiner::UiBoardCell>;

namespace Game::MergeMiner {

class MineAnimator final : public MergeGames::CellMovements<Board, UiBoardCell> {
  public:
    // All arguments must outlive this object.
    void Setup(Board& board, const std::vector<Ref<UiBoardCell>>& cells, const ResourceManager& resources,
               const SkeletonAnimContainer& figures);

    // Plays the animation of an item that gives something after `delay` seconds. The cell can't be used until that has
    // landed. Returns whether it was cut short.
    Task<bool> Open(int cell, float delay);

    Vector2 PositionOf(int cell) const { return effects_->Host().ToLocal(cells_[cell]->Center()); }
    Vector2 ToScreen(Vector2 position) const { return effects_->Host().ToWorld(position); }
    // Plays a figure of an item that was removed from the board: the one with this suffix, such as "_open". Stops after
    // `seconds`, or at its end if that is 0. Returns whether it was cut short.
    Task<bool> PlayRemoved(BoardItemModel item, std::string suffix, Vector2 position, float seconds = 0);

    // Leaves the cell as it looks for `seconds`, in which it can't be used. Returns whether that was cut short.
    Task<bool> Wait(int cell, float seconds);
    // Fades an unlocked item in to its full colours.
    void Free(int cell);
    void Sparkle(int cell) { PlayEffect(cells_[cell]->MergeItemAnim(), cell); }
    static void Describe();

  private:
    void SetupCopy(UiBoardItem& copy) override;
    Task<bool> PlayFigure(int cell, std::string name, Vector2 position, float seconds);

    const ResourceManager* resources_ = nullptr;
    const SkeletonAnimContainer* figures_ = nullptr;
};

}  // namespace Game::MergeMiner
