// Boxes with rewards that the player gets unopened. Scripts in "lootboxes" describe them; the boxes that the player was
// given are kept, also after they were paid out.
#pragma once
#include "game/rewards/reward.h"
#include "platform/base/action.h"

namespace Game {

class LootBox {
  public:
    LootBox() = default;
    // {Type = LootBoxType.Reward1, Reward = {gold = 50}}. Throws BadValue for a wrong type.
    LootBox(const LuaTable& data, std::string source);
    LootBox(LootBoxType type, std::shared_ptr<Reward> reward, std::string source);

    LootBoxType Type() const { return type_; }
    const std::string& Source() const { return source_; }
    bool IsValid() const { return isValid_; }  // one whose reward is empty isn't; without any reward it is
    const std::vector<std::shared_ptr<Reward>>& Items() const { return items_; }
    const std::vector<std::shared_ptr<Reward>>& ShuffledItems();  // always in the same order
    std::shared_ptr<Reward> GetReward() const { return items_.empty() ? nullptr : items_[0]; }

    // Grants all that is in it. An empty source is the box's own.
    void ReceiveContent(const std::string& source = {});
    void SendAnalyticsEvent(const std::string& eventName) const;
    std::string GetJsonForAnalytics() const;
    std::string ToString() const;

    static void Describe();

  private:
    bool AddItem(std::shared_ptr<Reward> reward);
    void CheckType();
    void ItemsToJson();
    void ItemsFromJson();

    std::string source_;
    bool purchased_ = false;
    LootBoxType type_ = LootBoxType::Undefined;
    std::vector<std::shared_ptr<Reward>> items_, shuffled_;
    Json stored_;  // the items, while the box is written or read
    bool isValid_ = false;
};

class ILootBoxManager {
  public:
    virtual ~ILootBoxManager() = default;
    // Null, with an error line, when its script doesn't tell what it is. It may still be invalid.
    virtual std::shared_ptr<LootBox> CreateLootBox(LootBoxType type, const std::string& source) = 0;
    virtual std::shared_ptr<LootBox> CreateLootBox(const std::string& name, const std::string& source) = 0;
    // False for null and for an invalid one.
    virtual bool AddLootBox(const std::shared_ptr<LootBox>& box) = 0;
    bool AddLootBox(LootBoxType type, const std::string& source) { return AddLootBox(CreateLootBox(type, source)); }
    // The same, and calls back when the box is the player's.
    virtual void OpenLootBox(const std::shared_ptr<LootBox>& box, const Action<>& onComplete) = 0;
    virtual void ReceiveContent(const std::shared_ptr<LootBox>& box) = 0;
};

}  // namespace Game
