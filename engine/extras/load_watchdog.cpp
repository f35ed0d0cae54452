/*
 * Times the stages of loading and reports the first that exceeds its limit. Stages live in two
 * lists shared by the whole program under one mutex: they are registered as running, and
 * completing one, from whichever thread, moves it to the completed ones. A loop in the watchdog
 * looks through both lists about ten times a second, then drains the completed stages into
 * analytics. Reports go out through the support service, and a small file remembers when the last
 * one was started.
 */
#include "engine/extras/load_watchdog.h"

#include <fmt/format.h>

#include <mutex>

#include "engine/core/app_paths.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// Stages may be registered before the watchdog exists.
struct Stages {
    // Guards both lists, and also the result that a stage writes when it completes.
    std::mutex mutex;
    std::vector<std::shared_ptr<LoadingStage>> running, completed;
};
Stages& AllStages() {
    // The object is never deleted, so a thread that completes a stage while the program exits
    // still finds the mutex and the lists.
    static Stages& all = *new Stages;
    return all;
}

std::filesystem::path LastReport() { return AppPaths::PersistentData() / "loading_report_time.txt"; }

// Times are stored as ticks, with a flag for UTC. A time in the future is ignored.
constexpr int64_t utcMark = int64_t{1} << 62;
bool WasReportedToday() {
    // A missing or unreadable file counts as no report, so the next one may go out.
    const auto value = ParseNumber<int64_t>(files::Read(LastReport()).value_or(""));
    if (!value) return false;
    // The mask keeps the bits below the flag: ticks of 500 are stored as 2^62 + 500 and read back
    // as 500.
    const DateTime now = TheEnvironment().UtcNow(), last{*value & (utcMark - 1)};
    return last <= now && now < last + TimeSpan::Hours(24);
}

}  // namespace

// --- LoadingStage

LoadingStage::LoadingStage(std::string name, float maxTime)
    : id_([] {
          // The counter is atomic because stages can be created on several threads. Ids start at 0
          // and are shared by all stages.
          static std::atomic<int> next = 0;
          return next++;
      }()),
      name_(std::move(name)),
      maxTime_(maxTime) {
    LogInfo(fmt::format("Loading stage '[{}] {}' was started", id_, name_));
}

double LoadingStage::ElapsedTime() const {
    // The value is read once, so the check and the result agree even if another thread completes
    // the stage in between. A negative value means that the stage is still running.
    const double took = took_;
    return took >= 0 ? took : std::chrono::duration<double>(std::chrono::steady_clock::now() - begin_).count();
}

void LoadingStage::CompleteWithError(const std::string& error, const std::string& info) {
    Stages& all = AllStages();
    {
        const std::lock_guard lock(all.mutex);
        // The check is made under the lock, so of two threads completing the same stage only one
        // gets further.
        if (took_ >= 0) return;
        error_ = error;
        info_ = info;
        // `took_` is still negative here, so ElapsedTime() measures up to now, and storing the
        // result freezes it.
        took_ = ElapsedTime();
        const auto self = std::ranges::find(all.running, this, &std::shared_ptr<LoadingStage>::get);
        // A stage that was constructed without being registered isn't in the list. It gets its
        // time, but isn't sent to analytics.
        if (self != all.running.end()) {
            // The pointer is copied before the erase, which invalidates `self`.
            all.completed.push_back(*self);
            all.running.erase(self);
        }
    }
    LogInfo(fmt::format("Loading stage '[{}] {}' was completed in {:.0f}ms", id_, name_, took_ * 1000));
}

std::shared_ptr<LoadingStage> LoadWatchdog::CreateAndRegisterLoadingStage(const std::string& stageName, float maxTime) {
    auto stage = std::make_shared<LoadingStage>(stageName, maxTime);
    const std::lock_guard lock(AllStages().mutex);
    AllStages().running.push_back(stage);
    return stage;
}

// --- LoadWatchdog

LoadWatchdog::LoadWatchdog(std::shared_ptr<SupportReports> reports) : reports_(std::move(reports)) {
    Watch().RunDetached();
    SendPending().RunDetached();
}

