// The place for a window over a screen. It darkens what lies below; the window closes by its own button, a tap beside it
// or the back key.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

class WindowLayer final : public Component, public PointerClickHandler {
  public:
    // A copy of the window's template. One that is open goes at once.
    Object& Open(const Object& prefab);
    void Close();
    bool IsOpen() const { return isOpen_; }
    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    Task<> Appear();
    Task<> Disappear();

    Ref<Group> shade_;
    Ref<Object> place_, window_;
    bool isOpen_ = false;
    Animations animations_{*this};
};

}  // namespace Game::Windows
