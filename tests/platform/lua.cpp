/*
 * Tests how Lua scripts and C++ work together: calls, conversions, overloads, error messages,
 * lifetimes, the sandbox, limits and callbacks. Item is the class that most tests expose to
 * scripts. The Script fixture describes it and its companion types, opens a state and publishes
 * one item as the global `item`. Its Result wraps a snippet in a function and returns the value or
 * the error as text, so many tests are tables of snippets and expected strings. Tests of limits or
 * of closing a state create a LuaState of their own, and the last test mixes random use with
 * destruction.
 */
#include <doctest/doctest.h>
#include <fmt/format.h>
#include <pthread.h>

#include <deque>
#include <numeric>

#include "platform/base/frame.h"
#include "platform/base/math.h"
#include "platform/base/random.h"
#include "platform/base/task.h"
#include "platform/lua/after_scripts.h"
#include "platform/lua/state.h"
#include "platform/types/describe.h"
#include "tests/logged.h"

using namespace pond;

namespace {

// Chain and Other share the value 3, so the tests can tell whether scripts compare and convert
// enumerations by type and not just by number.
enum class Chain { None, Item = 3, Emitter = 4 };
enum class Other { None, Item = 3 };

struct IItem {
    virtual ~IItem() = default;
    virtual int Level() const = 0;
};
struct INamed {
    virtual ~INamed() = default;
    virtual std::string Name() const = 0;
};
struct ICounted {
    virtual ~ICounted() = default;
    virtual int Count() const = 0;
};
// A record without the Owner base. Scripts get it through a shared_ptr or as part of an object;
// passing one to a state by value throws std::logic_error.
struct Info {
    std::string name = "info";
    int count = 0;
};
// Has two bases, Owner and IItem, so a pointer to IItem must lead back to the same userdata as the
// Item itself. Me() exists for that check.
struct Item : Owner, IItem {
    Item() = default;
    Item(std::string name, int level) : name(std::move(name)), level_(level) {}
    int Level() const override { return level_; }
    void SetLevel(int level) { level_ = level; }
    // The reference parameter becomes a second result in scripts. With level 5 and Chain.Item,
    // price is 5 * 10 + 3 = 53. It is set even if the result is false.
    bool TryGetPrice(Chain chain, int& price) const {
        price = level_ * 10 + static_cast<int>(chain);
        return chain != Chain::None;
    }
    std::string Show(Chain) const { return "chain"; }
    std::string Show(int) const { return "number"; }
    std::string Show(const std::string&) const { return "text"; }
    // A missing argument arrives as an empty optional and counts as 1, so item:Drop() +
    // item:Drop(5) is 1 + 5 = 6.
    int Drop(std::optional<int> count) const { return count.value_or(1); }
    IItem* Me() { return this; }
    // Returns -1 for null. At level 5, adding the results for the item and for nil gives 5 - 1 =
    // 4, which proves that nil arrives as a null pointer.
    int LevelOf(const IItem* item) const { return item ? item->Level() : -1; }
    // A Lua table arrives as a vector of its elements. One case passes a table with a single 4
    // whose __len returns 1 << 60 and expects 4, so the conversion can't rely on that length.
    int Sum(const std::vector<int>& numbers) const { return std::accumulate(numbers.begin(), numbers.end(), 0); }
    // Works on the caller's vector only if the binding passes it by reference: after
    // item:Double(item.numbers), the last number must be 6 instead of 3.
    void Double(std::vector<int>& numbers) {
        for (int& n : numbers) n *= 2;
    }
    std::vector<std::string> Names() const { return {"a", "b"}; }
    const Info& Fixed() const { return fixed; }
    void Fail() const { throw std::runtime_error("no luck"); }
    std::string Kind(const Value& value) const { return value.TypeName(); }

    // Runs up to co_await before the script gets control back, so waited is 1 right after the
    // call. It becomes 2 when a later frame resumes the task.
    Task<int> Wait() {
        waited = 1;
        co_await NextFrame();
        co_return ++waited;
    }
    int waited = 0;
    void Later(Action<int> action) { later = std::move(action); }
    // Calls back into the script with 20 and this item. A function that returns n + i.Level gives
    // 20 + 1 = 21 for a new item.
    int Ask(Func<int, int, Item*> question) { return question(20, this); }

    Event<int> changed;
    Action<int> later;
    std::string name;
    Vector2 position{1, 2};
    Chain chain = Chain::Item;
    // Only info starts with a record, while spare starts as null. Describe marks info as optional
    // but not spare, so a script that assigns nil to spare gets an error.
    std::shared_ptr<Info> info = std::make_shared<Info>(), spare;
    Info fixed;
    std::vector<int> numbers{1, 2, 3};
    std::vector<std::vector<int>> lines;
    std::vector<std::shared_ptr<Info>> infos;
    std::map<std::string, int> counts;
    std::set<Chain> chains;
    Ref<Item> other;
    std::optional<int> limit;
    int secret = 7;
    int inner = 8;
    // A member and not a free function, because the lambda for Beat in its body reads the private
    // level_.
    static void Describe();

