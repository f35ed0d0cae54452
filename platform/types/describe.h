// Describes classes to scripts, templates and JSON. Include this in .cpp files only. A class declares `static void
// Describe();`, which can access its private members, and defines it in its own .cpp:
//
//     void BoardItem::Describe() {
//         Class<BoardItem> c("Game.MergeGames.BoardItem");
//         c.bases<Component, IBoardItem>();
//         c.constructor<std::string, int>();
//         c.property("Level", &BoardItem::Level, &BoardItem::SetLevel);    // read-only without the setter
//         c.method("Hide", &BoardItem::Hide);
//         c.method<void(ChainType)>("Show", &BoardItem::Show);             // selects an overload
//         c.method("Drop", +[](BoardItem& i, std::optional<int> n) { i.Drop(n.value_or(1)); });
//         c.parts<&BoardItem::icon_, &BoardItem::frame_>();  // only for templates, as "icon" and "frame"
//         c.field("lockedTime", &BoardItem::lockedTime_).json("t").column("time");
//     }
//
// `DescribeFOLDER` in the folder's describe_FOLDER.cpp calls all of these, and DescribeTypes calls those of all
// folders. The names are a contract with scripts, templates and stored data, and stay when something is renamed in C++.
// All names must be literals. To rename a member in `parts`, keep its old name: c.parts("icon", &BoardItem::image_).
//
// For scripts, an `int&` isn't an argument but one more result; for `const std::vector<T>&` they can also pass a table.
#pragma once
#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <utility>

#include "platform/types/member.h"

namespace pond {

// Options that can follow the description of a member: c.field(...).json("t").always();
class MemberOptions {
  public:
    explicit MemberOptions(Member& member) : member_(member) {}
    MemberOptions hidden() {  // not visible to scripts
        member_.isHidden = true;
        return *this;
    }
    MemberOptions onlyThis() {  // only visible to the object's own script
        member_.isOnlyThis = true;
        return *this;
    }
    // Allows a reference to stay empty, and scripts to pass nil for the pointers and texts of a method or constructor. A
    // Ref can always be empty; for any other pointer or text, nil is refused without this.
    MemberOptions optional() {
        member_.isOptional = member_.call.acceptsNil = member_.set.acceptsNil = true;
        return *this;
    }
    MemberOptions json(const char* name) {
        member_.json = name;
        return *this;
    }
    MemberOptions always() {  // in JSON even if zero
        member_.zeros = Member::Zeros::Written;
        return *this;
    }
    MemberOptions unlessZero() {  // whatever the class says
        member_.zeros = Member::Zeros::LeftOut;
        return *this;
    }
    MemberOptions places(int count) {  // rounded in JSON
        member_.places = static_cast<int8_t>(count);
        return *this;
    }
    MemberOptions column(const char* name) {
        member_.column = name;
        return *this;
    }

