// Rewards in all forms in which they arrive, and what happens to invalid ones.
#include "engine/database/data_access.h"
#include "game/rewards/loot_box_manager.h"
#include "game/startup/registration.h"
#include "platform/lua/state.h"
#include "platform/types/json.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"

using namespace Game;
using namespace std::string_literals;

namespace {

struct Described {
    Described() { DescribeProgram(); }
};
// The base is constructed first, so the types are described before the Lua state is created.
struct Scripted : Described {
    LuaState lua{"test"};
    // Takes the inside of a table without its braces. The import makes names such as LootBoxType
    // available to the text. The text is run as a script, so a syntax error in it fails here and
    // not in Reward.
    std::shared_ptr<LuaTable> Table(const std::string& body) {
        return lua.Run("import('Game', 'Game') return {" + body + "}", "test")[0].To<std::shared_ptr<LuaTable>>();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Scripted, "a reward is read from a script's table or from texts") {
    // Keys are accepted in any case, and numbers also as text with spaces and a sign: ' +2 ' gives
    // 2. A part that can't be read costs one error and leaves the others alone: 10.0 and 'ten' are
    // refused, energy stays. Zero gold is refused, but a merge item with the count 0 is kept. The
    // parts come out sorted by key, not in the order of the table.
    struct {
        std::string table, becomes;
        int errors;
    } const tables[] = {
        {"gold = 50, Diamonds = ' +2 '", "Diamonds = 2, Gold = 50", 0},
        {"gold = 10.0, diamonds = 'ten', energy = 3", "Energy = 3", 2},
        {"gold = 0, [1] = 5, coins = 1, [''] = 1", "", 4},
        {"mg_items = {ab3 = 2, cd1 = 0}, trophy_item = 1, inf_energy = 60",
         "'inf_energy' = 60, ab3=2, cd1=0, trophy_item=1", 0},
        {"mg_items = {ab3 = 2, cd1 = 'x'}", "ab3=2", 1},
        {"lootbox = {[LootBoxType.Reward1] = 2}", "LootBoxType.Reward1 = 2", 0},
        {"lootbox = '{\"Reward2\": 3, \"99\": 1}'", "LootBoxType.Reward2 = 3", 1},
        {"ge_currency = {'nowhere', 5}", "", 1},
    };
    for (const auto& [table, becomes, count] : tables) {
        CAPTURE(table);
        // Created anew for each row, so that the count below covers this row alone.
        const Errors errors;
        CHECK(Reward(Table(table), "").ToString() == becomes);
        CHECK(errors.lines.size() == count);
    }
    // Here the values are texts. If an item is named twice, its later count wins: ab3=2 and then
    // ab3=5 gives 5. A count such as 1.5 costs just its own entry, whereas anything that isn't a
    // plain value, even a comment, costs the whole text. An empty text is no error. 99999999999
    // doesn't fit into 32 bits and is refused. GOLD comes before diamonds since capitals sort
    // first in the map.
    struct {
        std::map<std::string, std::string> data;
        std::string becomes;
        int errors;
    } const texts[] = {
        {{{"GOLD", " 5 "}, {"diamonds", "10"}}, "Gold = 5, Diamonds = 10", 0},
        {{{"mg_items", "ab3=2, [\"cd1\"] = 1; ab3=5,"}}, "ab3=5, cd1=1", 0},
        {{{"mg_items", "ab3=2, cd1=1.5"}}, "ab3=2", 1},
        {{{"mg_items", "ab3=os.exit()"}}, "", 1},
        {{{"mg_items", "ab3=2, cd1={}"}}, "", 1},
        {{{"mg_items", "ab3=2, cd1=nil"}}, "", 1},
        {{{"mg_items", "ab3=2 -- and more"}}, "", 1},
        {{{"mg_items", "ab3=2, cd1=(function() end)()"}}, "", 1},
        {{{"mg_items", ""}}, "", 0},
        {{{"gold", "99999999999"}}, "", 1},
    };
    for (const auto& [data, becomes, count] : texts) {
        CAPTURE(becomes);
        const Errors errors;
        CHECK(Reward(data, "").ToString() == becomes);
        CHECK(errors.lines.size() == count);
    }
}

// The result tells whether anything was understood. Zero diamonds count as understood here,
// although zero gold in a table is logged as an error. A list of items from which nothing remains,
// such as 'ab3=2.5' or an empty text, is not understood, but a bare number is.
TEST_CASE_FIXTURE(Scripted, "a script learns which entries of a reward were understood") {
    const std::pair<const char*, bool> entries[] = {
        {"'diamonds', 0", true},
        {"'diamonds', 1.5", false},
        {"'coins', 5", false},
        {"'mg_items', 'ab3=2'", true},
        {"'mg_items', ''", false},
        {"'mg_items', 5", true},
        {"nil, 5", false},
        {"'gold', nil", false},
        {"'mg_items', 'ab3=2.5'", false},
    };
    for (const auto& [entry, isUnderstood] : entries) {
        CAPTURE(entry);
        const Errors errors;
        // The entry is pasted in as the two arguments of the call, so it has to be valid Lua.
        const std::string script = fmt::format("import('Game', 'Game') return Reward('gift'):_AddItem({})", entry);
        CHECK(lua.Run(script, "test")[0].To<bool>() == isUnderstood);
    }
}

// The log must show the key and the value as they were written, so that the faulty entry can be
// found in its source.
TEST_CASE_FIXTURE(Scripted, "a refused amount is logged with its value") {
    const std::pair<const char*, const char*> tables[] = {{"diamonds = 1.5", "'diamonds=1.5'"},
                                                          {"diamonds = 'ten'", "'diamonds=ten'"}};
    for (const auto& [table, logged] : tables) {
        const Errors errors;
        CHECK(Reward(Table(table), "").IsEmpty());
        REQUIRE(errors.lines.size() == 1);
        CHECK(errors.lines[0].contains(logged));
    }
}

// Text from the service follows the syntax of Lua, but is never run.
TEST_CASE_FIXTURE(Scripted, "a reward's table as text may only contain plain values") {
    const char* texts[] = {
        "diamonds = 10, gold = 5;",
        "['diamonds'] = 0x10, [\"gold\"] = 5 -- as many as there are",
        "--[==[ ]] ]==] gold = 7, energy = nil",
        "mg_items = {ab3 = 2, ['cd1'] = 3}, trophy_item = 1",
        "diamonds = [[\n12]], gold = '\\u{31}\\x30\\0480'",
        "gold = - 3, lootbox = {'tournament_reward1', 'chest1_reward'}",
        "gold=1e3, diamonds=9223372036854775808, energy=.5e1",
        "",
    };
    for (const std::string text : texts) {
        CAPTURE(text);
        const Errors errors;
        // The line break ends a comment at the end of the text. Without it, the brace that Table()
        // appends would belong to the comment, and the script would not compile.
        CHECK(Reward::FromTableText(text, "way").ToString() == Reward(Table(text + "\n"), "way").ToString());
    }
    // A reader that calls itself for each brace would run out of stack here unless it limits the
    // depth.
    const std::string deep(100'000, '{');
    // Some of these are faulty syntax, others would be valid in a script: calls, sums, global
    // names and the negation of a text. Both kinds must throw, since nothing here may be
    // evaluated.
    for (const std::string& text : {"gold = os"s, "gold = f()"s, "gold = 1 + 1"s, "gold = 5}"s, "gold = {5"s,
                                    "gold = 'a"s, "[nil] = 5"s, "gold == 5"s, "end = 5"s, "gold = 5 diamonds = 3"s,
                                    "gold = 5a"s, "gold = -inf"s, "gold = -'5'"s, "gold = '\\q'"s, deep}) {
        CAPTURE(text);
        CHECK_THROWS_AS(Reward::FromTableText(text, "way"), std::invalid_argument);
    }
}

TEST_CASE_FIXTURE(Scripted, "equal rewards add up, and never become negative") {
    Reward reward("gift");
    CHECK(reward.AddCurrency(CurrencyType::Gold, 5));
    CHECK(reward.AddTrophy(1));
    // 5 and INT32_MAX would overflow 32 bits. The sum stops at 2147483647, and the call still
    // succeeds.
    CHECK(reward.AddCurrency(CurrencyType::Gold, INT32_MAX));
    // Unlike currencies, trophies are not summed: the second one becomes an entry of its own.
    CHECK(reward.AddTrophy(1));
    // A refused amount leaves no entry behind, so diamonds are missing from the text below.
    CHECK_FALSE(reward.AddCurrency(CurrencyType::Diamonds, -3));
    CHECK(reward.ToString() == "Source: 'gift', Gold = 2147483647, trophy_item=1, trophy_item=1");
    // A reward made from another one takes over its source as well as its contents.
    const std::string copied = "import('Game', 'Game') return Reward(Reward({ gold = 5 }, 'gift')):ToString()";
    CHECK(lua.Run(copied, "test")[0].To<std::string>() == "Source: 'gift', Gold = 5");

    // Holds one item. The same currency adds to it, 10 + 5 = 15, while a different one is refused
    // and changes nothing.
    SingleReward single;
    CHECK(single.AddCurrency(CurrencyType::Gold, 10));
    CHECK_FALSE(single.AddCurrency(CurrencyType::Diamonds, 5));
    CHECK(single.AddCurrency(CurrencyType::Gold, 5));
    CHECK(single.ToString() == "Gold = 15");
    CHECK(single.GetItem<RewardItemCurrency>()->Value.Value == 15);
    const Errors errors;
    // Asking for another type than the one held gives nothing and logs an error.
    CHECK_FALSE(single.GetItem<RewardItemTrophy>());
    CHECK(errors.lines.size() == 1);
    CHECK_FALSE(SingleReward().GetItem<RewardItemTrophy>());
}

TEST_CASE_FIXTURE(Scripted, "rewards are sorted for display, and formatted for analytics") {
    // The order of the table differs from the expected one on purpose: trophies come first, then
    // merge items, then the currencies.
    const Reward reward(Table("diamonds = 1, trophy_item = 2, gold = 500, mg_items = {ab3 = 1}, event_energy = 3"), "");
    std::string order;
    for (const auto& item : reward.GetSortedItems()) order += item->ToString() + "; ";
    CHECK(order == "trophy_item=2; ab3=1; EventEnergy = 3; Gold = 500; Diamonds = 1; ");
    const Errors errors;
    // The trophy and the merge item are left out, with an error for each. The currencies keep
    // their order for display.
    CHECK(reward.GetFormattedString() ==
          "<nobr><sprite name=\"event_energy_icon\"> 3</nobr> <nobr><sprite name=\"gold_icon\"> 500</nobr> "
          "<nobr><sprite name=\"diamonds_icon\"> 1</nobr>");
    CHECK(errors.lines.size() == 2);  // only currencies can be in a text
    // The numbers start at 1 and follow the order in which the entries were read, by key, not the
    // order for display. The keys are strings, as JSON requires.
    CHECK(reward.GetJsonForAnalytics() ==
          R"({"1":{"diamonds":1},"2":{"eventenergy":3},"3":{"gold":500},"4":{"ab3":1},"5":{"trophy_item":2}})");
    CHECK(Reward().GetJsonForAnalytics() == "{}");
}

TEST_CASE_FIXTURE(Scripted, "a stored reward is loaded without its damaged parts") {
    // One entry of each stored kind. Players' saved data has this form, so the comparison below
    // fixes the names, the numbers and the order of the members.
    const std::string text =
        R"({"source":"order","_items":[{"ItemType":1,"value":{"Currency":4,"Value":10}},{"ItemType":2,"Time":600},)"
        R"({"ItemType":3,"type":11,"quantity":1},{"ItemType":4,"key":"ab3","count":2},{"ItemType":6,"rank":1}]})";
    Reward reward;
    FillFromJson(reward, text);
    CHECK(ToJson(reward) == text);

    const Errors errors;
    // Four entries are damaged: an unknown type, a currency without an amount, a bare number, and
    // a key that is no text. The fifth is sound and remains. The list replaces the former one, but
    // the source isn't in this text and therefore stays 'order'.
    FillFromJson(reward, R"({"_items":[{"ItemType":9},{"ItemType":1,"value":{"Currency":4}},7,{"ItemType":4,"key":{}},)"
                         R"({"ItemType":1,"value":{"Currency":4,"Value":3}}]})");
    CHECK(reward.ToString() == "Source: 'order', Gold = 3");
    CHECK(errors.lines.size() == 4);
}

TEST_CASE_FIXTURE(Scripted, "whatever can't be read of a loot box is logged, and the rest remains") {
    // An undefined type becomes GiftReward. A reward that is no table leaves the box valid without
    // contents, but an empty table makes it invalid. Each of these faults is logged once.
    struct {
        std::string table, becomes;
        LootBoxType type;
        bool isValid;
        int errors;
    } const boxes[] = {
        {"Type = LootBoxType.Reward2, Reward = {gold = 10}", "Gold = 10", LootBoxType::Reward2, true, 0},
        {"Type = LootBoxType.Undefined", "", LootBoxType::GiftReward, true, 1},
        {"Type = LootBoxType.Reward1, Reward = 10", "", LootBoxType::Reward1, true, 1},
        {"Type = LootBoxType.Reward1, Reward = {}", "", LootBoxType::Reward1, false, 1},
    };
    for (const auto& [table, becomes, type, isValid, count] : boxes) {
        CAPTURE(table);
        const Errors errors;
        const LootBox box(Table(table), "link");
        CHECK(box.ToString() == "Source: 'link'" + (becomes.empty() ? "" : ", " + becomes));
        CHECK(box.Type() == type);
        CHECK(box.IsValid() == isValid);
        CHECK(errors.lines.size() == count);
    }
    const Errors errors;
    // The first item has an unknown type, the second a list that is a number. Both are dropped
    // with an error, and the third still supplies its 5 gold. No source is given, so it is empty.
    const auto stored = FromJson<LootBox>(R"({"type":12,"items":[{"ItemType":9},{"ItemType":1,"rew":{"_items":5}},
        {"ItemType":1,"rew":{"_items":[{"ItemType":1,"value":{"Currency":4,"Value":5}}]}}]})");
    CHECK(stored.ToString() == "Source: '', Gold = 5");
    REQUIRE(errors.lines.size() == 2);
    CHECK(errors.lines[0].contains("LootItemsListJsonConverter: Game.LootType.9 doesn't exist!"));
    CHECK(errors.lines[1].contains("LootItemsListJsonConverter: Item deserialization error! {"));
}

TEST_CASE_FIXTURE(BoardAndPlayer, "loot boxes are stored, and grant their contents") {
    auto boxes = std::make_shared<LootBoxManager>();
    Container::Register<ILootBoxManager>(boxes);
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    // Takes away the events recorded so far, so that the comparison below starts with
    // lootbox_added.
    Analytics();
    const auto box = boxes->CreateLootBox(LootBoxType::Reward2, "tournament");
    REQUIRE(box);
    CHECK(boxes->AddLootBox(box));
    // The box is stored as soon as it is added, before anybody opens it.
    CHECK(DataAccess::GlobalValueGetAs<std::string>("lootboxes_data").contains("tournament"));
    boxes->ReceiveContent(box);
    CHECK(Has(CurrencyType::Diamonds) == diamonds + 20);
    CHECK(Analytics() ==
          "lootbox_added Reward2; currency_added diamonds tournament 20; mg_item_added bB1 1; "
          "mg_item_added sA1 1; lootbox_opened Reward2; ");
    // Receiving the contents doesn't remove the box from the stored text. Its type 12 stands for
    // Reward2.
    const std::string stored = DataAccess::GlobalValueGetAs<std::string>("lootboxes_data");
    CHECK(stored.starts_with(R"([{"source":"tournament","type":12,"items":[{"ItemType":1,"rew":{"_items":[)"));
    // An empty box in a second manager must not overwrite what the first one has stored.
    LootBoxManager().ReceiveContent(std::make_shared<LootBox>());
    CHECK(DataAccess::GlobalValueGetAs<std::string>("lootboxes_data") == stored);

    const Errors errors;
    CHECK_FALSE(boxes->CreateLootBox("nothing", "link"));
    CHECK_FALSE(boxes->AddLootBox(nullptr));
    CHECK_FALSE(Reward().AddLootbox("nothing", 1));
    // A count from a script is cut to 1000 boxes, so that a wrong number can't create them without
    // limit. This is the fourth logged error, after two unknown names and a missing box.
    CHECK(RewardItemLootbox(LootBoxType::Reward1, 100'000).CreateLootboxes("script").size() == 1000);
    CHECK(errors.lines.size() == 4);
    Reward named;
    // Content uses names such as tournament_reward1; they are translated into the type, here
    // Reward1.
    CHECK(named.AddLootbox("tournament_reward1", 2));
    CHECK(named.ToString() == "LootBoxType.Reward1 = 2");
}
