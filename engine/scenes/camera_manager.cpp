/*
 * Keeps track of the active camera and converts points between screen pixels and the worlds that
 * cameras show. The static functions work on one shared manager, which starts with its main camera
 * active. Whatever changes the active camera, or its size or viewport through these functions,
 * ends in Update, which keeps the touch area in step with the scale. Canvases look up a camera
 * once, when they are created, to move into its scene. The script functions at the end turn names
 * or objects into cameras and handle missing ones before calling the C++ functions, which take
 * references.
 */
#include "engine/scenes/camera_manager.h"

#include <bit>

#include "engine/core/app_global.h"
#include "engine/scenes/items/sorting_order.h"
#include "engine/scenes/scene_tools.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

// Null until a CameraManager is created, so the static functions test it, directly or through
// GetCamera and ActiveCamera, before they use it.
Ref<CameraManager>& TheManager() {
    static Ref<CameraManager> manager;
    return manager;
}

// The result is null if no camera is given and none is active. Callers then stay in canvas
// coordinates.
const Camera* ThisOrActive(const Camera* camera) { return camera ? camera : CameraManager::ActiveCamera().Get(); }

}  // namespace

void CameraManager::OnCreated() {
    if (TheManager()) return LogError(this, "Only one instance of 'CameraManager' allowed!");
    TheManager() = this;
    // Also computes the first touch area: lastScale_ starts at 0, which no real scale equals.
    SetMainCameraAsActive();
}

// --- Finding cameras

Ref<Camera> CameraManager::GetCamera(const std::string& name) {
    if (TheManager()) {
        for (const Ref<Camera>& camera : TheManager()->cameras_) {
            // Null entries in the list are skipped. If two cameras share a name, the earlier one
            // is found.
            if (camera && camera->Host().Name() == name) return camera;
        }
    }
    LogError("CameraManager: There is no registered camera with name '{}'!", name);
    return {};
}

Ref<Camera> CameraManager::MainCamera() {
    return TheManager() && !TheManager()->cameras_.empty() ? TheManager()->cameras_.front() : nullptr;
}
Ref<Camera> CameraManager::ActiveCamera() { return TheManager() ? TheManager()->active_ : nullptr; }

int CameraManager::GetCameraLayer(const Camera& camera) {
    // The lowest set bit is the layer: a mask of 12 (binary 1100) gives 2. An empty mask needs its
    // own case, because countr_zero would return the number of bits in the mask.
    return camera.Layers() ? std::countr_zero(camera.Layers()) : -1;
}

Ref<Camera> CameraManager::GetCameraForLayer(int layer) {
    if (!TheManager()) return {};
    const auto found = std::ranges::find_if(TheManager()->cameras_, [layer](const Ref<Camera>& camera) {
        // Only the lowest layer of a camera counts. One that sees layers 2 and 5 is found for 2
        // but not for 5. Finding none is not logged.
        return camera && GetCameraLayer(*camera) == layer;
    });
    return found == TheManager()->cameras_.end() ? nullptr : *found;
}

void CameraManager::SetActiveCamera(const std::string& name) {
    // An unknown name leaves the active camera as it is. A camera returned here also proves that
    // the manager exists.
    if (const Ref<Camera> camera = GetCamera(name)) {
        TheManager()->active_ = camera;
        Update();
    }
}

void CameraManager::SetMainCameraAsActive() {
    if (!TheManager()) return;
    // With an empty list this sets null, which has the same effect as SetNoCameraAsActive.
    TheManager()->active_ = MainCamera();
    Update();
}

void CameraManager::SetNoCameraAsActive() {
    if (!TheManager()) return;
    TheManager()->active_ = nullptr;
    Update();
}

