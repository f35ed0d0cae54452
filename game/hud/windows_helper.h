// Windows that must not be lost, such as for a new level or a finished garden. They are stored until the player has
// taken their reward, and shown in the next quiet moment, even after a restart.
#pragma once
#include <memory>
#include <string>

namespace Game {

// The model of such a window, which receives it as its only argument.
class WinModelBase {
  public:
    virtual ~WinModelBase() = default;
    virtual const char* WindowName() const = 0;
    virtual bool CanShow() const { return true; }
    // Deletes the stored window once the player has taken its reward. Part of the caller's unit of work, like the
    // reward.
    void Destroy() const;

    std::string Id;
};

class IWindowsHelper {
  public:
    virtual ~IWindowsHelper() = default;
    // Stores and queues a window of any module, as part of the caller's unit of work. The model's described fields are
    // stored.
    virtual void ShowWindow(const std::shared_ptr<WinModelBase>& model) = 0;
    virtual void ShowDecorLocationCompletedWindow(int locIndex) = 0;
};

class WinPlayerLevelUpModel final : public WinModelBase {
  public:
    const char* WindowName() const override { return "WinPlayerLevelUp"; }
    bool CanShow() const override;  // false without a reward

    int Level = 0;
};

class WinDecorLocationCompletedModel final : public WinModelBase {
  public:
    const char* WindowName() const override { return "WinDecorLocationCompleted"; }

    int LocationIndex = 0;
};

// Registers the service and the models.
void DescribeWindowsHelper();

}  // namespace Game
