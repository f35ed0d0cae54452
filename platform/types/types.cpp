/*
 * Holds the run-time descriptions of types and uses them to create, copy, compare, convert and
 * name values, and to reach members by name. Describing code fills one process-wide registry
 * through ClassBase, and DescribeTypes then completes each description by merging in what its
 * bases offer. Everything that searches members or ancestors reads these merged lists, so
 * DescribeTypes has to run first. Objects travel as an ObjectRef, which carries a type and an
 * address plus, where known, an owner or a keeper. Member access and calls go through Convert,
 * which turns a Value into the type that a field or parameter wants.
 */
#include "platform/types/types.h"

#include <fmt/format.h>

#include <cmath>
#include <limits>
#include <unordered_map>

#include "platform/types/describe.h"
#include "platform/types/description.h"

namespace pond {

// An explicit instantiation emits the members of these templates in this translation unit.
template struct HandlingOf<std::string>;
template struct HandlingOf<SharedObject>;
template struct HandlingOf<Value>;
template struct HandlingOf<std::vector<int>>;
template struct HandlingOf<std::vector<std::string>>;
template struct HandlingOf<std::map<std::string, std::string>>;
template struct ListOf<int>;
template struct ListOf<std::string>;
template struct HandlingOf<std::map<int, std::string>>;
template struct MapOf<std::string, std::string>;
template struct MapOf<int, std::string>;

// --- The registry

namespace {

struct Registry {
    std::vector<void (*)()> folders;  // that have run
    // A deque, because adding at its end leaves the elements where they are: Type::description,
    // the ClassBase references and the name keys below all point into them.
    std::deque<Description> descriptions;
    // Also the index at which the next DescribeTypes goes on.
    size_t completed = 0;  // number of complete ones
    // Has to be ordered, since IsNamespace looks for the first name with a prefix.
    std::map<std::string_view, const Type*> byName;
    std::unordered_map<std::string_view, const Type*> byShortName;  // null if several types share it
    // Keyed by the address of the type_info; WholeObject uses it to get from a run-time class to
    // its description.
    std::unordered_map<const std::type_info*, const Type*> byInfo;
    std::vector<const Type*> enumerations;  // the first has number 1
};

Registry& TheRegistry() {
    static Registry& registry = *new Registry;  // never destroyed, since types are needed until the process ends
    return registry;
}

// Extracts the class from the compiler's "... [T = Some::Class]". Used for classes that were never described.
std::string SpellingOf(const Type& type) {
    // For "F() [T = A::B]" the last " = " is at 6 and the length is 14, so 4 characters are taken
    // from 9 on: "A::B". The 4 subtracted are the three of " = " and the closing bracket. Without
    // " = " the whole text is used.
    std::string_view text = type.spelling;
    size_t begin = text.rfind(" = ");
    return WithoutPond(begin == text.npos ? text : text.substr(begin + 3, text.size() - begin - 4));
}

// Joins the parameter types and then the result, which is left out when it is nothing: an int32_t
// parameter with a bool result gives "<System.Int32, System.Boolean>". With neither parameters nor
// a result the text is empty, without brackets.
std::string SignatureName(const Signature& signature) {
    std::string name;
    for (size_t i = 0; i < signature.count; ++i) name += (i ? ", " : "") + TypeName(*signature.parameters[i].type);
    if (signature.result->kind != Kind::Nothing) name += (signature.count ? ", " : "") + TypeName(*signature.result);
    return name.empty() ? name : "<" + name + ">";
}

// The offset counts too: the same member at another offset belongs to a second copy of the base
// class and is kept as a member of its own.
bool Contains(const std::vector<FoundMember>& members, const FoundMember& wanted) {
    return std::ranges::any_of(
        members, [&](const FoundMember& m) { return m.member == wanted.member && m.base == wanted.base; });
}

// Inserts a member after those of the same name, so that those of the most derived class come first.
void AddByName(std::vector<FoundMember>& members, const FoundMember& found) {
    auto name = [](const FoundMember& f) { return std::string_view(f.member->name); };
    // Keeps the list sorted by name, which the binary search in Description::Find depends on.
    members.insert(std::ranges::upper_bound(members, name(found), {}, name), found);
}

// A new object is only needed to see whether JSON can leave out a zero.
bool NeedsDefaultObject(const Description& description) {
    auto canBeLeftOut = [&](const FoundMember& found) {
        const Member& member = *found.member;
        // A member without a setting of its own follows the class: its zero can be left out unless
        // the class is marked isJsonAll.
        if (member.zeros == Member::Zeros::AsClassSays) return member.json && !description.isJsonAll;
        return member.json && member.zeros == Member::Zeros::LeftOut;
    };
    return description.make && std::ranges::any_of(description.all, canBeLeftOut);
}

// Takes the inherited hooks by value, because their offsets are changed here while the base class
// keeps its own. They go in front, so a class's own hooks come after those of its bases. With
// bases A and B the order becomes B, A, own.
void InheritHooks(std::vector<Description::JsonHook>& hooks, std::vector<Description::JsonHook> inherited,
                  ptrdiff_t base) {
    for (Description::JsonHook& hook : inherited) hook.base += base;
    hooks.insert(hooks.begin(), inherited.begin(), inherited.end());
}

// Merges the bases into a description, completing each base first, so that the order in which
// classes were described doesn't matter. The lists made here hold pointers to the elements of
// description.members, which therefore mustn't move afterwards.
void Complete(Description& description) {
    if (description.isComplete) return;
    // Set before the work starts, so that a class reached again through another derived class is
    // merged just once.
    description.isComplete = true;
    for (Member& member : description.members) {
        member.of = description.type;
        AddByName(description.byName, {&member, 0});
    }
    // The loop appends indirect bases to the same vector, so the number of direct ones is taken
    // beforehand. Without it, the appended ones would be merged a second time.
    const size_t direct = description.bases.size();
    for (size_t i = 0; i < direct; ++i) {
        // A copy, since the push_back below can reallocate the vector and leave a reference
        // dangling.
        const Description::Base base = description.bases[i];
        Description* from = base.type->description;
        if (!from)
            throw std::logic_error(
                fmt::format("{}: its base class {} isn't described", description.name, TypeName(*base.type)));
        Complete(*from);
        // The base is complete, so its list already has all its ancestors. Offsets add up: a base
        // at 16 whose own base is at 8 puts that one at 24.
        for (const Description::Base& next : from->bases) {
            description.bases.push_back({next.type, base.offset + next.offset});
        }
        // A class is marked as soon as one of its bases is. NeedsDefaultObject reads this flag, so
        // it has to be merged before that call.
        description.isJsonAll |= from->isJsonAll;
        InheritHooks(description.beforeJson, from->beforeJson, base.offset);
        InheritHooks(description.afterJson, from->afterJson, base.offset);
        // An interface can be inherited on several ways.
        for (const FoundMember& found : from->all) {
            const FoundMember here{found.member, base.offset + found.base};
            if (!Contains(description.all, here)) description.all.push_back(here);
        }
        // The class's own members were added first and AddByName inserts after equal names, so a
        // member of the class precedes an inherited one of the same name.
        for (const FoundMember& found : from->byName) {
            const FoundMember here{found.member, base.offset + found.base};
            if (!Contains(description.byName, here)) AddByName(description.byName, here);
        }
    }
    // Here the own members come last, unlike in byName: this list runs from the bases to the class
    // itself.
    for (const Member& member : description.members) description.all.push_back({&member, 0});
    // Has to follow the merging, as an inherited member can be the one that needs the default
    // object.
    if (NeedsDefaultObject(description)) description.defaultObject = description.make();
    if (description.jsonKindName) {
        description.jsonKinds.emplace(description.jsonKind, description.type);
        // Each ancestor, direct or not, learns of this kind, so that the class can be found by it
        // from any of them.
        for (const Description::Base& base : description.bases) {
            base.type->description->jsonKinds.emplace(description.jsonKind, description.type);
        }
    }
    // If two types share a type_info, the one completed first stays registered.
    if (description.info) TheRegistry().byInfo.emplace(description.info, description.type);
}

}  // namespace

// Runs each folder once and then completes what was added. Completion waits until all the given
// folders have run, so a class may be described before its base, even in an earlier folder.
void DescribeTypes(std::initializer_list<void (*)()> folders) {
    Registry& registry = TheRegistry();
    for (auto folder : folders) {
        if (std::ranges::find(registry.folders, folder) != registry.folders.end()) continue;
        // Noted before the call, so that a folder that leads back here isn't run again.
        registry.folders.push_back(folder);
        folder();
    }
    for (; registry.completed < registry.descriptions.size(); ++registry.completed) {
        Complete(registry.descriptions[registry.completed]);
    }
}

// The full name takes precedence. A short name shared by several types gives null, just as an
// unknown name does.
const Type* FindType(std::string_view name) {
    const Registry& registry = TheRegistry();
    if (auto found = registry.byName.find(name); found != registry.byName.end()) return found->second;
    auto found = registry.byShortName.find(name);
    return found == registry.byShortName.end() ? nullptr : found->second;
}

// Numbers start at 1, so number 1 is element 0; 0 and numbers past the end give null.
const Type* EnumerationByNumber(uint16_t number) {
    const std::vector<const Type*>& enumerations = TheRegistry().enumerations;
    return number > 0 && number <= enumerations.size() ? enumerations[number - 1] : nullptr;
}

// The types come sorted by full name, because the map is walked in order.
std::vector<const Type*> DescribedTypes() {
    std::vector<const Type*> types;
    for (const auto& [name, type] : TheRegistry().byName) types.push_back(type);
    return types;
}

// In sorted order, names that begin with the prefix directly follow its lower bound, so looking at
// one entry is enough. The added dot keeps "A.Math" from matching a type "A.Mathematics".
bool IsNamespace(std::string_view name) {
    const auto& types = TheRegistry().byName;
    const std::string prefix = fmt::format("{}.", name);
    const auto first = types.lower_bound(prefix);
    return first != types.end() && first->first.starts_with(prefix);
}

// The colon is for undescribed classes, whose names come from their C++ spelling. If neither
// character occurs, npos + 1 wraps to 0 and the whole name is returned.
std::string ShortName(const Type& type) {
    const std::string name = TypeName(type);
    return name.substr(name.find_last_of(".:") + 1);
}

// Pointers and optionals are named after their element, so a pointer to a class reads like the
// class itself. Containers and callbacks are put together recursively.
std::string TypeName(const Type& type) {
    // Indexed by the value of Kind in the default case below, so the order has to match the
    // enumerators of Kind.
    static constexpr const char* plain[] = {"nothing",       "System.Boolean", "System.SByte",  "System.Byte",
                                            "System.Int16",  "System.UInt16",  "System.Int32",  "System.UInt32",
                                            "System.Int64",  "System.UInt64",  "System.Single", "System.Double",
                                            "System.String", "System.String"};
    switch (type.kind) {
        case Kind::Enumeration:
        case Kind::Class: return type.description ? type.description->name : SpellingOf(type);
        case Kind::Pointer:
        case Kind::Optional: return TypeName(*type.element);
        case Kind::List: return fmt::format("List<{}>", TypeName(*type.element));
        case Kind::Set: return fmt::format("Set<{}>", TypeName(*type.element));
        case Kind::Map: return fmt::format("Map<{}, {}>", TypeName(*type.key), TypeName(*type.element));
        case Kind::Callback: {
            const Signature& signature = type.callback->signature;
            // A callback from int32_t to bool becomes "Func<System.Int32, System.Boolean>"; one
            // with neither parameters nor a result is just "Action".
            return (signature.result->kind == Kind::Nothing ? "Action" : "Func") + SignatureName(signature);
        }
        case Kind::Event: return "Event" + SignatureName(type.event->callback->callback->signature);
        case Kind::Value: return "System.Object";
        default: return plain[static_cast<size_t>(type.kind)];
    }
}

// Types are compared by address, as each is represented by one Type object. No recursion is
// needed, because a completed description also lists its indirect bases.
bool IsA(const Type& type, const Type& base) {
    if (&type == &base) return true;
    if (type.kind != Kind::Class || !type.description) return false;
    if (&base == &typeOf<Owner>) return type.description->isOwner;  // even if it isn't described as a base
    return std::ranges::any_of(type.description->bases, [&](const Description::Base& b) { return b.type == &base; });
}

// --- Objects

ObjectRef SharedObjectPointer::Get(const void* pointer) {
    auto& shared = *static_cast<const SharedObject*>(pointer);
    // Passes the shared pointer on as the keeper, so the ObjectRef keeps the object alive and
    // another shared pointer can be made from it.
    return {shared.type, shared.object.get(), {}, shared.object};
}

bool SharedObjectPointer::Set(void* pointer, void*, const ObjectRef& object) {
    // Without a keeper there is no ownership to share, so a set object is refused. An empty one
    // passes and clears the pointer.
    if (object && !object.keeper) return false;
    *static_cast<SharedObject*>(pointer) = {std::shared_ptr<void>(object.keeper, object.address), object.type};
    return true;
}

// Moves an address from an object to one of its base parts by adding the recorded offset. Gives
// null if the base isn't an ancestor. The type has to be the one that the address really belongs
// to, since offsets count from its start.
void* CastToBase(const Type& type, void* address, const Type& base) {
    if (&type == &base) return address;
    if (!type.description) return nullptr;
    if (&base == &typeOf<Owner>) return type.description->isOwner ? type.description->owner(address) : nullptr;
    for (const Description::Base& ancestor : type.description->bases) {
        if (ancestor.type == &base) return static_cast<std::byte*>(address) + ancestor.offset;
    }
    return nullptr;
}

// Goes from a base part to the object it belongs to, using run-time type information where the
// class provides it. Empty references and undescribed types come back unchanged.
ObjectRef WholeObject(ObjectRef object) {
    if (!object.address || !object.type->description) return object;
    const Description* description = object.type->description;
    if (description->whole) {
        void* whole = object.address;
        const Registry& registry = TheRegistry();
        auto found = registry.byInfo.find(&description->whole(whole));
        // Type and address are replaced together or not at all. If the run-time class isn't
        // described, the reference keeps the type it came with, whose offsets still fit its
        // address.
        if (found != registry.byInfo.end()) {
            object.type = found->second;
            object.address = whole;
            description = object.type->description;
        }
    }
    // Uses the description found above, so the owner is derived from the matching address.
    if (description->owner) object.owner = Ref<Owner>(description->owner(object.address));
    return object;
}

ObjectRef ObjectBehind(const Type& pointerType, const void* pointer) {
    return WholeObject(pointerType.pointer->get(pointer));
}

// Makes a pointer refer to an object, after converting the address to the class it points to.
// Returns false if the classes don't fit or the pointer can't get the ownership it needs.
bool PointAt(const Type& pointerType, void* pointer, const ObjectRef& object) {
    // A bare address can't be held on to, so the owner of the whole object is looked up. The call
    // repeats at most once, since the new reference has an owner.
    if (object && !object.owner && !object.keeper) {
        const ObjectRef whole = WholeObject(object);
        if (whole.owner) return PointAt(pointerType, pointer, whole);
    }
    const bool takesAll = pointerType.element->kind == Kind::Nothing;
    // An empty object clears the pointer, and a pointer to nothing in particular takes any object;
    // neither needs a cast.
    if (!object || takesAll) return pointerType.pointer->set(pointer, object.address, object);
    void* address = CastToBase(*object.type, object.address, *pointerType.element);
    if (!address) return false;
    if (pointerType.pointer->set(pointer, address, object)) return true;
    // The object is only known by a Ref here, but shared elsewhere, as services are.
    if (object.keeper || !object.owner) return false;
    ObjectRef shared = object;
    // lock() gives null if no shared pointer manages the owner, and then the assignment fails.
    shared.keeper = object.owner->weak_from_this().lock();
    return shared.keeper && pointerType.pointer->set(pointer, address, shared);
}

// A keeper takes precedence and gives a shared reference; otherwise the owner is referenced. With
// neither, a stored reference couldn't keep the object alive, so this throws.
Value ObjectValue(const ObjectRef& object) {
    if (object.keeper) return SharedObject{std::shared_ptr<void>(object.keeper, object.address), object.type};
    if (object.owner) return object.owner;
    throw BadValue(fmt::format("this {} is part of another object and can't be referenced", TypeName(*object.type)));
}

ObjectRef MakeShared(const Type& type) {
    if (!type.description || !type.description->make)
        throw BadValue(TypeName(type) + " can't be created without arguments");
    return Share(type, type.description->make());
}

// Takes over a new object; the type has to be described. Ordinary objects are freed with the
// description's drop function. For an Owner, WrapOwner manages the Owner part, while the resulting
// pointer shares that ownership but points at the object itself.
ObjectRef Share(const Type& type, void* object) {
    if (!type.description->isOwner) return {&type, object, {}, std::shared_ptr<void>(object, type.description->drop)};
    Owner* owner = type.description->owner(object);
    return {&type, object, owner, std::shared_ptr<void>(WrapOwner(owner), object)};
}

// A view into name, which the registry also uses as a key. Without a dot, npos + 1 wraps to 0 and
// gives the whole name.
std::string_view Description::ShortName() const { return std::string_view(name).substr(name.rfind('.') + 1); }

// Gives the members of that name, those of the most derived class first, or an empty span. Before
// completion byName is empty and nothing is found.
std::span<const FoundMember> Description::Find(std::string_view wanted) const {
    auto name = [](const FoundMember& f) { return std::string_view(f.member->name); };
    return std::ranges::equal_range(byName, wanted, {}, name);
}

// --- Handling values by their type

void ConstructValue(const Type& type, void* memory) {
    if (type.handling)
        type.handling->construct(memory);
    else
        std::memset(memory, 0, type.size);
}

// Like ConstructValue it writes to raw memory, so an existing value has to be destroyed first, as
// Convert does.
void CopyValue(const Type& type, void* memory, const void* from) {
    if (type.handling)
        type.handling->copy(memory, from);
    else
        std::memcpy(memory, from, type.size);
}

void DestroyValue(const Type& type, void* value) {
    if (type.handling) type.handling->destroy(value);
}

bool AreEqual(const Type& type, const void* a, const void* b) {
    switch (type.kind) {
        case Kind::Callback: return *static_cast<const AnyAction*>(a) == *static_cast<const AnyAction*>(b);
        case Kind::Text: return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
        // Compared as numbers, not bytes: 0.0 equals -0.0, and NaN equals nothing, not even
        // itself.
        case Kind::Float: return *static_cast<const float*>(a) == *static_cast<const float*>(b);
        case Kind::Double: return *static_cast<const double*>(a) == *static_cast<const double*>(b);
        // Compares the whole objects, since pointers to two different bases of one object hold
        // different addresses.
        case Kind::Pointer: return ObjectBehind(type, a).address == ObjectBehind(type, b).address;
        case Kind::Optional: {
            const void* contentA = type.optional->get(const_cast<void*>(a));
            const void* contentB = type.optional->get(const_cast<void*>(b));
            // If either is empty, at least one address is null, so they are equal just when both
            // are.
            return contentA && contentB ? AreEqual(*type.element, contentA, contentB) : contentA == contentB;
        }
        case Kind::Value: {
            const Value& valueA = *static_cast<const Value*>(a);
            const Value& valueB = *static_cast<const Value*>(b);
            // The types have to match exactly: an int32_t 1 and an int64_t 1 are different values.
            return &valueA.GetType() == &valueB.GetType() &&
                   AreEqual(valueA.GetType(), valueA.Address(), valueB.Address());
        }
        default: return std::memcmp(a, b, type.size) == 0;
    }
}

namespace {

// Any 64-bit integer, signed or unsigned.
using Integer = __int128;

// Kinds not listed are read as eight unsigned bytes, so callers have to check for an integer kind
// first.
Integer ReadInteger(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Int8: return *static_cast<const int8_t*>(value);
        case Kind::UInt8: return *static_cast<const uint8_t*>(value);
        case Kind::Int16: return *static_cast<const int16_t*>(value);
        case Kind::UInt16: return *static_cast<const uint16_t*>(value);
        case Kind::Int32: return *static_cast<const int32_t*>(value);
        case Kind::UInt32: return *static_cast<const uint32_t*>(value);
        case Kind::Int64: return *static_cast<const int64_t*>(value);
        default: return *static_cast<const uint64_t*>(value);
    }
}

template <class T>
bool WriteAs(Integer number, void* target) {
    // Both comparisons happen in 128 bits, so signs can't get mixed up: -1 is refused for uint64_t
    // and 300 for uint8_t. The target stays untouched then.
    if (number < std::numeric_limits<T>::min() || number > std::numeric_limits<T>::max()) return false;
    *static_cast<T*>(target) = static_cast<T>(number);
    return true;
}

bool WriteInteger(const Type& type, Integer number, void* target) {
    switch (type.kind) {
        case Kind::Int8: return WriteAs<int8_t>(number, target);
        case Kind::UInt8: return WriteAs<uint8_t>(number, target);
        case Kind::Int16: return WriteAs<int16_t>(number, target);
        case Kind::UInt16: return WriteAs<uint16_t>(number, target);
        case Kind::Int32: return WriteAs<int32_t>(number, target);
        case Kind::UInt32: return WriteAs<uint32_t>(number, target);
        case Kind::Int64: return WriteAs<int64_t>(number, target);
        default: return WriteAs<uint64_t>(number, target);
    }
}

// Integers beyond 2^53 may be rounded, as a double can't hold them all.
double ReadReal(const Type& type, const void* value) {
    if (type.kind == Kind::Float) return *static_cast<const float*>(value);
    if (type.kind == Kind::Double) return *static_cast<const double*>(value);
    return static_cast<double>(ReadInteger(type, value));
}

bool ConvertNumber(const Type& from, const void* source, const Type& to, void* target) {
    if (from.kind == Kind::Int64 && to.kind == Kind::Int32) {  // most frequent in scripts, rows and JSON
        const int64_t number = *static_cast<const int64_t*>(source);
        // The cast wraps, so a number out of range comes back different: 4294967301 becomes 5 and
        // is refused.
        if (number != static_cast<int32_t>(number)) return false;
        *static_cast<int32_t*>(target) = static_cast<int32_t>(number);
        return true;
    }
    if (to.kind == Kind::Float) {
        *static_cast<float*>(target) = static_cast<float>(ReadReal(from, source));
        return true;
    }
    if (to.kind == Kind::Double) {
        *static_cast<double*>(target) = ReadReal(from, source);
        return true;
    }
    if (IsInteger(from.kind)) return WriteInteger(to, ReadInteger(from, source), target);
    // With the default rounding mode, 2.5 gives 2 and 3.5 gives 4.
    double rounded = std::nearbyint(ReadReal(from, source));  // halves to even
    // The limit keeps the cast within the 128-bit range, which ends near 1.7e38. NaN fails the
    // comparison and infinity exceeds it, so both are refused.
    return std::abs(rounded) < 1e30 && WriteInteger(to, static_cast<Integer>(rounded), target);
}

// A number has to fit the underlying integer but needn't be one of the described values. Text has
// to match a name exactly, including case.
bool ConvertToEnumeration(const Type& from, const void* source, const Type& to, void* target) {
    if (IsInteger(from.kind)) return ConvertNumber(from, source, *to.element, target);
    if (from.kind != Kind::Text || !to.description) return false;
    for (const EnumerationValue& value : to.description->values) {
        if (value.name != *static_cast<const std::string*>(source)) continue;
        SetEnumeration(to, target, value.value);
        return true;
    }
    return false;
}

bool ConvertToList(const Type& from, const void* source, const Type& to, void* target) {
    if (from.kind != Kind::List) return false;
    // The old content goes first, and elements are converted right into their new slots. If one
    // fails, the target is left with those added so far.
    to.list->clear(target);
    for (size_t i = 0, count = from.list->count(source); i < count; ++i) {
        const void* element = from.list->at(const_cast<void*>(source), i);
        if (!Convert(*from.element, element, *to.element, to.list->add(target))) return false;
    }
    return true;
}

// Serves sets and maps alike, but doesn't turn one into the other.
bool ConvertToMap(const Type& from, const void* source, const Type& to, void* target) {
    if (from.kind != to.kind) return false;
    to.map->clear(target);
    const void* key = nullptr;
    // The walk starts with a null key and ends when next returns null.
    for (void* value; (value = from.map->next(const_cast<void*>(source), key));) {
        // The converted key needs a place of its own, because add has to know it before there is
        // an entry.
        Value newKey = Value::DefaultOf(*to.key);
        if (!Convert(*from.key, key, *to.key, newKey.Address())) return false;
        void* added = to.map->add(target, newKey.Address());
        // A set is finished once the key is added; just a map has an element to convert.
        if (to.kind == Kind::Map && !Convert(*from.element, value, *to.element, added)) return false;
    }
    return true;
}

// Whether the value counts as nil. Empty text, lists and callbacks don't.
bool IsEmpty(const Type& type, const void* value) {
    if (type.kind == Kind::Pointer) return !type.pointer->get(value);
    if (type.kind == Kind::Optional) return !type.optional->get(const_cast<void*>(value));
    return type.kind == Kind::Nothing;
}

// Accepts nil, which empties the callback, or a pointer to an object whose class has a callee
// function. Other sources are refused.
bool ConvertToCallback(const Type& from, const void* source, const Type& to, void* target) {
    Callee* callee = nullptr;
    if (!IsEmpty(from, source)) {
        const ObjectRef object = from.kind == Kind::Pointer ? from.pointer->get(source) : ObjectRef();
        if (!object || !object.type->description || !object.type->description->callee) return false;
        callee = object.type->description->callee(object.address);
    }
    if (callee)
        to.callback->make(target, callee);
    else
        Reset(to, target);
    return true;
}

}  // namespace

