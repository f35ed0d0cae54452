/*
 * Registers the reward types under names such as "Game.RewardItemCurrency", along with their
 * constructors, properties and JSON keys. DescribeRewards() is the entry point: it describes the
 * enumerations and the base class IRewardItem, then the kinds of items derived from it, and then
 * lets Reward, LootBox, LootBoxManager and CurrencyHelper describe themselves. The item kinds here
 * start in DescribeItem(), which ties each class to the base and to its RewardItemType.
 */
#include "game/economy/player.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/loot_box_manager.h"
#include "platform/types/describe.h"

using namespace Game;

namespace {

void DescribeItems() {
    Enumeration<RewardItemType> type("Game.RewardItemType");
    type.value("Currency", RewardItemType::Currency);
    type.value("InfiniteEnergy", RewardItemType::InfiniteEnergy);
    type.value("LootBox", RewardItemType::LootBox);
    type.value("MergeGameItem", RewardItemType::MergeGameItem);
    type.value("GameEventCurrency", RewardItemType::GameEventCurrency);
    type.value("TrophyItem", RewardItemType::TrophyItem);

    Enumeration<GameEventType> event("Game.GameEventType");
    event.value("None", GameEventType::None);
    event.value("Standalone", GameEventType::Standalone);
    event.value("Independent", GameEventType::Independent);
    event.value("GrindInMainGame", GameEventType::GrindInMainGame);
    event.value("EndgameTournament", GameEventType::EndgameTournament);
    event.value("Tournament", GameEventType::Tournament);

    Class<IRewardItem> item("Game.IRewardItem");
    item.property("ItemType", &IRewardItem::ItemType);
    item.property("IsValid", &IRewardItem::IsValid);
    item.method("GetValidationError", &IRewardItem::GetValidationError);
    item.method("ToString", &IRewardItem::ToString);
    item.method("GetSum", &IRewardItem::GetSum);
    // Null is never equal, and an object equals itself without further checks. Two different
    // objects count as equal if GetSum() gives a result that tests true.
    item.method("Equals", +[](const IRewardItem& one, const IRewardItem* other) {
        return other && (&one == other || one.GetSum(*other));
    }).optional();
    // The name becomes the key: if ForAnalytics() returns "gold" and 5, the text is an object with
    // the single entry gold = 5.
    item.method("GetJsonForAnalytics", +[](const IRewardItem& item) {
        const auto [name, amount] = item.ForAnalytics();
        return Json(Json::Object{{name, amount}}).ToText();
    });
}

// The caller adds constructors and fields to the returned description. jsonKind() gets the number
// of the enumerator and not its name, so renumbering RewardItemType changes what is tied to the
// class.
template <class T>
Class<T> DescribeItem(const char* name, RewardItemType type) {
    Class<T> c(name);
    c.template bases<IRewardItem>();
    c.jsonKind("ItemType", static_cast<int>(type));
    return c;
}

// All but RewardItemGameEventCurrency: game/events describes that one, since it leads to the event.
void DescribeItemKinds() {
    auto currency = DescribeItem<RewardItemCurrency>("Game.RewardItemCurrency", RewardItemType::Currency);
    currency.constructor<CurrencyType, int>();
    currency.constructor<CurrencyValue>();
    currency.property("CurrencyValue", &RewardItemCurrency::Value);
    currency.property("Type", +[](RewardItemCurrency& item) { return item.Value.Currency; });
    currency.property("Value", +[](RewardItemCurrency& item) { return item.Value.Value; });
    // The same member as the property CurrencyValue above, described again as the field that JSON
    // holds under "value".
    currency.field("value", &RewardItemCurrency::Value).hidden().json("value").always();
    auto energy = DescribeItem<RewardItemInfEnergy>("Game.RewardItemInfEnergy", RewardItemType::InfiniteEnergy);
    energy.constructor<int>();
    energy.field("Time", &RewardItemInfEnergy::Time).json("Time").always();
    // A box is built from either a LootBoxType or a string, each with an int. Of the three fields,
    // only Quantity is marked always().
    auto box = DescribeItem<RewardItemLootbox>("Game.RewardItemLootbox", RewardItemType::LootBox);
    box.constructor<LootBoxType, int>();
    box.constructor<std::string, int>();
    box.field("Table", &RewardItemLootbox::Table).json("table");
    box.field("Type", &RewardItemLootbox::Type).json("type");
    box.field("Quantity", &RewardItemLootbox::Quantity).json("quantity").always();
    box.method("CreateLootboxes", &RewardItemLootbox::CreateLootboxes).optional();
    auto item = DescribeItem<RewardItemMergeGameItem>("Game.RewardItemMergeGameItem", RewardItemType::MergeGameItem);
    item.constructor<std::string, int>();
    item.field("Key", &RewardItemMergeGameItem::Key).json("key").always();
    item.field("Count", &RewardItemMergeGameItem::Count).json("count").always();
    auto trophy = DescribeItem<RewardItemTrophy>("Game.RewardItemTrophy", RewardItemType::TrophyItem);
    trophy.constructor<int>();
    trophy.field("Rank", &RewardItemTrophy::Rank).json("rank").always();
}

}  // namespace

void DescribeRewards() {
    Class<XpPointsHandler> levels("Game.XpPointsHandler");
    levels.bases<IXpPointsHandler>();
    // `reward` is assigned in either case: if there is no reward for the level, it becomes null
    // and the result is false.
    levels.staticMethod("TryGetLevelReward", +[](int level, std::shared_ptr<Reward>& reward) {
        reward = LevelReward(level);
        return reward != nullptr;
    });
    DescribeItems();
    DescribeItemKinds();
    Reward::Describe();
    LootBox::Describe();
    LootBoxManager::Describe();
    CurrencyHelper::Describe();
}
