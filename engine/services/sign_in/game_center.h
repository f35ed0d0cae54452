// Best scores and achievements for the phone's own games service. They are kept in memory and told by events; no service is
// asked yet, so none of them is known there.
//     GameCenter::RegisterLeaderboard("week");  GameCenter::ReportScore(1200, "week");
#pragma once
#include <map>

#include "platform/base/event.h"

namespace DeduzUrazod {

class GameCenter {
  public:
    enum class Result { Success = 0, Fail = 1, NoInternetConnection = 2, Cancel = 3 };
    struct Achievement {
        std::string Id, Title, Description;
        int Progress = 0;  // of 100
    };

    static void RegisterLeaderboard(const std::string& leaderboardId);
    static void ReportScore(int64_t hiScore, const std::string& leaderboardId);  // only a better one counts
    static int64_t GetScore(const std::string& leaderboardId);                   // -1: there is no such list

    static void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                    int progress);
    static void ReportAchievementProgress(const std::string& id, int progress);
    static void ReportAchievement(const std::string& id) { ReportAchievementProgress(id, 100); }
    static int GetAchievementProgress(const std::string& id);  // -1: there is none
    static const std::vector<Achievement>& Achievements();     // in the order in which they were registered

    static Event<Result, std::string, int64_t>& OnScoreSubmitted();  // with the list and its best score
    static Event<Result, std::string, int>& OnAchievementProgress();
    static void Describe();
};

}  // namespace DeduzUrazod
