/*
 * Fits a camera to a scene and lets the player pan and zoom within it. SetupCamera chooses the
 * active camera, sizes it by CameraMaxSize and places it at the focus point; OnActivate then
 * records the area for panning in `visible_`. After that OnLateUpdate refits the main camera when
 * the aspect ratio changes and passes drags and pinches on, whose results are kept inside
 * `visible_`.
 */
#include "engine/scenes/cam_fitted_scene.h"

#include "engine/core/app_global.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/app/app.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {

using InputSystem::InputManager;

// The scaled "background" object decides the size; without one the graphic profile does.
Vector2 CamFittedScene::Size() const {
    const Object* background = Host().Find("background");
    return background ? background->Size() * background->Scale() : GetDefaultSize(SceneName());
}

Vector2 CamFittedScene::GetDefaultSize(const std::string& sceneName) {
    constexpr Vector2 fallback{1024, 768};
    const GraphProfile* profile = app::TheContent().ProfileOf(sceneName);
    // Pixels divided by pixels per unit: 2048 x 1536 at a ppu of 2 gives 1024 x 768 units.
    return profile ? profile->resolution / static_cast<float>(profile->ppu) : fallback;
}

// A 1024 x 768 scene on a screen of ratio 2 gets a height of 512, because the full 768 would need
// a width of 1536. At ratio 1 the height stays 768 and the sides are cut off.
float CamFittedScene::GetOptimalCamHeight(Vector2 sceneSize, float aspectRatio) {
    return aspectRatio > sceneSize.x / sceneSize.y ? std::floor(sceneSize.x / aspectRatio) : sceneSize.y;
}

// The override needs both the flag and a height other than 0. Camera sizes are half heights, so an
// override of 600 gives 300.
float CamFittedScene::CameraMaxSize() const {
    if (overrideDefaultSize_ && cameraHeight_ != 0) return static_cast<float>(cameraHeight_) / 2;
    return GetOptimalCamHeight(Size(), GetViewportAspectRatio()) / 2;
}

bool CamFittedScene::LiesOnScreen(const SceneBase& scene) {
    const auto* canvas = scene.Host().Get<Canvas>();
    return canvas && !canvas->IsInScene();
}

Ref<Camera> CamFittedScene::SceneCamera() const {
    return LiesOnScreen(*this) ? nullptr : CameraManager::GetCameraForLayer(Host().Layer());
}

Vector2 CamFittedScene::GetFocusPoint() const {
    // The ratio is rounded because the map is searched for an exact key: 16:9 is 1.777..., which
    // finds the entry for 1.78. An entry without `ofp` leaves the scene's own focus point in use.
    const float aspectRatio = std::nearbyint(AppGlobal::ScreenAspectRatio() * 100) / 100;
    const auto own = cameraParams_.find(aspectRatio);
    return own != cameraParams_.end() && own->second.ofp ? own->second.focusPoint : focusPoint_;
}

void CamFittedScene::SetupCamera() {
    if (LiesOnScreen(*this))
        CameraManager::SetNoCameraAsActive();
    else
        CameraManager::SetMainCameraAsActive();
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    if (!camera) return;
    // Remembered so that OnLateUpdate fits the camera again only after a change. The size has to
    // be set before the position, which is calculated from it.
    aspectRatio_ = AppGlobal::ScreenAspectRatio();
    CameraManager::SetOrthographicSize(*camera, CameraMaxSize());
    camera->Host().SetWorldPosition(CalcCameraPosition(*camera, Size()));
}

Vector2 CamFittedScene::CalcCameraPosition(const Camera& camera, Vector2 sceneSize) const {
    // The half width passed is that of the scene, not of the view; only the half height comes from
    // the camera.
    return CameraManager::ValidateCameraPosition(sceneSize / 2 + GetFocusPoint(), {sceneSize.x / 2, camera.Size()},
                                                 {0, 0, sceneSize.x, sceneSize.y});
}

void CamFittedScene::OnActivate() {
    const Vector2 size = Size();
    visible_ = {0, 0, size.x, size.y};
    const Ref<Camera> camera = CameraManager::ActiveCamera();
    if (!camera || !CutByVisibleArea()) return;
    const Rect view = CameraManager::GetCameraWorldRect(*camera);
    const float x = std::floor(view.x), y = std::floor(view.y);
    visible_ = {x, y, std::ceil(view.XMax()) - x, std::ceil(view.YMax()) - y};
}

// --- Zooming and panning

float CamFittedScene::Scale() const {
    const Ref<Camera> camera = SceneCamera();
    // In a scene 768 high, a camera size of 192 gives 384 / 192 = 2.
    return camera ? Size().y / 2 / camera->Size() : 1;
}

void CamFittedScene::SetScale(float scale) {
    const Ref<Camera> camera = SceneCamera();
    // The inverse of Scale. A factor of 0 or less is ignored, as it would give no usable size.
    if (camera && scale > 0) CameraManager::SetOrthographicSize(*camera, Size().y / 2 / scale);
}

float CamFittedScene::ScaleMax() const {
    constexpr float fallback = 2.5f;
    // A limit of 0 or less counts as unset and gives 2.5. One between 0 and 1 is raised to 1,
    // which turns zooming off in OnSceneScale.
    return maxSceneScale_ <= 0 ? fallback : std::max(1.0f, maxSceneScale_);
}

