#pragma once
#include <algorithm>

#include "platform/base/math.h"

namespace Game {

// Size of the area that a garden's pictures cover.
constexpr Vector2 GardenReach{1152, 1712};
// Returns the scale at which they cover a screen of any shape.
inline float CoverScale(Vector2 screen) { return std::max(screen.x / GardenReach.x, screen.y / GardenReach.y); }
// Returns how far they then extend beyond the upper and the lower edge of the screen.
inline float BeyondScreen(Vector2 screen) { return std::max(GardenReach.y * CoverScale(screen) - screen.y, 0.0f) / 2; }

// The screen that contains a garden, as far as the garden needs it.
class IGardenScreen {
  public:
    virtual ~IGardenScreen() = default;
    // Hides everything else on the screen while the player restores a stage. Returns false if that isn't possible now.
    virtual bool SetRestoring(bool isRestoring) = 0;
    virtual void OnDecorStageCompleted() = 0;
    // Queued windows aren't opened while animations are running.
    virtual void SetHasAnimations(bool hasAnimations) = 0;
};

}  // namespace Game
