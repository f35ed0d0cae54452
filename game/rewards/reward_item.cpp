#include "game/rewards/reward_item.h"

#include "engine/core/container.h"
#include "game/merge_board/items/item_key.h"
#include "game/rewards/loot_box.h"

namespace Game {
namespace {

using DeduzUrazod::Container;

int Sum(int a, int b) { return static_cast<int>(std::clamp<int64_t>(int64_t{a} + b, INT32_MIN, INT32_MAX)); }

template <class E>
bool IsNamed(E value) {  // has a name beside the one for nothing
    return value != E{} &&
           EnumerationText(typeOf<E>, static_cast<int>(value)) != std::to_string(static_cast<int>(value));
}
template <class E>
std::string NameOf(E value) {
    return EnumerationText(typeOf<E>, static_cast<int>(value));
}

}  // namespace

std::string RewardItemCurrency::GetValidationError() const {
    return IsNamed(Value.Currency) && Value.Value > 0 ? "" : "Invalid currency: " + Value.ToString();
}
std::pair<std::string, int> RewardItemCurrency::Told() const { return {NameOf(Value.Currency), Value.Value}; }
std::shared_ptr<IRewardItem> RewardItemCurrency::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemCurrency*>(&item);
    if (!other || other->Value.Currency != Value.Currency) return {};
    return std::make_shared<RewardItemCurrency>(CurrencyValue{Value.Currency, Sum(Value.Value, other->Value.Value)});
}

std::string RewardItemInfEnergy::GetValidationError() const {
    return Time > 0 ? "" : fmt::format("Invalid duration: {}", Time);
}
std::string RewardItemInfEnergy::ToString() const { return fmt::format("'inf_energy' = {}", Time); }
std::shared_ptr<IRewardItem> RewardItemInfEnergy::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemInfEnergy*>(&item);
    return other ? std::make_shared<RewardItemInfEnergy>(Sum(Time, other->Time)) : nullptr;
}

RewardItemLootbox::RewardItemLootbox(std::string table, int quantity) : Table(std::move(table)), Quantity(quantity) {
    std::shared_ptr<ILootBoxManager> boxes;
    if (!Container::TryGet(boxes)) return;
    const std::shared_ptr<LootBox> box = boxes->CreateLootBox(Table, "temp");
    isUnknown_ = !box || !box->IsValid();
    if (box) Type = box->Type();
}
std::string RewardItemLootbox::GetValidationError() const {
    if (!isUnknown_ && (!Table.empty() || IsNamed(Type)) && Quantity > 0) return "";
    return fmt::format("Invalid lootbox! Type: {}, Table: {}, Quantity: {}", NameOf(Type), Table, Quantity);
}
std::pair<std::string, int> RewardItemLootbox::Told() const { return {"LootBoxType." + NameOf(Type), Quantity}; }
std::shared_ptr<IRewardItem> RewardItemLootbox::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemLootbox*>(&item);
    if (!other || other->Type != Type || other->Table != Table) return {};
    auto sum = std::make_shared<RewardItemLootbox>(*this);
    sum->Quantity = Sum(Quantity, other->Quantity);
    return sum;
}

std::string RewardItemMergeGameItem::GetValidationError() const {
    return MergeGames::IMergeGameBaseResourceManager::IsKnown(Key) ? "" : fmt::format("Invalid key '{}'!", Key);
}
std::shared_ptr<IRewardItem> RewardItemMergeGameItem::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemMergeGameItem*>(&item);
    if (!other || other->Key != Key) return {};
    return std::make_shared<RewardItemMergeGameItem>(Key, Sum(Count, other->Count));
}

std::string RewardItemGameEventCurrency::GetValidationError() const {
    return !IconName().empty() ? "" : fmt::format("Invalid game event data '{}'!", EventText());
}
std::shared_ptr<IRewardItem> RewardItemGameEventCurrency::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemGameEventCurrency*>(&item);
    if (!other || other->EventName != EventName || (EventName.empty() && other->EventType != EventType)) return {};
    auto sum = std::make_shared<RewardItemGameEventCurrency>(*this);
    sum->Value = Sum(Value, other->Value);
    return sum;
}
std::string RewardItemGameEventCurrency::IconName() const {
    std::shared_ptr<IEventCurrencies> events;
    return Container::TryGet(events) ? events->CurrencyIcon(*this) : "";
}
std::string RewardItemGameEventCurrency::EventText() const { return EventName.empty() ? NameOf(EventType) : EventName; }

std::string RewardItemTrophy::GetValidationError() const {
    return Rank > 0 ? "" : fmt::format("Invalid rank {}", Rank);
}

}  // namespace Game
