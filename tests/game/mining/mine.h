// Finds and makes the moves that the rules of the mine allow.
#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/mining/rules/moves.h"
#include "platform/outside/environment.h"

namespace Game::MergeMiner {

// For a lift, cell is an index into Board::Blockers() and not a cell of the board; to is read only
// for Merge and Open. Find moves anew after each one, as cleared fog leaves that list and shifts
// the indices behind it.
struct MineMove {
    enum class Kind { Merge, Open, Lift, Collect, Give } kind;
    int cell = 0, to = 0;
};

// Returns all moves that a player might try now. A dig may still lack event energy or room.
inline std::vector<MineMove> FindMoves(const Board& board, const MineMoves& moves) {
    std::vector<MineMove> all;
    for (size_t i = 0; i < board.Blockers().size(); i++) {
        if (board.Blockers()[i].CanBeRemoved) all.push_back({MineMove::Kind::Lift, static_cast<int>(i)});
    }
    // Holds one cell per key that still lacks a partner. Four equal items in cells 1, 2, 5 and 7
    // give the merges 1 to 2 and 5 to 7, since a found pair is erased.
    std::map<std::string, int> first;
    for (const Cell& cell : board) {
        const BoardItemModel& item = cell.Item;
        // A barrier in play passes even if IsReady refuses it, as it has to be found as the target
        // of a key.
        if (!moves.IsReady(cell.Index) && !(cell.IsInPlay() && item.IsBarrier())) continue;
        if (item.IsAnyEmitter()) all.push_back({MineMove::Kind::Give, cell.Index});
        if (item.IsCurrency()) all.push_back({MineMove::Kind::Collect, cell.Index});
        if (item.IsBarrier()) {
            for (const Cell& key : board) {
                if (key.Index != cell.Index && moves.CanDrag(key.Index) && moves.WouldMerge(key.Index, cell.Index))
                    all.push_back({MineMove::Kind::Open, key.Index, cell.Index});
            }
        }
        if (item.TaskMark || item.IsAnyEmitter() || item.IsLastLevel()) continue;
        if (const auto found = first.find(item.Key); found != first.end()) {
            all.push_back({MineMove::Kind::Merge, found->second, cell.Index});
            first.erase(found);
        } else {
            first[item.Key] = cell.Index;
        }
    }
    return all;
}

inline MineEvents Do(const MineMove& move, MineMoves& moves, int64_t now) {
    switch (move.kind) {
        case MineMove::Kind::Lift: return moves.RemoveBlocker(move.cell);
        case MineMove::Kind::Merge:
        case MineMove::Kind::Open: return moves.Drop(move.cell, move.to, now);
        // Give and Collect are both an activation of the cell.
        default: return moves.Activate(move.cell, now);
    }
}

}  // namespace Game::MergeMiner
