// Measures how long each stage of loading takes. The first one that takes too long sends a report to support, at most
// once a day. All stages are sent to analytics.
//     const auto stage = LoadWatchdog::CreateAndRegisterLoadingStage("the board");
//     co_await LoadBoard();
//     stage->Complete();
#pragma once
#include <atomic>
#include <chrono>
#include <exception>
#include <filesystem>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/analytics.h"
#include "engine/support/support_reports.h"
#include "platform/base/action.h"

namespace DeduzUrazod {

class LoadingStage {
  public:
    LoadingStage(std::string name, float maxTime);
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
    const std::chrono::steady_clock::time_point begin_ = std::chrono::steady_clock::now();
    std::atomic<double> took_ = -1;
    std::string info_, error_;
};

class LoadWatchdog final : public Owner {
  public:
    static constexpr float DefaultTimeout = 3;  // seconds

    // Sends reports that earlier runs couldn't send, and starts watching, including stages that were registered before.
    explicit LoadWatchdog(std::shared_ptr<SupportReports> reports);
    static std::shared_ptr<LoadingStage> CreateAndRegisterLoadingStage(const std::string& stageName,
                                                                       float maxTime = DefaultTimeout);
    void RegisterAnalyticsManager(std::shared_ptr<IAnalyticsManager> manager) { analytics_ = std::move(manager); }
    // Returns false and sends nothing if there was a report in the last 24 hours, unless `force` is set. Otherwise
    // `onComplete` receives whether the report was delivered.
    bool CreateAndSendReport(bool force = false, std::vector<std::filesystem::path> additionalFiles = {},
                             const Action<bool>& onComplete = {});

  private:
    Task<> Watch();
    void CheckForSlowStages();
    void Report(const LoadingStage& slow);
    void SendCompletedStages();
    Task<> SendPending();
    Task<> Send(std::vector<std::filesystem::path> files, Action<bool> onComplete);

    std::shared_ptr<SupportReports> reports_;
    std::shared_ptr<IAnalyticsManager> analytics_;
    bool isReported_ = false;
};

}  // namespace DeduzUrazod