void CamFittedScene::OnLateUpdate() {
    const Ref<InputManager> input = InputManager::Instance();
    // The gesture methods use SceneCamera without testing it for null, so this check has to come
    // before them.
    if (!input || !InFocus() || !SceneCamera()) return;
    // Fits the camera again after the device was rotated or unfolded. That of close-ups isn't fitted to their scene.
    if (SceneCamera() == CameraManager::MainCamera() && aspectRatio_ != AppGlobal::ScreenAspectRatio()) SetupCamera();
    if (!IsSceneDragEnabled()) return;
    const auto drag = input->CurrentEvent().Drag();
    const auto pinch = input->CurrentEvent().Pinch();
    // A drag goes before a pinch, and gestures that began over the UI don't move the scene.
    if (drag && !drag->startedOverUi)
        OnSceneDrag(drag->delta);
    else if (pinch && !pinch->startedOverUi)
        OnSceneScale(pinch->worldCenter, pinch->distance);
}

// Pans the scene with the finger.
void CamFittedScene::OnSceneDrag(Vector2 pixels) {
    const Ref<Camera> camera = SceneCamera();
    const float half = camera->Size(), width = Size().x;
    Vector2 halfSize{half * GetViewportAspectRatio(), half};
    if (std::abs(2 * halfSize.x - width) < 2) halfSize.x = width / 2;  // ignores a difference of a pixel or two
    // The camera's full height spread over the viewport's pixels: a half height of 384 on 1536
    // pixels makes 0.5 units per pixel. The distance is subtracted below because the camera moves
    // against the finger.
    const float unitsPerPixel = 2 * half / (camera->Area().height * TheScreen().Scale());
    const Vector2 wanted =
        camera->Host().WorldPosition() - pixels * CameraManager::GetCameraFlip(*camera) * unitsPerPixel;
    camera->Host().SetWorldPosition(CameraManager::ValidateCameraPosition(wanted, halfSize, visible_));
}

// Zooms around the point between the two fingers.
void CamFittedScene::OnSceneScale(Vector2 center, float pixels) {
    const float scaleMax = ScaleMax();
    if (scaleMax <= 1) return;
    const Ref<Camera> camera = SceneCamera();
    // With a maximum of 384 and a limit of 2.5 the smallest size is 153.
    const float before = camera->Size(), maximum = CameraMaxSize(), minimum = std::floor(maximum / scaleMax);
    // Fingers moving apart make the size smaller: from 384, a distance of 100 on a viewport of 768
    // pixels gives 384 - 100 = 284.
    const float wanted = before - before * pixels * 2 / (camera->Area().height * TheScreen().Scale());
    const float size = std::clamp(wanted, std::min(minimum, maximum), maximum);
    // Scales the camera's offset from the centre like the size, so the point between the fingers
    // stays in place. If the size halves, an offset of 100 becomes 50.
    const Vector2 position = center + (camera->Host().WorldPosition() - center) * (size / before);
    // The position is checked against the new size, which the camera itself gets only afterwards.
    camera->Host().SetWorldPosition(
        CameraManager::ValidateCameraPosition(position, {size * GetViewportAspectRatio(), size}, visible_));
    CameraManager::SetOrthographicSize(*camera, size);
}

void CamFittedScene::Describe() {
    Class<SceneCameraParam> param("DeduzUrazod.SceneCameraParam");
    param.field("ofp", &SceneCameraParam::ofp);
    param.field("focusPoint", &SceneCameraParam::focusPoint);

    Class<CamFittedScene> c("DeduzUrazod.CamFittedScene");
    c.bases<SceneBase>();
    c.property("Size", &CamFittedScene::Size);
    c.property("SceneCamera", &CamFittedScene::SceneCamera);
    c.property("CameraMaxSize", &CamFittedScene::CameraMaxSize);
    // The factor when zoomed out completely: a scene 768 high with a CameraMaxSize of 256 gives
    // 1.5.
    c.property("ScaleMin", +[](CamFittedScene& scene) { return scene.Size().y / 2 / scene.CameraMaxSize(); });
    c.property("ScaleMax", +[](CamFittedScene& scene) { return scene.ScaleMax(); });
    c.property("IsSceneDragEnabled", +[](CamFittedScene& scene) { return scene.IsSceneDragEnabled(); });
    c.property("Scale", &CamFittedScene::Scale, &CamFittedScene::SetScale);
    c.property("CutByVisibleArea", +[](CamFittedScene& scene) { return scene.CutByVisibleArea(); });
    c.staticMethod("GetDefaultSize", &CamFittedScene::GetDefaultSize);
    c.staticMethod("GetOptimalCamHeight", &CamFittedScene::GetOptimalCamHeight);
    c.method("SetupCamera", &CamFittedScene::SetupCamera);
    c.method("CalcCameraPosition", &CamFittedScene::CalcCameraPosition);
    c.method("GetFocusPoint", &CamFittedScene::GetFocusPoint);
    c.method("OnSceneDrag", &CamFittedScene::OnSceneDrag);
    c.method("OnSceneScale", &CamFittedScene::OnSceneScale);
    c.property("VisibleRect", &CamFittedScene::VisibleRect, &CamFittedScene::SetVisibleRect);
    c.parts<&CamFittedScene::cameraParams_, &CamFittedScene::overrideDefaultSize_, &CamFittedScene::cameraHeight_,
            &CamFittedScene::focusPoint_>();
    c.parts("_maxSceneScale", &CamFittedScene::maxSceneScale_);
}

}  // namespace DeduzUrazod
