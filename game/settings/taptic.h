// The phone's vibration, as far as the player wants it.
#pragma once

namespace Game {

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

}  // namespace Game
