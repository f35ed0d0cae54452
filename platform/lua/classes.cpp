// `import`: classes are tables, with which scripts construct objects and access static members and enumeration values.
#include <fmt/format.h>

#include <algorithm>

#include "platform/base/log.h"
#include "platform/lua/bridge.h"

namespace pond::lua {

namespace {

// Only for the metamethods that PushClass() sets, whose first upvalue is the type. The upvalue of
// CallStatic() is a Methods instead.
const Type& ClassAt(lua_State* state) { return *static_cast<const Type*>(lua_touserdata(state, lua_upvalueindex(1))); }

// __call of a class's table. The table itself is at index 1, so the constructor's arguments begin
// at 2.
int Construct(lua_State* state) {
    return Guarded(state, [=] {
        const auto& constructors = *static_cast<const Methods*>(lua_touserdata(state, lua_upvalueindex(2)));
        const Type& type = ClassAt(state);
        if (type.kind == Kind::Enumeration) {  // a value by its number
            int32_t number = 0;
            Read(state, 2, typeOf<int32_t>, &number);
            PushEnumeration(state, type, number);
            return 1;
        }
        if (constructors.list.empty()) throw BadValue(TypeName(type) + " can't be created by scripts");
        return CallBest(state, constructors, nullptr, 2, nullptr);
    });
}

// Scripts call static methods with a dot, so there is no object at index 1 and the arguments begin
// there.
int CallStatic(lua_State* state) {
    return Guarded(state, [=] {
        return CallBest(state, *static_cast<const Methods*>(lua_touserdata(state, lua_upvalueindex(1))), nullptr, 1,
                        nullptr);
    });
}

const Member* FindStaticProperty(lua_State* state, const Type& type) {
    // Also keeps lua_tostring() away from numbers, which it would turn into strings on the stack.
    if (lua_type(state, 2) != LUA_TSTRING) return nullptr;
    for (const FoundMember& found : type.description->Find(lua_tostring(state, 2))) {
        if (found.member->is == Member::Is::StaticProperty) return found.member;
    }
    return nullptr;
}

std::vector<std::string_view> StaticNames(const Description& description) {
    std::vector<std::string_view> names;
    for (const EnumerationValue& value : description.values) names.push_back(value.name);
    for (const FoundMember& found : description.byName) {
        // Relies on the order of Member::Is: the kinds after Method are the ones suggested for a
        // misspelled name.
        if (found.member->is > Member::Is::Method) names.push_back(found.member->name);
    }
    return names;
}

// Declared early because the functions need each other: reading a nested type pushes a class,
// whose metatable contains ReadStatic().
bool PushByFullName(lua_State* state, const std::string& name);

// Reads static members and nested types, which aren't in the class's table itself.
int ReadStatic(lua_State* state) {
    return Guarded(state, [=] {
        const Type& type = ClassAt(state);
        const Member* property = FindStaticProperty(state, type);
        if (!property) {
            // Accepts keys of any type. The view points into the string that this call leaves on
            // the stack, which therefore has to stay there while the name is used.
            const std::string_view name = luaL_tolstring(state, 2, nullptr);
            if (PushByFullName(state, fmt::format("{}.{}", type.description->name, name))) return 1;
            throw UnknownName(TypeName(type), name, StaticNames(*type.description));
        }
        // Invoke() takes the arguments from index 3 to the top. With only the class and the name
        // left, the getter gets none.
        lua_settop(state, 2);
        return Invoke(state, property->call, nullptr, 3, nullptr);
    });
}

int WriteStatic(lua_State* state) {
    return Guarded(state, [=] {
        const Type& type = ClassAt(state);
        const Member* property = FindStaticProperty(state, type);
        // Unknown names end here too, so a misspelled assignment fails instead of adding a field
        // to the class.
        if (!property || !property->set)
            throw BadValue(fmt::format("{}: {} can't be set", TypeName(type), Found(state, 2)));
        // The new value is at index 3, after the class and the name, and is the setter's only
        // argument.
        Invoke(state, property->set, nullptr, 3, nullptr);
        return 0;
    });
}

// Lua functions keep plain pointers to the result. These stay valid because a deque doesn't move
// its elements when it grows at the end.
Methods& KeepMethods(lua_State* state, std::string name) {
    return Bridge::Of(state).methods.emplace_back(nullptr, std::move(name));
}

// Expects the class's table at the top of the stack and leaves it there.
void FillClass(lua_State* state, const Type& type) {
    const Description& description = *type.description;
    for (const EnumerationValue& value : description.values) {
        PushEnumeration(state, type, value.value);
        lua_setfield(state, -2, value.name);
    }
    std::map<std::string_view, Methods*> functions;
    for (const FoundMember& found : description.byName) {
        if (found.member->is != Member::Is::StaticMethod) continue;
        // Overloads share one entry, which is null when a name first occurs. Three overloads of a
        // method become one Lua function with a list of three, from which CallBest() chooses at
        // each call.
        Methods*& methods = functions[found.member->name];
        if (!methods) methods = &KeepMethods(state, fmt::format("{}.{}", description.name, found.member->name));
        methods->list.push_back(found);
    }
    for (const auto& [name, methods] : functions) {
        lua_pushlstring(state, name.data(), name.size());
        lua_pushlightuserdata(state, methods);
        lua_pushcclosure(state, CallStatic, 1);
        lua_rawset(state, -3);
    }
}

void PushClass(lua_State* state, const Type& type) {
    // Only the address serves as a key; nothing is read from it.
    const void* key = reinterpret_cast<const std::byte*>(&type) + 3;  // after the keys of its metatables
    // Each state has one table per class, so that scripts get the same one however they reach it.
    if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) == LUA_TTABLE) return;
    lua_pop(state, 1);
    lua_newtable(state);
    FillClass(state, type);