// Recomputes the size of the touch area, which depends on the scale at which the world is shown.
void CameraManager::Update() {
    // The manager must exist here. The setters below ensure it by calling this only for the camera
    // that is active.
    const Ref<Camera> camera = ActiveCamera();
    // Size() is half the visible height, hence the factor 2. The touch area depends on world units
    // per pixel: a size of 384 shown on 1536 pixels gives 768 / 1536 = 0.5.
    const float height = camera ? 2 * camera->Size() : TheScreen().CanvasSize().y;
    const float pixels = camera ? camera->Area().height * TheScreen().Scale() : TheScreen().Pixels().y;
    // The exchange stores the new scale and returns the old one, so an unchanged scale skips both
    // calculations.
    if (std::exchange(TheManager()->lastScale_, height / pixels) == height / pixels) return;
    AppGlobal::CalcFingerShift(height, pixels);
    AppGlobal::CalcTouchPoly(height, pixels);
}

// --- Size, position and conversions

void CameraManager::SetOrthographicSize(Camera& camera, float size) {
    // The size must be set before Update, which reads it back from the camera. Other cameras do
    // not affect the touch area.
    camera.SetSize(size);
    if (ActiveCamera() == Ref<Camera>(&camera)) Update();
}

void CameraManager::SetViewportRect(Camera& camera, const Rect& viewport) {
    camera.SetViewport(viewport);
    if (ActiveCamera() == Ref<Camera>(&camera)) Update();
}

void CameraManager::AdjustCameras(const Camera& source, Camera& target) {
    // Copies position and size only. The target keeps its own viewport, flip and layers.
    target.Host().SetWorldPosition(source.Host().WorldPosition());
    SetOrthographicSize(target, source.Size());
}

void CameraManager::SetCameraFlip(Camera& camera, bool horizontally, bool vertically) {
    // Replaces the whole scale of the camera's object, so any other scale it had is lost.
    // GetCameraFlip reads back only the signs.
    camera.Host().SetScale({horizontally ? -1.0f : 1.0f, vertically ? -1.0f : 1.0f});
}

Vector2 CameraManager::GetCameraFlip(const Camera& camera) {
    const Vector2 scale = camera.Host().Scale();
    return {scale.x < 0 ? -1.0f : 1.0f, scale.y < 0 ? -1.0f : 1.0f};
}

Vector2 CameraManager::ScreenToWorldPoint(Vector2 pixel, const Camera* camera) {
    const Camera* used = ThisOrActive(camera);
    // Goes from pixels to canvas coordinates, then through the camera into its scene.
    // WorldToScreenPoint takes the same steps backwards.
    return used ? used->ToScene(TheScreen().ToWorld(pixel)) : TheScreen().ToWorld(pixel);
}

Vector2 CameraManager::WorldToScreenPoint(Vector2 point, const Camera* camera) {
    const Camera* used = ThisOrActive(camera);
    return TheScreen().ToPixels(used ? used->ToScreen(point) : point);
}

Vector2 CameraManager::TransformPosition(const Camera& source, const Camera& target, Vector2 point) {
    // The screen is the common ground: the source camera maps the point onto it, and the target
    // maps that place into its own world.
    return target.ToScene(source.ToScreen(point));
}

Rect CameraManager::GetCameraWorldRect(const Camera& camera) {
    const Rect& viewport = camera.Viewport();
    const float halfHeight = camera.Size();
    // The viewport holds fractions of the screen, so the screen's aspect ratio is needed for the
    // real proportions. With size 300 and ratio 1.5, a full viewport gives a half width of 450,
    // and one of half the width gives 225. The viewport height must not be 0.
    const float halfWidth = viewport.width / viewport.height * halfHeight * AppGlobal::ScreenAspectRatio();
    const Vector2 middle = camera.Host().WorldPosition();
    return {middle.x - halfWidth, middle.y - halfHeight, 2 * halfWidth, 2 * halfHeight};
}

