/*
 * Writes an amount with its currency in the player's language, choosing the plural form by the
 * amount.
 */
#include "game/economy/currency_words.h"

#include <fmt/format.h>

#include "engine/core/text_utils.h"
#include "engine/texts/languages.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"

namespace Game {

std::string InWords(const CurrencyValue& value) { return InWords(value.Value, CurrencyKey(value.Currency)); }

std::string InWords(int amount, std::string_view word) {
    const int plural = TextUtils::GetPluralIndex(amount, AppLangs::LangCode);
    std::string text = Translated("common", fmt::format("CURRENCY_{}_{}", word, plural));
    // Only a first letter from a to z is raised, by 32: "diamonds" becomes "Diamonds". Other
    // alphabets stay as translated.
    if (!text.empty() && text[0] >= 'a' && text[0] <= 'z') text[0] -= 'a' - 'A';
    return Format(Translated("common", "CURRENCY_STRING"), Tools::NumberToString(amount), text);
}

}  // namespace Game
