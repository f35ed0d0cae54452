/*
 * Brings the player to the main screen after a trophy is won and starts its animations there. When
 * the player service is registered, RegisterTrophyRoom hooks one helper to its trophy event; each
 * time the event is raised, a detached OnTrophyAdded waits frame by frame, switches the scene if
 * need be and hands over to MainScreen.
 */
#include "game/main_screen/trophy_room.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/main_screen/main_screen.h"
#include "platform/types/describe.h"

namespace Game {

// Whatever else the player has won with the trophy arrives first. They may play on meanwhile, so don't end a drag.
Task<> TrophyRoomHelper::OnTrophyAdded() {
    while (Container::Get<IWindowsManager>()->IsPlayerBusy() ||
           !Container::Get<UI::ICurrencyUIHandlersManager>()->IsQuiet())
        co_await NextFrame();
    const auto scenes = Container::Get<IScenesManager>();
    if (scenes->CurSceneName() != "main_screen") {
        // When the switch doesn't succeed, the animations are skipped and not tried again here.
        const bool hasSwitched = co_await scenes->SwitchScene("main_screen");
        if (!hasSwitched) co_return;
    }
    if (auto* screen = dynamic_cast<MainScreen*>(scenes->CurSceneObject().Get()))
        screen->ShowTrophyAnimations().RunDetached();
}

void TrophyRoomHelper::Describe() {
    Class<TrophyRoomHelper> c("Game.TrophyRoomHelper");
    c.constructor<>();
    c.method("OnTrophyAdded", &TrophyRoomHelper::OnTrophyAdded);
}

void RegisterTrophyRoom() {
    Container::CallOnRegister<IPlayerGame>([](const std::shared_ptr<IPlayerGame>& player) {
        player->OnTrophyAdded.Add([helper = Make<TrophyRoomHelper>()] { helper->OnTrophyAdded().RunDetached(); });
    });
}

}  // namespace Game
