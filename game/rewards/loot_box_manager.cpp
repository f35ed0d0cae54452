/*
 * Creates loot boxes from the scripts in "lootboxes" and keeps the player's boxes in the global
 * value "lootboxes_data". Both CreateLootBox() methods use Create() and turn its exceptions into a
 * log entry and null, which AddLootBox() accepts and answers with false. After a box is added or
 * its contents are granted, `boxes_` is saved.
 */
#include "game/rewards/loot_box_manager.h"

#include "engine/database/data_access.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

// `name` selects a box in a script for many boxes, and `type` replaces the type that the script returns.
std::shared_ptr<LootBox> Create(const std::string& script, const Value& name, const Value& type,
                                const std::string& source) {
    LuaScriptHelper boxes("lootboxes/" + script + ".lua");
    std::shared_ptr<LuaTable> table;
    if (!boxes.LuaObject || !boxes.CallFunction("extern_GetLootbox", Into(table), name) || !table)
        throw std::runtime_error("Something wrong with function 'extern_GetLootbox'!");
    // Has to come before the constructor, which reads "Type" from the table and throws if it is
    // missing or wrong.
    if (!type.IsNothing()) table->Set("Type", type);
    return std::make_shared<LootBox>(table, source);
}

void LogCreationError(const std::string& name, const std::string& source, const std::exception& error) {
    LogError("LootBoxManager: Couldn't create lootbox '{}', source: {}! {}", name, source, error.what());
}

}  // namespace

LootBoxManager::LootBoxManager() : boxes_(InGlobalValue("lootboxes_data")) {}

std::shared_ptr<LootBox> LootBoxManager::CreateLootBox(LootBoxType type, const std::string& source) {
    // For an unknown type this is the script of Undefined. The box still gets the requested type,
    // which LootBox then replaces with GiftReward.
    const std::string script = LootBoxConstants::GetInfo(type);
    try {
        return Create(script, {}, type, source);
    } catch (const std::exception& error) {
        LogCreationError(script, source, error);
        return nullptr;
    }
}

std::shared_ptr<LootBox> LootBoxManager::CreateLootBox(const std::string& name, const std::string& source) {
    try {
        return Create("lb_empty", name, {}, source);
    } catch (const std::exception& error) {
        LogCreationError(name, source, error);
        return nullptr;
    }
}

bool LootBoxManager::AddLootBox(const std::shared_ptr<LootBox>& box) {
    if (!box || !box->IsValid()) return false;
    boxes_->push_back(box);
    boxes_.Save();
    box->SendAnalyticsEvent("lootbox_added");
    return true;
}

void LootBoxManager::OpenLootBox(const std::shared_ptr<LootBox>& box, const Action<>& onComplete) {
    // `onComplete` is not called if the box is null or invalid.
    if (AddLootBox(box)) onComplete();
}

void LootBoxManager::ReceiveContent(const std::shared_ptr<LootBox>& box) {
    // Unlike in AddLootBox(), `box` must not be null here.
    box->ReceiveContent();
    boxes_.Save();
}

void LootBoxManager::Describe() {
    Class<LootBoxManager> c("Game.LootBoxManager");
    c.bases<ILootBoxManager>();
    c.constructor<>();
}

}  // namespace Game
