#include "game/events/order_points.h"

#include <cmath>

#include "game/rewards/reward.h"

namespace Game::GameEvents {

int PointsFor(const MergeGames::BaseTask& order) {
    if (!order.Reward()) return 0;
    for (const auto& item : order.Reward()->Items()) {
        const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
        if (!currency || currency->Value.Currency != CurrencyType::Gold) continue;
        const int gold = currency->Value.Value;
        return gold < 50 ? gold : 5 * static_cast<int>(std::nearbyint(5 * std::log10(2.0 * gold)));
    }
    return 0;
}

}  // namespace Game::GameEvents
