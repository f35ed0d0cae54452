/*
 * Tracks loading stages in two global lists, running and completed, that are guarded by one mutex.
 * Registering a stage adds it to the first list, and completing it moves it to the second. The
 * watchdog's thread polls the running stages and starts a report for the first one over its limit,
 * while a coroutine empties the completed list into analytics. The lists are independent of the
 * watchdog's lifetime, so stages can be registered before it is constructed.
 */
#include "engine/extras/diagnostics/load_watchdog.h"

#include <algorithm>

#include "engine/core/parsing.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Stages may be registered before the watchdog exists.
struct Stages {
    // Guards both lists, so that other threads see the move of a stage from one to the other as a
    // single step.
    std::mutex mutex;
    std::vector<std::shared_ptr<LoadingStage>> running, completed;
};
Stages& AllStages() {
    // Never deleted, so a stage that completes while static objects are being destroyed at exit
    // still finds the lists and their mutex.
    static Stages& all = *new Stages;
    return all;
}

constexpr const char* lastReport = "loading_report_time.txt";

// Counts 24 hours from the last report, not calendar days: after a report at 18:00 this stays true
// until 18:00 on the next day.
bool WasReportedToday(const std::filesystem::path& folder) {
    const auto last = Utils::PastFromStoredUtc(files::Read(folder / lastReport).value_or(""));
    return last && TheEnvironment().UtcNow() < *last + TimeSpan::Hours(24);
}

// Needs a stage owned by a shared_ptr, or shared_from_this() throws. If the watchdog has already
// cleared the running list, there is nothing to erase, but the stage is still queued for
// analytics.
void OnStageComplete(LoadingStage& stage) {
    const std::lock_guard lock(AllStages().mutex);
    std::erase(AllStages().running, stage.shared_from_this());
    AllStages().completed.push_back(stage.shared_from_this());
}

// Returns a running stage that takes too long, or null.
std::shared_ptr<LoadingStage> SlowStage() {
    const std::lock_guard lock(AllStages().mutex);
    const auto& all = AllStages().running;
    const auto slow =
        std::ranges::find_if(all, [](const auto& stage) { return stage->ElapsedTime() >= stage->MaxTime(); });
    // Copied under the lock, so the stage stays alive for the caller even if it completes
    // meanwhile. It is the first slow one in order of registration, not the slowest.
    return slow == all.end() ? nullptr : *slow;
}

}  // namespace

// --- LoadingStage

LoadingStage::LoadingStage(std::string name, Action<LoadingStage&> onComplete, float maxTime)
    : id_([] {
          static std::atomic<int> next = 0;
          return next++;
      }()),
      name_(std::move(name)),
      maxTime_(maxTime),
      onComplete_(std::move(onComplete)) {
    LogInfo("Loading stage '[{}] {}' was started", id_, name_);
}

double LoadingStage::ElapsedTime() const {
    // Read once, so that the test and the result agree if another thread completes the stage in
    // between. A negative value means that it is still running.
    const double took = took_;
    return took >= 0 ? took : std::chrono::duration<double>(std::chrono::steady_clock::now() - begin_).count();
}

void LoadingStage::CompleteWithError(const std::string& error, const std::string& info) {
    if (isComplete_.exchange(true)) return;
    error_ = error;
    info_ = info;
    // took_ is still -1 here, so ElapsedTime() asks the clock, and from now on the time is fixed.
    // The texts must be set before onComplete_ runs, since that hands the stage to the thread that
    // sends it.
    took_ = ElapsedTime();
    LogInfo("Loading stage '[{}] {}' was completed in {:.0f}ms", id_, name_, took_ * 1000);
    onComplete_(*this);
}

std::shared_ptr<LoadingStage> LoadWatchdog::CreateAndRegisterLoadingStage(const std::string& stageName, float maxTime) {
    auto stage = std::make_shared<LoadingStage>(stageName, &OnStageComplete, maxTime);
    const std::lock_guard lock(AllStages().mutex);
    AllStages().running.push_back(stage);
    return stage;
}

// --- LoadWatchdog

LoadWatchdog::LoadWatchdog(const SupportReports& reports) : reports_(reports) {
    SendCompletedStages().RunDetached();
    // Captures its own copy of the reports, so this work doesn't depend on the watchdog staying
    // alive.
    Background([reports] {
        if (reports.SendPending(ReportType::Loading)) LogInfo("Previous loading report file was found and sent");
        if (reports.SendPending(ReportType::Support)) LogInfo("Previous support report file was found and sent");
    }).RunDetached();
}

