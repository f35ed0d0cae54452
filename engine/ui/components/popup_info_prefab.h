// A short text with a picture that rises from a point, fades and disappears. Templates can supply their own: add the
// component to any object. Used through `ICurrencyUIHandlersManager` (game/hud/counters.h) or, by scripts, through
// `IRewardsAnimationHandler` (game/hud/rewards_animation_handler.h).
#pragma once
#include <string>

#include "platform/base/animations.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace DeduzUrazod::UI {

// How a popup rises. It fades during the last 0.2 seconds.
struct PopupRise {
    float distance = 200, seconds = 1.2f;
    Ease ease = Ease::OutSine;
};

class PopupInfoPrefab final : public Component {
  public:
    PopupInfoPrefab& Create(Object& root) const;  // a copy
    void SetImage(const std::string& sprite);     // "group:name"; "" hides it
    void SetText(const std::string& text);
    void SetInfo(const std::string& sprite, const std::string& text) {
        SetImage(sprite);
        SetText(text);
    }
    // Rises from a point of the canvas, and is destroyed at the end or when the animation is cancelled. Then calls
    // `onComplete`, with true if it was cancelled.
    void Rise(Vector2 from, Animations& animations, const PopupRise& rise = {}, const Action<bool>& onComplete = {});
    static void Describe();

  private:
    Ref<Image> imageObj_;
    Ref<Text> textObj_;
};

// An optional service that shows popups about balances. Whoever changes a balance without the player disables them
// meanwhile.
class IPopupInfoHandler {
  public:
    virtual ~IPopupInfoHandler() = default;
    virtual void SaveState() = 0;
    virtual void SetDisabled(bool isDisabled) = 0;
    virtual void RestoreState() = 0;  // as it was at SaveState()
};

}  // namespace DeduzUrazod::UI
