#pragma once
#include <optional>
#include <string>
#include <vector>

#include "platform/base/math.h"
#include "platform/objects/object.h"

namespace Game {

// Indicates waiting of unknown length: while it is visible, its picture turns or cycles through several ones.
class ImageSpinner final : public Component, public UpdateHandler {
  public:
    void Show() { Host().SetActive(true); }
    void Hide() { Host().SetActive(false); }
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

  private:
    // With fewer than two, the picture turns. Of several, the last one isn't shown: it is the first one again.
    std::vector<std::string> frames_;
    float loopTime_ = 2.5f;       // seconds per frame, or per turn
    std::optional<Color> color_;  // of the picture while it is visible; unset: unchanged
    Color ownColor_;
    float time_ = 0;
};

}  // namespace Game
