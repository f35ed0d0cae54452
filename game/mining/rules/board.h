// The mine's board: its cells, the fog over them, and the searches that moves, hints and first steps need. Lists of cells
// hold their indexes. A large thing lies in its upper left cell and covers the others.
#pragma once
#include "game/merge_board/rules/cell_grid.h"
#include "game/mining/rules/board_item.h"

namespace Game::MergeGames::MergeMiner {

struct Cell {
    int Index = 0;
    int DatabaseId = 0;         // of the row that keeps it; 0: none yet
    bool HasAnimation = false;  // something moves to it: it is neither free nor open to moves. The view says so
    BoardItemModel Item;

    int Owner = -1;          // the cell of the large thing that covers this one; -1: none does
    bool IsBlocked = false;  // by fog: no move reaches it
    bool HasItem() const { return Item.IsActive(); }
    bool IsFree() const { return !HasItem() && !HasAnimation && !IsBlocked && Owner < 0; }
    bool IsInPlay() const { return HasItem() && !IsBlocked && !Item.Locked; }
};

// Fog that still lies there.
struct Blocker {
    std::shared_ptr<const LocationBlocker> Info;
    bool IsActive = false;       // the player can reach it, and sees what it asks for
    bool CanBeRemoved = false;   // all of that lies on the board
    std::vector<int> ItemCells;  // what is set aside for it
    std::vector<int> Found;      // how many of each thing that it asks for
    int Turn = 0;                // who came into reach first is served first
};

class Board : public CellGrid {
  public:
    explicit Board(std::shared_ptr<const LocationInfo> location);

    const LocationInfo& Location() const { return *location_; }
    // Throws std::out_of_range for an index that the board doesn't have.
    Cell& operator[](int index) { return cells_.at(index); }
    const Cell& operator[](int index) const { return cells_.at(index); }
    auto begin() { return cells_.begin(); }
    auto end() { return cells_.end(); }
    auto begin() const { return cells_.begin(); }
    auto end() const { return cells_.end(); }
    int OwnerOf(int cell) const { return cells_.at(cell).Owner < 0 ? cell : cells_[cell].Owner; }

    // --- Opening a place

    // As it is in the beginning, without fog.
    void FillFromMap(const ResourceManager& resources);
    // All fog but what is gone. Fog over something that isn't held by anything goes, too; answers which.
    std::vector<std::string> CoverAll(const std::vector<std::string>& removed);

    // --- Items

    // Where nothing lies. False, with an error line, for a large thing that has no room there.
    bool Put(int cell, BoardItemModel item);
    BoardItemModel Take(int cell);

    // --- Free cells, the nearest first

    int GetFreeCellAround(int cell) const;  // -1: there is none
    // Around the whole thing that lies there; up to so far away, 0: on the whole board.
    std::vector<int> GetFreeCellsAround(int cell, int radius) const;

    // --- Fog

    const std::vector<Blocker>& Blockers() const { return blockers_; }  // that is still there, in the place's order
    int FindBlockerById(int id) const;                                  // -1: it is gone
    void Uncover(int blocker);
    bool HideTasks = false;  // first steps may keep all fog out of reach

    // --- What follows from where things lie

    // Locked things that can go free now, one freeing the next.
    std::vector<int> FindUnlockedCells() const;
    bool CanUnlockCell(int cell, const std::set<int>& freed = {}) const;
    // Which fog can be reached, and which finds are set aside for it. Gives the cells whose mark has changed.
    std::vector<int> UpdateBlockers();

    // --- For hints and first steps. Each gives exactly `count` cells, or none.

    std::vector<int> FindItems(const std::string& key, bool locked, int count, bool ignoreAnimation = false) const;
    // `skip`: how many of them don't count.
    std::vector<int> FindEmitters(bool endless, int count, const std::string& key = {}, int skip = 0) const;
    std::vector<int> FindBarrierItems(int count) const;
    std::vector<int> FindBuildingItems(int count) const;
    std::vector<int> FindEmptyCells(int count, bool ignoreAnimation = false) const;  // also under fog
    std::vector<int> FindUnlockItemWithBarrier() const;  // what opens the first door, and the door
    std::vector<int> FindUnblockedCellsWithItems() const;
    int GetLastNotEmptyCell() const;  // walls don't count; -1: there is none

  private:
    template <class Fits>
    std::vector<int> Find(int count, Fits fits) const;
    std::vector<int> CellsBeside(int cell) const;
    void SetBlocked(const LocationBlocker& fog, bool isBlocked);
    bool IsReached(const LocationBlocker& fog) const;

    std::shared_ptr<const LocationInfo> location_;
    std::vector<Cell> cells_;
    std::vector<Blocker> blockers_;
    int turns_ = 0;
};

}  // namespace Game::MergeGames::MergeMiner
