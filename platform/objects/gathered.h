// Calling handlers of many components in the right order, while the handlers may destroy any of them.
#pragma once
#include <algorithm>
#include <cstddef>
#include <span>
#include <vector>

#include "platform/base/frame.h"
#include "platform/objects/component.h"

namespace pond {

// Stable sort by execution order. Most components have the same order, so this hardly ever moves anything.
inline void SortByOrder(std::span<Component*> components) {
    const auto order = [](const Component* component) { return component->ExecutionOrder(); };
    for (auto next = components.begin(); next != components.end(); ++next) {
        if (next == components.begin() || order(next[-1]) <= order(*next)) continue;
        const auto position = std::ranges::upper_bound(components.begin(), next, order(*next), {}, order);
        std::rotate(position, next, next + 1);
    }
}

// A list of components to call, which stays valid whatever those calls destroy. Nested lists share one vector as a
// stack, so that switching objects on and off allocates nothing.
class Gathered {
  public:
    Gathered() : begin_(Stack().size()) {}
    Gathered(const Gathered&) = delete;
    ~Gathered() { Stack().resize(begin_); }

    void Add(Component* component) { Stack().push_back(component); }
    // Calls `call` for each component, in execution order.
    template <class F>
    void ForEach(F&& call) {
        SortByOrder(std::span(Stack()).subspan(begin_));
        for (size_t i = begin_, end = Stack().size(); i < end; ++i) call(*Stack()[i]);
    }

  private:
    static std::vector<Component*>& Stack() {
        static std::vector<Component*>& stack = *new std::vector<Component*>;
        return stack;
    }
    DeferredFrees untilReturn_;
    size_t begin_;
};

}  // namespace pond
