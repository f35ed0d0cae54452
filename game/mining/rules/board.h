// The mine's board: its cells, the blockers (fog) over them, and the searches that moves, hints and tutorial steps
// need. Lists of cells hold cell indexes. A large item belongs to its upper left cell and covers the others.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/merge_board/rules/cell_grid.h"
#include "game/mining/rules/board_item.h"

namespace Game::MergeMiner {

using MergeGames::CellGrid;

struct Cell {
    int Index = 0;
    int DatabaseId = 0;         // row ID in the database; 0 if not stored yet
    bool HasAnimation = false;  // an item is moving here: neither free nor open to moves; set by the view
    BoardItemModel Item;

    int Owner = -1;          // the cell whose large item covers this one, or -1
    bool IsBlocked = false;  // under fog, out of reach of all moves
    bool HasItem() const { return Item.IsActive(); }
    bool IsFree() const { return !HasItem() && !HasAnimation && !IsBlocked && Owner < 0; }
    bool IsInPlay() const { return HasItem() && !IsBlocked && !Item.Locked; }
};

// A blocker that hasn't been removed yet.
struct Blocker {
    std::shared_ptr<const LocationBlocker> Info;
    bool IsActive = false;       // the player can reach it, and sees what it requires
    bool CanBeRemoved = false;   // all required items are on the board
    std::vector<int> ItemCells;  // cells of the items that are reserved for it
    std::vector<int> Found;      // number of items found for each entry of Info->UnlockItems
    int Turn = 0;                // blockers that were reached first are served first
};

class Board : public CellGrid {
  public:
    explicit Board(std::shared_ptr<const LocationInfo> location);

    const LocationInfo& Location() const { return *location_; }
    // Throws std::out_of_range for an invalid index.
    Cell& operator[](int index) { return cells_.at(index); }
    const Cell& operator[](int index) const { return cells_.at(index); }
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }
    int OwnerOf(int cell) const { return cells_.at(cell).Owner < 0 ? cell : cells_[cell].Owner; }

    // --- Opening a location

    // Puts all items where the location's map has them, without fog.
    void FillFromMap(const ResourceManager& resources);
    // Adds all blockers except the removed ones. Leaves out blockers that cover an unlocked item, and returns their
    // keys.
    std::vector<std::string> CoverAll(const std::vector<std::string>& removed);

    // --- Items

    // Returns false and logs an error if the item's cells aren't all free.
    bool Put(int cell, BoardItemModel item);
    BoardItemModel Take(int cell);

    // --- Free cells, nearest first

    int GetFreeCellAround(int cell) const;  // -1 if there is none
    // Searches around the whole item in `cell`, up to `radius` cells away; 0 searches the whole board.
    std::vector<int> GetFreeCellsAround(int cell, int radius) const;

    // --- Fog

    const std::vector<Blocker>& Blockers() const { return blockers_; }  // the remaining ones, in the location's order
    int FindBlocker(const std::string& key) const;                      // -1 if it has been removed
    int FindBlockerById(int id) const;                                  // the first one; -1 if none is left
    void Uncover(int blocker);

    // --- Derived state

    // Returns the locked items that can be unlocked now, including those that become unlockable by one another.
    std::vector<int> FindUnlockedCells() const;
    bool CanUnlockCell(int cell, const std::set<int>& freed = {}) const;
    // Recomputes which blockers are in reach and which items are reserved for them. Returns the cells whose mark
    // changed.
    std::vector<int> UpdateBlockers();

    // --- For hints and tutorial steps. Functions with a `count` return exactly that many cells, or none.

    std::vector<int> FindItems(const std::string& key, int count, bool ignoreAnimation = false) const;  // unlocked ones
    // `skip`: number of matching emitters to skip.
    std::vector<int> FindEmitters(bool endless, int count, const std::string& key = {}, int skip = 0) const;
    std::vector<int> FindBarrierItems(int count) const;
    std::vector<int> FindBuildingItems(int count) const;
    std::vector<int> FindEmptyCells(int count, bool ignoreAnimation = false) const;  // including those under fog
    std::vector<int> FindUnlockItemWithBarrier() const;  // the item that opens the first barrier, then the barrier
    std::vector<int> FindUnblockedCellsWithItems() const;
    int GetLastNotEmptyCell() const;  // ignores walls; -1 if there is none

  private:
    template <class Fits>
    std::vector<int> Find(int count, Fits fits, bool ignoreAnimation = false) const;
    std::vector<int> CellsBeside(int cell) const;
    void SetBlocked(const LocationBlocker& fog, bool isBlocked);
    bool IsReached(const LocationBlocker& fog) const;

    std::shared_ptr<const LocationInfo> location_;
    std::vector<Cell> cells_;
    std::vector<Blocker> blockers_;
    int turns_ = 0;
};

}  // namespace Game::MergeMiner
