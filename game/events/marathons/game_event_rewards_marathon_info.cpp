/*
 * Reads a chain of parcels from a script, each a reward with an optional SKU, and gives scripts a
 * view of them. Rewards and SKUs are kept in two lists that grow together, so one index serves
 * both. The base class handles claims and progress, and a payment reaches it through a callback
 * tied to the parcel's index.
 */
#include "game/events/marathons/game_event_rewards_marathon_info.h"

#include "engine/core/container.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/shop/delivery.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

namespace {

// A parcel as scripts see it.
struct Parcel {
    Reward reward;
    std::optional<std::string> sku;  // none if it is free
};

}  // namespace

void GameEventRewardsMarathonInfo::ReadSettings() {
    MarathonEvent::ReadSettings();
    const auto script = ReadScript();
    const auto items = TableOf(script->LuaObject->Get("items"));
    for (const auto& [key, item] : items->GetData()) {
        const auto table = item.To<std::shared_ptr<LuaTable>>();
        AddReward(table->Get("Reward"));
        std::string& sku = skus_.emplace_back();
        table->Get("Sku").TryTo(sku);
        const int index = Count() - 1;
        Container::Get<IDelivery>()->RegisterOwner(sku, {*this, [this, index](const Payment& payment) {
            // Covers just this parcel: index 3 gives the range [3, 4). If the run stands at
            // another parcel, GivePaid() leaves the progress alone.
            GivePaid(index, index + 1, payment.isRewardGranted);
        }});
    }
    LimitIndex();
}

void GameEventRewardsMarathonInfo::Describe() {
    Class<Parcel> parcel("Game.GameEvents.Parcel");
    parcel.field("reward", &Parcel::reward);
    parcel.field("sku", &Parcel::sku);
    Class<GameEventRewardsMarathonInfo> c("Game.GameEvents.GameEventRewardsMarathonInfo");
    c.bases<MarathonEvent>();
    c.property("Items", +[](const GameEventRewardsMarathonInfo& event) {
        std::vector<std::shared_ptr<Parcel>> parcels;
        for (size_t i = 0; i < event.skus_.size(); i++) {
            parcels.push_back(std::make_shared<Parcel>(event.Rewards()[i]));
            // A free parcel keeps its empty optional, so scripts see no SKU instead of an empty
            // string.
            if (!event.skus_[i].empty()) parcels.back()->sku = event.skus_[i];
        }
        return parcels;
    });
}

}  // namespace Game::GameEvents
