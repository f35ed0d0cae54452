#include "platform/base/log.h"

namespace {

struct Listeners {
    std::mutex mutex;
    int next = 1;
    std::map<int, std::shared_ptr<const std::function<void(const LogMessage&)>>> all;
};

Listeners& TheListeners() {
    static auto* listeners = new Listeners;  // never freed: threads may write while the process ends
    return *listeners;
}

void Write(LogKind kind, std::string_view text, const Owner* context) {
    static constexpr std::string_view marks[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
    std::string line = fmt::format("{}{}\n", marks[static_cast<int>(kind)], text);
    std::fwrite(line.data(), 1, line.size(), stderr);

    thread_local bool telling = false;
    if (telling) return;
    std::vector<std::shared_ptr<const std::function<void(const LogMessage&)>>> called;
    {
        auto& listeners = TheListeners();
        std::lock_guard lock(listeners.mutex);
        for (auto& [id, listener] : listeners.all) called.push_back(listener);
    }
    telling = true;
    for (auto& listener : called) {
        try {
            (*listener)({kind, text, {}, context});
        } catch (const std::exception& error) {
            fmt::print(stderr, "error: a log listener failed: {}\n", error.what());
        }
    }
    telling = false;
}

}  // namespace

void LogInfo(std::string_view text, const Owner* context) { Write(LogKind::Log, text, context); }
void LogWarning(std::string_view text, const Owner* context) { Write(LogKind::Warning, text, context); }
void LogError(std::string_view text, const Owner* context) { Write(LogKind::Error, text, context); }

void LogException(const std::exception& error, std::string_view where, const Owner* context) {
    Write(LogKind::Exception, where.empty() ? std::string(error.what()) : fmt::format("{}: {}", where, error.what()),
          context);
}

void LogCurrentException(std::string_view where, const Owner* context) {
    try {
        throw;
    } catch (const std::exception& error) {
        LogException(error, where, context);
    } catch (...) {
        Write(LogKind::Exception, fmt::format("{}: unknown exception", where), context);
    }
}

int AddLogListener(std::function<void(const LogMessage&)> listener) {
    auto& listeners = TheListeners();
    std::lock_guard lock(listeners.mutex);
    listeners.all[listeners.next] = std::make_shared<const std::function<void(const LogMessage&)>>(std::move(listener));
    return listeners.next++;
}

void RemoveLogListener(int id) {
    auto& listeners = TheListeners();
    std::lock_guard lock(listeners.mutex);
    listeners.all.erase(id);
}
