// The garden's workshop: a page with every widget of the game's style, to be tried.
#pragma once
#include "game/hud/window_layer.h"
#include "platform/effects/skeleton.h"

namespace Game::Windows {

class StyleKit final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void GoBack();
    void Burst(const Skeleton& effect, const Button& button);
    void TryWindow();
    void MakeAnswer(Button& button);
    static void CountUp(const Button& plus);

    Ref<Button> btnBack_, btnWindow_, btnBurst_;
    Ref<WindowLayer> windows_;
    Ref<Object> windowPrefab_;
    Ref<Slider> slider_, bar_;
    Ref<Skeleton> burst_, spark_;
    Ref<Object> effects_;
};

}  // namespace Game::Windows
