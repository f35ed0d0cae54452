/*
 * Builds loot boxes from script tables, ready rewards or stored JSON, grants their contents and
 * reports them to analytics. The constructors pass the reward through AddItem(), which decides
 * whether the box is valid, and CheckType() then replaces an unusable type. ReceiveContent() hands
 * the reward items one by one to ICurrencyHelper. For JSON, `stored_` stands in for the items:
 * ItemsToJson() fills it before writing, and ItemsFromJson() rebuilds the items from it after
 * reading. Describe() registers all this, and the interface of the manager as well.
 */
#include "game/rewards/loot_box.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/rewards/currency_helper.h"
#include "platform/base/log.h"
#include "platform/lua/state.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {

const std::map<LootBoxType, std::string>& LootBoxConstants::Lootbox() {
    static const std::map<LootBoxType, std::string> names{
        {LootBoxType::Undefined, "chest1_reward"},    {LootBoxType::Reward1, "tournament_reward1"},
        {LootBoxType::Reward2, "tournament_reward2"}, {LootBoxType::Reward3, "tournament_reward3"},
        {LootBoxType::Reward4, "tournament_reward4"}, {LootBoxType::GiftReward, "tournament_gift_reward"},
    };
    return names;
}

std::string LootBoxConstants::GetInfo(LootBoxType type) {
    if (const auto found = Lootbox().find(type); found != Lootbox().end()) return found->second;
    LogError("LootBoxConstants: LootBox info is not defined for type '{}'!",
             EnumerationText(typeOf<LootBoxType>, static_cast<int>(type)));
    // The entry for Undefined has to stay in the map, since at() throws without it.
    return Lootbox().at(LootBoxType::Undefined);
}

LootItemReward::LootItemReward(const std::shared_ptr<LuaTable>& reward)
    : LootItemReward(std::make_shared<Game::Reward>(reward, "")) {}

LootBox::LootBox(const std::shared_ptr<LuaTable>& data, std::string source) : source_(std::move(source)) {
    const Value type = data->Get("Type");
    // Only a value of another kind throws. A LootBoxType without a known name gets past this and
    // is replaced in CheckType().
    if (!type.Is<LootBoxType>()) type.ThrowBadValue(typeOf<LootBoxType>);
    type_ = type.To<LootBoxType>();
    std::shared_ptr<LuaTable> reward;
    const bool hasReward = LuaScriptHelper::TryGetTableValue(*data, "Reward", reward);
    // A missing reward is allowed and leaves a valid box without items, whose GetReward() is null.
    // A reward that is present but empty ends the constructor here, with `isValid_` still false
    // and the type unchecked.
    if (hasReward && !AddItem(std::make_shared<LootItemReward>(reward))) return;
    CheckType();
    isValid_ = true;
}

LootBox::LootBox(LootBoxType type, std::shared_ptr<Reward> reward, std::string source)
    : source_(std::move(source)), type_(type) {
    // Here the reward is required: null or an empty one makes the box invalid.
    isValid_ = AddItem(std::make_shared<LootItemReward>(std::move(reward)));
    if (isValid_) CheckType();
}

bool LootBox::AddItem(std::shared_ptr<LootItemReward> item) {
    if (!item->IsValid()) {
        LogError("LootBox: Item 'Reward' is not valid! {}", item->GetValidationError());
        return false;
    }
    items_.push_back(std::move(item));
    return true;
}

// Makes sure that the type is a named one other than Undefined. A number without an enumerator is
// recognised by its text being the number itself: if 42 has no name, the text is "42", and the box
// becomes a GiftReward.
void LootBox::CheckType() {
    const int number = static_cast<int>(type_);
    const std::string name = EnumerationText(typeOf<LootBoxType>, number);
    if (type_ != LootBoxType::Undefined && name != std::to_string(number)) return;
    LogError("LootBox: Invalid type '{}'!", name);
    type_ = LootBoxType::GiftReward;
}

