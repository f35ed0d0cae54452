#include "game/events/piggy_bank/piggy_bank_button.h"

#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// Diamonds are added on the merge board, while this button isn't visible.
void PiggyBankButton::OnEnabled() {
    if (EventInfo()) UpdateInfo();
}

bool PiggyBankButton::IsMatchingEvent(const IGameEventInfo& event) const {
    return IsMatching<GameEventPiggyBankInfo>(event);
}

void PiggyBankButton::UpdateInfo() {
    const auto& bank = dynamic_cast<const GameEventPiggyBankInfo&>(*EventInfo());
    ShowProgress(bank.Value(), bank.Limit2());
}

void PiggyBankButton::Describe() {
    Class<PiggyBankButton> c("Game.GameEvents.PiggyBankButton");
    c.bases<GameEventButtonWithInfo>();
}

}  // namespace Game::GameEvents