  private:
    int level_ = 1;
};

void Item::Describe() {
    Class<Item> c("Lua.Item");
    c.bases<IItem>();
    c.constructor<std::string, int>();
    c.property("Level", &Item::Level, &Item::SetLevel);
    c.method("TryGetPrice", &Item::TryGetPrice);
    // The signature in the template argument selects one of the three C++ overloads, as
    // &Item::Show alone would be ambiguous.
    c.method<std::string(Chain)>("Show", &Item::Show);
    c.method<std::string(int)>("Show", &Item::Show);
    c.method<std::string(const std::string&)>("Show", &Item::Show);
    // The unary plus turns the lambda into a plain function pointer. Both Ring overloads are
    // optional, so a missing or nil string arrives as empty text: Ring('a', nil, print) gives "a"
    // + "+" + "" = "a+".
    c.method("Ring", +[](Item&, const std::string& a, const Action<>&) { return a; }).optional();
    c.method("Ring", +[](Item&, const std::string& a, const std::string& b, const Action<>&) {
        return a + "+" + b;
    }).optional();
    // Each Pick overload returns a word of its own, which shows a test which one was called.
    c.method("Pick", +[](Item&, int) { return std::string("whole"); });
    c.method("Pick", +[](Item&, double) { return std::string("real"); });
    c.method("Pick", +[](Item&, Chain) { return std::string("chain"); });
    c.method("Pick", +[](Item&, const std::string&, std::optional<int>) { return std::string("text"); });
    c.method("Pick", +[](Item&, const std::string&, const Action<>&) { return std::string("text, function"); });
    c.method("Pick", +[](Item&, const IItem*, bool) { return std::string("interface, bool"); });
    c.method("Pick", +[](Item&, const IItem*) { return std::string("interface"); });
    // Pick(nil) and Pick() end up here: a Ref may be null, while the pointers to IItem above
    // refuse nil because they aren't marked as optional.
    c.method("Pick", +[](Item&, const Ref<Item>&) { return std::string("item"); });
    c.method("Pick", +[](Item&, const std::vector<int>&) { return std::string("list"); });
    c.method("Pick", +[](Item&, const std::shared_ptr<LuaTable>&) { return std::string("table"); });
    c.method("Drop", &Item::Drop);
    c.method("Me", &Item::Me);
    c.method("LevelOf", &Item::LevelOf).optional();
    // Uses other without a check, so it relies on not being marked as optional: the binding then
    // refuses nil before the lambda runs.
    c.method("Beat", +[](const Item& item, const IItem* other) { return item.level_ > other->Level(); });
    c.method("Sum", &Item::Sum);
    c.method("Double", &Item::Double);
    c.method("Names", &Item::Names);
    // The name [] makes this the function behind item[index]. The index is used as it comes, so
    // item[0] is the first number, as in C++ and unlike in Lua tables.
    c.method("[]", +[](const Item& item, int index) { return item.numbers.at(index); });
    // Read-only in two ways: without a setter, item.Fixed can't be assigned, and because Fixed
    // returns a const reference, the fields of the record can't be changed either.
    c.property("Fixed", &Item::Fixed);
    c.method("Fail", &Item::Fail);
    c.method("Kind", &Item::Kind);
    c.staticMethod("Count", +[] { return 42; });
    c.method("Wait", &Item::Wait);
    c.method("Later", &Item::Later);
    c.method("Ask", &Item::Ask);
    c.field("changed", &Item::changed);
    c.field("later", &Item::later);
    c.field("name", &Item::name);
    // Scripts read the vector as a copy. To keep a change from getting lost, item.position.x = 1
    // is an error; a script assigns a whole new Vector2 instead.
    c.field("position", &Item::position);
    c.field("chain", &Item::chain);
    c.field("info", &Item::info).optional();
    c.field("numbers", &Item::numbers);
    c.field("lines", &Item::lines);
    c.field("infos", &Item::infos);
    c.field("spare", &Item::spare);
    c.field("counts", &Item::counts);
    c.field("chains", &Item::chains);
    c.field("other", &Item::other);
    c.field("limit", &Item::limit);
    // Through the global item, scripts see neither this field nor inner: the errors for both are
    // the same as for a name that doesn't exist.
    c.field("secret", &Item::secret).hidden();
    c.field("inner", &Item::inner).onlyThis();
}

void DescribeItems() {
    // Item names IItem as its base and uses Chain and Info before any of them is described below,
    // so a description may refer to types that follow later.
    Item::Describe();
    Class<IItem> item("Lua.IItem");
    item.property("Level", &IItem::Level);
    Class<INamed> named("Lua.INamed");
    named.property("Name", &INamed::Name);
    Class<ICounted> counted("Lua.ICounted");
    counted.property("Count", &ICounted::Count);
    Class<Info> info("Lua.Info");
    info.constructor<>();
    info.field("name", &Info::name);
    info.field("count", &Info::count);
    Enumeration<Chain> chain("Lua.Chain");
    chain.value("None", Chain::None);
    chain.value("Item", Chain::Item);
    chain.value("Emitter", Chain::Emitter);
    Enumeration<Other> other("Lua.Item.Other");  // scripts reach it through the class Item
    other.value("Item", Other::Item);
}

struct Script {
    Script() : state("test") {
        DescribeTypes({DescribeBase, DescribeLua, DescribeItems});
        // After these imports, snippets can write Item, Chain or Vector2 without a namespace in
        // front.
        state.Run("import('program', 'Lua') import('program', 'Game')", "start");
        state.Set("item", &item);
    }
    // Returns the result of the code, or the error message.
    std::string Result(const std::string& code) {
        try {
            // The wrapper adds no line break before the code, so the first line of a snippet is
            // main:1 in errors. A snippet that returns no value ends in an error, since tostring
            // needs an argument.
            state.Run("result = tostring((function() " + code + " end)())", "main");
            return state.Get("result").To<std::string>();
        } catch (const ScriptError& error) {
            return error.what();
        }
    }
    // Declared before state, so it is destroyed after it: the state closes while the item that its
    // scripts refer to still exists.
    Item item;
    LuaState state;
};

}  // namespace

