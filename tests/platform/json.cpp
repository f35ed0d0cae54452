/*
 * Converts described C++ objects to JSON and back and checks the exact text, the tolerance for
 * loosely typed input, and the errors. Each type lists its members in a Describe function, with
 * the name used in JSON; DescribeRecords registers them, and each case that converts objects calls
 * it first. Record has one member for each kind of value that is handled differently, and the
 * rewards test how a list of base pointers keeps the classes of its elements.
 */
#include "platform/types/json.h"

#include <doctest/doctest.h>

#include "platform/types/describe.h"

using namespace pond;

namespace {

enum class Mood { Calm, Wild = 5 };

// The virtual destructor makes the class polymorphic, which the dynamic_cast below and the search
// for an object's real class need.
struct Reward {
    virtual ~Reward() = default;
    int count = 1;
    static void Describe() {
        Class<Reward> c("Test.Reward");
        c.field("count", &Reward::count).json("n");
    }
};
struct GoldReward : Reward {
    int64_t amount = 0;
    static void Describe() {
        Class<GoldReward> c("Test.GoldReward");
        c.bases<Reward>();
        // Written as the first member, and used on reading to decide which class to create: an
        // ItemType of 1 makes a GoldReward, 2 a BoxReward. The members of the base follow, then
        // its own.
        c.jsonKind("ItemType", 1);
        c.field("amount", &GoldReward::amount).json("a");
    }
};
struct BoxReward : Reward {
    std::string box;
    static void Describe() {
        Class<BoxReward> c("Test.BoxReward");
        c.bases<Reward>();
        c.jsonKind("ItemType", 2);
        c.field("box", &BoxReward::box).json("b");
    }
};
struct Ticks {
    int64_t ticks = 0;
};
struct Record {
    bool on = false;
    // The default isn't zero, which matters for what may be left out of the text.
    float rate = 0.1f;
    double total = 0;
    std::string name;
    Mood mood = Mood::Calm;
    std::optional<int> limit;
    std::vector<int> list;
    std::map<int, std::string> names;
    std::map<Mood, int> moods;
    std::vector<std::shared_ptr<Reward>> rewards;
    std::vector<uint8_t> bytes;
    Ticks time;
    Json free;
    int doubled = 0;
    // Counts the calls of Loaded. It has no name in JSON, so it never appears in the text.
    int loads = 0;
    void Loaded() { ++loads; }
    static void Describe() {
        Class<Record> c("Test.Record");
        c.field("on", &Record::on).json("on");
        c.field("rate", &Record::rate).json("rate");
        c.field("total", &Record::total).json("total").places(2);
        c.field("name", &Record::name).json("name");
        c.field("mood", &Record::mood).json("mood");
        c.field("limit", &Record::limit).json("limit");
        c.field("list", &Record::list).json("list");
        c.field("names", &Record::names).json("names");
        c.field("moods", &Record::moods).json("moods");
        c.field("rewards", &Record::rewards).json("rewards");
        c.field("bytes", &Record::bytes).json("bytes");
        c.field("time", &Record::time).json("time");
        c.field("free", &Record::free).json("free");
        // In JSON this is a computed value: a doubled of 8 is written as 4, and reading 4 stores
        // 8. The plus signs turn the lambdas into function pointers.
        c.property("half", +[](const Record& r) { return r.doubled / 2; }, +[](Record& r, int v) {
            r.doubled = v * 2;
        }).json("half");
        c.field("loads", &Record::loads);
        c.afterJson<&Record::Loaded>();
    }
};
// Record comes before the descriptions of Ticks and Mood, so those need to exist when a value is
// converted, not when a field of that type is listed.
void DescribeRecords() {
    Reward::Describe();
    GoldReward::Describe();
    BoxReward::Describe();
    Record::Describe();
    Copied<Ticks> ticks("Test.Ticks");
    // The struct is written as its bare number, 77, rather than as an object.
    ticks.jsonAs(&Ticks::ticks);
    Enumeration<Mood> mood("Test.Mood");
    // Wild has no name here, yet it is converted, since enumerators are written as numbers.
    mood.value("Calm", Mood::Calm);
}

}  // namespace

