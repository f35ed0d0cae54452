// The currencies of the game. Their numbers are stored and sent to servers.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Game {

enum class CurrencyType { Unknown = 0, Energy = 1, EventEnergy = 2, Diamonds = 3, Gold = 4, XpPoints = 5 };

inline constexpr CurrencyType AllCurrencies[] = {CurrencyType::Energy, CurrencyType::EventEnergy,
                                                 CurrencyType::Diamonds, CurrencyType::Gold, CurrencyType::XpPoints};

// The name of the currency in scripts, rewards and stored values: "gold". Empty for Unknown.
std::string_view CurrencyKey(CurrencyType currency);
CurrencyType CurrencyByName(std::string_view key);  // ignores case; Unknown if there is none
// The picture that stands for the currency in texts and rewards: "gold_icon".
std::string CurrencyIcon(CurrencyType currency);
// The window in which the player can get more of the currency; empty if there is none.
std::string ShopOf(CurrencyType currency);

struct CurrencyValue {
    CurrencyType Currency = CurrencyType::Unknown;
    int Value = 0;
    std::string ToString() const;  // "Gold = 5"
};

}  // namespace Game
