// The movement of every window: it springs up, and shrinks away.
#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game::Windows {

class WindowScaleAnimation final : public Component, public DeduzUrazod::IWindowAnimator {
  public:
    void StartOpenAnimation(const Action<bool>& onFinish) override;
    void StartCloseAnimation(const Action<bool>& onFinish) override;
    static void Describe();

  private:
    Animations animations_{*this};
};

}  // namespace Game::Windows
