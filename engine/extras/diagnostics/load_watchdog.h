// Measures how long each stage of loading takes. The first one that takes too long sends a report to support, at most
// once a day. All stages are sent to analytics.
//     const auto stage = LoadWatchdog::CreateAndRegisterLoadingStage("the board");
//     co_await LoadBoard();
//     stage->Complete();
#pragma once
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <exception>
#include <filesystem>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/analytics.h"
#include "engine/support/support_reports.h"
#include "platform/base/action.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class LoadingStage : public std::enable_shared_from_this<LoadingStage> {
  public:
    static constexpr float DefaultMaxTime = 3;  // seconds

    // `onComplete` is called on the thread that completes the stage.
    explicit LoadingStage(std::string name, Action<LoadingStage&> onComplete = {}, float maxTime = DefaultMaxTime);
    int Id() const { return id_; }
    const std::string& Name() const { return name_; }
    float MaxTime() const { return maxTime_; }
    double ElapsedTime() const;  // in seconds; final after completion
    const std::string& Info() const { return info_; }
    const std::string& ErrorMsg() const { return error_; }

    // May be called from any thread. Only the first call counts.
    void Complete(const std::string& info = {}) { CompleteWithError({}, info); }
    void CompleteWithError(const std::string& error, const std::string& info = {});
    void CompleteWithException(const std::exception& error, const std::string& info = {}) {
        CompleteWithError(error.what(), info);
    }

  private:
    const int id_;
    const std::string name_;
    const float maxTime_;
    const Action<LoadingStage&> onComplete_;
    const std::chrono::steady_clock::time_point begin_ = std::chrono::steady_clock::now();
    std::atomic<bool> isComplete_ = false;
    std::atomic<double> took_ = -1;
    std::string info_, error_;
};

// Watches the stages on a thread of its own, so it also reports one that blocks the main thread or never ends.
class LoadWatchdog final : public Owner {
  public:
    // Sends reports that earlier runs couldn't send, and starts watching, including stages that were registered before.
    explicit LoadWatchdog(const SupportReports& reports);
    ~LoadWatchdog() override;  // forgets all stages that are still running
    static std::shared_ptr<LoadingStage> CreateAndRegisterLoadingStage(const std::string& stageName,
                                                                       float maxTime = LoadingStage::DefaultMaxTime);
    void RegisterAnalyticsManager(std::shared_ptr<IAnalyticsManager> manager) { analytics_ = std::move(manager); }
    // Returns false and sends nothing if there was a report in the last 24 hours, unless `force` is set. Otherwise
    // `onComplete` receives on the main thread whether the report was delivered. Thread-safe.
    bool CreateAndSendReport(bool force = false, const std::vector<std::filesystem::path>& additionalFiles = {},
                             const Action<bool>& onComplete = {});
    static void Describe();

  private:
    void Watch();
    Task<> SendCompletedStages();

    const SupportReports reports_;
    const std::filesystem::path folder_ = AppPaths::PersistentData();
    std::shared_ptr<IAnalyticsManager> analytics_;
    std::mutex reporting_;

    std::mutex ending_;
    std::condition_variable ended_;
    bool isEnding_ = false;
    std::thread thread_{[this] { Watch(); }};  // the last member, since it uses the others
};

}  // namespace DeduzUrazod
