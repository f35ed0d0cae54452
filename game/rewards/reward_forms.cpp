// The forms of rewards: tables of scripts, texts of links and prizes, and stored JSON.
#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "game/rewards/reward.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/lua/state.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("Reward");
using Entries = std::vector<std::pair<Value, Value>>;

// Whole numbers are cut to 32 bits; texts are only numbers that fit. A real number is no amount, even 10.0.
int ReadAmount(std::string_view key, const Value& value) {
    if (value.GetType().kind == Kind::Int64) return static_cast<int>(value.To<int64_t>());
    std::string text;
    if (value.GetType().kind == Kind::Text) text = value.To<std::string>();
    std::string_view digits = Trimmed(text);
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    int amount = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), amount);
    if (digits.empty() || error != std::errc() || end != digits.data() + digits.size())
        throw std::invalid_argument(fmt::format("Wrong currency format: '{}={}'!", key, text));
    return amount;
}

std::shared_ptr<LuaTable> Table(const Value& value) {  // null for anything else
    std::shared_ptr<LuaTable> table;
    value.TryTo(table);
    return table;
}
int64_t Whole(const Value& value) {
    if (value.GetType().kind != Kind::Int64) value.ThrowBadValue(typeOf<int64_t>);
    return value.To<int64_t>();
}
std::string Text(const Value& value) {
    if (value.GetType().kind != Kind::Text) value.ThrowBadValue(typeOf<std::string>);
    return value.To<std::string>();
}

// The inside of a script's table, of plain data: ab3=2, ["cd1"]=1. It is read and never run.
class TableBody {
  public:
    explicit TableBody(std::string_view text) : rest_(text) {}

    Entries Read() {
        Entries entries;
        int64_t index = 0;
        while (!Trimmed(rest_).empty()) {
            const Value key = ReadKey();
            Value value = ReadValue();
            const auto known = std::ranges::find_if(entries, [&](const auto& entry) {
                return !key.IsNothing() && entry.first.template Is<std::string>() && Text(entry.first) == Text(key);
            });
            if (known != entries.end())
                known->second = std::move(value);
            else
                entries.emplace_back(key.IsNothing() ? Value(++index) : key, std::move(value));
            if (!Take(',') && !Take(';') && !Trimmed(rest_).empty()) Fail();
        }
        return entries;
    }

  private:
    static bool IsNamePart(char c) {
        return c == '_' || (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z');
    }

    [[noreturn]] static void Fail() { throw std::invalid_argument("only plain values are allowed"); }
    bool Take(char c) {
        rest_ = Trimmed(rest_);
        if (!rest_.starts_with(c)) return false;
        rest_.remove_prefix(1);
        return true;
    }
    void Expect(char c) {
        if (!Take(c)) Fail();
    }

    // Nothing for a value without a key.
    Value ReadKey() {
        if (Take('[')) {
            Value key = ReadQuoted();
            Expect(']'), Expect('=');
            return key;
        }
        const auto length = std::ranges::find_if_not(rest_, IsNamePart) - rest_.begin();
        if (length == 0 || (rest_[0] >= '0' && rest_[0] <= '9')) return {};
        Value key = rest_.substr(0, length);
        rest_.remove_prefix(length);
        Expect('=');
        return key;
    }
    Value ReadQuoted() {
        const char quote = Take('"') ? '"' : '\'';
        if (quote == '\'') Expect('\'');
        const size_t end = rest_.find(quote);
        if (end == rest_.npos || rest_.substr(0, end).find_first_of("\\\n") != rest_.npos) Fail();
        Value text = rest_.substr(0, end);
        rest_.remove_prefix(end + 1);
        return text;
    }
    Value ReadValue() {
        rest_ = Trimmed(rest_);
        if (rest_.starts_with('"') || rest_.starts_with('\'')) return ReadQuoted();
        const size_t length = std::min(rest_.find_first_of(",; \t\r\n"), rest_.size());
        const Json number = Json::Parse(rest_.substr(0, length));
        rest_.remove_prefix(length);
        if (number.AsWhole()) return *number.AsWhole();
        if (number.AsReal()) return *number.AsReal();
        Fail();
    }

    std::string_view rest_;
};

// Each item by itself: one that is damaged, or that the game doesn't know any more, is left out.
std::shared_ptr<IRewardItem> ReadItem(const Json& json) {
    constexpr std::string_view reader = "RewardItemListJsonConverter";
    try {
        const auto type = json["ItemType"].To<int>();
        if (EnumerationText(typeOf<RewardItemType>, type) == std::to_string(type)) {
            LogError(fmt::format("{}: {}.{} doesn't exist!", reader, TypeName(typeOf<RewardItemType>), type));
            return {};
        }
        auto item = json.To<std::shared_ptr<IRewardItem>>();
        const std::string error = item->GetValidationError();
        if (error.empty()) return item;
        LogError(fmt::format("{}: Item deserialization error: {}. JSON: {}", reader, error, json.ToText()));
    } catch (const std::exception& error) {
        LogError(fmt::format("{}: Item deserialization error: {}. JSON: {}", reader, error.what(), json.ToText()));
    }
    return {};
}

}  // namespace

Reward::Reward(const std::shared_ptr<LuaTable>& table, std::string source) : source_(std::move(source)) { Read(table); }
Reward::Reward(const std::map<std::string, std::string>& data, std::string source) : source_(std::move(source)) {
    Read(data);
}

void Reward::Read(const std::shared_ptr<LuaTable>& table) {
    if (!table) return;
    for (const auto& [key, value] : table->GetData()) ReadEntry(key, value);
}
void Reward::Read(const std::map<std::string, std::string>& data) {
    for (const auto& [key, value] : data) ReadEntry(key, value);
}