int32_t EnumerationNumber(const Type& type, const void* value) {
    return static_cast<int32_t>(ReadInteger(*type.element, value));
}

// Leaves a fresh default in place of the old value.
void Reset(const Type& type, void* value) {
    // Such a class has no functions to destroy or construct it, so ConstructValue would write
    // zeros over a live object.
    if (type.kind == Kind::Class && !type.handling) return;
    DestroyValue(type, value);
    ConstructValue(type, value);
}

// Copies the first type.size bytes of the number, on little-endian machines the low ones, so an
// enumeration can't be larger than 4 bytes.
void SetEnumeration(const Type& type, void* target, int32_t number) { std::memcpy(target, &number, type.size); }

// A number without a name is written as digits; if several names share a number, the first
// described one wins. The type has to be described.
std::string EnumerationText(const Type& type, int32_t number) {
    for (const EnumerationValue& value : type.description->values) {
        if (value.value == number) return value.name;
    }
    return std::to_string(number);
}

// Converts into an existing value of the target type. The order of the steps matters: equal types
// are copied, a Value is unwrapped, then come the targets that can take nil, and after that nil is
// refused. On failure the target may already have changed, as with a partly filled list.
bool Convert(const Type& from, const void* source, const Type& to, void* target) {
    if (&from == &to && from.size > 0) {
        // Copying a value onto itself has to be skipped, because destroying the target would
        // destroy the source.
        if (source != target) {
            DestroyValue(to, target);
            CopyValue(to, target, source);
        }
        return true;
    }
    if (from.kind == Kind::Value) {
        const Value& value = *static_cast<const Value*>(source);
        return Convert(value.GetType(), value.Address(), to, target);
    }
    const bool isNothing = IsEmpty(from, source);
    switch (to.kind) {
        case Kind::Value: *static_cast<Value*>(target) = Value(from, source); return true;
        case Kind::Optional:
            if (isNothing) {
                to.optional->clear(target);
                return true;
            }
            // An int64_t 7 for an optional int32_t first gets a filled optional, and then the 7 is
            // converted into its content.
            return Convert(from, source, *to.element, to.optional->fill(target));
        case Kind::Pointer:
            if (isNothing) return PointAt(to, target, {});
            // ObjectBehind finds the whole object first, so a pointer to one base can be converted
            // to a pointer to another base or to the derived class.
            return from.kind == Kind::Pointer && PointAt(to, target, ObjectBehind(from, source));
        case Kind::Callback: return ConvertToCallback(from, source, to, target);
        default: break;
    }
    // From here on the source has content, so the optional below can be opened without another
    // check.
    if (isNothing) return false;
    if (from.kind == Kind::Optional)
        return Convert(*from.element, from.optional->get(const_cast<void*>(source)), to, target);
    if (IsNumber(to.kind)) {
        // An enumeration is read through its underlying integer type, with the same range checks
        // as a plain number.
        if (from.kind == Kind::Enumeration) return ConvertNumber(*from.element, source, to, target);
        return IsNumber(from.kind) && ConvertNumber(from, source, to, target);
    }
    switch (to.kind) {
        case Kind::Enumeration: return ConvertToEnumeration(from, source, to, target);
        case Kind::Text:
            // Text to text was copied at the top, so a view is the one source left.
            if (from.kind != Kind::TextView) return false;
            *static_cast<std::string*>(target) = *static_cast<const std::string_view*>(source);
            return true;
        case Kind::TextView:
            // The view points into the source string, which has to outlive it and stay unchanged.
            if (from.kind != Kind::Text) return false;
            *static_cast<std::string_view*>(target) = *static_cast<const std::string*>(source);
            return true;
        case Kind::List: return ConvertToList(from, source, to, target);
        case Kind::Set:
        case Kind::Map: return ConvertToMap(from, source, to, target);
        default: return false;
    }
}

