#pragma once
#include "platform/objects/component.h"

namespace Game {

// A picture that turns: nobody knows how long it will take.
class ImageSpinner final : public Component, public UpdateHandler {
  public:
    void Show() { isTurning_ = true; }
    void Hide() { isTurning_ = false; }
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    bool isTurning_ = false;
};

}  // namespace Game
