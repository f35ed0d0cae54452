// The table of a match against bots. Each player is a row of the database; Save() writes all rows that have changed.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/services/tournaments/tournament.h"
#include "game/bots/match_bot.h"

namespace Game {

struct LeaderboardLocalPlayer : LeaderboardItem {
    // Creates a new player: a bot, or the real player if `bot` is empty.
    LeaderboardLocalPlayer(int64_t dbId, std::string name, std::optional<MatchBot> bot);
    // Reads a stored player. Throws if the text is malformed.
    LeaderboardLocalPlayer(int64_t dbId, const std::string& data, const BotPace& pace);

    bool IsPlayer() const { return !Bot; }
    void SetScore(int64_t score) { Set(Score, score); }
    int64_t ScoreWith(int64_t points) const;  // clamped to the valid range, since scripts can set any score
    void UpdateRank(int rank) { Set(Rank, rank); }
    void SetFactor(double factor);
    std::string ToJson() const;
    std::string ToString() const;

    int64_t DbId;
    double Factor = 1;  // applied to what the bot makes
    std::optional<MatchBot> Bot;
    bool IsChanged = false;  // since it was stored

  private:
    template <class T>
    void Set(T& member, T value) {
        IsChanged |= std::exchange(member, value) != value;
    }
};

class LeaderboardLocal : public std::enable_shared_from_this<LeaderboardLocal> {
  public:
    using Player = LeaderboardLocalPlayer;

    explicit LeaderboardLocal(std::vector<Player> players);  // exactly one of them is the real one
    LeaderboardLocal(const LeaderboardLocal&) = delete;

    std::vector<Player>& LocalPlayers() { return players_; }       // including bots that haven't joined yet
    const std::vector<Player*>& Items() const { return ranked_; }  // best first
    Player* CurrentPlayer() const { return player_; }
    // Moves the player past those with fewer points, but not past those with the same score.
    void SetPlayerScore(int64_t score);
    void Update();  // adds the bots that have joined, and ranks all players again
    void Save();
    Leaderboard Shown() const;
    static void Describe();

  private:
    std::shared_ptr<Player> Share(Player& player);

    std::vector<Player> players_;
    std::vector<Player*> ranked_;
    Player* const player_;
};

}  // namespace Game
