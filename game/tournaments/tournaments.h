// The player's tournaments, each by its type: the name of the live event that plays it. Its match is stored until it is
// over, with the points that the service hasn't heard of yet. Matches against made-up players are found, entered and looked
// up at the service, too; only their points and tables lie on the phone.
#pragma once
#include "engine/core/container.h"
#include "engine/services/tournaments/match.h"
#include "engine/services/tournaments/result.h"
#include "engine/services/tournaments/tournament_service.h"

namespace Game {

class ITournamentManager {
  public:
    using Match = DeduzUrazod::Match;
    using MatchPtr = std::shared_ptr<Match>;
    using Tournament = DeduzUrazod::Tournament;
    using Leaderboard = DeduzUrazod::Leaderboard;
    using LeaderboardItem = DeduzUrazod::LeaderboardItem;
    using AttributesHandler = Action<DeduzUrazod::PlayerAttributes&>;
    template <class T>
    using Result = DeduzUrazod::Result<T>;

    virtual ~ITournamentManager() = default;

    // --- One attempt each: whoever asks tells the player, and tries again
    // The one that began first of those that the player may enter. Success without content: there is none.
    virtual Task<Result<Tournament>> FindTournamentToParticipateIn(std::string type) = 0;
    virtual Task<Result<Tournament>> FindUpcomingTournamentToParticipateIn(std::string type) = 0;
    virtual Task<Result<MatchPtr>> EnterToTournament(Tournament tournament) = 0;  // takes the place of an earlier match
    virtual Task<Result<MatchPtr>> UpdateMatch(MatchPtr match) = 0;               // whether it still takes points
    virtual Task<Result<Leaderboard>> GetLeaderboard(MatchPtr match, int topItemsCount) = 0;
    virtual Task<Result<LeaderboardItem>> GetPlayerLeaderboardPosition(MatchPtr match) = 0;

    // --- Points. They are stored before anybody is asked, and wait there for a network.
    virtual Task<Result<bool>> SubmitScore(MatchPtr match, int64_t score) = 0;
    virtual bool AddScoreToSubmit(const MatchPtr& match, int64_t score) = 0;  // false: it takes none any more
    virtual bool HasScoreForSubmit(const MatchPtr& match) const = 0;
    virtual Task<Result<bool>> SubmitAllScores(MatchPtr match) = 0;  // also few of them

    // --- What is stored
    virtual MatchPtr GetMatch(const std::string& type) = 0;  // null: none
    bool HasMatch(const std::string& type) { return GetMatch(type) != nullptr; }
    virtual void UpdatePlayerRank(const MatchPtr& match, int rank) = 0;
    virtual void FinishMatch(const MatchPtr& match) = 0;

    // What else requests tell of the player. One for each type.
    virtual void AddAttributesHandlerToTournamentType(const std::string& type, const AttributesHandler& handler) = 0;
    virtual void RemoveAttributesHandlerToTournamentType(const std::string& type) = 0;

    // --- Lets the events look for tournaments, again and again after so many seconds
    virtual void ScheduleGameEventsUpdate(int seconds, bool now) = 0;
    virtual void StopGameEventsUpdate() = 0;
    virtual void ForceGameEventsUpdate() = 0;  // now, and then after a whole period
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
    Task<DeduzUrazod::RequestResult> LookForUnheardScore(MatchPtr match);
    std::optional<MatchPtr> BeginMatch(const Tournament& tournament, const DeduzUrazod::PlayerAttributes& attributes,
                                       const Json& answer);
    bool IsCurrent(const MatchPtr& match) const;
    void SaveMatch(const MatchPtr& match) const;
    DeduzUrazod::PlayerAttributes GetAttributes(const std::string& type) const;
    void UpdateGameEvents();

    std::shared_ptr<DeduzUrazod::IGameOnManager> service_ = DeduzUrazod::Container::Get<DeduzUrazod::IGameOnManager>();
    std::map<std::string, MatchPtr> matches_;  // that were looked up; null: there is none
    std::map<std::string, AttributesHandler> handlers_;
    Task<Result<bool>> submission_;  // one at a time
    int merges_ = 0;                 // how often all that waited was sent together
};

}  // namespace Game
