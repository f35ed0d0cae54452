// A player's part in one tournament. It is stored as JSON until it is over, with the scores that the service hasn't
// heard of yet. Whoever needs more derives from it.
#pragma once
#include "engine/services/tournaments/tournament.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

class Match {
  public:
    virtual ~Match() = default;
    virtual bool Local() const { return false; }                         // then it is an IMatchLocal too
    virtual std::optional<int> SendScoreMinLimit() const { return {}; }  // less isn't sent: it waits for more
    // A tournament that was just entered.
    virtual void Initialize(const std::string& id, const std::string& metadata, const Tournament& tournament,
                            const PlayerAttributes& attributes);

    void AddScoreToSubmit(int64_t score) { ScoresToSubmit.push_back(score); }
    void ScoreSent(int64_t score);  // it needs no longer wait
    bool SetRank(int rank);         // whether it is another one
    // Makes one score of all that wait, as the tournament counts them. 0: none waits. 1: one does. -1, with an error
    // line: nobody knows how this tournament counts, and they are gone.
    int MergeScores();
    static void Describe();

    std::string Id, TournamentId;
    int PlayerRank = 0;  // 0: not known yet
    int64_t DateEnd = 0;
    std::string ScoreType, WinType, Stat;
    bool CanEnter = false;  // while it takes scores
    PlayerAttributes Attributes;
    std::vector<int64_t> ScoresToSubmit;
    std::optional<int64_t> LastScore;
    // Scores that add up mustn't arrive twice.
    std::optional<int64_t> UnheardScore;  // was sent, and no answer has come
    int64_t CountedScore = 0;             // all that the service is known to have
    std::string Metadata;                 // what the service tells of gifts on the way
    std::vector<PrizeBundle> Prizes;
};

// A match against made-up players: what the service would know lies on the phone.
class IMatchLocal {
  public:
    virtual ~IMatchLocal() = default;
    virtual const std::string& GameEventName() const = 0;
    virtual Leaderboard GetLeaderboard() const = 0;
    virtual void SubmitScore(int64_t score) = 0;  // is added to what the player has, and needs no longer wait
    // Lets them play until then. False when that can't be told yet.
    virtual bool UpdateLocalScores(DateTime currentTime) = 0;
    virtual void Finish() = 0;  // removes what is stored of them
};

}  // namespace DeduzUrazod
