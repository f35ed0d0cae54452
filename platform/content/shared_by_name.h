// Objects that are loaded once and shared by all their users. A request during an asynchronous load shares that load.
#pragma once
#include <algorithm>
#include <cstddef>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "platform/base/task.h"
#include "platform/base/texts.h"

namespace pond {

template <class T>
class SharedByName final : public Owner {
  public:
    using Thing = std::shared_ptr<const T>;
    using Loader = std::function<Thing()>;  // called on any thread

    // Returns null if it can't be loaded; the next call tries again.
    Thing Get(const std::string& name, const Loader& load) {
        Thing loaded = Find(name);
        return loaded ? loaded : Remember(name, load());
    }
    Task<Thing> GetAsync(const std::string& name, Loader load) {
        if (const auto begun = loading_.find(name); begun != loading_.end()) return begun->second;
        Task<Thing> task = LoadOnThread(name, std::move(load));
        if (!task.IsDone()) loading_.emplace(name, task);
        return task;
    }
    size_t Count() const {
        return static_cast<size_t>(std::ranges::count_if(loaded_, [](auto& one) { return !one.second.expired(); }));
    }

  private:
    Thing Find(const std::string& name) const {
        const auto found = loaded_.find(name);
        return found == loaded_.end() ? nullptr : found->second.lock();
    }
    Thing Remember(const std::string& name, Thing thing) {
        std::erase_if(loaded_, [](const auto& one) { return one.second.expired(); });
        if (thing) loaded_[name] = thing;
        return thing;
    }
    Task<Thing> LoadOnThread(std::string name, Loader load) {
        if (Thing existing = Find(name)) co_return existing;
        struct Loading {
            SharedByName& all;
            const std::string& name;
            ~Loading() { all.loading_.erase(name); }
        } const loading{*this, name};
        const Thing loaded = co_await Background(std::move(load));
        // A call of Get() may have loaded it meanwhile.
        co_return Get(name, [&] { return loaded; });
    }

    std::map<std::string, std::weak_ptr<const T>, LessIgnoringCase> loaded_;
    std::map<std::string, Task<Thing>, LessIgnoringCase> loading_;
};

}  // namespace pond
