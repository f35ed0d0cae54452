// The engine log: the one place where every message of the program passes. Any thread may write.
// Loggers with names, levels and files stand on it; they listen here.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/base/call_stack.h"

class Owner;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogMessage {
    LogKind kind;
    std::string_view text;
    const CallStack& stack;  // only of errors, asserts and exceptions; of an exception, where it was caught
    const Owner* context;    // the scene object that the message is about, or none
};

void LogInfo(std::string_view text, const Owner* context = nullptr);
void LogWarning(std::string_view text, const Owner* context = nullptr);
void LogError(std::string_view text, const Owner* context = nullptr);
// Logs the exception of a handler, a task or a listener. `where` says whose it was.
void LogException(const std::exception& error, std::string_view where = {}, const Owner* context = nullptr);
// The same for the exception that is being handled, whatever it is. Only inside a catch.
void LogCurrentException(std::string_view where = {}, const Owner* context = nullptr);

// Called for every message on the thread that wrote it. A listener that writes itself isn't called again for that.
int AddLogListener(std::function<void(const LogMessage&)> listener);
void RemoveLogListener(int id);  // no thread calls it any more then: threaded_listeners.h
