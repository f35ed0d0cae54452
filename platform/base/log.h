// The engine log, through which every message of the program goes. Thread-safe. Loggers with names, levels and files
// are built on top of it and listen here.
#pragma once
#include <fmt/core.h>

#include <exception>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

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

// A text, or a format if arguments follow. The compiler checks formats.
template <class... Args>
using LogText = std::conditional_t<sizeof...(Args) == 0, std::string_view, fmt::format_string<Args...>>;
// Never throws. If the arguments can't be formatted, returns the format and the reason.
std::string FormatLog(fmt::string_view text, fmt::format_args arguments);
// `wrappers`: how many of the calling functions belong to a logger, and aren't part of the call stack.
void WriteLog(LogKind kind, const Owner* context, fmt::string_view text, fmt::format_args arguments = {},
              int wrappers = 0);

// Each function takes a text, or a format and its arguments. A message about a scene object begins with that object:
//     LogError("{} of {} pictures are missing", missing, all);
//     LogError(this, "There is no picture");
template <class... Args>
void LogInfo(LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Log, nullptr, text, fmt::make_format_args(arguments...));
}
template <class... Args>
void LogInfo(const Owner* context, LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Log, context, text, fmt::make_format_args(arguments...));
}
template <class... Args>
void LogWarning(LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Warning, nullptr, text, fmt::make_format_args(arguments...));
}
template <class... Args>
void LogWarning(const Owner* context, LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Warning, context, text, fmt::make_format_args(arguments...));
}
template <class... Args>
void LogError(LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Error, nullptr, text, fmt::make_format_args(arguments...));
}
template <class... Args>
void LogError(const Owner* context, LogText<Args...> text, Args&&... arguments) {
    WriteLog(LogKind::Error, context, text, fmt::make_format_args(arguments...));
}

// Logs an exception that a handler, a task or a listener has thrown. `where` names that function.
void LogException(const std::exception& error, std::string_view where = {}, const Owner* context = nullptr);
// Logs the exception that is currently being handled, of any type. Only inside a catch block.
void LogCurrentException(std::string_view where = {}, const Owner* context = nullptr);

// The listener is called for every message, on the thread that logs it, except for those that listeners log.
int AddLogListener(std::function<void(const LogMessage&)> listener);
void RemoveLogListener(int id);  // returns when no thread is calling the listener any more: see threaded_listeners.h

}  // namespace pond
