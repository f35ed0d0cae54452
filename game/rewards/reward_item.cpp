/*
 * Implements how the kinds of reward items are validated, displayed, combined and given to the
 * player. GetSum returns a new item for two of the same thing and null otherwise, so items already
 * in a reward stay unchanged. Look only describes an item, while Give passes it on to the currency
 * helper, the board's storage, the live events or the player. Infinite energy and loot boxes only
 * log an error in Give. Services come from Container when they are needed, and some checks allow
 * for a service that doesn't exist yet.
 */
#include "game/rewards/reward_item.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/time/time_tools.h"
#include "game/analytics/game_analytics.h"
#include "game/economy/player_game.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/loot_box.h"
#include "game/settings/tools.h"
#include "platform/base/log.h"

namespace Game {
namespace {

// Adds in 64 bits and clamps, so 2147483647 + 1 stays 2147483647 and doesn't overflow.
int Sum(int a, int b) { return static_cast<int>(std::clamp<int64_t>(int64_t{a} + b, INT32_MIN, INT32_MAX)); }

template <class E>
bool IsNamed(E value) {  // true for named values other than 0
    // A value without a name has its digits as its text: LootBoxType 99 gives "99" on both sides
    // and is refused.
    return value != E{} &&
           EnumerationText(typeOf<E>, static_cast<int>(value)) != std::to_string(static_cast<int>(value));
}
template <class E>
std::string NameOf(E value) {
    return EnumerationText(typeOf<E>, static_cast<int>(value));
}

// Logs an error for infinite energy and loot boxes, which can't be granted this way but only directly.
void LogNotGiven(const IRewardItem& item) {
    LogError("CurrencyHelper: Reward. Handler for reward item '{}' is not implemented!", ClassName(typeid(item)));
}

}  // namespace

// --- Currencies

std::string RewardItemCurrency::GetValidationError() const {
    // An amount of 0 or less is invalid too, so a reward can't take currency away.
    return IsNamed(Value.Currency) && Value.Value > 0 ? "" : "Invalid currency: " + Value.ToString();
}
std::pair<std::string, int> RewardItemCurrency::ForAnalytics() const { return {NameOf(Value.Currency), Value.Value}; }
std::shared_ptr<IRewardItem> RewardItemCurrency::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemCurrency*>(&item);
    if (!other || other->Value.Currency != Value.Currency) return {};
    return std::make_shared<RewardItemCurrency>(CurrencyValue{Value.Currency, Sum(Value.Value, other->Value.Value)});
}

RewardLook RewardItemCurrency::Look() const {
    return {"icons:" + CurrencyIcon(Value.Currency), Tools::NumberToString(Value.Value), Value.Value, Value.Currency};
}
void RewardItemCurrency::Give(const std::string& source) const {
    Container::Get<ICurrencyHelper>()->ModifyCurrency(Value.Currency, Value.Value, source);
}

// --- Infinite energy

std::string RewardItemInfEnergy::GetValidationError() const {
    return Time > 0 ? "" : fmt::format("Invalid duration: {}", Time);
}
std::string RewardItemInfEnergy::ToString() const { return fmt::format("'inf_energy' = {}", Time); }
std::shared_ptr<IRewardItem> RewardItemInfEnergy::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemInfEnergy*>(&item);
    return other ? std::make_shared<RewardItemInfEnergy>(Sum(Time, other->Time)) : nullptr;
}

RewardLook RewardItemInfEnergy::Look() const {
    // The count stays 0, because the text is a duration and not an amount.
    return {"icons:infinite_energy_icon", TimeTools::TimeToString(TimeSpan::Seconds(Time), TimeFormat::TextShort)};
}
void RewardItemInfEnergy::Give(const std::string&) const { LogNotGiven(*this); }

// --- Loot boxes

RewardItemLootbox::RewardItemLootbox(std::string table, int quantity) : Table(std::move(table)), Quantity(quantity) {
    // Find may return null, unlike the uses of Get elsewhere. The item then keeps type Undefined
    // and isn't marked as unknown, so its name and a positive quantity are enough to make it
    // valid.
    const auto boxes = Container::Find<ILootBoxManager>();
    if (!boxes) return;  // content may name boxes before their service exists
    // This box serves only to check the name and learn its type; it is dropped at the end of the
    // constructor.
    const std::shared_ptr<LootBox> box = boxes->CreateLootBox(Table, "temp");
    isUnknown_ = !box || !box->IsValid();
    // Set even for an invalid box, so that the validation error can show the type.
    if (box) Type = box->Type();
}
std::string RewardItemLootbox::GetValidationError() const {
    if (!isUnknown_ && (!Table.empty() || IsNamed(Type)) && Quantity > 0) return "";
    return fmt::format("Invalid lootbox! Type: {}, Table: {}, Quantity: {}", NameOf(Type), Table, Quantity);
}
std::pair<std::string, int> RewardItemLootbox::ForAnalytics() const {
    return {"LootBoxType." + NameOf(Type), Quantity};
}
std::shared_ptr<IRewardItem> RewardItemLootbox::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemLootbox*>(&item);
    // Both must match: a box given by type Reward1 has an empty Table and isn't combined with a
    // named box of that type.
    if (!other || other->Type != Type || other->Table != Table) return {};
    // Copying keeps the type and isUnknown_, where the constructor with a name would look the box
    // up again.
    auto sum = std::make_shared<RewardItemLootbox>(*this);
    sum->Quantity = Sum(Quantity, other->Quantity);
    return sum;
}

