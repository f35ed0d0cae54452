// The program's own types at run time. Scripts, templates, JSON, database rows, windows and services
// all read it. A class is described once, in its own .cpp, with describe.h. This header is for everyday use: a Value
// that holds anything, and finding, making and filling objects by name. description.h is for those who walk through
// members.
//
// Descriptions are made while the program starts; afterwards they are only read, from any thread.
#pragma once
#include "platform/types/type_of.h"

struct BadValue : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// --- Types by name

// Runs each folder's function that describes its classes, unless it ran before, and completes the descriptions.
// Throws std::logic_error when a name is used twice, a class is described twice or a base isn't described.
void DescribeTypes(std::initializer_list<void (*)()> folders);

void DescribeBase();  // vectors, colours, times: what every folder's classes use

// By full name, or by the short one when only one type has it. Null when there is none.
const Type* FindType(std::string_view name);
std::vector<const Type*> DescribedTypes();     // sorted by full name
bool IsNamespace(std::string_view name);       // whether full names begin with it
std::string TypeName(const Type& type);        // "Game.MergeGames.BoardItem", "System.Int32", "List<System.String>"
bool IsA(const Type& type, const Type& base);  // also true for the type itself

// --- Values

// Copies a value into another type's: numbers round to the nearest, halves to even, and must fit; enumerations take
// their number or name; pointers go to bases and interfaces; lists and maps go element by element.
// False, with the target unchanged or half filled, where that can't be.
bool Convert(const Type& from, const void* source, const Type& to, void* target);
int32_t EnumerationNumber(const Type& type, const void* value);
void SetEnumeration(const Type& type, void* target, int32_t number);
std::string EnumerationText(const Type& type, int32_t number);  // its name, or the number when it has none

// Anything that crosses a border: nothing, a number, a text, an enumeration value, a small copied type, a list, a
// callback, or an object, which is held as Ref<T> or std::shared_ptr<T>. It keeps its exact type.
class Value {
  public:
    static constexpr size_t Inside = 32;  // larger things lie in memory of their own

    Value() = default;
    Value(std::nullptr_t) {}
    Value(const char* text) : Value(std::string(text)) {}
    Value(std::string_view text) : Value(std::string(text)) {}
    template <class T>
        requires(!std::is_same_v<std::remove_cvref_t<T>, Value>)
    Value(T&& value) {
        using Held = HeldAs<std::remove_cvref_t<T>>::Type;
        if constexpr (std::is_arithmetic_v<Held>) {
            type_ = &typeOf<Held>;
            new (small_) Held(value);
        } else {
            new (Reserve(typeOf<Held>)) Held(std::forward<T>(value));
        }
    }
    Value(const Type& type, const void* copied);
    static Value Untouched(const Type& type);  // 0, "", an empty list
    Value(const Value& other) : Value(*other.type_, other.Address()) {}
    Value(Value&& other) noexcept { Take(other); }
    Value& operator=(Value other) noexcept {
        if (!IsPlain()) Clear();
        return Take(other), *this;
    }
    ~Value() {
        if (!IsPlain()) Clear();
    }

    const Type& GetType() const { return *type_; }
    std::string TypeName() const;  // of an object: what it really is
    const void* Address() const { return type_->size > Inside ? large_ : small_; }
    void* Address() { return type_->size > Inside ? large_ : small_; }
    bool IsNothing() const;  // also an empty pointer or optional
    // Holds a T as it is, or a pointer to an object that is one.
    template <class T>
    bool Is() const {
        return IsLike(typeOf<T>);
    }

    // Converted as Convert does; throws BadValue where that can't be.
    template <class T>
    T To() const {
        T result{};
        if (!Convert(*type_, Address(), typeOf<T>, &result)) ThrowBadValue(typeOf<T>);
        return result;
    }
    template <class T>
    bool TryTo(T& result) const {
        return Convert(*type_, Address(), typeOf<T>, &result);
    }
    [[noreturn]] void ThrowBadValue(const Type& wanted) const;

  private:
    template <class T>
    struct HeldAs {
        using Type = T;
    };
    template <class T>
    struct HeldAs<T*> {
        using Type = Ref<T>;
    };
    bool IsPlain() const { return !type_->handling && type_->size <= Inside; }
    void* Reserve(const Type& type);
    void Take(Value& other) noexcept {
        if (!other.IsPlain()) return TakeContent(other);
        type_ = other.type_;
        std::memcpy(small_, other.small_, Inside);
    }
    void TakeContent(Value& other) noexcept;
    void Clear() noexcept;
    bool IsLike(const Type& type) const;

    const Type* type_ = &typeOf<void>;
    union {
        alignas(void*) std::byte small_[Inside];
        void* large_;
    };
};
template <>
struct TypeMaker<Value> {
    static constexpr Type made{.kind = Kind::Value, .size = sizeof(Value), .handling = &HandlingOf<Value>::all};
};

// --- Objects by the names of their class and members

// Made by a plain `new` without arguments, for whoever will own it. Null for an interface or a class that isn't a Base.
void* NewObject(const Type& type, const Type& base);
template <class Base>
Base* NewObject(const Type& type) {
    return static_cast<Base*>(NewObject(type, typeOf<Base>));
}

// A field or property of the object at `object`, which is a `type`; also one of its bases. Throws BadValue, naming
// class and member, for one that it doesn't have, can't be set or can't hold the value.
void SetMember(const Type& type, void* object, std::string_view name, const Value& value);
Value GetMember(const Type& type, void* object, std::string_view name);
