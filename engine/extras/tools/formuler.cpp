/*
 * Runs a formula as a Lua chunk in a state of its own, so nothing carries over to the next one.
 * Evaluate() creates the state and calls Run() in protected mode; Run() compiles the text, sends
 * its global names to FindName() and leaves a number on the stack. Lua errors raised on the way,
 * such as those for bad syntax or an exceeded limit, end up in Evaluate(), which logs them.
 */
#include "engine/extras/tools/formuler.h"

#include <lua.hpp>

#include <algorithm>
#include <cstddef>
#include <cstdlib>
#include <memory>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Resolves a global name of the formula: first by the caller's `variables`, then in the math library, ignoring case.
int FindName(lua_State* lua) {
    const std::string name = luaL_checkstring(lua, 2);
    auto& variables = *static_cast<const Formuler::Variables*>(lua_touserdata(lua, lua_upvalueindex(1)));
    if (auto value = variables ? variables(name) : std::nullopt) {
        lua_pushnumber(lua, *value);
        return 1;
    }
    // Only this lookup ignores case, so "PI" finds `pi`; the caller's function gets the name as
    // written.
    if (lua_getfield(lua, lua_upvalueindex(2), InLowerCase(name).c_str()) == LUA_TNIL)
        return luaL_error(lua, "undefined variable '%s'", lua_tostring(lua, 2));
    return 1;
}

// Limits memory, since a formula that keeps doubling a string could otherwise use up all of the device's.
void* Allocate(void* user, void* old, size_t oldSize, size_t newSize) {
    size_t& left = *static_cast<size_t*>(user);
    // For a new block, Lua passes the kind of object here instead of a size.
    if (!old) oldSize = 0;
    if (newSize == 0) {
        std::free(old);
        left += oldSize;
        return nullptr;
    }
    // Null makes Lua raise a memory error, which ends the formula.
    if (newSize > oldSize && newSize - oldSize > left) return nullptr;
    void* memory = std::realloc(old, newSize);
    // When a block grows, the unsigned difference wraps around and the sum wraps back: with 100
    // left, growing from 10 to 30 bytes leaves 80.
    if (memory) left += oldSize - newSize;
    return memory;
}

int Run(lua_State* lua) {
    auto& expression = *static_cast<const std::string*>(lua_touserdata(lua, 1));
    std::string chunk = "return " + expression;
    if (luaL_loadbufferx(lua, chunk.data(), chunk.size(), "=formula", "t") != LUA_OK) return lua_error(lua);
    // The first table becomes the formula's environment and stays empty, so reading a global name
    // there falls through to `__index` of the second one, its metatable. FindName() gets the
    // variables and the math library as upvalues.
    lua_newtable(lua);
    lua_newtable(lua);
    lua_pushvalue(lua, 2);
    luaL_requiref(lua, LUA_MATHLIBNAME, luaopen_math, 0);
    lua_pushcclosure(lua, FindName, 2);
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, -2);
    // The first upvalue of a loaded chunk is its environment.
    lua_setupvalue(lua, -2, 1);
    lua_sethook(lua, [](lua_State* state, lua_Debug*) { luaL_error(state, "evaluation takes too long"); },
                LUA_MASKCOUNT, 100'000);
    lua_call(lua, 0, 1);
    // An empty formula returns nil and fails here, while a string that Lua can convert to a number
    // passes.
    luaL_checknumber(lua, -1);
    return 1;
}

}  // namespace

bool Formuler::Evaluate(const std::string& expression, double& result, const Variables& variables) {
    result = 0;
    // The bytes that the state may still take. It is declared before the state because lua_close()
    // calls Allocate(), which updates it.
    size_t memory = 1 << 20;
    std::unique_ptr<lua_State, decltype(&lua_close)> lua(lua_newstate(Allocate, &memory), lua_close);
    lua_pushcfunction(lua.get(), Run);
    lua_pushlightuserdata(lua.get(), const_cast<std::string*>(&expression));
    lua_pushlightuserdata(lua.get(), const_cast<Variables*>(&variables));
    if (lua_pcall(lua.get(), 2, 1, 0) != LUA_OK) {
        const char* message = lua_tostring(lua.get(), -1);
        LogError("{} in formula: {}", message ? message : "error", expression);
        return false;
    }
    result = lua_tonumber(lua.get(), -1);
    return true;
}

void Formuler::Describe() {
    Class<Formuler> c("DeduzUrazod.Formuler");
    c.staticProperty("Instance", +[] {
        static const auto instance = std::make_shared<Formuler>();
        return instance;
    });
    using Handler = Func<std::optional<double>, std::string>;
    c.method("Evaluate",
             +[](Formuler&, const std::string& expression, double& result, const Handler& customVarHandler) {
        return Evaluate(expression, result, [&](std::string_view name) { return customVarHandler(std::string(name)); });
    });
}

}  // namespace DeduzUrazod