    Methods& constructors = KeepMethods(state, type.description->name);
    for (const Member& member : type.description->members) {
        if (member.is == Member::Is::Constructor) constructors.list.push_back({&member, 0});
    }
    lua_newtable(state);
    // All three functions get the same two upvalues, though only Construct() reads the second.
    auto set = [&](const char* name, lua_CFunction function) {
        lua_pushlightuserdata(state, const_cast<Type*>(&type));
        lua_pushlightuserdata(state, &constructors);
        lua_pushcclosure(state, function, 2);
        lua_setfield(state, -2, name);
    };
    set("__call", Construct);
    set("__index", ReadStatic);
    set("__newindex", WriteStatic);
    // With this field, getmetatable() returns false and setmetatable() fails, so scripts can't
    // exchange the functions above.
    lua_pushboolean(state, false);
    lua_setfield(state, -2, "__metatable");
    lua_setmetatable(state, -2);

    // lua_rawsetp() pops a value, so it gets a copy and the table remains for the caller. The
    // class is registered last: if an error interrupts the work above, no half-filled table is
    // found later.
    lua_pushvalue(state, -1);
    lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

void PushNamespace(lua_State* state, const std::string& name);

// Pushes the class or namespace with this full name. If there is none, pushes nothing and returns false.
bool PushByFullName(lua_State* state, const std::string& name) {
    const Type* type = FindType(name);
    // The type must have exactly this full name. A class takes precedence over a namespace of the
    // same name.
    if (type && type->description->name == name)
        PushClass(state, *type);
    else if (IsNamespace(name))
        PushNamespace(state, name);
    else
        return false;
    return true;
}

// __index of a namespace's table. The upvalue is the namespace's name. What is found becomes a field.
int FindInNamespace(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);  // scripts can call this too
    return Guarded(state, [=] {
        if (lua_type(state, 2) != LUA_TSTRING) return 0;
        const std::string name = fmt::format("{}.{}", lua_tostring(state, lua_upvalueindex(1)), lua_tostring(state, 2));
        if (!PushByFullName(state, name)) return 0;
        // lua_rawset() pops these two copies, which leaves the found value on top as the result.
        // Since it is now a field, Lua won't call this function for the name again.
        lua_pushvalue(state, 2);
        lua_pushvalue(state, -2);
        lua_rawset(state, 1);
        return 1;
    });
}

// The table starts empty and is filled by FindInNamespace() as names are used. Unlike a class, a
// namespace gets a new table with each call, even if the name doesn't exist.
void PushNamespace(lua_State* state, const std::string& name) {
    lua_newtable(state);
    lua_newtable(state);
    lua_pushlstring(state, name.data(), name.size());
    lua_pushcclosure(state, FindInNamespace, 1);
    lua_setfield(state, -2, "__index");
    lua_setmetatable(state, -2);
}

// __index of the global table. The upvalue is a set of names that weren't found since the last import. What is found
// becomes a global.
int FindGlobal(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    lua_pushvalue(state, 2);
    // The lookup replaces the copy of the name with its entry in the set. Anything but nil means a
    // known miss, and the script gets nil without a search.
    if (lua_type(state, 2) != LUA_TSTRING || lua_rawget(state, lua_upvalueindex(1)) != LUA_TNIL) return 0;
    return Guarded(state, [=] {
        const std::string name = lua_tostring(state, 2);
        const std::vector<std::string>& namespaces = Bridge::Of(state).namespaces;
        // If several namespaces contain the name, the one imported first wins.
        for (const std::string& space : namespaces) {
            // With "" and "GameCenter" imported, the global GameCenter first gives "GameCenter"
            // here, and "GameCenter.GameCenter" below if that class exists.
            std::string fullName = space.empty() ? name : space + "." + name;
            // A class may have the name of its namespace, such as GameCenter. If that namespace is imported, the class is
            // meant.
            const std::string inside = fullName + "." + name;
            if (std::ranges::find(namespaces, fullName) != namespaces.end() && FindType(inside)) fullName = inside;
            if (!PushByFullName(state, fullName)) continue;
            lua_pushvalue(state, 2);
            lua_pushvalue(state, -2);
            lua_rawset(state, 1);
            return 1;
        }
        // Remembers the miss, so that a script that often reads an unset global causes only one
        // search.
        lua_pushvalue(state, 2);
        lua_pushboolean(state, true);
        lua_rawset(state, lua_upvalueindex(1));
        return 0;
    });
}

