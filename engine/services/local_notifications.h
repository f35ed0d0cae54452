// Reminders that the phone shows while the game isn't running. They exist only meanwhile: whoever has one schedules it when
// the game goes to the background, and all are cancelled when the player comes back.
#pragma once
#include "engine/core/container.h"
#include "engine/core/events.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

class ILocalNotificationProvider {
  public:
    virtual ~ILocalNotificationProvider() = default;
    // Asks the player, unless they have decided. Without their consent nothing below does anything.
    virtual void SetupNotificationSettings() = 0;
    virtual void Schedule(const std::string& title, const std::string& body, int timeInSec, bool repeats = false) = 0;
    virtual void CancelAllNotifications() = 0;
    virtual Events::ITavroEvent<>& OnRegisterNotificationEvent() = 0;  // the moment to schedule them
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
    bool isAsked_ = false, isAuthorized_ = false, isDisposed_ = false;
};

}  // namespace DeduzUrazod
