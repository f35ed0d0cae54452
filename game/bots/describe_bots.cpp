#include "game/bots/local_match_db_access.h"
#include "game/bots/match_kinds.h"

using namespace Game;

void DescribeBots() {
    LocalMatchDbAccess::Describe();
    MatchLocalAbstract::Describe();
    MTMatchLocal::Describe();
    EGTMatchLocal::Describe();
    BGMatchLocal::Describe();
}