// --- Value

void* Value::Reserve(const Type& type) {
    // Classes not marked as copied are used by reference, so they can't be stored in a Value. The
    // check comes before type_ is set, so a refusal leaves the Value as it was.
    const bool isRecord = type.kind == Kind::Class && !(type.description && type.description->isCopied);
    if (isRecord || type.kind == Kind::Event) {
        throw std::logic_error(fmt::format("{} can't be copied: pass a Ref or std::shared_ptr", pond::TypeName(type)));
    }
    type_ = &type;
    return type.size > Inside ? large_ = ::operator new(type.size) : small_;
}

Value::Value(const Type& type, const void* copied) { CopyValue(type, Reserve(type), copied); }

Value Value::DefaultOf(const Type& type) {
    Value value;
    ConstructValue(type, value.Reserve(type));
    return value;
}

// Overwrites this Value without destroying its content, so it has to hold nothing that needs
// destroying.
void Value::TakeContent(Value& other) noexcept {
    type_ = other.type_;
    if (type_->size > Inside) {
        large_ = other.large_;
        // The memory block now belongs to this Value; other becomes nothing so that it doesn't
        // free the block as well.
        other.type_ = &typeOf<void>;
    } else {
        type_->handling->move(small_, other.small_);
    }
}

void Value::Clear() noexcept {
    // The order matters: Address and the size test both depend on type_, so it is reset last, and
    // the content is destroyed before its memory is freed.
    DestroyValue(*type_, Address());
    if (type_->size > Inside) ::operator delete(large_);
    type_ = &typeOf<void>;
}

