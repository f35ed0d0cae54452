// The garden's workshop: a page with every widget of the game's style, to be tried.
#pragma once
#include "game/windows/window_layer.h"
#include "platform/effects/skeleton.h"

namespace Game::Windows {

class StyleKit final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void GoBack();
    void Burst();
    void TryWindow();

    Ref<Button> btnBack_, btnWindow_, btnBurst_;
    Ref<WindowLayer> windows_;
    Ref<Object> windowPrefab_;
    Ref<Skeleton> burst_;
    Ref<Object> effects_;
};

}  // namespace Game::Windows
