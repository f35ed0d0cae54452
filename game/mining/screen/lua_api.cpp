#include "game/mining/screen/lua_api.h"

#include "engine/logging/logger.h"

namespace Game::MergeMiner {

TutorialMode LuaApi::GetTutorialMode(const std::string& tutorial, bool isShown) {
    const auto mode = GetResult<std::optional<int>>("extern_GetTutorialMode", tutorial, isShown);
    if (mode && *mode >= 0 && *mode <= 4) return static_cast<TutorialMode>(*mode);
    DeduzUrazod::LogManager::GetLogger("LuaApi").Error("GetTutorialMode. Call function error");
    return TutorialMode::Undefined;
}

void LuaApi::OnFinishUpdateCellInfoAnimation(const BoardItemModel* item, bool forced) {
    Call("extern_OnFinishUpdateCellInfoAnimation", item ? std::make_shared<BoardItemModel>(*item) : nullptr, forced);
}

}  // namespace Game::MergeMiner
