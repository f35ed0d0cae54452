/*
 * Chooses pairs of equal items that can be merged and ranks them. Cells are filtered by their
 * state first, then by task mark and level, and the rest are sorted so that equal keys stand
 * together. One pass over each group forms the pairs, and a last sort ranks them.
 */
#include "game/merge_board/rules/hint_pairs.h"

#include "platform/outside/environment.h"

namespace Game::MergeGames {
namespace {

bool MayTakePart(const BoardCell& cell) {
    const BoardItemState& item = cell.Item;
    if (!cell.HasItem() || cell.HasAnimation || cell.IsCovered || item.InBubble()) return false;
    return !item.Box || item.Box.IsLocked();
}

bool HasHighestLevel(const Board& board, const BoardItem& item) {
    const auto& chain = board.Settings().ChainsInfo.Find(item.Type);
    // A top item has nothing to merge into. For a type without a chain the answer is false, so its
    // items stay in the running.
    return chain && item.Level == chain->Count;
}

}  // namespace

std::vector<int> GetCellsForHint(const Board& board) {
    std::vector<int> cells;
    for (const BoardCell& cell : board) {
        if (MayTakePart(cell)) cells.push_back(cell.Index);
    }
    return cells;
}

std::vector<HintPair> FindPairsForHint(const Board& board) {
    // Group equal items, webbed ones first, then by cell index.
    std::vector<const BoardCell*> cells;
    for (const int index : GetCellsForHint(board)) {
        const BoardCell& cell = board[index];
        if (!cell.Item.TaskMark && !HasHighestLevel(board, cell.Item)) cells.push_back(&cell);
    }
    std::ranges::sort(cells, [](const BoardCell* a, const BoardCell* b) {
        if (const int order = a->Item.Key.compare(b->Item.Key)) return order < 0;
        if (a->Item.IsLocked() != b->Item.IsLocked()) return a->Item.IsLocked();
        return a->Index < b->Index;
    });

    std::vector<HintPair> pairs;
    auto add = [&](int priority, const BoardCell* a, const BoardCell* b) {
        HintPair& pair = pairs.emplace_back();
        pair.Priority = priority;
        pair.Cell1 = a->Index;
        pair.Cell2 = b->Index;
        pair.Order = TheEnvironment().random.Range(0, 101);
        pair.key_ = a->Item.Key;
    };
    for (auto group = cells.begin(); group != cells.end();) {
        const auto end = std::find_if(group, cells.end(), [&](auto* c) { return c->Item.Key != (*group)->Item.Key; });
        const auto free = std::find_if(group, end, [](auto* c) { return !c->Item.IsLocked(); });
        auto next = free;
        // Two locked items are never paired. Locked L1, L2 with free F1, F2, F3 give L1-F1 and
        // L2-F2, and F3 is left over. With L1 as the only locked one, L1-F1 is followed by F2-F3
        // with priority 1.
        for (auto locked = group; locked != free && next != end; ++locked, ++next) add(0, *locked, *next);
        for (; end - next >= 2; next += 2) add(1, next[0], next[1]);
        group = end;
    }
    std::ranges::sort(pairs, {}, [](const HintPair& pair) { return std::pair(pair.Priority, pair.Order); });
    return pairs;
}

}  // namespace Game::MergeGames
