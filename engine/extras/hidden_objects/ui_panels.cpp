/*
 * Keeps a list of the interface panels that are shown now and turns their outlines into scene
 * coordinates on request. The list holds plain pointers without owning them, so a panel has to be
 * reported as hidden before it is destroyed.
 */
#include "engine/extras/hidden_objects/ui_panels.h"

#include "engine/scenes/camera_manager.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void UIPanelsHandler::OnPanelShow(const IUIPanel& panel) {
    // A panel that is reported twice is stored once, so its outlines aren't returned twice.
    if (std::ranges::count(panels_, &panel) == 0) panels_.push_back(&panel);
}

std::vector<PolygonPoints> UIPanelsHandler::GetCurrentUIPolygon(
    const std::function<Vector2(Vector2)>& transform) const {
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    std::vector<PolygonPoints> outlines;
    for (const IUIPanel* panel : panels_) {
        for (const PolygonPoints& corners : panel->GetPolygon()) {
            PolygonPoints& outline = outlines.emplace_back();
            for (const Vector2 corner : corners) {
                // Without a transform and an active camera, the points stay in canvas coordinates.
                const Vector2 point = transform ? transform(corner) : camera ? camera->ToScene(corner) : corner;
                // Fractions are cut towards zero: 12.9 becomes 12 and -3.7 becomes -3.
                outline.emplace_back(std::trunc(point.x), std::trunc(point.y));
            }
        }
    }
    return outlines;
}

void UIPanelsHandler::Describe() {
    Class<IUIPanelsHandler> interface("DeduzUrazod.HiddenObjects.IUIPanelsHandler");
    interface.method("GetCurrentUIPolygon",
                     +[](const IUIPanelsHandler& panels, const Func<Vector2, Vector2>& transform) {
        // An empty script function has to become an empty std::function. Wrapped as it is, it
        // would count as set, and the camera wouldn't be used.
        return panels.GetCurrentUIPolygon(transform ? std::function<Vector2(Vector2)>(transform) : nullptr);
    });
    Class<UIPanelsHandler> handler("DeduzUrazod.HiddenObjects.UIPanelsHandler");
    handler.bases<IUIPanelsHandler>();
    handler.constructor<>();
}

}  // namespace DeduzUrazod
