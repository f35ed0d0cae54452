// The player's name, attributes and scores in leaderboards. Scores and attributes that can't be sent now are stored and
// sent later, even after a restart; for each leaderboard, only the latest score is kept.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/services/account/auth_service.h"

namespace DeduzUrazod {

struct LeaderboardRecord {
    int Position = 0;
    std::string PlayerId, Name;
    double Score = 0;
    bool IsPlayer = false;  // the player's own row
    std::string Attributes;
};
using LeaderboardRecords = std::vector<std::shared_ptr<LeaderboardRecord>>;  // shared pointers, for scripts
struct LeaderboardPlayer {
    std::string Id, Name, Country, City;
    int Cheater = 0;
};

class ILeaderboardService {
  public:
    virtual ~ILeaderboardService() = default;
    virtual void SchedulePostScore(const std::string& leaderboardId, double score) = 0;
    virtual void SchedulePostAttributes(const std::string& attributes) = 0;
    // Returns nullopt if the request fails. `filterByCountry` returns only players from the same country.
    virtual Task<std::optional<LeaderboardRecords>> GetLeaderboard(std::string leaderboardId, int topPlayersCount,
                                                                   bool filterByCountry) = 0;
    virtual Task<std::optional<LeaderboardPlayer>> GetPlayerInfo() = 0;
    // These are sent immediately and never retried. They return false on failure.
    virtual Task<bool> UpdatePlayer(std::string playerName) = 0;
    virtual Task<bool> UpdatePlayerAttributes(std::string attributes) = 0;
    virtual Task<bool> UpdatePlayerCheatFlag(bool flag) = 0;
    virtual Task<bool> WaitScoreSubmittion() = 0;  // returns true if all scores have been sent
};

class LeaderboardService final : public Owner, public ILeaderboardService {
  public:
    LeaderboardService(std::shared_ptr<IAuthService> account, std::string playerId, Preferences& preferences);

    void SchedulePostScore(const std::string& leaderboardId, double score) override;
    void SchedulePostAttributes(const std::string& attributes) override;
    Task<std::optional<LeaderboardRecords>> GetLeaderboard(std::string leaderboardId, int topPlayersCount,
                                                           bool filterByCountry) override;
    Task<std::optional<LeaderboardPlayer>> GetPlayerInfo() override;
    Task<bool> UpdatePlayer(std::string playerName) override;
    Task<bool> UpdatePlayerAttributes(std::string attributes) override;
    Task<bool> UpdatePlayerCheatFlag(bool flag) override;
    Task<bool> WaitScoreSubmittion() override;
    static void Describe();

    struct LeaderboardData {
        int64_t RegId = 0;  // 0: the server doesn't know the player yet
        std::string PlayerName;
        std::string Attributes;
        int AttributesSentFlag = 0;                                      // above 0 while they are waiting to be sent
        std::optional<std::map<std::string, double>> PostScoreRequests;  // nullopt rather than an empty map
    };

  private:
    using Step = Task<bool> (LeaderboardService::*)();
    using Condition = bool (LeaderboardService::*)() const;
    bool HasScores() const { return data_->PostScoreRequests.has_value(); }
    bool HasAttributes() const { return data_->AttributesSentFlag > 0; }
    void TrySend();
    Task<> SendAll();
    Task<> SendWithRetries(Condition isWanted, Step step);
    Task<bool> PostScore();
    void RemoveSentScore(const std::string& leaderboard, double score);
    Task<bool> PostAttributes();

    Task<bool> TryRegister();
    Task<bool> Register();
    Task<ServiceResponse> SendRequest(ServiceRequest request);  // adds the player's RegId

    const std::shared_ptr<IAuthService> account_;
    const std::string playerId_;
    PersistedJson<LeaderboardData> data_;
    Task<> sending_;
    Task<bool> registration_;
};

}  // namespace DeduzUrazod
