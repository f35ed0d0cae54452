// Calls everything that scripts can reach in the real game, mostly with arguments that make no sense: a downloaded script
// may do the same. Nothing may crash or hang the game, or use up its memory.
//
//   PONDRA_CALLS=100 sets the number of calls of each member, PONDRA_SEED=7 the first seed. PONDRA_TELL=1 prints each call
//   before it is made, so that the last one is that which crashed.
#include <doctest/doctest.h>

#include <chrono>
#include <climits>
#include <cstdio>
#include <fstream>
#include <limits>

#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/lua/state.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/types/description.h"
#include "tests/game/full_game.h"

using namespace Game;

namespace {

// Falls back only if the variable is unset. atoi turns a text without a leading number into 0, so
// PONDRA_CALLS=x lets the test run no seed at all.
int NumberFrom(const char* variable, int fallback) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : fallback;
}

// The global `this` is the object whose members are used. Arguments that C++ can't make are passed by name: "table",
// and "gone" for an object that was used before and may have been destroyed since.
constexpr std::string_view helpers = R"(
    import("Game", "")
    local used, number = {}, 0
    local functions = {
        function() end, function(...) return ... end, function() error("no") end, function() return 1e300 end,
        function() return "" end, function() return this end
    }
    local tables = { {}, { 1, 2, 3 }, { "aa1", "" }, { a = 1, b = { c = {} } }, { [5] = "x", [-1] = {} }, { {}, {} } }
    function anyFunction() return functions[math.random(#functions)] end
    local function actual(value)
        if value == "table" then return tables[math.random(#tables)] end
        if value == "gone" then return used[math.random(#used)] end
        return value
    end
    local function find(class)
        local found = _G
        for part in class:gmatch("[^.]+") do found = found[part] end
        return found
    end
    local ways = {
        create = function(class, _, ...) return find(class)(...) end,
        callOf = function(class, name, ...) return find(class)[name](...) end,
        readOf = function(class, name) return find(class)[name] end,
        writeOf = function(class, name, value) find(class)[name] = value end,
        call = function(_, name, ...) return this[name](this, ...) end,
        read = function(_, name) return this[name] end,
        write = function(_, name, value) this[name] = value end,
        raise = function(_, name, ...)
            this[name]:Add(functions[math.random(#functions)])
            this[name]:Invoke(...)
        end,
        add = function(_, name, ...) this[name]:Add(...) end,
        remove = function(_, name, value) this[name]:Remove(value) end,
        contains = function(_, name, value) return this[name]:Contains(value) end,
        readAt = function(_, name, key) return this[name][key] end,
        writeAt = function(_, name, key, value) this[name][key] = value end
    }
    function newTable() return {} end
    function use()
        number = number % 1000 + 1
        used[number] = this
    end
    function run(way, class, name, count, ...)
        local arguments = { ... }
        for i = 1, count do arguments[i] = actual(arguments[i]) end
        return ways[way](class, name, table.unpack(arguments, 1, count))
    end
    function elements(all)
        local found = {}
        for key, value in each(all) do
            found[#found + 1] = value == nil and key or value
            if #found == 5 then break end
        end
        return table.unpack(found)
    end
)";

// Larger numbers overflow in many places. That only gives other wrong numbers, but ends a program with sanitizers.
#if __has_feature(address_sanitizer)
constexpr std::initializer_list<int64_t> wholeNumbers{0, 1, -1, 2, 5, 31, 1000, -1000};
constexpr std::initializer_list<double> numbers{0, -1, 0.5, 1, 3, 1000, -1000};
#else
constexpr std::initializer_list<int64_t> wholeNumbers{0,    1,       -1,      2,       5,         63,
                                                      1000, 100'000, INT_MAX, INT_MIN, INT64_MAX, INT64_MIN};
// A NaN compares as false with every number, so it gets through a range check such as x < 0 || x >
// 1, which stops infinity.
constexpr std::initializer_list<double> numbers{
    0, -1, 0.5, 1, 3, 1e30, -1e30, std::numeric_limits<double>::infinity(), std::numeric_limits<double>::quiet_NaN()};
#endif

double Seconds() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
// The second number in statm is the resident memory in pages, and 256 pages make a megabyte: 51200
// pages give 200. If the file can't be read, the result is 0 both before and after a call, and the
// difference is 0 as well.
int Megabytes() {
    int all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident / 256;  // pages of 4 KiB
}

// Start brings up a game and a Lua state, and Explore fills known_ with the objects found there.
// Use then picks an object for each member, makes it the global this, and has Run call the Lua
// function run with random arguments. What a call returns goes into known_ through Meet, so later
// calls reach further. A call may end the game: End drops script_ and known_ together, and the
// next Use starts again.
class WildScript {
  public:
    // End is static and finds the object through current_, so only one WildScript may exist at a
    // time.
    explicit WildScript(int seed) : random_(static_cast<uint64_t>(seed)) { current_ = this; }
    // current_ stays set until the game has gone, because End may be called while it ends.
    ~WildScript() {
        game_.reset();
        current_ = nullptr;
    }

    // Uses all members of which there are objects while a scene is shown, except for classes that were used before.
    // Returns the number of members.
    int UseAll(const std::string& scene) {
        scene_ = scene;
        Start();
        int count = 0;
        for (const Type* type : DescribedTypes()) {
            // used_ outlives the scenes, so a class is used in the first scene that offers
            // something of it. A class of which nothing could be used isn't added, and gets
            // another chance in the next scene.
            if (type->kind != Kind::Class || used_.contains(type)) continue;
            int used = 0;
            for (const Member& member : type->description->members) used += Use(member);
            if (used == 0) continue;
            // Lets the game run on for a moment, so that it can act on what the calls have set off
            // before the next class is used.
            game_->Wait(0.05);
            used_.insert(type);
            count += used;
        }
        return count;
    }

    // Ends before the services do, like all scripts.
    static void End() {
        // End is registered for the whole program, so it may be called when no WildScript exists.
        if (!current_) return;
        // Choose relies on known_ being emptied along with the script: it then finds no object and
        // returns before it touches script_.
        current_->known_.clear();
        current_->script_.reset();
    }

  private:
    // Starts the game of an advanced player with all live events, and opens as many windows as possible.
    void Start() {
        // The old game goes first, and the events are loaded before the new game is made, so that
        // it starts with them.
        game_.reset();
        TheEnvironment().Load("tests/play/events.json");
        game_.emplace();
        script_.emplace("wild", LuaState::Limits{.megabytes = 64, .seconds = 2});
        script_->Run(helpers, "helpers");
        script_->Run(R"(
            import("Game", "Game") import("Game", "DeduzUrazod")
            Container.Get("Game.ITutorial"):SetCompleted("*")
            for name, value in pairs{ Gold = 5000, Diamonds = 500, Energy = 9000, XpPoints = 3000 } do
                Container.Get("Game.IPlayerGame"):ModifyCurrency(CurrencyType[name], value)
            end)",
                     "player");
        game_->Wait(6);
        // Passed as a global, so that the name needn't be pasted into the script's text.
        script_->Set("scene", scene_);
        script_->Run("Container.Get('DeduzUrazod.IScenesManager'):SwitchScene(scene)", "scene");
        // The game has to run on before the new scene can be explored.
        game_->Wait(4);
        Explore();
    }
    // Collects services, everything in the loaded scenes, and what can be reached from there.
    void Explore() {
        for (const Type* type : DescribedTypes()) {
            Value service;
            if (type->kind == Kind::Class && Container::TryGet(TypeName(*type), service)) Meet(service);
        }
        for (const Scene* scene : TheScenes().Loaded())
            for (Object* root : scene->Roots()) MeetAll(*root);
        if (const auto screen = Container::Get<IScenesManager>()->CurSceneObject()) MeetCopy(screen->Host());
        ReadAll();
        ReadAll();  // what the first round has found
        // Windows come after the reading, because the arguments of their Initialize are drawn from
        // the objects known by then.
        for (const Type* type : DescribedTypes())
            if (IsA(*type, typeOf<WindowAbstract>)) Open(*type);
        ReadAll();
    }
    void ReadAll() {
        for (const Type* type : DescribedTypes()) {
            if (type->kind != Kind::Class) continue;
            for (const Member& member : type->description->members) {
                const bool isValue = member.is <= Member::Is::Property && !member.isHidden;
                // Choose picks anew for each member, so the members of one class may be read from
                // different objects.
                if (isValue && Choose(*type)) Run("read", member, {});
            }
        }
    }
    // A window that can't be opened would restart the game, so all of its arguments must be valid.
    void Open(const Type& window) {
        const std::string name = WindowNameOf(window);
        if (!Template::Exists(app::TheContent().WindowPath(name))) return;
        std::vector<Value> arguments;
        if (const auto found = window.description->Find("Initialize"); !found.empty()) {
            const Signature& signature = found[0].member->call.signature;
            // ValidArgument lacks the one in twelve chance of a misfit that Argument has. Only the
            // elements of lists, sets and optionals can still be misfits, since they come from
            // Argument.
            for (const Parameter& parameter : std::span(signature.parameters, signature.count))
                arguments.push_back(ValidArgument(*parameter.type));
        }
        // An argument is nothing if no object of its class is known, or if an optional was left
        // empty, which happens at least one time in three. The window is then not opened this
        // time.
        if (std::ranges::any_of(arguments, &Value::IsNothing)) return;
        if (const auto opened = Container::Get<IWindowsManager>()->OpenWindow(name, arguments)) {
            MeetAll(opened->Host());
            MeetCopy(opened->Host());
        }
    }
    // Makes an object of the class the global `this`. Returns false if there is none.
    bool Choose(const Type& type) {
        const Value object = Known(type);
        if (object.IsNothing()) return false;
        script_->SetThis(object);
        // Also notes the object in a Lua list, from which the argument "gone" is drawn. Its index
        // runs from 1 to 1000 and then starts at 1 again, so the list doesn't grow further.
        script_->GetFunction("use")->Call();
        return true;
    }

    // Returns false if no script can use the member, or if there is no object.
    bool Use(const Member& member) {
        if (member.isHidden) return false;
        if (!script_) Start();  // the game was restarted
        using Is = Member::Is;
        // Relies on the order of Member::Is: the kinds up to Method need an object, while
        // constructors and static members come later and need none.
        const bool isOfObject = member.is <= Is::Method;
        // Must come after the Start above, which fills known_ again.
        if (isOfObject && !Choose(*member.of)) return false;
        switch (member.is) {
            case Is::Constructor: Call("create", member, member.call.signature); return true;
            case Is::StaticMethod: Call("callOf", member, member.call.signature); return true;
            case Is::Method: Call("call", member, member.call.signature); return true;
            default: break;
        }
        const Type& type = *member.type;
        Run(isOfObject ? "read" : "readOf", member, {});
        if (!member.isReadOnly) Run(isOfObject ? "write" : "writeOf", member, {Argument(type)});
        // The Lua functions for events and collections work through this, which a static member
        // doesn't have.
        if (!isOfObject) return true;
        // The arguments follow the signature of the event's handlers, since the Lua function raise
        // adds a handler and then invokes the event with them.
        if (type.kind == Kind::Event) Call("raise", member, type.event->callback->callback->signature);
        if (type.kind >= Kind::List && type.kind <= Kind::Map) UseCollection(member, type);
        return true;
    }
    // A list is read and written by index but searched by element, while a set or map uses its key
    // for both. For a map from text to int, this reads, seeks and removes with a text, and writes
    // and adds a text with an int. For a list of floats, the index is an int and everything else a
    // float.
    void UseCollection(const Member& member, const Type& type) {
        const Type& key = type.kind == Kind::List ? typeOf<int> : *type.key;
        const Type& sought = type.kind == Kind::List ? *type.element : *type.key;
        Run("readAt", member, {Argument(key)});
        Run("contains", member, {Argument(sought)});
        Run("writeAt", member, {Argument(key), Argument(*type.element)});
        if (type.kind == Kind::Map)
            Run("add", member, {Argument(key), Argument(*type.element)});
        else
            Run("add", member, {Argument(*type.element)});
        Run("remove", member, {Argument(sought)});
    }

    std::vector<Value> Arguments(const Signature& signature) {
        std::vector<Value> arguments;
        for (const Parameter& parameter : std::span(signature.parameters, signature.count)) {
            // Such a reference only carries a result out of the call, so the script passes nothing
            // for it: three parameters of which one is such a reference need two arguments.
            const bool isResult = parameter.isReference && parameter.type->kind < Kind::Class;
            if (!isResult) arguments.push_back(Argument(*parameter.type));
        }
        return arguments;
    }
    void Call(const char* way, const Member& member, const Signature& signature) {
        std::vector<Value> arguments = Arguments(signature);
        // One call in six gets 0 to 3 arguments, whatever the signature says. A method with two
        // parameters may get none, or a third argument that is nothing.
        if (random_.Range(0, 6) == 0) arguments.resize(static_cast<size_t>(random_.Range(0, 4)));
        Run(way, member, std::move(arguments));
    }
    void Run(const char* way, const Member& member, std::vector<Value> arguments) {
        // An earlier call for the same member may have ended the game, such as the read before a
        // write.
        if (!script_) return;
        const std::string type = TypeName(*member.of);
        if (isTelling_) {
            std::printf("%s %s.%s", way, type.c_str(), member.name);
            for (const Value& argument : arguments) std::printf(" | %s", TextOf(argument).c_str());
            std::printf("\n");
            // Without this, the line about a call that crashes could stay in the buffer and be
            // lost.
            std::fflush(stdout);
        }
        // Taken before the padding, since Lua must know how many of the twelve values are meant.
        // With two arguments count is 2, and run unpacks exactly two, even if the last one is
        // nothing.
        const auto count = static_cast<int>(arguments.size());
        arguments.resize(12);
        const double began = Seconds();
        const int before = Megabytes();
        std::vector<Value> results;
        try {
            const auto run = script_->GetFunction("run");
            // Call takes its arguments one by one, so their number must be fixed at compile time.
            // The index sequence spreads the vector into arguments[0] to arguments[11].
            results = [&]<size_t... i>(std::index_sequence<i...>) {
                return run->Call(std::string(way), type, std::string(member.name), count, arguments[i]...);
            }(std::make_index_sequence<12>());
        } catch (const std::exception& error) {
            // An error is a proper answer to a senseless call, so it doesn't fail the test.
            if (isTelling_) std::printf("    %s\n", error.what());
        }
        // Both bounds are wider than the 2 seconds and 64 megabytes that the Lua state itself is
        // given, as they measure the whole call, including what the game does in C++.
        CHECK_MESSAGE(Seconds() - began < 10, type, ".", std::string(member.name), " takes too long");
        CHECK_MESSAGE(Megabytes() - before < 500, type, ".", std::string(member.name), " takes too much memory");
        // If the call has ended the game, Meet finds no script_ and ignores the results.
        for (const Value& result : results) Meet(result);
    }

    // --- Arguments

    template <class T>
    T OneOf(std::initializer_list<T> list) {
        // Range leaves out its upper end, so the index stays below the size. The list must not be
        // empty.
        return list.begin()[random_.Range(0, static_cast<int>(list.size()))];
    }
    Value Text() {
        if (random_.Range(0, 40) == 0) return std::string(100'000, 'x');
        // Among these are a number beyond double, an integer beyond 64 bits, a path that leaves
        // its folder and bytes that aren't UTF-8. The Lua function actual replaces "table" and
        // "gone" where they are arguments themselves, but not inside a list.
        return OneOf<const char*>({"", "aa1", "gold", "cell_00", "merge_game", "WinSettings", "event_boardgame", "-1",
                                   "1e999", "99999999999999999999", "*", "../../x", "{0:D99}%s", "{\"a\":[1,null]}",
                                   "\xff\xfe'", "table", "gone"});
    }
    Value Callback() { return script_->GetFunction("anyFunction")->Call()[0]; }
    Value Anything() {
        // Of seven equal chances, the last two give a text.
        switch (random_.Range(0, 7)) {
            case 0: return {};
            case 1: return true;
            case 2: return Argument(typeOf<int64_t>);
            case 3: return Argument(typeOf<double>);
            case 4: return Known(typeOf<void>);
            default: return Text();
        }
    }
    Value Argument(const Type& type) { return random_.Range(0, 12) == 0 ? Anything() : ValidArgument(type); }
    // Returns a value that a parameter of this type accepts, but seldom one that makes sense.
    Value ValidArgument(const Type& type) {
        switch (type.kind) {
            case Kind::Bool: return random_.Range(0, 2) == 0;
            case Kind::Float:
            case Kind::Double: return OneOf(numbers);
            case Kind::Text:
            case Kind::TextView: return Text();
            case Kind::Callback: return Callback();
            case Kind::Optional: return random_.Range(0, 3) == 0 ? Value() : Argument(*type.element);
            case Kind::Enumeration: {
                Value value = Value::DefaultOf(type);
                // The numbers don't depend on the enumeration, so one with three values may also
                // get 1000 or -1.
                SetEnumeration(type, value.Address(), OneOf({0, 1, 2, 3, 4, 5, 8, -1, 1000}));
                return value;
            }
            case Kind::Class: return Known(type);
            case Kind::Pointer:
                // Meet doesn't keep Lua functions and tables, so Known would find none.
                if (type.element == &typeOf<LuaFunction>) return Callback();
                if (type.element == &typeOf<LuaTable>) return "table";
                return Known(*type.element);
            case Kind::List:
            case Kind::Set: {
                const auto list = script_->GetFunction("newTable")->Call()[0].To<std::shared_ptr<LuaTable>>();
                // Of six equal chances, two give one element, two give three, one gives none and
                // one gives 300. An element that is nothing leaves a gap in the table.
                for (int i = 1, count = OneOf({0, 1, 1, 3, 3, 300}); i <= count; ++i) {
                    const Value element = Argument(*type.element);
                    if (!element.IsNothing()) list->Set(i, element);
                }
                return list;
            }
            case Kind::Map: return "table";
            case Kind::Nothing:
            case Kind::Event:
            case Kind::Value: return Anything();
            default: return OneOf(wholeNumbers);
        }
    }

    // --- Objects

    static const Type* ClassOf(const Value& value) {
        const Type& type = value.GetType();
        if (type.kind == Kind::Class) return &type;
        return type.kind == Kind::Pointer ? ObjectBehind(type, value.Address()).type : nullptr;
    }
    void Meet(const Value& value) {
        if (!script_ || value.IsNothing()) return;
        const Kind kind = value.GetType().kind;
        if (kind >= Kind::List && kind <= Kind::Map) {
            try {
                // The Lua function elements returns at most five, and Meet calls itself for each,
                // so collections inside collections are opened, too.
                for (const Value& element : script_->GetFunction("elements")->Call(value)) Meet(element);
            } catch (const ScriptError&) {  // the elements can't be passed to scripts
            }
            return;
        }
        const Type* type = ClassOf(value);
        if (!type || type == &typeOf<LuaFunction> || type == &typeOf<LuaTable>) return;
        std::vector<Value>& known = known_[type];
        constexpr size_t most = 5;
        // Once five objects of a class are known, each further one replaces a random one. Objects
        // that are found late still get their turn, and known_ stays small.
        if (known.size() < most)
            known.push_back(value);
        else
            known[static_cast<size_t>(random_.Range(0, most))] = value;
    }
    void MeetAll(Object& object) {
        Meet(Ref<Object>(&object));
        for (Component* component : object.Components()) Meet(Ref<Component>(component));
        for (Object* child : object.Children()) MeetAll(*child);
    }
    // Scripts can copy screens and windows, but a copy lacks what the original has been given since it was loaded.
    void MeetCopy(const Object& original) {
        Object& copy = Object::Copy(original, nullptr);
        copy.SetActive(false);
        MeetAll(copy);
    }
    // Scripts can't use a destroyed object, even if something still holds it.
    static bool IsDestroyed(const Value& object) {
        if (object.IsNothing()) return true;
        if (object.GetType().kind != Kind::Pointer) return false;
        const ObjectRef found = ObjectBehind(object.GetType(), object.Address());
        // An object whose class has no owner function never counts as destroyed. The type needs no
        // check for null here, because Meet keeps only values that have a class.
        const auto owner = found.type->description->owner;
        return owner && owner(found.address) && !found.owner;
    }
    // Returns an object of the class or a derived one, or nothing. Any object is a `void`.
    Value Known(const Type& type) {
        // These point into the vectors of known_, so each vector is cleaned before its addresses
        // are taken, and the chosen value is returned as a copy.
        std::vector<const Value*> fitting;
        for (auto& [known, objects] : known_) {
            if (&type != &typeOf<void> && !IsA(*known, type)) continue;
            std::erase_if(objects, IsDestroyed);
            for (const Value& object : objects) fitting.push_back(&object);
        }
        if (fitting.empty()) return {};
        // The chances are equal by object, not by class: with five fitting objects of one class
        // and one of another, the latter comes up one time in six.
        return *fitting[static_cast<size_t>(random_.Range(0, static_cast<int>(fitting.size())))];
    }

    static std::string TextOf(const Value& value) {
        // Cut to 30 characters, since Text sometimes gives 100,000.
        if (value.Is<std::string>()) return "'" + value.To<std::string>().substr(0, 30) + "'";
        double number = 0;
        return value.TryTo(number) ? fmt::format("{}", number) : value.TypeName();
    }

    static inline WildScript* current_ = nullptr;

    // Makes the choices in C++ repeatable by seed. Those in the Lua helpers come from math.random
    // instead.
    Random random_;
    std::string scene_;
    std::set<const Type*> used_;
    std::optional<FullGame> game_;
    // Empty from End until the next Start, so check it before use wherever a call may have come
    // between.
    std::optional<LuaState> script_;
    std::map<const Type*, std::vector<Value>> known_;  // objects by their class
    const bool isTelling_ = std::getenv("PONDRA_TELL") != nullptr;
};

const AtRunEnd end(RunEnd::BeforeServices, &WildScript::End);

}  // namespace

TEST_CASE("scripts that call anything with any arguments can't crash the game") {
    DescribeProgram();
    const int first = NumberFrom("PONDRA_SEED", 1);
    // Each seed uses every reachable member about once, in a new WildScript: PONDRA_SEED=7 with
    // PONDRA_CALLS=100 runs the seeds 7 to 106.
    for (int seed = first; seed < first + NumberFrom("PONDRA_CALLS", 1); ++seed) {
        // Shows the seed with a failure, so that PONDRA_SEED can repeat it.
        CAPTURE(seed);
        WildScript script(seed);
        int used = 0;
        for (const char* scene : {"merge_game", "main_screen", "merge_miner", "boardgame_ms"})
            used += script.UseAll(scene);
        // Without a lower bound, the test would also pass if it had found hardly any objects to
        // use.
        CHECK(used > 2000);
    }
}