bool Value::IsNothing() const { return IsEmpty(*type_, Address()); }

// A pointer also counts if the object behind it has the wanted class or a derived one, whatever
// class the pointer is declared with. An empty pointer is just like its own type.
bool Value::IsLike(const Type& type) const {
    if (type_ == &type) return true;
    if (type.kind != Kind::Pointer || type_->kind != Kind::Pointer) return false;
    ObjectRef object = ObjectBehind(*type_, Address());
    return object && IsA(*object.type, *type.element);
}

std::string Value::TypeName() const {
    if (type_->kind != Kind::Pointer) return pond::TypeName(*type_);
    // Names the class of the actual object, which tells more in an error message than the declared
    // class. An empty pointer falls back to its own type.
    const ObjectRef object = ObjectBehind(*type_, Address());
    return pond::TypeName(object ? *object.type : *type_);
}

void Value::ThrowBadValue(const Type& wanted) const {
    throw BadValue(fmt::format("couldn't cast type '{}' to '{}'", TypeName(), pond::TypeName(wanted)));
}

// --- Members by name

namespace {

const FoundMember& FindValue(const Type& type, std::string_view name) {
    if (type.description) {
        // Methods of the same name are passed over. As Find puts the most derived class first, its
        // field or property hides an inherited one.
        for (const FoundMember& found : type.description->Find(name)) {
            if (found.member->is == Member::Is::Field || found.member->is == Member::Is::Property) return found;
        }
    }
    throw BadValue(fmt::format("{} has no '{}'", TypeName(type), name));
}

struct ValueResults : Results {
    ValueResults() : Results{Keep} {}
    static void Keep(Results& self, const Type& type, void* address, bool, bool) {
        // The cast holds because Keep is installed by the constructor of ValueResults alone. The
        // result is copied, so it outlasts the call.
        static_cast<ValueResults&>(self).value = Value(type, address);
    }
    Value value;
};

}  // namespace

