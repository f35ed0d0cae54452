/*
 * Lists the enabled cameras and computes the matrix that brings a scene onto the screen's
 * canvases. Area() turns the viewport into canvas units, Onto() fits the view into such an area,
 * and ToScreen() picks an object's camera from the list. Setters ask for a redraw.
 */
#include "platform/ui/camera.h"

#include "platform/objects/redraw.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace pond {

static std::vector<Camera*>& Active() {
    static std::vector<Camera*>& active = *new std::vector<Camera*>;
    return active;
}
const std::vector<Camera*>& ActiveCameras() { return Active(); }

void Camera::OnEnabled() {
    Active().push_back(this);
    Redraw();
}

void Camera::OnDisabled() {
    std::erase(Active(), this);
    Redraw();
}

void Camera::SetSize(float size) {
    size_ = size;
    Redraw();
}

void Camera::SetViewport(const Rect& part) {
    viewport_ = part;
    Redraw();
}

void Camera::SetLayers(uint32_t layers) {
    layers_ = static_cast<int>(layers);
    Redraw();
}

void Camera::SetDepth(int depth) {
    depth_ = depth;
    Redraw();
}

Rect Camera::Area() const {
    // The origin of the canvases is the middle of the screen, so a viewport x of 0 on a screen
    // 1000 wide gives -500.
    const Vector2 screen = TheScreen().CanvasSize();
    return {(viewport_.x - 0.5f) * screen.x, (viewport_.y - 0.5f) * screen.y, viewport_.width * screen.x,
            viewport_.height * screen.y};
}

Matrix2D Camera::Onto(const Rect& area) const {
    // The camera's inverse applies first and moves the camera to the origin. A size of 768 in an
    // area 768 high then gives a scale of 0.5.
    const float scale = area.height / (2 * size_);
    const Vector2 middle = area.Center();
    return Matrix2D{scale, 0, 0, scale, middle.x, middle.y} * Host().WorldMatrix().Inverse();
}

std::optional<Matrix2D> ToScreen(const Object& object) {
    const Canvas* canvas = Canvas::RootAbove(object);
    if (!canvas || !canvas->IsInScene()) return Matrix2D();
    const Camera* uppermost = nullptr;
    for (const Camera* camera : ActiveCameras()) {
        // At equal depth, >= lets the camera enabled last win.
        if (camera->Sees(object) && (!uppermost || camera->Depth() >= uppermost->Depth())) uppermost = camera;
    }
    if (!uppermost) return {};
    return uppermost->Onto(uppermost->Area());
}

void Camera::Describe() {
    Class<Camera> c("Game.Camera");
    c.bases<Component>();
    c.property("Size", &Camera::Size, &Camera::SetSize);
    c.parts<&Camera::size_, &Camera::viewport_, &Camera::layers_, &Camera::depth_>();
}

}  // namespace pond
