#include "game/economy/currency_words.h"

#include <fmt/format.h>

#include "engine/core/text_utils.h"
#include "engine/texts/languages.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"

namespace Game {

std::string InWords(const CurrencyValue& value) {
    const int plural = DeduzUrazod::TextUtils::GetPluralIndex(value.Value, DeduzUrazod::AppLangs::LangCode);
    std::string word = Translated("common", fmt::format("CURRENCY_{}_{}", CurrencyKey(value.Currency), plural));
    if (!word.empty() && word[0] >= 'a' && word[0] <= 'z') word[0] -= 'a' - 'A';
    return Format(Translated("common", "CURRENCY_STRING"), Tools::NumberToString(value.Value), word);
}

}  // namespace Game
