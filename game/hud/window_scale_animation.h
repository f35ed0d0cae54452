// The movements of windows.
#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game::Windows {

// It springs up, and shrinks away.
class WindowScaleAnimation final : public Component, public DeduzUrazod::IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override;
    void StartCloseAnimation(const Action<bool>& onFinish) override;
    static void Describe();

  private:
    Animations animations_{*this};
};

// One that fills the screen comes a little nearer while it appears, and its own background with it.
class WindowFadeAnimation final : public Component, public DeduzUrazod::IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override;
    void StartCloseAnimation(const Action<bool>& onFinish) override;
    static void Describe();

  private:
    void Fade(float from, float to, float seconds, const Action<bool>& onFinish);

    Ref<Group> customBack_;
    Animations animations_{*this};
};

}  // namespace Game::Windows
