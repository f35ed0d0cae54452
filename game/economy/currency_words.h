#pragma once
#include <string>
#include <string_view>

#include "game/economy/currency.h"

namespace Game {

std::string InWords(const CurrencyValue& value);  // "50 Diamonds"
// `word` is the middle of the text's key: "diamonds" for "CURRENCY_diamonds_1".
std::string InWords(int amount, std::string_view word);

}  // namespace Game
