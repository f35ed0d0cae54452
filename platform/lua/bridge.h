// Internals of the Lua bridge: how a state represents C++ values, and how calls work in both directions. Only for the
// files in this folder.
//
// Every userdata of a state is a Box. Lua is compiled as C++: its errors are exceptions, which run destructors. C++
// code may throw any std::exception, and Guarded() turns it into a script error. A catch (...) must always rethrow
// here, since it also catches Lua's own errors.
#pragma once
#include <lua.hpp>

#include <chrono>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <exception>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "platform/lua/state.h"
#include "platform/outside/environment.h"
#include "platform/types/description.h"

namespace pond::lua {

struct Link {
    Bridge* bridge;  // null once the state is closed
};

enum class Look { Object, Collected, This };  // of a metatable; Collected: the box keeps something alive

// The content of a userdata. Copied values follow the box in memory; objects, lists and events stay where they are.
struct Box {
    const Type* type;
    void* address;
    bool isConstant = false;
    bool isCopy = false;
};
struct ObjectBox : Box {
    bool hasOwner = false;
    Look look = Look::Object;
    const std::type_info* info = nullptr;  // of an object; makes it faster to recognise when it is pushed again
    uint64_t call = 0;                     // if not 0, the box is only valid during this call
    Ref<Owner> owner;                      // the object itself or the one that it is part of
    std::shared_ptr<void> keeper;
};

// Describes the storage of a value that is passed to a script.
struct PushOptions {
    bool isLasting = false;  // the value continues to exist; otherwise it may be moved from
    bool isConstant = false;
    const ObjectBox* parent = nullptr;  // the object that contains it, if the script has that
    bool isForCall = false;             // lists and records are only valid until the running call returns
};

// The overloads of a method in one class.
struct Methods {
    const Type* type;  // null for static methods
    std::string name;
    std::vector<FoundMember> list;
};

// The type whose members a metatable provides.
struct Members {
    const Type* type;
    Look look;
};

class ScriptCall;

// What all states of a thread share: scripts can create further states, each with limits of its own.
struct AllStates {
    static constexpr size_t maxMegabytes = 256;

    size_t memory = 0;  // in bytes

    // Of the outermost call, if one is running.
    const char* bottom = nullptr;  // address in the C++ stack at which it began
    bool isTimed = false;          // `started` is set
    std::chrono::steady_clock::time_point started;
    double startedWork = 0;
    bool isAwaited = false;  // AfterScripts() has been given something to run
};
inline constinit thread_local AllStates allStates;

// The bridge's data for one Lua state.
class Bridge {
  public:
    Bridge(std::string name, LuaState::Limits limits);
    ~Bridge();
    Bridge(const Bridge&) = delete;
    static Bridge& Of(lua_State* state) { return **static_cast<Bridge**>(lua_getextraspace(state)); }
    bool IsRunning(uint64_t call) const;

    lua_State* state = nullptr;  // the main one; coroutines have states of their own
    std::shared_ptr<Link> link;
    std::string name;

    int knownObjects = 0;                              // registry reference of a weak table: address to userdata
    std::unordered_map<const void*, Callee*> callees;  // by script function
    std::deque<Methods> methods;                       // Lua functions of this state point to these
    std::deque<Members> members;
    std::deque<LuaState::Variadic> variadics;
    std::vector<std::string> namespaces;  // imported, in order
    LuaState::ModuleSearch findModule;
    Random random{TheEnvironment().scriptSeeds.Next()};

    ScriptCall* running = nullptr;  // the innermost call
    uint64_t lastCall = 0;
    bool isClosing = false;  // closed by the script that is running

    LuaState::Limits limits;
    size_t memory = 0;
    bool isLimited = false;  // script code is running: only then may an allocation fail
    bool isOvertime = false;
};

void RunAfterScripts();  // runs what AfterScripts() has been given

// Both throw ScriptError. The limits apply to the outermost call, with all that it calls in other states.
void CheckStack(const Bridge& bridge);
void CheckTime(const Bridge& bridge);

// Lifts the memory limit while C++ code works on a state: an error there wouldn't reach the script that caused it.
class NoMemoryLimit {
  public:
    explicit NoMemoryLimit(Bridge& bridge) : bridge_(bridge), wasLimited_(std::exchange(bridge.isLimited, false)) {}
    ~NoMemoryLimit() { bridge_.isLimited = wasLimited_; }
    NoMemoryLimit(const NoMemoryLimit&) = delete;

