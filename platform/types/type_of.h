// Types as constants: typeOf<T> describes a C++ type and how to handle its values by address. It exists for every type
// that data or scripts can use, even for a class that is only declared.
#pragma once
#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/base/action.h"
#include "platform/base/event.h"
#include "platform/base/owner.h"

namespace pond {

struct Type;
struct Description;
class Value;

enum class Kind : uint8_t {
    Nothing,
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,         // std::string
    TextView,     // std::string_view: only as an argument or a result
    Enumeration,  // up to 32 bits
    Class,        // a Copied type, a record or an Owner: see its Description
    Pointer,      // T*, Ref<T>, std::shared_ptr<T>
    Optional,     // std::optional<T>
    List,         // std::vector<T>
    Set,          // std::set<T>
    Map,          // std::map<K, V>
    Callback,     // Action<A...>, Func<R, A...>
    Event,        // Event<A...>
    Value,        // anything, along with its type
};
constexpr bool IsInteger(Kind kind) { return kind >= Kind::Int8 && kind <= Kind::UInt64; }
constexpr bool IsNumber(Kind kind) { return kind >= Kind::Int8 && kind <= Kind::Double; }

// A reference to an object of any class, however it is owned.
struct ObjectRef {
    const Type* type = nullptr;
    void* address = nullptr;       // as `type`
    Ref<Owner> owner;              // set if it is an Owner, which may have been destroyed since
    std::shared_ptr<void> keeper;  // set if the object is shared
    explicit operator bool() const { return address != nullptr; }
};

// A shared pointer to an object of any class, along with its type.
struct SharedObject {
    std::shared_ptr<void> object;
    const Type* type = nullptr;
};

// How to handle values of a type. Types without it are plain memory: zeroed, copied byte by byte, never destroyed.
struct Handling {
    void (*construct)(void* memory) = nullptr;
    void (*copy)(void* memory, const void* from) = nullptr;
    void (*move)(void* memory, void* from) = nullptr;
    void (*destroy)(void* value) = nullptr;
};

struct PointerOperations {
    ObjectRef (*get)(const void* pointer);
    // `address` points to a T or is null. Returns false if this kind of pointer can't hold the object.
    bool (*set)(void* pointer, void* address, const ObjectRef& object);
    bool mayBeEmpty = false;  // using an empty one throws, so scripts may pass nil
};

struct OptionalOperations {
    void* (*get)(void* optional);   // its value, or null
    void* (*fill)(void* optional);  // makes a default value
    void (*clear)(void* optional);
};

struct ListOperations {
    size_t (*count)(const void* list);
    void* (*at)(void* list, size_t index);
    void* (*add)(void* list);  // appends a default element
    void (*remove)(void* list, size_t index);
    void (*clear)(void* list);
};

// For maps and sets. A set's "value" is the key itself.
struct MapOperations {
    size_t (*count)(const void* map);
    void* (*find)(void* map, const void* key);  // the value, or null
    void* (*add)(void* map, const void* key);   // the value, a default one if it is new
    bool (*remove)(void* map, const void* key);
    void (*clear)(void* map);
    // Advances `key` to the next greater one, from null to the first, and returns its value; both are null at the end.
    void* (*next)(void* map, const void*& key);
};

struct Parameter {
    const Type* type;
    bool isValue;      // T: the argument may be moved from
    bool isReference;  // T&: an object to modify, or the address for one more result
};

// Receives the results of a call, one after the other. The address is only valid during the call of `take`.
struct Results {
    // `lasting`: the result is part of something that outlives the call. `constant`: it is read-only.
    void (*take)(Results& self, const Type& type, void* address, bool lasting, bool constant);
};

struct Signature {
    const Parameter* parameters;
    size_t count;
    const Type* result;  // typeOf<void>: none
};

// The target of a callback that isn't written in C++: a script function.
struct Callee : CallTarget {
    // `result` points to a default value of the signature's result type, or is null.
    virtual void Call(const Signature& signature, void** arguments, void* result) = 0;
};

struct Function;
struct CallbackOperations {
    Signature signature;
    void (*call)(const Function&, void** arguments, Results& results);  // arguments[0] is the callback
    void (*make)(void* callback, Callee* callee);
};

struct EventOperations {
    const Type* callback;  // Action<A...>
    void (*add)(void* event, const void* callback);
    void (*remove)(void* event, const void* callback, bool skipCheck);  // `skipCheck`: it may be missing
    void (*clear)(void* event);
    bool (*isEmpty)(const void* event);
    void (*makeInvoke)(void* event, void* callback);  // makes a callback that invokes the event
    // Both are null unless the event occurs only once.
    bool (*fired)(const void* event) = nullptr;
    void (*reset)(void* event) = nullptr;
};

struct Type {
    Kind kind = Kind::Nothing;
    uint32_t size = 0;              // 0 for a class that isn't described yet
    const Type* element = nullptr;  // of pointers, optionals, lists, sets; a map's values; an enumeration's integer
    const Type* key = nullptr;      // of maps and sets
    const Handling* handling = nullptr;
    union {
        const void* none = nullptr;
        const PointerOperations* pointer;
        const OptionalOperations* optional;
        const ListOperations* list;
        const MapOperations* map;
        const CallbackOperations* callback;
        const EventOperations* event;
        Description* description;  // of classes and enumerations, null until they are described
    };
    const char* spelling = "";  // text in which the compiler names a class or enumeration, for error messages
};

template <class T>
struct TypeMaker;  // `initial` is what typeOf starts as; describing a class or enumeration completes it
template <class T>
inline constinit Type typeOf = TypeMaker<T>::initial;
template <class T>
inline constinit Type& typeOf<const T> = typeOf<T>;
template <>
inline constinit Type& typeOf<long long> = typeOf<int64_t>;
template <>
inline constinit Type& typeOf<unsigned long long> = typeOf<uint64_t>;
template <class T>
inline constexpr Kind typeKind = TypeMaker<std::remove_const_t<T>>::initial.kind;

// --- Making the constants. Functions are defined outside of their class, so that `extern template` below saves every
// file from compiling the common ones.

template <class T>
struct HandlingOf {
    static void Construct(void* memory);
    static void Copy(void* memory, const void* from);
    static void Move(void* memory, void* from);
    static void Destroy(void* value);
    static constexpr Handling all{Construct, Copy, Move, Destroy};
};
template <class T>
void HandlingOf<T>::Construct(void* memory) {
    new (memory) T();
}
template <class T>
void HandlingOf<T>::Copy(void* memory, const void* from) {
    new (memory) T(*static_cast<const T*>(from));
}
template <class T>
void HandlingOf<T>::Move(void* memory, void* from) {
    new (memory) T(std::move(*static_cast<T*>(from)));
}
template <class T>
void HandlingOf<T>::Destroy(void* value) {
    static_cast<T*>(value)->~T();
}

template <class T>
struct ListOf {
    using List = std::vector<T>;
    static size_t Count(const void* list);
    static void* At(void* list, size_t index);
    static void* Add(void* list);
    static void Remove(void* list, size_t index);
    static void Clear(void* list);
    static constexpr ListOperations all{Count, At, Add, Remove, Clear};
};
template <class T>
size_t ListOf<T>::Count(const void* list) {
    return static_cast<const List*>(list)->size();
}
template <class T>
void* ListOf<T>::At(void* list, size_t index) {
    return static_cast<List*>(list)->data() + index;
}
template <class T>
void* ListOf<T>::Add(void* list) {
    return &static_cast<List*>(list)->emplace_back();
}
template <class T>
void ListOf<T>::Remove(void* list, size_t index) {
    static_cast<List*>(list)->erase(static_cast<List*>(list)->begin() + index);
}
template <class T>
void ListOf<T>::Clear(void* list) {
    static_cast<List*>(list)->clear();
}

// For std::map<K, V>, and for std::set<K> with V = void.
template <class K, class V>
struct MapOf {
    using Map =
        std::conditional_t<std::is_void_v<V>, std::set<K>, std::map<K, std::conditional_t<std::is_void_v<V>, K, V>>>;
    static void* Value(typename Map::iterator entry) {
        if constexpr (std::is_void_v<V>)
            return const_cast<K*>(&*entry);
        else
            return &entry->second;
    }
    static const K& Key(typename Map::iterator entry) {
        if constexpr (std::is_void_v<V>)
            return *entry;
        else
            return entry->first;
    }
    static size_t Count(const void* map);
    static void* Find(void* map, const void* key);
    static void* Add(void* map, const void* key);
    static bool Remove(void* map, const void* key);
    static void Clear(void* map);
    static void* Next(void* map, const void*& key);
    static constexpr MapOperations all{Count, Find, Add, Remove, Clear, Next};
};
template <class K, class V>
size_t MapOf<K, V>::Count(const void* map) {
    return static_cast<const Map*>(map)->size();
}
template <class K, class V>
void* MapOf<K, V>::Find(void* map, const void* key) {
    auto& m = *static_cast<Map*>(map);
    auto entry = m.find(*static_cast<const K*>(key));
    return entry == m.end() ? nullptr : Value(entry);
}
template <class K, class V>
void* MapOf<K, V>::Add(void* map, const void* key) {
    auto& m = *static_cast<Map*>(map);
    const K& k = *static_cast<const K*>(key);
    if constexpr (std::is_void_v<V>)
        return Value(m.insert(k).first);
    else
        return &m[k];
}
template <class K, class V>
bool MapOf<K, V>::Remove(void* map, const void* key) {
    return static_cast<Map*>(map)->erase(*static_cast<const K*>(key)) > 0;
}
template <class K, class V>
void MapOf<K, V>::Clear(void* map) {
    static_cast<Map*>(map)->clear();
}
template <class K, class V>
void* MapOf<K, V>::Next(void* map, const void*& key) {
    auto& m = *static_cast<Map*>(map);
    auto entry = key ? m.upper_bound(*static_cast<const K*>(key)) : m.begin();
    key = entry == m.end() ? nullptr : &Key(entry);
    return key ? Value(entry) : nullptr;
}

template <class T>
struct OptionalOf {
    using Optional = std::optional<T>;
    static void* Get(void* optional) {
        auto& o = *static_cast<Optional*>(optional);
        return o ? &*o : nullptr;
    }
    static void* Fill(void* optional) { return &static_cast<Optional*>(optional)->emplace(); }
    static void Clear(void* optional) { static_cast<Optional*>(optional)->reset(); }
    static constexpr OptionalOperations all{Get, Fill, Clear};
};

template <class T>
struct RawPointerOf {
    static ObjectRef Get(const void* pointer) { return {&typeOf<T>, *static_cast<T* const*>(pointer)}; }
    static bool Set(void* pointer, void* address, const ObjectRef&) {
        *static_cast<T**>(pointer) = static_cast<T*>(address);
        return true;
    }
    static constexpr PointerOperations all{Get, Set};
};
template <class T>
struct RefOf {
    static ObjectRef Get(const void* pointer) { return {&typeOf<T>, static_cast<const Ref<T>*>(pointer)->Get()}; }
    static bool Set(void* pointer, void* address, const ObjectRef& object) {
        const Life life = object.owner ? object.owner->GetLife() : Life();
        *static_cast<Ref<T>*>(pointer) = Ref<T>(static_cast<T*>(address), life);
        return !address || object.owner;
    }
    static constexpr PointerOperations all{Get, Set, true};
};
template <class T>
struct SharedOf {
    static ObjectRef Get(const void* pointer) {
        auto& shared = *static_cast<const std::shared_ptr<T>*>(pointer);
        return {&typeOf<T>, shared.get(), {}, shared};
    }
    static bool Set(void* pointer, void* address, const ObjectRef& object) {
        if (address && !object.keeper) return false;
        *static_cast<std::shared_ptr<T>*>(pointer) = std::shared_ptr<T>(object.keeper, static_cast<T*>(address));
        return true;
    }
    static constexpr PointerOperations all{Get, Set};
};

struct SharedObjectPointer {
    static ObjectRef Get(const void* pointer);
    static bool Set(void* pointer, void* address, const ObjectRef& object);
    static constexpr PointerOperations all{Get, Set};
};

template <class C, class R, class... A>
struct CallbackOf;  // in calling.h

template <class... A>
struct EventOf {
    using E = Event<A...>;
    static void Add(void* event, const void* callback) {
        static_cast<E*>(event)->Add(*static_cast<const Action<A...>*>(callback));
    }
    static void Remove(void* event, const void* callback, bool) {
        static_cast<E*>(event)->Remove(*static_cast<const Action<A...>*>(callback));
    }
    static void Clear(void* event) { static_cast<E*>(event)->Clear(); }
    static bool IsEmpty(const void* event) { return static_cast<const E*>(event)->IsEmpty(); }
    static void MakeInvoke(void* event, void* callback) {
        *static_cast<Action<A...>*>(callback) = [event](A... arguments) {
            static_cast<E*>(event)->Raise(std::forward<A>(arguments)...);
        };
    }
    static constexpr EventOperations all{&typeOf<Action<A...>>, Add, Remove, Clear, IsEmpty, MakeInvoke};
};

template <class T>
struct TypeMaker {
    static_assert(__is_enum(T) || __is_class(T), "data and scripts can't hold values of this type");
    static constexpr Type Make() {
        if constexpr (__is_enum(T)) {
            static_assert(sizeof(T) <= 4, "enumerations have at most 32 bits");
            return {.kind = Kind::Enumeration,
                    .size = sizeof(T),
                    .element = &typeOf<__underlying_type(T)>,
                    .description = nullptr,
                    .spelling = __PRETTY_FUNCTION__};
        } else {
            return {.kind = Kind::Class, .description = nullptr, .spelling = __PRETTY_FUNCTION__};
        }
    }
    static constexpr Type initial = Make();
};
template <Kind kind, class T>
struct PlainTypeMaker {
    static constexpr Type initial{.kind = kind, .size = sizeof(T)};
};
template <>
struct TypeMaker<void> {
    static constexpr Type initial{};
};
template <>
struct TypeMaker<bool> : PlainTypeMaker<Kind::Bool, bool> {};
template <>
struct TypeMaker<int8_t> : PlainTypeMaker<Kind::Int8, int8_t> {};
template <>
struct TypeMaker<uint8_t> : PlainTypeMaker<Kind::UInt8, uint8_t> {};
template <>
struct TypeMaker<std::byte> : PlainTypeMaker<Kind::UInt8, std::byte> {};
template <>
struct TypeMaker<int16_t> : PlainTypeMaker<Kind::Int16, int16_t> {};
template <>
struct TypeMaker<uint16_t> : PlainTypeMaker<Kind::UInt16, uint16_t> {};
template <>
struct TypeMaker<int32_t> : PlainTypeMaker<Kind::Int32, int32_t> {};
template <>
struct TypeMaker<uint32_t> : PlainTypeMaker<Kind::UInt32, uint32_t> {};
template <>
struct TypeMaker<int64_t> : PlainTypeMaker<Kind::Int64, int64_t> {};
template <>
struct TypeMaker<uint64_t> : PlainTypeMaker<Kind::UInt64, uint64_t> {};
template <>
struct TypeMaker<float> : PlainTypeMaker<Kind::Float, float> {};
template <>
struct TypeMaker<double> : PlainTypeMaker<Kind::Double, double> {};
template <>
struct TypeMaker<std::string_view> : PlainTypeMaker<Kind::TextView, std::string_view> {};
template <>
struct TypeMaker<std::string> {
    static constexpr Type initial{
        .kind = Kind::Text, .size = sizeof(std::string), .handling = &HandlingOf<std::string>::all};
};
template <>
struct TypeMaker<Value>;  // in types.h

template <class T>
struct TypeMaker<T*> {
    static_assert(__is_class(T), "pointers only to described classes; texts as std::string or std::string_view");
    static constexpr Type initial{.kind = Kind::Pointer,
                                  .size = sizeof(T*),
                                  .element = &typeOf<T>,
                                  .pointer = &RawPointerOf<std::remove_const_t<T>>::all};
};
template <class T>
struct TypeMaker<Ref<T>> {
    static constexpr Type initial{.kind = Kind::Pointer,
                                  .size = sizeof(Ref<T>),
                                  .element = &typeOf<T>,
                                  .handling = &HandlingOf<Ref<T>>::all,
                                  .pointer = &RefOf<T>::all};
};
template <class T>
struct TypeMaker<std::shared_ptr<T>> {
    static constexpr Type initial{.kind = Kind::Pointer,
                                  .size = sizeof(std::shared_ptr<T>),
                                  .element = &typeOf<T>,
                                  .handling = &HandlingOf<std::shared_ptr<T>>::all,
                                  .pointer = &SharedOf<T>::all};
};
template <>
struct TypeMaker<SharedObject> {
    static constexpr Type initial{.kind = Kind::Pointer,
                                  .size = sizeof(SharedObject),
                                  .element = &typeOf<void>,
                                  .handling = &HandlingOf<SharedObject>::all,
                                  .pointer = &SharedObjectPointer::all};
};
template <class T>
struct TypeMaker<std::optional<T>> {
    static constexpr Type initial{.kind = Kind::Optional,
                                  .size = sizeof(std::optional<T>),
                                  .element = &typeOf<T>,
                                  .handling = &HandlingOf<std::optional<T>>::all,
                                  .optional = &OptionalOf<T>::all};
};
template <class T>
struct TypeMaker<std::vector<T>> {
    static_assert(!std::is_same_v<T, bool>, "std::vector<bool> has no elements to point at: use uint8_t");
    static constexpr Type initial{.kind = Kind::List,
                                  .size = sizeof(std::vector<T>),
                                  .element = &typeOf<T>,
                                  .handling = &HandlingOf<std::vector<T>>::all,
                                  .list = &ListOf<T>::all};
};
template <class K>
struct TypeMaker<std::set<K>> {
    static constexpr Type initial{.kind = Kind::Set,
                                  .size = sizeof(std::set<K>),
                                  .element = &typeOf<K>,
                                  .key = &typeOf<K>,
                                  .handling = &HandlingOf<std::set<K>>::all,
                                  .map = &MapOf<K, void>::all};
};
template <class K, class V>
struct TypeMaker<std::map<K, V>> {
    static constexpr Type initial{.kind = Kind::Map,
                                  .size = sizeof(std::map<K, V>),
                                  .element = &typeOf<V>,
                                  .key = &typeOf<K>,
                                  .handling = &HandlingOf<std::map<K, V>>::all,
                                  .map = &MapOf<K, V>::all};
};
template <class R, class... A>
struct TypeMaker<Func<R, A...>> {
    static constexpr Type initial{.kind = Kind::Callback,
                                  .size = sizeof(Func<R, A...>),
                                  .handling = &HandlingOf<Func<R, A...>>::all,
                                  .callback = &CallbackOf<Func<R, A...>, R, A...>::all};
};
template <class... A>
struct TypeMaker<Action<A...>> {
    static constexpr Type initial{.kind = Kind::Callback,
                                  .size = sizeof(Action<A...>),
                                  .handling = &HandlingOf<Action<A...>>::all,
                                  .callback = &CallbackOf<Action<A...>, void, A...>::all};
};
template <class... A>
struct TypeMaker<Event<A...>> {
    static constexpr Type initial{.kind = Kind::Event, .size = sizeof(Event<A...>), .event = &EventOf<A...>::all};
};

// Instantiated once, in types.cpp: the containers that the precompiled header includes.
extern template struct HandlingOf<std::string>;
extern template struct HandlingOf<SharedObject>;
extern template struct HandlingOf<std::vector<int>>;
extern template struct HandlingOf<std::vector<std::string>>;
extern template struct HandlingOf<std::map<std::string, std::string>>;
extern template struct HandlingOf<std::map<int, std::string>>;
extern template struct ListOf<int>;
extern template struct ListOf<std::string>;
extern template struct MapOf<std::string, std::string>;
extern template struct MapOf<int, std::string>;

}  // namespace pond

#include "platform/types/calling.h"
