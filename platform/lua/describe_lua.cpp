#include "platform/lua/state.h"
#include "platform/types/describe.h"

void DescribeLua() {
    Class<LuaTable> table("LuaTable");
    Class<LuaFunction> function("LuaFunction");
    function.callee<&LuaFunction::GetCallee>();
}
