#pragma once
#include "platform/base/math.h"

namespace Game {

// How far a garden's pictures reach.
constexpr Vector2 gardenReach{1152, 1712};
// How large it is shown so that they cover a screen of any shape.
inline float CoverScale(Vector2 screen) { return std::max(screen.x / gardenReach.x, screen.y / gardenReach.y); }
// How far it then goes on above and below the screen.
inline float BeyondScreen(Vector2 screen) { return std::max(gardenReach.y * CoverScale(screen) - screen.y, 0.0f) / 2; }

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
