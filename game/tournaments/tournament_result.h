// The result of a tournament. Stored until the player has taken the prizes, however often the game restarts before
// that.
#pragma once
#include <cstdint>
#include <memory>
#include <string>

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
    std::shared_ptr<Reward> Prize, OnTheWay;  // for the rank, and gifts not taken before; null if none
};

}  // namespace Game::GameEvents