TEST_CASE_FIXTURE(Script, "scripts use objects as described") {
    // The cases share one item and run in this order, so later ones depend on earlier ones. The
    // first sets the level to 5. Double turns the numbers {1, 2, 3} into {2, 4, 6}, which is why
    // item[2] + item[0] is 6 + 2 = 8 further down.
    const std::pair<const char*, const char*> cases[] = {
        {"item.Level = item.Level + 4 return item.Level", "5"},
        {"local ok, price = item:TryGetPrice(Chain.Item) return price", "53"},
        {"return item:Show(Chain.Item) .. item:Show(1) .. item:Show('x')", "chainnumbertext"},
        {"return item:Drop() + item:Drop(5)", "6"},
        {"return item:Me() == item and item:Me().name == item.name", "true"},  // an object always has the same userdata
        {"local t = {} t[item] = 1 return t[item:Me()]", "1"},
        {"return item:LevelOf(item:Me()) + item:LevelOf(nil)", "4"},
        {"return item:Sum({1, 2, 3}) + item:Sum(item.numbers)", "12"},
        {"return item:Sum(setmetatable({4}, {__len = function() return 1 << 60 end}))", "4"},
        {"item:Double(item.numbers) return item.numbers[2]", "6"},
        {"return item:Names().Count .. item:Names()[1]", "2b"},
        {"item.position = Vector2(3, 4.5) return item.position.y", "4.5"},
        {"return item.position == Vector2(3, 4.5)", "true"},
        {"item.chain = Chain.Emitter return tostring(item.chain)", "Emitter"},
        {"item.chain = 3 return item.chain == Chain.Item", "true"},
        {"return Chain.Item == Item.Other.Item", "false"},
        {"return tostring(Chain.Item | Chain.Emitter)", "7"},
        {"return (Chain.Item | Chain.Emitter) & Chain.Emitter == Chain.Emitter", "true"},
        {"return item[2] + item[0]", "8"},
        {"local new = Item('new', 9) item.other = new keep = new return item.other.Level", "9"},
        {"return Item.Count()", "42"},
        {"local info = Info() info.name = 'mine' item.info = info info.count = 3 return item.info.count", "3"},
        {"return item:Kind(1) .. item:Kind(1.5) .. item:Kind('') .. item:Kind(Chain.Item) .. item:Kind(item)",
         "System.Int64System.DoubleSystem.StringLua.ChainLua.Item"},
        {"return item:Kind({}) .. item:Kind(print) .. item:Kind(nil)", "LuaTableLuaFunctionnothing"},
        {"this = nil return Undefined", "nil"},
    };
    // The snippet is the message of the check, because all cases fail on the same line of the
    // test.
    for (const auto& [code, result] : cases) CHECK_MESSAGE(Result(code) == result, code);
}

TEST_CASE_FIXTURE(Script, "of several overloads, scripts call the one that fits best, and the first of equals") {
    // Lua keeps the integer 1 and the float 1.0 apart, which decides between "whole" and "real".
    // Ring() and Ring('a') fit both Ring overloads equally, since their arguments may be missing,
    // so the first one answers and there is no "+" in the result.
    const std::pair<const char*, const char*> cases[] = {
        {"item:Pick(1)", "whole"},
        {"item:Pick(1.0)", "real"},
        {"item:Pick(Chain.Item)", "chain"},
        {"item:Pick('a')", "text"},
        {"item:Pick('a', nil)", "text"},
        {"item:Pick('a', 2)", "text"},
        {"item:Pick('a', print)", "text, function"},
        {"item:Pick(item)", "item"},
        {"item:Pick(item, true)", "interface, bool"},
        {"item:Pick(nil)", "item"},
        {"item:Pick()", "item"},
        {"item:Pick(item.numbers)", "list"},
        {"item:Pick({1})", "table"},
        {"item:Ring('a')", "a"},
        {"item:Ring('a', nil)", "a"},
        {"item:Ring('a', print)", "a"},
        {"item:Ring('a', 'b')", "a+b"},
        {"item:Ring('a', nil, print)", "a+"},
        {"item:Ring(nil, 'b')", "+b"},
        {"item:Ring()", ""},
    };
    for (const auto& [call, result] : cases) CHECK_MESSAGE(Result(std::string("return ") + call) == result, call);
}

