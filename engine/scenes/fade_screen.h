// Covers the screen with a colour, and uncovers it. One fade at a time: a later one takes the screen over, and the
// earlier one is over at once.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

class FadeScreen final : public Owner {
  public:
    // The colour's alpha is how much of the screen is hidden in the end.
    Task<> FadeIn(float seconds, Color color);  // and stays so
    Task<> FadeOut(float seconds, Color color);
    void Uncover();
    static bool Fading();  // or covered
    static void Describe();

  protected:
    void OnEnded() override { Uncover(); }

  private:
    Animations animations_{*this};
};

}  // namespace DeduzUrazod
