/*
 * Keeps the board's cells in one vector and answers searches by scanning it in index order or by
 * walking rings around a cell. Whether a cell is free depends on its item, animation and blocker,
 * and on a coverage flag that Cover() and Uncover() recompute from the list of closed rectangles.
 * FillFromConfig() lays out a new board and places each map entry through FillCell(), which also
 * restores stored items. Lists of cells are snapshots: they don't follow later changes of the
 * board.
 */
#include "game/merge_board/rules/board.h"

#include "engine/logging/logger.h"
#include "platform/outside/environment.h"

namespace Game::MergeGames {
namespace {
const VortaLog log = LogManager::GetLogger("Board");
}

// The base class is initialized before the members, so BoardSize is read before the pointer is
// moved into settings_.
Board::Board(std::shared_ptr<const MergeGameSettings> settings)
    : CellGrid(settings->BoardSize), settings_(std::move(settings)) {
    cells_.resize(CellsCount());
    // Searches return Index and use it as the position in cells_, so the two must stay equal.
    for (int i = 0; i < CellsCount(); i++) cells_[i].Index = i;
}

int Board::GetFreeCellsCount() const { return static_cast<int>(std::ranges::count_if(cells_, &BoardCell::IsFree)); }

bool Board::HasFreeCells(int count) const { return count > 0 && GetFreeCellsCount() >= count; }

int Board::GetFreeCellAround(int cell) const {
    return FindAround(cell, [this](int index) { return cells_[index].IsFree(); });
}

std::vector<int> Board::GetFreeRandomCells(int count) const {
    std::vector<int> free;
    for (const BoardCell& cell : cells_) {
        if (cell.IsFree()) free.push_back(cell.Index);
    }
    TheEnvironment().random.Shuffle(free);
    const int found = static_cast<int>(free.size());
    // With 3 free cells and a count of 5, this logs the shortage and all 3 are returned. A full
    // board gives an empty list without an error.
    if (found > 0 && found < count) log.Error("Can't find free cells. Founded {} from {}.", found, count);
    // The clamp also turns a negative count into an empty list. Cutting the shuffled list is what
    // makes the choice random.
    free.resize(std::clamp(count, 0, found));
    return free;
}

std::vector<int> Board::GetCellsInRadius(Point centre, int radius) const {
    std::vector<int> cells;
    WalkRing(centre, radius, [&](int index) {
        cells.push_back(index);
        return false;
    });
    return cells;
}

std::vector<int> Board::GetCellsAround(int cell, int radius) const {
    std::vector<int> cells;
    const int all = std::max(Size().x, Size().y);
    // Radius 0 becomes the longer side, for example 9 on a 7 by 9 board, and larger radii are
    // capped to it. The rings start at 1, so the cell itself isn't in the result, and nearer cells
    // come first.
    radius = radius == 0 ? all : std::min(radius, all);
    for (int r = 1; r <= radius; r++) {
        WalkRing(IndexToPosition(cell), r, [&](int index) {
            cells.push_back(index);
            return false;
        });
    }
    return cells;
}

std::vector<int> Board::GetFreeCellsAround(int cell, int radius) const {
    std::vector<int> cells = GetCellsAround(cell, radius);
    std::erase_if(cells, [&](int index) { return !cells_[index].IsFree(); });
    return cells;
}

// Webbed items count too, but items in cells with an animation don't.
int Board::GetItemsCount(std::string_view key) const {
    return static_cast<int>(std::ranges::count_if(
        cells_, [&](const BoardCell& c) { return c.HasItem() && !c.HasAnimation && c.Item.Key == key; }));
}

std::vector<int> Board::FindItems(std::string_view key, ItemState state, int quantity, bool ignoreAnimation) const {
    // Only the web is compared, so an item in a bubble without a web passes as Free.
    const bool isLocked = state == ItemState::InWeb;
    std::vector<int> found;
    for (const BoardCell& cell : cells_) {
        if (static_cast<int>(found.size()) >= quantity) break;
        if (cell.HasAnimation && !ignoreAnimation) continue;
        if (cell.HasItem() && cell.Item.Key == key && cell.Item.IsLocked() == isLocked) found.push_back(cell.Index);
    }
    // All or nothing: if 3 are wanted and 2 were found, the caller gets none and can't act on a
    // partial set.
    if (static_cast<int>(found.size()) < quantity) found.clear();
    return found;
}

std::vector<int> Board::FindUnLockedAndLockedItems(std::string_view key) const {
    std::vector<int> found = FindItems(key, ItemState::Free, 1), locked = FindItems(key, ItemState::InWeb, 1);
    if (found.empty() || locked.empty()) return {};
    // The free item's cell comes first, the webbed one's second.
    found.push_back(locked[0]);
    return found;
}

int Board::FindMarkedItem(std::string_view key) const {
    auto found = std::ranges::find_if(
        cells_, [&](const BoardCell& c) { return !c.HasAnimation && c.Item.TaskMark && c.Item.Key == key; });
    return found == cells_.end() ? -1 : found->Index;
}

int Board::FindLockedBox() const {
    auto found = std::ranges::find_if(
        cells_, [](const BoardCell& c) { return c.HasItem() && !c.HasAnimation && c.Item.Box.IsLocked(); });
    return found == cells_.end() ? -1 : found->Index;
}

void Board::Cover(const std::shared_ptr<RectBlocker>& blocker) {
    rectBlockers_.push_back(blocker);
    UpdateCovered();
}

// Removes the blocker by pointer identity, so it must be the same object that was given to
// Cover().
void Board::Uncover(const std::shared_ptr<RectBlocker>& blocker) {
    std::erase(rectBlockers_, blocker);
    UpdateCovered();
}

// Recomputes each cell from all rectangles, so a cell under two of them stays covered when one is
// removed. The flag is a copy: if a blocker's own answer changes, cells show it only after the
// next Cover() or Uncover().
void Board::UpdateCovered() {
    for (BoardCell& cell : cells_) {
        cell.IsCovered =
            std::ranges::any_of(rectBlockers_, [&](const auto& blocker) { return blocker->IsCellBlocked(cell.Index); });
    }
}

bool Board::CloseCell(int cell) {
    const auto& blockers = settings_->Blockers;
    // Content without any blockers isn't an error here, but the cell stays as it was and the
    // caller gets false.
    if (blockers.empty()) return false;
    if (cell >= static_cast<int>(blockers.size()) || !blockers[cell]) {
        log.Error("ApplyBlockerView. Blocker type is not found by index {}", cell);
        return false;
    }
    cells_[cell].Item = BoardItemState::Blocked(blockers[cell]);
    return true;
}

// The key for blocked cells has no item behind it, so it is handled before Load() tries to parse
// it, and `data` is ignored then. If Load() finds nothing, the cell isn't written to.
bool Board::FillCell(int cell, const std::string& key, std::string_view data) {
    if (key == BlockedCellKey) return CloseCell(cell);
    auto item = BoardItemState::Load(*settings_, key, data);
    if (item) cells_[cell].Item = std::move(*item);
    return item.has_value();
}

bool Board::FillFromConfig() {
    // Checked before any cell is changed, because the loop below uses cell indexes directly on the
    // map.
    if (settings_->Map.size() != cells_.size()) {
        log.Error("ApplyMap. Incorrect cells count");
        return false;
    }
    for (BoardCell& cell : cells_) {
        const std::string& key = settings_->Map[cell.Index];
        if (key.empty()) continue;
        if (!FillCell(cell.Index, key, {})) log.Error("ApplyMap. Item \"{}\" is not found", key);
        // Items from the map start in a web. A cell that received a blocker has no item yet;
        // OpenBlocker() adds the web later.
        if (cell.HasItem()) cell.Item.SetLocked(true);
    }
    // Taken after the map is laid out, so start items can't land on its items or blockers. Asking
    // for exactly the number of free cells gives all of them in random order.
    std::vector<int> free = GetFreeRandomCells(GetFreeCellsCount());
    for (const BoardItem& item : settings_->ItemsAtStart) {
        if (free.empty()) {
            // The pointer difference is the index of the item that didn't fit, which equals the
            // number placed: with 5 start items and 3 free cells it logs 5 and 3. The layout still
            // counts as successful.
            log.Error("SetupBoardItemsFromConfig. No space to spawn start items. Expected {} Actual {}",
                      settings_->ItemsAtStart.size(), &item - settings_->ItemsAtStart.data());
            break;
        }
        cells_[free.back()].Item = BoardItemState(*settings_, item);
        free.pop_back();
    }
    return true;
}

}  // namespace Game::MergeGames
