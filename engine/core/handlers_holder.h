// Callbacks by name. A stored timer can't store a function, so it stores a name; the feature that owns the timer
// registers the function here at each start. A name without a handler is no error: the timer then counts missed calls.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <variant>

#include "platform/base/owner.h"

namespace DeduzUrazod {

class HandlersHolder : public Owner {
  public:
    using Handler = std::variant<std::function<void()>, std::function<void(int)>, std::function<void(int, int)>>;

    static HandlersHolder& Instance();
    static void DestroyObject();  // called at the end of a run, so that each start begins with an empty registry

    // Keeps the first handler of a name; a second one is rejected and logged as an error.
    void AddHandler(const std::string& name, Handler handler);
    void RemoveHandler(const std::string& name);
    static void Describe();

    // Returns whether there was a handler. Throws std::bad_variant_access if the handler takes other arguments.
    template <class... Args>
    bool CallAction(const std::string& name, Args... args) {
        auto found = handlers_.find(name);
        if (found == handlers_.end()) return false;
        auto handler = std::get<std::function<void(Args...)>>(found->second);  // copied, since it may remove itself
        handler(args...);
        return true;
    }

  private:
    std::map<std::string, Handler> handlers_;
};

}  // namespace DeduzUrazod
