// A match that goes on without a service: the player against made-up ones, who come within hours and keep pace. Whoever
// owns it lets them play before showing the table:
//     match->UpdateLocalScores(TheOutside().UtcNow());
//     Show(match->GetLeaderboard());
#pragma once
#include "engine/services/tournaments/match.h"
#include "game/bots/leaderboard_local.h"

namespace Game {

class ILtvHelper;
class IPlayerCustomActivityInspector;

class MatchLocalAbstract : public DeduzUrazod::Match, public DeduzUrazod::IMatchLocal {
  public:
    ~MatchLocalAbstract() override;
    bool Local() const override { return true; }
    // Makes all players, and stores them before it returns.
    void Initialize(const std::string& id, const std::string& metadata, const DeduzUrazod::Tournament& tournament,
                    const DeduzUrazod::PlayerAttributes& attributes) override;

    const std::string& GameEventName() const override { return gameEventName_; }
    DeduzUrazod::Leaderboard GetLeaderboard() const override;
    void SubmitScore(int64_t score) override;
    bool UpdateLocalScores(DateTime currentTime) override;
    void Finish() override;

    // In a first run those ahead keep the player's pace. The event tells whether it is one.
    void SetBeginnersHelp(bool isFirstTime) { beginnersHelp_ = isFirstTime; }
    // They come in with as many points as the player needs to.
    void SetMinScoreToJoin(int64_t score) { minScoreToJoin_ = score; }
    static void Describe();

  protected:
    using Player = LeaderboardLocalPlayer;
    struct Gain {
        int64_t points;
        double rest;  // of what was made
    };

    MatchLocalAbstract(const BotPace& pace, std::string gameEventName);
    void Begin(DateTime start);

    virtual bool LateInit();  // false: what the points depend on isn't there yet
    // Points for what was made. Nothing when it isn't enough yet: then it adds up.
    virtual std::optional<Gain> Count(const Player& player, double made) = 0;

  private:
    struct Names;
    void Restore();
    Player MakeBot(int dbId, const Names& names, DateTime start) const;
    void Steer(DateTime now);
    void SetFactors(int worst, int best, double multiplier);
    void ResetFactors(int worst, int best);
    static void LogBots();

    const BotPace* pace_;
    std::string gameEventName_;
    int playersNumber_ = 20;  // with the real one
    std::unique_ptr<LeaderboardLocal> players_;
    bool beginnersHelp_ = false;
    int64_t minScoreToJoin_ = 0;

    bool isReady_ = false;
    int weeklyDiamonds_ = 0;  // whoever spends as many a week is easy to be with
    std::shared_ptr<ILtvHelper> purchases_;
    std::shared_ptr<IPlayerCustomActivityInspector> activity_;
};

}  // namespace Game
