/*
 * Keeps the mine's grid of cells and works out from it which items can be unlocked, which fog is
 * in reach and which items it claims. Items have to be in place before CoverAll() runs, because it
 * looks at them to decide which fog to leave out. Put() and Take() keep Item and Owner in step, so
 * that OwnerOf() leads from a covered cell to its item. Nothing derived refreshes itself: after
 * items or fog change, FindUnlockedCells() and UpdateBlockers() have to be called again.
 */
#include "game/mining/rules/board.h"

#include "engine/logging/logger.h"

namespace Game::MergeMiner {
namespace {

const VortaLog log = LogManager::GetLogger("MergeMinerBoard");

using CellsByItem = std::map<std::string, std::vector<int>>;  // by the item's key

// Takes the items that the blocker requires from those on offer, as far as there are any.
void Reserve(Blocker& blocker, CellsByItem& offered) {
    // Cells taken here are erased from `offered`, so a later requirement or blocker can't count
    // them again. If 3 are required and cells 4 and 9 are on offer, Found is 2, both cells are
    // reserved and CanBeRemoved is false.
    const auto& required = blocker.Info->UnlockItems;
    blocker.ItemCells.clear();
    for (size_t i = 0; i < required.size(); i++) {
        std::vector<int>& cells = offered[required[i].Key];
        blocker.Found[i] = std::min(required[i].Count, static_cast<int>(cells.size()));
        const auto end = cells.begin() + blocker.Found[i];
        blocker.ItemCells.insert(blocker.ItemCells.end(), cells.begin(), end);
        cells.erase(cells.begin(), end);
    }
    // IsActive has to be checked too: a blocker that requires nothing would match even while it is
    // out of reach.
    blocker.CanBeRemoved =
        blocker.IsActive && std::ranges::equal(blocker.Found, required, {}, {}, &BoardItemCount::Count);
}

}  // namespace

// The base class is initialized before location_, so location->Size is read before the pointer is
// moved away.
Board::Board(std::shared_ptr<const LocationInfo> location) : CellGrid(location->Size), location_(std::move(location)) {
    cells_.resize(CellsCount());
    for (int i = 0; i < CellsCount(); i++) cells_[i].Index = i;
}

// --- Opening a location

// Unlocks items in a single pass in index order: an unlocked item can unlock later cells, but not earlier ones.
void Board::FillFromMap(const ResourceManager& resources) {
    // All items have to be in place before the second loop, since a cell that is yet to be filled
    // would count as an empty neighbour and unlock too much.
    for (const Cell& cell : cells_) {
        BoardItemModel item = BoardItemModel::FromMap(resources, *location_, cell.Index);
        if (item.IsActive()) Put(cell.Index, std::move(item));
    }
    for (Cell& cell : cells_) {
        if (CanUnlockCell(cell.Index)) cell.Item.Locked = false;
    }
}

std::vector<std::string> Board::CoverAll(const std::vector<std::string>& removed) {
    std::vector<std::string> uncovered;
    for (const auto& fog : location_->Blockers) {
        if (std::ranges::find(removed, fog->Key) != removed.end()) continue;
        // OwnerOf() is needed because a large item may reach under the fog with a cell that holds
        // no item itself.
        const bool isOverFreeThings = std::ranges::any_of(CellsIn(fog->Corner, fog->Size), [&](int at) {
            const BoardItemModel& item = cells_[OwnerOf(at)].Item;
            return item.IsActive() && !item.Locked && !item.IsWall();
        });
        if (isOverFreeThings) {
            uncovered.push_back(fog->Key);
            continue;
        }
        blockers_.push_back({.Info = fog, .Found = std::vector<int>(fog->UnlockItems.size())});
        SetBlocked(*fog, true);
    }
    return uncovered;
}

// --- Items

bool Board::Put(int cell, BoardItemModel item) {
    const Point size = item.SizeInCells();
    const std::vector<int> under = CellsIn(IndexToPosition(cell), size);
    // A list shorter than width times height means that part of the item would lie outside the
    // board: a 2 by 2 item needs 4 cells. Fog and animations don't matter here, unlike in
    // IsFree().
    const bool hasRoom =
        std::ssize(under) == static_cast<ptrdiff_t>(size.x) * size.y &&
        std::ranges::none_of(under, [&](int at) { return cells_[at].HasItem() || cells_[at].Owner >= 0; });
    if (!hasRoom) {
        log.Error("{} doesn't fit into cell {}", item.Key, cell);
        return false;
    }
    for (const int at : under) cells_[at].Owner = at == cell ? -1 : cell;
    cells_[cell].Item = std::move(item);
    return true;
}

BoardItemModel Board::Take(int cell) {
    if (!cells_.at(cell).HasItem()) return {};  // it may be covered by a large item
    BoardItemModel taken = std::exchange(cells_[cell].Item, {});
    for (const int at : CellsIn(IndexToPosition(cell), taken.SizeInCells())) cells_[at].Owner = -1;
    return taken;
}

// --- Free cells

int Board::GetFreeCellAround(int cell) const {
    return FindAround(cell, [this](int at) { return cells_[at].IsFree(); });
}

std::vector<int> Board::GetFreeCellsAround(int cell, int radius) const {
    std::vector<int> free;
    // The longer side of the board is far enough to reach all cells, even from a corner. Rings are
    // added from the inside out, which gives the nearest-first order.
    const int last = radius < 1 ? std::max(Size().x, Size().y) : radius;
    for (int distance = 1; distance <= last; distance++) {
        for (const int at : CellsAround(IndexToPosition(cell), cells_.at(cell).Item.SizeInCells(), distance)) {
            if (cells_[at].IsFree()) free.push_back(at);
        }
    }
    return free;
}

std::vector<int> Board::CellsBeside(int cell) const {
    std::vector<int> cells = CellGrid::CellsBeside(IndexToPosition(cell), cells_[cell].Item.SizeInCells());
    // A covered neighbour would look empty, so it is replaced by the cell that holds its item. A
    // large item can therefore appear several times.
    for (int& beside : cells) beside = OwnerOf(beside);
    return cells;
}

// --- Fog

int Board::FindBlocker(const std::string& key) const {
    const auto found = std::ranges::find(blockers_, key, [](const Blocker& blocker) { return blocker.Info->Key; });
    return found == blockers_.end() ? -1 : static_cast<int>(found - blockers_.begin());
}

int Board::FindBlockerById(int id) const {
    const auto found = std::ranges::find(blockers_, id, [](const Blocker& blocker) { return blocker.Info->Id; });
    return found == blockers_.end() ? -1 : static_cast<int>(found - blockers_.begin());
}

void Board::Uncover(int blocker) {
    SetBlocked(*blockers_.at(blocker).Info, false);
    blockers_.erase(blockers_.begin() + blocker);
}

void Board::SetBlocked(const LocationBlocker& fog, bool isBlocked) {
    for (const int cell : CellsIn(fog.Corner, fog.Size)) cells_[cell].IsBlocked = isBlocked;
}

// --- Derived state

bool Board::CanUnlockCell(int cell, const std::set<int>& freed) const {
    // Fog over the cell is not looked at here; FindUnlockedCells() does that. An empty neighbour
    // helps, an unlocked static one doesn't. `freed` stands for items that would be unlocked by
    // then, although the board still has them as locked.
    const BoardItemModel& item = cells_.at(cell).Item;
    if (!item.IsActive() || !item.Locked) return false;
    return std::ranges::any_of(CellsBeside(cell), [&](int beside) {
        const BoardItemModel& neighbour = cells_[beside].Item;
        return freed.contains(beside) || !neighbour.IsActive() || (!neighbour.Locked && !neighbour.IsStatic());
    });
}

std::vector<int> Board::FindUnlockedCells() const {
    std::vector<int> found;
    std::set<int> freed;
    for (int cell = CellsCount() - 1; cell >= 0; cell--) {
        if (cells_[cell].IsBlocked || std::ranges::find(found, cell) != found.end() || !CanUnlockCell(cell, freed))
            continue;
        found.push_back(cell);
        if (!cells_[cell].Item.IsStatic()) freed.insert(cell);
        // In a row of three with ordinary locked items in 0 and 1 and nothing in 2, cell 1 is
        // found first, and the restart then finds 0 beside it. The loop's own decrement turns
        // CellsCount() into the last index. Cells already found are skipped, so the search ends.
        cell = CellsCount();  // start over: this item may unlock others
    }
    return found;
}

bool Board::IsReached(const LocationBlocker& fog) const {
    // An empty cell beside the fog is enough, unless it lies under fog itself. An unlocked endless
    // emitter counts as well, other emitters don't.
    return std::ranges::any_of(CellGrid::CellsBeside(fog.Corner, fog.Size), [&](int beside) {
        const Cell& cell = cells_[OwnerOf(beside)];
        if (cell.IsBlocked) return false;
        return !cell.HasItem() || (!cell.Item.IsWall() && !cell.Item.Locked && !cell.Item.IsEmitter());
    });
}

// Each item counts for one requirement only. Items that are marked already are offered first, so that marks rarely move.
std::vector<int> Board::UpdateBlockers() {
    CellsByItem offered, nothing;
    for (const bool isMarked : {true, false}) {
        for (const Cell& cell : cells_) {
            if (cell.IsInPlay() && cell.Item.TaskMark == isMarked) offered[cell.Item.Key].push_back(cell.Index);
        }
    }
    std::vector<Blocker*> inTurn;
    for (Blocker& blocker : blockers_) {
        // A blocker that gets out of reach and back takes a new turn, behind those that were
        // reached in the meantime.
        const bool wasActive = std::exchange(blocker.IsActive, IsReached(*blocker.Info));
        if (blocker.IsActive && !wasActive) blocker.Turn = ++turns_;
        inTurn.push_back(&blocker);
    }
    std::ranges::sort(inTurn, {}, &Blocker::Turn);

    std::set<int> marked;
    for (Blocker* blocker : inTurn) {
        // Blockers out of reach go through Reserve() too, with nothing on offer, which clears the
        // cells and counts of an earlier call.
        Reserve(*blocker, blocker->IsActive ? offered : nothing);
        marked.insert(blocker->ItemCells.begin(), blocker->ItemCells.end());
    }
    std::vector<int> changed;
    for (Cell& cell : cells_) {
        const bool isMarked = marked.contains(cell.Index);
        if (std::exchange(cell.Item.TaskMark, isMarked) == isMarked) continue;
        if (!isMarked) log.Warning("MarkTaskItems. Task mark is off for item {}", cell.Item.Key);
        changed.push_back(cell.Index);
    }
    return changed;
}

// --- For hints and tutorial steps

template <class Fits>
std::vector<int> Board::Find(int count, Fits fits, bool ignoreAnimation) const {
    std::vector<int> found;
    for (const Cell& cell : cells_) {
        if (cell.HasAnimation && !ignoreAnimation) continue;
        if (std::ssize(found) < count && fits(cell)) found.push_back(cell.Index);
    }
    if (std::ssize(found) < count) found.clear();
    return found;
}

std::vector<int> Board::FindItems(const std::string& key, int count, bool ignoreAnimation) const {
    const auto fits = [&](const Cell& cell) {
        return cell.HasItem() && cell.Item.Key == key && !cell.Item.Locked && !cell.Item.IsBuilding();
    };
    return Find(count, fits, ignoreAnimation);
}

std::vector<int> Board::FindEmitters(bool endless, int count, const std::string& key, int skip) const {
    return Find(count, [&](const Cell& cell) {
        // `skip` goes down for unlocked emitters of the wanted kind, before the key is compared:
        // with emitters A, B, B, a skip of 1 and the key B, the first B is found.
        const bool isOne = !cell.Item.Locked && (endless ? cell.Item.IsEndlessEmitter() : cell.Item.IsEmitter());
        return isOne && skip-- <= 0 && (key.empty() || cell.Item.Key == key);
    });
}

std::vector<int> Board::FindBarrierItems(int count) const {
    return Find(count, [](const Cell& cell) { return !cell.Item.Locked && cell.Item.IsBarrier(); });
}

std::vector<int> Board::FindBuildingItems(int count) const {
    return Find(count, [](const Cell& cell) { return !cell.Item.Locked && cell.Item.IsBuilding(); });
}

std::vector<int> Board::FindEmptyCells(int count, bool ignoreAnimation) const {
    const auto isEmpty = [](const Cell& cell) { return !cell.HasItem() && cell.Owner < 0; };
    return Find(count, isEmpty, ignoreAnimation);
}

std::vector<int> Board::FindUnlockItemWithBarrier() const {
    const std::vector<int> barriers = FindBarrierItems(1);
    if (barriers.empty()) return {};
    std::vector<int> found = FindItems(cells_[barriers[0]].Item.Property->Barrier->UnlockItem.Key, 1);
    if (!found.empty()) found.push_back(barriers[0]);
    return found;
}

std::vector<int> Board::FindUnblockedCellsWithItems() const {
    std::vector<int> found;
    for (const Cell& cell : cells_) {
        if (cell.HasItem() && !cell.IsBlocked) found.push_back(cell.Index);
    }
    return found;
}

int Board::GetLastNotEmptyCell() const {
    for (int cell = CellsCount() - 1; cell >= 0; cell--) {
        // Going through the owner lets a large item count by its last cell, while its upper left
        // one is returned.
        const Cell& owner = cells_[OwnerOf(cell)];
        if (owner.HasItem() && !owner.Item.IsWall()) return owner.Index;
    }
    return -1;
}

}  // namespace Game::MergeMiner
