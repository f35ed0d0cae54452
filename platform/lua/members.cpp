// Access to the members of objects, by name. Methods are cached in a table; everything else takes one C call.
#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <numeric>

#include "platform/lua/bridge.h"
#include "platform/types/json.h"

namespace pond::lua {

namespace {

// Memory for the arguments of one call. Destroys those that need it at the end.
class Arguments {
  public:
    // Destroys the recorded values in reverse order of creation. This also happens when a BadValue
    // leaves Invoke halfway, because createdCount_ covers just the values made so far.
    ~Arguments() {
        for (; createdCount_ > 0; --createdCount_) DestroyValue(*types_[createdCount_ - 1], values_[createdCount_ - 1]);
    }
    // Returns storage for one value, which stays valid until this object ends. The size is rounded
    // up to a multiple of 8, so a type of 12 bytes takes (12 + 7) & ~7 = 16, and the next value
    // starts at a multiple of 8 again.
    void* Make(const Type& type) {
        const size_t size = (type.size + 7) & ~size_t{7};
        if (used_ + size > sizeof(memory_) || createdCount_ == maxArguments) throw BadValue("too many arguments");
        void* value = memory_ + used_;
        used_ += size;
        // `size` is already rounded here, so this also covers smaller types such as a bool. Zero
        // bytes are their default value.
        if (size == 8 && !type.handling) return std::memset(value, 0, 8);  // the most common case
        ConstructValue(type, value);
        if (!type.handling) return value;
        // Recorded after ConstructValue has returned: if it throws, the destructor must not touch
        // the unfinished value.
        types_[createdCount_] = &type;
        values_[createdCount_++] = value;
        return value;
    }