TEST_CASE("an object is converted to JSON and back, without its defaults") {
    DescribeTypes({DescribeRecords});
    Record record;
    const std::string empty = R"("list":[],"names":{},"moods":{},"rewards":[],"bytes":""})";
    // A member is omitted if it is zero, false, null or an empty text and that is also its
    // default. The rate starts at 0.1, so it is written in either case. Lists, maps and bytes are
    // written even when empty.
    CHECK(ToJson(record) == R"({"rate":0.1,)" + empty);
    // 0 isn't the default of this field, so it can't be omitted.
    record.rate = 0;
    CHECK(ToJson(record) == R"({"rate":0.0,)" + empty);

    auto gold = std::make_shared<GoldReward>();
    gold->amount = 9'007'199'254'740'993;  // exceeds the precision of a double
    auto box = std::make_shared<BoxReward>();
    box->count = 0;
    box->box = "a \"b\"\n";
    record = {.on = true,
              .rate = 0.7f,
              .total = 1500,
              .name = "x",
              .mood = Mood::Wild,
              .limit = 0,
              .list = {1, 2},
              .names = {{2, "two"}},
              .moods = {{Mood::Wild, 3}},
              .rewards = {gold, box, nullptr},
              .bytes = {1, 2, 3, 4},
              .time = {77},
              .free = Json::Parse(R"({"z":[1,2.5,null],"a":true})"),
              .doubled = 8};
    const std::string text =
        R"({"on":true,"rate":0.7,"total":1500.0,"name":"x","mood":5,"limit":0,"list":[1,2],"names":{"2":"two"},"moods":{"5":3},)"
        R"("rewards":[{"ItemType":1,"n":1,"a":9007199254740993},{"ItemType":2,"n":0,"b":"a \"b\"\n"},null],"bytes":"AQIDBA==",)"
        R"("time":77,"free":{"z":[1,2.5,null],"a":true},"half":4})";
    // Keys of maps become text, bytes become Base64, and the free JSON keeps the order of its
    // members, z before a.
    CHECK(ToJson(record) == text);
    auto again = FromJson<Record>(text);
    CHECK(ToJson(again) == text);
    // Loaded runs once per object, after its members are read.
    CHECK(again.loads == 1);
    CHECK(dynamic_cast<BoxReward*>(again.rewards[1].get()));
}

TEST_CASE("JSON can contain all members, but never null") {
    DescribeTypes({DescribeRecords});
    // The amount of 0 appears here because all members are asked for.
    CHECK(ToJson(GoldReward(), JsonMembers::All) == R"({"ItemType":1,"n":1,"a":0})");
    CHECK(Json::Parse(ToJson(Record(), JsonMembers::All))["limit"].IsNull());
}

TEST_CASE("parsing keeps fields that the text doesn't mention, and reports where an error is") {
    DescribeTypes({DescribeRecords});
    Record record{.name = "old", .list = {1}};
    // The name and the list aren't mentioned and keep their values; the unknown member is skipped.
    FillFromJson(record, R"({"mood":5,"unknown":{"a":1},"limit":3})");
    CHECK(record.name == "old");
    CHECK(record.list == std::vector{1});
    CHECK(record.mood == Mood::Wild);
    // For an optional, null does count as a mention and empties it.
    FillFromJson(record, R"({"limit":null,"total":2})");
    CHECK(!record.limit);
    CHECK(record.total == 2);
    // Numbers may come as text and truth values as numbers, or the other way round, as long as the
    // value fits.
    FillFromJson(record, R"({"limit":"7","total":"1.5e2","on":1})");
    CHECK(record.limit == 7);
    CHECK(record.total == 150);
    CHECK(record.on);
    FillFromJson(record, R"({"on":"False","limit":true})");
    CHECK(record.limit == 1);
    CHECK_FALSE(record.on);
    FillFromJson(record, R"({"name":12345678901})");
    CHECK(record.name == "12345678901");
    CHECK(Json("7").Maybe<int>() == 7);
    CHECK_FALSE(Json("many").Maybe<int>());
    GoldReward gold;
    // The members are found by the real class of the object, not by the type of the reference, so
    // the amount is filled too: 3 + 7 = 10.
    FillFromJson(static_cast<Reward&>(gold), R"({"n":3,"a":7})");
    CHECK(gold.count + gold.amount == 10);
    // The message begins with the path to the value, including the index in a list.
    CHECK_THROWS_WITH_AS(FillFromJson(record, R"({"rewards":[{"ItemType":1,"a":"x"}]})"),
                         "rewards[0].a: \"x\" where System.Int64 is expected", BadValue);
    CHECK_THROWS_WITH_AS(FillFromJson(record, R"({"names":{"x":""}})"), "names.x: the name must be a whole number",
                         BadValue);
    CHECK_THROWS_AS(FillFromJson(record, R"({"list":3})"), BadValue);
    // 1e99 is a valid number but doesn't fit an int, so it is refused and not cut off.
    CHECK_THROWS_AS(FillFromJson(record, R"({"list":[1e99]})"), BadValue);
    // Broken syntax is a JsonError, while valid JSON of the wrong type is a BadValue. Very deep
    // nesting is refused in the same way instead of exhausting the stack.
    CHECK_THROWS_AS(FillFromJson(record, "{"), JsonError);
    CHECK_THROWS_AS(Json::Parse(std::string(100000, '[')), JsonError);
}

TEST_CASE("of a character that a server has truncated, only the rest is lost") {
    // Half of a surrogate pair, or the first byte of a longer UTF-8 sequence, becomes U+FFFD. In
    // the second text the double backslash is an escaped backslash, so the ud83d after it is plain
    // text, and the last two escapes form a valid pair.
    const std::pair<const char*, const char*> texts[] = {{R"("Ann \ud83d")", "Ann \uFFFD"},
                                                         {R"("\ude00\\ud83d\ud83d\ude00")", "\uFFFD\\ud83d\U0001F600"},
                                                         {"\"Ann \xF0\"", "Ann \uFFFD"},
                                                         {"\"\xC3\xA9 \xED\"", "\u00E9 \uFFFD"}};
    for (const auto& [text, read] : texts) CHECK(Json::Parse(text) == Json(read));
    // This text ends inside the escape, after three of its four digits and without a closing
    // quote; that is an error and isn't repaired.
    CHECK_THROWS_AS(Json::Parse(R"("\ud83)"), JsonError);
}