// Shuffles a copy on the first call and keeps it, while `items_` stays in order for GetReward().
// The copy isn't stored in JSON, so a box that was loaded again gets a new order.
const LootBox::LootItems& LootBox::ShuffledItems() {
    if (shuffled_.empty()) {
        shuffled_ = items_;
        TheEnvironment().random.Shuffle(shuffled_);
    }
    return shuffled_;
}

// The box keeps its items and doesn't record that they were granted, so a second call grants them
// again. The event is sent once per call, also for a box without items.
void LootBox::ReceiveContent(const std::string& source) {
    const auto currencies = Container::Get<ICurrencyHelper>();
    for (const auto& loot : items_) {
        for (const auto& item : loot->Reward->Items()) currencies->Reward(*item, source.empty() ? source_ : source);
    }
    SendAnalyticsEvent("lootbox_opened");
}

void LootBox::SendAnalyticsEvent(const std::string& eventName) const {
    AnalyticsEvent event(eventName);
    event.AddAttribute("entity_name", EnumerationText(typeOf<LootBoxType>, static_cast<int>(type_)));
    // This is the box's own source, even if ReceiveContent() granted the items under another one.
    event.AddAttribute("entity_source", source_);
    event.AddAttribute("json_string", GetJsonForAnalytics());
    SendAfterCommit(std::move(event));
}

std::string LootBox::GetJsonForAnalytics() const {
    Json json(Json::Object{});
    for (const auto& item : items_) {
        // The keys count from 1: the object is empty for the first item, which gives 0 + 1. The
        // reward's JSON is inserted as text and not as a nested object.
        json.Set(std::to_string(json.AsObject()->size() + 1),
                 Json(Json::Object{{"reward", item->GetJsonForAnalytics()}}));
    }
    return json.ToText();
}

std::string LootBox::ToString() const {
    std::string text = fmt::format("Source: '{}'", source_);
    for (const auto& item : items_) text += ", " + item->ToString();
    return text;
}

void LootBox::ItemsToJson() {
    // Starts with a new list, so that writing the same box twice doesn't double its items.
    stored_ = Json::List{};
    for (const auto& item : items_) {
        // The 1 is the number of LootType::Reward, which ItemsFromJson() checks. The reward's text
        // is parsed again so that it is stored as an object and not as a string.
        stored_.Add(Json::Object{{"ItemType", 1}, {"rew", Json::Parse(ToJson(*item->Reward))}});
    }
}

// Skips rewards that can't be read any more.
void LootBox::ItemsFromJson() {
    // Takes the list out, which leaves `stored_` empty again.
    const Json items = std::exchange(stored_, {});
    CheckType();
    // Set before the items are read, so a box stays valid even if all of them are skipped.
    isValid_ = true;
    if (!items.AsList()) return;
    items_.clear();
    constexpr std::string_view reader = "LootItemsListJsonConverter";
    for (const Json& item : *items.AsList()) {
        // A missing number counts as 0, which is not LootType::Reward, so the item is logged and
        // skipped.
        const int type = item["ItemType"].Maybe<int>().value_or(0);
        if (type != static_cast<int>(LootType::Reward)) {
            LogError("{}: {}.{} doesn't exist!", reader, TypeName(typeOf<LootType>), type);
            continue;
        }
        auto reward = std::make_shared<Reward>();
        try {
            FillFromJson(*reward, item["rew"]);
        } catch (const std::exception&) {  // logged below
            // An exception may leave the reward partly filled. Replacing it with an empty one lets
            // the check below handle both failures and log them once.
            reward = std::make_shared<Reward>();
        }
        if (reward->IsEmpty())
            LogError("{}: Item deserialization error! {}", reader, item.ToText());
        else
            items_.push_back(std::make_shared<LootItemReward>(std::move(reward)));
    }
}