  private:
    static constexpr int maxArguments = 16;
    alignas(void*) std::byte memory_[640];
    size_t used_ = 0;
    int createdCount_ = 0;
    const Type* types_[maxArguments];
    void* values_[maxArguments];
};

// Returns true if the parameter is an additional result, such as int& or std::string&. Objects and lists are passed by
// reference as arguments.
bool IsResult(const Parameter& parameter) {
    // A script passes nothing for such a parameter. Invoke makes an empty value for it and pushes
    // that after the call.
    if (!parameter.isReference) return false;
    const Type& type = *parameter.type;
    if (type.kind == Kind::Class) return type.description && type.description->isCopied;
    return type.kind < Kind::List || type.kind == Kind::Value;
}

// Returns the address to hand to the C++ function for one parameter. It points either into an
// object the script holds or to a value made in `arguments`, so it must not be used after
// `arguments` has ended.
void* ReadArgument(lua_State* state, int index, const Function& function, const Parameter& parameter,
                   Arguments& arguments) {
    const Type& type = *parameter.type;
    const bool isCollection = type.kind >= Kind::List && type.kind <= Kind::Map;
    if (type.kind == Kind::Class || (isCollection && !parameter.isValue)) {
        Box* box = BoxAt(state, index);
        void* address = nullptr;
        // An object of a derived class is accepted for its base, and the cast may yield another
        // address. A collection has to be of the very same type, which is compared by address.
        if (box && type.kind == Kind::Class && box->type->kind == Kind::Class)
            address = CastToBase(*box->type, box->address, type);
        else if (box && box->type == &type)
            address = box->address;
        if (address && parameter.isReference && box->isConstant) throw BadValue("this object is read-only");
        if (address) return address;
        // Without a matching box, a class or a collection by reference is refused. A collection
        // taken in another way goes on and is read from the script's value into a temporary one.
        if (!isCollection || parameter.isReference) Refuse(state, index, type);
    }
    void* value = arguments.Make(type);
    // An omitted argument and nil are treated alike: if the function accepts nil here, the value
    // stays as Make has left it.
    if (!lua_isnoneornil(state, index))
        Read(state, index, type, value);
    else if (!AcceptsNil(function, type))
        Refuse(state, index, type);
    return value;
}

// Receives the results of a C++ call and pushes them onto the Lua stack in the order they arrive.
// `count` is what the calling lua_CFunction has to return, so that Lua takes the right number of
// values.
struct PushedResults : Results {
    PushedResults(lua_State* state, const ObjectBox* parent) : Results{Take}, state(state), parent(parent) {}
    static void Take(Results& self, const Type& type, void* address, bool isLasting, bool isConstant) {
        // The cast holds because the constructor above sets Take for an object of this very type.
        auto& results = static_cast<PushedResults&>(self);
        Push(results.state, type, address, {isLasting, isConstant, results.parent});
        ++results.count;
    }
    lua_State* state;
    const ObjectBox* parent;
    int count = 0;
};

// Lists the types a script has to pass, as in "(A, B)". Result parameters are left out, since
// scripts get them back instead.
std::string SignatureText(const Function& function) {
    std::string text;
    for (size_t i = 0; i < function.signature.count; ++i) {
        const Parameter& parameter = function.signature.parameters[i];
        if (!IsResult(parameter)) text += (text.empty() ? "" : ", ") + TypeName(*parameter.type);
    }
    return "(" + text + ")";
}

}  // namespace

// Calls one C++ function with the script's arguments from stack index `first` on, and returns the
// number of results pushed. `addresses` gets the object first, if there is one, and then one
// address for each parameter in order of declaration, including those for results. They may point
// into `arguments`, which therefore has to live until the results are pushed.
int Invoke(lua_State* state, const Function& function, void* object, int first, const ObjectBox* parent) {
    const Signature& signature = function.signature;
    Arguments arguments;
    void* addresses[20];
    int count = 0;
    if (object) addresses[count++] = object;
    // Leaves room for 20 parameters without an object and for 19 with one.
    if (signature.count + count > std::size(addresses)) throw BadValue("too many arguments");
    // Moves on just for parameters that a script passes. With the parameters (int& a, int b), b is
    // read from `first`.
    int index = first;
    for (size_t i = 0; i < signature.count; ++i) {
        const Parameter& parameter = signature.parameters[i];
        if (IsResult(parameter)) {
            addresses[count++] = arguments.Make(*parameter.type);
            continue;
        }
        try {
            addresses[count++] = ReadArgument(state, index, function, parameter, arguments);
        } catch (const BadValue& error) {
            // Counts as the script's author does: for a method, `first` is 2, so an error at stack
            // index 3 is about argument 2.
            throw BadValue(fmt::format("argument {}: {}", index - first + 1, error.what()));
        }
        ++index;
    }
    // `index` is now one past the last argument that was taken. With `first` 2, one parameter and
    // four values on the stack, it is 3, and the message speaks of 3 arguments. Omitted arguments
    // move it beyond the top, which is no error here.
    if (index <= lua_gettop(state)) {
        throw BadValue(fmt::format("{} arguments are too many: {} is expected", lua_gettop(state) - first + 1,
                                   SignatureText(function)));
    }
    // What the call itself hands over is pushed first, and the result parameters follow in order
    // of declaration.
    PushedResults results(state, parent);
    function.call(function, addresses, results);
    // Starts again behind the object, so that `count` finds the address of each parameter in step
    // with `i`.
    count = object ? 1 : 0;
    for (size_t i = 0; i < signature.count; ++i, ++count) {
        if (IsResult(signature.parameters[i]))
            results.take(results, *signature.parameters[i].type, addresses[count], false, false);
    }
    return results.count;
}

// Returns how well the arguments from `first` on fit a function, 0 if it can't take them.
static int FitOfArguments(lua_State* state, const Function& function, int first) {
    const int end = lua_gettop(state) + 1;
    // Starts at 1, so that a function without parameters, called without arguments, differs from
    // one that doesn't fit.
    int fit = 1, index = first;
    for (const Parameter& parameter : std::span(function.signature.parameters, function.signature.count)) {
        if (IsResult(parameter)) continue;
        const Type& type = *parameter.type;
        // Nil or an omitted argument counts 1 if it is accepted. Otherwise Fits tells how well the
        // value suits the type.
        const int fits = lua_isnoneornil(state, index) ? AcceptsNil(function, type) : Fits(state, index, type);
        if (fits == 0) return 0;
        if (index < end) fit += fits;  // so that omitted arguments don't favour the longer overload
        ++index;
    }
    // Arguments left over mean that this overload can't take the call.
    return index < end ? 0 : fit;
}

// Picks the overload for the arguments on the stack, or throws a BadValue that lists the known
// signatures and the types found. `first` is the index of the first argument after the object.
static const FoundMember& BestOf(lua_State* state, const Methods& methods, int first) {
    const FoundMember* best = nullptr;
    int bestFit = 0;
    for (const FoundMember& found : methods.list) {
        const int fit = FitOfArguments(state, found.member->call, first);
        // Among equal fits the first in the list wins. As bestFit starts at 0, an overload that
        // can't take the arguments is never chosen.
        if (fit > bestFit) {
            best = &found;
            bestFit = fit;
        }
    }
    if (best) return *best;
    std::string arguments, known;
    for (int i = first, last = lua_gettop(state); i <= last; ++i)
        arguments += (i > first ? ", " : "") + Found(state, i);
    for (const FoundMember& found : methods.list)
        known += (known.empty() ? "" : " or ") + SignatureText(found.member->call);
    throw BadValue(fmt::format("{} is expected, not ({})", known, arguments));
}

namespace {

// Returns the Levenshtein distance of two names, ignoring case.
size_t Distance(std::string_view a, std::string_view b) {
    // One row of the usual table is enough: row[j] is the distance between the part of `a` read so
    // far and the first j characters of `b`. At the start that part is empty, so the row is 0, 1,
    // 2 and so on.
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), size_t{0});
    for (size_t i = 0; i < a.size(); ++i) {
        // `diagonal` keeps the value of the previous row, one column to the left, which the new
        // row overwrites.
        size_t diagonal = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t changed = diagonal + (std::tolower(a[i]) != std::tolower(b[j]));
            // Takes the cheapest of leaving out a character, adding one, or changing one, where a
            // change costs nothing if both are the same.
            diagonal = std::exchange(row[j + 1], std::min({row[j + 1] + 1, row[j] + 1, changed}));
        }
    }
    return row.back();
}

}  // namespace

