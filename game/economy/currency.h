// What the player has and pays with. The numbers are stored and sent.
#pragma once
#include <string_view>

namespace Game {

enum class CurrencyType { Unknown = 0, Energy = 1, EventEnergy = 2, Diamonds = 3, Gold = 4, XpPoints = 5 };

// The name by which scripts, rewards and stored values know it: "gold". Empty for Unknown.
std::string_view CurrencyKey(CurrencyType currency);

struct CurrencyValue {
    CurrencyType Currency = CurrencyType::Unknown;
    int Value = 0;
};

}  // namespace Game