TEST_CASE_FIXTURE(Script, "scripts can use all interfaces of an object whose own class isn't described") {
    // This class is not passed to DescribeTypes, so the state knows only its interfaces. INamed
    // and ICounted are separate bases, so the pointers to them below have different addresses
    // although they belong to one object.
    struct Both : Owner, INamed, ICounted {
        std::string Name() const override { return "both"; }
        int Count() const override { return 2; }
    } both;
    state.Set("named", static_cast<INamed*>(&both));
    state.Set("counted", static_cast<ICounted*>(&both));
    CHECK(Result("return named.Name .. counted.Count") == "both2");
    state.Set("again", static_cast<INamed*>(&both));
    // rawequal ignores __eq, so this is true only if the second Set reuses the userdata of the
    // first.
    CHECK(Result("return rawequal(named, again)") == "true");
}

TEST_CASE_FIXTURE(Script, "an error in a script is one line with file, line and expected type") {
    const std::pair<const char*, const char*> cases[] = {
        {"return item.Levle", "main:1: Lua.Item has no 'Levle', did you mean 'Level'?"},
        {"item.Level = 'x'", "main:1: Lua.Item.Level: argument 1: a whole number is expected, not the string \"x\""},
        {"item.Fixed = 1", "main:1: Lua.Item.Fixed is read-only"},
        {"item.Fixed.count = 1", "main:1: Lua.Info.count is read-only"},
        {"item.position.x = 1", "main:1: this Game.Vector2 is a copy and can't be changed: create a new one"},
        {"pcall(function() item.limit = 'x' end) error(item.limit)", "nil"},
        {"item:Sum()", "main:1: Lua.Item.Sum: argument 1: a list of System.Int32 is expected, not nothing"},
        {"item:TryGetPrice(Item.Other.Item)",
         "main:1: Lua.Item.TryGetPrice: argument 1: a Lua.Chain is expected, not Item"},
        {"item:Drop(1, 2)", "main:1: Lua.Item.Drop: 2 arguments are too many: (System.Int32) is expected"},
        {"item:Show({})",
         "main:1: Lua.Item.Show: (Lua.Chain) or (System.Int32) or (System.String) is expected, not (a table)"},
        {"item.Drop()", "main:1: Lua.Item.Drop must be called with ':' on a Lua.Item"},
        {"item:Fail()", "main:1: no luck"},
        {"item:Hide()", "main:1: Lua.Item has no 'Hide'"},
        {"return item.secret", "main:1: Lua.Item has no 'secret'"},
        {"return item.inner", "main:1: Lua.Item has no 'inner'"},
        {"return item.x", "main:1: Lua.Item has no 'x'"},
        {"return item.numbers[3]", "main:1: index 3 is out of range for a list of 3"},
        {"item:Beat(nil)", "main:1: Lua.Item.Beat: argument 1: a Lua.IItem is expected, not nil"},
        {"item.spare = nil", "main:1: Lua.Item.spare: a Lua.Info is expected, not nil"},
        {"item.changed:Add(nil)", "main:1: a function is expected, not nil"},
        {"item.counts:Add('a', 1) item.counts:Add('a', 1)", "main:1: the map already contains the string \"a\""},
        {"Nothing()", "main:1: attempt to call a nil value (global 'Nothing')"},
        {"\n\nlocal function f() error('deep') end\nf()", "main:3: deep (called from main:4, main:1)"},
        {"return Chain.Itme", "main:1: Lua.Chain has no 'Itme', did you mean 'Item'?"},
    };
    // Only the start is compared, because a message may go on after the expected text, for example
    // with a list of callers.
    for (const auto& [code, error] : cases) CHECK_MESSAGE(Result(code).starts_with(error), Result(code));
}

TEST_CASE_FIXTURE(Script, "using a destroyed object is an error that says so") {
    {
        // Destroyed at the end of this block, while the script keeps the globals gone and numbers.
        // The latter refers to the vector inside the item and is not a copy, so it has to become
        // invalid together with it.
        Item gone("gone", 1);
        state.Set("gone", &gone);
        state.Run("numbers = gone.numbers", "main");
        CHECK(Result("return numbers[0]") == "1");
    }
    CHECK(Result("return gone.Level") == "main:1: this Lua.Item was destroyed");
    CHECK(Result("return numbers.Count") == "main:1: this List<System.Int32> was destroyed");
    CHECK(Result("for n in each(numbers) do end") == "main:1: this List<System.Int32> was destroyed");
    CHECK(Result("return item:LevelOf(gone)")
              .starts_with("main:1: Lua.Item.LevelOf: argument 1: this Lua.Item was destroyed"));
    // The same applies if a script first receives the object after its destruction, while C++ still shares it.
    const auto shared = Make<Item>("shared", 1);
    Destroy(*shared);
    state.Set("shared", shared);
    CHECK(Result("return shared.Level") == "main:1: this Lua.Item was destroyed");
    // C++ receives null instead of a destroyed object.
    state.Run("held = {gone, 5} function give() return gone end", "main");
    const auto held = state.Get("held").To<std::shared_ptr<LuaTable>>()->GetData();
    // The entry of the destroyed object keeps its place with an empty value. Dropping it would
    // move the 5 to another position.
    REQUIRE(held.size() == 2);
    CHECK(held[0].second.IsNothing());
    CHECK(state.GetFunction("give")->Call()[0].IsNothing());

    // Objects passed by value are owned by the script.
    {
        std::vector<int> gone{1, 2};
        state.Set("list", gone);
    }
    CHECK(Result("list:Add(3) return list.Count") == "3");
    CHECK_THROWS_AS(state.Set("record", Info()), std::logic_error);

    // A list passed to a script function is only valid during the call.
    state.Run("function take(list) list:Add(5) kept = list end", "main");
    std::vector<int> list{1};
    state.GetFunction("take")->Call(list);
    // The 5 has reached the caller's vector, so Call passes a list by reference, while Set above
    // gave the script a list that outlives the C++ one.
    CHECK(list == std::vector{1, 5});
    CHECK(Result("return kept.Count").ends_with("was only valid during the call that provided it"));

    // A shared record exists until its last reference is gone.
    state.Run("info = item.info", "main");
    // A weak_ptr watches the record without keeping it alive. After the reset below, the script's
    // variable is the last owner.
    std::weak_ptr<Info> info = item.info;
    item.info.reset();
    CHECK(Result("return info.name") == "info");
    state.Run("info = nil", "main");
    // Setting the variable to nil isn't enough: the userdata keeps its share of the record until
    // the garbage collector frees it.
    state.CollectGarbage();
    CHECK(info.expired());
}