void Reward::ReadEntry(const Value& key, const Value& value) {
    std::string name;
    key.TryTo(name);
    if (key.GetType().kind != Kind::Text || name.empty()) return log.ErrorFormat("Invalid reward key '{0}'!", name);
    try {
        ReadNamed(name, value);
    } catch (const std::exception& error) {
        log.ErrorFormat("Error reading reward key: '{0}'! Error: {1}", name, error.what());
    }
}

void Reward::ReadNamed(const std::string& key, const Value& value) {
    if (const CurrencyType currency = CurrencyByName(key); currency != CurrencyType::Unknown) {
        AddCurrency(currency, ReadAmount(key, value));
    } else if (key == "lootbox") {
        ReadLootboxes(value);
    } else if (key == "mg_items") {
        if (const auto table = Table(value)) ReadMergeGameItems(table->GetData());
        if (value.GetType().kind == Kind::Text) ReadMergeGameItems(TableBody(Text(value)).Read());
    } else if (key == "ge_currency") {
        ReadEventCurrency(value);
    } else if (key == "trophy_item") {
        AddTrophy(ReadAmount(key, value));
    } else if (key == "inf_energy") {
        AddInfiniteEnergy(ReadAmount(key, value));
    } else {
        log.Error("Handler for reward type '" + key + "' is not implemented!");
    }
}

// {"name", [LootBoxType.Reward1] = 2}, or as text {"Reward1": 2, "name": 1}.
void Reward::ReadLootboxes(const Value& value) {
    if (value.GetType().kind == Kind::Text) {
        const Json boxes = Json::Parse(Text(value));
        if (!boxes.AsObject()) throw std::invalid_argument("the boxes must be an object");
        for (const auto& [name, count] : *boxes.AsObject()) {
            int number = 0;
            LootBoxType type{};
            if (DeduzUrazod::Utils::Int32TryParseFast(name, number))
                AddLootbox(static_cast<LootBoxType>(number), count.To<int>());
            else
                Value(name).TryTo(type) ? AddLootbox(type, count.To<int>()) : AddLootbox(name, count.To<int>());
        }
        return;
    }
    const auto table = Table(value);
    if (!table) return;
    try {
        for (const auto& [key, box] : table->GetData()) {
            if (key.GetType().kind == Kind::Int64)
                AddLootbox(Text(box), 1);
            else if (key.Is<LootBoxType>())
                AddLootbox(key.To<LootBoxType>(), static_cast<int>(Whole(box)));
        }
    } catch (const std::exception& error) {
        log.ErrorFormat("{0}. Error reading lua table: {1}", "AddLootboxes", error.what());
    }
}

void Reward::ReadMergeGameItems(const Entries& entries) {
    try {
        for (const auto& [key, count] : entries) AddMergeGameItem(Text(key), static_cast<int>(Whole(count)));
    } catch (const std::exception& error) {
        log.ErrorFormat("{0}. Error reading lua table: {1}", "AddMergeGameItems", error.what());
    }
}

// {"name", 100} or {GameEventType.Tournament, 100}.
void Reward::ReadEventCurrency(const Value& value) {
    const auto table = Table(value);
    if (!table) throw std::invalid_argument("Wrong 'ge_currency' format!");
    const Value event = table->Get(1);
    const int amount = static_cast<int>(Whole(table->Get(2)));
    event.Is<GameEventType>() ? AddGameEventCurrency(event.To<GameEventType>(), amount)
                              : AddGameEventCurrency(Text(event), amount);
}

void Reward::ItemsToJson() {
    stored_ = Json::List{};
    for (const auto& item : items_) stored_.Add(Json::Parse(ToJson(item)));
}

void Reward::ItemsFromJson() {
    const Json items = std::exchange(stored_, {});
    if (items.IsNull()) return;
    if (!items.AsList()) throw BadValue("_items: a list is expected");
    items_.clear();
    for (const Json& json : *items.AsList()) {
        if (auto item = ReadItem(json)) items_.push_back(std::move(item));
    }
}

void Reward::Describe() {
    Class<Reward> c("Game.Reward");
    c.constructor<std::string>();
    c.constructor<const std::shared_ptr<LuaTable>&, std::string>();
    c.field("source", &Reward::source_).hidden().json("source");
    c.property("Source", &Reward::Source);
    c.property("IsEmpty", &Reward::IsEmpty);
    c.property("Items", &Reward::Items);
    c.field("items", &Reward::stored_).hidden().json("_items").always();
    c.beforeJson<&Reward::ItemsToJson>();
    c.afterJson<&Reward::ItemsFromJson>();
    c.method("AddItem", &Reward::AddItem);
    c.method("AddReward", &Reward::AddReward);
    c.method("AddCurrency", &Reward::AddCurrency);
    c.method("AddInfiniteEnergy", &Reward::AddInfiniteEnergy);
    c.method<bool(LootBoxType, int)>("AddLootbox", &Reward::AddLootbox);
    c.method<bool(const std::string&, int)>("AddLootbox", &Reward::AddLootbox);
    c.method("AddMergeGameItem", &Reward::AddMergeGameItem);
    c.method<bool(const std::string&, int)>("AddGameEventCurrency", &Reward::AddGameEventCurrency);
    c.method<bool(GameEventType, int)>("AddGameEventCurrency", &Reward::AddGameEventCurrency);
    c.method("AddTrophy", &Reward::AddTrophy);
    c.method("GetFormattedString", &Reward::GetFormattedString);
    c.method("ToString", &Reward::ToString);

    Class<SingleReward> single("Game.SingleReward");
    single.bases<Reward>();
    single.constructor<std::string>();
    single.constructor<const std::shared_ptr<LuaTable>&, std::string>();
    single.method("GetItem", &SingleReward::GetItem);
}

}  // namespace Game
