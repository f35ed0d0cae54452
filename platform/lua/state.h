// Lua states in which scripts can use all described C++ classes, without any further code for each class. Scripts have
// no access to files, processes or native code. A script that runs too long or uses too much memory is stopped, though
// not within a call of Lua's own library, such as a pattern search in a long text.
//
// Errors in a script are thrown as ScriptError, on one line with file name and line number. Main thread only. After a
// state was closed, its functions and tables throw a ScriptError too.
#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/types/types.h"

struct lua_State;

namespace pond {

namespace lua {
class Bridge;
struct Link;
}  // namespace lua

struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// An argument for a script: any C++ value, which isn't copied.
struct ScriptArgument {
    template <class T>
    ScriptArgument(const T& value) : type(&typeOf<T>), address(&value) {}
    template <size_t N>
    ScriptArgument(const char (&value)[N]) : address(value) {}
    ScriptArgument(const ScriptArgument&) = delete;
    const Type* type = nullptr;  // null for a string literal
    const void* address;
};

// Keeps a function or table of a script alive.
class LuaReference {
  public:
    LuaReference(lua::Bridge& bridge);  // pops the value from the stack
    ~LuaReference();
    LuaReference(const LuaReference&) = delete;
    bool IsClosed() const;
    const void* Identity() const;         // the same for all references to one function or table
    void PushTo(lua_State* state) const;  // for the bridge: pushes the value onto a stack of its own state

  protected:
    lua::Bridge& GetBridge() const;  // throws ScriptError if the state is closed
    void Push() const;               // pushes the value onto the main stack

    std::shared_ptr<lua::Link> link_;
    int reference_;
};

class LuaFunction : public LuaReference {
  public:
    using LuaReference::LuaReference;
    // The script must not use lists and records in the arguments after the call.
    template <class... A>
    std::vector<Value> Call(const A&... arguments) const {
        const ScriptArgument list[] = {ScriptArgument(arguments)..., ScriptArgument(0)};
        return CallWith({list, sizeof...(A)});
    }
    std::vector<Value> CallWith(std::span<const ScriptArgument> arguments) const;
    Value CallForOne(std::span<const ScriptArgument> arguments, bool& hasResult) const;
    void CallForNone(std::span<const ScriptArgument> arguments) const;
    Callee* GetCallee() const;  // for callbacks that call this function; null if the state is closed

  private:
    void PushCall(std::span<const ScriptArgument> arguments) const;
};

class LuaTable : public LuaReference {
  public:
    using LuaReference::LuaReference;
    Value Get(const ScriptArgument& key) const;  // empty if there is none
    void Set(const ScriptArgument& key, const ScriptArgument& value);
    // Returns all entries: first 1, 2, 3 and so on, then the others, sorted by key.
    std::vector<std::pair<Value, Value>> GetData() const;
};

class LuaState {
  public:
    struct Limits {
        size_t megabytes = 64;
        double seconds = 10;  // of CPU time, for one call from C++
    };

    explicit LuaState(std::string name) : LuaState(std::move(name), Limits()) {}
    LuaState(std::string name, Limits limits);
    ~LuaState();  // may even be called by a script of this state
    LuaState(const LuaState&) = delete;

    // Runs source text, not bytecode, and returns its results. `chunk` is the file name for error messages.
    std::vector<Value> Run(std::string_view source, const std::string& chunk);

    // Access globals; "a.b.c" reaches into tables.
    Value Get(std::string_view name) const;
    void Set(std::string_view name, const ScriptArgument& value);
    std::shared_ptr<LuaFunction> GetFunction(std::string_view name) const;  // null if it isn't a function

    // A C++ function with any number of arguments and results. Functions with a fixed signature are set as an Action or
    // Func, like any other value.
    using Variadic = std::function<std::vector<Value>(std::span<const Value> arguments)>;
    void SetVariadic(const char* name, Variadic function);

    // Sets the global `this`. Scripts can also access its members that are marked onlyThis().
    void SetThis(const ScriptArgument& object);
    // Returns the source of a module for `require`, or nullopt if there is none.
    using ModuleSearch = std::function<std::optional<std::string>(std::string_view name)>;
    void SetModuleSearch(ModuleSearch search);

    void CollectGarbage();
    static std::string GetVersionString();  // "Lua 5.3.6"

  private:
    std::unique_ptr<lua::Bridge> bridge_;
};

void DescribeLua();

}  // namespace pond
