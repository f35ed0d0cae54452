// The table of a match against made-up players. Each player is a row of the database; all that an update changes is
// written by one Save().
#pragma once
#include <memory>
#include <optional>

#include "engine/services/tournaments/tournament.h"
#include "game/bots/match_bot.h"

namespace Game {

struct LeaderboardLocalPlayer {
    // A new row. Without a bot it is the player's own.
    LeaderboardLocalPlayer(int dbId, std::string name, std::optional<MatchBot> bot);
    // As it is stored. Throws for a text that isn't one.
    LeaderboardLocalPlayer(int dbId, const std::string& data, const BotPace& pace);

    bool IsPlayer() const { return !Bot; }
    void SetScore(int64_t score) { Set(Score, score); }
    void UpdateRank(int rank) { Set(Rank, rank); }
    void SetFactor(double factor);
    std::string ToJson() const;
    std::string ToString() const;

    int DbId;
    std::string PlayerName, PlayerId;
    int64_t Score = 0;
    int Rank = 0;       // from 1 on; 0: not in the table yet
    double Factor = 1;  // how much of what the bot makes counts
    std::optional<MatchBot> Bot;
    bool IsChanged = false;  // since it was stored

  private:
    template <class T>
    void Set(T& member, T value) {
        IsChanged |= std::exchange(member, value) != value;
    }
};

class LeaderboardLocal {
  public:
    using Player = LeaderboardLocalPlayer;

    explicit LeaderboardLocal(std::vector<Player> players);  // the real one is among them
    LeaderboardLocal(const LeaderboardLocal&) = delete;

    std::vector<Player>& LocalPlayers() { return players_; }       // also those who haven't joined yet
    const std::vector<Player*>& Items() const { return ranked_; }  // best first
    Player* CurrentPlayer() const { return player_; }
    // The player passes those who have fewer points. Who has as many stays ahead until the next Update().
    void SetPlayerScore(int64_t score);
    void Update();  // whoever has joined takes a place
    void Save();
    DeduzUrazod::Leaderboard Shown() const;

  private:
    std::vector<Player> players_;
    std::vector<Player*> ranked_;
    Player* const player_;
};

}  // namespace Game
