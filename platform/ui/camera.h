// Looks at scenes. A canvas that was put in a scene (Canvas::PutInScene) isn't fixed to the screen: it is seen through
// every camera that is switched on and sees its objects' layers. Cameras pan, zoom and mirror as their object is moved,
// scaled and mirrored.
//
// Cameras are drawn in the order of their depth, the greatest last. The canvases of the
// screen have the depth 0; within one depth the sorting of the canvases decides.
#pragma once
#include "platform/objects/object.h"

namespace gfx {
class Material;
struct Mesh;
}  // namespace gfx

// Beside a camera: changes the whole picture that it shows, as long as it is switched on.
class CameraImageEffect {
  public:
    virtual ~CameraImageEffect() = default;
    virtual void Change(gfx::Material&) const {}  // with which each thing is drawn
    // Lies over everything, in the world of the scene. Null: nothing does.
    virtual const gfx::Mesh* Cover() { return nullptr; }
};

class Camera final : public Component {
  public:
    float Size() const { return size_; }  // half the height that it sees, in units of the scene
    void SetSize(float size);
    const Rect& Viewport() const { return viewport_; }  // the part of the screen that it fills; 0, 0, 1, 1: all of it
    void SetViewport(const Rect& part);
    uint32_t Layers() const { return static_cast<uint32_t>(layers_); }  // that it sees, a bit for each
    void SetLayers(uint32_t layers);
    bool Sees(const Object& object) const { return Layers() >> object.Layer() & 1; }
    int Depth() const { return depth_; }
    void SetDepth(int depth);

    // From a place in the scene to the one on the canvases of the screen, and back.
    Vector2 ToScreen(Vector2 place) const { return Onto(Area()).Apply(place); }
    Vector2 ToScene(Vector2 place) const { return Onto(Area()).Inverse().Apply(place); }
    Rect Area() const;  // its viewport, on the canvases of the screen
    // The same for a picture of another size: its height shows what the camera's does.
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

// From the object's world to the canvases of the screen: through the uppermost camera that sees it, if it lies in a
// scene. None when no camera does.
std::optional<Matrix2D> ToScreen(const Object& object);
