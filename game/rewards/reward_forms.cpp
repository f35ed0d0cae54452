// Reads rewards from script tables, from the strings of links and prizes, and from stored JSON.
#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "game/rewards/literals.h"
#include "game/rewards/reward.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/texts.h"
#include "platform/lua/state.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("Reward");

// Integers are truncated to 32 bits; strings must hold an integer that fits. Floating-point numbers are refused, even
// 10.0.
int ReadAmount(std::string_view key, const Value& value) {
    const Kind kind = value.GetType().kind;
    // Keeps the low 32 bits, so 4294967297 becomes 1.
    if (kind == Kind::Int64) return static_cast<int>(value.To<int64_t>());
    // A double is turned into text only so that the error below can show it; the check of the kind
    // still refuses it. Other kinds show up as an empty text.
    const std::string text = kind == Kind::Text     ? value.To<std::string>()
                             : kind == Kind::Double ? NumberToText(value.To<double>())
                                                    : std::string();
    const auto amount = ParseNumberLeniently<int>(text);
    if (kind != Kind::Text || !amount)
        throw std::invalid_argument(fmt::format("Wrong currency format: '{}={}'!", key, text));
    return *amount;
}

// Returns the entries of a table, whether from a script or parsed from a text; nothing for any other value.
std::optional<Entries> Table(const Value& value) {
    // A null table falls through to the empty result. Callers can tell "not a table" from a table
    // without entries.
    if (std::shared_ptr<LuaTable> table; value.TryTo(table) && table) return table->GetData();
    if (std::shared_ptr<Literals> literals; value.TryTo(literals) && literals) return literals->entries;
    return {};
}
int64_t ToInteger(const Value& value) {
    // The kind is checked first, so that a text or a floating-point number is refused and not
    // converted.
    if (value.GetType().kind != Kind::Int64) value.ThrowBadValue(typeOf<int64_t>);
    return value.To<int64_t>();
}
std::string Text(const Value& value) {
    if (value.GetType().kind != Kind::Text) value.ThrowBadValue(typeOf<std::string>);
    return value.To<std::string>();
}

// Returns null for an item that is damaged or no longer exists in the game, so that only this one is lost.
std::shared_ptr<IRewardItem> ReadItem(const Json& json) {
    constexpr std::string_view reader = "RewardItemListJsonConverter";
    try {
        const auto type = json["ItemType"].To<int>();
        // A value without a name has its own digits as its text, so equal texts mean that the game
        // has no such item type. This is checked before the item is built, to log a clearer error.
        if (EnumerationText(typeOf<RewardItemType>, type) == std::to_string(type)) {
            LogError("{}: {}.{} doesn't exist!", reader, TypeName(typeOf<RewardItemType>), type);
            return {};
        }
        auto item = json.To<std::shared_ptr<IRewardItem>>();
        const std::string error = item->GetValidationError();
        if (error.empty()) return item;
        LogError("{}: Item deserialization error: {}. JSON: {}", reader, error, json.ToText());
    } catch (const std::exception& error) {
        LogError("{}: Item deserialization error: {}. JSON: {}", reader, error.what(), json.ToText());
    }
    return {};
}

}  // namespace

Reward::Reward(const std::shared_ptr<LuaTable>& table, std::string source) : source_(std::move(source)) { Read(table); }
Reward::Reward(const std::map<std::string, std::string>& data, std::string source) : source_(std::move(source)) {
    Read(data);
}
Reward Reward::FromTableText(std::string_view text, std::string source) {
    Reward reward(std::move(source));
    // Text that can't be parsed throws out of this function, but an entry with a bad key or value
    // is only logged by ReadEntry, and the following entries are still read.
    for (const auto& [key, value] : ReadLiterals(text)) reward.ReadEntry(key, value);
    return reward;
}

void Reward::Read(const std::shared_ptr<LuaTable>& table) {
    if (!table) return;
    for (const auto& [key, value] : table->GetData()) ReadEntry(key, value);
}
void Reward::Read(const std::map<std::string, std::string>& data) {
    // The values arrive as text and so take the string branches of the readers. A std::map
    // iterates in key order, so "gold" is added before "mg_items" however the link was written.
    for (const auto& [key, value] : data) ReadEntry(key, value);
}

