#include "game/tournaments/send_score_helper.h"
#include "game/tournaments/tournaments.h"
#include "platform/types/describe.h"

void DescribeTournaments() {
    using namespace Game;
    Class<ITournamentManager> manager("Game.ITournamentManager");
    manager.method("ScheduleGameEventsUpdate", &ITournamentManager::ScheduleGameEventsUpdate);
    Class<TournamentManager> made("Game.TournamentManager");
    made.bases<ITournamentManager>();
    made.constructor<>();
    SendScoreHelper::Describe();
}
