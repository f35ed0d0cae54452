/*
 * Translates currencies to keys, icons and shop windows and back, using tables indexed by the
 * enumerator's number, so their order must match CurrencyType.
 */
#include "game/economy/currency.h"

#include <fmt/format.h>

#include "platform/base/texts.h"
#include "platform/types/types.h"

namespace Game {

std::string_view CurrencyKey(CurrencyType currency) {
    constexpr std::string_view keys[] = {"", "energy", "event_energy", "diamonds", "gold", "xp_points"};
    // A negative number becomes a huge index here, so the single comparison below covers both
    // ends.
    const auto index = static_cast<size_t>(currency);
    return index < std::size(keys) ? keys[index] : "";
}

CurrencyType CurrencyByName(std::string_view key) {
    // The search leaves out Unknown, so an empty key finds nothing.
    const auto found = std::ranges::find_if(
        AllCurrencies, [key](CurrencyType currency) { return EqualIgnoringCase(CurrencyKey(currency), key); });
    return found == std::end(AllCurrencies) ? CurrencyType::Unknown : *found;
}

std::string CurrencyIcon(CurrencyType currency) { return fmt::format("{}_icon", CurrencyKey(currency)); }

std::string ShopOf(CurrencyType currency) {
    // XpPoints is 5, just past the end of this table, and so has no shop.
    constexpr const char* names[] = {"", "WinBuyEnergy", "WinBuyEventEnergy", "WinShop", "WinDecorEarnCoins"};
    const auto index = static_cast<size_t>(currency);
    return index < std::size(names) ? names[index] : "";
}

std::string CurrencyValue::ToString() const {
    return fmt::format("{} = {}", EnumerationText(typeOf<CurrencyType>, static_cast<int>(Currency)), Value);
}

}  // namespace Game
