// A page with every widget of the game's style, to try them out. Developers open it with `workshop` in the console.
#pragma once
#include "platform/effects/skeleton.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

class StyleKit final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Burst(const Skeleton& effect, const Button& button);
    Task<> Ask();
    void AddEffect(Button& button);
    static void CountUp(const Button& plus);

    Ref<Button> btnBack_, btnWindow_, btnBurst_;
    Ref<Slider> slider_, bar_;
    Ref<Skeleton> burst_, spark_;
    Ref<Object> effects_;
};

}  // namespace Game::Windows
