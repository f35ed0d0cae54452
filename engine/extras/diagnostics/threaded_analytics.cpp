/*
 * Queues events under a mutex and sends them one at a time, in order of arrival, on a worker
 * thread that the destructor ends and joins.
 */
#include "engine/extras/diagnostics/threaded_analytics.h"

#include <utility>

namespace DeduzUrazod {

AnalyticsManagerThreaded::AnalyticsManagerThreaded() : thread_([this] { Work(); }) {}

AnalyticsManagerThreaded::~AnalyticsManagerThreaded() {
    {
        const std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    eventQueued_.notify_one();
    thread_.join();
}

void AnalyticsManagerThreaded::Send(AnalyticsEvent event) {
    {
        const std::lock_guard lock(mutex_);
        events_.push_back(std::move(event));
    }
    eventQueued_.notify_one();
}

void AnalyticsManagerThreaded::Work() {
    std::unique_lock lock(mutex_);
    while (true) {
        eventQueued_.wait(lock, [this] { return isEnding_ || !events_.empty(); });
        // An empty queue after the wait means the end, so events still queued at destruction are
        // sent first.
        if (events_.empty()) return;
        const AnalyticsEvent event = std::move(events_.front());
        events_.pop_front();
        // Unlocked while sending, so Send() doesn't wait for slow providers.
        lock.unlock();
        SendToProviders(event);
        lock.lock();
    }
}

}  // namespace DeduzUrazod
