// How a contest ended for the player: the place, the points, and what that brings, which is granted when the player
// takes it. Its template is made by parts/contest_result.lua.
#pragma once
#include "game/events/win_game_event.h"
#include "game/hud/leaderboard_rows.h"
#include "game/hud/rewards_panel.h"

namespace Game::GameEvents {

class WinContestResult : public WinGameEventInfoAbstract {
  public:
    static void Describe();

  protected:
    void ShowResult(int rank, int64_t score, const Reward& prize);  // an empty one for places without any
    virtual bool TakePrize() = 0;                                   // whether it is stored
    void OnOpenCompleted(bool isForced) override;
    void OnOkPressed() override;

    Ref<UI::RewardsPanel> rewardPanel_;

  private:
    Ref<LeaderboardItemUIRank> rankPanel_;
    Ref<Text> scoreText_, playerNameText_;
    int rank_ = 0;  // 0: there is nothing to tell
};

}  // namespace Game::GameEvents