LoadWatchdog::~LoadWatchdog() {
    {
        // Set under the lock, so the change can't fall between the thread's test of the flag and
        // its sleep, where the notification would be lost.
        const std::lock_guard lock(ending_);
        isEnding_ = true;
    }
    ended_.notify_one();
    // Must come before the lock below: the thread takes the same mutex in SlowStage(), so joining
    // it with that mutex held could wait forever.
    thread_.join();
    const std::lock_guard lock(AllStages().mutex);
    AllStages().running.clear();
}

void LoadWatchdog::Watch() {
    std::unique_lock lock(ending_);
    // Times out every 100 ms to look at the stages, so a limit of 3 s is noticed at about 3.0 to
    // 3.1 s. The wait ends at once when the destructor sets the flag.
    while (!ended_.wait_for(lock, std::chrono::milliseconds(100), [this] { return isEnding_; })) {
        const auto slow = SlowStage();
        if (!slow) continue;
        LogWarning("Abnormal loading time {:.1f}s is detected for stage '[{}] {}'!", slow->ElapsedTime(), slow->Id(),
                   slow->Name());
        LogWarning(CreateAndSendReport() ? "Loading report will be prepared and send."
                                         : "Report will be skipped due to time settings.");
        // Ends the thread even if the report was skipped, so one watchdog reports at most one slow
        // stage by itself.
        return;
    }
}

Task<> LoadWatchdog::SendCompletedStages() {
    while (true) {
        co_await RealSeconds(0.1);
        // Until a manager is registered, the completed stages stay in their list and are sent
        // later.
        if (!analytics_) continue;
        std::vector<std::shared_ptr<LoadingStage>> completed;
        {
            const std::lock_guard lock(AllStages().mutex);
            // Takes the whole list in one step, so that no stage has to wait for the mutex while
            // events are being sent.
            completed.swap(AllStages().completed);
        }
        for (const auto& stage : completed) {
            AnalyticsEvent event("load_stage_completed");
            event.AddMetric("entity_value", stage->Id()).AddMetric("elapsed_time", stage->ElapsedTime());
            event.AddAttribute("entity_name",
                               stage->Name() + (stage->Info().empty() ? "" : "  Info: " + stage->Info()));
            if (!stage->ErrorMsg().empty()) event.AddAttribute("error", stage->ErrorMsg());
            analytics_->Send(std::move(event));
        }
    }
}

// The lock covers both the check and the new time stamp, so two simultaneous calls can't both pass
// as the first report of the day. The time is written without waiting for delivery, so a failed or
// forced report also holds back the next unforced one. If the result is false, onComplete isn't
// called.
bool LoadWatchdog::CreateAndSendReport(bool force, const std::vector<std::filesystem::path>& additionalFiles,
                                       const Action<bool>& onComplete) {
    const std::lock_guard lock(reporting_);
    if (!force && WasReportedToday(folder_)) return false;
    std::vector<std::filesystem::path> files = files::List(folder_, "*.json");
    files.insert(files.end(), additionalFiles.begin(), additionalFiles.end());
    auto report = [reports = reports_, files = std::move(files), onComplete] {
        const bool isSent = reports.CreateAndSend(ReportType::Loading, files);
        RunOnMainThread([onComplete, isSent] { onComplete(isSent); });
    };
    // Background() only works on the main thread.
    StartInBackground(std::make_unique<BackgroundCall<decltype(report), void>>(std::move(report)));
    (void)files::Write(folder_ / lastReport, Utils::StoredUtc(TheEnvironment().UtcNow()));
    return true;
}

void LoadWatchdog::Describe() {
    Class<LoadingStage> stage("DeduzUrazod.LoadingStage");
    stage.property("Name", &LoadingStage::Name);
    stage.property("Id", &LoadingStage::Id);
    stage.property("MaxTime", &LoadingStage::MaxTime);
    stage.property("ElapsedTime", &LoadingStage::ElapsedTime);
    stage.property("Info", &LoadingStage::Info);
    stage.property("ErrorMsg", &LoadingStage::ErrorMsg);
    stage.method("Complete", &LoadingStage::Complete).optional();
    stage.method("CompleteWithError", &LoadingStage::CompleteWithError).optional();
    Class<LoadWatchdog> watchdog("DeduzUrazod.LoadWatchdog");
    // Scripts may leave out the time, which then is 3 seconds as in C++.
    watchdog.staticMethod("CreateAndRegisterLoadingStage", +[](const std::string& name, std::optional<float> maxTime) {
        return CreateAndRegisterLoadingStage(name, maxTime.value_or(LoadingStage::DefaultMaxTime));
    });
}

}  // namespace DeduzUrazod
