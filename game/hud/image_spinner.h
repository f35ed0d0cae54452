#pragma once
#include "platform/objects/component.h"

namespace Game {

// Indicates waiting of unknown length: a picture that turns, or a sequence of pictures.
class ImageSpinner final : public Component, public UpdateHandler {
  public:
    void Show() { isTurning_ = true; }
    void Hide() { isTurning_ = false; }
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    std::vector<std::string> frames_;  // if empty, the picture turns
    float loopTime_ = 0.1f;            // seconds per frame
    bool isTurning_ = false;
};

}  // namespace Game
