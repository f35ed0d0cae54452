// The board: cells in a rectangle, and the searches that every move needs. Cells are counted row by row from the top
// left corner. Lists of cells hold their indexes.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/rules/cell_grid.h"

namespace Game::MergeGames {

struct BoardCell {
    int Index = 0;
    int DatabaseId = 0;         // of the row that keeps it; 0: none yet
    bool HasAnimation = false;  // something moves to it: it is neither free nor open to moves. The view says so
    BoardItemState Item;

    bool IsCovered = false;  // by a rectangle that the player hasn't opened: no move reaches it
    bool HasItem() const { return Item.IsActive(); }
    bool IsFree() const { return !HasItem() && !HasAnimation && !IsCovered && !Item.Blocker; }
};

class Board : public CellGrid {
  public:
    Board(std::shared_ptr<const MergeGameSettings> settings);

    const MergeGameSettings& Settings() const { return *settings_; }
    // Throws std::out_of_range for an index that the board doesn't have.
    BoardCell& operator[](int index) { return cells_.at(index); }
    const BoardCell& operator[](int index) const { return cells_.at(index); }
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }

    // --- Free cells. -1 where there is none.

    int GetFreeCellsCount() const;
    bool HasFreeCells(int count) const;  // at least so many; false for 0
    // The nearest: around the cell in growing squares, each one clockwise from the cell straight above.
    int GetFreeCellAround(int cell) const;
    // Fewer than asked for when there aren't enough, which is an error line unless there is none at all.
    std::vector<int> GetFreeRandomCells(int count) const;

    // --- Neighbours

    std::vector<int> GetCellsInRadius(Point centre, int radius) const;  // exactly so far away, in the order above
    std::vector<int> GetCellsAround(int cell, int radius) const;        // up to so far away; 0: the whole board
    std::vector<int> GetFreeCellsAround(int cell, int radius) const;
    std::vector<int> GetCellsInCross(int cell) const { return CellsBeside(IndexToPosition(cell), {1, 1}); }

    // --- Items

    int GetItemsCount(std::string_view key) const;
    // The first `quantity` cells with the item, webbed or not; none when there are fewer.
    std::vector<int> FindItems(std::string_view key, bool locked, int quantity, bool ignoreAnimation = false) const;
    // A free item and a webbed one; none when either is missing.
    std::vector<int> FindUnLockedAndLockedItems(std::string_view key) const;
    int FindMarkedItem(std::string_view key) const;  // the first that an order needs
    int FindLockedBox() const;                       // the first whose timer wasn't started

    // --- Rectangles of cells that the player hasn't opened yet

    const std::vector<std::shared_ptr<RectBlocker>>& RectBlockers() const { return rectBlockers_; }
    void Cover(const std::shared_ptr<RectBlocker>& blocker);
    void Uncover(const std::shared_ptr<RectBlocker>& blocker);
    bool IsCellRectBlocked(int cell) const { return cells_.at(cell).IsCovered; }

    // --- Filling a fresh board

    // The start layout: the map, then the start items on random free cells. False: the map has a wrong size.
    bool FillFromConfig();
    // Puts a stored item into its cell. False: the content doesn't know the item any more; the cell stays empty.
    bool FillCell(int cell, const std::string& key, std::string_view data);

    static void Describe();

  private:
    bool CloseCell(int cell);
    void UpdateCovered();

    std::shared_ptr<const MergeGameSettings> settings_;
    std::vector<BoardCell> cells_;
    std::vector<std::shared_ptr<RectBlocker>> rectBlockers_;
};

}  // namespace Game::MergeGames
