// C++ lists, sets, maps, events and callbacks in scripts. Lists, sets and maps have the same functions: Add, Remove,
// Contains, Count, [] and each. Events have those of the framework's events, see engine/core/events.h.
#include <fmt/format.h>

#include "platform/lua/bridge.h"

namespace pond::lua {

namespace {

// The test is a range, so it relies on Kind::Set lying between Kind::List and Kind::Map, as
// PushElement does too. A value without a Box is refused in the same way as an object of another
// kind, and after the test the cast to ObjectBox is justified.
ObjectBox& CollectionAt(lua_State* state, int index) {
    Box* box = BoxAt(state, index);
    if (!box || box->type->kind < Kind::List || box->type->kind > Kind::Map) {
        throw BadValue(fmt::format("a list, set or map is expected, not {}", Found(state, index)));
    }
    return *static_cast<ObjectBox*>(box);
}

// Functions that change a collection start here, while those that only read use CollectionAt, so a
// constant collection can still be searched, indexed and visited.
ObjectBox& WritableCollectionAt(lua_State* state, int index) {
    ObjectBox& box = CollectionAt(state, index);
    if (box.isConstant) throw BadValue("this collection is read-only");
    return box;
}

// Converts a value of a script to a C++ type, and holds it.
struct ReadValue {
    // The value is first made as the default of its type, so Read has a constructed object to
    // write to. If Read throws, the member is destroyed as usual.
    ReadValue(lua_State* state, int index, const Type& type) : value(Value::DefaultOf(type)) {
        Read(state, index, type, value.Address());
    }
    void* Address() { return value.Address(); }
    Value value;
};

// Reads a new element of a collection. Those that C++ passes to a function to be filled may contain nil.
struct ReadElement : ReadValue {
    ReadElement(lua_State* state, int index, const Type& type, const ObjectBox& collection)
        : ReadValue(state, index, type) {
        // Looks at the script's own value, which is still at `index`, and not at the converted
        // one.
        if (!collection.call) RefuseEmpty(state, index, type);
    }
};

// Elements move when their list grows, so scripts get copies of small ones, and others only by shared pointers.
void PushElement(lua_State* state, const Type& type, void* element, const ObjectBox& collection) {
    // The copy is pushed as constant because a change to it would not reach the original:
    // `lists[0]:Add(1)` gives an error instead of being lost. It is not marked as lasting, since
    // `copy` ends with this function.
    if (type.kind >= Kind::List && type.kind <= Kind::Map) {
        Value copy(type, element);
        return Push(state, type, copy.Address(), {.isConstant = true});
    }
    // Refused unless the class is described as one that is copied. A class without a description
    // counts as not copied.
    if (type.kind == Kind::Class && !(type.description && type.description->isCopied)) {
        throw BadValue(
            fmt::format("the list holds {} by value: scripts can only access shared objects", TypeName(type)));
    }
    // The address is that of the element itself. It is passed on with its collection as parent,
    // and elements of a read-only collection are read-only too.
    Push(state, type, element, {.isLasting = true, .isConstant = collection.isConstant, .parent = &collection});
}

// Sets have the same operations as maps, in `type.map`, so only lists need a case of their own.
size_t CountOf(const Type& type, const void* collection) {
    return type.kind == Kind::List ? type.list->count(collection) : type.map->count(collection);
}

// Returns an index from 0 to `end` - 1. Throws BadValue for others.
size_t IndexAt(lua_State* state, int index, size_t end) {
    // lua_isinteger doesn't convert: both the string "1" and the float 1.0 are refused.
    if (!lua_isinteger(state, index))
        throw BadValue(fmt::format("a whole number is expected as index, not {}", Found(state, index)));
    const lua_Integer number = lua_tointeger(state, index);
    // Indices count from 0, unlike those of Lua's tables. A list of 3 accepts 0, 1 and 2, while -1
    // and 3 throw. An empty list has no valid index.
    if (number < 0 || static_cast<size_t>(number) >= end)
        throw BadValue(fmt::format("index {} is out of range for a list of {}", number, end));
    return static_cast<size_t>(number);
}

// Returns the index of an equal element, or the list's size if there is none.
size_t FindElement(const Type& type, void* list, const void* wanted) {
    // Compares one element after the other and stops at the first match, so of two equal elements
    // the one with the lower index is found. An empty list gives 0, which is also its size and so
    // still means that nothing was found.
    const size_t count = type.list->count(list);
    size_t i = 0;
    while (i < count && !AreEqual(*type.element, type.list->at(list, i), wanted)) ++i;
    return i;
}

// The arguments are converted before the collection is touched, so if one of them is refused,
// nothing has been added.
int Add(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = WritableCollectionAt(state, 1);
        const Type& type = *box.type;
        CheckCount(CountOf(type, box.address) + 1);
        if (type.kind == Kind::List) {
            ReadElement value(state, 2, *type.element, box);
            // `add` appends an element and returns its address, and Convert then stores the value
            // there.
            Convert(*type.element, value.Address(), *type.element, type.list->add(box.address));
        } else {
            ReadValue key(state, 2, *type.key);
            if (type.kind == Kind::Set) {
                type.map->add(box.address, key.Address());
                return 0;
            }
            // This is how Add differs from assignment with []: a second `map:Add("a", 2)` throws,
            // while `map["a"] = 2` replaces the value. A set has no such check.
            if (type.map->find(box.address, key.Address()))
                throw BadValue(fmt::format("the map already contains {}", Found(state, 2)));
            ReadElement value(state, 3, *type.element, box);
            Convert(*type.element, value.Address(), *type.element, type.map->add(box.address, key.Address()));
        }
        return 0;
    });
}