// Makes FindGlobal search for unknown globals, including names that it didn't find before.
void SearchGlobals(lua_State* state) {
    lua_pushglobaltable(state);
    lua_newtable(state);
    // This second table is the set of misses, which becomes the upvalue of FindGlobal(). A new,
    // empty one is what makes old misses count no longer. Globals that were found before are
    // fields already and keep their values.
    lua_newtable(state);
    lua_pushcclosure(state, FindGlobal, 1);
    lua_setfield(state, -2, "__index");
    lua_setmetatable(state, -2);
    lua_pop(state, 1);
}

// import(module, namespace). The module is ignored: the program has only one. Without a namespace, full names work.
int Import(lua_State* state) {
    return Guarded(state, [=] {
        const std::string name = luaL_optstring(state, 2, "");
        std::vector<std::string>& namespaces = Bridge::Of(state).namespaces;
        // A repeated import keeps the namespace's first position in the search, but still clears
        // the misses.
        if (std::ranges::find(namespaces, name) == namespaces.end()) namespaces.push_back(name);
        SearchGlobals(state);
        if (name.empty()) return 0;
        // Not an error: the script continues with a table in which nothing will be found.
        if (!IsNamespace(name)) LogWarning("import: there is no namespace '{}'", name);
        PushNamespace(state, name);
        return 1;
    });
}

// Returns the type of an enumeration value. The value contains it, since all light userdata share one metatable.
const Type* EnumerationAt(lua_State* state, int index, int32_t& number) {
    if (!lua_islightuserdata(state, index)) return nullptr;
    // The lower 32 bits are the value and the next 16 the number of its type. For type 7 and value
    // 2, the bits are 0x700000002. A value of -1 fills the lower half with ones, and the cast
    // makes it -1 again.
    const auto bits = reinterpret_cast<uint64_t>(lua_touserdata(state, index));
    number = static_cast<int32_t>(bits);
    return EnumerationByNumber(static_cast<uint16_t>(bits >> 32));
}

int EnumerationToText(lua_State* state) {
    return Guarded(state, [=] {
        int32_t number = 0;
        const Type* type = EnumerationAt(state, 1, number);
        // Light userdata that isn't an enumeration value also comes here, and gives an empty text.
        const std::string text = type ? EnumerationText(*type, number) : "";
        lua_pushlstring(state, text.data(), text.size());
        return 1;
    });
}

// __bor and __band of flags. The upvalue is true for the second one.
int CombineEnumerations(lua_State* state) {
    return Guarded(state, [=] {
        int32_t a = 0, b = 0;
        const Type* type = EnumerationAt(state, 1, a);
        // Also refuses a plain number on either side, for which EnumerationAt() returns null.
        if (!type || type != EnumerationAt(state, 2, b)) {
            throw BadValue(fmt::format("only values of the same enumeration can be combined, not {} and {}",
                                       Found(state, 1), Found(state, 2)));
        }
        // For the flags 1 and 4, "|" gives 5; 5 & 4 gives 4. The result keeps the type, even if no
        // single name belongs to it.
        PushEnumeration(state, *type, lua_toboolean(state, lua_upvalueindex(1)) ? a & b : a | b);
        return 1;
    });
}

}  // namespace

// Operators are static methods. Lua passes the operand of "unary -" twice.
void AddOperators(lua_State* state, const Type& type) {
    static constexpr std::pair<const char*, const char*> operators[] = {
        {"+", "__add"}, {"-", "__sub"}, {"*", "__mul"}, {"/", "__div"}, {"unary -", "__unm"}};
    PushClass(state, type);
    for (const auto& [name, event] : operators) {
        lua_pushstring(state, name);
        // A raw access, because ReadStatic() would throw for an operator that the type doesn't
        // have. Here that gives nil, which leaves the event unset. The class is now below the
        // result and the metatable below the class, hence -3.
        lua_rawget(state, -2);
        lua_setfield(state, -3, event);
    }
    lua_pop(state, 1);
}

void AddImport(lua_State* state) {
    lua_register(state, "import", Import);
    // Any light userdata will do to set the metatable that all of them share, so a null pointer is
    // pushed for this and popped at the end.
    lua_pushlightuserdata(state, nullptr);
    lua_newtable(state);
    lua_pushcfunction(state, EnumerationToText);
    lua_setfield(state, -2, "__tostring");
    for (const bool isBoth : {false, true}) {
        lua_pushboolean(state, isBoth);
        lua_pushcclosure(state, CombineEnumerations, 1);
        lua_setfield(state, -2, isBoth ? "__band" : "__bor");
    }
    lua_pushboolean(state, false);
    lua_setfield(state, -2, "__metatable");
    lua_setmetatable(state, -2);
    lua_pop(state, 1);
}

}  // namespace pond::lua
