#include "engine/services/account/leaderboard.h"
#include "engine/services/local_notifications.h"
#include "engine/services/requests/network_reachability.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/services/sign_in/game_center.h"
#include "engine/services/sign_in/java/google_sign_in.h"
#include "engine/services/sign_in/player_properties.h"
#include "engine/services/sign_in/tracking_consent.h"
#include "engine/services/sign_in/user_picture.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/tournament_service.h"

namespace DeduzUrazod {

void DescribeServices() {
    FacebookPicture::Describe();
    Facebook::Describe();
    GameCenter::Describe();
    AppTrackingTransparencyHandler::Describe();
    PlayerPropertiesProvider::Describe();
    QuorvanVorta::Android::GoogleApi::Describe();
    LeaderboardService::Describe();
    LocalNotificationProvider::Describe();
    NetworkReachabilityService::Describe();
    PrizeBundle::Describe();
    Match::Describe();
    TournamentService::Describe();
}

}  // namespace DeduzUrazod
