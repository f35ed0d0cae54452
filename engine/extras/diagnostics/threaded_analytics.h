#pragma once
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/analytics.h"

namespace DeduzUrazod {

// For slow providers: events are sent on a separate thread. Register all providers before the first event.
class AnalyticsManagerThreaded final : public AnalyticsManager {
  public:
    AnalyticsManagerThreaded();
    ~AnalyticsManagerThreaded() override;  // waits until all queued events are sent
    void Send(AnalyticsEvent event) override;

  private:
    void Work();

    std::mutex mutex_;
    std::condition_variable eventQueued_;
    std::deque<AnalyticsEvent> events_;
    bool isEnding_ = false;
    std::thread thread_;
};

}  // namespace DeduzUrazod