  private:
    Member& member_;
};

namespace describing {

// Returns "icon" for &BoardItem::icon_.
template <auto member>
consteval auto NameOf() {
    constexpr std::string_view text = __PRETTY_FUNCTION__;  // "... [member = &BoardItem::icon_]"
    constexpr size_t begin = text.rfind(':') + 1, end = text.find_first_of("_]", begin);
    std::array<char, end - begin + 1> name{};
    std::ranges::copy(text.substr(begin, end - begin), name.begin());
    return name;
}
template <auto member>
inline constexpr auto nameOf = NameOf<member>();

template <class R, class Indexes, class... A>
struct Calling;
template <class R, size_t... I, class... A>
struct Calling<R, std::index_sequence<I...>, A...> {
    // `F` is a pointer to a method of T, which is called on the first argument.
    template <class F, class T>
    static void Method(const Function& self, void** arguments, Results& results) {
        F f;
        std::memcpy(&f, self.target, sizeof(f));
        T& object = *static_cast<T*>(arguments[0]);
        if constexpr (std::is_void_v<R>)
            (object.*f)(Argument<A>(arguments[I + 1])...);
        else
            PassResult<R>(results, (object.*f)(Argument<A>(arguments[I + 1])...));
    }
    static void Plain(const Function& self, void** arguments, Results& results) {
        R (*f)(A...);
        std::memcpy(&f, self.target, sizeof(f));
        if constexpr (std::is_void_v<R>)
            f(Argument<A>(arguments[I])...);
        else
            PassResult<R>(results, f(Argument<A>(arguments[I])...));
    }
};
template <class R, class... A>
using CallingOf = Calling<R, std::index_sequence_for<A...>, A...>;

template <class F>
Function FunctionOf(F f, decltype(Function::call) call, const Signature& signature) {
    Function function{call, {}, signature};
    std::memcpy(function.target, &f, sizeof(f));
    return function;
}

// Describes any function as it is.
template <class R, class... A>
Function Plain(R (*f)(A...)) {
    return FunctionOf(f, CallingOf<R, A...>::Plain, signatureOf<R, A...>);
}
// Describes a function called on a T: a method of it or of a base, or a function that takes a T& first.
template <class T, class R, class C, class... A>
Function On(R (C::*f)(A...)) {
    R (T::*own)(A...) = f;
    return FunctionOf(own, CallingOf<R, A...>::template Method<decltype(own), T>, signatureOf<R, A...>);
}
template <class T, class R, class C, class... A>
Function On(R (C::*f)(A...) const) {
    R (T::*own)(A...) const = f;
    return FunctionOf(own, CallingOf<R, A...>::template Method<decltype(own), T>, signatureOf<R, A...>);
}
template <class T, class R, class O, class... A>
Function On(R (*f)(O&, A...)) {
    static_assert(std::is_same_v<std::remove_const_t<O>, T>, "the function must take the described class first, as T&");
    return FunctionOf(f, CallingOf<R, O&, A...>::Plain, signatureOf<R, A...>);
}

SharedObject ShareNew(const Type& type, void* object);
template <class T, class... A>
SharedObject MakeNew(A... a) {
    return ShareNew(typeOf<T>, new T(std::forward<A>(a)...));
}
template <class T, class... A>
T MakeCopied(A... a) {
    return T(std::forward<A>(a)...);
}

template <class S>
struct ConstOf;
template <class R, class... A>
struct ConstOf<R(A...)> {
    using Signature = R(A...) const;
};

// The part of Class that doesn't depend on T.
class ClassBase {
  public:
    void jsonAll() { facts_.isJsonAll = true; }  // JSON also has members that are zero; applies to derived classes too
    // Adds an entry such as "ItemType":3 to JSON, by which a list of a common base recognises this class.
    void jsonKind(const char* name, int32_t kind) {
        facts_.jsonKindName = name;
        facts_.jsonKind = kind;
    }

  protected:
    ClassBase(Type& type, const char* name);
    MemberOptions Add(Member::Is is, const char* name, const Function& call, const Function& set = {});
    MemberOptions AddField(const char* name, const Type& type, ptrdiff_t offset, bool isReadOnly);
    void AddBase(const Type& type, ptrdiff_t offset);
    void AddValue(const char* name, int32_t value);
    void AddJsonHook(bool isBefore, void (*call)(void* object));

    Description& description_;
    ClassFacts& facts_;
};

}  // namespace describing

template <class T>
class Class : public describing::ClassBase {
    static_assert(__is_class(T));

  public:
    explicit Class(const char* name) : ClassBase(typeOf<T>, name) {
        typeOf<T>.size = sizeof(T);
        facts_.isInterface = __is_abstract(T);
        if constexpr (std::is_base_of_v<Owner, T>) {
            facts_.isOwner = true;
            facts_.owner = +[](void* object) -> Owner* { return static_cast<T*>(object); };
        } else if constexpr (std::is_polymorphic_v<T>) {
            facts_.owner = +[](void* object) { return dynamic_cast<Owner*>(static_cast<T*>(object)); };
        }
        if constexpr (std::is_polymorphic_v<T>) {
            facts_.info = &typeid(T);
            facts_.whole = +[](void*& object) -> const std::type_info& {
                T& typed = *static_cast<T*>(object);
                object = dynamic_cast<void*>(&typed);
                return typeid(typed);
            };
        }
        if constexpr (__is_constructible(T)) facts_.make = +[]() -> void* { return new T(); };
        if constexpr (__is_constructible(T, T&&)) {
            facts_.takeOver = +[](void* old) -> void* { return new T(std::move(*static_cast<T*>(old))); };
        }
        if constexpr (std::is_destructible_v<T>) facts_.drop = +[](void* object) { delete static_cast<T*>(object); };
    }

    template <class... B>
    void bases() {
        (AddBase(typeOf<B>, OffsetOf<B>()), ...);
    }

    // For scripts. Templates and JSON use the default constructor, which needs no description.
    template <class... A>
    MemberOptions constructor() {
        return Add(Member::Is::Constructor, "", describing::Plain(&describing::MakeNew<T, A...>));
    }

    template <class F>
    MemberOptions method(const char* name, F f) {
        return Add(Member::Is::Method, name, describing::On<T>(f));
    }
    template <class S>
    MemberOptions method(const char* name, std::type_identity_t<S> T::* f) {
        return Add(Member::Is::Method, name, describing::On<T>(f));
    }
    template <class S>
    MemberOptions method(const char* name, typename describing::ConstOf<S>::Signature T::* f) {
        return Add(Member::Is::Method, name, describing::On<T>(f));
    }

