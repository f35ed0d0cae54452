#pragma once
#include <array>
#include <cstddef>
#include <functional>
#include <string>
#include <utility>

#include "game/tutorial/tutorial_animation.h"
#include "platform/ui/canvas.h"

namespace Game {

class TutorialHandView final : public Component {
  public:
    Ref<Object> focus, hand;
    Ref<Group> canvasGroup;
    static void Describe();
};

// A hand that taps the target, or drags from it to the second one.
class TutorialHand final : public IAnimation {
  public:
    explicit TutorialHand(Ref<AnimationHandler> handler) : IAnimation(std::move(handler)) {}

    int Angle = 0;              // degrees
    std::string AnimationType;  // "click_hand", "drag_hand", "drag_board" between fixed positions; otherwise invisible
    float AnimationTime = 1;    // seconds per tap or drag
    std::string SceneTargets;   // paths, separated by ";"
    bool TrackStartPosition = false;
    void SetPosition(int index, int x, int y);  // offset from the middle of target 0 or 1

    bool ApplySettings() override;
    void Start() override;
    void Leave() override;
    static void Describe();

  private:
    Task<> Tap();
    Task<> Drag();
    Task<bool> Play(float seconds, std::function<void(float)> step);
    Task<bool> FadeIn();
    Vector2 Point(size_t index) const;
    bool IsReachable() const;

    std::array<Vector2, 2> offsets_;
    Ref<TutorialHandView> view_;
};

}  // namespace Game