// Returns the error instead of throwing it. If a known name is near, it is suggested.
BadValue UnknownName(std::string_view type, std::string_view name, const std::vector<std::string_view>& names) {
    std::string_view nearest;
    // A suggestion needs a distance of 2 or less. "widht" is 2 changes away from "width" and gets
    // it. Among equally near names the first is taken.
    size_t minDistance = 3;
    for (std::string_view candidate : names) {
        // Constructors have no name, and operators aren't called by theirs.
        if (candidate.empty() || !(std::isalpha(candidate[0]) || candidate[0] == '_')) continue;
        const size_t distance = Distance(name, candidate);
        if (distance < minDistance) {
            nearest = candidate;
            minDistance = distance;
        }
    }
    return BadValue(fmt::format("{} has no '{}'{}", type, name,
                                nearest.empty() ? "" : fmt::format(", did you mean '{}'?", nearest)));
}

// Calls the method or the best of its overloads, and puts the method's name before any error, as
// in "A.b: argument 2: ...". A null `object` is passed on as null.
int CallBest(lua_State* state, const Methods& methods, void* object, int first, const ObjectBox* parent) {
    try {
        // A single method is called without a look at the fit, so that Invoke can tell which
        // argument is wrong instead of just listing the signature.
        const FoundMember& found = methods.list.size() == 1 ? methods.list[0] : BestOf(state, methods, first);
        // The offset belongs to the chosen member, so it can't be added before the choice is made.
        if (object) object = static_cast<std::byte*>(object) + found.base;
        return Invoke(state, found.member->call, object, first, parent);
    } catch (const BadValue& error) {
        throw BadValue(fmt::format("{}: {}", methods.name, error.what()));
    }
}

