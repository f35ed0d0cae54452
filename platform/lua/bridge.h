// The inside of the Lua bridge: how values lie in a state and how calls go both ways. Only for the files beside it.
//
// Every userdata of a state is a Box. Lua was built as C++: its errors are C++ exceptions that run destructors, so C++
// code throws what it likes and Guarded() turns it into a script error. Never write catch (...) here without throwing
// on: Lua's own errors pass there.
#pragma once
#include <lua.hpp>

#include "platform/lua/state.h"
#include "platform/outside/outside.h"
#include "platform/types/description.h"

namespace lua {

struct Link {
    Bridge* bridge;  // null when the state is closed
};

enum class Look { Object, Collected, This };  // Collected: the box keeps something alive

// The content of a userdata: a copied value behind the box itself, or an object, list or event where it lies.
struct Box {
    const Type* type;
    void* address;
    bool isConstant = false;
    bool isCopy = false;
};
struct ObjectBox : Box {
    bool hasOwner = false;
    Look look = Look::Object;
    const std::type_info* info = nullptr;  // of an object: spares a look into the registry when it comes again
    uint64_t call = 0;                     // good only while this call runs, if not 0
    Ref<Owner> owner;                      // the object itself or the one that it is part of
    std::shared_ptr<void> keeper;
};

// The place of a value that goes to a script.
struct Place {
    bool isLasting = false;  // part of something that stands on; otherwise it may be moved from
    bool isConstant = false;
    const ObjectBox* parent = nullptr;  // what it is part of, if a script knows that
    bool isForCall = false;             // lists and records are good only until the running call returns
};

// Overloads of one name in one class, or a single method.
struct Methods {
    const Type* type;  // null for static ones
    std::string name;
    std::vector<FoundMember> list;
};

// The type whose members a metatable finds.
struct Members {
    const Type* type;
    Look look;
};

class Running;

// The bridge's own data of a Lua state.
class Bridge {
  public:
    Bridge(std::string name, LuaState::Limits limits);
    ~Bridge();
    Bridge(const Bridge&) = delete;
    static Bridge& Of(lua_State* state) { return **static_cast<Bridge**>(lua_getextraspace(state)); }
    bool IsRunning(uint64_t call) const;

    lua_State* state = nullptr;  // the main one; coroutines have their own
    std::shared_ptr<Link> link;
    std::string name;

    int knownObjects = 0;                              // registry reference: address to userdata, weak
    std::unordered_map<const void*, Callee*> callees;  // by script function
    std::deque<Methods> methods;                       // what functions of the state point at
    std::deque<Members> members;
    std::deque<LuaState::Variadic> variadics;
    std::vector<std::string> namespaces;  // imported ones, in order
    LuaState::ModuleSearch findModule;
    Random random{TheOutside().scriptSeeds.Next()};

    Running* running = nullptr;  // the innermost call
    uint64_t lastCall = 0;
    bool isClosing = false;  // by the script that is running

    LuaState::Limits limits;
    size_t memory = 0;
    bool isLimited = false;  // while a script's own code runs: only there may memory be refused
    bool isTimed = false;    // since `started`
    bool isOvertime = false;
    std::chrono::steady_clock::time_point started;
    double startedWork = 0;
};

// Stands while the program itself works on a state: an error for want of memory would miss the script that it is for.
class Unlimited {
  public:
    explicit Unlimited(Bridge& bridge) : bridge_(bridge), wasLimited_(std::exchange(bridge.isLimited, false)) {}
    ~Unlimited() { bridge_.isLimited = wasLimited_; }
    Unlimited(const Unlimited&) = delete;

  private:
    Bridge& bridge_;
    bool wasLimited_;
};

// One call from the program into a state: push the function and its arguments, then Call(). The limits count from the
// outermost one, and a state that its own script closes ends with it. Leaves the stack as it was.
class Running {
  public:
    explicit Running(Bridge& bridge) : bridge_(bridge), outer_(bridge.running) {
        bottom_ = outer_ ? outer_->bottom_ : static_cast<const char*>(__builtin_frame_address(0));
        if (outer_)
            BeginInside();
        else
            bridge.isTimed = false;
        wasLimited_ = std::exchange(bridge.isLimited, false);
        bridge.running = this;
    }
    ~Running() {
        lua_settop(bridge_.state, outer_ ? handler_ - 1 : 1);
        bridge_.running = outer_;
        bridge_.isLimited = wasLimited_;
        if (!outer_ && (bridge_.isOvertime || bridge_.isClosing)) EndOutermost();
    }
    Running(const Running&) = delete;

