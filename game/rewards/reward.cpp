/*
 * Collects the items of a reward and turns them into texts for the game, analytics and the log.
 * The typed Add functions build an item and pass it to the virtual AddItem, which validates it and
 * then merges it with a matching item or appends it. SingleReward overrides AddItem, so its limit
 * also holds for the typed functions. Sorting works on a copy and leaves the stored order alone.
 */
#include "game/rewards/reward.h"

#include <algorithm>

#include "engine/logging/logger.h"
#include "engine/scripting/lua_app_config.h"
#include "game/settings/tools.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/json.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("Reward");

// Returns the item's place in display order. Energy, gold and diamonds follow all other currencies.
std::pair<int, int> DisplayOrder(const IRewardItem& item) {
    using enum RewardItemType;
    // The position in this list is the main sort key: 0 for a trophy, 4 for a currency.
    constexpr RewardItemType types[] = {TrophyItem,     MergeGameItem, LootBox,
                                        InfiniteEnergy, Currency,      GameEventCurrency};
    int among = 0;
    if (auto* currency = dynamic_cast<const RewardItemCurrency*>(&item)) {
        constexpr CurrencyType currencies[] = {CurrencyType::Energy, CurrencyType::Gold, CurrencyType::Diamonds};
        const auto* found = std::ranges::find(currencies, currency->Value.Currency);
        // Currencies outside the list get {4, -1}, which sorts before gold's {4, 1}.
        among = found == std::end(currencies) ? -1 : static_cast<int>(found - currencies);
    }
    return {static_cast<int>(std::ranges::find(types, item.ItemType()) - types), among};
}

std::string TypeName(const IRewardItem& item) {
    return EnumerationText(typeOf<RewardItemType>, static_cast<int>(item.ItemType()));
}

}  // namespace

RewardItems Reward::GetSortedItems() const {
    RewardItems sorted = items_;
    // Stable, so items with equal keys, such as two different board items at {1, 0}, stay in
    // stored order.
    std::ranges::stable_sort(sorted, {}, [](const auto& item) { return DisplayOrder(*item); });
    return sorted;
}

int Reward::AmountOf(CurrencyType currency) const {
    // AddItem merges equal currencies, so for items added through it the first match holds the
    // full amount.
    for (const auto& item : GetFilteredItems<RewardItemCurrency>())
        if (item->Value.Currency == currency) return item->Value.Value;
    return 0;
}

bool Reward::AddItem(const std::shared_ptr<IRewardItem>& item) {
    if (const std::string error = item->GetValidationError(); !error.empty()) {
        LogError("{}: Item '{}' is not valid! {}", ClassName(typeid(*this)), TypeName(*item), error);
        return false;
    }
    for (auto& existing : items_) {
        // GetSum returns a new item that takes over the slot: gold 50 plus gold 20 leaves gold 70
        // in the same place, while other holders of the old item still see 50.
        if (auto sum = existing->GetSum(*item)) {
            existing = std::move(sum);
            return true;
        }
    }
    items_.push_back(item);
    return true;
}

void Reward::AddReward(const Reward& other) {
    // Iterating over a copy lets a reward be added to itself, since AddItem changes items_ during
    // the loop.
    for (const auto& item : RewardItems(other.items_)) AddItem(item);
}
bool Reward::AddCurrency(CurrencyValue value) { return AddItem(std::make_shared<RewardItemCurrency>(value)); }
bool Reward::AddInfiniteEnergy(int seconds) { return AddItem(std::make_shared<RewardItemInfEnergy>(seconds)); }
bool Reward::AddLootbox(LootBoxType type, int quantity) {
    return AddItem(std::make_shared<RewardItemLootbox>(type, quantity));
}
bool Reward::AddLootbox(const std::string& name, int quantity) {
    return AddItem(std::make_shared<RewardItemLootbox>(name, quantity));
}
bool Reward::AddMergeGameItem(const std::string& itemKey, int count) {
    return AddItem(std::make_shared<RewardItemMergeGameItem>(itemKey, count));
}
bool Reward::AddGameEventCurrency(const std::string& eventName, int value) {
    return AddItem(std::make_shared<RewardItemGameEventCurrency>(eventName, value));
}
bool Reward::AddGameEventCurrency(GameEventType eventType, int value) {
    return AddItem(std::make_shared<RewardItemGameEventCurrency>(eventType, value));
}
bool Reward::AddTrophy(int rank) { return AddItem(std::make_shared<RewardItemTrophy>(rank)); }

std::string Reward::GetFormattedString() const {
    std::string text;
    for (const auto& item : GetSortedItems()) {
        auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(item);
        if (!currency) {
            LogError("{}.ItemToFormattedString: Item type '{}' is not implemented!", ClassName(typeid(*this)),
                     TypeName(*item));
            continue;
        }
        if (!text.empty()) text += ' ';
        text += fmt::format("<nobr><sprite name=\"{}\"> {}</nobr>", CurrencyIcon(currency->Value.Currency),
                            Tools::NumberToString(currency->Value.Value));
    }
    return text;
}

std::string Reward::GetJsonForAnalytics() const {
    Json json(Json::Object{});
    for (const auto& item : items_) {
        const auto [name, number] = item->ForAnalytics();
        // Keys count up from "1" in stored order: 30 seconds of infinite energy and then a rank 2
        // trophy give "1" with inf_energy 30 and "2" with trophy_item 2.
        json.Set(std::to_string(json.AsObject()->size() + 1), Json(Json::Object{{name, number}}));
    }
    return InLowerCase(json.ToText());
}

std::string Reward::ToString() const {
    std::string text = source_.empty() ? "" : fmt::format("Source: '{}'", source_);
    for (const auto& item : items_) text += (text.empty() ? "" : ", ") + item->ToString();
    return text;
}

std::shared_ptr<Reward> LevelReward(int level) {
    std::shared_ptr<Reward> reward;
    LuaAppConfig::Helper().CallFunction("extern_GetPlayerReward", Into(reward), level);
    return reward && !reward->IsEmpty() ? reward : nullptr;
}

SingleReward::SingleReward(const std::shared_ptr<LuaTable>& table, std::string source) : Reward(std::move(source)) {
    // Read runs here and not in a base constructor, where the virtual AddItem would still be
    // Reward's and the limit to one item wouldn't apply.
    Read(table);
}
SingleReward::SingleReward(const std::map<std::string, std::string>& data, std::string source)
    : Reward(std::move(source)) {
    Read(data);
}

bool SingleReward::AddItem(const std::shared_ptr<IRewardItem>& item) {
    // The sum is only a test here; Reward::AddItem computes it again. A second trophy is refused,
    // because trophies don't combine.
    if (IsEmpty() || Items()[0]->GetSum(*item)) return Reward::AddItem(item);
    log.Error("SingleReward already defined!");
    return false;
}

void SingleReward::LogOtherKind(const Type& expected) const {
    log.Error("Couldn't cast {} to {}", Value(GetItem()).TypeName(), TypeName(expected));
}

}  // namespace Game
