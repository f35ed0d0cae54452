// Callbacks by name. A stored timer can't store a function, so it stores a name; the feature that owns the timer
// registers the function here at each start. A name without a handler is no error: the timer then counts missed calls.
//     HandlersHolder::Instance().AddHandler("energy", Action<int>(*this, &Player::AddEnergy));
#pragma once
#include <map>
#include <string>
#include <variant>

#include "platform/base/action.h"

namespace DeduzUrazod {

class HandlersHolder : public Owner {
  public:
    static HandlersHolder& Instance();
    static void DestroyObject();  // called at the end of a run, so that each start begins with an empty registry

    // Keeps the first handler of a name until its owner is destroyed; a second one is rejected and logged as an error.
    template <class... A>
    void AddHandler(const std::string& name, const Action<A...>& handler) {
        Add(name, handler);
    }
    void RemoveHandler(const std::string& name);
    static void Describe();

    // Returns whether there was a handler. Throws std::bad_variant_access if the handler takes other arguments.
    template <class... Args>
    bool CallAction(const std::string& name, Args... args) {
        const auto found = handlers_.find(name);
        if (found == handlers_.end()) return false;
        const auto& handler = std::get<Action<Args...>>(found->second);
        if (!handler.CanBeCalled()) return false;
        handler(args...);
        return true;
    }

  private:
    using Handler = std::variant<Action<>, Action<int>, Action<int, int>>;
    void Add(const std::string& name, const Handler& handler);

    std::map<std::string, Handler> handlers_;
};

}  // namespace DeduzUrazod
