#pragma once
#include <cstddef>
#include <string>
#include <vector>

#include "game/events/marathons/marathon_event.h"

namespace Game::GameEvents {

// Finn's Parcels: a chain of parcels, some of them free, the others for sale.
class GameEventRewardsMarathonInfo final : public MarathonEvent {
  public:
    GameEventRewardsMarathonInfo() : MarathonEvent("event_rewards_marathon") {}
    const std::string& Sku(int itemIndex) const { return skus_[static_cast<size_t>(itemIndex)]; }  // empty if free
    static void Describe();

  protected:
    const char* WindowName() const override { return "WinRewardsMarathon"; }
    void ReadSettings() override;
    bool AvailableInEndlessMode() const override { return false; }

  private:
    std::vector<std::string> skus_;
};

}  // namespace Game::GameEvents
