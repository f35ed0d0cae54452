/*
 * Fills the merge game's settings, icon keys and collections from a Lua script during
 * construction, and answers item checks from those settings, which are dropped as a whole if any
 * step of the reading fails.
 */
#include "game/merge_board/resource_manager.h"

#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"

namespace Game::MergeGames {

MergeGameResourceManager::MergeGameResourceManager() : settings_(std::make_shared<MergeGameSettings>(*this)) {
    if (FetchSettings()) return;
    DeduzUrazod::LogManager::GetLogger("MergeGameResourceManager").Error("FetchSettings. Fetch settings error");
    // From here on ValidateItem() returns false and Settings() gives null.
    settings_ = nullptr;
}

bool MergeGameResourceManager::ValidateItem(std::string_view type, int level) const {
    return settings_ && settings_->ValidateItem(type, level);
}

bool MergeGameResourceManager::FetchSettings() {
    // Not shared: the script ends before it.
    const std::shared_ptr<IMergeGameBaseResourceManager> self(std::shared_ptr<void>(), this);
    DeduzUrazod::LuaScriptHelper script("merge_game/merge_game_resources.lua", self);
    // The chain stops at the first failure, so blockers are only read into settings that passed
    // Validate(). An empty list of collections counts as a failure too.
    return script.LuaObject && script.CallFunction("extern_FetchSettings", settings_) && settings_->Validate() &&
           script.CallFunction("extern_FetchBlockers", settings_->Blockers) &&
           script.CallFunction("extern_FetchKeysWithIcons", keysWithIcons_) &&
           script.CallFunction("extern_FetchCollections", collections_) && !collections_.empty();
}

}  // namespace Game::MergeGames