TEST_CASE_FIXTURE(Script, "lists, sets and maps have the same interface") {
    // The cases build on each other. Adding 9 to {1, 2, 3} and removing the value 1 leaves {2, 3,
    // 9}, so the count 3 and the last number 9 give "39". The loop over counts removes each key
    // during its own step and must still visit both, in the order of the std::map; the 0 at the
    // end of "a1b20" is the count afterwards.
    const std::pair<const char*, const char*> cases[] = {
        {"item.numbers:Add(9) item.numbers:Remove(1) return item.numbers.Count .. item.numbers[2]", "39"},
        {"item.numbers[0] = 7 return tostring(item.numbers:Contains(7))", "true"},
        {"item.counts:Add('b', 2) item.counts['a'] = 1 return item.counts.b + item.counts.Count", "4"},
        {"return item.counts.nothing", "nil"},
        {"local s = '' for k, v in each(item.counts) do s = s .. k .. v item.counts:Remove(k) end return s .. "
         "item.counts.Count",
         "a1b20"},
        {"local s = '' for i, v in each(item.numbers) do s = s .. i .. v .. ' ' end return s", "07 13 29 "},
        {"item.chains:Add(Chain.Item) item.chains:Add(Chain.Item) return item.chains.Count", "1"},
        {"for c in each(item.chains) do return c == Chain.Item end", "true"},
        {"item.infos:Add(Info()) item.infos[0].count = 5 return item.infos[0].count", "5"},
        {"item.numbers = {4, 5} return item.numbers[1]", "5"},
        {"item.lines = {{1, 2}, {3}} return item.lines[0][1] + item.lines[1].Count", "3"},
    };
    for (const auto& [code, result] : cases) CHECK_MESSAGE(Result(code) == result, code);
    CHECK(Result("item.numbers = {1, 'x'}").starts_with("main:1: Lua.Item.numbers: a whole number is expected"));
    // A failed conversion must not leave half a list behind: the numbers are still those from the
    // cases above, without the 1 that was converted before 'x' failed.
    CHECK(item.numbers == std::vector{4, 5});
    CHECK(Result("item.lines[0]:Add(5)") == "main:1: this collection is read-only");  // a nested list is a copy
    // C++ would use the missing object. Only a list that it passes to a function may contain nil.
    for (const char* code :
         {"item.infos:Add(nil)", "item.infos:Add()", "item.infos[0] = nil", "item.infos = {Info(), nil, Info()}"})
        CHECK(Result(code).contains("a Lua.Info is expected, not "));
    state.Run("function fill(infos) infos:Add(nil) end", "main");
    std::vector<std::shared_ptr<Info>> infos;
    state.GetFunction("fill")->Call(infos);
    CHECK(infos.size() == 1);
}

TEST_CASE_FIXTURE(Script, "scripts can't leave the sandbox") {
    // The tables os, debug and package themselves must exist, as indexing a missing one would be
    // an error and not nil. The last snippet hands bytecode to load, which reports a failure by
    // returning nil and a message; tostring uses just the first of them.
    for (const char* code :
         {"return io", "return loadfile", "return dofile", "return package.loadlib", "return os.execute",
          "return os.remove", "return os.exit", "return debug.getregistry", "return debug.setupvalue",
          "return os.setlocale", "return load(string.dump(function() end))"}) {
        CHECK_MESSAGE(Result(code) == "nil", code);
    }
    // In Lua, getmetatable returns the __metatable field if there is one, so scripts get false in
    // place of the real table.
    CHECK(Result("return getmetatable(item)") == "false");
    CHECK(Result("setmetatable({}, {__gc = print})").starts_with("main:1: scripts can't have __gc"));
    CHECK(Result("package.path = '/usr/?.lua' require 'etc'").starts_with("main:1: module 'etc' not found"));
    // Functions that don't check their arguments must be out of reach, also on the call stack and in metatables.
    CHECK(Result("local inner load(function() inner = debug.getinfo(2).func end) return inner") == "nil");
    CHECK(Result("getmetatable(_G).__index(5, 'Vector2')").starts_with("main:1: bad argument #1"));
    CHECK(Result("getmetatable(import('', 'Game')).__index(5, 'Vector2')").starts_with("main:1: bad argument #1"));
    // Lua recognizes precompiled chunks by this prefix. Run must refuse them just as load does.
    CHECK_THROWS_AS(state.Run("\x1bLua", "bytecode"), ScriptError);
}

