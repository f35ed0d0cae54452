// A light in the dark: only there the scene is seen. Beside a plain picture over the scene it leaves a round hole in it,
// with a soft edge; beside a camera it darkens all that this one shows.
#pragma once
#include "engine/scenes/camera_effects.h"
#include "platform/ui/graphic.h"

namespace DeduzUrazod {

class FlashlightEffect final : public CameraEffectAbstract, public MeshModifier {
  public:
    Vector2 Position() const;  // in the world of the scene; at first the middle of the picture
    void SetPosition(Vector2 position);
    float Radius() const { return radius_; }
    void SetRadius(float radius);
    void Modify(gfx::Mesh& mesh) override;
    const gfx::Mesh* Cover() override;
    static void Describe();

  private:
    void Changed() const;
    void LeaveHole(gfx::Mesh& mesh, Vector2 middle, const Rect& all) const;

    std::optional<Vector2> position_;
    float radius_ = 200;
    Color darkness_{0.04f, 0.09f, 0.2f, 0.91f};  // of a camera's picture
    std::shared_ptr<const gfx::Sprite> picture_;
    gfx::Mesh cover_;
};

}  // namespace DeduzUrazod
