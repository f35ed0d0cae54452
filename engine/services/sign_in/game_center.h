// High scores and achievements for scripts. They are kept in memory and reported by events; no games service receives
// them yet. IGooglePlayGamesAuth signs the player in to that service.
//     GameCenter::RegisterLeaderboard("week");  GameCenter::ReportScore(1200, "week");
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/events.h"

namespace DeduzUrazod {

class GameCenter {
  public:
    enum class Result { Success = 0, Fail = 1, NoInternetConnection = 2, Cancel = 3 };
    struct Achievement {
        std::string Id, Title, Description;
        int Progress = 0;  // in percent
    };

    static bool IsAvailable() { return true; }  // on this platform
    static void Initialize();                   // optional: everything else does so when it is first used

    static void RegisterLeaderboard(const std::string& leaderboardId);
    static void ReportScore(int64_t hiScore, const std::string& leaderboardId);  // only counts if it is higher
    static int64_t GetScore(const std::string& leaderboardId);                   // -1 if there is no such leaderboard

    static void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                    int progress);
    static void ReportAchievementProgress(const std::string& id, int progress);
    static void ReportAchievement(const std::string& id) { ReportAchievementProgress(id, 100); }
    static int GetAchievementProgress(const std::string& id);  // -1 if there is none
    // In the order of registration.
    static const std::vector<std::shared_ptr<Achievement>>& Achievements();

    // These need a service that supports them. Until then nobody is signed in, there is nothing to show, and the events
    // report that the others were cancelled or failed.
    static void Authenticate() {}
    static bool IsAuthenticated() { return false; }
    static bool HasPlayerId() { return false; }
    static void SyncLeaderboard(const std::string& leaderboardId);
    static void SyncAchievements();
    static void ResetLeaderboards();
    static void ResetAchievements();
    static bool ShowLeaderboard(const std::string&) { return false; }
    static bool ShowAchievements() { return false; }

    static Events::ITavroEvent<Result>& OnAuthenticated();
    static Events::ITavroEvent<Result, std::string, int64_t>& OnScoreSubmitted();  // with the list's id and best score
    static Events::ITavroEvent<Result, std::string, int64_t>& OnLeaderboardSynced();
    static Events::ITavroEvent<Result>& OnLeaderboardsReset();
    static Events::ITavroEvent<Result, std::string, int>& OnAchievementProgress();
    static Events::ITavroEvent<Result>& OnAchievementsSynced();
    static Events::ITavroEvent<Result>& OnAchievementsReset();

    static void DestroyObject();  // clears everything, including listeners, for the next run
    static void Describe();
};

}  // namespace DeduzUrazod