bool Reward::ReadEntry(const Value& key, const Value& value) {
    std::string name;
    // Tried before the check of the kind, so that the log can show whatever could be read of the
    // key.
    key.TryTo(name);
    if (key.GetType().kind != Kind::Text || name.empty()) {
        log.Error("Invalid reward key '{}'!", name);
        return false;
    }
    // Turns the exceptions of the readers into a logged error and false. Items added before the
    // exception stay in the reward.
    try {
        return ReadNamed(name, value);
    } catch (const std::exception& error) {
        log.Error("Error reading reward key: '{}'! Error: {}", name, error.what());
        return false;
    }
}

bool Reward::ReadNamed(const std::string& key, const Value& value) {
    // Currency names are tried first, so a currency would win over a special key of the same name.
    // The result tells whether the key was understood, not whether the item was accepted: "gold =
    // 0" is refused and logged by AddItem, yet true is returned. Only "mg_items" also reports
    // refused items.
    if (const CurrencyType currency = CurrencyByName(key); currency != CurrencyType::Unknown) {
        AddCurrency(currency, ReadAmount(key, value));
    } else if (key == "lootbox") {
        ReadLootboxes(value);
    } else if (key == "mg_items") {
        const auto items = value.GetType().kind == Kind::Text ? ReadFlatLiterals(Text(value)) : Table(value);
        // A value that is neither text nor table adds nothing and returns true, while an empty
        // table returns false.
        return !items || ReadMergeGameItems(*items);
    } else if (key == "ge_currency") {
        ReadEventCurrency(value);
    } else if (key == "trophy_item") {
        AddTrophy(ReadAmount(key, value));
    } else if (key == "inf_energy") {
        AddInfiniteEnergy(ReadAmount(key, value));
    } else {
        log.Error("Handler for reward type '{}' is not implemented!", key);
        return false;
    }
    return true;
}

// Reads {"name", [LootBoxType.Reward1] = 2}, or the string {"Reward1": 2, "name": 1}.
void Reward::ReadLootboxes(const Value& value) {
    if (value.GetType().kind == Kind::Text) {
        const Json boxes = Json::Parse(Text(value));
        if (!boxes.AsObject()) throw std::invalid_argument("the loot boxes must be a JSON object");
        // A key is tried as a number, then as the name of a type, and last as a name from the
        // script. "11" and "Reward1" both give LootBoxType::Reward1. A number without a named
        // type, such as "99", passes the cast but is refused by the item's validation.
        for (const auto& [name, count] : *boxes.AsObject()) {
            int number = 0;
            LootBoxType type{};
            if (Utils::Int32TryParseFast(name, number))
                AddLootbox(static_cast<LootBoxType>(number), count.To<int>());
            else if (Value(name).TryTo(type))
                AddLootbox(type, count.To<int>());
            else
                AddLootbox(name, count.To<int>());
        }
        return;
    }
    const auto table = Table(value);
    if (!table) return;
    // Caught here and not in ReadEntry, so a bad entry ends the loop but the key still counts as
    // read. Boxes before it are kept, those after it are lost.
    try {
        for (const auto& [key, box] : *table) {
            // An entry written without a key has its list position as an integer key, so its value
            // is the box's name and it counts once. With a LootBoxType key the value is the
            // quantity. Other keys are passed over.
            if (key.GetType().kind == Kind::Int64)
                AddLootbox(Text(box), 1);
            else if (key.Is<LootBoxType>())
                AddLootbox(key.To<LootBoxType>(), static_cast<int>(ToInteger(box)));
        }
    } catch (const std::exception& error) {
        log.Error("AddLootboxes. Error reading lua table: {}", error.what());
    }
}

// Returns false if there is no item, or if one was refused.
bool Reward::ReadMergeGameItems(const Entries& entries) {
    bool areAdded = !entries.empty();
    try {
        // The call stands before "&& areAdded" so that it runs for each entry; the other way
        // round, one refused item would keep the rest from being added.
        for (const auto& [key, count] : entries)
            areAdded = AddMergeGameItem(Text(key), static_cast<int>(ToInteger(count))) && areAdded;
    } catch (const std::exception& error) {
        log.Error("AddMergeGameItems. Error reading lua table: {}", error.what());
        return false;
    }
    return areAdded;
}

