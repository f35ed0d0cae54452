/*
 * Supplies what sets this pass apart from other pass events: its type flags and the way its energy
 * bonus reaches the player.
 */
#include "game/events/passes/game_event_golden_pass_info.h"

#include "engine/database/data_access.h"
#include "game/economy/player_game.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

GameEventType GameEventGoldenPassInfo::Type() const {
    return static_cast<GameEventType>(static_cast<int>(GameEventType::Independent) |
                                      static_cast<int>(GameEventType::GrindInMainGame));
}

// game_settings.MaxEnergy in app_config.lua adds this value.
void GameEventGoldenPassInfo::SetEnergyBonus(int value) {
    // The value has to be stored before the cap is updated, or the new cap would still be based on
    // the old bonus.
    DataAccess::GlobalValueSet("gp_add_energy", value);
    Container::Get<IPlayerGame>()->EnergyHandler().UpdateEnergyCap();
}

void GameEventGoldenPassInfo::Describe() {
    Class<GameEventGoldenPassInfo> c("Game.GameEvents.GameEventGoldenPassInfo");
    c.bases<PassEvent>();
}

}  // namespace Game::GameEvents