Task<> LoadWatchdog::SendPending() {
    const bool hadLoading = co_await reports_->SendPending(ReportType::Loading);
    if (hadLoading) LogInfo("Previous loading report file was found and sent");
    const bool hadSupport = co_await reports_->SendPending(ReportType::Support);
    if (hadSupport) LogInfo("Previous support report file was found and sent");
}

Task<> LoadWatchdog::Watch() {
    while (true) {
        // The check has to come first, because sending empties the list of completed stages. In
        // the other order, a slow stage that has just finished would be missed.
        CheckForSlowStages();
        SendCompletedStages();
        co_await RealSeconds(0.1);
    }
}

// Includes completed stages: one that blocked this thread is completed by the time this runs.
void LoadWatchdog::CheckForSlowStages() {
    // The pointers are copied under the lock and examined after it, so other threads aren't held
    // up and the stages stay alive.
    std::vector<std::shared_ptr<LoadingStage>> all;
    {
        const std::lock_guard lock(AllStages().mutex);
        all = AllStages().completed;
        all.insert(all.end(), AllStages().running.begin(), AllStages().running.end());
    }
    const auto slow =
        std::ranges::find_if(all, [](const auto& stage) { return stage->ElapsedTime() >= stage->MaxTime(); });
    // The flag is set only when a slow stage was found, and then stays set, so one watchdog
    // reports at most one stage. Reaching the limit exactly is enough: 3.0 seconds with a limit of
    // 3 counts as slow.
    if (slow != all.end() && !std::exchange(isReported_, true)) Report(**slow);
}

void LoadWatchdog::Report(const LoadingStage& slow) {
    LogWarning(fmt::format("Abnormal loading time {:.1f}s is detected for stage '[{}] {}'!", slow.ElapsedTime(),
                           slow.Id(), slow.Name()));
    LogWarning(CreateAndSendReport() ? "Loading report will be prepared and send."
                                     : "Report will be skipped due to time settings.");
}

void LoadWatchdog::SendCompletedStages() {
    // Until a manager is registered, completed stages stay in the list and are sent later.
    if (!analytics_) return;
    std::vector<std::shared_ptr<LoadingStage>> completed;
    {
        const std::lock_guard stages(AllStages().mutex);
        // Swapping takes the whole list at once, so each stage is sent once and the lock isn't
        // held while sending.
        completed.swap(AllStages().completed);
    }
    for (const auto& stage : completed) {
        AnalyticsEvent event("load_stage_completed");
        event.AddMetric("entity_value", stage->Id()).AddMetric("elapsed_time", stage->ElapsedTime());
        // Stage "the board" with the info "cached" is sent as "the board  Info: cached".
        event.AddAttribute("entity_name", stage->Name() + (stage->Info().empty() ? "" : "  Info: " + stage->Info()));
        if (!stage->ErrorMsg().empty()) event.AddAttribute("error", stage->ErrorMsg());
        analytics_->Send(std::move(event));
    }
}

bool LoadWatchdog::CreateAndSendReport(bool force, std::vector<std::filesystem::path> additionalFiles,
                                       const Action<bool>& onComplete) {
    // A forced report skips this check but still stores its time below, so it also holds back
    // unforced ones for 24 hours.
    if (!force && WasReportedToday()) return false;
    std::vector<std::filesystem::path> files = files::List(AppPaths::PersistentData(), "*.json");
    files.insert(files.end(), additionalFiles.begin(), additionalFiles.end());
    // Sending continues in the background. The time is stored without waiting for the result, and
    // the return value says only that a report was started.
    Send(std::move(files), onComplete).RunDetached();
    (void)files::Write(LastReport(), fmt::to_string(TheEnvironment().UtcNow().ticks | utcMark));
    return true;
}

// The parameters are taken by value because the coroutine goes on after the caller's variables are
// gone.
Task<> LoadWatchdog::Send(std::vector<std::filesystem::path> files, Action<bool> onComplete) {
    const bool isSent = co_await reports_->CreateAndSend(ReportType::Loading, std::move(files));
    onComplete(isSent);
}

}  // namespace DeduzUrazod
