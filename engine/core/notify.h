// Raises events whose listeners may be scripts. Their errors are logged, but can't stop the caller.
#pragma once
#include <exception>

#include "engine/core/events.h"

namespace DeduzUrazod {

template <class... A, class... B>
void Notify(const Event<A...>& event, const B&... arguments) {
    try {
        event.Raise(arguments...);
    } catch (const std::exception&) {  // logged already
    }
}
template <class... A, class... B>
void Notify(Events::TavroOneTimeEvent<A...>& event, const B&... arguments) {
    try {
        event.Invoke(arguments...);
    } catch (const std::exception&) {  // logged already
    }
}

}  // namespace DeduzUrazod
