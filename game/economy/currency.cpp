#include "game/economy/currency.h"

#include "engine/database/data_access.h"

namespace Game {

using DeduzUrazod::DataAccess;

std::string_view CurrencyKey(CurrencyType currency) {
    constexpr std::string_view keys[] = {"", "energy", "event_energy", "diamonds", "gold", "xp_points"};
    return keys[static_cast<int>(currency)];
}

int64_t Balance(CurrencyType currency) { return DataAccess::GlobalValueGetAs<int64_t>(CurrencyKey(currency)); }

bool ChangeBalance(CurrencyType currency, int64_t by) {
    return DataAccess::GlobalValueSet(CurrencyKey(currency), std::max<int64_t>(Balance(currency) + by, 0));
}

}  // namespace Game
