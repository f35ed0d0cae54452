// A match that needs no service: the player competes with bots, which join within hours and keep pace. Its owner
// updates the bots before showing the table:
//     match->UpdateLocalScores(TheEnvironment().UtcNow());
//     Show(match->GetLeaderboard());
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/services/tournaments/match.h"
#include "game/bots/leaderboard_local.h"

namespace Game {

class ILtvHelper;
class IPlayerCustomActivityInspector;

class MatchLocalAbstract : public Match, public IMatchLocal {
  public:
    ~MatchLocalAbstract() override;
    bool Local() const override { return true; }
    // Creates all players, and stores them before it returns.
    void Initialize(const std::string& id, const std::string& metadata, const Tournament& tournament,
                    const PlayerAttributes& attributes) override;

    const std::string& GameEventName() const override { return gameEventName_; }
    Leaderboard GetLeaderboard() const override;
    void SubmitScore(int64_t score) override;
    bool UpdateLocalScores(DateTime currentTime) override;
    void Finish() override;

    // The owner sets the two values below until the first update. Afterwards, scripts may have changed them.
    bool HasUpdated() const { return isReady_; }
    // In the first run of an event, the bots ahead keep the player's pace.
    void SetBeginnersHelp(bool isFirstTime) { beginnersHelp_ = isFirstTime; }
    // Bots join with at least as many points as the player needs.
    void SetMinScoreToJoin(int64_t score) { minScoreToJoin_ = score; }
    static void Describe();

  protected:
    using Player = LeaderboardLocalPlayer;
    struct Gain {
        int64_t points;
        double remainder;  // of what was made, not counted yet
    };

    MatchLocalAbstract(const BotPace& pace, std::string gameEventName);
    void Begin(DateTime start);

    virtual bool LateInit();  // false while data that the points depend on isn't available
    // Turns what was made into points. Returns nullopt if that isn't enough yet; the amount then keeps growing.
    virtual std::optional<Gain> Count(const Player& player, double made) = 0;

  private:
    struct Names;
    void Restore();
    Player MakeBot(int64_t dbId, const Names& names, DateTime start) const;
    void AdjustPace(DateTime now);
    void SetFactors(int worst, int best, double multiplier);
    void ResetFactors(int worst, int best);
    static void LogBots();

    const BotPace* pace_;
    std::string gameEventName_;
    int playersNumber_ = 20;  // including the real one
    std::shared_ptr<LeaderboardLocal> players_;
    bool beginnersHelp_ = false;
    int64_t minScoreToJoin_ = 0;

    bool isReady_ = false;
    int weeklyDiamonds_ = 0;  // spending this much per week counts as a lot
    std::shared_ptr<ILtvHelper> purchases_;
    std::shared_ptr<IPlayerCustomActivityInspector> activity_;
};

}  // namespace Game
