/*
 * Connects the event button to the piggy bank: it accepts only that event, and shows the balance
 * against the second limit.
 */
#include "game/events/piggy_bank/piggy_bank_button.h"

#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

bool PiggyBankButton::IsMatchingEvent(const IGameEventInfo& event) const {
    return IsMatching<GameEventPiggyBankInfo>(event);
}

void PiggyBankButton::UpdateInfo() {
    // The cast to a reference throws for any other type, so this relies on IsMatchingEvent().
    const auto& bank = dynamic_cast<const GameEventPiggyBankInfo&>(*EventInfo());
    ShowProgress(bank.Value(), bank.Limit2());
}

void PiggyBankButton::Describe() {
    Class<PiggyBankButton> c("Game.GameEvents.PiggyBankButton");
    c.bases<GameEventButtonWithInfo>();
}

}  // namespace Game::GameEvents
