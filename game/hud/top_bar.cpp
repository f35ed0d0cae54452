/*
 * Passes requests about money on to the currency handlers' manager in the container: held-back
 * updates and the icon for a currency come from there, not from the bar's own children. The bar
 * itself only switches its canvas order and pointer handling.
 */
#include "game/hud/top_bar.h"

#include "engine/core/container.h"
#include "game/hud/currency_counter.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::Windows {

using DeduzUrazod::Container;

void TopBar::ShowMoney() { Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate(); }

Object& TopBar::IconOf(CurrencyType currency) {
    return Container::Get<UI::ICurrencyUIHandlersManager>()->GetHandler(currency)->AnimationTarget();
}

// The windows' canvas has the order 100 (scenes/ui_windows.lua).
void TopBar::SetTopMost(bool isTopMost) {
    Host().Get<Canvas>()->SetSorting(0, isTopMost ? 110 : 90);
    Host().Get<Group>()->SetTakesPointer(!isTopMost);
}

void TopBar::Describe() {
    Class<TopBar> c("Game.Windows.TopBar");
    c.bases<Component>();
}

}  // namespace Game::Windows