// Checks the class before creating anything, so a mismatch leaves no object behind. The caller
// gets the address of the base part, which can differ from the start of the object, and has to
// take care of freeing it.
void* NewObject(const Type& type, const Type& base) {
    if (!type.description || !type.description->make || !IsA(type, base)) return nullptr;
    return CastToBase(type, type.description->make(), base);
}

void SetMember(const FoundMember& found, void* object, const Value& value) {
    const Member& member = *found.member;
    // found.base leads from the object to the part that declares the member; offsets and functions
    // of the member count from there.
    void* owner = static_cast<std::byte*>(object) + found.base;
    // The overload that takes a name puts the type and member in front of this message.
    if (member.isReadOnly) throw BadValue("is read-only");
    if (member.is == Member::Is::Field) {
        void* field = static_cast<std::byte*>(owner) + member.offset;
        if (!Convert(value.GetType(), value.Address(), *member.type, field)) value.ThrowBadValue(*member.type);
        return;
    }
    const Type& wanted = *member.set.signature.parameters[0].type;
    // The setter gets a converted temporary, so a failed conversion throws before the object is
    // touched.
    Value argument = Value::DefaultOf(wanted);
    if (!Convert(value.GetType(), value.Address(), wanted, argument.Address())) value.ThrowBadValue(wanted);
    // Calls take the object first and then the arguments, each by address.
    void* arguments[] = {owner, argument.Address()};
    ValueResults ignored;
    member.set.call(member.set, arguments, ignored);
}

