/*
 * Asks the script which tutorial mode applies, and registers the names of the modes for scripts.
 */
#include "game/mining/screen/lua_api.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {

// Accepts the mode's number, too.
TutorialMode LuaApi::GetTutorialMode(const std::string& tutorial, bool isShown) {
    int mode = -1;
    // The range is checked before the cast: 4 becomes EndDragBoard, while 5 or an answer that
    // isn't a number is logged and gives Undefined, which changes nothing.
    if (GetResult<Value>("extern_GetTutorialMode", tutorial, isShown).TryTo(mode) && mode >= 0 && mode <= 4)
        return static_cast<TutorialMode>(mode);
    LogManager::GetLogger("LuaApi").Error("GetTutorialMode. Call function error");
    return TutorialMode::Undefined;
}

void LuaApi::Describe() {
    Enumeration<TutorialMode> mode("Game.MergeGames.MergeMiner.TutorialMode");
    mode.value("Undefined", TutorialMode::Undefined);
    mode.value("None", TutorialMode::None);
    mode.value("DisableDrag", TutorialMode::DisableDrag);
    mode.value("DragBoard", TutorialMode::DragBoard);
    mode.value("EndDragBoard", TutorialMode::EndDragBoard);
}

}  // namespace Game::MergeMiner
