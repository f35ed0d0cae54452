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
    template <class... A>
    void Call(const char* function, const A&... arguments) {
        if (script_) script_->CallCachedFunction(function, arguments...);
    }
    template <class T, class... A>
    T GetResult(const char* function, const A&... arguments) {
        T answer{};
        if (script_) script_->CallCachedFunction(function, Into(answer), arguments...);
        return answer;
    }

  private:
    LuaScriptHelper* script_ = nullptr;
};

}  // namespace DeduzUrazod