Value GetMember(const FoundMember& found, void* object) {
    const Member& member = *found.member;
    void* owner = static_cast<std::byte*>(object) + found.base;
    if (member.is == Member::Is::Field) return Value(*member.type, static_cast<std::byte*>(owner) + member.offset);
    ValueResults results;
    // A getter has no arguments, so the address of this one pointer serves as the whole array.
    member.call.call(member.call, &owner, results);
    return std::move(results.value);
}

void SetMember(const Type& type, void* object, std::string_view name, const Value& value) {
    const FoundMember& found = FindValue(type, name);
    try {
        SetMember(found, object, value);
    } catch (const BadValue& error) {
        throw BadValue(fmt::format("{}.{}: {}", TypeName(type), name, error.what()));
    }
}

Value GetMember(const Type& type, void* object, std::string_view name) {
    return GetMember(FindValue(type, name), object);
}

// Tells whether a parameter may be left empty. Optionals, callbacks and Values can hold nothing by
// themselves; pointers and text need permission, and numbers, for example, are refused.
bool AcceptsNil(const Function& function, const Type& type) {
    switch (type.kind) {
        case Kind::Optional:
        case Kind::Callback:
        case Kind::Value: return true;
        // Most functions use their pointers without a check, so nil would crash the program.
        case Kind::Pointer: return function.acceptsNil || type.pointer->mayBeEmpty;
        case Kind::Text:
        case Kind::TextView: return function.acceptsNil;
        default: return false;
    }
}

