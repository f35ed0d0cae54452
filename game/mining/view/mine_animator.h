// The movements that only the mine has, beside those of all boards.
#pragma once
#include "game/merge_board/view/cell_movements.h"
#include "game/mining/view/ui_board_cell.h"

namespace Game::MergeGames {

extern template class CellMovements<MergeMiner::Board, MergeMiner::UiBoardCell>;

namespace MergeMiner {

class MineAnimator final : public CellMovements<Board, UiBoardCell> {
  public:
    // All outlive it.
    void Setup(Board& board, const std::vector<UiBoardCell*>& cells, const ResourceManager& resources,
               const SkeletonAnimContainer& figures);

    // What lies in the cell lets something out. It can be tapped again meanwhile. Told whether it was cut short.
    Task<bool> Open(int cell);

    Vector2 PlaceOf(int cell) const { return effects_->Host().ToLocal(cells_[cell]->Center()); }
    Vector2 ToScreen(Vector2 place) const { return effects_->Host().ToWorld(place); }
    // Shows what isn't on the board any more, for so many seconds; 0: to its figure's end.
    Task<> PlayGone(BoardItemModel thing, std::string how, Vector2 place, float seconds = 0);

    // Fog has gone from over the cell; what lies there jumps after so many seconds, and can be used from then on.
    Task<> Reveal(int cell, float delay);
    // It has come free: it gets its full colours.
    void Free(int cell);
    void Sparkle(int cell) { PlayEffect(cells_[cell]->MergeItemAnim(), cell); }
    static void Describe();

  private:
    void SetupCopy(UiBoardItem& copy) override;
    Task<bool> PlayFigure(int cell, std::string name, Vector2 place, float seconds);

    const ResourceManager* resources_ = nullptr;
    const SkeletonAnimContainer* figures_ = nullptr;
};

}  // namespace MergeMiner
}  // namespace Game::MergeGames
