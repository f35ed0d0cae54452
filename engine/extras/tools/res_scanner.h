// Calls a function for each component of certain classes below some objects.
//     ResScanner().AddTypeHandler<Image>(CountImage).AddTypeHandler<Text>(CountText).ScanChilds(scene.Roots());
#pragma once
#include <fmt/format.h>

#include <functional>
#include <stdexcept>
#include <typeinfo>
#include <utility>
#include <vector>

#include "platform/objects/object.h"

namespace DeduzUrazod {

class ResScanner {
  public:
    // Throws std::invalid_argument if the class already has a handler.
    template <class T>
    ResScanner& AddTypeHandler(std::function<void(T&)> action) {
        for (const auto& [type, handler] : handlers_) {
            if (*type == typeid(T))
                throw std::invalid_argument(fmt::format("Handler for type \"{}\" exist", ClassName(typeid(T))));
        }
        handlers_.emplace_back(&typeid(T), [action = std::move(action)](const Object& object) {
            if (T* component = object.Get<T>()) action(*component);
        });
        return *this;
    }

    // Begins with the roots themselves. For each object, calls the handlers in the order in which they were added.
    void ScanChilds(const std::vector<Object*>& roots) const {
        for (Object* object : roots) {
            for (const auto& [type, handler] : handlers_) handler(*object);
            const auto children = object->Children();
            ScanChilds({children.begin(), children.end()});
        }
    }

  private:
    std::vector<std::pair<const std::type_info*, std::function<void(const Object&)>>> handlers_;
};

}  // namespace DeduzUrazod
