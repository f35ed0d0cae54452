// A picture that appears farther from the viewer than the rest of its scene, or nearer. When the camera moves, the
// picture moves by `share` of that distance in the same direction, or in the opposite one if `share` is negative.
#pragma once
#include "platform/objects/component.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

class Parallax final : public Component, public UpdateHandler {
  public:
    void OnLateUpdate() override;
    static void Describe();

  protected:
    void OnCreated() override { home_ = Host().LocalPosition(); }

  private:
    Vector2 home_;
    float share_ = 0;
};

}  // namespace DeduzUrazod
