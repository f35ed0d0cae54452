/*
 * Sets up the pause in the constructor and undoes it in the destructor, which looks its services
 * up with Find and tests them, as they may be missing.
 */
#include "game/ads/game_pause.h"

#include "engine/core/container.h"
#include "engine/core/loading_screens.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/kits/phone.h"

namespace Game {

GamePause::GamePause() {
    Container::Get<IScenesManager>()->PushToLostFocus();
    AppGlobal::PauseAllAudio(true);
    const auto screen = Container::Get<ILoadingScreenProvider>()->Current();
    // A screen that is already up belongs to other code, so the flag stays false and the
    // destructor won't hide it.
    coversScreen_ = !screen->IsShown();
    if (coversScreen_) screen->Show(LoadingScreenType::Endless);
    phone::StayAwake(true);
}

// If the run ends during an ad, its services are gone by now.
GamePause::~GamePause() {
    phone::StayAwake(false);
    if (const auto screens = Container::Find<ILoadingScreenProvider>(); screens && coversScreen_) {
        if (screens->Current()->IsShown()) screens->Current()->Hide();
    }
    if (const auto scenes = Container::Find<IScenesManager>()) scenes->PopFromLostFocus();
    AppGlobal::PauseAllAudio(false);
}

}  // namespace Game
