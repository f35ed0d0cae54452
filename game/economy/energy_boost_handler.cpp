/*
 * Works out from the remote settings and the player's level whether the energy boost is available,
 * and stores two flags: whether the boost is switched on and whether its tutorial was shown. Apply
 * holds the whole decision; it runs once at construction and again whenever the settings or the
 * level change. The switch doesn't depend on availability: it is stored in any case, but its
 * change is reported only while the boost is available.
 */
#include "game/economy/energy_boost_handler.h"

#include "engine/database/data_access.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "platform/types/describe.h"

namespace Game {

EnergyBoostHandler::EnergyBoostHandler()
    : player_(Container::Get<IPlayerGame>()), stored_(InGlobalValue("energy_booster")) {
    if (!player_) throw std::runtime_error("The energy boost needs the player");
    Apply();
    remote_.OnValueChanged.Add(*this, &EnergyBoostHandler::Apply);
    player_->XpPointsHandler().OnLevelChanged.Add(*this, [this](int) { Apply(); });
}

void EnergyBoostHandler::Apply() {
    // With the default settings, active 1 and startLevel 10, level 9 gives false and level 10
    // gives true.
    const bool isAvailable = remote_->active == 1 && player_->XpPointsHandler().Level() >= remote_->startLevel;
    // The new state is set before the event, so listeners that ask IsAvailable already get it, and
    // an Apply without a change raises nothing.
    if (std::exchange(isAvailable_, isAvailable) != isAvailable) OnChangeAvailability.Raise(isAvailable);
    // Requested again by each Apply while the boost is available, until TutorialShown has stored
    // its flag.
    if (isAvailable && stored_->tutorialShown != 1)
        Container::Get<IWindowsManager>()->PushWindowOnce("WinEnergyBoostHelp");
}

void EnergyBoostHandler::SetBoostEnabled(bool isEnabled) {
    if (isEnabled == BoostEnabled()) return;
    stored_->boostActive = isEnabled;
    stored_.Save();
    if (isAvailable_) OnChangeActivity.Raise(isEnabled);
}

void EnergyBoostHandler::TutorialShown() {
    stored_->tutorialShown = 1;
    stored_.Save();
}

void EnergyBoostHandler::Describe() {
    Class<RemoteSettings> remote("Game.EnergyBoostSettings");
    remote.field("active", &RemoteSettings::active).json("active");
    remote.field("startLevel", &RemoteSettings::startLevel).json("start_level");
    Class<Stored> stored("Game.EnergyBoostStored");
    stored.field("boostActive", &Stored::boostActive).json("b");
    stored.field("tutorialShown", &Stored::tutorialShown).json("t");

    Class<IEnergyBoost> c("Game.IEnergyBoost");
    c.property("IsAvailable", &IEnergyBoost::IsAvailable);
    c.property("BoostEnabled", &IEnergyBoost::BoostEnabled, &IEnergyBoost::SetBoostEnabled);
    c.method("TutorialShown", &IEnergyBoost::TutorialShown);
    c.field("OnChangeAvailability", &IEnergyBoost::OnChangeAvailability);
    c.field("OnChangeActivity", &IEnergyBoost::OnChangeActivity);
    Class<EnergyBoostHandler> handler("Game.EnergyBoostHandler");
    handler.bases<IEnergyBoost>();
    handler.constructor<>();
}

}  // namespace Game