Vector2 CameraManager::ValidateCameraPosition(Vector2 position, Vector2 halfSize, const Rect& scene) {
    const auto within = [](float at, float half, float from, float length) {
        // For a scene from 0 to 1000 and a half size of 300.5, the limits are 301 and 699: 100
        // becomes 301, 800 becomes 699, and 450 stays.
        const float minimum = std::ceil(from + half), maximum = std::trunc(from + length - half);
        // If the view is larger than the scene, the minimum exceeds the maximum. Each position
        // then gives the minimum, so the view starts at the scene's lower edge and extends past
        // the other.
        return at < minimum ? minimum : at > maximum ? std::max(minimum, maximum) : at;
    };
    return {within(position.x, halfSize.x, scene.x, scene.width),
            within(position.y, halfSize.y, scene.y, scene.height)};
}

// --- Canvases in a scene

void CanvasCameraSetup::OnCreated() {
    auto* canvas = Host().Get<Canvas>();
    if (!canvas) return LogError(this, "CanvasCameraSetup: The object has no Canvas!");
    const Ref<Camera> camera =
        cameraName_.empty() ? CameraManager::MainCamera() : CameraManager::GetCamera(cameraName_);
    // Without a camera the canvas stays where it is, but the sorting layer below is still applied.
    // The manager must therefore be created before this component.
    if (!forceScreenSpace_ && camera) {
        canvas->PutInScene();
        // A camera that sees no layer reports -1, which is raised to 0 to give a valid layer.
        SceneTools::SetLayer(Host(), std::max(0, CameraManager::GetCameraLayer(*camera)));
    }
    if (!sortingLayer_.empty()) canvas->SetSorting(CanvasLayerOf(LayerOf(sortingLayer_)), canvas->SortingOrder());
}

// --- Scripts: they pass cameras by name or as objects. For a missing camera, each function returns a neutral value.

namespace {

using Manager = CameraManager;

Ref<Camera> Find(const Value& which) {
    // GetCamera logs an unknown name. The result can be null, so each caller tests it.
    return which.Is<std::string>() ? Manager::GetCamera(which.To<std::string>()) : which.To<Ref<Camera>>();
}

void SetFlip(const Ref<Camera>& camera, bool horizontally, bool vertically) {
    if (camera) Manager::SetCameraFlip(*camera, horizontally, vertically);
}
// The neutral flip is (1, 1) and not zero, because it is a factor for each axis.
Vector2 GetFlip(const Ref<Camera>& camera) { return camera ? Manager::GetCameraFlip(*camera) : Vector2(1, 1); }

void Adjust(const Ref<Camera>& source, const Ref<Camera>& target) {
    if (source && target) Manager::AdjustCameras(*source, *target);
}

template <Vector2 (*Convert)(Vector2, const Camera*)>
Vector2 Through(const Value& which, Vector2 point) {
    const Ref<Camera> camera = Find(which);
    // Null must not reach Convert, which would silently use the active camera instead of the
    // missing one.
    return camera ? Convert(point, camera.Get()) : Vector2();
}

Vector2 Transform(const Value& source, const Value& target, Vector2 point, float& scale) {
    const Ref<Camera> from = Find(source), to = Find(target);
    // Tells scripts how lengths change along with the point: from a camera of size 200 to one of
    // size 100, the scale is 0.5.
    scale = from && to ? to->Size() / from->Size() : 1;
    return from && to ? Manager::TransformPosition(*from, *to, point) : Vector2();
}

void DescribeViews(Class<CameraManager>& c) {
    // The lambdas are needed because a function pointer does not carry the default argument that
    // selects the active camera.
    c.staticMethod("ScreenToWorldPoint", +[](Vector2 pixel) { return Manager::ScreenToWorldPoint(pixel); });
    c.staticMethod("ScreenToWorldPoint", &Through<&Manager::ScreenToWorldPoint>);
    c.staticMethod("WorldToScreenPoint", +[](Vector2 point) { return Manager::WorldToScreenPoint(point); });
    c.staticMethod("WorldToScreenPoint", &Through<&Manager::WorldToScreenPoint>);
    c.staticMethod("TransformPosition", &Transform);
    c.staticMethod("GetCameraWorldRect", +[](const Value& which) {
        const Ref<Camera> camera = Find(which);
        return camera ? Manager::GetCameraWorldRect(*camera) : Rect();
    });
    c.staticMethod("ValidateCameraPosition",
                   +[](Vector2 position, float halfWidth, float halfHeight, Vector2 sceneSize) {
        return Manager::ValidateCameraPosition(position, {halfWidth, halfHeight}, {0, 0, sceneSize.x, sceneSize.y});
    });
    c.staticMethod("ValidateCameraPosition",
                   +[](Vector2 position, float halfWidth, float halfHeight, const Rect& sceneRect) {
        return Manager::ValidateCameraPosition(position, {halfWidth, halfHeight}, sceneRect);
    });
    // Takes position and half size from the camera itself. It only returns the corrected position
    // and does not move the camera.
    c.staticMethod("ValidateCameraPosition", +[](const Camera& camera, Vector2 sceneSize) {
        return Manager::ValidateCameraPosition(camera.Host().WorldPosition(),
                                               Manager::GetCameraWorldRect(camera).Size() / 2,
                                               {0, 0, sceneSize.x, sceneSize.y});
    });
}

}  // namespace

