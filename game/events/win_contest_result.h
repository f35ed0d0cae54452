// Base class of windows that show how a tournament or the picnic ended for the player: rank, score and prize, which is
// granted when the player claims it. Its template is built by parts/contest_result.lua.
#pragma once
#include <cstdint>
#include <string>

#include "game/events/win_game_event.h"
#include "game/hud/leaderboard_rows.h"
#include "game/hud/rewards_panel.h"

namespace Game::GameEvents {

class WinContestResult : public WinGameEventInfoAbstract {
  public:
    static void Describe();

  protected:
    void ShowResult(int rank, int64_t score, const Reward& prize);  // `prize` is empty for ranks without one
    void SetPlayerName(const std::string& name);                    // replaces the player's current name, unless empty
    virtual bool TakePrize() = 0;                                   // grants the prize; returns whether that is stored
    void OnOpenCompleted(bool isForced) override;
    void OnOkPressed() override;

    Ref<UI::RewardsPanel> rewardPanel_;

  private:
    Ref<LeaderboardItemUIRank> rankPanel_;
    Ref<Text> scoreText_, playerNameText_;
    int rank_ = 0;  // 0 if there is no result to show
};

}  // namespace Game::GameEvents
