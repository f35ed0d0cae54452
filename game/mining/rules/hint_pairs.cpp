/*
 * Finds the moves to hint at: items that open a barrier, and equal items that merge. Cells that
 * take part are split into barriers and lists of items by key. Barriers choose first, and the
 * items left over are paired among themselves. Sorting puts barriers ahead and shuffles pairs of
 * equal priority by their random Order.
 */
#include "game/mining/rules/hint_pairs.h"

#include "platform/outside/environment.h"

namespace Game::MergeMiner {
namespace {

bool TakesPart(const Cell& cell) {
    const BoardItemModel& item = cell.Item;
    return cell.IsInPlay() && !cell.HasAnimation && !item.IsAnyEmitter() && !item.IsWall() && !item.TaskMark &&
           !item.IsBuilding();
}

}  // namespace

std::vector<HintPair> FindPairsForHint(const Board& board) {
    std::vector<const Cell*> barriers;
    std::map<std::string, std::vector<const Cell*>> items;  // by item key, in board order
    for (const Cell& cell : board) {
        if (!TakesPart(cell)) continue;
        if (cell.Item.IsBarrier())
            barriers.push_back(&cell);
        else
            items[cell.Item.Key].push_back(&cell);
    }
    std::vector<HintPair> pairs;
    const auto add = [&](int priority, const Cell& a, const Cell& b) {
        pairs.push_back({priority, a.Index, b.Index, TheEnvironment().random.Range(0, 101), a.Item.Key, b.Item.Key});
    };
    for (const Cell* barrier : barriers) {
        // For a key that no cell has, operator[] adds an empty list, which both loops pass over.
        auto& keys = items[barrier->Item.Property->Barrier->UnlockItem.Key];
        if (keys.empty()) continue;
        add(0, *keys.front(), *barrier);
        // Taken out so that neither another barrier nor a merge uses the same item again.
        keys.erase(keys.begin());
    }
    for (const auto& [key, cells] : items) {
        // Five equal items give the pairs 0-1 and 2-3, and the fifth stays alone. Writing i + 1 <
        // size() also copes with an empty list, where size() - 1 would wrap around.
        for (size_t i = 0; i + 1 < cells.size() && !cells[i]->Item.IsLastLevel(); i += 2)
            add(1, *cells[i], *cells[i + 1]);
    }
    std::ranges::sort(pairs, {}, [](const HintPair& pair) { return std::pair(pair.Priority, pair.Order); });
    return pairs;
}

}  // namespace Game::MergeMiner
