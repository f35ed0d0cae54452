#include "game/shop/bank_manager.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "game/economy/every_day_event.h"

namespace Game {
namespace {

using DeduzUrazod::Container, DeduzUrazod::DataAccess;

struct StoredCounter {
    const char* name;
    bool isDaily;
};
constexpr StoredCounter counters[] = {{"energy_purchase_count", true},
                                      {"energy_ad_purchase_count", true},
                                      {"energy_free_purchase_count", false},
                                      {"event_energy_purchase_count", true},
                                      {"open_bubble_ad_count", true}};

constexpr const StoredCounter& Of(IBankManager::Counter counter) { return counters[static_cast<size_t>(counter)]; }

}  // namespace

bool IBankManager::HasOffers() const {
    using enum ProductGroupType;
    return std::ranges::any_of(std::array{Diamonds, StarterPack, MergeGameItemsShop, BestDeals}, [this](auto type) {
        const auto group = FindGroup(type);
        return group && group->IsActive();
    });
}

BankManager::BankManager() {
    std::shared_ptr<IEveryDayEvent> day;
    if (!Container::TryGet(day)) return;
    day->AddListener("BankManager", [] {
        for (const auto& [name, isDaily] : counters) {
            if (isDaily && DataAccess::GlobalValueGetAs(name, 0) > 0) DataAccess::GlobalValueSet(name, 0);
        }
    });
}

int BankManager::GetCount(Counter counter) const { return DataAccess::GlobalValueGetAs(Of(counter).name, 0); }

void BankManager::SetCount(Counter counter, int count) { DataAccess::GlobalValueSet(Of(counter).name, count); }

}  // namespace Game
