// Named loggers. Each class that logs has its own:
//     static const VortaLog log = LogManager::GetLogger("Board");
//     log.Info("ready");  log.Error("{} of {}", done, all);
// A message is written if its type is at least as severe as the level of the call, so a caller that expects a failure
// passes LogLevel::Mute. The level comes first: log.Error(level, "There is no {}", name). Only messages that are
// written are formatted. Thread-safe.
#pragma once
#include <concepts>
#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/log.h"
#include "platform/base/owner.h"

namespace DeduzUrazod {

enum class LogLevel { Info = 0, Warning = 1, Error = 2, Mute = 3 };
enum class LogType { Info = 0, Warning = 1, Error = 2 };

class VortaLog {
  public:
    VortaLog(std::string_view name, std::optional<LogLevel> forcedLevel = {});

    template <class... Args>
    void Info(LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Info, LogLevel::Info, nullptr, text, fmt::make_format_args(arguments...));
    }
    template <class... Args>
    void Warning(LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Warning, LogLevel::Info, nullptr, text, fmt::make_format_args(arguments...));
    }
    template <class... Args>
    void Error(LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Error, LogLevel::Info, nullptr, text, fmt::make_format_args(arguments...));
    }
    void Error(const std::exception& error) const { Error(error.what()); }

    // For functions that receive the level from their own caller.
    template <class... Args>
    void Info(LogLevel level, LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Info, level, nullptr, text, fmt::make_format_args(arguments...));
    }
    template <class... Args>
    void Warning(LogLevel level, LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Warning, level, nullptr, text, fmt::make_format_args(arguments...));
    }
    template <class... Args>
    void Error(LogLevel level, LogText<Args...> text, Args&&... arguments) const {
        Send(LogType::Error, level, nullptr, text, fmt::make_format_args(arguments...));
    }

    // `write` appends the text of the message, without the logger's name. It is only called if the message is written.
    template <std::invocable<std::string&> F>
    void Info(LogLevel level, const F& write) const {
        SendBuilt(LogType::Info, level, write);
    }
    template <std::invocable<std::string&> F>
    void Warning(LogLevel level, const F& write) const {
        SendBuilt(LogType::Warning, level, write);
    }
    template <std::invocable<std::string&> F>
    void Error(LogLevel level, const F& write) const {
        SendBuilt(LogType::Error, level, write);
    }

    // `context` is the object that the message is about, or null.
    void Send(LogType type, LogLevel level, const Owner* context, fmt::string_view text,
              fmt::format_args arguments = {}) const;
    bool Passes(LogType type, LogLevel level) const {
        return static_cast<int>(type) >= static_cast<int>(forcedLevel_.value_or(level));
    }
    const std::string& Prefix() const { return prefix_; }
    std::optional<LogLevel> ForcedLogLevel() const { return forcedLevel_; }

  private:
    template <class F>
    void SendBuilt(LogType type, LogLevel level, const F& write) const {
        if (!Passes(type, level)) return;
        std::string text;
        write(text);
        WriteLog(KindOf(type), nullptr, text);
    }
    static LogKind KindOf(LogType type);

    std::string prefix_;
    std::optional<LogLevel> forcedLevel_;  // overrides the level of every call, in both directions
};

namespace LogManager {
inline VortaLog GetLogger(std::string_view name, std::optional<LogLevel> forcedLevel = {}) {
    return {name, forcedLevel};
}
// Names the logger after a class.
template <class T>
VortaLog GetLogger(std::optional<LogLevel> forcedLevel = {}) {
    return {ClassName(typeid(T)), forcedLevel};
}
}  // namespace LogManager

}  // namespace DeduzUrazod
