// Named loggers. Each class that logs has its own:
//     static const VortaLog log = LogManager::GetLogger("Board");
//     log.Info("ready");  log.ErrorFormat("{} of {}", done, all);
// A message is written if its type is at least as severe as the level of the call, so a caller that expects a failure
// passes LogLevel::Mute. Only messages that are written are formatted. Thread-safe.
#pragma once
#include <fmt/format.h>

#include <concepts>
#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/owner.h"

namespace DeduzUrazod {

enum class LogLevel { Info = 0, Warning = 1, Error = 2, Mute = 3 };
enum class LogType { Info = 0, Warning = 1, Error = 2 };

class VortaLog {
  public:
    VortaLog(std::string_view name, std::optional<LogLevel> forcedLevel = {});

    void Info(std::string_view message, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        Send(LogType::Info, message, level, context);
    }
    void Warning(std::string_view message, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        Send(LogType::Warning, message, level, context);
    }
    void Error(std::string_view message, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        Send(LogType::Error, message, level, context);
    }
    void Error(const std::exception& error, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const;

    // `write` appends the text of the message, without the logger's name. It is only called if the message is written.
    template <std::invocable<std::string&> F>
    void Info(const F& write, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        SendBuilt(LogType::Info, write, level, context);
    }
    template <std::invocable<std::string&> F>
    void Warning(const F& write, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        SendBuilt(LogType::Warning, write, level, context);
    }
    template <std::invocable<std::string&> F>
    void Error(const F& write, LogLevel level = LogLevel::Info, const Owner* context = nullptr) const {
        SendBuilt(LogType::Error, write, level, context);
    }

    template <class... Args>
    void InfoFormat(fmt::format_string<Args...> format, Args&&... args) const {
        SendFormatted(LogType::Info, LogLevel::Info, nullptr, format, fmt::make_format_args(args...));
    }
    template <class... Args>
    void WarningFormat(fmt::format_string<Args...> format, Args&&... args) const {
        SendFormatted(LogType::Warning, LogLevel::Info, nullptr, format, fmt::make_format_args(args...));
    }
    template <class... Args>
    void ErrorFormat(fmt::format_string<Args...> format, Args&&... args) const {
        SendFormatted(LogType::Error, LogLevel::Info, nullptr, format, fmt::make_format_args(args...));
    }
    // For functions that receive the level from their own caller, and for messages about an object.
    template <class... Args>
    void SendFormat(LogType type, LogLevel level, fmt::format_string<Args...> format, Args&&... args) const {
        SendFormatted(type, level, nullptr, format, fmt::make_format_args(args...));
    }
    template <class... Args>
    void SendFormat(LogType type, LogLevel level, const Owner* context, fmt::format_string<Args...> format,
                    Args&&... args) const {
        SendFormatted(type, level, context, format, fmt::make_format_args(args...));
    }

    bool Passes(LogType type, LogLevel level) const {
        return static_cast<int>(type) >= static_cast<int>(forcedLevel_.value_or(level));
    }
    const std::string& Prefix() const { return prefix_; }
    std::optional<LogLevel> ForcedLogLevel() const { return forcedLevel_; }

  private:
    template <class F>
    void SendBuilt(LogType type, const F& write, LogLevel level, const Owner* context) const {
        if (!Passes(type, level)) return;
        std::string text;
        write(text);
        Write(type, text, context);
    }
    void SendFormatted(LogType type, LogLevel level, const Owner* context, fmt::string_view format,
                       fmt::format_args args) const;
    static void Write(LogType type, std::string_view text, const Owner* context);
    void Send(LogType type, std::string_view message, LogLevel level, const Owner* context) const;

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
