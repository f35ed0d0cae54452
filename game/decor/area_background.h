// The picture behind a screen or a window: the garden of now, as it will be once it is restored, out of focus.
#pragma once
#include "platform/ui/image.h"

namespace Game {

// Default: not over the main screen, where the garden itself is seen, nor below another window.
enum class BlurBackBehavior { Default = 0, Always = 1, Never = 2 };

class AreaBackground final : public Component {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnSizeChanged() override;  // the phone was turned or unfolded

  private:
    bool IsWanted() const;
    void Show();

    Ref<Image> backImage_;
    Color color_;                 // of the picture
    std::optional<Color> plain_;  // what the image has without it
    BlurBackBehavior blurBack_ = BlurBackBehavior::Default;
};

}  // namespace Game
