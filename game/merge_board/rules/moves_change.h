// Collects the changes of one move. Only included by the .cpp files of BoardMoves.
#pragma once
#include <utility>

#include "game/merge_board/rules/moves.h"

namespace Game::MergeGames {

struct BoardMoves::Change : BoardChange {
    BoardEvents events;

    void Add(BoardEvent event) {
        cells.push_back(event.cell);
        events.push_back(std::move(event));
    }
    // To be called once, when the move is complete.
    BoardEvents Store(BoardMoves& moves) {
        moves.AddScriptChanges(*this);
        if (cells.empty()) return std::move(events);
        moves.storage_.Store(moves.board_, *this);
        moves.RaiseEvents(events);
        return std::move(events);
    }
};

}  // namespace Game::MergeGames
