// The currencies of the game. The numbers are stored and sent.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace Game {

enum class CurrencyType { Unknown = 0, Energy = 1, EventEnergy = 2, Diamonds = 3, Gold = 4, XpPoints = 5 };

inline constexpr CurrencyType AllCurrencies[] = {CurrencyType::Energy, CurrencyType::EventEnergy,
                                                 CurrencyType::Diamonds, CurrencyType::Gold, CurrencyType::XpPoints};

// The name by which scripts, rewards and stored values know it: "gold". Empty for Unknown.
std::string_view CurrencyKey(CurrencyType currency);
CurrencyType CurrencyByName(std::string_view key);  // in any case; Unknown when there is none
// The picture that stands for it in texts and rewards: "gold_icon".
std::string CurrencyIcon(CurrencyType currency);
// The window in which the player gets more of it. Empty when there is none.
std::string ShopOf(CurrencyType currency);

struct CurrencyValue {
    CurrencyType Currency = CurrencyType::Unknown;
    int Value = 0;
    std::string ToString() const;  // "Gold = 5"
};

// The player's stored balance of it. Throws when it can't be read.
int64_t Balance(CurrencyType currency);
// Stored at once, as part of the caller's unit of work where there is one. Never below 0.
bool ChangeBalance(CurrencyType currency, int64_t by);

}  // namespace Game
