// Runs a script and calls its functions. The owner of a script (a scene, a manager, an event) holds a LuaScriptHelper.
//
//     LuaScriptHelper script("ui/shop.lua", this);
//     int price = 0;
//     if (script.CallCachedFunction("extern_GetPrice", Into(price), itemKey)) Show(price);
//
// A function that the script doesn't define is no error: the call returns false, and the owner uses its default. For
// any other failure, the call logs an error with the script, file and line, and also returns false.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/scripting/lua_file_system.h"

namespace DeduzUrazod {

// Receives the first result of a call, or all of them as a std::vector<Value>. If the call returns false, the target is
// reset to 0, "" or an empty value.
template <class T>
struct Into {
    explicit Into(T& target) : target(target) {}
    T& target;
};

class LuaScriptHelper : public Owner {
  public:
    using Function = std::shared_ptr<LuaFunction>;

    LuaScriptHelper();
    // Loads the script. LuaObject is null if that fails.
    explicit LuaScriptHelper(std::string_view scriptPath, const Value& context = {});
    ~LuaScriptHelper() override;  // may run while the script does

    // Null before a load, after a failed load and after Dispose().
    std::unique_ptr<LuaState> LuaObject;

    // Creates a state without a script, in which reads find nothing. Scripts access `context` as `this`.
    void InitLuaObject(const Value& context = {});
    // Each load creates a new state.
    bool LoadScript(std::string_view path, const Value& context = {});
    bool DoScript(std::string_view luaScript, std::string_view chunkName, const Value& context = {});
    void CollectGarbage();
    void Dispose();  // may be called by the script itself; a second call does nothing

    Function GetFunction(std::string_view name) const;
    // Looks a function up only once: a missing one stays missing, even if the script defines it later.
    const Function& GetCachedFunction(std::string_view name);
    bool IsFunction(std::string_view name) const { return GetFunction(name) != nullptr; }

    // `function` is a Function or a name.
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

    // Reads a table's value as a T. A missing key is only logged as an error if `logNoKey` is set.
    template <class T>
    static bool TryGetTableValue(const LuaTable& table, const Value& key, T& result, bool logNoKey = false) {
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

    class Loading;
    std::optional<std::string> folder_;  // of the file being loaded, the base of relative paths
    std::shared_ptr<ILuaFileSystem> fs_;
    std::string scriptPath_;                                  // empty if the script was given as text
    std::map<std::string, Function, std::less<>> functions_;  // null if the script has no such function
};

}  // namespace DeduzUrazod
