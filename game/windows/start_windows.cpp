/*
 * Creates the window manager, gives it the scale animation and publishes it in the container,
 * where other code finds it as `IWindowsManager`. It then ranks some queued windows by name.
 */
#include "game/windows/start_windows.h"

#include "engine/ui/windows/window_stack.h"
#include "game/hud/window_scale_animation.h"

namespace Game {

void RegisterWindows() {
    const auto windows = Make<WindowsManager>();
    windows->RegisterAnimator<Windows::WindowScaleAnimation>();
    Container::Register<IWindowsManager>(windows);
    // Of windows that are queued until nothing else is shown.
    static constexpr std::pair<const char*, int> priorities[] = {{"WinAppUpdateReward", 999},
                                                                 {"WinPlayerLevelUp", 100},
                                                                 {"WinDecorLocationCompleted", 100},
                                                                 {"WinMergeMinerIntro", -100},
                                                                 {"WinBoardGameJoin", -100}};
    // Windows are named by strings, so their headers aren't needed here. Equal numbers, such as
    // the two of 100, set no order between those windows.
    for (const auto& [name, priority] : priorities) windows->SetWindowPriority(name, priority);
}

}  // namespace Game