namespace {

// The arguments of one call, converted to the method's parameter types.
class Conversion {
  public:
    // Arguments missing at the end are treated like nil. Returns false as soon as one doesn't fit,
    // after which the object can't be used for a call.
    bool Take(const Function& function, std::span<const Value> given) {
        const Signature& signature = function.signature;
        // Small values live inside the Value itself, so a reallocation would invalidate the
        // addresses collected so far. Each parameter adds at most one Value, so this reservation
        // is enough.
        created_.reserve(signature.count);
        for (size_t i = 0; i < signature.count; ++i) {
            const Type& wanted = *signature.parameters[i].type;
            if (i < given.size() && !given[i].IsNothing()) {
                if (!TakeOne(wanted, given[i])) return false;
            } else {
                if (!AcceptsNil(function, wanted)) return false;
                // Nil is passed as the default of the parameter type, such as an empty string or a
                // null pointer.
                addresses_.push_back(created_.emplace_back(Value::DefaultOf(wanted)).Address());
            }
        }
        return true;
    }
    std::vector<void*>& Addresses() { return addresses_; }

  private:
    bool TakeOne(const Type& wanted, const Value& given) {
        if (wanted.kind == Kind::Value) {
            // Handed over without a copy, so the given Value has to stay alive until the call is
            // over.
            addresses_.push_back(const_cast<Value*>(&given));
            return true;
        }
        // A class that can't be copied is passed as the address of the real object, moved to the
        // wanted base part. The method then works on the caller's object.
        if (wanted.kind == Kind::Class && !(wanted.description && wanted.description->isCopied)) {
            const bool isPointer = given.GetType().kind == Kind::Pointer;
            const ObjectRef object = isPointer ? ObjectBehind(given.GetType(), given.Address()) : ObjectRef();
            void* address = object ? CastToBase(*object.type, object.address, wanted) : nullptr;
            addresses_.push_back(address);
            return address != nullptr;
        }
        Value& created = created_.emplace_back(Value::DefaultOf(wanted));
        addresses_.push_back(created.Address());
        return Convert(given.GetType(), given.Address(), wanted, created.Address());
    }

