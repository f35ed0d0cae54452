// Loot boxes: rewards that the player receives unopened. Scripts in "lootboxes" define them. Boxes given to the player
// stay stored, even after their contents were granted.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/rewards/reward.h"
#include "platform/base/action.h"

namespace Game {

struct LootBoxConstants {
    static const std::map<LootBoxType, std::string>& Lootbox();  // the name of each type's script
    static std::string GetInfo(LootBoxType type);  // the name, or that of Undefined with an error for an unknown type
};

enum class LootType { Reward = 1 };

// What a loot box contains.
class LootItemReward {
  public:
    explicit LootItemReward(std::shared_ptr<Game::Reward> reward) : Reward(std::move(reward)) {}
    explicit LootItemReward(const std::shared_ptr<LuaTable>& reward);  // as in scripts: {gold = 50}
    LootType ItemType() const { return LootType::Reward; }
    bool IsValid() const { return Reward && !Reward->IsEmpty(); }
    std::string GetValidationError() const { return IsValid() ? "" : "Reward is empty"; }
    std::string GetJsonForAnalytics() const { return Reward ? Reward->GetJsonForAnalytics() : "{}"; }
    std::string ToString() const { return Reward ? Reward->ToString() : ""; }

    const std::shared_ptr<Game::Reward> Reward;
};

class LootBox {
  public:
    using LootItems = std::vector<std::shared_ptr<LootItemReward>>;

    LootBox() = default;
    // Reads {Type = LootBoxType.Reward1, Reward = {gold = 50}}. Throws BadValue for a wrong type.
    LootBox(const std::shared_ptr<LuaTable>& data, std::string source);
    LootBox(LootBoxType type, std::shared_ptr<Reward> reward, std::string source);

    LootBoxType Type() const { return type_; }
    const std::string& Source() const { return source_; }
    bool IsValid() const { return isValid_; }  // false if its reward is empty, but true without any reward
    const LootItems& Items() const { return items_; }
    const LootItems& ShuffledItems();  // in random order, which stays the same
    std::shared_ptr<Reward> GetReward() const { return items_.empty() ? nullptr : items_[0]->Reward; }

    // Grants everything in the box. If `source` is empty, the box's own source is used.
    void ReceiveContent(const std::string& source = {});
    void SendAnalyticsEvent(const std::string& eventName) const;
    std::string GetJsonForAnalytics() const;
    std::string ToString() const;

    static void Describe();

  private:
    bool AddItem(std::shared_ptr<LootItemReward> item);
    void CheckType();
    void ItemsToJson();
    void ItemsFromJson();

    std::string source_;
    bool purchased_ = false;
    LootBoxType type_ = LootBoxType::Undefined;
    LootItems items_, shuffled_;
    Json stored_;  // the items, only during serialisation
    bool isValid_ = false;
};

class ILootBoxManager {
  public:
    virtual ~ILootBoxManager() = default;
    // Returns null and logs an error if the script doesn't define the box. The result may still be invalid.
    virtual std::shared_ptr<LootBox> CreateLootBox(LootBoxType type, const std::string& source) = 0;
    virtual std::shared_ptr<LootBox> CreateLootBox(const std::string& name, const std::string& source) = 0;
    // Returns false for null or an invalid box.
    virtual bool AddLootBox(const std::shared_ptr<LootBox>& box) = 0;
    bool AddLootBox(LootBoxType type, const std::string& source) { return AddLootBox(CreateLootBox(type, source)); }
    // Adds the box like AddLootBox(), and calls `onComplete` once it belongs to the player.
    virtual void OpenLootBox(const std::shared_ptr<LootBox>& box, const Action<>& onComplete) = 0;
    virtual void ReceiveContent(const std::shared_ptr<LootBox>& box) = 0;
};

}  // namespace Game
