/*
 * Passes the messages of the log on to listeners, with the time and whether they came from the
 * main thread. Take() completes a message, the filter holds back repeats, and Notify() delivers
 * what is left, or stores it while there is no listener. Messages may come from several threads,
 * so the filter and the store have a mutex each, and neither is held while a listener runs.
 */
#include "engine/logging/log_capture.h"

#include <fmt/format.h>

#include <cmath>
#include <optional>

#include "platform/base/owner.h"
#include "platform/base/texts.h"
#include "platform/base/threaded_listeners.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// A copy of a message, which outlives the call.
struct MessageCopy {
    LogKind kind = LogKind::Error;
    std::string text;
    CallStack stack;
    DateTime time;
    bool isMainThread = false;

    void Keep(const CapturedMessage& message) {
        kind = message.kind;
        text = message.text;
        stack = message.stack;
        time = message.time;
        isMainThread = message.isMainThread;
    }
    CapturedMessage Get() const { return {kind, text, stack, time, isMainThread}; }
};

// Messages are equal when kind, text and main-thread flag agree; time and stack don't count. There
// is no timer: what was held back is reported when the next message passes.
class RepeatFilter {
  public:
    // Returns false if the message is a repeat to be suppressed. `before` receives what must be reported first: a
    // summary of the suppressed repeats, or the repeat itself if there was only one.
    bool Passes(const CapturedMessage& message, std::optional<MessageCopy>& before) {
        const std::lock_guard lock(mutex_);
        const bool isRepeat =
            message.kind == last_.kind && message.isMainThread == last_.isMainThread && message.text == last_.text;
        if (isRepeat && repeats_ == 0) firstRepeat_ = message.time;
        // The absolute value allows for a clock that was set back between two messages.
        const double seconds = std::abs((message.time - firstRepeat_).TotalSeconds());
        // The first two repeats are held back however late they come, so a summary covers at least
        // two lines. Later ones are held back until maxSilence has gone by since the first. With
        // repeats at 1, 2, 10 and 17 s, the last one passes, after a summary of 3 lines.
        if (isRepeat && (repeats_ < 2 || seconds <= maxSilence)) {
            ++repeats_;
            return false;
        }
        if (isRepeat) {
            before = Summary(fmt::format("{}s", maxSilence), message.time);
        } else {
            // The old message must be read before Keep() overwrites it. A single repeat is
            // reported as itself. With repeats at 1, 2 and 10 s and another message at 12 s, the
            // summary is "identical 3 lines in 11.00s".
            if (repeats_ == 1) before = last_;
            if (repeats_ > 1) before = Summary(fmt::format("{:.2f}s", seconds), last_.time);
            last_.Keep(message);
        }
        repeats_ = 0;
        return true;
    }

  private:
    static constexpr double maxSilence = 15;

    MessageCopy Summary(std::string_view duration, DateTime time) const {
        // A summary of errors is just a warning, so it doesn't look like one more error.
        return {.kind = last_.kind == LogKind::Log ? LogKind::Log : LogKind::Warning,
                .text = fmt::format("identical {} lines in {}", repeats_, duration),
                .time = time,
                .isMainThread = last_.isMainThread};
    }

    std::mutex mutex_;
    MessageCopy last_;
    int repeats_ = 0;  // suppressed repeats of the last message
    DateTime firstRepeat_;
};

// Never freed: other threads may still be logging while the process exits.
struct Capture {
    ThreadedListeners<CapturedMessage> listeners;
    RepeatFilter filter;

    void Take(const LogMessage& message) {
        const DateTime now = TheEnvironment().UtcNow();
        // A message of nothing but blanks says nothing about its source, so it is replaced by an
        // assert with the call stack of this place.
        if (!Trimmed(message.text).empty())
            return Filter({message.kind, message.text, message.stack, now, IsMainThread()});
        // Indexed by LogKind, so the order must be that of the enumeration, and a new kind needs
        // an entry here.
        static constexpr std::string_view kinds[] = {"Error", "Assert", "Warning", "Log", "Exception"};
        const std::string text = fmt::format("{}An empty log string detected and call stack will be generated",
                                             kinds[static_cast<size_t>(message.kind)]);
        Filter({LogKind::Assert, text, CallStack::Here(), now, IsMainThread()});
    }
    void Filter(const CapturedMessage& message) {
        std::optional<MessageCopy> before;
        if (!filter.Passes(message, before)) return;
        // The filter's lock is released by now, so a listener may log something itself. The report
        // on earlier repeats goes out before the message that ended them.
        if (before) Notify(before->Get());
        Notify(message);
    }
    void Notify(const CapturedMessage& message) {
        // This is also the case after the last listener has been removed, and messages are then
        // stored for the next one.
        if (listeners.IsEmpty()) return Keep(message);
        listeners.Notify(message, [](const std::exception& error) { LogException(error, "Log listener"); });
    }
    int Add(std::function<void(const CapturedMessage&)> listener) {
        std::vector<MessageCopy> before;
        {
            const std::lock_guard lock(mutex);
            // Emptied under the lock but replayed outside it, so a listener that logs can't block
            // on this mutex. The stored messages go to one listener only; those added later find
            // the store empty.
            before.swap(early);
        }
        for (const MessageCopy& message : before) listener(message.Get());
        return listeners.Add(std::move(listener));
    }

  private:
    void Keep(const CapturedMessage& message) {
        constexpr size_t maxMessages = 200;
        const std::lock_guard lock(mutex);
        // The oldest 200 are kept, and further ones are dropped.
        if (early.size() < maxMessages) early.emplace_back().Keep(message);
    }

    std::mutex mutex;
    std::vector<MessageCopy> early;  // messages before the first listener
};
Capture& TheCapture() {
    static auto& capture = *new Capture;
    return capture;
}

}  // namespace

void LogMessageHandler::Init() {
    // The static variable registers the listener once, however often Init() is called.
    static const int listener = AddLogListener([](const LogMessage& message) { TheCapture().Take(message); });
    (void)listener;
    LogInfo("LogMessageHandler: Initialized");
}

int LogMessageHandler::AddListener(std::function<void(const CapturedMessage&)> listener) {
    return TheCapture().Add(std::move(listener));
}
void LogMessageHandler::RemoveListener(int id) { TheCapture().listeners.Remove(id); }

}  // namespace DeduzUrazod
