// The program's types at run time, for scripts, templates, JSON, database rows, windows and services. A class is
// described once, in its own .cpp, with describe.h. This header is for everyday use: a Value that holds anything, and
// finding, making and filling objects by name. description.h is for code that iterates over members.
//
// Descriptions are made at the start of the program. After that they are read-only, from any thread.
#pragma once
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/types/type_of.h"

namespace pond {

struct BadValue : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// --- Types by name

// Runs the functions that describe the classes of each folder, unless they ran before, and completes the descriptions.
// Throws std::logic_error if a name is used twice, a class is described twice or a base isn't described.
void DescribeTypes(std::initializer_list<void (*)()> folders);

void DescribeBase();  // vectors, colours, times: types that all folders use

// Finds a type by its full name, or by its short one if that is unique. Null if there is none.
const Type* FindType(std::string_view name);
std::vector<const Type*> DescribedTypes();     // sorted by full name
bool IsNamespace(std::string_view name);       // whether full names begin with it
std::string TypeName(const Type& type);        // "Game.MergeGames.BoardItem", "System.Int32", "List<System.String>"
std::string ShortName(const Type& type);       // "BoardItem"
bool IsA(const Type& type, const Type& base);  // also true for the type itself

// --- Values

// Copies a value into one of another type. Numbers are rounded to the nearest, halves to even, and must fit;
// enumerations accept their number or name; pointers convert to bases and interfaces, functions of scripts to callbacks;
// lists and maps are converted element by element. Returns false if that is impossible; the target may be half filled
// then.
bool Convert(const Type& from, const void* source, const Type& to, void* target);
int32_t EnumerationNumber(const Type& type, const void* value);
void SetEnumeration(const Type& type, void* target, int32_t number);
std::string EnumerationText(const Type& type, int32_t number);  // its name, or the number if it has none

// A value for scripts, data and whatever else C++ doesn't type: nothing, a number, a text, an enumeration value, a
// small copied type, a list, a callback, or an object as Ref<T> or std::shared_ptr<T>. It keeps its exact type.
class Value {
  public:
    static constexpr size_t Inside = 32;  // bytes; larger values are allocated separately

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
    static Value DefaultOf(const Type& type);  // 0, "", an empty list
    Value(const Value& other) : Value(*other.type_, other.Address()) {}
    Value(Value&& other) noexcept { Take(other); }
    Value& operator=(Value other) noexcept {
        if (!IsPlain()) Clear();
        Take(other);
        return *this;
    }
    ~Value() {
        if (!IsPlain()) Clear();
    }

    const Type& GetType() const { return *type_; }
    std::string TypeName() const;  // for an object, its real class
    const void* Address() const { return type_->size > Inside ? large_ : small_; }
    void* Address() { return type_->size > Inside ? large_ : small_; }
    bool IsNothing() const;  // also true for an empty pointer or optional
    // Whether this holds exactly a T, or a pointer to an object to which a T can point.
    template <class T>
    bool Is() const {
        return IsLike(typeOf<T>);
    }

    // Converts the value by the rules of Convert(). Throws BadValue if that is impossible.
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
    static constexpr Type initial{.kind = Kind::Value, .size = sizeof(Value), .handling = &HandlingOf<Value>::all};
};

// --- Objects by the names of their class and members

// Makes an object by plain `new` without arguments, owned by the caller. Null for an interface or if it isn't a Base.
void* NewObject(const Type& type, const Type& base);
template <class Base>
Base* NewObject(const Type& type) {
    return static_cast<Base*>(NewObject(type, typeOf<Base>));
}

// A field or property of an object of type `type`, which may be inherited. Throws BadValue, naming class and member, if
// there is none, it is read-only or it can't hold the value.
void SetMember(const Type& type, void* object, std::string_view name, const Value& value);
Value GetMember(const Type& type, void* object, std::string_view name);

}  // namespace pond