// Reads {"name", 100} or {GameEventType.Tournament, 100}.
void Reward::ReadEventCurrency(const Value& value) {
    const auto table = Table(value);
    if (!table || table->size() < 2) throw std::invalid_argument("Wrong 'ge_currency' format!");
    // Both values are taken by position, without looking at their keys, and further entries are
    // ignored.
    const Value& event = (*table)[0].second;
    // Read before anything is added, so a wrong amount throws to ReadEntry and leaves the reward
    // unchanged.
    const int amount = static_cast<int>(ToInteger((*table)[1].second));
    if (event.Is<GameEventType>())
        AddGameEventCurrency(event.To<GameEventType>(), amount);
    else
        AddGameEventCurrency(Text(event), amount);
}

void Reward::ItemsToJson() {
    // Starting from a new list keeps repeated serialisation from piling up items, and stores an
    // empty reward as an empty list.
    stored_ = Json::List{};
    for (const auto& item : items_) stored_.Add(Json::Parse(ToJson(item)));
}

void Reward::ItemsFromJson() {
    // Takes the stored items and leaves the member null, so that they aren't kept twice.
    const Json items = std::exchange(stored_, {});
    // Null means that no items were read from the JSON, so the current ones stay.
    if (items.IsNull()) return;
    // Thrown before the clearing below, so a wrong type leaves the items as they were.
    if (!items.AsList()) throw BadValue("_items must be a list");
    items_.clear();
    for (const Json& json : *items.AsList()) {
        // Appends directly, without AddItem and its merging, so the list comes back as it was
        // stored. ReadItem has already validated the item.
        if (auto item = ReadItem(json)) items_.push_back(std::move(item));
    }
}

void Reward::Describe() {
    Class<Reward> c("Game.Reward");
    c.constructor<>();
    c.constructor<std::string>().optional();
    c.constructor<const Reward&>();
    c.constructor<const std::shared_ptr<LuaTable>&>();
    c.constructor<const std::shared_ptr<LuaTable>&, std::string>().optional();
    c.field("source", &Reward::source_).hidden().json("source");
    c.property("Source", &Reward::Source);
    c.property("IsEmpty", &Reward::IsEmpty);
    c.property("Items", &Reward::Items);
    c.method("GetSortedItems", &Reward::GetSortedItems);
    // "_items" is bound to the temporary stored_, not to items_. The hook before writing fills it
    // and the hook after reading empties it into items_, so both must stay registered together
    // with this field.
    c.field("items", &Reward::stored_).hidden().json("_items").always();
    c.beforeJson<&Reward::ItemsToJson>();
    c.afterJson<&Reward::ItemsFromJson>();
    // The call through the member pointer is virtual, so a SingleReward reached through its base
    // still applies its own AddItem.
    c.method("AddItem", &Reward::AddItem);
    // Gives scripts the reader of a single table entry, with the same keys and values as in a
    // whole table.
    c.method("_AddItem", &Reward::ReadEntry);
    // The C++ function returns nothing, so the wrapper supplies the true that scripts get, even if
    // items were refused.
    c.method("AddReward", +[](Reward& reward, const Reward& other) {
        reward.AddReward(other);
        return true;
    });
    c.method<bool(CurrencyType, int)>("AddCurrency", &Reward::AddCurrency);
    c.method<bool(CurrencyValue)>("AddCurrency", &Reward::AddCurrency);
    c.method("AddInfiniteEnergy", &Reward::AddInfiniteEnergy);
    c.method<bool(LootBoxType, int)>("AddLootbox", &Reward::AddLootbox);
    c.method<bool(const std::string&, int)>("AddLootbox", &Reward::AddLootbox);
    c.method("AddMergeGameItem", &Reward::AddMergeGameItem);
    c.method<bool(const std::string&, int)>("AddGameEventCurrency", &Reward::AddGameEventCurrency);
    c.method<bool(GameEventType, int)>("AddGameEventCurrency", &Reward::AddGameEventCurrency);
    c.method("AddTrophy", &Reward::AddTrophy);
    c.method("GetFormattedString", &Reward::GetFormattedString);
    c.method("GetJsonForAnalytics", &Reward::GetJsonForAnalytics);
    c.method("ToString", &Reward::ToString);

    Class<SingleReward> single("Game.SingleReward");
    single.bases<Reward>();
    single.constructor<std::string>().optional();
    single.constructor<const SingleReward&>();
    single.constructor<const std::shared_ptr<LuaTable>&, std::string>().optional();
    // The signature selects the plain GetItem over the template of the same name.
    single.method<std::shared_ptr<IRewardItem>()>("GetItem", &SingleReward::GetItem);
}

}  // namespace Game
