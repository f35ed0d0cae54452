/*
 * Shows a price on a text button and hides the price's panel if the price is zero or negative; the
 * text is set in either case.
 */
#include "game/events/board_game/currency_button.h"

#include "game/settings/tools.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void CurrencyButton::SetPrice(int64_t price) {
    valuePanel_->SetActive(price > 0);
    valueText_->SetText(Tools::NumberToString(price));
}

void CurrencyButton::Describe() {
    Class<CurrencyButton> c("Game.GameEvents.CurrencyButton");
    c.bases<TavroTextButton>();
    c.parts<&CurrencyButton::valuePanel_, &CurrencyButton::valueText_>();
}

}  // namespace Game::GameEvents