// Returns true if the element was there.
int Remove(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = WritableCollectionAt(state, 1);
        const Type& type = *box.type;
        bool wasThere = true;
        // The argument is a value and not an index: `list:Remove(5)` removes the first element
        // that equals 5. It is read with ReadValue, so the check of ReadElement for empty values
        // doesn't apply to it.
        if (type.kind == Kind::List) {
            ReadValue value(state, 2, *type.element);
            const size_t index = FindElement(type, box.address, value.Address());
            // Has to be determined before the removal, which changes the count it is compared
            // with.
            wasThere = index < type.list->count(box.address);
            if (wasThere) type.list->remove(box.address, index);
        } else {
            ReadValue key(state, 2, *type.key);
            wasThere = type.map->remove(box.address, key.Address());
        }
        lua_pushboolean(state, wasThere);
        return 1;
    });
}

int Contains(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = CollectionAt(state, 1);
        const Type& type = *box.type;
        // In a map the keys are searched, not the values.
        ReadValue value(state, 2, type.kind == Kind::List ? *type.element : *type.key);
        lua_pushboolean(state, type.kind == Kind::List
                                   ? FindElement(type, box.address, value.Address()) < type.list->count(box.address)
                                   : type.map->find(box.address, value.Address()) != nullptr);
        return 1;
    });
}

// __index of collections. The upvalue is the table of functions.
int ReadIndex(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = CollectionAt(state, 1);
        const Type& type = *box.type;
        // Names of functions and "Count" come before a map's own keys: `map.Count` is the number
        // of entries even if the map has a key "Count".
        if (lua_type(state, 2) == LUA_TSTRING) {
            // lua_rawget replaces the key on the stack with what it found, so it gets a copy. The
            // key itself stays at index 2 for the code below.
            lua_pushvalue(state, 2);
            if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TFUNCTION) return 1;
            if (std::string_view(lua_tostring(state, 2)) == "Count") {
                lua_pushinteger(state, static_cast<lua_Integer>(CountOf(type, box.address)));
                return 1;
            }
        }
        // For a list, any string that wasn't handled above ends in the error of IndexAt. For a
        // map, it is looked up as a key, and a key that isn't there gives nil, as in a Lua table.
        if (type.kind == Kind::List) {
            const size_t index = IndexAt(state, 2, type.list->count(box.address));
            PushElement(state, *type.element, type.list->at(box.address, index), box);
        } else if (type.kind == Kind::Map) {
            ReadValue key(state, 2, *type.key);
            if (void* value = type.map->find(box.address, key.Address()))
                PushElement(state, *type.element, value, box);
            else
                lua_pushnil(state);
        } else {
            throw BadValue(fmt::format("{} has no [{}]", TypeName(type), Found(state, 2)));
        }
        return 1;
    });
}

