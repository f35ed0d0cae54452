/*
 * Shifts its object from `home_` by a share of the camera's offset from the canvas centre,
 * recomputed in full each frame so that errors don't add up.
 */
#include "engine/scenes/parallax.h"

#include "engine/scenes/camera_manager.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {

void Parallax::OnLateUpdate() {
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    if (!camera) return;
    const Vector2 middle = Canvas::RootAbove(Host())->Host().WorldPosition();
    // With `share_` 0.5, a camera 100 units right of the middle puts the picture 50 right.
    const Vector2 place = home_ + (camera->Host().WorldPosition() - middle) * share_;
    if (place != Host().LocalPosition()) Host().SetLocalPosition(place);
}

void Parallax::Describe() {
    Class<Parallax> c("DeduzUrazod.Parallax");
    c.bases<Component>();
    c.parts<&Parallax::share_>();
}

}  // namespace DeduzUrazod
