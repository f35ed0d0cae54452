#pragma once
#include "platform/objects/component.h"

namespace Game {

// A sign of waiting, nobody knows how long: a picture that turns, or several that follow each other.
class ImageSpinner final : public Component, public UpdateHandler {
  public:
    void Show() { isTurning_ = true; }
    void Hide() { isTurning_ = false; }
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    std::vector<std::string> frames_;  // none: it turns
    float loopTime_ = 0.1f;            // seconds of each
    bool isTurning_ = false;
};

}  // namespace Game
