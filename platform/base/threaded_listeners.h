// Listeners that any thread may call, add and remove. Each is called on the thread that tells.
#pragma once
#include <algorithm>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

// How many calls of listeners, of whatever kind, this thread is within.
inline constinit thread_local int listenersAround = 0;

template <class Message>
class ThreadedListeners {
  public:
    using Listener = std::function<void(const Message&)>;

    int Add(Listener listener) {
        const std::lock_guard lock(mutex_);
        auto changed = std::make_shared<All>(*all_);
        changed->push_back(std::make_shared<Entry>(next_, std::move(listener)));
        all_ = std::move(changed);
        return next_++;
    }
    // Waits until no other thread is within this listener: what it uses may go then. Whoever removes it holds no lock that
    // it takes. Only inside a listener nothing is waited for, since two may remove each other.
    void Remove(int id) {
        const std::shared_ptr<Entry> removed = TakeOut(id);
        if (!removed) return;
        removed->isRemoved = true;
        if (listenersAround > 0) return;
        while (const int calls = removed->calls) removed->calls.wait(calls);
    }
    bool IsEmpty() const { return Now()->empty(); }
    // Calls the listeners of this moment. An exception goes to `failed`, and the next is called.
    template <class F>
    void Tell(const Message& message, F&& failed) const {
        const std::shared_ptr<const All> all = Now();
        for (const std::shared_ptr<Entry>& entry : *all) {
            const Call call(*entry);
            if (entry->isRemoved) continue;
            try {
                entry->listener(message);
            } catch (const std::exception& error) {
                failed(error);
            }
        }
    }

  private:
    struct Entry {
        const int id;
        const Listener listener;
        std::atomic<int> calls = 0;  // that are going on
        std::atomic<bool> isRemoved = false;
    };
    // Counts before it is asked whether the listener was removed, so that Remove() sees whoever still calls it.
    struct Call {
        explicit Call(Entry& called) : entry(called) { ++entry.calls, ++listenersAround; }
        ~Call() {
            --listenersAround;
            if (--entry.calls == 0 && entry.isRemoved) entry.calls.notify_all();
        }
        Call(const Call&) = delete;
        Entry& entry;
    };
    using All = std::vector<std::shared_ptr<Entry>>;

    std::shared_ptr<const All> Now() const {
        const std::lock_guard lock(mutex_);
        return all_;
    }
    std::shared_ptr<Entry> TakeOut(int id) {
        const std::lock_guard lock(mutex_);
        const auto found = std::ranges::find(*all_, id, &Entry::id);
        if (found == all_->end()) return nullptr;
        std::shared_ptr<Entry> taken = *found;
        auto changed = std::make_shared<All>(*all_);
        std::erase(*changed, taken);
        all_ = std::move(changed);
        return taken;
    }

    mutable std::mutex mutex_;
    std::shared_ptr<const All> all_ = std::make_shared<All>();
    int next_ = 1;
};
