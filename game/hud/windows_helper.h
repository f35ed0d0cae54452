// Windows that must not be lost: a level that was reached, a garden that is done. They are stored until the player has
// taken what they bring, and come in the next quiet moment, also after a restart.
#pragma once
#include <memory>
#include <string>

namespace Game {

// The model of such a window, which gets it as its one argument.
class WinModelBase {
  public:
    virtual ~WinModelBase() = default;
    virtual const char* WindowName() const = 0;
    virtual bool CanShow() const { return true; }
    // The player has taken what it brings: it never comes again. As part of the caller's unit of work, with the reward.
    void Destroy() const;

    std::string Id;
};

class IWindowsHelper {
  public:
    virtual ~IWindowsHelper() = default;
    // Of any room; its model is described with what shall be stored. As part of the caller's unit of work.
    virtual void ShowWindow(const std::shared_ptr<WinModelBase>& model) = 0;
    virtual void ShowDecorLocationCompletedWindow(int locIndex) = 0;
};

class WinPlayerLevelUpModel final : public WinModelBase {
  public:
    const char* WindowName() const override { return "WinPlayerLevelUp"; }
    bool CanShow() const override;  // not without a reward

    int Level = 0;
};

class WinDecorLocationCompletedModel final : public WinModelBase {
  public:
    const char* WindowName() const override { return "WinDecorLocationCompleted"; }

    int LocationIndex = 0;
};

// The service and the models.
void DescribeWindowsHelper();

}  // namespace Game
