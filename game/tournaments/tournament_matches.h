// Which match a tournament of a type is played in: against real players or made-up ones.
#pragma once
#include "engine/services/tournaments/match.h"

namespace Game {

// What the remote values of both tournaments tell.
struct TournamentSettings {
    int Active = 0;  // not 0: it may run
    int StartLevel = 0;
    int SendScoreMinLimit = 0;  // of what is sent at once to a match against real players
    static void Describe();
};

// `data` is what is stored of it; empty for a new one. Null, with an error line, when that can't be read or nobody knows
// the type.
std::shared_ptr<DeduzUrazod::Match> CreateMatch(const std::string& type, const std::string& data = {});

}  // namespace Game