TEST_CASE("a script that loops forever or uses too much memory is stopped and named") {
    DescribeTypes({DescribeBase, DescribeLua, DescribeItems});
    // The limit is 0.05 s, but the expected message says 1 s, so the text doesn't show fractions
    // of a second.
    LuaState hasty("greedy", {.megabytes = 8, .seconds = 0.05});
    // An ordinary error would be caught by the pcall in the second loop, which would then start
    // again, so the stop has to get past pcall. The third one loops in a coroutine, which is a Lua
    // thread of its own.
    const char* endless[] = {"while true do end", "while true do pcall(function() while true do end end) end",
                             "coroutine.wrap(function() while true do end end)()"};
    for (const char* code : endless) {
        CHECK_THROWS_WITH_AS(hasty.Run(code, "main"),
                             doctest::Contains("script 'greedy' was stopped: it ran longer than 1 s"), ScriptError);
    }
    LuaState state("greedy", {.megabytes = 8, .seconds = 60});
    CHECK_THROWS_WITH_AS(state.Run("local t = {} while true do t[#t + 1] = {} end", "main"),
                         doctest::Contains("script 'greedy' was stopped: it used more than 8 MB"), ScriptError);
    // A single request that is far too large fails as a normal Lua error with file and line,
    // unlike the gradual growth above, which stops the script.
    CHECK_THROWS_WITH_AS(state.Run("return string.rep('x', 1 << 30)", "main"),
                         "main:1: not enough memory for buffer allocation", ScriptError);
    // Being stopped ends the call but not the state, which can still run code.
    CHECK(state.Run("return 1", "main")[0].To<int>() == 1);
    std::deque<LuaState> many;  // which a script could create
    // Each state keeps a text of 25 << 20 bytes, which is 25 MB, so 20 of them would hold 500 MB.
    // The error must come before the loop gets there.
    const auto fillMany = [&] {
        while (many.size() < 20) many.emplace_back("many").Run("text = ('x'):rep(25 << 20)", "main");
    };
    CHECK_THROWS_AS(fillMany(), ScriptError);
    many.clear();

    // The limit includes calls in nested coroutines, which have a call depth of their own.
    LuaState nested("greedy", {.megabytes = 8, .seconds = 60});
    nested.SetVariadic("call",
                       [&](std::span<const Value> f) { return f[0].To<std::shared_ptr<LuaFunction>>()->Call(); });
    // After 150 nested gsub callbacks, nest calls deep through the C++ function `call`, and deep
    // starts the next coroutine with another 150. This recursion never ends by itself, so only a
    // limit that counts across coroutines stops it.
    CHECK_THROWS_WITH_AS(
        nested.Run("function nest(n) if n == 0 then call(deep) end ('x'):gsub('x', function() nest(n - 1) end) end\n"
                   "function deep() coroutine.wrap(nest)(150) end deep()",
                   "main"),
        doctest::Contains("script 'greedy': calls are nested too deeply"), ScriptError);
}

TEST_CASE("what waits for scripts runs once the outermost one has ended, even with an error") {
    std::string log;
    LuaState outer("outer"), inner("inner");
    // The Action runs after add has returned, so it holds text by value; log belongs to the test
    // and outlives it.
    const auto add = [&](const char* text) { return Action<>([&log, text] { log += text; }); };
    inner.SetVariadic("wait", [&](std::span<const Value>) {
        AfterScripts(add("after "));
        return std::vector<Value>();
    });
    outer.SetVariadic("call", [&](std::span<const Value>) {
        inner.Run("wait()", "main");
        log += "inner ";
        return std::vector<Value>();
    });
    outer.Run("call()", "main");
    // wait ran in inner, which ended first, yet "after" comes behind "inner ". So the action
    // waited for outer, the outermost script, and not for the one that had asked for it.
    CHECK(log == "inner after ");
    CHECK_THROWS_AS(outer.Run("call() error('no luck')", "main"), ScriptError);
    CHECK(log == "inner after inner after ");
    // No script is running at this point, so there is nothing to wait for.
    AfterScripts(add("at once"));
    CHECK(log == "inner after inner after at once");
}

// Runs a script in a state of its own, where `nest` does the same again.
static void Nest(const std::string& code) {
    LuaState state("nested");
    state.SetVariadic("nest", [&](std::span<const Value>) {
        Nest(code);
        return std::vector<Value>();
    });
    state.Run(code, "main");
}

TEST_CASE("scripts that call each other or themselves without end are stopped before a phone's small stack is full") {
    // Captures nothing, since pthread_create takes a plain function pointer. The string carries
    // the code in and the error message out. The exception has to be caught here because it can't
    // pass from one thread to another.
    const auto run = [](void* text) -> void* {
        auto& code = *static_cast<std::string*>(text);
        try {
            Nest(code);
        } catch (const ScriptError& error) {
            code = error.what();
        }
        return nullptr;
    };
    pthread_attr_t small;
    REQUIRE(pthread_attr_init(&small) == 0);
    // 1 << 20 bytes is 1 MB. std::thread has no way to choose the stack size, hence the pthread
    // functions.
    REQUIRE(pthread_attr_setstacksize(&small, 1 << 20) == 0);
    // A copy, because run overwrites it with the message. If a snippet ended without an error,
    // code would still be the snippet and the check below would fail. The recursion goes through
    // new states, gsub callbacks, __tostring and __index in turn.
    for (std::string code :
         {"nest()", "function expand() return ('x'):gsub('x', expand) end expand()",
          "tostring(setmetatable({}, {__tostring = function(t) return ('%s'):format(t) end}))",
          "table.concat(setmetatable({}, {__index = function(t) return table.concat(t, '', 1, 1) end}), '', 1, 1)"}) {
        CAPTURE(code);
        pthread_t thread{};
        REQUIRE(pthread_create(&thread, &small, run, &code) == 0);
        // Must come before code is read, as the other thread writes to it until it ends.
        pthread_join(thread, nullptr);
        CHECK(code.contains("calls are nested too deeply"));
    }
    pthread_attr_destroy(&small);
}

