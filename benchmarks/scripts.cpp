// The cost of calls from C++ to a script and back. The baselines are written by hand with the plain Lua library.
#include <lua.hpp>

#include <functional>

#include "benchmarks/goals.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/types/describe.h"

using namespace pond;

namespace {

struct IThing {
    virtual ~IThing() = default;
    virtual int Level() const = 0;
};
// IThing is the second base, so passing a Thing to LevelOf() involves a conversion of the pointer.
struct Thing : Owner, IThing {
    int Level() const override { return level; }
    void Hide() { hidden = true; }
    int Add(int a, int b) { return level + a + b; }
    int LevelOf(const IThing* other) const { return other->Level(); }
    std::vector<int> numbers;
    int level = 1;
    bool hidden = false;
};

// Describes for the scripts what the baselines below offer by hand. Level is a property here, but
// a method in plain Lua.
void DescribeThings() {
    Class<Thing> c("Bench.Thing");
    c.bases<IThing>();
    c.method("Hide", &Thing::Hide);
    c.method("Add", &Thing::Add);
    c.method("LevelOf", &Thing::LevelOf);
    c.property("Level", &Thing::Level);
    c.field("level", &Thing::level);
    c.field("numbers", &Thing::numbers);
    Class<IThing> thing("Bench.IThing");
    thing.property("Level", &IThing::Level);
}

// --- Baselines

Thing* Check(lua_State* state, int index) { return *static_cast<Thing**>(luaL_checkudata(state, index, "Thing")); }

// As in all baselines, index 1 is the object before the colon, and the returned number tells Lua
// how many results were pushed.
int BareHide(lua_State* state) {
    Check(state, 1)->Hide();
    return 0;
}
// For thing:Add(5, 2), index 2 is 5 and index 3 is 2. With level 1 the result is 8.
int BareAdd(lua_State* state) {
    const auto a = static_cast<int>(luaL_checkinteger(state, 2));
    lua_pushinteger(state, Check(state, 1)->Add(a, static_cast<int>(luaL_checkinteger(state, 3))));
    return 1;
}
int BareLevelOf(lua_State* state) {
    lua_pushinteger(state, Check(state, 1)->LevelOf(Check(state, 2)));
    return 1;
}
int BareLevel(lua_State* state) {
    lua_pushinteger(state, Check(state, 1)->Level());
    return 1;
}
int BareListAdd(lua_State* state) {
    Check(state, 1)->numbers.push_back(static_cast<int>(luaL_checkinteger(state, 2)));
    return 0;
}

// The script's object is only a pointer to the member `thing`, so this struct must stay where it
// is while the state is open. The destructor closes the state before `thing` is destroyed.
struct PlainLua {
    PlainLua() : state(luaL_newstate()) {
        luaL_openlibs(state);
        *static_cast<Thing**>(lua_newuserdata(state, sizeof(Thing*))) = &thing;
        // From here on the stack holds the object and its metatable. The method table is pushed
        // and taken off as __index, then the metatable is attached to the object, and setting the
        // global removes the object, which leaves the stack empty.
        luaL_newmetatable(state, "Thing");
        static constexpr luaL_Reg methods[] = {{"Hide", BareHide},   {"Add", BareAdd},         {"LevelOf", BareLevelOf},
                                               {"Level", BareLevel}, {"ListAdd", BareListAdd}, {nullptr, nullptr}};
        luaL_newlib(state, methods);
        lua_setfield(state, -2, "__index");
        lua_setmetatable(state, -2);
        lua_setglobal(state, "thing");
    }
    ~PlainLua() { lua_close(state); }
    Thing thing;
    lua_State* state;
};

// `thing` is declared before `state` and so destroyed after it, since the script refers to it by
// pointer.
struct Scripting {
    Scripting() : state("bench") {
        DescribeTypes({DescribeBase, DescribeLua, DescribeThings});
        state.Set("thing", &thing);
    }
    Thing thing;
    LuaState state;
};

// Calls per iteration. Many calls make the cost of entering the script and of reading the clock
// small in comparison.
constexpr int rounds = 1000;

// The loop is part of both results.
std::string Loop(const std::string& body) {
    // The locals keep lookups of globals out of the loop. In plain Lua thing.numbers is nil, which
    // does no harm because the bare bodies use thing:ListAdd() instead.
    return "function run() local thing = thing local numbers = thing.numbers for i = 1, " + std::to_string(rounds) +
           " do " + body + " end end";
}

// Runs `bare` and `ours` alternately, since the machine's speed varies, and reports how much longer `ours` takes. Only
// `ours` counts as the benchmark's time.
void Compare(benchmark::State& timer, const std::function<void()>& bare, const std::function<void()>& ours) {
    double bareSeconds = 0, ourSeconds = 0;
    for (auto _ : timer) {
        const double began = UsedByThisThread();
        bare();
        // One reading ends the bare part and begins ours, so nothing between them is lost or
        // counted twice.
        const double middle = UsedByThisThread();
        ours();
        const double passed = UsedByThisThread() - middle;
        // The benchmarks are registered with UseManualTime(), so this is the time that is
        // reported.
        timer.SetIterationTime(passed);
        bareSeconds += middle - began;
        ourSeconds += passed;
    }
    // A ratio of sums, not an average of ratios: 3 ms for ours and 2 ms for the bare calls in
    // total give 1.5.
    timer.counters["ratio"] = ourSeconds / bareSeconds;
    timer.SetItemsProcessed(timer.iterations() * rounds);
}

// Takes two bodies, because the same action can be written differently: a property is read as
// thing.Level in ours, but as thing:Level() in the baseline.
void CallFromScript(benchmark::State& timer, const char* bareBody, const char* body) {
    PlainLua bare;
    luaL_dostring(bare.state, Loop(bareBody).c_str());
    Scripting ours;
    ours.state.Run(Loop(body), "bench");
    auto run = ours.state.GetFunction("run");
    const auto runBare = [&] {
        lua_getglobal(bare.state, "run");
        lua_pcall(bare.state, 0, 0, 0);
        // Without this the list would grow with each iteration. clear() keeps the vector's
        // capacity, so after the first run adding 1,000 numbers needs no new memory. The same is
        // done for ours.
        bare.thing.numbers.clear();
    };
    const auto runOurs = [&] {
        run->CallForNone({});
        ours.thing.numbers.clear();
    };
    Compare(timer, runBare, runOurs);
}

// Calls hooks as the owners of scripts do: by a stored reference (each frame), or by name (each input on the board).
template <bool byName>
void CallHook(benchmark::State& timer) {
    constexpr const char* code = "function hook(a, b) return a end";
    PlainLua bare;
    luaL_dostring(bare.state, code);
    lua_getglobal(bare.state, "hook");
    // Takes the function off the stack and stores it in the registry under this number, from which
    // lua_rawgeti() gets it without a lookup by name.
    const int reference = luaL_ref(bare.state, LUA_REGISTRYINDEX);
    DeduzUrazod::LuaScriptHelper script;
    script.DoScript(code, "bench");
    auto hook = script.GetFunction("hook");
    const auto callBare = [&] {
        // Here the loop is in C++, so each round enters the script anew, unlike in
        // CallFromScript().
        for (int i = 0; i < rounds; ++i) {
            if constexpr (byName)
                lua_getglobal(bare.state, "hook");
            else
                lua_rawgeti(bare.state, LUA_REGISTRYINDEX, reference);
            lua_pushinteger(bare.state, 1);
            lua_pushinteger(bare.state, 2);
            // Consumes the function and its two arguments and leaves one result, which is popped
            // below. Otherwise the stack would grow with each round.
            lua_pcall(bare.state, 2, 1, 0);
            benchmark::DoNotOptimize(lua_tointeger(bare.state, -1));
            lua_pop(bare.state, 1);
        }
    };
    const auto callOurs = [&] {
        int result = 0;
        for (int i = 0; i < rounds; ++i) {
            // Chosen at compile time, so that the loop contains no branch for it. Ours and the
            // baseline look the function up in the same way.
            if constexpr (byName)
                script.CallCachedFunction("hook", DeduzUrazod::Into(result), 1, 2);
            else
                script.CallFunction(hook, DeduzUrazod::Into(result), 1, 2);
            benchmark::DoNotOptimize(result);
        }
    };
    Compare(timer, callBare, callOurs);
}

}  // namespace