int WriteIndex(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = WritableCollectionAt(state, 1);
        const Type& type = *box.type;
        // A list can't grow by assignment: with 3 elements, `list[3] = x` throws in IndexAt, and
        // only Add appends.
        if (type.kind == Kind::List) {
            void* element = type.list->at(box.address, IndexAt(state, 2, type.list->count(box.address)));
            ReadElement value(state, 3, *type.element, box);
            Convert(*type.element, value.Address(), *type.element, element);
        } else if (type.kind == Kind::Map) {
            // Unlike for a list, the assignment may add an entry, so the count is checked here as
            // in Add.
            CheckCount(CountOf(type, box.address) + 1);
            ReadValue key(state, 2, *type.key);
            // A nil goes through ReadElement like other values. It doesn't remove the key, as it
            // would in a Lua table; that takes Remove.
            ReadElement value(state, 3, *type.element, box);
            Convert(*type.element, value.Address(), *type.element, type.map->add(box.address, key.Address()));
        } else {
            throw BadValue(fmt::format("{} doesn't support assignment with []", TypeName(type)));
        }
        return 0;
    });
}

// The iterator of `each`. It continues after the last index or key, so the collection may change meanwhile. The
// upvalues are the collection and that index or key.
int NextElement(lua_State* state) {
    return Guarded(state, [=] {
        ObjectBox& box = CollectionAt(state, lua_upvalueindex(1));
        const Type& type = *box.type;
        if (type.kind == Kind::List) {
            const auto index = static_cast<size_t>(lua_tointeger(state, lua_upvalueindex(2)));
            // The count is read again at each step, so a list that has become shorter ends the
            // loop instead of being read past its end. Returning nothing gives `for` a nil, which
            // ends it.
            if (index >= type.list->count(box.address)) return 0;
            // Stores the next index and returns the current one. A list of 2 gives 0 and 1 with
            // their elements; the third call finds 2 in the upvalue and stops.
            lua_pushinteger(state, static_cast<lua_Integer>(index) + 1);
            lua_replace(state, lua_upvalueindex(2));
            lua_pushinteger(state, static_cast<lua_Integer>(index));
            PushElement(state, *type.element, type.list->at(box.address, index), box);
            return 2;
        }
        // Declared outside of the block below because `key` points into it and `next` still needs
        // it. A null key, from the nil that Each stores, asks for the first entry.
        Value last;
        const void* key = nullptr;
        if (!lua_isnil(state, lua_upvalueindex(2))) {
            last = Value::DefaultOf(*type.key);
            Read(state, lua_upvalueindex(2), *type.key, last.Address());
            key = last.Address();
        }
        // `next` also moves `key` on to the entry it found, which is why the key can be pushed
        // afterwards. Null means that there are no more entries, in a set as well.
        void* value = type.map->next(box.address, key);
        if (!value) return 0;
        Push(state, *type.key, const_cast<void*>(key), {.isLasting = true});
        // One copy of the key is kept in the upvalue, where the next call reads it back, and the
        // other is returned to the loop.
        lua_pushvalue(state, -1);
        lua_replace(state, lua_upvalueindex(2));
        if (type.kind == Kind::Set) return 1;
        PushElement(state, *type.element, value, box);
        return 2;
    });
}

// The iterator of `each` for other objects. The upvalues are the object, its Keys and the next index.
int NextByKey(lua_State* state) {
    // Works through the Lua API alone, so it needs no Guarded: errors from Keys or [] of the
    // object pass through it as Lua errors.
    const lua_Integer index = lua_tointeger(state, lua_upvalueindex(3));
    // Keys was fetched once, in Each, but its Count is asked for at each step. The field goes
    // through the metatable, so Keys may be a collection, whose functions are not touched by this.
    lua_getfield(state, lua_upvalueindex(2), "Count");
    if (index >= lua_tointeger(state, -1)) return 0;
    lua_pushinteger(state, index + 1);
    lua_replace(state, lua_upvalueindex(3));
    lua_geti(state, lua_upvalueindex(2), index);
    // lua_gettable replaces the key with the value, so a copy is used up and the top of the stack
    // holds the key and then the value, as `for` expects them.
    lua_pushvalue(state, -1);
    lua_gettable(state, lua_upvalueindex(1));
    return 2;
}

