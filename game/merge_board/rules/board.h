// The board: a grid of cells, and the searches that moves need. Cells are indexed row by row from the top left corner.
// Lists of cells hold their indexes.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/rules/cell_grid.h"

namespace Game::MergeGames {

struct BoardCell {
    int Index = 0;
    int DatabaseId = 0;         // id of its row; 0: none yet
    bool HasAnimation = false;  // set by the view while an item moves here; blocks the cell for other items
    BoardItemState Item;

    bool IsCovered = false;  // by a rectangle that the player hasn't opened; no move reaches the cell
    bool HasItem() const { return Item.IsActive(); }
    bool IsFree() const { return !HasItem() && !HasAnimation && !IsCovered && !Item.Blocker; }
};

enum class ItemState { Free, InWeb };

class Board : public CellGrid {
  public:
    Board(std::shared_ptr<const MergeGameSettings> settings);

    const MergeGameSettings& Settings() const { return *settings_; }
    // Throws std::out_of_range for an invalid index.
    BoardCell& operator[](int index) { return cells_.at(index); }
    const BoardCell& operator[](int index) const { return cells_.at(index); }
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }

    // --- Free cells (-1 if there is none)

    int GetFreeCellsCount() const;
    bool HasFreeCells(int count) const;  // at least `count`; false for 0
    // Returns the nearest free cell, in the order of FindAround().
    int GetFreeCellAround(int cell) const;
    // Returns fewer cells if there aren't enough, and logs an error unless there is none at all.
    std::vector<int> GetFreeRandomCells(int count) const;

    // --- Neighbours

    std::vector<int> GetCellsInRadius(Point centre, int radius) const;  // exactly `radius` away, as by WalkRing()
    std::vector<int> GetCellsAround(int cell, int radius) const;        // up to `radius` away; 0: the whole board
    std::vector<int> GetFreeCellsAround(int cell, int radius) const;
    std::vector<int> GetCellsInCross(int cell) const { return CellsBeside(IndexToPosition(cell), {1, 1}); }

    // --- Items

    int GetItemsCount(std::string_view key) const;
    // Returns the first `quantity` cells with this item in that state; none if there are fewer.
    std::vector<int> FindItems(std::string_view key, ItemState state, int quantity, bool ignoreAnimation = false) const;
    // Returns one cell with the free item and one with the webbed item; none if either is missing.
    std::vector<int> FindUnLockedAndLockedItems(std::string_view key) const;
    int FindMarkedItem(std::string_view key) const;  // first item with this key that an order needs; -1: none
    int FindLockedBox() const;                       // first box whose timer hasn't been started; -1: none

    // --- Closed rectangles of cells

    const std::vector<std::shared_ptr<RectBlocker>>& RectBlockers() const { return rectBlockers_; }
    void Cover(const std::shared_ptr<RectBlocker>& blocker);
    void Uncover(const std::shared_ptr<RectBlocker>& blocker);
    bool IsCellRectBlocked(int cell) const { return cells_.at(cell).IsCovered; }

    // --- Filling

    // Sets up the start layout: the map, then the start items on random free cells. Returns false if the map's size is
    // wrong.
    bool FillFromConfig();
    // Restores a stored item. Returns false and leaves the cell empty if the content no longer has the item.
    bool FillCell(int cell, const std::string& key, std::string_view data);

  private:
    bool CloseCell(int cell);
    void UpdateCovered();

    std::shared_ptr<const MergeGameSettings> settings_;
    std::vector<BoardCell> cells_;
    std::vector<std::shared_ptr<RectBlocker>> rectBlockers_;
};

}  // namespace Game::MergeGames
