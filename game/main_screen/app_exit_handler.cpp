/*
 * Handles the back key in two ways: AppExitHandler shows a message after the first press and quits
 * on the second, while EscKeyHandler closes a close-up or clicks its button.
 */
#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/main_screen/main_screen.h"
#include "platform/app/app.h"
#include "platform/base/frame.h"
#include "platform/input/input.h"
#include "platform/types/describe.h"

namespace Game {

void AppExitHandler::ResetState() {
    timer_ = -1;
    exitMessage_->SetActive(false);
}

void AppExitHandler::OnUpdate() {
    constexpr float timeout = 2;  // seconds
    if (!Host().GetInParents<MainScreen>()->QuitsOnBack()) return ResetState();
    // Runs before the key is read, so a press in the frame that reaches the limit counts as a
    // first one: 1.99 + 0.02 resets the timer, then the press starts it at 0.
    if (timer_ >= 0 && (timer_ += ThisFrame().realStep) >= timeout) ResetState();
    if (!AppGlobal::UserControlsEnabled() || !TheInput().WasPressed(Key::Escape)) return;
    if (timer_ >= 0) return app::TheApp().Quit();
    timer_ = 0;
    exitMessage_->SetActive(true);
}

void AppExitHandler::Describe() {
    Class<AppExitHandler> c("Game.AppExitHandler");
    c.bases<Component>();
    c.parts<&AppExitHandler::exitMessage_>();
}

void EscKeyHandler::OnUpdate() {
    if (!TheInput().WasPressed(Key::Escape) || !AppGlobal::UserControlsEnabled()) return;
    const auto* scene = Host().GetInParents<SceneBase>();
    // Returning before Reset() leaves the key press to other handlers.
    if (!scene || !scene->InFocus() || !button_->IsUsableNow()) return;
    TheInput().Reset();  // the scene below a close-up must not receive the same key
    const auto scenes = Container::Get<IScenesManager>();
    if (scenes->IsCloseup())
        scenes->CloseCloseup();
    else
        button_->Click();
}

void EscKeyHandler::Describe() {
    Class<EscKeyHandler> c("Game.EscKeyHandler");
    c.bases<Component>();
    c.parts<&EscKeyHandler::button_>();
}

}  // namespace Game