TEST_CASE("the time limit of a call includes the other scripts that it runs") {
    LuaState outer("outer", {.megabytes = 8, .seconds = 0.05});
    int runs = 0;
    outer.SetVariadic("run", [&](std::span<const Value>) {
        LuaState inner("inner", {.megabytes = 8, .seconds = 0.05});
        inner.SetVariadic("count", [&](std::span<const Value>) {
            ++runs;
            return std::vector<Value>();
        });
        inner.Run("count() while true do end", "inner");
        return std::vector<Value>();
    });
    // The time of outer starts before that of inner, and both limits are 0.05 s. When inner is
    // stopped, the time of outer is up as well, so pcall can't go on to a second run and the count
    // stays at 1.
    CHECK_THROWS_WITH_AS(outer.Run("while true do pcall(run) end", "main"), doctest::Contains("it ran longer than 1 s"),
                         ScriptError);
    CHECK(runs == 1);
}

TEST_CASE("if a script runs out of memory, C++ can catch the error") {
    LuaState state("full", {.megabytes = 1, .seconds = 10});
    state.SetVariadic("callBack", [&](std::span<const Value>) {
        // The script already holds 400,000 bytes of its 1 MB, so another 800,000 don't fit. The
        // error thus comes while the argument is handed over, before receive can run.
        CHECK_THROWS_AS(state.GetFunction("receive")->Call(std::string(800'000, 'x')), ScriptError);
        return std::vector<Value>{Value("refused")};
    });
    state.Run("function receive(text) return text .. text end held = {('x'):rep(200000), ('y'):rep(200000)}", "main");
    // The call comes from a coroutine, and "refused" shows that the C++ function went on after the
    // error and returned normally.
    CHECK(state.Run("return coroutine.wrap(callBack)()", "main")[0].To<std::string>() == "refused");
}

TEST_CASE_FIXTURE(Script, "a script can close its own state, and still pass functions until it returns") {
    auto state = std::make_unique<LuaState>("short");
    state->SetVariadic("close", [&](std::span<const Value>) {
        // Destroys the LuaState in the middle of a call into it. The running function must still
        // be able to finish.
        state.reset();
        return std::vector<Value>();
    });
    state->Set("item", &item);
    // close() comes first, so both Ask calls have to convert the function while its state is
    // already closed.
    state->Run("function last() close() item:Ask(last) item:Ask(last) return 5 end", "main");
    // Outlives the state. Afterwards it must report that it is closed and throw when called,
    // instead of using freed memory.
    std::shared_ptr<LuaFunction> last = state->GetFunction("last");
    CHECK(last->Call()[0].To<int>() == 5);
    CHECK(last->IsClosed());
    CHECK_THROWS_AS(last->Call(), ScriptError);
}

TEST_CASE_FIXTURE(Script, "callbacks work in both directions") {
    state.Run("sum = 0 function add(n) sum = sum + n end", "main");
    auto sum = [&] { return state.Get("sum").To<int>(); };
    CHECK(Result("return item:Ask(function(n, i) return n + i.Level end)") == "21");
    CHECK(Result("return item.later") == "nil");
    // The function went to C++ as an Action and has to come back as the very same Lua function,
    // not as a wrapper around it.
    CHECK(Result("item:Later(add) return item.later == add") == "true");
    item.later(5);
    CHECK(sum() == 5);

    // Adding the same function twice registers it once.
    state.Run("item.changed:Add(add) item.changed:Add(add)", "main");
    item.changed.Raise(10);
    // 5 from before plus 10. A listener that was registered twice would have made it 25.
    CHECK(sum() == 15);
    state.Run("item.changed:Remove(add)", "main");
    item.changed.Raise(10);
    CHECK(sum() == 15);

    int received = 0;
    state.Set("receive", Action<int>([&](int n) { received = n; }));
    // The C++ callback makes a round trip: the script stores it in later, from where C++ calls it
    // again below.
    state.Run("receive(3) item.later = receive", "main");
    CHECK(received == 3);
    item.later(4);
    CHECK(received == 4);
    CHECK(Result("receive('x')").starts_with("main:1: argument 1: a whole number is expected"));
}

TEST_CASE_FIXTURE(Script, "objects that a script has received and no longer uses are freed") {
    state.Run("function count(info) return info.count end", "main");
    const auto count = state.GetFunction("count");
    for (int i = 0; i < 10'000; i++) count->Call(std::make_shared<Info>());
    // 200 KB would leave about 20 bytes for each of the 10,000 records, too little to keep them
    // all, so they must have been freed along the way.
    CHECK(state.Run("return collectgarbage('count')", "main")[0].To<double>() < 200);  // KB
}

TEST_CASE_FIXTURE(Script, "a task that a script starts continues by itself") {
    // select('#', ...) counts the results. The int of the task doesn't reach the script, which
    // gets nothing and continues at once.
    CHECK(Result("return select('#', item:Wait())") == "0");
    CHECK(item.waited == 1);
    RunFrame();
    RunFrame();
    CHECK(item.waited == 2);
}

TEST_CASE_FIXTURE(Script, "errors pass through any number of layers") {
    state.Run("function inner() error('deep') end\nfunction outer()\n return item:Ask(inner) end", "main");
    CHECK(Result("outer()").starts_with("main:1: deep (called from main:3"));
    CHECK(Result("local ok, text = pcall(outer) return text").starts_with("main:1: deep"));
}

TEST_CASE_FIXTURE(Script, "a function of a script replaces a callback, even the only one that calls it") {
    state.Run("calls = 0 function f() calls = calls + 1 end", "main");
    Action<> callback;
    // The second round assigns f to a callback that already holds f. Letting go of the old
    // function must not take away the one that was just assigned.
    for (int i = 0; i < 2; ++i) REQUIRE(state.Get("f").TryTo(callback));
    callback();
    CHECK(state.Get("calls").To<int>() == 1);
}

TEST_CASE_FIXTURE(Script, "a listener of a closed script logs an error each time") {
    const Logged logged;
    {
        // Closes at the end of this block, but its listener stays in item.changed. Each Raise
        // therefore logs one line; the listener isn't dropped after the first error.
        LuaState other("other");
        other.Set("item", &item);
        other.Run("item.changed:Add(function() end)", "main");
    }
    item.changed.Raise(1);
    item.changed.Raise(2);
    CHECK(logged.lines == std::vector<std::string>(2, "LuaDelegate: Can't call lua function, invalid lua."));
}

TEST_CASE("nothing dangles, whatever scripts hold and in whichever order things are destroyed") {
    DescribeTypes({DescribeBase, DescribeLua, DescribeItems});
    // Each line is an action that a script performs on a random object that it received earlier.
    const char* const deeds[] = {
        "held[i] = item",
        "held[i] = item.numbers",
        "held[i] = item.infos",
        "held[i] = item.info",
        "held[i] = item.changed",
        "held[i] = item.Fixed",
        "held[i] = item.other",
        "held[i]:Add(i)",
        "held[i].Level = i",
        "held[i].count = i",
        "held[i]:Add(function(n) held[n] = held[i] if n == 3 then held[n]:Hide() end end)",
        "held[i] = Item('new', i)",
        "item.other = held[i]",
        "item.infos:Add(held[i])",
        "item.info = held[i]",
        "for k, v in each(held[i]) do held[k] = v end",
        "item:Later(function(n) held[n] = nil item = held[i] end)",
        "held[i] = item:Names()",
        "held[i] = nil",
        "held[i] = item.position",
        "item.numbers = held[i]",
        "end_state()",
        "end_item()",
        "raise(i)",
        "collectgarbage()",
    };
    Random random(7);
    int failures = 0, successes = 0;
    for (int round = 0; round < 60; ++round) {
        auto item = Make<Item>("first", 1);
        auto state = std::make_unique<LuaState>("life");
        // Closes the state from within its own Run, so everything that uses state afterwards, such
        // as end_item and the loop over the steps, has to check it for null first.
        state->SetVariadic("end_state", [&](std::span<const Value>) {
            state.reset();
            return std::vector<Value>();
        });
        state->SetVariadic("end_item", [&](std::span<const Value>) {
            // Gives up the reference to the previous item while the script may still hold that
            // item, its lists or its event.
            item = Make<Item>("next", 2);
            if (state) state->Set("item", item);
            return std::vector<Value>();
        });
        state->SetVariadic("raise", [&](std::span<const Value> arguments) {
            // Keeps the item alive during both calls, as a callback of the script can call
            // end_item and thereby replace the shared variable.
            auto held = item;
            const int number = arguments[0].To<int>();
            held->later(number);
            held->changed.Raise(number);
            return std::vector<Value>();
        });
        state->Set("item", item);
        state->Run("import('program', 'Lua') held = {}", "main");
        for (int step = 0; step < 100 && state; ++step) {
            // Range has to leave out its upper bound here, since std::size(deeds) is one past the
            // last index. By the same rule, i runs from 1 to 4.
            const char* deed = deeds[random.Range(0, static_cast<int>(std::size(deeds)))];
            try {
                state->Run(fmt::format("local i = {} {}", random.Range(1, 5), deed), "main");
                ++successes;
            } catch (const ScriptError&) {
                // Errors are expected, because a random deed often doesn't suit what held[i]
                // contains. The test is about everything else: no other exception and no crash.
                ++failures;
            }
        }
        // Releases the script's functions from the current item before the round ends, when state
        // is destroyed first and item after it.
        item->changed.Clear();
        item->later = nullptr;
    }
    // There are at most 60 * 100 = 6000 steps. The two bounds make sure that enough of them ran
    // before the states were closed, and that both outcomes occurred often.
    CHECK(successes > 900);
    CHECK(failures > 100);
}
