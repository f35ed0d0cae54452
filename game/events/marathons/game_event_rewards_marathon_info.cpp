#include "game/events/marathons/game_event_rewards_marathon_info.h"

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/shop/delivery.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

using namespace DeduzUrazod;

void GameEventRewardsMarathonInfo::ReadEntry(const std::shared_ptr<LuaTable>& entry) {
    MarathonEvent::ReadEntry(entry);
    const auto script = ReadScript();
    const auto items = TableOf(script->LuaObject->Get("items"));
    for (const auto& [key, item] : items->GetData()) {
        const auto table = item.To<std::shared_ptr<LuaTable>>();
        AddReward(table->Get("Reward"));
        std::string& sku = skus_.emplace_back();
        table->Get("Sku").TryTo(sku);
        if (sku.empty()) continue;
        const int index = Count() - 1;
        Container::Get<IDelivery>()->Owns(sku, {*this, [this, index](const Payment& payment) {
            GivePaid(index, index + 1, payment.isRewardGranted);
        }});
    }
    LimitIndex();
}

void GameEventRewardsMarathonInfo::Describe() {
    Class<GameEventRewardsMarathonInfo> c("Game.GameEvents.GameEventRewardsMarathonInfo");
    c.bases<MarathonEvent>();
}

}  // namespace Game::GameEvents
