/*
 * Shows a loaded scene in a frame over the current one and later restores what was there. Opening
 * picks a frame, loads the scene and then sets up camera, focus and pointer input; what closing
 * must undo is kept in closeup_. Both ways of closing end in RemoveCloseup and differ in whether
 * mayClose can refuse. The focus pushed on opening is popped on closing, so the two must stay
 * paired.
 */
#include "engine/logging/logger.h"
#include "engine/scenes/cam_fitted_scene.h"
#include "engine/scenes/camera_manager.h"
#include "engine/scenes/closeups.h"
#include "engine/scenes/scene_tools.h"
#include "engine/scenes/scenes_service.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ScenesManager");

constexpr const char* closeupCamera = "_closeupCamera";  // enabled only while a close-up is open

// Buttons and boards of the scene below would otherwise receive the close-up's touches.
void SetTakesPointer(const Ref<SceneBase>& scene, bool takes) {
    if (!scene) return;
    for (Canvas* canvas : scene->Host().GetAllInChildren<Canvas>()) canvas->SetTakesPointer(takes);
}

}  // namespace

// The first frame registered becomes the default.
void ScenesManager::RegisterCloseupHandler(const std::string& id, Ref<ICloseupHandler> frame) {
    if (!frame) throw std::invalid_argument("closeupHandler");
    // The lookup inserts an empty entry for a new id, so a filled one means that the id is taken.
    Ref<ICloseupHandler>& registered = closeupFrames_[id];
    if (registered) throw std::invalid_argument("Close-up frame '" + id + "' is already registered");
    registered = frame;
    if (!defaultFrame_) defaultFrame_ = frame;
}

Ref<ICloseupHandler> ScenesManager::FindCloseupFrame(const std::string& id) const {
    const auto found = closeupFrames_.find(id);
    if (found != closeupFrames_.end()) return found->second;
    log.Error("There is no registered closeup handler with id '{}'!", id);
    return {};
}

void ScenesManager::SetDefaultCloseupHandler(const std::string& id) {
    if (const Ref<ICloseupHandler> frame = FindCloseupFrame(id)) defaultFrame_ = frame;
}

Task<bool> ScenesManager::OpenCloseup(std::string scene, Func<bool, bool> mayClose, std::string frameId) {
    // Resolved before loading, so an unknown id costs no load. FindCloseupFrame logs a missing id
    // itself, which is why only a missing default is logged below.
    const Ref<ICloseupHandler> frame = frameId.empty() ? defaultFrame_ : FindCloseupFrame(frameId);
    if (!frame) {
        if (frameId.empty()) log.Error("Default close-up is not defined!");
        co_return false;
    }
    if (scene == current_) {
        log.Error("Close-up '{}' already opened!", scene);
        co_return false;
    }
    const bool isLoaded = co_await LoadScene(scene, {});
    if (!isLoaded) co_return false;
    co_return ShowCloseup(scene, frame, mayClose);
}

// Checks the state after the load, because another close-up or a switch may have started while
// OpenCloseup was waiting. Cameras, focus and input stay untouched until all the checks have
// passed; on a refusal the scene simply stays loaded.
bool ScenesManager::ShowCloseup(const std::string& scene, const Ref<ICloseupHandler>& frame,
                                const Func<bool, bool>& mayClose) {
    if (IsCloseup()) {
        log.Error("Couldn't open close-up '{}' while another close-up is opened!", scene);
        return false;
    }
    if (target_ && current_ != *target_) {  // the scene below it would be gone
        log.Error("Couldn't open close-up '{}' while switching to scene '{}'!", scene, *target_);
        return false;
    }
    const Ref<SceneBase> shown = GetSceneObject(scene);
    if (!shown) {
        log.Error("Couldn't switch to '{}', because it not a 'SceneBase'!", scene);
        return false;
    }
    // Stays empty for a scene that lies on the screen and when there is no main camera;
    // RemoveCloseup then has no camera to switch off.
    Ref<Camera> camera;
    if (CamFittedScene::LiesOnScreen(*shown)) {
        CameraManager::SetNoCameraAsActive();
    } else if (CameraManager::MainCamera()) {
        SceneTools::SetLayerForCamera(shown->Host(), closeupCamera);
        CameraManager::SetActiveCamera(closeupCamera);
        camera = CameraManager::ActiveCamera();
        camera->Host().SetActive(true);
    }
    frame->SetActive(true);
    const auto* fitted = dynamic_cast<CamFittedScene*>(shown.Get());
    if (fitted && camera) frame->SetRect(*camera, fitted->Size() / 2, fitted->Size());
    frame->OnClickClose = Action<>(*this, &ScenesManager::CloseCloseup);
    PushToLostFocus();
    SetTakesPointer(GetSceneObject(current_), false);
    // Recorded before Show, while current_ still names the scene below.
    closeup_ = Closeup{frame, mayClose, current_, camera};
    return Show(scene);
}

void ScenesManager::CloseCloseup() {
    // Without a callback nothing can refuse. Without a close-up, RemoveCloseup logs the error.
    if (!closeup_ || !closeup_->mayClose || closeup_->mayClose(false)) RemoveCloseup();
}

void ScenesManager::ForceCloseCloseup() {
    if (closeup_ && closeup_->mayClose) closeup_->mayClose(true);
    RemoveCloseup();
}

void ScenesManager::RemoveCloseup() {
    if (!closeup_) return log.Error("There is no opened close-up!");
    // Taken out first, so hooks that run during the closing no longer find an open close-up.
    const Closeup closed = *std::exchange(closeup_, {});
    if (closed.frame) {
        closed.frame->OnClickClose = {};
        closed.frame->SetActive(false);
    }
    // SwitchOff clears current_, so the name is passed as a copy and not as a reference to that
    // member.
    SceneSetActive(std::string(current_), false);
    if (closed.camera && closed.camera != CameraManager::MainCamera()) closed.camera->Host().SetActive(false);
    SetTakesPointer(GetSceneObject(closed.over), true);
    const auto over = Find(closed.over);  // inactive if it was unloaded and loaded again meanwhile
    // If the scene below is gone or inactive, there is no current scene and the main camera
    // becomes active.
    current_ = over && over->IsOn() ? closed.over : "";
    if (!current_.empty()) TheScenes().SetActive(*over->scene);
    const Ref<SceneBase> current = GetSceneObject(current_);
    const bool isOnScreen = current && CamFittedScene::LiesOnScreen(*current);
    if (isOnScreen)
        CameraManager::SetNoCameraAsActive();
    else
        CameraManager::SetMainCameraAsActive();
    PopFromLostFocus();
}

}  // namespace DeduzUrazod
