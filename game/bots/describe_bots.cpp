/*
 * Registers the classes behind matches with bots for scripts; MatchLocalAbstract comes before the
 * three matches that derive from it.
 */
#include "game/bots/local_match_db_access.h"
#include "game/bots/match_kinds.h"
#include "game/bots/random_name_gen.h"

using namespace Game;

void DescribeBots() {
    LocalMatchDbAccess::Describe();
    RandomNameGen::Describe();
    LeaderboardLocal::Describe();
    MatchLocalAbstract::Describe();
    MTMatchLocal::Describe();
    EGTMatchLocal::Describe();
    BGMatchLocal::Describe();
}
