// The garden's workshop: a page with every widget of the game's style, to be tried.
#pragma once
#include "platform/base/animations.h"
#include "platform/effects/skeleton.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

class StyleKit final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void GoBack();
    void Burst();
    Task<> TryWindow();
    Task<> Move(Ref<Object> window, bool opens);
    void CloseWindow() { closed_.Give(); }

    Ref<Button> btnBack_, btnWindow_, btnBurst_;
    Ref<Object> windowPrefab_, windows_;
    Ref<Group> shade_;  // under the window
    Ref<Skeleton> burst_;
    Ref<Object> effects_;
    Answer<> closed_;
    Animations animations_{*this};
};

}  // namespace Game::Windows
