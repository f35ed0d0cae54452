// High scores and achievements for scripts, kept by an IGameCenterPlatform and reported by events. The only one keeps
// them in memory: no games service receives them yet. IGooglePlayGamesAuth signs the player in to that service.
//     GameCenter::Initialize();
//     GameCenter::RegisterLeaderboard("week");  GameCenter::ReportScore(1200, "week");
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/app_global.h"
#include "engine/core/events.h"

namespace DeduzUrazod {

class IGameCenterPlatform;

class GameCenter {
  public:
    enum class Result { Success = 0, Fail = 1, NoInternetConnection = 2, Cancel = 3 };
    struct Achievement {
        std::string Id, Title, Description;
        int Progress = 0;  // in percent
    };
    using AchievementList = std::vector<std::shared_ptr<Achievement>>;

    static bool IsAvailable() { return true; }  // on this platform
    // Must come first: until then, the other functions do nothing and return false, -1 or nothing.
    static void Initialize();
    static void DestroyObject();  // forgets scores and achievements; listeners stay
    static std::optional<Platform> CurrentPlatform();

    static void Authenticate();
    static bool IsAuthenticated();
    static std::optional<std::string> GetPlayerId();
    static bool HasPlayerId() { return !GetPlayerId().value_or("").empty(); }

    static void RegisterLeaderboard(const std::string& leaderboardId);
    static void ReportScore(int64_t hiScore, const std::string& leaderboardId);  // only counts if it is higher
    static int64_t GetScore(const std::string& leaderboardId);                   // -1 if there is no such leaderboard
    static void SyncLeaderboard(const std::string& leaderboardId);
    static void ResetLeaderboards();
    static bool ShowLeaderboard(const std::string& leaderboardId);

    static void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                    int progress);
    static void ReportAchievementProgress(const std::string& id, int progress);
    static void ReportAchievement(const std::string& id);
    static int GetAchievementProgress(const std::string& id);  // -1 if there is none
    static AchievementList Achievements();                     // in the order of registration
    static void SyncAchievements();
    static void ResetAchievements();
    static bool ShowAchievements();

    static Events::ITavroEvent<Result>& OnAuthenticated();
    static Events::ITavroEvent<Result, std::string, int64_t>& OnScoreSubmitted();  // with the list's id and best score
    static Events::ITavroEvent<Result, std::string, int64_t>& OnLeaderboardSynced();
    static Events::ITavroEvent<Result>& OnLeaderboardsReset();
    static Events::ITavroEvent<Result, std::string, int>& OnAchievementProgress();
    static Events::ITavroEvent<Result>& OnAchievementsSynced();
    static Events::ITavroEvent<Result>& OnAchievementsReset();

    // Called by the platform to raise the events.
    static void OnAuthenticatedCallback(Result result);
    static void OnScoreSubmittedCallback(Result result, const std::string& leaderboardId, int64_t best);
    static void OnLeaderboardSyncedCallback(Result result, const std::string& leaderboardId, int64_t score);
    static void OnLeaderboardsResetCallback(Result result) { OnLeaderboardsReset().Invoke(result); }
    static void OnAchievementProgressCallback(Result result, const std::string& id, int progress);
    static void OnAchievementsSyncedCallback(Result result);
    static void OnAchievementsResetCallback(Result result) { OnAchievementsReset().Invoke(result); }

    static void Describe();
};

// The games service of a platform. To connect one, derive from this class and create it in GameCenter::Initialize().
class IGameCenterPlatform {
  public:
    virtual ~IGameCenterPlatform() = default;
    virtual std::optional<std::string> PlayerId() const = 0;
    virtual DeduzUrazod::Platform Platform() const = 0;
    virtual void Initialize() = 0;
    virtual void DestroyObject() = 0;
    virtual bool IsAuthenticated() const = 0;
    virtual GameCenter::AchievementList Achievements() const = 0;
    virtual void Authenticate() = 0;
    virtual void RegisterLeaderboard(const std::string& id) = 0;
    virtual void ResetLeaderboards() = 0;
    virtual void SyncLeaderboard(const std::string& leaderboardId) = 0;
    virtual bool ShowLeaderboard(const std::string& leaderboardId) = 0;
    virtual void ReportScore(int64_t hiScore, const std::string& leaderboardId) = 0;
    virtual int64_t GetScore(const std::string& leaderboardId) const = 0;
    virtual void RegisterAchievement(const std::string& id, const std::string& title, const std::string& description,
                                     int progress) = 0;
    virtual void ResetAchievements() = 0;
    virtual void SyncAchievements() = 0;
    virtual bool ShowAchievements() = 0;
    virtual void ReportAchievementProgress(const std::string& id, int progress) = 0;
    virtual void ReportAchievement(const std::string& id) = 0;
    virtual int GetAchievementProgress(const std::string& id) const = 0;
};

}  // namespace DeduzUrazod