namespace {

// Runs when a script calls a cached method. Its upvalue is the Methods entry made by FindMember,
// for the type on which the name was looked up.
int CallMethod(lua_State* state) {
    return Guarded(state, [=] {
        const auto& methods = *static_cast<const Methods*>(lua_touserdata(state, lua_upvalueindex(1)));
        Box* box = BoxAt(state, 1);
        // Null if the first argument is no object or of an unrelated type, as when a script writes
        // '.' instead of ':'.
        void* object = box ? CastToBase(*box->type, box->address, *methods.type) : nullptr;
        if (!object)
            throw BadValue(fmt::format("{} must be called with ':' on a {}", methods.name, TypeName(*methods.type)));
        // The script's arguments start at 2, behind the object. A copy gives no parent, because
        // only the other boxes may be cast to ObjectBox.
        return CallBest(state, methods, object, 2, box->isCopy ? nullptr : static_cast<ObjectBox*>(box));
    });
}

// Relies on the order of Member::Is: the kinds up to Method are those reached through an object.
bool IsFor(const Member& member, Look look) {
    const bool isOfObject = member.is <= Member::Is::Method;
    return isOfObject && !member.isHidden && (!member.isOnlyThis || look == Look::This);
}

// Uses the same filter as FindMember, so that an error suggests no name that the lookup would
// refuse.
std::vector<std::string_view> NamesFor(const Description& description, Look look) {
    std::vector<std::string_view> names;
    for (const FoundMember& found : description.byName) {
        if (IsFor(*found.member, look)) names.push_back(found.member->name);
    }
    return names;
}

const Members& MembersOf(lua_State* state) {
    return *static_cast<Members*>(lua_touserdata(state, lua_upvalueindex(2)));
}

// Finds the member with the name at index 2 and caches it. Replaces the nil at the top of the stack by the cached
// value: a function for methods, otherwise the address of a FoundMember.
void FindMember(lua_State* state) {
    lua_pop(state, 1);
    const auto& [type, look] = MembersOf(state);
    // Tests the exact type, since lua_isstring would accept numbers too, and lua_tostring would
    // change such a key on the stack into a string.
    if (lua_type(state, 2) != LUA_TSTRING)
        throw BadValue(fmt::format("{} has no [{}]", TypeName(*type), Found(state, 2)));
    const std::string_view name = lua_tostring(state, 2);
    Methods methods{type, fmt::format("{}.{}", type->description->name, name), {}};
    const FoundMember* value = nullptr;
    // Collects the overloads of a method. A field or property counts if it comes before the
    // methods of that name, and then it wins over them; of several, the first is taken.
    for (const FoundMember& found : type->description->Find(name)) {
        if (!IsFor(*found.member, look)) continue;
        if (found.member->is == Member::Is::Method)
            methods.list.push_back(found);
        else if (methods.list.empty() && !value)
            value = &found;
    }
    // The key has to lie below the value for lua_rawset further down.
    lua_pushvalue(state, 2);
    if (value) {
        lua_pushlightuserdata(state, const_cast<FoundMember*>(value));
    } else if (!methods.list.empty()) {
        // Stored in the bridge, because the closure holds just the address and neither copies nor
        // frees the Methods.
        lua_pushlightuserdata(state, &Bridge::Of(state).methods.emplace_back(std::move(methods)));
        lua_pushcclosure(state, CallMethod, 1);
    } else {
        // Leaves before anything is cached, so an unknown name is looked up again at the next
        // access.
        throw UnknownName(type->description->name, name, NamesFor(*type->description, look));
    }
    // Takes both key and value off the stack, so the value is read back for the caller.
    lua_rawset(state, lua_upvalueindex(1));
    lua_pushvalue(state, 2);
    lua_rawget(state, lua_upvalueindex(1));
}

// Returns the method for object[key] or its assignment, if the type has one that takes the key at index 2, and no member
// of that name.
const FoundMember* FindIndex(lua_State* state, std::string_view method) {
    const Description& description = *MembersOf(state).type->description;
    const auto found = description.Find(method);
    // The first member of that name decides: its first parameter has to suit the key.
    if (found.empty() || !Fits(state, 2, *found[0].member->call.signature.parameters[0].type)) return nullptr;
    // A member goes before an index, even one that IsFor leaves out: if a type has a member
    // `size`, object["size"] doesn't reach the index method.
    const bool isName = lua_type(state, 2) == LUA_TSTRING && !description.Find(lua_tostring(state, 2)).empty();
    return isName ? nullptr : &found[0];
}

int CallIndex(lua_State* state, const FoundMember& index, int arguments) {
    Box* box = BoxAt(state, 1);
    void* object = static_cast<std::byte*>(box->address) + index.base;
    // Drops the nil left by the search in the cache. Otherwise Invoke would count it as an
    // argument too many.
    lua_settop(state, 1 + arguments);
    return Invoke(state, index.member->call, object, 2, box->isCopy ? nullptr : static_cast<ObjectBox*>(box));
}

// __index and __newindex of objects. The upvalues are the cached members by name, and a Members.
int ReadMember(lua_State* state) {
    lua_pushvalue(state, 2);
    int kind = lua_rawget(state, lua_upvalueindex(1));
    // A cached method doesn't depend on the object, so it is returned without a look at the box.
    // CallMethod checks the object later.
    if (kind == LUA_TFUNCTION) return 1;
    return Guarded(state, [=, &kind] {
        if (kind == LUA_TNIL) {
            if (const FoundMember* index = FindIndex(state, "[]")) return CallIndex(state, *index, 1);
            FindMember(state);
        }
        // FindMember may just have found a method.
        if (lua_type(state, -1) == LUA_TFUNCTION) return 1;
        const auto& found = *static_cast<const FoundMember*>(lua_touserdata(state, -1));
        const Member& member = *found.member;
        Box& box = *BoxAt(state, 1);
        void* object = static_cast<std::byte*>(box.address) + found.base;
        const ObjectBox* parent = box.isCopy ? nullptr : static_cast<ObjectBox*>(&box);
        if (member.is == Member::Is::Field) {
            // The pushed value can refer to the field inside the object, so it gets the parent,
            // and it is read-only if the object is.
            Push(state, *member.type, static_cast<std::byte*>(object) + member.offset, {true, box.isConstant, parent});
            return 1;
        }
        PushedResults results(state, parent);
        // A getter takes the object and nothing else, so the address of this one pointer serves as
        // its list of addresses.
        member.call.call(member.call, &object, results);
        return results.count;
    });
}

void WriteField(lua_State* state, const Member& member, void* field) {
    const Type& type = *member.type;
    if (lua_isnil(state, 3) && !AcceptsNil(member.set, type)) Refuse(state, 3, type);
    // These kinds are read straight into the field. The others take the way through a temporary
    // value.
    if (type.kind < Kind::Optional || type.kind == Kind::Value) return Read(state, 3, type, field);
    Value value = Value::DefaultOf(type);  // so that an error leaves the field unchanged
    Read(state, 3, type, value.Address());
    Convert(type, value.Address(), type, field);
}

// The stack holds the object, the key and the new value at 1 to 3. Fields are written in place,
// and properties go through their setter.
int WriteMember(lua_State* state) {
    return Guarded(state, [=] {
        lua_pushvalue(state, 2);
        if (lua_rawget(state, lua_upvalueindex(1)) == LUA_TNIL) {
            if (const FoundMember* index = FindIndex(state, "[]=")) return CallIndex(state, *index, 2);
            FindMember(state);
        }
        const Type& type = *MembersOf(state).type;
        // Still valid after the lua_pop below, since the string itself stays at index 2. The key
        // is a string here, as FindMember caches no other.
        const std::string_view name = lua_tostring(state, 2);
        // Null if the cached value is a function, so assigning to a method ends in the read-only
        // error.
        const auto* found = static_cast<const FoundMember*>(lua_touserdata(state, -1));
        lua_pop(state, 1);
        Box& box = *BoxAt(state, 1);
        // Has to come before the setter's call, where the box is cast to ObjectBox.
        if (box.isCopy)
            throw BadValue(fmt::format("this {} is a copy and can't be changed: create a new one", TypeName(type)));
        if (!found || found->member->isReadOnly || box.isConstant) {
            throw BadValue(fmt::format("{}.{} is read-only", TypeName(type), name));
        }
        const Member& member = *found->member;
        void* object = static_cast<std::byte*>(box.address) + found->base;
        try {
            if (member.is == Member::Is::Field)
                WriteField(state, member, static_cast<std::byte*>(object) + member.offset);
            else
                Invoke(state, member.set, object, 3, static_cast<ObjectBox*>(&box));
        } catch (const BadValue& error) {
            throw BadValue(fmt::format("{}.{}: {}", TypeName(type), name, error.what()));
        }
        return 0;
    });
}

// Only runs the destructor, because the memory belongs to Lua, which frees it afterwards.
int Collect(lua_State* state) {
    static_cast<ObjectBox*>(lua_touserdata(state, 1))->~ObjectBox();
    return 0;
}

// Copies are equal if their contents are, other objects if both boxes refer to the same address.
// Values of different types are never equal.
int Compare(lua_State* state) {
    const auto* a = static_cast<Box*>(lua_touserdata(state, 1));
    const auto* b = static_cast<Box*>(lua_touserdata(state, 2));
    const bool areBoth =
        lua_type(state, 1) == LUA_TUSERDATA && lua_type(state, 2) == LUA_TUSERDATA && a->type == b->type;
    lua_pushboolean(state,
                    areBoth && (a->isCopy ? AreEqual(*a->type, a->address, b->address) : a->address == b->address));
    return 1;
}

int ToText(lua_State* state) {
    return Guarded(state, [=] {
        const Box& box = *static_cast<Box*>(lua_touserdata(state, 1));
        const std::string name = TypeName(*box.type);
        const std::string text =
            box.isCopy ? name + ToJson(*box.type, box.address) : fmt::format("{}: {}", name, box.address);
        lua_pushlstring(state, text.data(), text.size());
        return 1;
    });
}

void SetFunction(lua_State* state, const char* name, lua_CFunction function) {
    lua_pushcfunction(state, function);
    lua_setfield(state, -2, name);
}

// Adds a closure to the metatable at the top of the stack. Each call makes a new table as its
// cache, so reading and writing don't share one. The order of the pushes makes the cache upvalue 1
// and `members` upvalue 2.
void SetMemberFunction(lua_State* state, const char* name, lua_CFunction function, Members* members) {
    lua_newtable(state);
    lua_pushlightuserdata(state, members);
    lua_pushcclosure(state, function, 2);
    lua_setfield(state, -2, name);
}

}  // namespace