    template <class G>
    MemberOptions property(const char* name, G getter) {
        if constexpr (std::is_member_object_pointer_v<G>)
            return Field(name, getter, true);
        else
            return Add(Member::Is::Property, name, describing::On<T>(getter));
    }
    template <class G, class S>
    MemberOptions property(const char* name, G getter, S setter) {
        return Add(Member::Is::Property, name, describing::On<T>(getter), describing::On<T>(setter));
    }
    template <class M, class C>
    MemberOptions field(const char* name, M C::* member) {
        return Field(name, member, false);
    }

    // Events that scripts can listen to, but not raise. Each is named like its member.
    template <auto... events>
    void constantEvents() {
        (property(describing::nameOf<events>.data(), +[](const T& object) -> const auto& { return object.*events; }),
         ...);
    }

    // Fields that templates fill and scripts don't see. Each is named like its member, without the trailing underscore.
    template <auto... members>
    void parts() {
        (Field(describing::nameOf<members>.data(), members, false).hidden(), ...);
    }
    // An overload with explicit names, as pairs of name and member.
    template <class M, class C, class... More>
    void parts(const char* name, M C::* member, More... more) {
        Field(name, member, false).hidden();
        if constexpr (sizeof...(more) > 0) parts(more...);
    }

    // Called on the class, not on an object.
    template <class F>
    MemberOptions staticMethod(const char* name, F f) {
        return Add(Member::Is::StaticMethod, name, describing::Plain(f));
    }
    template <class G>
    MemberOptions staticProperty(const char* name, G getter) {
        return Add(Member::Is::StaticProperty, name, describing::Plain(getter));
    }
    template <class G, class S>
    MemberOptions staticProperty(const char* name, G getter, S setter) {
        return Add(Member::Is::StaticProperty, name, describing::Plain(getter), describing::Plain(setter));
    }

    // Converts objects to callbacks. The method returns the callbacks' target, or null if they can't do anything.
    template <Callee* (T::*F)() const>
    void callee() {
        facts_.callee = +[](const void* object) { return (static_cast<const T*>(object)->*F)(); };
    }

    // Methods to call on an object before it is written to JSON, and after it was filled from JSON.
    template <void (T::*F)()>
    void beforeJson() {
        AddJsonHook(true, +[](void* object) { (static_cast<T*>(object)->*F)(); });
    }
    template <void (T::*F)()>
    void afterJson() {
        AddJsonHook(false, +[](void* object) { (static_cast<T*>(object)->*F)(); });
    }

  private:
    template <class M, class C>
    MemberOptions Field(const char* name, M C::* member, bool isReadOnly) {
        static_assert(alignof(M) <= alignof(void*),
                      "scripts align values to 8 bytes, which is too little for this type");
        M T::* own = member;
        return AddField(name, typeOf<M>, std::bit_cast<ptrdiff_t>(own), isReadOnly || std::is_const_v<M>);
    }
    template <class B>
    static ptrdiff_t OffsetOf() {
        static_assert(std::is_base_of_v<B, T>);
        static_assert(requires(B* base) { static_cast<T*>(base); }, "a virtual base has no fixed offset in its class");
        constexpr uintptr_t somewhere = 0x10000;
        return reinterpret_cast<uintptr_t>(static_cast<B*>(reinterpret_cast<T*>(somewhere))) - somewhere;
    }
};

// A small plain type that is always copied: a vector, a colour, a point in time.
template <class T>
class Copied : public Class<T> {
    static_assert(sizeof(T) <= Value::Inside && alignof(T) <= alignof(void*) && std::is_trivially_copyable_v<T>);

  public:
    explicit Copied(const char* name) : Class<T>(name) {
        this->facts_.isCopied = true;
        typeOf<T>.handling = &HandlingOf<T>::all;
    }
    template <class... A>
    void constructor() {
        this->Add(Member::Is::Constructor, "", describing::Plain(&describing::MakeCopied<T, A...>));
    }
    // In JSON, the whole value is represented by this field: a DateTime by its ticks.
    template <class M>
    void jsonAs(M T::* field) {
        this->facts_.jsonAsType = &typeOf<M>;
        this->facts_.jsonAsOffset = std::bit_cast<ptrdiff_t>(field);
    }
};

template <class E>
class Enumeration : public describing::ClassBase {
    static_assert(__is_enum(E));

  public:
    explicit Enumeration(const char* name) : ClassBase(typeOf<E>, name) {}
    void value(const char* name, E value) { AddValue(name, static_cast<int32_t>(value)); }
};

}  // namespace pond
