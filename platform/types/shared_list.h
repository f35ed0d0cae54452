#pragma once
#include <memory>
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

}  // namespace pond