// Besides collections, objects with Keys and [] can be visited.
int Each(lua_State* state) {
    return Guarded(state, [=] {
        const Box* box = BoxAt(state, 1);
        if (box && box->type->kind == Kind::Class && !box->type->description->Find("Keys").empty()) {
            // Drops extra arguments, so that exactly the object, its Keys and the index 0 become
            // the upvalues, in the order that NextByKey expects.
            lua_settop(state, 1);
            lua_getfield(state, 1, "Keys");
            lua_pushinteger(state, 0);
            lua_pushcclosure(state, NextByKey, 3);
            return 1;
        }
        // Throws for everything that is no collection, including objects without Keys. The start
        // value below must fit NextElement: 0 is the first index of a list, and nil means that no
        // key of a set or map was visited yet.
        const Kind kind = CollectionAt(state, 1).type->kind;
        lua_settop(state, 1);
        if (kind == Kind::List)
            lua_pushinteger(state, 0);
        else
            lua_pushnil(state);
        lua_pushcclosure(state, NextElement, 2);
        return 1;
    });
}

// Calls a C++ callback with the arguments from `first` to the top of the stack.
int Call(lua_State* state, const Value& callback, int first) {
    // The callback takes the place of the object: Invoke gets its address together with the
    // function `call`, and the signature of its type.
    const CallbackOperations& operations = *callback.GetType().callback;
    Function function{operations.call, {}, operations.signature};
    return Invoke(state, function, const_cast<void*>(callback.Address()), first, nullptr);
}

// The upvalue is a copy of the callback, in a Value.
int CallCallback(lua_State* state) {
    // All arguments belong to the callback, so they start at 1. In InvokeEvent the event itself is
    // at 1, and they start at 2.
    return Guarded(state,
                   [=] { return Call(state, *static_cast<Value*>(lua_touserdata(state, lua_upvalueindex(1))), 1); });
}

// The __gc function of the userdata made in PushCallback. It only runs the destructor, because Lua
// frees the memory itself.
int CollectValue(lua_State* state) {
    static_cast<Value*>(lua_touserdata(state, 1))->~Value();
    return 0;
}

// --- Events

// Runs a function with the operations and the address of the event at index 1. Scripts can't raise or clear a constant
// event, but they can listen to it.
enum class EventUse { Listen, Change };
// Change is the default, so a new function is refused for constant events unless it asks for
// Listen.
template <EventUse use = EventUse::Change, class F>
int WithEvent(lua_State* state, F&& run) {
    return Guarded(state, [&] {
        const Box* box = BoxAt(state, 1);
        if (!box || box->type->kind != Kind::Event)
            throw BadValue(fmt::format("an event is expected, not {}", Found(state, 1)));
        if (box->isConstant && use == EventUse::Change) throw BadValue("scripts can only listen to this event");
        return run(*box->type->event, box->address);
    });
}

int AddListener(lua_State* state) {
    return WithEvent<EventUse::Listen>(state, [=](const EventOperations& operations, void* event) {
        // Without a listener there is nothing to register, so nil and a missing argument are
        // refused before the conversion.
        if (lua_isnoneornil(state, 2)) Refuse(state, 2, *operations.callback);
        ReadValue listener(state, 2, *operations.callback);
        operations.add(event, listener.Address());
        return 0;
    });
}

// The second argument suppresses the error about a listener that isn't registered.
int RemoveListener(lua_State* state) {
    return WithEvent<EventUse::Listen>(state, [=](const EventOperations& operations, void* event) {
        // This makes a new callback from the script's function, so `remove` has to recognise it as
        // equal to the one that was added.
        ReadValue listener(state, 2, *operations.callback);
        operations.remove(event, listener.Address(), lua_toboolean(state, 3));
        return 0;
    });
}

// Keeps the default EventUse::Change and is therefore refused for a constant event, as are Invoke
// and Reset.
int RemoveAllListeners(lua_State* state) {
    return WithEvent(state, [](const EventOperations& operations, void* event) {
        operations.clear(event);
        return 0;
    });
}

