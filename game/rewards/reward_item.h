// Items of a reward. An item doesn't change once it is in a reward; two of the same thing make a new one. Its
// class tells what it is:
//     if (auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(item)) Show(currency->Value);
#pragma once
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

// Flags.
enum class GameEventType {
    None = 0,
    Standalone = 1,
    Independent = 2,
    GrindInMainGame = 4,
    EndgameTournament = 8,
    Tournament = 16,
};

// How an item is shown, wherever that is.
struct RewardLook {
    std::string sprite;  // empty: there is no such thing
    std::string text;    // "+5"
    int count = 0;       // where only a number has room; 0: one alone, which needs none
};

class IRewardItem {
  public:
    virtual ~IRewardItem() = default;
    virtual RewardItemType ItemType() const = 0;
    virtual std::string GetValidationError() const = 0;  // empty when it is good
    bool IsValid() const { return GetValidationError().empty(); }
    virtual std::string ToString() const = 0;  // for the log: "Gold = 5"
    // For analytics, as a name and a number.
    virtual std::pair<std::string, int> Told() const = 0;
    virtual RewardLook Look() const = 0;
    // To the player, as part of the caller's unit of work. `source`: what for, for analytics.
    virtual void Give(const std::string& source) const = 0;
    // Both together, or null when they aren't the same thing.
    virtual std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const = 0;
};

using RewardItems = std::vector<std::shared_ptr<IRewardItem>>;

class RewardItemCurrency final : public IRewardItem {
  public:
    explicit RewardItemCurrency(CurrencyValue value = {}) : Value(value) {}
    RewardItemType ItemType() const override { return RewardItemType::Currency; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return Value.ToString(); }
    std::pair<std::string, int> Told() const override;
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
    std::pair<std::string, int> Told() const override { return {"inf_energy", Time}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    int Time;  // seconds
};

// Boxes of one type, or by the name that the loot boxes' script knows.
class RewardItemLootbox final : public IRewardItem {
  public:
    RewardItemLootbox() = default;
    RewardItemLootbox(LootBoxType type, int quantity) : Type(type), Quantity(quantity) {}
    // Asks the script which type that is; a name that it doesn't know makes no valid item.
    RewardItemLootbox(std::string table, int quantity);
    RewardItemType ItemType() const override { return RewardItemType::LootBox; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{} = {}", Told().first, Quantity); }
    std::pair<std::string, int> Told() const override;
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    std::string Table;
    LootBoxType Type = LootBoxType::Undefined;
    int Quantity = 0;

  private:
    bool isUnknown_ = false;  // the name
};

class RewardItemMergeGameItem final : public IRewardItem {
  public:
    RewardItemMergeGameItem() = default;
    RewardItemMergeGameItem(std::string key, int count) : Key(std::move(key)), Count(count) {}
    RewardItemType ItemType() const override { return RewardItemType::MergeGameItem; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{}={}", Key, Count); }
    std::pair<std::string, int> Told() const override { return {Key, Count}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;

    std::string Key;
    int Count = 0;
};

// Currency of a live event. The event is told by its name or, without one, by its type.
class RewardItemGameEventCurrency final : public IRewardItem {
  public:
    RewardItemGameEventCurrency() = default;
    RewardItemGameEventCurrency(std::string eventName, int value) : EventName(std::move(eventName)), Value(value) {}
    RewardItemGameEventCurrency(GameEventType eventType, int value) : EventType(eventType), Value(value) {}
    RewardItemType ItemType() const override { return RewardItemType::GameEventCurrency; }
    std::string GetValidationError() const override;
    std::string ToString() const override { return fmt::format("{}={}", EventText(), Value); }
    std::pair<std::string, int> Told() const override { return {EventText(), Value}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem& other) const override;
    std::string IconName() const;  // empty when there is no such event, or none that counts something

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
    std::pair<std::string, int> Told() const override { return {"trophy_item", Rank}; }
    RewardLook Look() const override;
    void Give(const std::string& source) const override;
    std::shared_ptr<IRewardItem> GetSum(const IRewardItem&) const override { return {}; }  // each stands by itself

    int Rank;
};

// The live events' answers to rewards.
class IEventCurrencies {
  public:
    virtual ~IEventCurrencies() = default;
    // The picture of what the event counts; empty when there is no such event, or none that counts something.
    virtual std::string CurrencyIcon(const RewardItemGameEventCurrency& item) const = 0;
    virtual bool IsOn(const RewardItemGameEventCurrency& item) const = 0;  // else nobody would count it
    // For the event, if it is on.
    virtual void Receive(const RewardItemGameEventCurrency& item) = 0;
    Event<> OnEventsChanged;  // one has begun or ended
};

}  // namespace Game
