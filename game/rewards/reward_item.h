// What a reward consists of. An item never changes; two of the same thing make a new one. Whoever wants to know what it
// is asks by its class:
//     if (auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get())) Show(currency->Value);
#pragma once
#include "game/economy/currency.h"

class Json;

namespace Game {

enum class RewardItemType {
    Currency = 1,
    InfiniteEnergy = 2,
    LootBox = 3,
    MergeGameItem = 4,
    GameEventCurrency = 5,
    TrophyItem = 6,
};

enum class LootBoxType {
    Undefined = 0,
    Reward1 = 11,
    Reward2 = 12,
    Reward3 = 13,
    Reward4 = 14,
    GiftReward = 15,
};

// Flags.
enum class GameEventType {
    None = 0,
    Standalone = 1,
    Independent = 2,
    GrindInMainGame = 4,
    EndgameTournament = 8,
    Tournament = 16,
};

class IRewardItem {
  public:
    virtual ~IRewardItem() = default;
    virtual RewardItemType ItemType() const = 0;
    virtual std::string GetValidationError() const = 0;  // empty when it is good
    bool IsValid() const { return GetValidationError().empty(); }
    // For the log: "Gold = 5".
    virtual std::string ToString() const = 0;
    // For analytics, as a name and a number.
    virtual std::pair<std::string, int> Told() const = 0;
    // Both together, or null when they aren't the same thing.
    virtual std::shared_ptr<const IRewardItem> GetSum(const IRewardItem& other) const = 0;
};
using RewardItems = std::vector<std::shared_ptr<const IRewardItem>>;

}  // namespace Game
