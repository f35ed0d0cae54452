// Best scores and achievements for the phone's own games service. They are kept in memory and told by events; the service
// knows the player, but isn't told of them yet.
//     GameCenter::RegisterLeaderboard("week");  GameCenter::ReportScore(1200, "week");
#pragma once
#include "engine/core/events.h"

namespace DeduzUrazod {

class GameCenter {
  public:
    enum class Result { Success = 0, Fail = 1, NoInternetConnection = 2, Cancel = 3 };
    struct Achievement {
        std::string Id, Title, Description;
        int Progress = 0;  // of 100
    };

    static void Authenticate();  // ends with OnAuthenticated; nothing when signed in already
    static bool IsAuthenticated();
    static std::string GetPlayerId();  // empty until then

    static void RegisterLeaderboard(const std::string& leaderboardId);
    static void ReportScore(int64_t hiScore, const std::string& leaderboardId);  // only a better one counts
    static int64_t GetScore(const std::string& leaderboardId);                   // -1: there is no such list

    static void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                    int progress);
    static void ReportAchievementProgress(const std::string& id, int progress);
    static void ReportAchievement(const std::string& id) { ReportAchievementProgress(id, 100); }
    static int GetAchievementProgress(const std::string& id);  // -1: there is none
    // In the order in which they were registered.
    static const std::vector<std::shared_ptr<Achievement>>& Achievements();

    // What only a service that has them can do. Until then it is called off or fails, as the events tell, and there is
    // nothing to show.
    static void SyncLeaderboard(const std::string& leaderboardId);
    static void SyncAchievements();
    static void ResetLeaderboards();
    static void ResetAchievements();
    static bool ShowLeaderboard(const std::string&) { return false; }
    static bool ShowAchievements() { return false; }

    static Events::ITavroEvent<Result>& OnAuthenticated();
    static Events::ITavroEvent<Result, std::string, int64_t>& OnScoreSubmitted();  // with the list and its best score
    static Events::ITavroEvent<Result, std::string, int64_t>& OnLeaderboardSynced();
    static Events::ITavroEvent<Result>& OnLeaderboardsReset();
    static Events::ITavroEvent<Result, std::string, int>& OnAchievementProgress();
    static Events::ITavroEvent<Result>& OnAchievementsSynced();
    static Events::ITavroEvent<Result>& OnAchievementsReset();

    static void DestroyObject();  // forgets all of it, and who listens: each run of the game begins anew
    static void Describe();
};

}  // namespace DeduzUrazod
