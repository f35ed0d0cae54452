// Converts values between C++ and scripts.
#include <fmt/format.h>

#include <cmath>

#include "platform/base/log.h"
#include "platform/lua/bridge.h"

namespace pond {

namespace lua {

namespace {

// Reads a whole number. Fractions are rounded to the nearest number, halves to the even one.
bool ReadInteger(lua_State* state, int index, int64_t& number) {
    // True only for numbers that Lua itself stores as integers, so the full 64-bit range passes
    // through without a detour over double.
    if (lua_isinteger(state, index)) {
        number = lua_tointeger(state, index);
        return true;
    }
    // Checks the type itself because lua_isnumber would also accept strings such as "12".
    if (lua_type(state, index) != LUA_TNUMBER) return false;
    // In the default rounding mode, 2.5 becomes 2 and 3.5 becomes 4.
    const double rounded = std::nearbyint(lua_tonumber(state, index));
    // The bounds are exact as doubles: -2^63 still fits into int64_t, 2^63 doesn't. The condition
    // is negated so that NaN, for which both comparisons are false, is rejected too; casting it
    // would be undefined.
    if (!(rounded >= -0x1p63 && rounded < 0x1p63)) return false;
    number = static_cast<int64_t>(rounded);
    return true;
}

// Takes the detour over int64_t so that rounding happens in one place and Convert only has to
// check the range of the target type. Both failures end in the same BadValue.
void SetNumber(lua_State* state, int index, const Type& type, void* target) {
    int64_t number = 0;
    if (!ReadInteger(state, index, number) || !Convert(typeOf<int64_t>, &number, type, target))
        Refuse(state, index, type);
}

// An enumeration value is a light userdata: the number of its type in the upper 32 bits, its own in the lower ones.
uint64_t EnumerationBits(lua_State* state, int index) {
    // The pointer is only a container for 64 bits and must not be dereferenced.
    return reinterpret_cast<uint64_t>(lua_touserdata(state, index));
}

// Example: for a type with number 7, the value -1 is stored as 0x00000007FFFFFFFF, and the shift
// gives 7 again. A type without description has no number, so nothing matches it.
bool IsValueOf(const Type& type, uint64_t bits) { return type.description && bits >> 32 == type.description->number; }

// Accepts a value of exactly this enumeration or a plain number that fits into 32 bits. A value of
// another enumeration is refused even if its number would fit.
void ReadEnumeration(lua_State* state, int index, const Type& type, void* target) {
    int64_t number = 0;
    if (lua_islightuserdata(state, index)) {
        const uint64_t bits = EnumerationBits(state, index);
        if (!IsValueOf(type, bits)) Refuse(state, index, type);
        // The cast drops the type number in the upper half and restores the sign: 0xFFFFFFFF
        // becomes -1.
        number = static_cast<int32_t>(bits);
    } else if (!ReadInteger(state, index, number) || number != static_cast<int32_t>(number)) {
        Refuse(state, index, type);
    }
    SetEnumeration(type, target, static_cast<int32_t>(number));
}

// A null owner alone is ambiguous: the object may never have had one, or its owner was destroyed.
// hasOwner, recorded when the box was made, tells these apart; an object without an owner counts
// as existing.
bool StillExists(const ObjectBox& box) { return !box.hasOwner || box.owner; }

// Returns true if a userdata refers to a destroyed object, or to a value that was only valid during an ended call.
bool IsGone(lua_State* state, int index) {
    if (lua_type(state, index) != LUA_TUSERDATA) return false;
    const auto& box = *static_cast<ObjectBox*>(lua_touserdata(state, index));
    // A copy lives inside its userdata and can't become invalid. It is also tested first because a
    // copy is a plain Box, without the fields of ObjectBox. A call of 0 means that the box isn't
    // bound to a call.
    return !box.isCopy && (!StillExists(box) || (box.call && !Bridge::Of(state).IsRunning(box.call)));
}

// For a copy, the result points into the userdata's own memory and has neither owner nor keeper.
// The cast below is valid only because each box that isn't a copy is an ObjectBox.
ObjectRef ObjectIn(const Box& box) {
    if (box.isCopy) return {box.type, box.address};
    const auto& object = static_cast<const ObjectBox&>(box);
    return {box.type, box.address, object.owner, object.keeper};
}

// Pushes a value onto the main stack, from which references are taken. Coroutines have stacks of their own.
void PushToMain(lua_State* state, int index) {
    lua_State* main = Bridge::Of(state).state;
    lua_pushvalue(state, index);
    // Moves the duplicate away, so a coroutine's own stack is left as it was. On the main stack,
    // it simply stays on top.
    if (state != main) lua_xmove(state, main, 1);
}

template <class T>
std::shared_ptr<T> Hold(lua_State* state, int index) {
    // The constructor of LuaReference pops what is pushed here, so the main stack is balanced
    // afterwards.
    PushToMain(state, index);
    return std::make_shared<T>(Bridge::Of(state));
}

template <class T>
void PointAtHeld(lua_State* state, int index, const Type& type, void* target) {
    // The shared pointer is passed along as the keeper, so a target that shares ownership can hold
    // the reference after this function has returned.
    std::shared_ptr<T> held = Hold<T>(state, index);
    PointAt(type, target, {&typeOf<T>, held.get(), {}, held});
}

// Nil and missing arguments give an empty pointer. Script tables and functions are wrapped in a
// new reference only if the target asks for exactly these types; otherwise the value has to be a
// userdata with an object of the class or a derived one.
void ReadPointer(lua_State* state, int index, const Type& type, void* target) {
    if (lua_isnoneornil(state, index)) {
        PointAt(type, target, {});
    } else if (type.element == &typeOf<LuaTable> && lua_istable(state, index)) {
        PointAtHeld<LuaTable>(state, index, type, target);
    } else if (type.element == &typeOf<LuaFunction> && lua_isfunction(state, index)) {
        PointAtHeld<LuaFunction>(state, index, type, target);
    } else {
        Box* box = BoxAt(state, index);
        if (!box || box->type->kind != Kind::Class || !IsA(*box->type, *type.element)) Refuse(state, index, type);
        // Fails if the target wants shared ownership that this object can't give. The type itself
        // is right at this point, hence a message of its own instead of Refuse.
        if (!PointAt(type, target, ObjectIn(*box))) {
            throw BadValue(fmt::format("a shared {} is expected, but this one belongs to another object",
                                       TypeName(*type.element)));
        }
    }
}

// Reads a list, set or map from a C++ collection or a script's table.
void ReadCollection(lua_State* state, int index, const Type& type, void* target) {
    // A C++ collection is converted as a whole, without passing its elements through the Lua
    // stack.
    if (Box* box = BoxAt(state, index)) {
        if (!Convert(*box->type, box->address, type, target)) Refuse(state, index, type);
        return;
    }
    if (!lua_istable(state, index)) Refuse(state, index, type);
    // The loops below push values, which would shift a relative index: -1 would then mean the
    // element instead of the table.
    index = lua_absindex(state, index);
    // Nested tables recurse through Read, and each level leaves its key and value on the stack
    // meanwhile, so room is requested per level.
    luaL_checkstack(state, 4, "tables are nested too deeply");
    if (type.kind == Kind::List) {
        // The raw length ignores a __len metamethod, so no script code runs here. It is checked
        // before the first element is added.
        const size_t count = lua_rawlen(state, index);
        CheckCount(count);
        for (size_t i = 1; i <= count; ++i, lua_pop(state, 1)) {
            lua_rawgeti(state, index, static_cast<lua_Integer>(i));
            // Read would turn nil into an empty pointer, which this element type may not allow.
            RefuseEmpty(state, -1, *type.element);
            // add returns the address of the new element, which is then filled in place. If an
            // element is refused, the earlier ones stay in the target.
            Read(state, -1, *type.element, type.list->add(target));
        }
        return;
    }
    // lua_next needs the previous key, so only the value is popped after each step. The key must
    // also stay unchanged: lua_tolstring would turn a number into a string in place and confuse
    // the iteration, which is why Read checks for a real string first.
    for (lua_pushnil(state); lua_next(state, index); lua_pop(state, 1)) {
        // In scripts, sets are lists of their keys.
        Value key = Value::DefaultOf(*type.key);
        // On the stack, the key is at -2 and the value at -1. For the set {"a", "b"}, the values
        // "a" and "b" are read and the positions 1 and 2 are ignored.
        Read(state, type.kind == Kind::Set ? -1 : -2, *type.key, key.Address());
        void* value = type.map->add(target, key.Address());
        if (type.kind == Kind::Map) Read(state, -1, *type.element, value);
    }
}

// The target of C++ callbacks that call a script function.
struct ScriptCallee : Callee {
    // The function must be on top of the main stack, since initializing the member pops it from
    // there.
    ScriptCallee(Bridge& bridge, const void* identity) : function(bridge), identity(identity) {}
    ~ScriptCallee() override {
        // Removes the map entry so that CalleeAt can't return a dangling pointer. GetBridge throws
        // once the state is closed, which a destructor must not let out, so IsClosed has to be
        // asked first.
        if (!function.IsClosed()) function.GetBridge().callees.erase(identity);
    }
    void Call(const Signature& signature, void** arguments, void* result) override;
    // Makes protected members of LuaReference available to ScriptCallee, which isn't derived from
    // it.
    struct Held : LuaFunction {
        using LuaFunction::GetBridge;
        using LuaFunction::LuaFunction;
        using LuaFunction::Push;
    } function;
    // The key in the bridge's map. No other function can get this address while the reference
    // above keeps the function from being collected.
    const void* identity;
};

void ScriptCallee::Call(const Signature& signature, void** arguments, void* result) {
    if (function.IsClosed()) {
        // A callback may outlive its state. The caller gets no exception then, and its result
        // keeps the value it had before.
        return LogError("LuaDelegate: Can't call lua function, invalid lua.");
    }
    Bridge& bridge = function.GetBridge();
    lua_State* state = bridge.state;
    // Must exist before the arguments are pushed, because PushBox marks them with the id of the
    // running call.
    ScriptCall running(bridge);
    function.Push();
    for (size_t i = 0; i < signature.count; ++i) {
        // isLasting makes lists and records refer to the caller's own values instead of moving
        // them away. isForCall ties them to this call, so a script that stores one gets an error
        // when it uses it later.
        lua::Push(state, *signature.parameters[i].type, arguments[i], {.isLasting = true, .isForCall = true});
    }
    running.Call(static_cast<int>(signature.count), result ? 1 : 0);
    // If the script returns nil or something that no longer exists, the result keeps its previous
    // value instead of causing an error.
    if (result && !lua_isnil(state, -1) && !IsGone(state, -1)) Read(state, -1, *signature.result, result);
}

// Returns the same callee for each callback of a function, so that they are equal.
Callee* CalleeAt(lua_State* state, int index) {
    // The function's address identifies it as long as a callee holds it.
    const void* identity = lua_topointer(state, index);
    Bridge& bridge = Bridge::Of(state);
    // New callees are therefore not entered in the map either, and two callbacks of one function
    // needn't be equal during closing.
    if (bridge.isClosing) {  // destroyed callees aren't removed from the map any more
        PushToMain(state, index);
        return new ScriptCallee(bridge, identity);
    }
    // A reference to the map's slot, so the assignment below also stores the new callee. A slot
    // that didn't exist is created with null. The map doesn't own its callees; they remove
    // themselves when destroyed.
    Callee*& callee = bridge.callees[identity];
    if (!callee) {
        PushToMain(state, index);
        callee = new ScriptCallee(bridge, identity);
    }
    return callee;
}

void ReadCallback(lua_State* state, int index, const Type& type, void* target) {
    // Leaves the target as it is, so a fresh callback stays empty.
    if (lua_isnoneornil(state, index)) return;
    if (!lua_isfunction(state, index)) Refuse(state, index, type);
    type.callback->make(target, CalleeAt(state, index));
}

}  // namespace

// Gives a script its own function back instead of a wrapper around a wrapper. Returns false, with
// nothing pushed, for other callbacks and for functions of another state, whose values can't be
// moved to this one.
bool PushScriptFunction(lua_State* state, const AnyAction& callback) {
    const auto* callee = dynamic_cast<const ScriptCallee*>(callback.Target());
    // IsClosed comes before GetBridge, which throws for a closed state.
    if (!callee || callee->function.IsClosed() || &callee->function.GetBridge() != &Bridge::Of(state)) return false;
    callee->function.PushTo(state);
    return true;
}

// --- From a script

void CheckCount(size_t elements) {
    constexpr size_t limit = 1'000'000;
    // Exactly 1,000,000 elements still pass.
    if (elements > limit) throw BadValue(fmt::format("a script can't fill a list with more than {} elements", limit));
}

void CheckLength(size_t bytes) {
    constexpr size_t limit = 1 << 20;
    // The limit is 1,048,576 bytes, counted in bytes and not in characters.
    if (bytes > limit) throw BadValue(fmt::format("a script can't pass a string of more than {} bytes", limit));
}

// Returns null for everything but full userdata, including enumeration values, which are light
// userdata. Throws if the object can't be used any more, so callers needn't check that themselves.
Box* BoxAt(lua_State* state, int index) {
    if (lua_type(state, index) != LUA_TUSERDATA) return nullptr;
    Box* box = static_cast<Box*>(lua_touserdata(state, index));
    if (box->isCopy) return box;
    const auto& object = *static_cast<ObjectBox*>(box);
    if (!IsGone(state, index)) return box;
    // If the owner is gone and the call has ended too, the message names the destruction.
    const char* reason = StillExists(object) ? "was only valid during the call that provided it" : "was destroyed";
    throw BadValue(fmt::format("this {} {}", TypeName(*box->type), reason));
}

void Read(lua_State* state, int index, const Type& type, void* target) {
    switch (type.kind) {
        case Kind::Int32: {
            // The quick path for the common case. lua_tointeger gives 0 for what it can't convert,
            // so its result counts only if lua_isinteger agrees. 2.6 goes on to SetNumber and
            // becomes 3; 5000000000 changes in the cast, goes there too and is refused.
            const lua_Integer number = lua_tointeger(state, index);
            if (number != static_cast<int32_t>(number) || !lua_isinteger(state, index)) {
                return SetNumber(state, index, type, target);
            }
            *static_cast<int32_t*>(target) = static_cast<int32_t>(number);
            break;
        }
        case Kind::Bool:
            // Lua's notion of truth isn't applied: 0, "" and nil are refused instead of being
            // taken as true or false.
            if (!lua_isboolean(state, index)) Refuse(state, index, type);
            *static_cast<bool*>(target) = lua_toboolean(state, index);
            break;
        case Kind::Float:
        case Kind::Double: {
            if (lua_type(state, index) != LUA_TNUMBER) Refuse(state, index, type);
            const double number = lua_tonumber(state, index);
            if (type.kind == Kind::Double)
                *static_cast<double*>(target) = number;
            else
                *static_cast<float*>(target) = static_cast<float>(number);
            break;
        }
        case Kind::Text:
        case Kind::TextView: {
            // Numbers are refused here, before lua_tolstring could change them into strings on the
            // stack.
            if (lua_type(state, index) != LUA_TSTRING) Refuse(state, index, type);
            size_t length = 0;
            const char* text = lua_tolstring(state, index, &length);
            CheckLength(length);
            // A Text gets its own characters, while a TextView points into Lua's memory and is
            // valid only as long as Lua keeps the string. The length is passed explicitly, so zero
            // bytes are preserved.
            if (type.kind == Kind::Text)
                static_cast<std::string*>(target)->assign(text, length);
            else
                *static_cast<std::string_view*>(target) = {text, length};
            break;
        }
        case Kind::Enumeration: ReadEnumeration(state, index, type, target); break;
        case Kind::Pointer: ReadPointer(state, index, type, target); break;
        case Kind::Class: {
            Box* box = BoxAt(state, index);
            // The type has to match exactly. A derived class isn't accepted here, unlike for
            // pointers.
            if (!box || box->type != &type || !type.description->isCopied) Refuse(state, index, type);
            Convert(type, box->address, type, target);
            break;
        }
        case Kind::Optional:
            // A missing argument counts as nil. Otherwise fill provides the address of the inner
            // value, into which the element is read.
            if (lua_isnoneornil(state, index))
                type.optional->clear(target);
            else
                Read(state, index, *type.element, type.optional->fill(target));
            break;
        case Kind::List:
        case Kind::Set:
        case Kind::Map: ReadCollection(state, index, type, target); break;
        case Kind::Callback: ReadCallback(state, index, type, target); break;
        case Kind::Value: *static_cast<Value*>(target) = ReadAny(state, index); break;
        case Kind::Nothing:
        // Refuse throws, so this doesn't run on into the default case.
        case Kind::Event: Refuse(state, index, type);
        default: SetNumber(state, index, type, target);
    }
}

Value ReadAny(lua_State* state, int index) {
    // Comes before the switch because lua_type reports integers and floats alike. 3 becomes an
    // int64_t, 3.0 a double.
    if (lua_isinteger(state, index)) return int64_t{lua_tointeger(state, index)};
    switch (lua_type(state, index)) {
        case LUA_TBOOLEAN: return static_cast<bool>(lua_toboolean(state, index));
        case LUA_TNUMBER: return lua_tonumber(state, index);
        case LUA_TSTRING: {
            size_t length = 0;
            const char* text = lua_tolstring(state, index, &length);
            return std::string(text, length);
        }
        case LUA_TLIGHTUSERDATA: {
            const uint64_t bits = EnumerationBits(state, index);
            const Type* type = EnumerationByNumber(static_cast<uint16_t>(bits >> 32));
            // A number that belongs to no known enumeration gives an empty value, not an error.
            if (!type) return {};
            Value value = Value::DefaultOf(*type);
            SetEnumeration(*type, value.Address(), static_cast<int32_t>(bits));
            return value;
        }
        case LUA_TTABLE: return Hold<LuaTable>(state, index);
        case LUA_TFUNCTION: return Hold<LuaFunction>(state, index);
        case LUA_TUSERDATA: {
            // BoxAt would throw for such a box; here it counts as an empty value.
            if (IsGone(state, index)) return {};
            Box* box = BoxAt(state, index);
            // A collection or copy is passed on by its type and address. Other objects go through
            // ObjectIn, so that their owner and keeper come along.
            if (box->type->kind != Kind::Class || box->isCopy) return Value(*box->type, box->address);
            return ObjectValue(ObjectIn(*box));
        }
        default: return {};
    }
}

// Scores run from 0, which means no match, to 3 for the best one. For 5, an integer type gets 3
// and a double 2; for 5.5, the integer gets 1, since it would have to be rounded, and the double
// 3.
static int FitOfNumber(bool isWhole, Kind kind) {
    if (kind == Kind::Enumeration) return isWhole ? 1 : 0;
    if (kind == Kind::Float || kind == Kind::Double) return isWhole ? 2 : 3;
    if (IsInteger(kind)) return isWhole ? 3 : 1;
    return 0;
}

int Fits(lua_State* state, int index, const Type& type) {
    if (type.kind == Kind::Value) return 1;
    // Judged by what they contain, so a pointer to LuaFunction reaches the comparison with that
    // type below.
    if (type.kind == Kind::Pointer || type.kind == Kind::Optional) return Fits(state, index, *type.element);
    switch (lua_type(state, index)) {
        case LUA_TBOOLEAN: return type.kind == Kind::Bool ? 3 : 0;
        case LUA_TNUMBER: return FitOfNumber(lua_isinteger(state, index), type.kind);
        case LUA_TSTRING: return type.kind == Kind::Text || type.kind == Kind::TextView ? 3 : 0;
        case LUA_TLIGHTUSERDATA:
            return type.kind == Kind::Enumeration && IsValueOf(type, EnumerationBits(state, index)) ? 3 : 0;
        case LUA_TFUNCTION: return type.kind == Kind::Callback || &type == &typeOf<LuaFunction> ? 3 : 0;
        case LUA_TTABLE:
            if (&type == &typeOf<LuaTable>) return 3;
            // Relies on List, Set and Map being neighbours in Kind. Elements aren't examined, so
            // the score stays below that of an exact match.
            return type.kind >= Kind::List && type.kind <= Kind::Map ? 2 : 0;
        case LUA_TUSERDATA: {
            // Even this mere comparison throws if the object was destroyed or its call has ended.
            const Type& given = *BoxAt(state, index)->type;
            // The class itself beats a base class: for a given derived object, a parameter of its
            // own type gets 3 and one of a base type 2.
            return &given == &type ? 3 : IsA(given, type) ? 2 : 0;
        }
        default: return 0;
    }
}

std::string Expected(const Type& type) {
    switch (type.kind) {
        case Kind::Bool: return "true or false";
        case Kind::Float:
        case Kind::Double: return "a number";
        case Kind::Text:
        case Kind::TextView: return "a string";
        case Kind::Callback: return "a function";
        case Kind::List:
        case Kind::Set: return fmt::format("a list of {}", TypeName(*type.element));
        // An optional int32_t gives "a whole number or nil".
        case Kind::Optional: return Expected(*type.element) + " or nil";
        case Kind::Pointer:
            if (type.element == &typeOf<LuaTable>) return "a table";
            if (type.element == &typeOf<LuaFunction>) return "a function";
            [[fallthrough]];
        default: return IsInteger(type.kind) ? "a whole number" : "a " + TypeName(type);
    }
}

std::string Found(lua_State* state, int index) {
    switch (lua_type(state, index)) {
        case LUA_TNONE: return "nothing";
        case LUA_TNUMBER: return fmt::format("the number {}", lua_tonumber(state, index));
        case LUA_TSTRING:
            // Cut after 40 bytes, so that a long text doesn't fill the error message.
            return fmt::format("the string \"{}\"", std::string_view(lua_tostring(state, index)).substr(0, 40));
        // luaL_tolstring also pushes the text it returns, so the stack is one higher afterwards.
        case LUA_TLIGHTUSERDATA: return luaL_tolstring(state, index, nullptr);
        // Reads the box directly, since BoxAt would throw its own error for a destroyed object
        // instead of naming the type.
        case LUA_TUSERDATA: return "a " + TypeName(*static_cast<Box*>(lua_touserdata(state, index))->type);
        case LUA_TTABLE:
        case LUA_TFUNCTION: return std::string("a ") + luaL_typename(state, index);
        default: return luaL_typename(state, index);  // nil, boolean
    }
}

// Never returns. Callers rely on this and go on to use the value without a further check.
void Refuse(lua_State* state, int index, const Type& type) {
    throw BadValue(fmt::format("{} is expected, not {}", Expected(type), Found(state, index)));
}

// Concerns only pointers that must not be empty. Nil for other types is left to Read, which
// accepts or refuses it by kind.
void RefuseEmpty(lua_State* state, int index, const Type& type) {
    const bool isObject = type.kind == Kind::Pointer && !type.pointer->mayBeEmpty;
    if (isObject && lua_isnoneornil(state, index)) Refuse(state, index, type);
}

// --- To a script

void PushEnumeration(lua_State* state, const Type& type, int32_t number) {
    if (!type.description) throw BadValue(TypeName(type) + " isn't described");
    // For type number 3 and value -2, this gives 0x00000003FFFFFFFE. Without the cast to uint32_t,
    // the sign would be extended into the upper half and overwrite the type number.
    const uint64_t bits = uint64_t{type.description->number} << 32 | static_cast<uint32_t>(number);
    lua_pushlightuserdata(state, reinterpret_cast<void*>(bits));
}

namespace {

void PushCopied(lua_State* state, const Type& type, const void* value) {
    // One block holds the Box and, right behind it, the value, so both are freed together by Lua.
    void* memory = lua_newuserdata(state, sizeof(Box) + type.size);
    void* copy = static_cast<std::byte*>(memory) + sizeof(Box);
    Box* box = new (memory) Box{&type, copy};
    box->isCopy = true;
    CopyValue(type, copy, value);
    PushMetatable(state, type, Look::Object);
    lua_setmetatable(state, -2);
}

// Expects the userdata of the box on top of the stack. The box now holds a shared pointer, so it
// needs the metatable for boxes whose contents have to be released. Setting it anew matters
// because Lua registers an object for finalization only when its metatable is set.
void Keep(lua_State* state, ObjectBox& box, const std::shared_ptr<void>& keeper) {
    box.keeper = keeper;
    if (box.look != Look::Object) return;
    box.look = Look::Collected;
    PushMetatable(state, *box.type, Look::Collected);
    lua_setmetatable(state, -2);
}

// Searches the known objects, whose keys are addresses. Several may have the same address: an object and its first
// member, or the interfaces of an object whose own class isn't described. The second of them then uses the next address
// as its key. Pushes the box if there is one, otherwise sets `attempt` to the offset of a free key.
bool PushKnown(lua_State* state, const void* address, const Type& type, const std::type_info* info, bool isConstant,
               int& attempt) {
    // If a record at 0x1000 is already known and its first member at the same address is pushed,
    // the key 0x1000 is taken by another type, so `attempt` ends at 1 and the member gets 0x1001.
    for (attempt = 0; lua_rawgetp(state, -1, static_cast<const std::byte*>(address) + attempt) != LUA_TNIL; ++attempt) {
        const auto& box = *static_cast<ObjectBox*>(lua_touserdata(state, -1));
        // A box also matches if it shows the object's actual class while `type` is only one of its
        // bases, so a script gets the same userdata through both. Constant and changeable access
        // have separate boxes.
        const bool isSame = box.info == info && (box.type == &type || (info && box.type->description->info == info));
        if (isSame && box.isConstant == isConstant && StillExists(box)) return true;
        lua_pop(state, 1);
        if (!StillExists(box)) return false;  // its key can be reused
    }
    lua_pop(state, 1);
    return false;
}

// Pushes the userdata of an object or of a part of one. It is the same each time, unless it is only valid for one call.
void PushBox(lua_State* state, ObjectRef object, const PushOptions& options) {
    const Description* description = object.type->kind == Kind::Class ? object.type->description : nullptr;
    void* address = object.address;
    const std::type_info* info = description && description->whole ? &description->whole(address) : nullptr;
    Bridge& bridge = Bridge::Of(state);
    // A part of an argument is bound to the same call as the argument. 0 stands for no call.
    const uint64_t call = options.isForCall ? bridge.running->Id() : options.parent ? options.parent->call : 0;
    lua_rawgeti(state, LUA_REGISTRYINDEX, bridge.knownObjects);
    int attempt = 0;
    // Boxes bound to a call are neither looked up nor registered, as the same address may hold a
    // different value in the next call.
    if (!call && PushKnown(state, address, *object.type, info, options.isConstant, attempt)) {
        lua_remove(state, -2);
        auto& box = *static_cast<ObjectBox*>(lua_touserdata(state, -1));
        // The known box had no share in the object's lifetime. Taking over the keeper lets the
        // script keep it alive from now on.
        if (object.keeper && !box.keeper) Keep(state, box, object.keeper);
        return;
    }
    // May change the object's type and address to those of its actual class. `address` keeps the
    // original one, because the search above and the registration below have to use the same key.
    if (info) object = WholeObject(std::move(object));
    // A shared owner may have been destroyed already. Its Ref is null then, but scripts must not use it.
    bool hasOwner = info && object.type->description->owner(object.address);
    // A part without an owner or keeper of its own exists as long as its parent does, so it takes
    // over both from there.
    if (!hasOwner && !object.keeper && options.parent) {
        hasOwner = options.parent->hasOwner;
        object.owner = options.parent->owner;
        object.keeper = options.parent->keeper;
    }

    // Finalizers cost time in garbage collection, so a box gets one only if its keeper or its Ref
    // has to be destroyed.
    const bool needsCollecting = object.keeper || !std::is_trivially_destructible_v<Ref<Owner>>;
    const Look look = needsCollecting ? Look::Collected : Look::Object;
    void* memory = lua_newuserdata(state, sizeof(ObjectBox));
    PushMetatable(state, *object.type, look);  // before the box holds anything, since this may throw
    auto* box = new (memory) ObjectBox{{object.type, object.address, options.isConstant}};
    box->look = look;
    box->info = info;
    box->call = call;
    box->hasOwner = hasOwner;
    box->owner = object.owner;
    box->keeper = std::move(object.keeper);
    lua_setmetatable(state, -2);
    if (!call) {
        lua_pushvalue(state, -1);
        // The stack holds the table at -3 and the box twice above it; this pops the upper one. A
        // key left by a destroyed object is overwritten.
        lua_rawsetp(state, -3, static_cast<std::byte*>(address) + attempt);
    }
    lua_remove(state, -2);
}

// Undoes both steps of PushPart separately: the value was moved into raw memory, so it has to be
// destroyed before that memory is released.
struct DropValue {
    const Type* type;
    void operator()(void* value) const {
        DestroyValue(*type, value);
        ::operator delete(value);
    }
};

void PushPart(lua_State* state, const Type& type, void* address, const PushOptions& options) {
    if (options.isLasting) return PushBox(state, {&type, address}, options);
    // A temporary result, which the script owns from now on.
    void* taken = ::operator new(type.size);
    type.handling->move(taken, address);
    // The memory is its own keeper. Parts that a script takes from this value inherit the keeper,
    // so they stay valid even after the value's own box was collected. Only isConstant is passed
    // on, since the value no longer depends on a parent or a call.
    PushBox(state, {&type, taken, {}, std::shared_ptr<void>(taken, DropValue{&type})},
            {.isConstant = options.isConstant});
}

// The order decides about lifetime: copied classes need none, owners are referred to directly, and
// lasting values are used in place. What remains is a temporary, which has to be taken over.
void PushClass(lua_State* state, const Type& type, void* address, const PushOptions& options) {
    const Description* description = type.description;
    if (!description) throw BadValue(TypeName(type) + " isn't described");
    if (description->isCopied) return PushCopied(state, type, address);
    // The empty options mean that the box isn't bound to a call, even if the owner is the argument
    // of a callback.
    if (description->isOwner) return PushBox(state, {&type, address}, {});
    if (options.isLasting) return PushBox(state, {&type, address}, options);
    if (!description->takeOver) throw BadValue(TypeName(type) + " can't be passed by value");
    PushBox(state, Share(type, description->takeOver(address)), {});
}

void PushPointer(lua_State* state, const Type& type, void* pointer, const PushOptions& options) {
    ObjectRef object = type.pointer->get(pointer);
    if (!object) return lua_pushnil(state);
    // Tables and functions return to the script as its own values, not as userdata.
    if (object.type == &typeOf<LuaTable>) return static_cast<LuaTable*>(object.address)->PushTo(state);
    if (object.type == &typeOf<LuaFunction>) return static_cast<LuaFunction*>(object.address)->PushTo(state);
    if (!object.type->description) throw BadValue(TypeName(*object.type) + " isn't described");
    // isForCall isn't passed on: the pointer may be temporary, but the object it points to isn't
    // tied to the call.
    PushBox(state, std::move(object), {.parent = options.parent});
}

}  // namespace

void Push(lua_State* state, const Type& type, void* address, const PushOptions& options) {
    switch (type.kind) {
        case Kind::Nothing: return lua_pushnil(state);
        case Kind::Bool: return lua_pushboolean(state, *static_cast<bool*>(address));
        case Kind::Int32: return lua_pushinteger(state, *static_cast<int32_t*>(address));
        case Kind::Int64: return lua_pushinteger(state, *static_cast<int64_t*>(address));
        case Kind::Float: return lua_pushnumber(state, *static_cast<float*>(address));
        case Kind::Double: return lua_pushnumber(state, *static_cast<double*>(address));
        case Kind::Text: {
            const auto& text = *static_cast<std::string*>(address);
            // The explicit length preserves zero bytes within the text.
            lua_pushlstring(state, text.data(), text.size());
            return;
        }
        case Kind::TextView: {
            const auto& text = *static_cast<std::string_view*>(address);
            lua_pushlstring(state, text.data(), text.size());
            return;
        }
        case Kind::Enumeration: return PushEnumeration(state, type, EnumerationNumber(type, address));
        case Kind::Class: return PushClass(state, type, address, options);
        case Kind::Pointer: return PushPointer(state, type, address, options);
        case Kind::Optional:
            if (void* value = type.optional->get(address))
                Push(state, *type.element, value, options);
            else
                lua_pushnil(state);
            return;
        case Kind::List:
        case Kind::Set:
        case Kind::Map:
        case Kind::Event: return PushPart(state, type, address, options);
        case Kind::Callback: return PushCallback(state, type, address);
        case Kind::Value: {
            Value& value = *static_cast<Value*>(address);
            // Starts again with the type of the content, so a Value is never visible to scripts as
            // such.
            return Push(state, value.GetType(), value.Address(), options);
        }
        default: {  // the other integer types
            int64_t number = 0;
            // Lua's integers are signed 64-bit numbers, so anything above 2^63 - 1 fails here
            // instead of turning negative.
            if (!Convert(type, address, typeOf<int64_t>, &number))
                throw BadValue("the number is too large for scripts");
            lua_pushinteger(state, number);
        }
    }
}

}  // namespace lua

Callee* LuaFunction::GetCallee() const {
    // Has to come first, since GetBridge throws for a closed state.
    if (IsClosed()) return nullptr;
    // Push leaves the function on the main stack, where CalleeAt reads it at -1; the guard covers
    // that extra entry.
    const lua::StackGuard guard(GetBridge().state);
    Push();
    return lua::CalleeAt(guard.state, -1);
}

}  // namespace pond
