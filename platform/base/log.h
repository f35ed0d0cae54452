// The engine log, through which every message of the program goes. Thread-safe. Loggers with names, levels and files
// are built on top of it and listen here.
#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "platform/base/call_stack.h"

namespace pond {

class Owner;

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogMessage {
    LogKind kind;
    std::string_view text;
    const CallStack& stack;  // empty for infos and warnings; for exceptions, where they were caught
    const Owner* context;    // the scene object that the message is about, or null
};

void LogInfo(std::string_view text, const Owner* context = nullptr);
void LogWarning(std::string_view text, const Owner* context = nullptr);
void LogError(std::string_view text, const Owner* context = nullptr);
// Logs an exception that a handler, a task or a listener has thrown. `where` names that function.
void LogException(const std::exception& error, std::string_view where = {}, const Owner* context = nullptr);
// Logs the exception that is currently being handled, of any type. Only inside a catch block.
void LogCurrentException(std::string_view where = {}, const Owner* context = nullptr);

// The listener is called for every message, on the thread that logs it, except for those that listeners log.
int AddLogListener(std::function<void(const LogMessage&)> listener);
void RemoveLogListener(int id);  // returns when no thread is calling the listener any more: see threaded_listeners.h

}  // namespace pond