// Leaves the metatable for this type and look on the stack. It is built on first use and then
// taken from the registry.
void PushMetatable(lua_State* state, const Type& type, Look look) {
    // Each look uses another byte of the Type as its key. A look numbered 2 gets the address plus
    // 2, so the looks of one type don't share a metatable.
    const void* key = reinterpret_cast<const std::byte*>(&type) + static_cast<int>(look);
    if (lua_rawgetp(state, LUA_REGISTRYINDEX, key) == LUA_TTABLE) return;
    lua_pop(state, 1);
    lua_newtable(state);
    if (type.kind == Kind::Class) {
        // Stored in the bridge, since the closures keep only its address.
        Members* members = &Bridge::Of(state).members.emplace_back(&type, look);
        SetMemberFunction(state, "__index", ReadMember, members);
        SetMemberFunction(state, "__newindex", WriteMember, members);
        SetFunction(state, "__eq", Compare);
        SetFunction(state, "__tostring", ToText);
        if (type.description->isCopied) AddOperators(state, type);
    } else {
        FillCollectionMetatable(state, type);
    }
    if (look != Look::Object) SetFunction(state, "__gc", Collect);
    lua_pushboolean(state, false);  // hides it from scripts
    lua_setfield(state, -2, "__metatable");
    // lua_rawsetp takes one reference off the stack, and the other remains for the caller.
    lua_pushvalue(state, -1);
    lua_rawsetp(state, LUA_REGISTRYINDEX, key);
}

}  // namespace pond::lua
