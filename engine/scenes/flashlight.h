// A light in the dark: the scene is visible only inside a circle with a soft edge. Added to a plain picture that covers
// the scene, the effect cuts this circle out of the picture. Added to a camera, it darkens its view outside the circle.
#pragma once
#include <memory>
#include <optional>

#include "engine/scenes/camera_effects.h"
#include "platform/ui/graphic.h"

namespace DeduzUrazod {

class FlashlightEffect final : public CameraEffectAbstract, public MeshModifier {
  public:
    Vector2 Position() const;  // in the scene's world; initially the centre of the picture
    void SetPosition(Vector2 position);
    float Radius() const { return radius_; }
    void SetRadius(float radius);
    void Modify(gfx::Mesh& mesh) override;
    const gfx::Mesh* Cover() override;
    static void Describe();

  private:
    void Changed() const;
    void CutHole(gfx::Mesh& mesh, Vector2 middle, const Rect& all) const;

    std::optional<Vector2> position_;
    float radius_ = 200;
    Color darkness_{0.04f, 0.09f, 0.2f, 0.91f};  // of the cover over a camera's view
    std::shared_ptr<const gfx::Sprite> picture_;
    gfx::Mesh cover_;
};

}  // namespace DeduzUrazod
