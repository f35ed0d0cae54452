#pragma once
#include "platform/base/math.h"

namespace Game {

// How large a garden is shown so that its pictures cover a screen of any shape.
inline float CoverScale(Vector2 screen) {
    constexpr Vector2 reach{1152, 1712};
    return std::max(screen.x / reach.x, screen.y / reach.y);
}

// The screen around a garden, as the garden needs it.
class IGardenScreen {
  public:
    virtual ~IGardenScreen() = default;
    // While the player restores something, everything else leaves the screen. False when it can't just now.
    virtual bool SetRestoring(bool isRestoring) = 0;
    virtual void OnDecorStageCompleted() = 0;
    // Windows that wait go on waiting while something is shown.
    virtual void SetHasAnimations(bool has) = 0;
};

}  // namespace Game
