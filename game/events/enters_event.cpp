/*
 * Connects an announcing window to its event: OnCreated hooks Enter either to the window's closing
 * or to its main button.
 */
#include "game/events/enters_event.h"

#include "game/events/win_game_event.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void EntersEvent::OnCreated() {
    auto& window = *Host().Get<WinGameEventAbstract>();
    if (anyClosing_) return (void)window.OnClosed.Add(*this, &EntersEvent::Enter);
    window.onOkButton = {*this, [this, &window] {
        // Enter gets the event from the window, so it runs before the window is told to close.
        Enter();
        window.Close();
    }};
}

// Does nothing if the event has ended meanwhile.
void EntersEvent::Enter() {
    const Ref<IGameEventInfo>& event = Host().Get<WinGameEventAbstract>()->GameEvent();
    if (event && event->State() != EventState::Inactive) event->OnMainButtonClickAction();
}

void EntersEvent::Describe() {
    Class<EntersEvent> c("Game.GameEvents.EntersEvent");
    c.bases<Component>();
    c.parts<&EntersEvent::anyClosing_>();
}

}  // namespace Game::GameEvents
