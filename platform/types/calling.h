// Calls functions with the addresses of their arguments, for described functions and callbacks. Included by type_of.h.
#pragma once
#include <cstddef>
#include <type_traits>
#include <utility>

#include "platform/types/type_of.h"

namespace pond {

namespace describing {

// The flags tell a value from a reference, and mark references the function can write to: `int`
// gives true and false, `const int&` false and false, `int&` false and true. The type keeps its
// const.
template <class A>
inline constexpr Parameter parameterOf{&typeOf<std::remove_reference_t<A>>, !std::is_reference_v<A>,
                                       std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>};
// The empty entry at the end keeps the array valid for functions without parameters. Signatures
// count only the real ones.
template <class... A>
inline constexpr Parameter parametersOf[] = {parameterOf<A>..., Parameter{}};
template <class R>
inline constexpr const Type* resultOf = &typeOf<std::remove_reference_t<R>>;
// Described as void because PassResult lets a task run on without handing over its value.
template <class T>
inline constexpr const Type* resultOf<Task<T>> = &typeOf<void>;
template <class R, class... A>
inline constexpr Signature signatureOf{parametersOf<A...>, sizeof...(A), resultOf<R>};

// Passes an argument as the function declares it: moves a value made for this call, copies an object passed by value.
template <class A>
decltype(auto) Argument(void* address) {
    using Plain = std::remove_reference_t<A>;
    if constexpr (std::is_reference_v<A> || typeKind<Plain> == Kind::Class)
        return *static_cast<Plain*>(address);
    else
        return std::move(*static_cast<Plain*>(address));
}

template <class T>
inline constexpr bool isTask = false;
template <class T>
inline constexpr bool isTask<Task<T>> = true;

// `R` is given explicitly, so that a reference can be told from a value. A value lives only until
// this call returns, so `take` must be done with its address by then. The const_cast drops const
// from the address, and the last flag reports it instead, also for a pointer to something const.
template <class R>
void PassResult(Results& results, R&& result) {
    using Plain = std::remove_reference_t<R>;
    if constexpr (isTask<Plain>)
        std::move(result).RunDetached();  // scripts can't await, so it runs on by itself
    else
        results.take(results, typeOf<Plain>, const_cast<std::remove_const_t<Plain>*>(&result), std::is_reference_v<R>,
                     std::is_const_v<Plain> || std::is_const_v<std::remove_pointer_t<Plain>>);
}

}  // namespace describing

// `C` is Func<R, A...> or Action<A...>.
template <class C, class R, class... A>
struct CallbackOf {
    template <size_t... I>
    static void CallWith(const C& callback, void** arguments, Results& results, std::index_sequence<I...>) {
        if constexpr (std::is_void_v<R>)
            callback(describing::Argument<A>(arguments[I])...);
        else
            describing::PassResult<R>(results, callback(describing::Argument<A>(arguments[I])...));
    }
    // The callback itself comes first in `arguments`, and its own arguments follow.
    static void Call(const Function&, void** arguments, Results& results) {
        CallWith(*static_cast<const C*>(arguments[0]), arguments + 1, results, std::index_sequence_for<A...>());
    }
    static R CallCallee(CallTarget& target, A&&... arguments) {
        // The opposite direction of Call: C++ calls the callback, and the callee gets the
        // addresses of the arguments. They point into this call, so they are valid only until it
        // returns.
        void* addresses[] = {const_cast<void*>(static_cast<const void*>(&arguments))..., nullptr};
        auto& callee = static_cast<Callee&>(target);
        if constexpr (std::is_void_v<R>) {
            callee.Call(describing::signatureOf<R, A...>, addresses, nullptr);
        } else {
            // Needs a default constructor, and is what the caller gets if the callee writes no
            // result.
            R result{};
            callee.Call(describing::signatureOf<R, A...>, addresses, &result);
            return result;
        }
    }
    static void Make(void* callback, Callee* callee) { *static_cast<C*>(callback) = C(callee, CallCallee); }
    static constexpr CallbackOperations all{
        {describing::parametersOf<A...>, sizeof...(A), describing::resultOf<R>}, Call, Make};
};

}  // namespace pond
