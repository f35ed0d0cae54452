#include "game/rewards/loot_box_manager.h"

#include "engine/database/data_access.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

using DeduzUrazod::Into;

std::string NameOf(LootBoxType type) {
    switch (type) {
        case LootBoxType::Reward1: return "tournament_reward1";
        case LootBoxType::Reward2: return "tournament_reward2";
        case LootBoxType::Reward3: return "tournament_reward3";
        case LootBoxType::Reward4: return "tournament_reward4";
        case LootBoxType::GiftReward: return "tournament_gift_reward";
        case LootBoxType::Undefined: break;
    }
    return "chest1_reward";
}

}  // namespace

LootBoxManager::LootBoxManager() : boxes_(DeduzUrazod::InGlobalValue("lootboxes_data")) {}

std::shared_ptr<LootBox> LootBoxManager::CreateLootBox(LootBoxType type, const std::string& source) {
    return CreateLootBox(NameOf(type), source);
}

std::shared_ptr<LootBox> LootBoxManager::CreateLootBox(const std::string& name, const std::string& source) {
    try {
        DeduzUrazod::LuaScriptHelper boxes("lootboxes/lb_empty.lua");
        std::shared_ptr<LuaTable> table;
        if (!boxes.LuaObject || !boxes.CallFunction("extern_GetLootbox", Into(table), name) || !table)
            throw std::runtime_error("Something wrong with function 'extern_GetLootbox'!");
        return std::make_shared<LootBox>(table, source);
    } catch (const std::exception& error) {
        LogError(
            fmt::format("LootBoxManager: Couldn't create lootbox '{}', source: {}! {}", name, source, error.what()));
        return {};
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
    if (AddLootBox(box)) onComplete();
}

void LootBoxManager::ReceiveContent(const std::shared_ptr<LootBox>& box) {
    box->ReceiveContent();
    boxes_.Save();
}

void LootBoxManager::Describe() {
    Class<LootBoxManager> c("Game.LootBoxManager");
    c.bases<ILootBoxManager>();
    c.constructor<>();
}

}  // namespace Game
