// Every message of the program, with repeats told as one line: a failure that happens in every frame fills no file. For
// log files and crash reports; whoever wants each message asks platform/base/log.h.
#pragma once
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
    // Begins to listen; a second time does nothing. What is said before anybody wants to know is told to the first who does.
    static void Init();
    // Called on the thread that logged. What a listener logs itself is only printed.
    static int AddListener(std::function<void(const CapturedMessage&)> listener);
    static void RemoveListener(int id);  // like RemoveLogListener
};

}  // namespace DeduzUrazod
