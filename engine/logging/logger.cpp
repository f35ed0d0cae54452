#include "engine/logging/logger.h"

#include "platform/base/log.h"

namespace DeduzUrazod {

VortaLog::VortaLog(std::string_view name, std::optional<LogLevel> forcedLevel)
    : prefix_(name.empty() ? "" : fmt::format("{}: ", name)), forcedLevel_(forcedLevel) {}

void VortaLog::Error(const std::exception& error, LogLevel level, const Owner* context) const {
    Send(LogType::Error, error.what(), level, context);
}

void VortaLog::SendFormatted(LogType type, LogLevel level, const Owner* context, fmt::string_view format,
                             fmt::format_args args) const {
    if (!Passes(type, level)) return;
    std::string text;
    try {
        text = fmt::vformat(format, args);
    } catch (const std::exception& error) {  // for example, a string is null
        text = fmt::format("{} ({})", format, error.what());
    }
    Write(type, prefix_ + text, context);
}

void VortaLog::Send(LogType type, std::string_view message, LogLevel level, const Owner* context) const {
    if (Passes(type, level)) Write(type, prefix_ + std::string(message), context);
}

void VortaLog::Write(LogType type, std::string_view text, const Owner* context) {
    switch (type) {
        case LogType::Info: return LogInfo(text, context);
        case LogType::Warning: return LogWarning(text, context);
        case LogType::Error: return LogError(text, context);
    }
}

}  // namespace DeduzUrazod
