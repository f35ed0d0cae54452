// Lua states in which scripts use the program's classes as they are described: no class needs code of its own here.
// Scripts can reach no files, processes or native code; one that runs too long or takes too much memory is stopped,
// though not inside one call of the language's own library, such as the search for a pattern in a long text.
//
// Everything here throws ScriptError for what goes wrong inside a script, on one line with file and line number.
// Functions and tables live by the rules of their state: main thread only, and after the state was closed
// they do nothing but say so.
#pragma once
#include "platform/types/types.h"

struct lua_State;
namespace lua {
class Bridge;
struct Link;
}  // namespace lua

struct ScriptError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Any C++ value, looked at where it lies: an argument for a script.
struct ScriptArgument {
    template <class T>
    ScriptArgument(const T& value) : type(&typeOf<T>), address(&value) {}
    template <size_t N>
    ScriptArgument(const char (&value)[N]) : address(value) {}
    ScriptArgument(const ScriptArgument&) = delete;
    const Type* type = nullptr;  // null: a literal text
    const void* address;
};

// A reference that holds a function or table of a script.
class LuaReference {
  public:
    LuaReference(lua::Bridge& bridge);  // takes the value from the top of the stack
    ~LuaReference();
    LuaReference(const LuaReference&) = delete;
    bool IsClosed() const;
    void PushTo(lua_State* state) const;  // for the bridge: the value, onto a stack of its own state

  protected:
    lua::Bridge& GetBridge() const;  // throws ScriptError when the state is closed
    void Push() const;               // the value, onto the stack

    std::shared_ptr<lua::Link> link_;
    int reference_;
};

class LuaFunction : public LuaReference {
  public:
    using LuaReference::LuaReference;
    // A list or record among the arguments is good for the script until the call returns.
    template <class... A>
    std::vector<Value> Call(const A&... arguments) const {
        const ScriptArgument list[] = {ScriptArgument(arguments)..., ScriptArgument(0)};
        return CallWith({list, sizeof...(A)});
    }
    std::vector<Value> CallWith(std::span<const ScriptArgument> arguments) const;
    Value CallForOne(std::span<const ScriptArgument> arguments, bool& hasResult) const;
    void CallForNone(std::span<const ScriptArgument> arguments) const;

  private:
    void PushCall(std::span<const ScriptArgument> arguments) const;
};

class LuaTable : public LuaReference {
  public:
    using LuaReference::LuaReference;
    Value Get(const ScriptArgument& key) const;  // nothing when there is none
    void Set(const ScriptArgument& key, const ScriptArgument& value);
    // All entries: 1, 2, 3 and so on first, then by key.
    std::vector<std::pair<Value, Value>> GetData() const;
};

class LuaState {
  public:
    struct Limits {
        size_t megabytes = 64;
        double seconds = 10;  // of one call from the program
    };

    explicit LuaState(std::string name) : LuaState(std::move(name), Limits()) {}
    LuaState(std::string name, Limits limits);
    ~LuaState();  // may be called by a script of this very state
    LuaState(const LuaState&) = delete;

    // Runs the source and gives its result. `chunk` is the name that errors tell. Only source text runs, no bytecode.
    std::vector<Value> Run(std::string_view source, const std::string& chunk);

    // Globals; "a.b.c" reaches into tables.
    Value Get(std::string_view name) const;
    void Set(std::string_view name, const ScriptArgument& value);
    std::shared_ptr<LuaFunction> GetFunction(std::string_view name) const;  // null when it is no function

    // A function of the program that takes and gives any number of values. Those with fixed ones are set as an Action
    // or Func, like any other value.
    using Variadic = std::function<std::vector<Value>(std::span<const Value> arguments)>;
    void SetVariadic(const char* name, Variadic function);

    // The global `this`: scripts of this state also reach its members marked onlyThis().
    void SetThis(const ScriptArgument& object);
    // Finds the source of a module that `require` asks for; nothing when there is none.
    using ModuleSearch = std::function<std::optional<std::string>(std::string_view name)>;
    void SetModuleSearch(ModuleSearch search);

    void CollectGarbage();

  private:
    std::unique_ptr<lua::Bridge> bridge_;
};

void DescribeLua();
