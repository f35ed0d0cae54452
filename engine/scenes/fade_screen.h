// Covers the screen with a colour and uncovers it again. Only one fade runs at a time: a new one ends the other.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

class FadeScreen final : public Owner {
  public:
    FadeScreen();
    // The colour's alpha is the opacity of the cover when it is fully shown.
    // The screen stays covered afterwards. The callback isn't called if another fade takes over before.
    Task<> FadeIn(float seconds, Color color, Action<> onComplete = {});
    // The callback is called once the screen is uncovered, even if another fade takes over before.
    Task<> FadeOut(float seconds, Color color, Action<> onComplete = {});
    void DrawQuad(Color color, float alpha);  // covers the screen in this frame only; does nothing during a fade
    void Uncover();
    void CancelFadeIn();   // uncovers the screen, unless it is being uncovered already
    static bool Fading();  // also true while the screen stays covered
    static void Describe();

  protected:
    void OnEnded() override { Uncover(); }

  private:
    Animations animations_{*this};
    bool isFadedIn_ = false;  // or will be
};

}  // namespace DeduzUrazod
