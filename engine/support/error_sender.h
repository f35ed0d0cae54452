// Reports errors to the developers: each error goes to the crash service, and its beginning to analytics. Errors that
// occur before these services are ready are queued.
#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/container.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class IErrorSender {
  public:
    virtual ~IErrorSender() = default;
    // These may be called from any thread.
    virtual void Log(const std::string& message) = 0;
    virtual void LogException(const std::string& what) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;  // added to later crash reports
};

class ErrorSender final : public Owner, public IErrorSender, public IDisposable {
  public:
    explicit ErrorSender(std::string playerId);
    void Log(const std::string& message) override;
    void LogException(const std::string& what) override;
    void SetCustomKey(const std::string& key, const std::string& value) override;
    void Dispose() override;

  private:
    enum class State { Unknown, On, Off };
    Task<> Begin(std::string playerId);
    void RunOrQueue(std::function<void()> call);
    void SendOrWait(const std::string& content);
    void SendToAnalytics(const std::string& content);

    State state_ = State::Unknown;
    std::vector<std::function<void()>> waiting_;
    int listener_ = 0;
    std::atomic<bool> isSendingToAnalytics_ = false;
};

}  // namespace DeduzUrazod
