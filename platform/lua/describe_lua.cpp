/*
 * Describes LuaTable and LuaFunction as types, with GetCallee as the function's callee.
 */
#include "platform/lua/state.h"
#include "platform/types/describe.h"

namespace pond {

void DescribeLua() {
    Class<LuaTable> table("LuaTable");
    Class<LuaFunction> function("LuaFunction");
    function.callee<&LuaFunction::GetCallee>();
}

}  // namespace pond
