// The device's vibration, unless the player has disabled it.
#pragma once
#include <memory>
#include <utility>

namespace Game {

// Default and Vibrate both give the platform's long vibration; each other value has a haptic of
// its own name.
enum class TapticFeedback {
    Default = 0,
    Failure = 1,
    Heavy = 2,
    Light = 3,
    Medium = 4,
    Selection = 5,
    Success = 6,
    Vibrate = 7,
    Warning = 8,
};

class ITapticHelper {
  public:
    virtual ~ITapticHelper() = default;
    virtual void Play(TapticFeedback feedback) = 0;
};

class IGameOptions;

class TapticHelper final : public ITapticHelper {
  public:
    explicit TapticHelper(std::shared_ptr<IGameOptions> options) : options_(std::move(options)) {}
    void Play(TapticFeedback feedback) override;

  private:
    // Must not be null, since Play uses it unchecked. It is also written to, on devices that are
    // unfit.
    std::shared_ptr<IGameOptions> options_;
};

}  // namespace Game
