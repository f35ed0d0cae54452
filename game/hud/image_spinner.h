#pragma once
#include <string>
#include <vector>

#include "platform/objects/component.h"

namespace Game {

// Indicates waiting of unknown length: while it is visible, its picture turns or cycles through several ones.
class ImageSpinner final : public Component, public UpdateHandler {
  public:
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    std::vector<std::string> frames_;  // if empty, the picture turns
    float loopTime_ = 0.1f;            // seconds per frame
};

}  // namespace Game
