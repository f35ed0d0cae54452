// Opening and closing animations of windows.
#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game::Windows {

// Grows a little to open, and shrinks and fades to close.
class WindowScaleAnimation final : public Component, public IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override;
    void StartCloseAnimation(const Action<bool>& onFinish) override;
    static void Describe();

  private:
    bool wasShown_ = false;  // false if the window closes before it appears
    Animations animations_{*this};
};

// For windows that fill the screen: fades and zooms in slightly, together with the window's own background.
class WindowFadeAnimation final : public Component, public IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override;
    void StartCloseAnimation(const Action<bool>& onFinish) override;
    static void Describe();

  private:
    void Fade(float from, float to, float seconds, const Action<bool>& onFinish);

    Ref<Group> customBack_;
    bool wasShown_ = false;  // false if the window closes before it appears
    Animations animations_{*this};
};

}  // namespace Game::Windows
