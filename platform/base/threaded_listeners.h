// Listeners that any thread may call, add and remove. Each is called on the thread that tells.
#pragma once
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

template <class Message>
class ThreadedListeners {
  public:
    using Listener = std::function<void(const Message&)>;

    int Add(Listener listener) {
        const std::lock_guard lock(mutex_);
        auto changed = std::make_shared<All>(*all_);
        changed->emplace_back(next_, std::move(listener));
        all_ = std::move(changed);
        return next_++;
    }
    void Remove(int id) {
        const std::lock_guard lock(mutex_);
        auto changed = std::make_shared<All>(*all_);
        std::erase_if(*changed, [id](const auto& entry) { return entry.first == id; });
        all_ = std::move(changed);
    }
    bool IsEmpty() const { return Now()->empty(); }
    // Calls the listeners of this moment. An exception goes to `failed`, and the next is called.
    template <class F>
    void Tell(const Message& message, F&& failed) const {
        const std::shared_ptr<const All> all = Now();
        for (const auto& [id, listener] : *all) {
            try {
                listener(message);
            } catch (const std::exception& error) {
                failed(error);
            }
        }
    }

  private:
    using All = std::vector<std::pair<int, Listener>>;
    std::shared_ptr<const All> Now() const {
        const std::lock_guard lock(mutex_);
        return all_;
    }

    mutable std::mutex mutex_;
    std::shared_ptr<const All> all_ = std::make_shared<All>();
    int next_ = 1;
};
