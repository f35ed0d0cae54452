/*
 * Builds analytics events with unique keys and delivers them to the registered providers on the
 * main thread. Send() on another thread queues a copy of the event in the dispatcher, which calls
 * Send() again on the main thread. There Complete() can add to the event before SendToProviders()
 * passes it on and logs it. A mutex guards the dispatcher's queue, but nothing guards the list of
 * providers and the log level.
 */
#include "engine/core/analytics.h"

#include <fmt/format.h>

#include <chrono>
#include <deque>
#include <mutex>
#include <stdexcept>

#include "platform/base/format.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {
namespace {

// Throws before it changes the list, so a rejected value leaves the event as it was. After
// "Level", the key "level" is rejected too.
template <class T>
void Add(std::vector<std::pair<std::string, T>>& values, const std::string& key, T value) {
    const auto isSame = [&](const auto& value) { return EqualIgnoringCase(value.first, key); };
    if (std::ranges::any_of(values, isSame))
        throw std::invalid_argument(fmt::format("The event already has a value for '{}'", key));
    values.emplace_back(key, std::move(value));
}

// typeid of the reference gives the object's own class, not the interface, so two instances of one
// class have the same name.
std::string NameOf(const IAnalyticsProvider& provider) { return ClassName(typeid(provider)); }

// Runs what other threads have queued on the main thread, but stops for the frame once that has taken 100 ms.
class VortaDispatcher {
  public:
    void Enqueue(Action<> action) {
        const std::lock_guard lock(mutex_);
        queue_.push_back(std::move(action));
        // Only the first action schedules Run(); later ones just join the queue while the flag is
        // set.
        if (!std::exchange(isScheduled_, true)) RunOnMainThread({[this] { Run(); }});
    }

  private:
    using Clock = std::chrono::steady_clock;

    Action<> Next() {
        const std::lock_guard lock(mutex_);
        if (queue_.empty()) {
            // Cleared under the same lock that saw the empty queue. Otherwise an action queued in
            // between would find the flag still set, and nobody would run it.
            isScheduled_ = false;
            return {};
        }
        Action<> next = std::move(queue_.front());
        queue_.pop_front();
        return next;
    }
    void Run() {
        const Clock::time_point end = Clock::now() + std::chrono::milliseconds(100);
        while (const Action<> next = Next()) {
            try {
                // Runs without the lock, so an action may queue others. If an exception left the
                // loop, isScheduled_ would stay true and no later action would be run.
                next();
            } catch (...) {
                LogCurrentException("VortaDispatcher");
            }
            // Checked only after an action, so each Run() makes progress. With actions of 60 ms,
            // the second ends at 120 ms and the others wait for the next Run().
            if (Clock::now() <= end) continue;
            LogWarning("VortaDispatcher: Action time exceed 100ms!");
            // isScheduled_ stays true, so Enqueue() doesn't schedule a second Run() beside this
            // one.
            return RunOnMainThread({[this] { Run(); }});
        }
    }

    std::mutex mutex_;
    std::deque<Action<>> queue_;
    bool isScheduled_ = false;
};

VortaDispatcher& TheDispatcher() {
    // Never deleted, so the pointers captured by scheduled actions stay valid until the process
    // ends.
    static VortaDispatcher& dispatcher = *new VortaDispatcher;
    return dispatcher;
}

}  // namespace

AnalyticsEvent::AnalyticsEvent(std::shared_ptr<IInAppProduct> product) : product_(std::move(product)) {
    // Tests the member, because the parameter has been moved from.
    if (!product_) throw std::invalid_argument("product");
}

AnalyticsEvent& AnalyticsEvent::AddAttribute(const std::string& key, std::string value) {
    Add(attributes_, key, std::move(value));
    return *this;
}
AnalyticsEvent& AnalyticsEvent::AddMetric(const std::string& key, double value) {
    Add(metrics_, key, value);
    return *this;
}

template <class T>
static T Find(const std::vector<std::pair<std::string, T>>& values, std::string_view key) {
    const auto found = std::ranges::find_if(values, [&](const auto& one) { return EqualIgnoringCase(one.first, key); });
    return found == values.end() ? T() : found->second;
}
std::string AnalyticsEvent::Attribute(std::string_view key) const { return Find(attributes_, key); }
double AnalyticsEvent::Metric(std::string_view key) const { return Find(metrics_, key); }

std::string AnalyticsEvent::ToString() const {
    return product_ ? "PurchaseAnalyticsEvent" : fmt::format("AnalyticsEvent \"{}\"", name_);
}

void AnalyticsManager::Register(std::shared_ptr<IAnalyticsProvider> provider) {
    // The provider must not be null. A second one of the same class is logged and dropped, and the
    // first stays.
    const std::string name = NameOf(*provider);
    const auto isSame = [&](const auto& registered) { return NameOf(*registered) == name; };
    if (std::ranges::any_of(providers_, isSame))
        return LogError("{}: Provider instance {} is already registered!", ToString(), name);
    providers_.push_back(std::move(provider));
}

void AnalyticsManager::Send(AnalyticsEvent event) {
    if (!IsMainThread()) return TheDispatcher().Enqueue({*this, [this, event] { Send(event); }});
    Complete(event);
    SendToProviders(event);
}

void AnalyticsManager::SendToProviders(const AnalyticsEvent& event) {
    // The test comes before the decrement: three providers give 2, 1, 0, and none gives no pass,
    // without wrapping below zero.
    for (size_t i = providers_.size(); i-- > 0;) {
        try {
            providers_[i]->Send(event);
        } catch (...) {
            LogCurrentException(fmt::format("{}: {} provider exception", ToString(), NameOf(*providers_[i])));
        }
    }
    if (logLevel_ == AnalyticsLogLevel::None) return;
    std::string text = event.ToString();
    if (logLevel_ == AnalyticsLogLevel::EventNameWithPayload) {
        for (const auto& [key, value] : event.Attributes()) text += fmt::format("\n{} = {}", key, value);
        for (const auto& [key, value] : event.Metrics()) text += fmt::format("\n{} = {}", key, NumberToText(value));
    }
    LogInfo("{}: {}", ToString(), text);
}

}  // namespace DeduzUrazod