    // Owns the converted arguments, so the Conversion has to outlive the call that uses the
    // addresses.
    std::vector<Value> created_;
    std::vector<void*> addresses_;
};

}  // namespace

// Calls the first overload whose parameters accept the arguments, tried in the order of
// description, and discards its result. The type has to be described.
void CallMember(const Type& type, void* object, std::string_view name, std::span<const Value> arguments) {
    const std::span<const FoundMember> all = type.description->Find(name);
    for (const FoundMember& found : all) {
        // Just the overloads of the most derived class that has the name are tried, so they hide
        // those of its bases, as in C++.
        if (found.member->of != all.front().member->of) break;
        // A new one for each overload, since a failed attempt leaves addresses behind.
        Conversion conversion;
        if (found.member->is != Member::Is::Method || !conversion.Take(found.member->call, arguments)) continue;
        std::vector<void*>& addresses = conversion.Addresses();
        // The object goes in front, where the call expects it, moved to the part that declares the
        // method.
        addresses.insert(addresses.begin(), static_cast<std::byte*>(object) + found.base);
        ValueResults ignored;
        return found.member->call.call(found.member->call, addresses.data(), ignored);
    }
    std::string given;
    for (const Value& argument : arguments) given += (given.empty() ? "" : ", ") + argument.TypeName();
    throw BadValue(fmt::format("{} has no '{}' that takes ({})", TypeName(type), name, given));
}

// --- Describing

SharedObject describing::ShareNew(const Type& type, void* object) {
    const ObjectRef shared = Share(type, object);
    // The keeper made by Share already points at the object itself, also when an Owner part is
    // what it manages.
    return {shared.keeper, shared.type};
}

MemberOptions describing::ClassBase::Add(Member::Is is, const char* name, const Function& call, const Function& set) {
    Member& member = description_.members.emplace_back();
    member.is = is;
    member.name = name;
    member.call = call;
    member.set = set;
    // Without a setter the member can't be assigned, which SetMember checks.
    member.isReadOnly = !set;
    member.type = call.signature.result;
    return MemberOptions(member);
}

MemberOptions describing::ClassBase::AddField(const char* name, const Type& type, ptrdiff_t offset, bool isReadOnly) {
    Member& member = description_.members.emplace_back();
    member.name = name;
    member.type = &type;
    member.offset = static_cast<uint32_t>(offset);
    member.isReadOnly = isReadOnly;
    return MemberOptions(member);
}

// The offset is where the base part starts within the class. Only direct bases are needed, as
// Complete adds the others.
void describing::ClassBase::AddBase(const Type& type, ptrdiff_t offset) {
    description_.bases.push_back({&type, offset});
}

void describing::ClassBase::AddValue(const char* name, int32_t value) { description_.values.push_back({name, value}); }

// The 0 is the place of the class within itself; InheritHooks adds the offset of the base when a
// derived class takes the hook over.
void describing::ClassBase::AddJsonHook(bool isBefore, void (*call)(void* object)) {
    (isBefore ? description_.beforeJson : description_.afterJson).push_back({call, 0});
}

// Starts a description in the registry and ties it to its type. A type described twice or a full
// name used twice is an error in the program and throws.
describing::ClassBase::ClassBase(Type& type, const char* name)
    : description_(TheRegistry().descriptions.emplace_back()), facts_(description_) {
    Registry& registry = TheRegistry();
    if (type.description)
        throw std::logic_error(fmt::format("{} is described twice, also as {}", type.description->name, name));
    description_.type = &type;
    description_.name = name;
    // The key is a view of description_.name, so that has to be assigned before and never changed
    // later.
    if (!registry.byName.emplace(description_.name, &type).second) {
        throw std::logic_error(fmt::format("two types are named {}", name));
    }
    auto [sameShort, isNew] = registry.byShortName.emplace(description_.ShortName(), &type);
    // The entry stays with null instead of being removed, so a third type with this short name
    // doesn't claim it either.
    if (!isNew) sameShort->second = nullptr;
    if (type.kind == Kind::Enumeration) {
        registry.enumerations.push_back(&type);
        // Taken after the push_back, so the first gets 1, as EnumerationByNumber expects. The
        // numbers thus depend on the order in which enumerations are described.
        description_.number = static_cast<uint16_t>(registry.enumerations.size());
    }
    type.description = &description_;
}

}  // namespace pond
