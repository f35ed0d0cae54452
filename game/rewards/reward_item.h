// Items of a reward, with a class for each kind. An item doesn't change once it belongs to a reward; adding the same
// thing creates a new item.
#pragma once
#include <fmt/format.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/economy/currency.h"
#include "platform/base/event.h"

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

// Bit flags.
enum class GameEventType {
    None = 0,
    Standalone = 1,
    Independent = 2,
    GrindInMainGame = 4,
    EndgameTournament = 8,
    Tournament = 16,
};

// How an item is displayed.
struct RewardLook {
    std::string sprite;       // empty if the item doesn't exist
    std::string text;         // "50", "×2" or "30m"
    int count = 0;            // 0 if the text isn't an amount
    CurrencyType currency{};  // Unknown for everything but currencies
};

class IRewardItem {
  public:
    virtual ~IRewardItem() = default;
    virtual RewardItemType ItemType() const = 0;
    virtual std::string GetValidationError() const = 0;  // empty if the item is valid
    bool IsValid() const { return GetValidationError().empty(); }
    virtual std::string ToString() const = 0;  // for the log: "Gold = 5"
    // Name and amount for analytics.
    virtual std::pair<std::string, int> ForAnalytics() const = 0;
    virtual RewardLook Look() const = 0;
    virtual bool IsSuitcase() const { return false; }  // whether it starts the story's next day
    virtual bool HasEffect() const { return true; }    // false for the currency of a live event that isn't active
    // Gives the item to the player, as part of the caller's unit of work. `source` is the reason, for analytics.
    virtual void Give(const std::string& source) const = 0;
    // Returns both combined, or null if they aren't the same thing.
    virtual std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const = 0;
};

using RewardItems = std::vector<std::shared_ptr<IRewardItem>>;

class LootBox;

class RewardItemCurrency final : public IRewardItem {
  public:
    explicit RewardItemCurrency(CurrencyValue value = {}) : Value(value) {}
    RewardItemCurrency(CurrencyType currency, int value) : Value{currency, value} {}
    RewardItemType ItemType() const override { return RewardItemType::Currency; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return Value.ToString(); }
    std::pair<std::string, int> ForAnalytics() const override;
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    CurrencyValue Value;
};

class RewardItemInfEnergy final : public IRewardItem {
  public:
    explicit RewardItemInfEnergy(int seconds = 0) : Time(seconds) {}
    RewardItemType ItemType() const override { return RewardItemType::InfiniteEnergy; }
    std::string GetValidationError() const override;
    std::string ToString() const override;
    std::pair<std::string, int> ForAnalytics() const override { return {"inf_energy", Time}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    int Time;  // seconds
};

// Loot boxes of a type, or with a name defined by the loot boxes' script.
class RewardItemLootbox final : public IRewardItem {
  public:
    RewardItemLootbox() = default;
    RewardItemLootbox(LootBoxType type, int quantity) : Type(type), Quantity(quantity) {}
    // Looks the type up in the script. An unknown name makes the item invalid.
    RewardItemLootbox(std::string table, int quantity);
    RewardItemType ItemType() const override { return RewardItemType::LootBox; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{} = {}", ForAnalytics().first, Quantity); }
    std::pair<std::string, int> ForAnalytics() const override;
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;
    // Creates `Quantity` boxes, 1000 at most; those that the script doesn't define are null.
    std::vector<std::shared_ptr<LootBox>> CreateLootboxes(const std::string& source) const;

    std::string Table;
    LootBoxType Type = LootBoxType::Undefined;
    int Quantity = 0;

  private:
    bool isUnknown_ = false;  // the script doesn't define `Table`
};

class RewardItemMergeGameItem final : public IRewardItem {
  public:
    RewardItemMergeGameItem() = default;
    RewardItemMergeGameItem(std::string key, int count) : Key(std::move(key)), Count(count) {}
    RewardItemType ItemType() const override { return RewardItemType::MergeGameItem; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{}={}", Key, Count); }
    std::pair<std::string, int> ForAnalytics() const override { return {Key, Count}; }
    RewardLook Look() const override;
    bool IsSuitcase() const override { return Key == "bM1" && Count > 0; }
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    std::string Key;
    int Count = 0;
};

// Currency of a live event, which is identified by its name or, without one, by its type.
class RewardItemGameEventCurrency final : public IRewardItem {
  public:
    RewardItemGameEventCurrency() = default;
    RewardItemGameEventCurrency(std::string eventName, int value) : EventName(std::move(eventName)), Value(value) {}
    RewardItemGameEventCurrency(GameEventType eventType, int value) : EventType(eventType), Value(value) {}
    RewardItemType ItemType() const override { return RewardItemType::GameEventCurrency; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{}={}", EventText(), Value); }
    std::pair<std::string, int> ForAnalytics() const override { return {EventText(), Value}; }
    RewardLook Look() const override;
    bool HasEffect() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;
    std::string IconName() const;  // empty if there is no such event, or it has no currency

    std::string EventName;
    GameEventType EventType = GameEventType::None;
    int Value = 0;

  private:
    std::string EventText() const;
};

class RewardItemTrophy final : public IRewardItem {
  public:
    explicit RewardItemTrophy(int rank = 0) : Rank(rank) {}
    RewardItemType ItemType() const override { return RewardItemType::TrophyItem; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("trophy_item={}", Rank); }
    std::pair<std::string, int> ForAnalytics() const override { return {"trophy_item", Rank}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem&) const override { return {}; }  // trophies aren't combined

    int Rank;
};

// How live events handle their currencies in rewards.
class IEventCurrencies {
  public:
    virtual ~IEventCurrencies() = default;
    // Icon of the event's currency; empty if there is no such event, or it has no currency.
    virtual std::string CurrencyIcon(const RewardItemGameEventCurrency& item) const = 0;
    virtual bool IsOn(const RewardItemGameEventCurrency& item) const = 0;  // false: the currency wouldn't be counted
    // Adds the currency to the event if it is active.
    virtual void Receive(const RewardItemGameEventCurrency& item) = 0;
    Event<> OnEventsChanged;  // an event has begun or ended
};

}  // namespace Game
