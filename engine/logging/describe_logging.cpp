/*
 * Makes loggers and the log writer available to scripts under fixed names. The templates adapt
 * VortaLog to calls in which the level may be left out, and each is instantiated once per log
 * type, so that Info, Warning and Error differ only in the type that they pass on. Scripts get a
 * logger from GetLogger and then call these methods on it.
 */
#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/text_utils.h"
#include "engine/logging/log_writer.h"
#include "engine/logging/logger.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

template <LogType type>
void Send(const VortaLog& log, const std::string& message, std::optional<LogLevel> level) {
    // The type comes from the method's name, the level from the call. Without a level it is Info,
    // also for Error().
    log.Send(type, level.value_or(LogLevel::Info), nullptr, message);
}
template <LogType type>
void SendAbout(const VortaLog& log, const std::string& message, const Ref<Owner>& object,
               std::optional<LogLevel> level) {
    log.Send(type, level.value_or(LogLevel::Info), object.Get(), message);
}

// Takes up to ten arguments, which the level of the call may follow.
template <LogType type>
void SendFormat(const VortaLog& log, const std::string& format, const Value& a, const Value& b, const Value& c,
                const Value& d, const Value& e, const Value& f, const Value& g, const Value& h, const Value& i,
                const Value& j, const Value& last) {
    // Ten arguments and a level make eleven places. Unused ones hold nothing.
    std::array<Value, 11> arguments{a, b, c, d, e, f, g, h, i, j, last};
    LogLevel level = LogLevel::Info;
    // Searched from the end, because the level stands directly after the last argument, wherever
    // that is. Gaps before it stay as they are.
    const auto given = std::ranges::find_if_not(arguments.rbegin(), arguments.rend(), &Value::IsNothing);
    // The level is taken out of the array, so it doesn't count as an argument of the text. With
    // ("{0} of {1}", 3, 10, LogLevel.Error) the third place is emptied, and 3 and 10 are formatted
    // at level Error. A LogLevel that comes last is therefore never printed.
    if (given != arguments.rend() && given->Is<LogLevel>()) level = std::exchange(*given, {}).To<LogLevel>();
    // Asked first, so that a message which is dropped costs no formatting.
    if (log.Passes(type, level)) log.Send(type, level, nullptr, TextUtils::FArgs(format, arguments));
}

}  // namespace

// Scripts use loggers as C++ does:
//     local log = LogManager.GetLogger("Hints")
//     log:WarningFormat("{0} of {1}", found, all)
void DescribeLogging() {
    Enumeration<LogLevel> level("DeduzUrazod.LogLevel");
    level.value("Info", LogLevel::Info);
    level.value("Warning", LogLevel::Warning);
    level.value("Error", LogLevel::Error);
    level.value("Mute", LogLevel::Mute);
    Class<VortaLog> log("DeduzUrazod.ILog");
    log.property("Prefix", &VortaLog::Prefix);
    log.property("ForcedLogLevel", &VortaLog::ForcedLogLevel);
    // Each name is registered twice: with message and level, and with the object concerned between
    // them.
    log.method("Info", &Send<LogType::Info>);
    log.method("Info", &SendAbout<LogType::Info>);
    log.method("Warning", &Send<LogType::Warning>);
    log.method("Warning", &SendAbout<LogType::Warning>);
    log.method("Error", &Send<LogType::Error>);
    log.method("Error", &SendAbout<LogType::Error>);
    log.method("InfoFormat", &SendFormat<LogType::Info>);
    log.method("WarningFormat", &SendFormat<LogType::Warning>);
    log.method("ErrorFormat", &SendFormat<LogType::Error>);
    // An empty type that only carries the static method. Each GetLogger call makes a new logger,
    // also for a name that was used before.
    struct Manager {};
    Class<Manager> manager("DeduzUrazod.LogManager");
    manager
        .staticMethod("GetLogger", +[](const std::string& name, std::optional<LogLevel> forcedLevel) {
        return std::make_shared<VortaLog>(name, forcedLevel);
    }).optional();

    Class<ILogWriter> writer("DeduzUrazod.ILogWriter");
    writer.method("Start", &ILogWriter::Start);
    writer.method("AddExcludeItem", &ILogWriter::AddExcludeItem);
    writer.method("RemoveExcludeItem", &ILogWriter::RemoveExcludeItem);
    writer.method("PauseLogWrite", &ILogWriter::PauseLogWrite);
    writer.method("ResumeLogWrite", &ILogWriter::ResumeLogWrite);
    writer.method("Flush", &ILogWriter::Flush);
    writer.property("LogFilePathName", +[](const ILogWriter& self) { return self.LogFilePathName().string(); });
}
