/*
 * Filters messages by level, puts the logger's name in front and passes them on to the platform's
 * log.
 */
#include "engine/logging/logger.h"

namespace DeduzUrazod {

// "Board" becomes the prefix "Board: "; an empty name gives no prefix, not a lone colon.
VortaLog::VortaLog(std::string_view name, std::optional<LogLevel> forcedLevel)
    : prefix_(name.empty() ? "" : fmt::format("{}: ", name)), forcedLevel_(forcedLevel) {}

void VortaLog::Send(LogType type, LogLevel level, const Owner* context, fmt::string_view text,
                    fmt::format_args arguments) const {
    if (Passes(type, level)) WriteLog(KindOf(type), context, prefix_ + FormatLog(text, arguments), {}, 1);
}

LogKind VortaLog::KindOf(LogType type) {
    switch (type) {
        case LogType::Info: return LogKind::Log;
        case LogType::Warning: return LogKind::Warning;
        default: return LogKind::Error;
    }
}

}  // namespace DeduzUrazod
