// Reminders that the device shows while the game isn't running. They exist only during that time: their owners schedule
// them when the game goes to the background, and all are cancelled when the player returns.
#pragma once
#include <string>

#include "engine/core/container.h"
#include "engine/core/events.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class ILocalNotificationProvider {
  public:
    virtual ~ILocalNotificationProvider() = default;
    // Asks the player for permission, unless they have decided already. Without it, the functions below do nothing.
    virtual void SetupNotificationSettings() = 0;
    virtual void Schedule(const std::string& title, const std::string& body, int timeInSec, bool repeats = false) = 0;
    virtual void CancelAllNotifications() = 0;
    virtual Events::ITavroEvent<>& OnRegisterNotificationEvent() = 0;  // raised when it is time to schedule them
};

class LocalNotificationProvider final : public Owner, public ILocalNotificationProvider, public IDisposable {
  public:
    LocalNotificationProvider();
    void SetupNotificationSettings() override;
    void Schedule(const std::string& title, const std::string& body, int timeInSec, bool repeats) override;
    void CancelAllNotifications() override;
    Events::ITavroEvent<>& OnRegisterNotificationEvent() override { return onRegister_; }
    void Dispose() override { isDisposed_ = true; }
    static void Describe();

  private:
    Task<> ReadAccess(bool mayAsk);
    Task<> Send(std::string title, std::string body, int seconds, bool repeats);
    void OnPause(bool isPaused);

    Events::TavroEvent<> onRegister_;
    bool isAccessRequested_ = false, isAuthorized_ = false, isDisposed_ = false;
};

}  // namespace DeduzUrazod
