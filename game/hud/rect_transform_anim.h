// A panel at the edge of the screen that slides out of sight and back.
//     co_await topBar->Get<RectTransformAnim>()->Hide();
#pragma once
#include "platform/base/animations.h"
#include "platform/objects/object.h"

namespace Game::UI {

class RectTransformAnim final : public Component {
  public:
    // Each ends when it has arrived. `forced`: at once. One that isn't hidden can't be shown, and the other way round:
    // then nothing moves.
    Task<> Show(bool forced = false);
    Task<> Hide(bool forced = false);
    bool Active() const { return moves_; }
    static void Describe();

  protected:
    void OnCreated() override { isShown_ = Host().IsActive(); }

  private:
    Task<> Slide(bool isShown, bool forced);
    Vector2 WayOut() const;  // from its place

    Vector2 shiftVector_{0, 20};  // towards which edge it goes, and how far beyond it
    Vector2 away_;                // from its place, which follows the edge when the phone is turned
    bool isShown_ = true, moves_ = false;
    Animations animations_{*this};
};

}  // namespace Game::UI