std::vector<std::shared_ptr<LootBox>> RewardItemLootbox::CreateLootboxes(const std::string& source) const {
    constexpr int maxQuantity = 1000;  // a sanity limit; no reward has that many
    if (Quantity > maxQuantity) LogError("CreateLootboxes. Too many boxes: {}", ToString());
    const auto boxes = Container::Get<ILootBoxManager>();
    // The lower bound matters as well, since a negative quantity would turn into a huge vector
    // size. A quantity of 1500 logs an error and gives 1000 boxes, and -1 gives none.
    std::vector<std::shared_ptr<LootBox>> created(std::clamp(Quantity, 0, maxQuantity));
    // Table is tested first, because an item made from a name usually has a Type too, and the name
    // is the more exact of the two.
    for (auto& box : created)
        box = Table.empty() ? boxes->CreateLootBox(Type, source) : boxes->CreateLootBox(Table, source);
    return created;
}

RewardLook RewardItemLootbox::Look() const { return {"icons:gift", Tools::CountToString(Quantity), Quantity}; }
void RewardItemLootbox::Give(const std::string&) const { LogNotGiven(*this); }

// --- Items of the board

std::string RewardItemMergeGameItem::GetValidationError() const {
    return MergeGames::IMergeGameBaseResourceManager::IsKnown(Key) ? "" : fmt::format("Invalid key '{}'!", Key);
}
std::shared_ptr<IRewardItem> RewardItemMergeGameItem::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemMergeGameItem*>(&item);
    if (!other || other->Key != Key) return {};
    return std::make_shared<RewardItemMergeGameItem>(Key, Sum(Count, other->Count));
}

RewardLook RewardItemMergeGameItem::Look() const {
    const auto content = Container::Get<MergeGames::IMergeGameResourceManager>();
    return {content->GetResKey(Key, MergeGames::ResKeyType::Item), Tools::CountToString(Count), Count};
}
void RewardItemMergeGameItem::Give(const std::string& source) const {
    using namespace MergeGames;
    // Comes first, so that an item that couldn't be stored changes no properties, starts no day
    // and sends no event.
    if (!Container::Get<IDbAccess>()->PushItemToStack(Key, Count))
        return LogError("CurrencyHelper: Reward. {} can't be given", ToString());
    Container::Get<IMergeGameResourceManager>()->PropsStorage()->SetItemProperties(
        Key, ItemProperties::CanShowInCollections);
    // The suitcase contains the items of the day that it starts.
    if (const auto player = Container::Get<IPlayerGame>(); IsSuitcase()) player->SetDayTask(player->DayTask() + 1);
    // Captures copies of the item and the source, as the callback may run after this item and the
    // caller's string are gone.
    AfterCommit([item = *this, source] {
        Container::Get<IGameAnalyticsManager>()->SendMergeItemAddedEvent(item.Key, item.Count, source);
    });
}

// --- Event currencies

std::string RewardItemGameEventCurrency::GetValidationError() const {
    // An item is valid if its event has a currency icon. Without the service IconName is empty, so
    // the item is refused.
    return !IconName().empty() ? "" : fmt::format("Invalid game event data '{}'!", EventText());
}
std::shared_ptr<IRewardItem> RewardItemGameEventCurrency::GetSum(const IRewardItem& item) const {
    auto* other = dynamic_cast<const RewardItemGameEventCurrency*>(&item);
    // The types count only when both names are empty. Two unnamed Tournament items of 100 and 50
    // make 150, but Tournament and Standalone stay apart.
    if (!other || other->EventName != EventName || (EventName.empty() && other->EventType != EventType)) return {};
    auto sum = std::make_shared<RewardItemGameEventCurrency>(*this);
    sum->Value = Sum(Value, other->Value);
    return sum;
}
std::string RewardItemGameEventCurrency::IconName() const {
    const auto events = Container::Find<IEventCurrencies>();
    return events ? events->CurrencyIcon(*this) : "";
}
RewardLook RewardItemGameEventCurrency::Look() const {
    // The item's own Value is the count, while the sprite depends on the event being known.
    return {"icons:" + IconName(), Tools::NumberToString(Value), Value};
}
// Asks the service anew on each call, so the answer can change as events begin and end.
bool RewardItemGameEventCurrency::HasEffect() const { return Container::Get<IEventCurrencies>()->IsOn(*this); }
void RewardItemGameEventCurrency::Give(const std::string&) const { Container::Get<IEventCurrencies>()->Receive(*this); }
// The name takes precedence over the type, as in GetSum, so logs and analytics identify the event
// in the same way.
std::string RewardItemGameEventCurrency::EventText() const { return EventName.empty() ? NameOf(EventType) : EventName; }

// --- Trophies

RewardLook RewardItemTrophy::Look() const { return {"icons:trophy", ""}; }
// Passes on the rank alone; the source isn't used for trophies.
void RewardItemTrophy::Give(const std::string&) const { Container::Get<IPlayerGame>()->AddTrophyItem(Rank); }
std::string RewardItemTrophy::GetValidationError() const {
    return Rank > 0 ? "" : fmt::format("Invalid rank {}", Rank);
}

}  // namespace Game
