#pragma once

namespace Game {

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
