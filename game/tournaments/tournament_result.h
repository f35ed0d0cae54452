// How a tournament ended. It waits until the player has taken what it brings, however often the game ends before.
#pragma once
#include "game/hud/windows_helper.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

class TournamentResultModel final : public WinModelBase {
  public:
    const char* WindowName() const override { return Window.c_str(); }
    static void Describe();

    std::string Window;
    int Rank = 0;
    int64_t Score = 0;
    std::shared_ptr<Reward> Prize, OnTheWay;  // of the place, and gifts that were reached; null: none
};

}  // namespace Game::GameEvents
