// Runs one script of the game and calls its functions. Whoever owns a script (a scene, a manager, an event) keeps a
// LuaScriptHelper as long as it needs it.
//
//     LuaScriptHelper script("ui/shop.lua", this);
//     int price = 0;
//     if (script.CallCachedFunction("extern_GetPrice", Into(price), itemKey)) Show(price);
//
// A function that the script doesn't define is no error: the call answers false, and the owner's default applies.
// Everything else that goes wrong is one error line with the script, file and line, and the call answers false too.
#pragma once
#include "engine/scripting/lua_file_system.h"

namespace DeduzUrazod {

// The target of a call's first result, or of all of them: a std::vector<Value>. When the call answers false it holds 0,
// "" or nothing, whatever it held before.
template <class T>
struct Into {
    explicit Into(T& target) : target(target) {}
    T& target;
};

class LuaScriptHelper {
  public:
    using Function = std::shared_ptr<LuaFunction>;

    LuaScriptHelper();
    // Loads at once; a failure shows in LuaObject.
    explicit LuaScriptHelper(std::string_view scriptPath, const Value& context = {});
    ~LuaScriptHelper();
    LuaScriptHelper(const LuaScriptHelper&) = delete;

    // Null before a load, after a failed one and after Dispose.
    std::unique_ptr<LuaState> LuaObject;

    // A state without a script: reads find nothing. `context` is the object that scripts know as `this`, or nothing.
    void InitLuaObject(const Value& context = {});
    // Each load makes a new state.
    bool LoadScript(std::string_view path, const Value& context = {});
    bool DoScript(std::string_view luaScript, std::string_view chunkName, const Value& context = {});
    void CollectGarbage();
    void Dispose();  // may be called by the script itself; a second time does nothing

    Function GetFunction(std::string_view name) const;
    // Looked up once: one that is missing stays missing, whatever the script defines later.
    const Function& GetCachedFunction(std::string_view name);
    bool IsFunction(std::string_view name) const { return GetFunction(name) != nullptr; }

    // By reference or by name.
    template <class F, class... A>
    bool CallFunction(const F& function, const A&... arguments) {
        return Call(Find(function), NameOf(function), nullptr, nullptr, arguments...);
    }
    template <class F, class T, class... A>
    bool CallFunction(const F& function, Into<T> result, const A&... arguments) {
        return Call(Find(function), NameOf(function), &typeOf<T>, &result.target, arguments...);
    }
    template <class... A>
    bool CallCachedFunction(std::string_view name, const A&... arguments) {
        return Call(GetCachedFunction(name), name, nullptr, nullptr, arguments...);
    }
    template <class T, class... A>
    bool CallCachedFunction(std::string_view name, Into<T> result, const A&... arguments) {
        return Call(GetCachedFunction(name), name, &typeOf<T>, &result.target, arguments...);
    }

    // A table's value as a T. A missing key is an error line only when `logNoKey` asks for it.
    template <class T>
    static bool TryGetTableValue(const LuaTable& table, const Value& key, T& result, bool logNoKey) {
        return ReadTableValue(table, key, typeOf<T>, &result, logNoKey);
    }

  private:
    static const Function& Find(const Function& function) { return function; }
    Function Find(std::string_view name) const { return GetFunction(name); }
    static std::string_view NameOf(const Function&) { return "LuaFunction"; }
    static std::string_view NameOf(std::string_view name) { return name; }

    template <class... A>
    bool Call(const Function& function, std::string_view name, const Type* type, void* result, const A&... arguments) {
        const ScriptArgument list[] = {ScriptArgument(arguments)..., ScriptArgument(0)};
        return CallWith(function, name, type, result, {list, sizeof...(A)});
    }
    bool CallWith(const Function& function, std::string_view name, const Type* type, void* result,
                  std::span<const ScriptArgument> arguments);
    static bool ReadTableValue(const LuaTable& table, const Value& key, const Type& type, void* result, bool logNoKey);

    bool Load(const Value& context, const std::function<void()>& run);
    void RunFile(std::string_view path);
    void DoFile(std::string_view filePath);
    void ReloadFile(std::string_view filePath);
    void Log(std::string_view message) const;

    struct Running;
    bool* running_ = nullptr;              // of the innermost call: set when this object ends meanwhile
    const std::string* folder_ = nullptr;  // of the file that is being loaded
    std::shared_ptr<ILuaFileSystem> fs_;
    std::string scriptPath_;  // empty for a script given as text
    struct TextHash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    using Functions = std::unordered_map<std::string, Function, TextHash, std::equal_to<>>;
    void ForgetFunctions();
    Functions functionsCache_;  // null: known to be missing
    // Names are nearly always literals: the address of one leads to the function, and its text confirms it.
    std::array<const Functions::value_type*, 32> byAddress_{};
    std::shared_ptr<LuaScriptHelper*> self_;  // null inside, once disposed: for functions that scripts still hold
};

}  // namespace DeduzUrazod
