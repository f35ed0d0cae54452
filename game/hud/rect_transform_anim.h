// A panel at the edge of the screen that can slide out of sight and back.
//     co_await topBar->Get<RectTransformAnim>()->Hide();
#pragma once
#include "engine/scenes/animation_handler.h"
#include "platform/objects/object.h"

namespace Game::UI {

class RectTransformAnim final : public Component {
  public:
    using Handler = Ref<AnimationHandler>;

    // Each completes when the panel has arrived, or immediately if `forced`. Does nothing if the panel is already shown
    // or hidden, or is still moving. The movement belongs to `handler`, or to the panel itself.
    Task<> Show(bool forced = false, Handler handler = {});
    Task<> Hide(bool forced = false, Handler handler = {});
    bool Active() const { return moves_; }
    static void Describe();

  protected:
    void OnCreated() override { isShown_ = Host().IsActive(); }

  private:
    Task<> Animate(Handler handler, bool isShown, bool forced, Action<> onFinish);
    Task<> Slide(bool isShown, bool forced, Handler handler);
    void SetInteractable(bool isInteractable) const;
    Vector2 Home() const { return Host().LocalPosition() - away_; }  // its place, relative to its parent
    Vector2 WayOut() const;                                          // offset from there to outside the screen
    void MoveAway(Vector2 offset);                                   // from its place

    Vector2 shiftVector_{0, 20};  // direction of the edge, and distance beyond it
    Vector2 away_;                // offset from its place, which follows the edge when the device is rotated
    bool isShown_ = true, moves_ = false;
    Animations animations_{*this};
};

}  // namespace Game::UI