  private:
    Bridge& bridge_;
    bool wasLimited_;
};

// A call from C++ into a state: push the function and its arguments, then Call(). The limits apply to the outermost
// call. If a script closes its own state, that is deleted after the outermost call. Restores the stack.
class ScriptCall {
  public:
    explicit ScriptCall(Bridge& bridge) : bridge_(bridge), outer_(bridge.running), outerBottom_(allStates.bottom) {
        CheckStack(bridge);
        if (outer_)
            BeginInside();
        else if (outerBottom_)
            CheckTime(bridge);  // a script could run others without end, each of which ends before it is watched
        else
            allStates.isTimed = false;
        wasLimited_ = std::exchange(bridge.isLimited, false);
        bridge.running = this;
        if (!outerBottom_) allStates.bottom = static_cast<const char*>(__builtin_frame_address(0));
    }
    ~ScriptCall() {
        lua_settop(bridge_.state, outer_ ? handler_ - 1 : 1);
        bridge_.running = outer_;
        allStates.bottom = outerBottom_;
        bridge_.isLimited = wasLimited_;
        if (!outer_ && (bridge_.isOvertime || bridge_.isClosing)) EndOutermost();
        if (!outerBottom_ && allStates.isAwaited) RunAfterScripts();
    }
    ScriptCall(const ScriptCall&) = delete;

    void Call(int arguments, int results);            // throws ScriptError
    int FirstResult() const { return handler_ + 1; }  // stack index; there may be no results
    std::vector<Value> Results() const;

    // Returns an id for values that are only valid during this call.
    uint64_t Id() { return id_ ? id_ : id_ = ++bridge_.lastCall; }
    bool IsInside(uint64_t call) const { return id_ == call || (outer_ && outer_->IsInside(call)); }

  private:
    void BeginInside();
    void EndOutermost();

    Bridge& bridge_;
    ScriptCall* outer_;  // of the same state
    const char* outerBottom_;
    bool wasLimited_;
    int handler_ = 1;  // stack index of AddCallers, which is all that the stack contains between calls
    uint64_t id_ = 0;
};

inline bool Bridge::IsRunning(uint64_t call) const { return running && running->IsInside(call); }

// Restores the stack at the end of the scope, and lifts the memory limit until then.
struct StackGuard {
    lua_State* state;
    int top;
    NoMemoryLimit unlimited{Bridge::Of(state)};
    explicit StackGuard(lua_State* state) : state(state), top(lua_gettop(state)) {}
    ~StackGuard() { lua_settop(state, top); }
};

// Runs C++ code inside a script. Its exceptions become errors at the script's current line.
template <class F>
int Guarded(lua_State* state, F&& run) {
    try {
        return run();
    } catch (const ScriptError& error) {  // contains the line already
        lua_pushstring(state, error.what());
    } catch (const std::exception& error) {
        luaL_where(state, 1);
        lua_pushstring(state, error.what());
        lua_concat(state, 2);
    }
    return lua_error(state);
}

// --- values.cpp

void Push(lua_State* state, const Type& type, void* address, const PushOptions& options);
void PushEnumeration(lua_State* state, const Type& type, int32_t number);
// Both throw BadValue, with the expected type and the given value. `target` must contain an initial value.
void Read(lua_State* state, int index, const Type& type, void* target);
Value ReadAny(lua_State* state, int index);  // empty for destroyed objects
// Pushes the function of this state that the callback calls. For any other callback, pushes nothing and returns false.
bool PushScriptFunction(lua_State* state, const AnyAction& callback);

// Returns how well a value other than nil fits a type: 0 not at all, 1 by conversion, 2 as a derived class, 3 exactly.
int Fits(lua_State* state, int index, const Type& type);
std::string Expected(const Type& type);                                   // "a whole number", "a Game.ChainType"
std::string Found(lua_State* state, int index);                           // "nil", "the string \"x\""
[[noreturn]] void Refuse(lua_State* state, int index, const Type& type);  // throws BadValue with both
// Refuses nil as an element of a collection if C++ would use it as an object.
void RefuseEmpty(lua_State* state, int index, const Type& type);

// Limit the lists and texts that a script passes to C++, since these don't count as the script's memory.
void CheckCount(size_t elements);
void CheckLength(size_t bytes);

// Returns the box at `index`, or null if there is none. Throws BadValue if its object doesn't exist any more.
Box* BoxAt(lua_State* state, int index);

// --- members.cpp

void PushMetatable(lua_State* state, const Type& type, Look look);
// Returns an error that suggests the most similar name.
BadValue UnknownName(std::string_view type, std::string_view name, const std::vector<std::string_view>& names);
// Calls a function with the arguments from `first` to the top of the stack. `object` is null for static functions.
int Invoke(lua_State* state, const Function& function, void* object, int first, const ObjectBox* parent);
// Does the same with the overload that fits the arguments best. Errors contain the method's name.
int CallBest(lua_State* state, const Methods& methods, void* object, int first, const ObjectBox* parent);

// --- collections.cpp: lists, sets, maps, events, callbacks
void FillCollectionMetatable(lua_State* state, const Type& type);
void PushCallback(lua_State* state, const Type& type, const void* callback);
void AddCollectionFunctions(lua_State* state);

// --- classes.cpp: import
void AddImport(lua_State* state);
// Adds the operators of a type to its metatable, which is at the top of the stack.
void AddOperators(lua_State* state, const Type& type);

// --- host.cpp: Lua's libraries and the global functions of every state
void OpenSafeLibraries(lua_State* state);
void AddHostFunctions(lua_State* state);
int SearchModule(lua_State* state);  // for package.searchers

}  // namespace pond::lua