int InvokeEvent(lua_State* state) {
    return WithEvent(state, [=](const EventOperations& operations, void* event) {
        // `makeInvoke` fills an empty callback of the event's type with one that raises the event.
        // Call can then treat it like other callbacks, with the arguments after the event. The
        // Value has to live until Call returns.
        Value invoke = Value::DefaultOf(*operations.callback);
        operations.makeInvoke(event, invoke.Address());
        return Call(state, invoke, 2);
    });
}

int ResetEvent(lua_State* state) {
    return WithEvent(state, [](const EventOperations& operations, void* event) {
        // `reset` is null for events that can occur repeatedly.
        if (!operations.reset) throw BadValue("only an event that occurs once can be reset");
        operations.reset(event);
        return 0;
    });
}

// __index of events. The upvalue is the table of functions.
int ReadEvent(lua_State* state) {
    return WithEvent<EventUse::Listen>(state, [=](const EventOperations& operations, void* event) {
        lua_pushvalue(state, 2);
        if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TFUNCTION) return 1;
        // lua_tostring would turn a number at index 2 into a string in place, so it is only called
        // for strings.
        const std::string_view name = lua_type(state, 2) == LUA_TSTRING ? lua_tostring(state, 2) : "";
        // A name that isn't known throws instead of giving nil. That includes Fired for an event
        // without this operation.
        if (name == "IsEmpty")
            lua_pushboolean(state, operations.isEmpty(event));
        else if (name == "Fired" && operations.fired)
            lua_pushboolean(state, operations.fired(event));
        else
            throw BadValue(fmt::format("an event has no [{}]", Found(state, 2)));
        return 1;
    });
}

}  // namespace

// An empty callback becomes nil, and one that was made from a script function becomes that
// function again, without another layer around it. Only the rest are wrapped in a closure with
// CallCallback.
void PushCallback(lua_State* state, const Type& type, const void* callback) {
    // The arguments of the callback don't matter here: whatever its type, it is read as an
    // AnyAction.
    const auto& action = *static_cast<const AnyAction*>(callback);
    if (!action) return lua_pushnil(state);
    if (PushScriptFunction(state, action)) return;
    // The Value is constructed before the metatable is set, so __gc can't run on raw memory. The
    // metatable is made for the first callback of a state, and luaL_newmetatable finds it again
    // for later ones.
    new (lua_newuserdata(state, sizeof(Value))) Value(type, callback);
    if (luaL_newmetatable(state, "callback")) {
        lua_pushcfunction(state, CollectValue);
        lua_setfield(state, -2, "__gc");
    }
    lua_setmetatable(state, -2);
    // The closure takes the userdata as its upvalue, so the copy of the callback lives as long as
    // the function does.
    lua_pushcclosure(state, CallCallback, 1);
}

// Expects the metatable on top of the stack and leaves it there.
void FillCollectionMetatable(lua_State* state, const Type& type) {
    static constexpr luaL_Reg ofCollections[] = {
        {"Add", Add}, {"Remove", Remove}, {"Contains", Contains}, {nullptr, nullptr}};
    static constexpr luaL_Reg ofEvents[] = {{"Add", AddListener},
                                            {"Remove", RemoveListener},
                                            {"AddListener", AddListener},
                                            {"RemoveListener", RemoveListener},
                                            {"RemoveAllListeners", RemoveAllListeners},
                                            {"Invoke", InvokeEvent},
                                            {"Reset", ResetEvent},
                                            {nullptr, nullptr}};
    const bool isEvent = type.kind == Kind::Event;
    lua_newtable(state);
    luaL_setfuncs(state, isEvent ? ofEvents : ofCollections, 0);
    // Takes the table of functions off the stack as the upvalue, where ReadEvent or ReadIndex
    // looks names up.
    lua_pushcclosure(state, isEvent ? ReadEvent : ReadIndex, 1);
    lua_setfield(state, -2, "__index");
    // Events get it as well: assigning to one of their fields ends in the error of CollectionAt.
    lua_pushcfunction(state, WriteIndex);
    lua_setfield(state, -2, "__newindex");
}

// Used as `for i, x in each(list) do`. A map gives key and value, a set only its elements.
void AddCollectionFunctions(lua_State* state) { lua_register(state, "each", Each); }

}  // namespace pond::lua
