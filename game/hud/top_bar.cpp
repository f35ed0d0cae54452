#include "game/hud/top_bar.h"

#include "engine/core/container.h"
#include "game/hud/currency_counter.h"
#include "platform/types/describe.h"

namespace Game::Windows {

using DeduzUrazod::Container;

void TopBar::ShowMoney() { Container::Get<UI::ICurrencyUIHandlersManager>()->ResumeUpdate(); }

Object& TopBar::IconOf(CurrencyType currency) {
    return Container::Get<UI::ICurrencyUIHandlersManager>()->GetHandler(currency)->AnimationTarget();
}

void TopBar::Describe() {
    Class<TopBar> c("Game.Windows.TopBar");
    c.bases<Component>();
}

}  // namespace Game::Windows
