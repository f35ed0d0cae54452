// When to look for updates, and how long the player may postpone a new version. The times survive in the preferences.
#pragma once
#include <string>

#include "platform/base/time.h"

namespace pond {
class Preferences;
}

namespace Game {

class IUpdateTimeChecker {
  public:
    virtual ~IUpdateTimeChecker() = default;
    virtual bool IsTimeToUpdate() const = 0;
    virtual void RenewLastCheckTime() = 0;  // the next check is due after the whole interval
    virtual void ResetLastCheckTime() = 0;  // a check is due at once
};

class UpdateTimeChecker final : public IUpdateTimeChecker {
  public:
    UpdateTimeChecker(Preferences& preferences, int forceCheckPerHours, std::string key = "check_update_time");
    bool IsTimeToUpdate() const override;
    void RenewLastCheckTime() override;
    void ResetLastCheckTime() override;

  private:
    Preferences& preferences_;
    const TimeSpan interval_;
    const std::string key_;
};

class IAppUpdateSkipTimeChecker {
  public:
    virtual ~IAppUpdateSkipTimeChecker() = default;
    virtual bool CanSkip() = 0;    // the first call begins the period in which the player may postpone a new version
    virtual void RenewTime() = 0;  // begins the period now
    virtual void ResetTime() = 0;  // the next call of CanSkip() begins it
};

class AppUpdateSkipTimeChecker final : public IAppUpdateSkipTimeChecker {
  public:
    AppUpdateSkipTimeChecker(Preferences& preferences, int hours);
    bool CanSkip() override;
    void RenewTime() override;
    void ResetTime() override;

  private:
    Preferences& preferences_;
    const TimeSpan period_;
};

}  // namespace Game
