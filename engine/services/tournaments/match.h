// The player's participation in a tournament. It is stored as JSON until the tournament is over, together with scores
// that the service hasn't received yet. Derived classes may store more.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/services/tournaments/tournament.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class Match {
  public:
    virtual ~Match() = default;
    virtual bool Local() const { return false; }                         // true if it also implements IMatchLocal
    virtual std::optional<int> SendScoreMinLimit() const { return {}; }  // smaller scores wait until there is more
    // Called when the player has just entered the tournament.
    virtual void Initialize(const std::string& id, const std::string& metadata, const Tournament& tournament,
                            const PlayerAttributes& attributes);

    void AddScoreToSubmit(int64_t score) { ScoresToSubmit.push_back(score); }
    void ScoreSent(int64_t score);  // removes it from ScoresToSubmit
    bool SetRank(int rank);         // returns whether it changed
    // Merges all waiting scores into one, as the tournament counts them. Returns the number of scores that wait now: 0
    // or 1. If the way of counting is unknown, logs an error, drops the scores and returns -1.
    int MergeScores();
    static void Describe();

    std::string Id, TournamentId;
    int PlayerRank = 0;  // 0: unknown
    int64_t DateEnd = 0;
    std::string ScoreType, WinType, Stat;
    bool CanEnter = false;  // true while scores are accepted
    PlayerAttributes Attributes;
    std::vector<int64_t> ScoresToSubmit;
    std::optional<int64_t> LastScore;
    // These two prevent cumulative scores from being counted twice.
    std::optional<int64_t> UnconfirmedScore;  // sent, but not confirmed yet
    int64_t CountedScore = 0;                 // total that the service has confirmed
    std::string Metadata;                     // rewards for intermediate scores, as sent by the service
    std::vector<PrizeBundle> Prizes;
};

// A match against bots. What the service would store is kept on the device.
class IMatchLocal {
  public:
    virtual ~IMatchLocal() = default;
    virtual const std::string& GameEventName() const = 0;
    virtual Leaderboard GetLeaderboard() const = 0;
    virtual void SubmitScore(int64_t score) = 0;  // adds it to the player's score, removes it from ScoresToSubmit
    // Lets the bots play until `currentTime`. Returns false if their scores can't be determined yet.
    virtual bool UpdateLocalScores(DateTime currentTime) = 0;
    virtual void Finish() = 0;  // deletes the bots' stored data
};

}  // namespace DeduzUrazod
