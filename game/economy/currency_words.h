#pragma once
#include <string>

#include "game/economy/currency.h"

namespace Game {

std::string InWords(const CurrencyValue& value);  // "50 Diamonds"

}  // namespace Game
