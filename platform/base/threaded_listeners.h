// Thread-safe listeners. They are called on the thread that calls Notify().
#pragma once
#include <algorithm>
#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "platform/base/namespace.h"

namespace pond {

// Number of listener calls in progress on this thread, for all instances of ThreadedListeners.
inline constinit thread_local int activeListenerCalls = 0;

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
    // Waits until no other thread is calling the listener, so that what it uses can be destroyed. The caller must hold
    // no lock that the listener takes. Inside a listener it doesn't wait, since two may remove each other.
    void Remove(int id) {
        const std::shared_ptr<Entry> removed = Extract(id);
        if (!removed) return;
        removed->isRemoved = true;
        if (activeListenerCalls > 0) return;
        while (const int calls = removed->calls) removed->calls.wait(calls);
    }
    bool IsEmpty() const { return Snapshot()->empty(); }
    // Calls the current listeners. An exception is passed to `failed`, and the remaining listeners are still called.
    template <class F>
    void Notify(const Message& message, F&& failed) const {
        const std::shared_ptr<const All> all = Snapshot();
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
        std::atomic<int> calls = 0;  // active calls
        std::atomic<bool> isRemoved = false;
    };
    // Counts the call before isRemoved is checked, so that Remove() waits for every call that may still run.
    struct Call {
        explicit Call(Entry& called) : entry(called) {
            ++entry.calls;
            ++activeListenerCalls;
        }
        ~Call() {
            --activeListenerCalls;
            if (--entry.calls == 0 && entry.isRemoved) entry.calls.notify_all();
        }
        Call(const Call&) = delete;
        Entry& entry;
    };
    using All = std::vector<std::shared_ptr<Entry>>;

    std::shared_ptr<const All> Snapshot() const {
        const std::lock_guard lock(mutex_);
        return all_;
    }
    std::shared_ptr<Entry> Extract(int id) {
        const std::lock_guard lock(mutex_);
        const auto found = std::ranges::find(*all_, id, &Entry::id);
        if (found == all_->end()) return nullptr;
        std::shared_ptr<Entry> extracted = *found;
        auto changed = std::make_shared<All>(*all_);
        std::erase(*changed, extracted);
        all_ = std::move(changed);
        return extracted;
    }

    mutable std::mutex mutex_;
    std::shared_ptr<const All> all_ = std::make_shared<All>();
    int next_ = 1;
};

}  // namespace pond
