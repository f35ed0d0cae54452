// Handlers by name. A stored timer can't keep a function, so it names one; the feature that owns the timer adds the
// function here at each start. Names without a handler are normal: the caller counts on.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <variant>

namespace DeduzUrazod {

class HandlersHolder {
  public:
    using Handler = std::variant<std::function<void()>, std::function<void(int)>, std::function<void(int, int)>>;

    static HandlersHolder& Instance();
    static void DestroyObject();  // every start begins with an empty one

    // The first handler of a name stays; a second one is an error line.
    void AddHandler(const std::string& name, Handler handler);
    void RemoveHandler(const std::string& name);

    // Whether there was one. A handler that takes other arguments is a mistake in the program: std::bad_variant_access.
    template <class... Args>
    bool CallAction(const std::string& name, Args... args) {
        auto found = handlers_.find(name);
        if (found == handlers_.end()) return false;
        auto handler = std::get<std::function<void(Args...)>>(found->second);  // a copy: it may remove itself
        handler(args...);
        return true;
    }

  private:
    std::map<std::string, Handler> handlers_;
};

}  // namespace DeduzUrazod
