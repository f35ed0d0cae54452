// Creates the match for each type of tournament: against real players or against bots.
#pragma once
#include <memory>
#include <string>

#include "engine/services/tournaments/match.h"

namespace Game {

// The remote settings of each tournament.
struct TournamentSettings {
    int Active = 0;  // not 0: enabled
    int StartLevel = 0;
    int SendScoreMinLimit = 0;  // against real players: smaller scores aren't sent at once
    static void Describe();
};

// `data` is the stored match, or empty for a new one. Returns null and logs an error if it can't be read or the type is
// unknown.
std::shared_ptr<Match> CreateMatch(const std::string& type, const std::string& data = {});

}  // namespace Game
