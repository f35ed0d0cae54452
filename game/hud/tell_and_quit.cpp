#include "game/hud/tell_and_quit.h"

#include "platform/app/app.h"
#include "platform/system_ui/system_ui.h"

namespace Game::Windows {

void TellAndQuit(std::string message) {
    static bool isTold = false;
    if (std::exchange(isTold, true)) return;
    system_ui::ShowDialog({.message = std::move(message)}, [](system_ui::DialogAnswer) {
        isTold = false;
        app::TheApp().Quit();
    });
}

}  // namespace Game::Windows
