// Base class for typed hooks: optional functions that a script defines for its owner. A missing or failing function
// returns 0, false or an empty value.
//
//     class MineHooks : public ScriptHooks {
//       public:
//         bool TryShowTutorial() { return GetResult<bool>("extern_TryShowTutorial"); }
//     };
#pragma once
#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class ScriptHooks {
  public:
    void Setup(LuaScriptHelper& script) { script_ = &script; }  // must outlive this object; earlier calls do nothing

  protected:
    // With `Lookup::Once`, a function that is missing at its first call stays missing.
    enum class Lookup { Once, EachCall };
    explicit ScriptHooks(Lookup lookup = Lookup::Once) : lookup_(lookup) {}

    template <class... A>
    void Call(const char* function, const A&... arguments) {
        if (!script_) return;
        if (lookup_ == Lookup::Once)
            script_->CallCachedFunction(function, arguments...);
        else
            script_->CallFunction(function, arguments...);
    }
    template <class T, class... A>
    T GetResult(const char* function, const A&... arguments) {
        T answer{};
        Call(function, Into(answer), arguments...);
        return answer;
    }

  private:
    LuaScriptHelper* script_ = nullptr;
    Lookup lookup_;
};

}  // namespace DeduzUrazod