void CameraManager::Describe() {
    Class<CameraManager> c("DeduzUrazod.CameraTools.CameraManager");
    c.bases<Component>();
    c.field("cameras", &CameraManager::cameras_).hidden();
    c.staticMethod("SetActiveCamera", &CameraManager::SetActiveCamera);
    c.staticMethod("SetMainCameraAsActive", &CameraManager::SetMainCameraAsActive);
    c.staticMethod("GetCamera", &CameraManager::GetCamera);
    c.staticProperty("MainCamera", &CameraManager::MainCamera);
    c.staticProperty("ActiveCamera", &CameraManager::ActiveCamera);
    c.staticProperty("ActiveCameraName", +[] {
        const Ref<Camera> camera = ActiveCamera();
        return camera ? camera->Host().Name() : std::string();
    });
    c.staticMethod("GetActiveCameraLayer", +[] {
        const Ref<Camera> camera = ActiveCamera();
        // Without an active camera this gives 0, while GetCameraLayer below gives -1 for a missing
        // one.
        return camera ? GetCameraLayer(*camera) : 0;
    });
    c.staticMethod("GetCameraLayer", +[](const Value& which) {
        const Ref<Camera> camera = Find(which);
        return camera ? GetCameraLayer(*camera) : -1;
    });
    c.staticMethod("GetCameraForLayer", &CameraManager::GetCameraForLayer);
    c.staticMethod("SetOrthographicSize", &CameraManager::SetOrthographicSize);
    c.staticMethod("SetViewportRect", &CameraManager::SetViewportRect);
    c.staticMethod("AdjustToMainCamera", +[](const Value& which) { Adjust(MainCamera(), Find(which)); });
    c.staticMethod("AdjustCameras",
                   +[](const Value& source, const Value& target) { Adjust(Find(source), Find(target)); });
    c.staticMethod("SetCameraFlip", +[](const Value& which, bool hor, bool vert) { SetFlip(Find(which), hor, vert); });
    c.staticMethod("SetActiveCameraFlip", +[](bool hor, bool vert) { SetFlip(ActiveCamera(), hor, vert); });
    c.staticMethod("GetCameraFlip", +[](const Value& which) { return GetFlip(Find(which)); });
    c.staticMethod("GetActiveCameraFlip", +[] { return GetFlip(ActiveCamera()); });
    DescribeViews(c);
    // CanvasCameraSetup is registered from here, so callers need only CameraManager::Describe.
    CanvasCameraSetup::Describe();
}

void CanvasCameraSetup::Describe() {
    Class<CanvasCameraSetup> c("DeduzUrazod.CameraTools.CanvasCameraSetup");
    c.bases<Component>();
    c.parts<&CanvasCameraSetup::forceScreenSpace_, &CanvasCameraSetup::cameraName_,
            &CanvasCameraSetup::sortingLayer_>();
}

}  // namespace DeduzUrazod
