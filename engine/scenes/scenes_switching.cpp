#include "engine/logging/logger.h"
#include "engine/scenes/scenes_service.h"
#include "platform/base/cleanup.h"
#include "platform/base/log.h"
#include "platform/ui/graphic.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ScenesManager");

void CallHook(const Ref<SceneBase>& scene, void (SceneBase::*hook)()) {
    if (!scene) return;
    try {
        (scene.Get()->*hook)();
    } catch (...) {
        LogCurrentException("Scene fade", scene.Get());
    }
}

}  // namespace

// The way back is forgotten only if the switch succeeds.
Task<bool> ScenesManager::SwitchScene(std::string scene) {
    const bool hasSwitched = co_await Switch(std::move(scene));
    if (hasSwitched) ResetSwitchScenesOrder();
    co_return hasSwitched;
}

bool ScenesManager::CameLastFrom(const std::string& scene) const {
    return !cameFrom_.empty() && cameFrom_.back() == scene;
}

// Adds no second way back if the scene is already current, or if another call switches to it meanwhile.
Task<bool> ScenesManager::SwitchSceneForward(std::string scene, std::string cameFrom) {
    if (scene == current_ && !target_ && (cameFrom.empty() || cameFrom == scene)) co_return true;
    const std::string from = cameFrom.empty() ? current_ : cameFrom;
    if (from.empty()) co_return false;
    if (CameLastFrom(from)) log.Error("Scene name '{}' is last one on the stack!", from);
    const bool hasSwitched = co_await Switch(std::move(scene));
    if (hasSwitched && !CameLastFrom(from)) cameFrom_.push_back(from);
    co_return hasSwitched;
}

Task<bool> ScenesManager::SwitchSceneBackward() {
    if (cameFrom_.empty()) {
        log.Error("SwitchSceneBackward() called with empty stack!");
        co_return false;
    }
    const std::string scene = cameFrom_.back();
    const bool hasSwitched = co_await Switch(scene);
    if (hasSwitched && CameLastFrom(scene)) cameFrom_.pop_back();
    co_return hasSwitched;
}

Task<bool> ScenesManager::Switch(std::string scene) {
    auto hasSwitched = std::make_shared<Promise<bool>>();
    Task<bool> answer = hasSwitched->Wait();
    GoTo(std::move(scene), std::move(hasSwitched)).RunDetached();
    return answer;
}

// Switches run one after the other: each begins once the screen is uncovered after the previous one.
Task<> ScenesManager::GoTo(std::string scene, std::shared_ptr<Promise<bool>> hasSwitched) {
    while (target_) co_await switched_.Wait();
    if (scene == current_) co_return hasSwitched->Resolve(true);
    if (IsCloseup()) {
        log.Error("Couldn't switch to scene '{}' while close-up is opened!", scene);
        co_return hasSwitched->Resolve(false);
    }
    target_ = scene;
    const Cleanup switched([this] {
        if (!StillExists()) return;
        target_.reset();
        std::exchange(switched_, {}).Resolve();
    });
    const Fade fade = GetFade(scene);
    const Ref<SceneBase> left = CurSceneObject();
    CallHook(left, &SceneBase::NotifyBeforeFadeIn);
    const Task<bool> loading = Load(scene);
    const bool isCovered = fade.isWanted && left;
    std::optional<ControlsOff> disabledControls;
    if (isCovered) disabledControls.emplace();
    if (isCovered) co_await fadeScreen_->FadeIn(fade.seconds, fade.color);
    const bool isLoaded = co_await loading;
    const std::string activated = isLoaded ? ChangeTo(scene) : "";
    const bool hasChanged = activated == scene;
    hasSwitched->Resolve(hasChanged);
    if (fade.isWanted && (isCovered || hasChanged)) {
        // The scene's first frame loads its pictures while the screen is still covered, and takes no time from the fade.
        if (isCovered) co_await NextFrame();
        co_await fadeScreen_->FadeOut(fade.seconds, fade.color);
    }
    disabledControls.reset();
    if (!activated.empty()) CallHook(GetSceneObject(activated), &SceneBase::NotifyAfterFadeOut);
}

// Also waits for scenes that are still being loaded, even if this one is ready.
Task<bool> ScenesManager::Load(std::string scene) {
    const bool isLoaded = co_await LoadScene(std::move(scene), {});
    if (isLoading_) co_await loading_;
    co_return isLoaded;
}

// Returns the scene that has been activated: the previous one again if the next one fails, or none if nothing changed.
std::string ScenesManager::ChangeTo(const std::string& scene) {
    const auto data = Find(scene);
    if (data && !data->scene) return {};  // it was destroyed at the end of the run
    if (!GetSceneObject(scene)) {
        log.Error("Couldn't switch to '{}', because it not a 'SceneBase'!", scene);
        return {};
    }
    const std::string left = current_;
    SceneSetActive(left, false);
    if (!left.empty()) FreeHiddenPictures(true);
    // The script of the scene that the player leaves may have destroyed the next one.
    CallHook(GetSceneObject(scene), &SceneBase::SetupCamera);
    if (Show(scene)) return scene;
    if (!left.empty()) Show(left);
    return left;
}

bool ScenesManager::Show(const std::string& scene) {
    const auto data = Find(scene);
    if (!data) {
        log.Error("There is no scene with name '{}'!", scene);
        return false;
    }
    current_ = scene;
    if (data->scene) TheScenes().SetActive(*data->scene);
    return SceneSetActive(scene, true);
}

ScenesManager::Fade ScenesManager::GetFade(const std::string& scene) {
    Fade fade;
    if (!script_.CallFunction("extern_IsFade", Into(fade.isWanted), scene)) return {};
    if (!script_.CallFunction("extern_GetFadeTime", Into(fade.seconds))) fade.seconds = Fade().seconds;
    if (!script_.CallFunction("extern_GetFadeColor", Into(fade.color), scene)) fade.color = Fade().color;
    return fade;
}

}  // namespace DeduzUrazod
