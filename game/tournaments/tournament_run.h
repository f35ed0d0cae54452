// What the tournament service decides about one run of a tournament event: the leaderboard, the end and the player's
// rank. The event replaces this object at the end of each run. That cancels its tasks, so that no late response can
// change the next run.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>

#include "game/tournaments/rank_prizes.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class TournamentEvent;

enum class SearchTournamentState { Success = 0, NetworkError = 1, TournamentNotFound = 2, TournamentFinished = 3 };

struct TournamentTable {
    SearchTournamentState state = SearchTournamentState::NetworkError;
    Leaderboard leaderboard = {};
    std::optional<LeaderboardItem> player = {};  // nullopt until the player has points
};

class TournamentRun final : public Owner {
  public:
    using MatchPtr = std::shared_ptr<Match>;
    explicit TournamentRun(TournamentEvent& event) : event_(event) {}

    Task<> Submit(int64_t score);
    Task<TournamentTable> MakeRequests();
    std::shared_ptr<Reward> GetReward(int rank);  // null if none

    // Determines the player's rank, then completes the event. To be called wherever it may first be noticed that the
    // run is over; further calls have no effect.
    void End();
    void EndNow();  // regardless of the server's clock
    bool IsEnding() const { return !ending_.IsDone(); }
    // Sets the timer by the server's clock. Returns false and leaves it unchanged if that can't be reached.
    Task<bool> SyncTimer(MatchPtr match);
    // In the final leaderboard, once known.
    const std::optional<LeaderboardItem>& PlayerEntry() const { return playerEntry_; }

  private:
    bool UpdateBots(Match& match) const;
    Task<TournamentTable> LoadTable(MatchPtr match, bool isFinal);
    Task<> Ending();
    Task<bool> SyncWithService(MatchPtr match);
    Task<bool> FindPlayerEntry(MatchPtr match);

    TournamentEvent& event_;
    std::optional<RankPrizes<Reward>> prizes_;
    bool isMissingLogged_ = false;  // each row of a table asks for its prize
    std::optional<LeaderboardItem> playerEntry_;
    bool mustEnd_ = false;
    Task<> ending_;
};

}  // namespace Game::GameEvents
