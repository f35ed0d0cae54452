// Cameras show scenes. A canvas in a scene (Canvas::PutInScene) isn't fixed to the screen: it is seen through every
// active camera that shows its objects' layers. To pan, zoom or mirror the view, move, scale or mirror the camera.
//
// Cameras are drawn in the order of their depth, the greatest last. The canvases of the screen have depth 0; at equal
// depth, the sorting of the canvases decides.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "platform/objects/object.h"

namespace pond {

namespace gfx {
class Material;
struct Mesh;
}  // namespace gfx

// A component beside a camera that changes everything the camera shows while it is active.
class CameraImageEffect {
  public:
    virtual ~CameraImageEffect() = default;
    virtual void Change(gfx::Material&) const {}  // changes the material with which each object is drawn
    // Returns a mesh to draw over everything, in world units of the scene, or null.
    virtual const gfx::Mesh* Cover() { return nullptr; }
};

class Camera final : public Component {
  public:
    float Size() const { return size_; }  // half the visible height, in units of the scene
    void SetSize(float size);
    const Rect& Viewport() const { return viewport_; }  // fractions of the screen; 0, 0, 1, 1: all of it
    void SetViewport(const Rect& part);
    uint32_t Layers() const { return static_cast<uint32_t>(layers_); }  // one bit per visible layer
    void SetLayers(uint32_t layers);
    bool Sees(const Object& object) const { return Layers() >> object.Layer() & 1; }
    int Depth() const { return depth_; }
    void SetDepth(int depth);

    // Convert a point of the scene to the canvases of the screen, and back.
    Vector2 ToScreen(Vector2 point) const { return Onto(Area()).Apply(point); }
    Vector2 ToScene(Vector2 point) const { return Onto(Area()).Inverse().Apply(point); }
    Rect Area() const;  // the viewport, in units of the screen's canvases
    // Maps the scene to another area, whose height shows as much as that of the camera.
    Matrix2D Onto(const Rect& area) const;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override;

  private:
    float size_ = 768;
    Rect viewport_{0, 0, 1, 1};
    int layers_ = -1;
    int depth_ = 0;
};
const std::vector<Camera*>& ActiveCameras();

// Maps the object's world to the canvases of the screen: if it is in a scene, through the topmost camera that sees it.
// Empty if no camera does.
std::optional<Matrix2D> ToScreen(const Object& object);

}  // namespace pond
