/*
 * Declares the energy boost service with the two records behind it: settings from the remote
 * configuration, and flags that are saved.
 */
#pragma once
#include <memory>

#include "game/economy/energy_boost.h"
#include "game/settings/remote_config_json.h"
#include "platform/types/persisted_json.h"

namespace Game {

class IPlayerGame;

class EnergyBoostHandler final : public Owner, public IEnergyBoost {
  public:
    EnergyBoostHandler();  // the player must already exist
    bool IsAvailable() const override { return isAvailable_; }
    bool BoostEnabled() const override { return stored_->boostActive == 1; }
    void SetBoostEnabled(bool isEnabled) override;
    void TutorialShown() override;

    static void Describe();

  private:
    struct RemoteSettings {
        int active = 1;
        int startLevel = 10;
    };
    // The integers serve as flags. Readers compare them with 1, so any other number counts as no.
    struct Stored {
        int boostActive = 0;
        int tutorialShown = 0;
    };
    void Apply();

    std::shared_ptr<IPlayerGame> player_;
    RemoteConfigJson<RemoteSettings> remote_{"energy_booster"};
    PersistedJson<Stored> stored_;
    // Result of the last Apply. It starts as false, so the first Apply raises an event only if the
    // boost is available.
    bool isAvailable_ = false;
};

}  // namespace Game
