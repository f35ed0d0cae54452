#include "game/events/board_game/currency_button.h"

#include "platform/base/format.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void CurrencyButton::SetPrice(int64_t price) {
    valuePanel_->SetActive(price > 0);
    valueText_->SetText(Format("{0:N0}", price));
}

void CurrencyButton::Describe() {
    Class<CurrencyButton> c("Game.GameEvents.CurrencyButton");
    c.bases<TavroTextButton>();
    c.parts<&CurrencyButton::valuePanel_, &CurrencyButton::valueText_>();
}

}  // namespace Game::GameEvents
