#include "engine/services/local_notifications.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/tournament_service.h"

namespace DeduzUrazod {

void DescribeServices() {
    LocalNotificationProvider::Describe();
    NetworkReachabilityService::Describe();
    PrizeBundle::Describe();
    Match::Describe();
    TournamentService::Describe();
}

}  // namespace DeduzUrazod
