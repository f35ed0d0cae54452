/*
 * Turns an order's gold into event points; an order without a reward gives 0.
 */
#include "game/events/order_points.h"

#include <cmath>

#include "game/rewards/reward.h"

namespace Game::GameEvents {

int PointsFor(const MergeGames::BaseTask& order) {
    const int gold = order.Reward() ? order.Reward()->AmountOf(CurrencyType::Gold) : 0;
    // Both formulas meet at 50 gold: log10(100) is 2, and 5 * 10 is 50. Above that, points come in
    // multiples of 5.
    return gold < 50 ? gold : 5 * static_cast<int>(std::nearbyint(5 * std::log10(2.0 * gold)));
}

}  // namespace Game::GameEvents
