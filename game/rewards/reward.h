// A reward and the reason for it. Granted by ICurrencyHelper.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/rewards/reward_item.h"
#include "platform/types/json.h"

namespace pond {
class LuaTable;
}

namespace Game {

class Reward {
  public:
    explicit Reward(std::string source = {}) : source_(std::move(source)) {}
    // Reads {gold = 50, mg_items = {ab3 = 2}}, or the same as strings, from links and prizes: {"gold", "50"},
    // {"mg_items", "ab3=2"}. Logs an error for an entry that can't be read, and skips it. reward_forms.cpp has all
    // forms.
    Reward(const std::shared_ptr<LuaTable>& table, std::string source = {});
    Reward(const std::map<std::string, std::string>& data, std::string source);
    // Reads the inside of such a table from a text of plain values, "gold = 50", without executing it. Throws
    // std::invalid_argument for any other text.
    static Reward FromTableText(std::string_view text, std::string source);
    virtual ~Reward() = default;

    const std::string& Source() const { return source_; }
    bool IsEmpty() const { return items_.empty(); }
    const RewardItems& Items() const { return items_; }
    RewardItems GetSortedItems() const;  // in display order
    int AmountOf(CurrencyType currency) const;
    template <class T>
    std::vector<std::shared_ptr<T>> GetFilteredItems() const {
        std::vector<std::shared_ptr<T>> found;
        for (const auto& item : items_) {
            if (auto kind = std::dynamic_pointer_cast<T>(item)) found.push_back(std::move(kind));
        }
        return found;
    }

    // Adds the amount to an existing item of the same kind. Returns false and logs an error if `item` is invalid.
    virtual bool AddItem(const std::shared_ptr<IRewardItem>& item);
    void AddReward(const Reward& other);
    bool AddCurrency(CurrencyType currency, int value) { return AddCurrency(CurrencyValue{currency, value}); }
    bool AddCurrency(CurrencyValue value);
    bool AddInfiniteEnergy(int seconds);
    bool AddLootbox(LootBoxType type, int quantity);
    bool AddLootbox(const std::string& name, int quantity);
    bool AddMergeGameItem(const std::string& itemKey, int count);
    bool AddGameEventCurrency(const std::string& eventName, int value);
    bool AddGameEventCurrency(GameEventType eventType, int value);
    bool AddTrophy(int rank);

    std::string GetFormattedString() const;  // icons and amounts of the currencies, for texts
    std::string GetJsonForAnalytics() const;
    std::string ToString() const;  // for the log

    static void Describe();

  protected:
    void Read(const std::shared_ptr<LuaTable>& table);
    void Read(const std::map<std::string, std::string>& data);

  private:
    bool ReadEntry(const Value& key, const Value& value);  // false if it wasn't understood
    bool ReadNamed(const std::string& key, const Value& value);
    void ReadLootboxes(const Value& value);
    bool ReadMergeGameItems(const std::vector<std::pair<Value, Value>>& entries);
    void ReadEventCurrency(const Value& value);

    void ItemsToJson();
    void ItemsFromJson();

    std::string source_;
    RewardItems items_;
    Json stored_;  // the items, only during serialisation
};

// Holds a single kind of item, and refuses any other.
class SingleReward final : public Reward {
  public:
    SingleReward() = default;
    explicit SingleReward(std::string source) : Reward(std::move(source)) {}
    SingleReward(const std::shared_ptr<LuaTable>& table, std::string source);
    SingleReward(const std::map<std::string, std::string>& data, std::string source);

    bool AddItem(const std::shared_ptr<IRewardItem>& item) override;
    std::shared_ptr<IRewardItem> GetItem() const { return IsEmpty() ? nullptr : Items()[0]; }
    // Logs an error and returns null if the item is of another kind.
    template <class T>
    std::shared_ptr<T> GetItem() const {
        auto item = std::dynamic_pointer_cast<T>(GetItem());
        if (!item && !IsEmpty()) LogOtherKind(typeOf<T>);
        return item;
    }

  private:
    void LogOtherKind(const Type& expected) const;
};

// The reward for reaching a level, from the configuration's script. Null if there is none.
std::shared_ptr<Reward> LevelReward(int level);

void DescribeRewards();

}  // namespace Game
