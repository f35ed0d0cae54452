// Captures all log messages for log files and crash reports. Repeated messages are summarized in one line, so that an
// error in every frame doesn't fill the files. To receive every single message, use platform/base/log.h.
#pragma once
#include <functional>
#include <string_view>

#include "platform/base/log.h"
#include "platform/base/time.h"

namespace DeduzUrazod {

struct CapturedMessage {
    LogKind kind;
    std::string_view text;
    const CallStack& stack;  // only of errors, asserts and exceptions
    DateTime time;           // UTC
    bool isMainThread;
};

struct LogMessageHandler {
    // Starts capturing; further calls only log that it is initialized. Earlier messages are delivered to the first
    // listener.
    static void Init();
    // Listeners are called on the logging thread. What a listener logs itself is only printed.
    static int AddListener(std::function<void(const CapturedMessage&)> listener);
    static void RemoveListener(int id);  // afterwards no thread calls the listener any more
};

}  // namespace DeduzUrazod
