/*
 * Runs Lua scripts within limits on memory, time and stack depth, and exchanges values with them.
 * A LuaState owns a Bridge, which holds the lua_State, and script code is entered through a
 * ScriptCall, whose Call turns Lua errors into a ScriptError. Meanwhile Allocate checks the memory
 * and the hook Watch the time, both against the bridge's own limits and the data in allStates that
 * all states share. LuaReference keeps a function or table in the registry of its state. It shares
 * a Link with the Bridge, which is cleared when the state closes, so references may outlive it.
 */
#include "platform/lua/state.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <new>

#include "platform/base/log.h"
#include "platform/lua/after_scripts.h"
#include "platform/lua/bridge.h"
#include "platform/types/describe.h"

namespace pond {

namespace lua {

namespace {

// Fails only while script code runs: elsewhere, the error would abort the process or another script's call.
void* Allocate(void* user, void* old, size_t oldSize, size_t newSize) {
    Bridge& bridge = *static_cast<Bridge*>(user);
    // For a new block, Lua passes the kind of object here instead of a size.
    if (!old) oldSize = 0;
    if (newSize == 0) {
        std::free(old);
        bridge.memory -= oldSize;
        allStates.memory -= oldSize;
        return nullptr;
    }
    // Only growth can be refused, because Lua relies on shrinking to succeed. The shift comes
    // before the comparison: a limit of 10 megabytes is 10 << 20 = 10,485,760 bytes.
    if (newSize > oldSize && bridge.isLimited) {
        const size_t growth = newSize - oldSize;
        if (bridge.memory + growth > bridge.limits.megabytes << 20) return nullptr;
        if (allStates.memory + growth > AllStates::maxMegabytes << 20) return nullptr;
    }
    void* memory = std::realloc(old, newSize);
    if (memory) {
        // Counted after realloc has succeeded, since otherwise the old block stays as it was. When
        // a block shrinks from 100 to 60 bytes, the unsigned difference wraps around, and the sum
        // still ends up 40 lower.
        bridge.memory += newSize - oldSize;
        allStates.memory += newSize - oldSize;
    }
    return memory;
}

// Counting instructions can halve the speed of pure computation, but scripts here mostly call C++ functions.
constexpr int instructionsBetweenLooks = 1'000;

// Returns the CPU time of this thread in seconds.
double ThreadWork() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// Lua calls this hook after a number of instructions. An exceeded limit becomes a Lua error, which
// ends the script through lua_pcall like other errors.
void Watch(lua_State* state, lua_Debug*) {
    try {
        CheckTime(Bridge::Of(state));
    } catch (const ScriptError& error) {
        // From now on every instruction fails, so that no script can continue by catching the error.
        Bridge::Of(state).isOvertime = true;
        // A count of 1 calls Watch after each instruction. EndOutermost sets the usual interval
        // again.
        lua_sethook(state, Watch, LUA_MASKCOUNT, 1);
        luaL_error(state, "%s", error.what());
    }
}

// Puts the message on one line and adds the script lines of the call stack.
int AddCallers(lua_State* state) {
    // As the handler of lua_pcall, this runs before the stack is unwound, so the callers can still
    // be seen. luaL_tolstring also copes with error values that aren't strings.
    std::string text = luaL_tolstring(state, 1, nullptr);
    std::ranges::replace(text, '\n', ' ');
    std::string callers;
    lua_Debug frame;
    // Level 0 is this function itself. The length is checked before a line is added, so the last
    // one may go beyond 300 characters.
    for (int level = 1; lua_getstack(state, level, &frame) && callers.size() < 300; ++level) {
        lua_getinfo(state, "Sl", &frame);
        if (frame.currentline < 0) continue;
        std::string line = fmt::format("{}:{}", frame.short_src, frame.currentline);
        // Leaves out a line that the message already names. The colon keeps "a:3" from being found
        // in "a:31: ...".
        if (text.find(line + ":") == text.npos) callers += (callers.empty() ? "" : ", ") + line;
    }
    if (!callers.empty()) text += " (called from " + callers + ")";
    lua_pushlstring(state, text.data(), text.size());
    return 1;
}

// Lua calls this for an error outside of any lua_pcall. It has to throw, because Lua aborts the
// process if it returns.
int Panic(lua_State* state) { throw ScriptError(lua_tostring(state, -1)); }

// Filled by AfterScripts while a script runs, and emptied by RunAfterScripts on the same thread.
thread_local std::vector<Action<>> afterScripts;

}  // namespace

void CheckStack(const Bridge& bridge) {
    // Lua limits the depth of nested calls, but starts from 0 in each coroutine and each state.
    constexpr ptrdiff_t maxStack = 512 << 10;  // bytes. Some phones have a stack of 1 MiB, and the game needs 10 KiB
    const auto* top = static_cast<const char*>(__builtin_frame_address(0));
    // The difference can have either sign, depending on the direction in which the stack grows.
    // Without a known bottom nothing is checked.
    if (allStates.bottom && std::abs(allStates.bottom - top) > maxStack)
        throw ScriptError(fmt::format("script '{}': calls are nested too deeply", bridge.name));
}

void CheckTime(const Bridge& bridge) {
    const double limit = bridge.limits.seconds;
    const auto now = std::chrono::steady_clock::now();
    // The first look only starts the clock, and -1 marks the CPU time as not yet read. The second
    // look reads it, so work done before that isn't counted.
    if (!std::exchange(allStates.isTimed, true)) {
        allStates.started = now;
        allStates.startedWork = -1;
        return;
    }
    // Most calls have ended by now, without the cost of reading the CPU time.
    if (allStates.startedWork < 0) allStates.startedWork = ThreadWork();
    // Both times have to reach the limit. With 2 s, a script that has taken 5 s on the clock but 1
    // s of CPU time goes on.
    if (now - allStates.started < std::chrono::duration<double>(limit)) return;
    // On a busy machine, even a script that does little can take long.
    if (ThreadWork() - allStates.startedWork < limit) return;
    // Rounded up, so that a limit of 0.5 s is reported as 1 s and not as 0 s.
    throw ScriptError(
        fmt::format("script '{}' was stopped: it ran longer than {:.0f} s", bridge.name, std::ceil(limit)));
}

void RunAfterScripts() {
    allStates.isAwaited = false;
    // Takes the whole list before running it, because an action may call AfterScripts again. What
    // it adds then goes into a new list and doesn't disturb this loop.
    for (const Action<>& run : std::exchange(afterScripts, {})) {
        // An action that fails is logged and doesn't keep the others from running.
        try {
            run();
        } catch (...) {
            LogCurrentException("After a script");
        }
    }
}

// Within a C function called by Lua, stack indexes count from that function's own arguments. The
// handler left by the constructor of Bridge can't be reached from there, so another one is pushed.
void ScriptCall::BeginInside() {
    if (!lua_checkstack(bridge_.state, LUA_MINSTACK))
        throw ScriptError(fmt::format("script '{}': calls are nested too deeply", bridge_.name));
    lua_pushcfunction(bridge_.state, AddCallers);
    handler_ = lua_gettop(bridge_.state);
}

void ScriptCall::EndOutermost() {
    // After a timeout, the hook still runs at each instruction and would slow down or stop the
    // next call.
    if (std::exchange(bridge_.isOvertime, false)) {
        lua_sethook(bridge_.state, Watch, LUA_MASKCOUNT, instructionsBetweenLooks);
    }
    // Completes what ~LuaState has put off. This must stay the last step, since bridge_ refers to
    // nothing afterwards.
    if (bridge_.isClosing) delete &bridge_;
}

// Expects the function and its arguments on top of the stack, and replaces them by the results.
// The memory limit holds just during lua_pcall, where a failed allocation can be caught.
void ScriptCall::Call(int arguments, int results) {
    bridge_.isLimited = true;
    const int status = lua_pcall(bridge_.state, arguments, results, handler_);
    bridge_.isLimited = false;
    if (status == LUA_OK) return;
    // Lua doesn't call the handler for memory errors, so the message is made here.
    if (status == LUA_ERRMEM) {
        throw ScriptError(
            fmt::format("script '{}' was stopped: it used more than {} MB, or all scripts more than {} MB",
                        bridge_.name, bridge_.limits.megabytes, AllStates::maxMegabytes));
    }
    // An error value that is neither a string nor a number has no text to show.
    throw ScriptError(lua_isstring(bridge_.state, -1) ? lua_tostring(bridge_.state, -1) : "unknown error");
}

// Reads whatever lies from the first result up to the top of the stack. If the script returned
// nothing, the list is empty.
std::vector<Value> ScriptCall::Results() const {
    std::vector<Value> results;
    for (int i = FirstResult(); i <= lua_gettop(bridge_.state); ++i) results.push_back(ReadAny(bridge_.state, i));
    return results;
}

Bridge::Bridge(std::string name, LuaState::Limits limits) : name(std::move(name)), limits(limits) {
    state = lua_newstate(Allocate, this);
    if (!state) throw std::bad_alloc();
    link = std::make_shared<Link>(this);
    *static_cast<Bridge**>(lua_getextraspace(state)) = this;
    lua_atpanic(state, Panic);
    // An object is only freed in the second cycle after its last use, since it has a finalizer. With the default values,
    // a cycle begins when all memory has doubled, including such objects, and so it would keep growing.
    lua_gc(state, LUA_GCSETPAUSE, 120);     // begins a cycle at this percentage of the memory after the last one
    lua_gc(state, LUA_GCSETSTEPMUL, 1000);  // speed of a cycle relative to allocation, in percent
    lua_sethook(state, Watch, LUA_MASKCOUNT, instructionsBetweenLooks);

    lua_newtable(state);  // the known objects
    lua_newtable(state);
    // Weak values: the table finds an object again while something else uses it, but doesn't keep
    // it alive.
    lua_pushliteral(state, "v");
    lua_setfield(state, -2, "__mode");
    lua_setmetatable(state, -2);
    knownObjects = luaL_ref(state, LUA_REGISTRYINDEX);

    OpenSafeLibraries(state);
    AddHostFunctions(state);
    AddCollectionFunctions(state);
    AddImport(state);
    // Drops what the functions above may have left, so that the handler ends up at index 1.
    lua_settop(state, 0);
    lua_pushcfunction(state, AddCallers);  // the error handler: see ScriptCall
}

Bridge::~Bridge() {
    link->bridge = nullptr;  // destructors may still release functions of this state
    lua_close(state);
}

}  // namespace lua

void AfterScripts(const Action<>& run) {
    // Without a running script there is nothing to wait for, so the action runs at once, and its
    // exceptions reach the caller.
    if (!lua::allStates.bottom) return run();
    lua::afterScripts.push_back(run);
    lua::allStates.isAwaited = true;
}

using lua::Bridge;
using lua::ScriptCall;
using lua::StackGuard;

namespace {

// An argument without a type is a C string, and its address is that of the characters.
void PushArgument(lua_State* state, const ScriptArgument& argument, const lua::PushOptions& options) {
    if (argument.type)
        lua::Push(state, *argument.type, const_cast<void*>(argument.address), options);
    else
        lua_pushstring(state, static_cast<const char*>(argument.address));
}

// Pushes a value that a script keeps. Lists are copied, and records must be shared.
void PushKept(lua_State* state, const ScriptArgument& argument) {
    const Type* type = argument.type;
    const bool isOwner = type && type->kind == Kind::Class && type->description && type->description->isOwner;
    // Strings, simple values and objects whose type is an owner are pushed as they are. Anything
    // else goes through a copy, so the script doesn't depend on the caller's variable.
    if (!type || type->kind < Kind::Class || isOwner) return PushArgument(state, argument, {.isLasting = true});
    Value copy(*type, argument.address);
    // Not marked as lasting, because `copy` ends with this function.
    lua::Push(state, *type, copy.Address(), {});
}

// Returns the sort key for a table's entries.
std::string KeyText(const Value& key) {
    std::string text;
    double number = 0;
    if (key.TryTo(text)) return text;
    // Zeros in front make the order of the texts that of the numbers: 9 comes before 10, although
    // "10" would come before "9" as plain text. Keys that are neither text nor number share the
    // empty string.
    return key.TryTo(number) ? fmt::format("{:020.6f}", number) : "";
}

}  // namespace

// --- References

LuaReference::LuaReference(Bridge& bridge) : link_(bridge.link) {
    // luaL_ref may need memory for the registry, which must not fail because of the script's
    // limit.
    lua::NoMemoryLimit unlimited(bridge);
    // Takes the value from the top of the stack, so the caller has to push it first.
    reference_ = luaL_ref(bridge.state, LUA_REGISTRYINDEX);
}

LuaReference::~LuaReference() {
    // If the state is closed, its registry is gone too, and there is nothing left to release.
    if (link_->bridge) luaL_unref(link_->bridge->state, LUA_REGISTRYINDEX, reference_);
}

bool LuaReference::IsClosed() const { return !link_->bridge; }

// Methods that need the state get it here, so that after its end they fail with an error instead
// of using a deleted Bridge.
Bridge& LuaReference::GetBridge() const {
    if (!link_->bridge) throw ScriptError("the state of this script was closed");
    return *link_->bridge;
}

// Two references to the same function or table give the same address, even though their numbers in
// the registry differ.
const void* LuaReference::Identity() const {
    const StackGuard guard(GetBridge().state);
    Push();
    return lua_topointer(guard.state, -1);
}

void LuaReference::PushTo(lua_State* state) const {
    // The reference is just a number in the registry of one state. In another state it would stand
    // for an unrelated value.
    if (&GetBridge() != &Bridge::Of(state))
        throw BadValue("a script's functions and tables can't be passed to another script");
    lua_rawgeti(state, LUA_REGISTRYINDEX, reference_);
}

void LuaReference::Push() const { lua_rawgeti(GetBridge().state, LUA_REGISTRYINDEX, reference_); }

// Pushes the function and then its arguments, as lua_pcall expects them. The link isn't checked
// here, so callers have to use GetBridge first.
void LuaFunction::PushCall(std::span<const ScriptArgument> arguments) const {
    lua_State* state = link_->bridge->state;
    // Up to ten arguments and the function take 11 slots, fewer than the LUA_MINSTACK that Lua
    // provides for a C function.
    if (arguments.size() > 10) luaL_checkstack(state, static_cast<int>(arguments.size()), "too many arguments");
    lua_rawgeti(state, LUA_REGISTRYINDEX, reference_);
    for (const ScriptArgument& argument : arguments) {
        PushArgument(state, argument, {.isLasting = true, .isForCall = true});
    }
}

std::vector<Value> LuaFunction::CallWith(std::span<const ScriptArgument> arguments) const {
    Bridge& bridge = GetBridge();
    // Has to exist before PushCall, because the error handler must lie below the function, and
    // until the results are read from the stack.
    ScriptCall running(bridge);
    PushCall(arguments);
    running.Call(static_cast<int>(arguments.size()), LUA_MULTRET);
    return running.Results();
}

Value LuaFunction::CallForOne(std::span<const ScriptArgument> arguments, bool& hasResult) const {
    Bridge& bridge = GetBridge();
    ScriptCall running(bridge);
    PushCall(arguments);
    running.Call(static_cast<int>(arguments.size()), LUA_MULTRET);
    Value first = lua::ReadAny(bridge.state, running.FirstResult());
    // Tells `return nil` from no result at all. In the first case the top of the stack is at
    // FirstResult, in the second it is one below.
    hasResult = first.GetType().kind != Kind::Nothing || lua_gettop(bridge.state) >= running.FirstResult();
    return first;
}

void LuaFunction::CallForNone(std::span<const ScriptArgument> arguments) const {
    Bridge& bridge = GetBridge();
    ScriptCall running(bridge);
    PushCall(arguments);
    // With 0 results, Lua drops whatever the function returns.
    running.Call(static_cast<int>(arguments.size()), 0);
}

Value LuaTable::Get(const ScriptArgument& key) const {
    lua_State* state = GetBridge().state;
    StackGuard popped(state);
    Push();
    PushKept(state, key);
    // Raw access calls no metamethods, so no script code runs here outside of a ScriptCall.
    lua_rawget(state, -2);
    return lua::ReadAny(state, -1);
}

void LuaTable::Set(const ScriptArgument& key, const ScriptArgument& value) {
    lua_State* state = GetBridge().state;
    StackGuard popped(state);
    Push();
    PushKept(state, key);
    // lua_rawset would raise a Lua error for a nil key, and outside of lua_pcall that ends in
    // Panic. A nil value is allowed and removes the entry.
    if (lua_isnil(state, -1)) throw BadValue("nil can't be a key");
    PushKept(state, value);
    lua_rawset(state, -3);
}

// Returns the items 1, 2, 3 and so on up to the first gap, followed by the other entries sorted by
// key. A table with the keys 1, 2, 5 and "x" gives them in that order, where 5 already belongs to
// the sorted part.
std::vector<std::pair<Value, Value>> LuaTable::GetData() const {
    lua_State* state = GetBridge().state;
    StackGuard popped(state);
    Push();
    const int table = lua_gettop(state);
    std::vector<std::pair<Value, Value>> entries;
    for (lua_Integer i = 1; lua_rawgeti(state, table, i) != LUA_TNIL; ++i, lua_pop(state, 1)) {
        entries.emplace_back(Value(int64_t{i}), lua::ReadAny(state, -1));
    }
    // Removes the nil that ended the loop, as the loop only pops the items it has read.
    lua_pop(state, 1);
    const size_t listed = entries.size();
    // lua_next needs the previous key on the stack, so each round pops just the value.
    for (lua_pushnil(state); lua_next(state, table); lua_pop(state, 1)) {
        const bool isListed = lua_isinteger(state, -2) && lua_tointeger(state, -2) >= 1 &&
                              static_cast<size_t>(lua_tointeger(state, -2)) <= listed;
        if (!isListed) entries.emplace_back(lua::ReadAny(state, -2), lua::ReadAny(state, -1));
    }
    // lua_next follows no defined order, so without sorting, equal tables could give different
    // lists.
    std::sort(entries.begin() + listed, entries.end(),
              [](const auto& a, const auto& b) { return KeyText(a.first) < KeyText(b.first); });
    return entries;
}

// --- The state

LuaState::LuaState(std::string name, Limits limits) : bridge_(std::make_unique<Bridge>(std::move(name), limits)) {}

LuaState::~LuaState() {
    // If no script is running, the unique_ptr deletes the bridge as usual.
    if (!bridge_->running) return;
    // Cleared at once, so that references count as closed although the bridge lives on until the
    // call ends.
    bridge_->link->bridge = nullptr;
    bridge_.release()->isClosing = true;  // deleted when the running script has returned
}

std::vector<Value> LuaState::Run(std::string_view source, const std::string& chunk) {
    lua_State* state = bridge_->state;
    ScriptCall running(*bridge_);
    // "t" accepts source text but no precompiled chunks. The "=" makes Lua show the chunk's name
    // unchanged in messages.
    if (luaL_loadbufferx(state, source.data(), source.size(), ("=" + chunk).c_str(), "t") != LUA_OK) {
        // Nothing has run yet, so this is the message of the parser, without callers.
        throw ScriptError(lua_tostring(state, -1));
    }
    running.Call(0, LUA_MULTRET);
    return running.Results();
}

namespace {

// Pushes the table that contains the last part of "a.b.c", and shortens `name` to that part. If there is none, pushes
// nothing and returns false.
bool PushHolder(lua_State* state, std::string_view& name) {
    lua_pushglobaltable(state);
    // For "a.b.c" this goes from the globals to `a` and then to its `b`, and leaves "c" in `name`.
    // A name without a point stays whole, and its holder is the table of globals.
    for (size_t point; (point = name.find('.')) != name.npos; name.remove_prefix(point + 1)) {
        lua_pushlstring(state, name.data(), point);
        lua_rawget(state, -2);
        // Drops the parent, so that one table at most remains on the stack.
        lua_remove(state, -2);
        if (lua_istable(state, -1)) continue;
        lua_pop(state, 1);
        return false;
    }
    return true;
}

}  // namespace

Value LuaState::Get(std::string_view name) const {
    lua_State* state = bridge_->state;
    StackGuard popped(state);
    // A missing parent is treated like a missing entry: the result is an empty Value.
    if (!PushHolder(state, name)) return {};
    lua_pushlstring(state, name.data(), name.size());
    lua_rawget(state, -2);
    return lua::ReadAny(state, -1);
}

void LuaState::Set(std::string_view name, const ScriptArgument& value) {
    lua_State* state = bridge_->state;
    StackGuard popped(state);
    // PushHolder shortens `name` even if it fails, but the error should show all of it.
    const std::string whole(name);
    if (!PushHolder(state, name)) throw BadValue(fmt::format("can't set '{}': its parent is not a table", whole));
    lua_pushlstring(state, name.data(), name.size());
    PushKept(state, value);
    lua_rawset(state, -3);
}

// Returns null if there is nothing of that name or if it isn't a function.
std::shared_ptr<LuaFunction> LuaState::GetFunction(std::string_view name) const {
    Value value = Get(name);
    return value.Is<LuaFunction*>() ? value.To<std::shared_ptr<LuaFunction>>() : nullptr;
}

void LuaState::SetModuleSearch(ModuleSearch search) {
    lua_State* state = bridge_->state;
    StackGuard popped(state);
    bridge_->findModule = std::move(search);
    // The point at the end makes PushHolder enter `searchers` itself, instead of stopping at
    // `package`.
    std::string_view name = "package.searchers.";
    if (!PushHolder(state, name)) return;
    // An empty search puts nil into the slot, which removes an earlier one.
    if (bridge_->findModule)
        lua_pushcfunction(state, lua::SearchModule);
    else
        lua_pushnil(state);
    lua_rawseti(state, -2, 5);  // after Lua's own four
}

namespace {

// The upvalue is the function.
int CallVariadic(lua_State* state) {
    return lua::Guarded(state, [=] {
        const auto& function = *static_cast<const LuaState::Variadic*>(lua_touserdata(state, lua_upvalueindex(1)));
        std::vector<Value> arguments;
        // Goes by the number of arguments, so that nil among them keeps its place.
        for (int i = 1; i <= lua_gettop(state); ++i) arguments.push_back(lua::ReadAny(state, i));
        std::vector<Value> results = function(arguments);
        // The number of results is up to the function and may exceed the slots that Lua provides.
        luaL_checkstack(state, static_cast<int>(results.size()), "too many results");
        for (Value& result : results) lua::Push(state, typeOf<Value>, &result, {});
        return static_cast<int>(results.size());
    });
}

}  // namespace

void LuaState::SetVariadic(const char* name, Variadic function) {
    lua_State* state = bridge_->state;
    StackGuard popped(state);
    lua_pushglobaltable(state);
    lua_pushstring(state, name);
    // The closure holds just the address, so the function is stored in the bridge. An earlier one
    // of the same name stays there too, and a script that still holds it can go on calling it.
    lua_pushlightuserdata(state, &bridge_->variadics.emplace_back(std::move(function)));
    lua_pushcclosure(state, CallVariadic, 1);
    lua_rawset(state, -3);
}

void LuaState::SetThis(const ScriptArgument& object) {
    lua_State* state = bridge_->state;
    StackGuard popped(state);
    lua_pushglobaltable(state);
    lua_pushliteral(state, "this");
    PushKept(state, object);
    // Only an object that isn't a copy has a look. Changing the look and the metatable together
    // opens the members that are reserved for `this`.
    if (lua::Box* box = lua::BoxAt(state, -1); box && !box->isCopy) {
        static_cast<lua::ObjectBox*>(box)->look = lua::Look::This;
        lua::PushMetatable(state, *box->type, lua::Look::This);
        lua_setmetatable(state, -2);
    }
    lua_rawset(state, -3);
}

void LuaState::CollectGarbage() {
    // A collection runs finalizers, and these can execute destructors of C++ objects, so it is
    // enclosed like a call of a script.
    ScriptCall running(*bridge_);
    lua_gc(bridge_->state, LUA_GCCOLLECT, 0);
}

std::string LuaState::GetVersionString() { return LUA_RELEASE; }

}  // namespace pond
