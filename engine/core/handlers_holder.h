// Callbacks by name. A stored timer can't store a function, so it stores a name; the feature that owns the timer
// registers the function here at each start. A name without a handler is no error: the timer then counts missed calls.
//     HandlersHolder::Instance().AddHandler("energy", Action<int>(*this, &Player::AddEnergy));
#pragma once
#include <array>
#include <map>
#include <string>
#include <variant>

#include "platform/types/types.h"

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

    // Returns whether there was a handler. Throws std::bad_variant_access if the handler takes other arguments;
    // those of scripts take any.
    template <class... Args>
    bool CallAction(const std::string& name, Args... args) {
        const auto found = handlers_.find(name);
        if (found == handlers_.end()) return false;
        const auto* ofScript = std::get_if<ScriptHandler>(&found->second);
        if (!ofScript) return Call(std::get<Action<Args...>>(found->second), args...);
        const std::array<Value, 2> values{args...};
        return Call(*ofScript, values[0], values[1]);
    }

  private:
    using ScriptHandler = Action<Value, Value>;
    using Handler = std::variant<Action<>, Action<int>, Action<int, int>, ScriptHandler>;
    void Add(const std::string& name, const Handler& handler);
    template <class... A>
    static bool Call(const Action<A...>& handler, const A&... arguments) {
        if (!handler.CanBeCalled()) return false;
        handler(arguments...);
        return true;
    }

    std::map<std::string, Handler> handlers_;
};

}  // namespace DeduzUrazod
