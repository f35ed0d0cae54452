/*
 * Formats log messages, prints them to stderr and passes them to the registered listeners. The
 * public functions build the text and end in Write(), which prints first, so that a message
 * appears even if a listener fails. Failures also get a call stack.
 */
#include "platform/base/log.h"

#include <fmt/format.h>

#include <cstdio>
#include <utility>

#include "platform/base/threaded_listeners.h"

namespace pond {

namespace {

// Never freed: other threads may still be logging while the process exits.
auto& TheListeners() {
    static auto& listeners = *new ThreadedListeners<LogMessage>;
    return listeners;
}

void Print(LogKind kind, std::string_view text) {
    // Indexed by LogKind, so the order must match that enumeration.
    static constexpr std::string_view marks[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    thread_local std::string line;
    line.assign(marks[static_cast<int>(kind)]).append(text).append(1, '\n');
    // One call writes the whole line, so that lines of different threads don't mix.
    std::fwrite(line.data(), 1, line.size(), stderr);
    if (kind != LogKind::Log) std::fflush(stderr);
}

// Call stacks begin above the caller of this function, which therefore isn't inlined.
[[gnu::noinline]] void Write(LogKind kind, std::string_view text, const Owner* context, int wrappers = 0) {
    Print(kind, text);
    thread_local bool isNotifying = false;
    // A message that a listener logs on this thread is printed, but not passed on, which would
    // otherwise recurse without end.
    if (isNotifying) return;
    isNotifying = true;
    const bool isFailure = kind != LogKind::Warning && kind != LogKind::Log;
    const CallStack stack = isFailure ? CallStack::Here(2 + wrappers) : CallStack();
    TheListeners().Notify({kind, text, stack, context}, [](const std::exception& error) {
        // Uses Print() directly, so that a failing listener isn't notified of its own failure.
        Print(LogKind::Error, fmt::format("a log listener failed: {}", error.what()));
    });
    isNotifying = false;
}

std::string TextOf(const std::exception& error, std::string_view where) {
    return where.empty() ? error.what() : fmt::format("{}: {}", where, error.what());
}

}  // namespace

std::string FormatLog(fmt::string_view text, fmt::format_args arguments) {
    // Without arguments, the text isn't parsed, so braces in it are kept as they are.
    if (!arguments.get(0)) return {text.data(), text.size()};
    try {
        return fmt::vformat(text, arguments);
    } catch (const std::exception& error) {  // for example, a string is null
        return fmt::format("{} ({})", text, error.what());
    }
}

void WriteLog(LogKind kind, const Owner* context, fmt::string_view text, fmt::format_args arguments, int wrappers) {
    Write(kind, FormatLog(text, arguments), context, wrappers);
}

void LogException(const std::exception& error, std::string_view where, const Owner* context) {
    Write(LogKind::Exception, TextOf(error, where), context);
}

void LogCurrentException(std::string_view where, const Owner* context) {
    try {
        // Rethrows the exception being handled to learn its type. Call this only within a catch
        // block: without a current exception, `throw` ends the program.
        throw;
    } catch (const std::exception& error) {
        Write(LogKind::Exception, TextOf(error, where), context);
    } catch (...) {
        Write(LogKind::Exception, fmt::format("{}: unknown exception", where), context);
    }
}

int AddLogListener(std::function<void(const LogMessage&)> listener) { return TheListeners().Add(std::move(listener)); }
void RemoveLogListener(int id) { TheListeners().Remove(id); }

}  // namespace pond
