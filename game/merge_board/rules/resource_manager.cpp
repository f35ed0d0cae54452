/*
 * Runs the script that defines the merge board's content and keeps what it tells. The constructor
 * needs one successful read before it opens the item properties. Later reads use the same
 * FetchSettings(), which fills new content in place and puts the former back if it fails. The
 * inventory is created on demand from the settings of that moment.
 */
#include "game/merge_board/rules/resource_manager.h"

#include "engine/logging/logger.h"
#include "engine/scripting/lua_script_helper.h"

namespace Game::MergeGames {
namespace {
const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("MergeGameResourceManager");
}

MergeGameResourceManager::MergeGameResourceManager(std::shared_ptr<IDbAccess> dbAccess)
    : dbAccess_(std::move(dbAccess)) {
    if (!FetchSettings()) throw std::runtime_error("The content of the merge board can't be read");
    itemProperties_ = std::make_shared<ItemsPropertiesStorage>(dbAccess_);
}

InventoryRepository& MergeGameResourceManager::Inventory() {
    if (!inventory_) inventory_ = std::make_unique<InventoryRepository>(content_.settings, dbAccess_);
    return *inventory_;
}

bool MergeGameResourceManager::ValidateItem(std::string_view type, int level) const {
    return content_.settings && content_.settings->ValidateItem(type, level);
}

bool MergeGameResourceManager::FetchSettings() {
    // Not shared: the script ends before it.
    const std::shared_ptr<IMergeGameBaseResourceManager> self(std::shared_ptr<void>(), this);
    // While the script runs, items are judged by what it has told so far.
    Content former = std::exchange(content_, {std::make_shared<MergeGameSettings>(*this)});
    const Telling telling(*this);
    DeduzUrazod::LuaScriptHelper script("merge_game/merge_game_resources.lua", self);
    // The blockers are fetched into the settings, so these must be read and validated first. The
    // first failure skips the rest.
    const bool isPlayable = script.LuaObject && script.CallFunction("extern_FetchSettings", content_.settings) &&
                            content_.settings->Validate() &&
                            script.CallFunction("extern_FetchBlockers", content_.settings->Blockers);
    if (isPlayable && script.CallFunction("extern_FetchKeysWithIcons", content_.keysWithIcons) &&
        script.CallFunction("extern_FetchCollections", content_.collections) && !content_.collections.empty()) {
        return true;
    }
    log.Error("FetchSettings. Fetch settings error");
    // Only the constructor's read finds no former settings. There, valid settings with blockers
    // are enough; on a later read the same partial result is dropped for the former content.
    if (isPlayable && !former.settings) return true;  // better without collections than not at all
    content_ = std::move(former);
    return false;
}

}  // namespace Game::MergeGames