void LootBox::Describe() {
    Enumeration<LootBoxType> type("Game.LootBoxType");
    type.value("Undefined", LootBoxType::Undefined);
    type.value("Reward1", LootBoxType::Reward1);
    type.value("Reward2", LootBoxType::Reward2);
    type.value("Reward3", LootBoxType::Reward3);
    type.value("Reward4", LootBoxType::Reward4);
    type.value("GiftReward", LootBoxType::GiftReward);

    Class<LootBoxConstants> constants("Game.LootBoxConstants");
    constants.staticProperty("RewItemKeyName", +[] { return std::string("lootbox"); });
    constants.staticProperty("Lootbox", &LootBoxConstants::Lootbox);
    constants.staticMethod("GetInfo", &LootBoxConstants::GetInfo);

    Enumeration<LootType> lootType("Game.LootType");
    lootType.value("Reward", LootType::Reward);
    Class<LootItemReward> item("Game.LootItemReward");
    item.constructor<std::shared_ptr<Reward>>();
    item.constructor<std::shared_ptr<LuaTable>>();
    item.property("ItemType", &LootItemReward::ItemType);
    // Returns the shared pointer, so changes to the reward also affect the box.
    item.property("Reward", +[](const LootItemReward& loot) { return loot.Reward; });
    item.property("IsValid", &LootItemReward::IsValid);
    item.method("GetValidationError", &LootItemReward::GetValidationError);
    item.method("GetJsonForAnalytics", &LootItemReward::GetJsonForAnalytics);
    item.method("ToString", &LootItemReward::ToString);

    Class<LootBox> c("Game.LootBox");
    c.constructor<LootBoxType, std::shared_ptr<Reward>, std::string>().optional();
    c.constructor<std::shared_ptr<LuaTable>, std::string>();
    c.property("Type", &LootBox::Type);
    c.property("Source", &LootBox::Source);
    c.property("IsValid", &LootBox::IsValid);
    c.property("Items", &LootBox::Items);
    c.property("ShuffledItems", &LootBox::ShuffledItems);
    c.method("GetReward", &LootBox::GetReward);
    c.method("SendAnalyticsEvent", &LootBox::SendAnalyticsEvent);
    c.method("GetJsonForAnalytics", &LootBox::GetJsonForAnalytics);
    c.method("ToString", &LootBox::ToString);
    // A missing source becomes an empty one, for which ReceiveContent() uses the box's own.
    c.method("ReceiveContent",
             +[](LootBox& box, const std::optional<std::string>& source) { box.ReceiveContent(source.value_or("")); });
    c.field("source", &LootBox::source_).hidden().json("source");
    c.field("Purchased", &LootBox::purchased_).json("purchased");
    c.field("type", &LootBox::type_).hidden().json("type").always();
    // The key "items" belongs to `stored_` and not to `items_`, so it depends on the two hooks
    // below. `isValid_` and `shuffled_` have no field and are not stored.
    c.field("items", &LootBox::stored_).hidden().json("items").always();
    c.beforeJson<&LootBox::ItemsToJson>();
    c.afterJson<&LootBox::ItemsFromJson>();

    Class<ILootBoxManager> manager("Game.ILootBoxManager");
    // CreateLootBox() and AddLootBox() are overloaded, so the signature is spelled out to select
    // one.
    manager
        .method<std::shared_ptr<LootBox>(LootBoxType, const std::string&)>("CreateLootBox",
                                                                           &ILootBoxManager::CreateLootBox)
        .optional();
    manager
        .method<std::shared_ptr<LootBox>(const std::string&, const std::string&)>("CreateLootBox",
                                                                                  &ILootBoxManager::CreateLootBox)
        .optional();
    manager.method<bool(const std::shared_ptr<LootBox>&)>("AddLootBox", &ILootBoxManager::AddLootBox).optional();
    manager.method<bool(LootBoxType, const std::string&)>("AddLootBox", &ILootBoxManager::AddLootBox).optional();
    manager.method("OpenLootBox", &ILootBoxManager::OpenLootBox).optional();
    manager.method("OpenLootBoxes", +[](ILootBoxManager&, const Action<>&) {}).optional();  // opening needs no step
    manager.method("ReceiveContent", &ILootBoxManager::ReceiveContent);
}

}  // namespace Game