    void Call(int arguments, int results);            // throws ScriptError
    int FirstResult() const { return handler_ + 1; }  // on the stack; there may be none
    std::vector<Value> Results() const;

    // A number for what is good only during this call.
    uint64_t Id() { return id_ ? id_ : id_ = ++bridge_.lastCall; }
    bool IsInside(uint64_t call) const { return id_ == call || (outer_ && outer_->IsInside(call)); }

  private:
    void BeginInside();
    void EndOutermost();

    Bridge& bridge_;
    Running* outer_;
    const char* bottom_;  // of the program's stack, where the outermost call began
    bool wasLimited_;
    int handler_ = 1;  // adds the callers to an error. Between calls the stack holds nothing but one
    uint64_t id_ = 0;
};

inline bool Bridge::IsRunning(uint64_t call) const { return running && running->IsInside(call); }

// Leaves the stack as it was, whatever happens.
struct Popped {
    lua_State* state;
    int top;
    Unlimited unlimited{Bridge::Of(state)};
    explicit Popped(lua_State* state) : state(state), top(lua_gettop(state)) {}
    ~Popped() { lua_settop(state, top); }
};

// Runs code of the program inside a script; what it throws becomes an error of that script's current line.
template <class F>
int Guarded(lua_State* state, F&& run) {
    try {
        return run();
    } catch (const ScriptError& error) {  // has its line already
        lua_pushstring(state, error.what());
    } catch (const std::exception& error) {
        luaL_where(state, 1);
        lua_pushstring(state, error.what());
        lua_concat(state, 2);
    }
    return lua_error(state);
}

// --- values.cpp

void Push(lua_State* state, const Type& type, void* address, const Place& place);
void PushEnumeration(lua_State* state, const Type& type, int32_t number);
// Both throw BadValue that tells what was expected and what came. `target` holds an untouched value.
void Read(lua_State* state, int index, const Type& type, void* target);
Value ReadAny(lua_State* state, int index);  // what was destroyed is nothing
// The function of this very state that the callback calls; false, with nothing pushed, when it is something else.
bool PushScriptFunction(lua_State* state, const AnyAction& callback);

// The fit of the value: 0 not at all, 1 by conversion, 2 as a base, 3 exactly.
int Fits(lua_State* state, int index, const Type& type);
std::string Expected(const Type& type);          // "a whole number", "a Game.ChainType"
std::string Found(lua_State* state, int index);  // "nil", "the text \"x\""

// Lists and texts that a script gives to the program have limits, since they aren't counted as its memory.
void CheckCount(size_t elements);
void CheckLength(size_t bytes);

// The box at `index`, if there is one and what it shows still stands. Throws BadValue when that has gone.
Box* BoxAt(lua_State* state, int index);

// --- members.cpp

void PushMetatable(lua_State* state, const Type& type, Look look);
// An error that tells the nearest right name.
BadValue UnknownName(std::string_view type, std::string_view name, const std::vector<std::string_view>& known);
// Calls the function with the arguments from `first` to the top; `object` is null for static ones.
int Invoke(lua_State* state, const Function& function, void* object, int first, const ObjectBox* parent);
// The same for the overload that fits them best; errors name it.
int CallBest(lua_State* state, const Methods& methods, void* object, int first, const ObjectBox* parent);

// --- collections.cpp: lists, sets, maps, events, callbacks
void FillCollectionMetatable(lua_State* state, const Type& type);
void PushCallback(lua_State* state, const Type& type, const void* callback);
void AddCollectionFunctions(lua_State* state);

// --- classes.cpp: import
void AddImport(lua_State* state);

// --- host.cpp: what every state has beside the language
void OpenSafeLibraries(lua_State* state);
void AddHostFunctions(lua_State* state);
int SearchModule(lua_State* state);  // for package.searchers

}  // namespace lua
