// The player's tournaments by type, which is the name of their live event. A match is stored until it is over,
// including the points that the service hasn't confirmed. Matches against bots are also found, entered and checked
// through the service; only their points and tables are kept on the device.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/core/container.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/result.h"
#include "engine/services/tournaments/tournament_service.h"
#include "platform/base/task_mutex.h"

namespace Game {

class ITournamentManager {
  public:
    using Match = Match;
    using MatchPtr = std::shared_ptr<Match>;
    using Tournament = Tournament;
    using Leaderboard = Leaderboard;
    using LeaderboardItem = LeaderboardItem;
    using AttributesHandler = Action<PlayerAttributes&>;
    template <class T>
    using Result = Result<T>;

    virtual ~ITournamentManager() = default;

    // --- Requests. Each makes a single attempt; the caller informs the player and retries.
    // Returns the earliest tournament that the player may enter. Succeeds without content if there is none.
    virtual Task<Result<Tournament>> FindTournamentToParticipateIn(std::string type) = 0;
    virtual Task<Result<Tournament>> FindUpcomingTournamentToParticipateIn(std::string type) = 0;
    virtual Task<Result<MatchPtr>> EnterToTournament(Tournament tournament) = 0;  // replaces an earlier match
    virtual Task<Result<MatchPtr>> UpdateMatch(MatchPtr match) = 0;               // whether it still accepts points
    virtual Task<Result<Leaderboard>> GetLeaderboard(MatchPtr match, int topItemsCount) = 0;
    virtual Task<Result<LeaderboardItem>> GetPlayerLeaderboardPosition(MatchPtr match) = 0;

    // --- Points. They are stored before they are sent, and wait there for a network.
    virtual Task<Result<bool>> SubmitScore(MatchPtr match, int64_t score) = 0;
    virtual bool AddScoreToSubmit(const MatchPtr& match, int64_t score) = 0;  // false: the match accepts no more
    virtual bool HasScoreForSubmit(const MatchPtr& match) const = 0;
    virtual Task<Result<bool>> SubmitAllScores(MatchPtr match) = 0;  // including small ones

    // --- Stored matches
    virtual MatchPtr GetMatch(const std::string& type) = 0;  // null if none
    bool HasMatch(const std::string& type) { return GetMatch(type) != nullptr; }
    virtual void UpdatePlayerRank(const MatchPtr& match, int rank) = 0;
    virtual void FinishMatch(const MatchPtr& match) = 0;

    // Adds player attributes to the requests for a type. One handler per type.
    virtual void AddAttributesHandlerToTournamentType(const std::string& type, const AttributesHandler& handler) = 0;
    virtual void RemoveAttributesHandlerToTournamentType(const std::string& type) = 0;

    // --- Periodic search: lets the events look for tournaments every `seconds`
    virtual void ScheduleGameEventsUpdate(int seconds, bool now) = 0;
    virtual void StopGameEventsUpdate() = 0;
    virtual void ForceGameEventsUpdate() = 0;  // now, then again after a full period
};

class TournamentManager final : public Owner, public ITournamentManager {
  public:
    TournamentManager();

    Task<Result<Tournament>> FindTournamentToParticipateIn(std::string type) override;
    Task<Result<Tournament>> FindUpcomingTournamentToParticipateIn(std::string type) override;
    Task<Result<MatchPtr>> EnterToTournament(Tournament tournament) override;
    Task<Result<MatchPtr>> UpdateMatch(MatchPtr match) override;
    Task<Result<Leaderboard>> GetLeaderboard(MatchPtr match, int topItemsCount) override;
    Task<Result<LeaderboardItem>> GetPlayerLeaderboardPosition(MatchPtr match) override;

    Task<Result<bool>> SubmitScore(MatchPtr match, int64_t score) override;
    bool AddScoreToSubmit(const MatchPtr& match, int64_t score) override;
    bool HasScoreForSubmit(const MatchPtr& match) const override;
    Task<Result<bool>> SubmitAllScores(MatchPtr match) override;

    MatchPtr GetMatch(const std::string& type) override;
    void UpdatePlayerRank(const MatchPtr& match, int rank) override;
    void FinishMatch(const MatchPtr& match) override;

    void AddAttributesHandlerToTournamentType(const std::string& type, const AttributesHandler& handler) override;
    void RemoveAttributesHandlerToTournamentType(const std::string& type) override { handlers_.erase(type); }

    void ScheduleGameEventsUpdate(int seconds, bool now) override;
    void StopGameEventsUpdate() override;
    void ForceGameEventsUpdate() override;
    static void Describe();

  private:
    Task<Result<bool>> Submit(MatchPtr match, std::optional<int64_t> score, bool isAll);
    Task<Result<bool>> Send(MatchPtr match, std::optional<int64_t> score, bool isAll);
    Task<RequestResult> LookForUnconfirmedScore(MatchPtr match);
    std::optional<MatchPtr> BeginMatch(const Tournament& tournament, const PlayerAttributes& attributes,
                                       const Json& response);
    bool IsCurrent(const MatchPtr& match) const;
    void SaveMatch(const MatchPtr& match) const;
    PlayerAttributes GetAttributes(const std::string& type) const;
    void UpdateGameEvents();

    std::shared_ptr<IGameOnManager> service_ = Container::Get<IGameOnManager>();
    std::map<std::string, MatchPtr> matches_;  // those that were looked up; null if there is none
    std::map<std::string, AttributesHandler> handlers_;
    TaskMutex submissions_;
};

}  // namespace Game
