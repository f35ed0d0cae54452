#include "game/mining/screen/lua_api.h"

namespace Game::MergeGames::MergeMiner {

TutorialMode LuaApi::GetTutorialMode(const std::string& tutorial, bool isShown) {
    const int mode = GetResult<int>("extern_GetTutorialMode", tutorial, isShown);
    return mode >= 0 && mode <= 4 ? static_cast<TutorialMode>(mode) : TutorialMode::Undefined;
}

void LuaApi::OnFinishUpdateCellInfoAnimation(const BoardItemModel* item, bool forced) {
    Call("extern_OnFinishUpdateCellInfoAnimation", item ? std::make_shared<BoardItemModel>(*item) : nullptr, forced);
}

void LuaApi::OnUnlockItem(const BoardItemModel& item) {
    Call("extern_OnUnlockItem", std::make_shared<BoardItemModel>(item));
}

}  // namespace Game::MergeGames::MergeMiner
