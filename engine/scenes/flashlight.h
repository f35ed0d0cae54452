// Beside a plain picture over a scene: leaves a round hole in it with a soft edge, so that only there the scene is seen.
#pragma once
#include "platform/ui/graphic.h"

namespace DeduzUrazod {

class FlashlightEffect final : public Component, public MeshModifier {
  public:
    Vector2 Position() const { return position_; }  // in the world of the picture
    void SetPosition(Vector2 position);
    float Radius() const { return radius_; }
    void SetRadius(float radius);
    void Modify(gfx::Mesh& mesh) override;
    static void Describe();

  private:
    void Changed() const;

    Vector2 position_;
    float radius_ = 200;
};

}  // namespace DeduzUrazod
