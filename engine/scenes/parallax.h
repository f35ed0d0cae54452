// A picture that lies farther from the eye than the rest of its scene, or nearer to it: when the camera moves, it moves with
// it by this share of the way, or against it for a share below 0.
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
