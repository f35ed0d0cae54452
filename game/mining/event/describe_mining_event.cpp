/*
 * Describes the mining event's settings, the event itself and its button in one call, and defines
 * the button's own description, with GameEventButton as its base.
 */
#include "game/mining/event/game_event_merge_miner_info.h"
#include "game/mining/event/merge_miner_event_button.h"
#include "platform/types/describe.h"

void Game::GameEvents::MergeMinerEventButton::Describe() {
    Class<MergeMinerEventButton> c("Game.GameEvents.MergeMinerEventButton");
    c.bases<GameEventButton>();
}

void DescribeMiningEvent() {
    using namespace Game::GameEvents;
    MergeMinerRemoteSettings::Describe();
    GameEventMergeMinerInfo::Describe();
    MergeMinerEventButton::Describe();
}
