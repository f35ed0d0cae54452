// The background of a screen or a window: a blurred picture of the current garden, as it will be once it is restored.
#pragma once
#include <optional>

#include "platform/ui/image.h"

namespace Game {

// Default: not on the main screen, where the garden itself is visible, nor below another window.
enum class BlurBackBehavior { Default = 0, Always = 1, Never = 2 };

class AreaBackground final : public Component {
  public:
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnSizeChanged() override;  // the device was rotated or unfolded

  private:
    bool IsWanted() const;
    void Show();

    Ref<Image> backImage_;
    Color color_;                 // of the image while it shows the picture
    std::optional<Color> plain_;  // of the image without the picture
    BlurBackBehavior blurBack_ = BlurBackBehavior::Default;
};

}  // namespace Game
