#pragma once
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

// Copies a list for scripts, which can only access the elements of a list if they are shared:
//     c.property("Items", +[](const Settings& settings) { return Shared(settings.Items); });
template <class T>
std::vector<std::shared_ptr<T>> Shared(const std::vector<T>& list) {
    std::vector<std::shared_ptr<T>> copies;
    copies.reserve(list.size());
    for (const T& one : list) copies.push_back(std::make_shared<T>(one));
    return copies;
}

// Returns a pointer that doesn't own the object, for scripts that end before it does.
template <class T>
std::shared_ptr<T> NonOwning(T& object) {
    return {std::shared_ptr<void>(), &object};
}

// Passes scripts an object that C++ only reads, since they don't have const. What a script changes in it, such as the
// price in an item's settings, applies to everything that shares the object.
template <class T>
std::shared_ptr<T> ForScripts(const std::shared_ptr<const T>& shared) {
    return std::const_pointer_cast<T>(shared);
}

// Returns nothing for an empty text, which scripts expect as nil: "" counts as true.
inline std::optional<std::string> OrNothing(const std::string& text) {
    return text.empty() ? std::nullopt : std::optional(text);
}
// Returns nothing for an empty list.
template <class T>
std::optional<std::vector<T>> OrNothing(std::vector<T> list) {
    return list.empty() ? std::nullopt : std::optional(std::move(list));
}

}  // namespace pond