BENCHMARK_CAPTURE(CallFromScript, method, "thing:Hide()", "thing:Hide()")->UseManualTime();
BENCHMARK_CAPTURE(CallFromScript, numbers, "local x = thing:Add(i, 2)", "local x = thing:Add(i, 2)")->UseManualTime();
BENCHMARK_CAPTURE(CallFromScript, object, "local x = thing:LevelOf(thing)", "local x = thing:LevelOf(thing)")
    ->UseManualTime();
BENCHMARK_CAPTURE(CallFromScript, property, "local x = thing:Level()", "local x = thing.Level")->UseManualTime();
BENCHMARK_CAPTURE(CallFromScript, field, "local x = thing:Level()", "local x = thing.level")->UseManualTime();
BENCHMARK_CAPTURE(CallFromScript, list_add, "thing:ListAdd(i)", "numbers:Add(i)")->UseManualTime();
BENCHMARK(CallHook<false>)->Name("CallHook/by_reference")->UseManualTime();
// Name() replaces the template's name with the one used by the goal below. Repetitions(5) runs the
// whole benchmark five times.
BENCHMARK(CallHook<true>)->Name("CallHook/by_name")->Repetitions(5)->UseManualTime();

static const bool goals = AddGoals({
    {"calling a script hook", "CallHook/by_name", "ratio", 2, "times"},
    {"calling a method from a script", "CallFromScript/method", "ratio", 2, "times"},
});
