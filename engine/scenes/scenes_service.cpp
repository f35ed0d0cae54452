/*
 * Keeps the list of loaded scenes and switches them on and off, unloads them and hands focus back
 * and forth. Other code asks by name through Find, and an unknown name gives an empty result.
 * Activation and deactivation run the scene's own hooks under Guarded, so a throwing script can't
 * stop the manager halfway. Hooks may change scenes_ while it is being walked, so loops that call
 * them or unload scenes work on a copy. Focus is a stack: each push needs its own pop.
 */
#include "engine/scenes/scenes_service.h"

#include "engine/logging/logger.h"
#include "engine/texts/locale_manager.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ScenesManager");

constexpr const char* scriptPath = "scenes_manager.lua";

// Calls a hook and logs any exception, so that the manager can continue. Returns false if the hook threw.
template <class F>
bool Guarded(const char* what, const SceneBase* scene, F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        LogCurrentException(what, scene);
        return false;
    }
}

}  // namespace

ScenesManager::ScenesManager() {
    // A missing script is only a warning, and the manager is created all the same.
    if (Container::Get<ILuaFileSystem>()->FileExists(scriptPath))
        script_.LoadScript(scriptPath, this);
    else
        log.Warning("'scenes_manager.lua' does not exist!");
    // Every resource manager reports to the same handler, which ignores progress while no scene is
    // loading its resources.
    for (IResManager* manager : ResManagerProvider::GetAll())
        manager->Events().onLoadingProgress.AddListener({*this, &ScenesManager::OnResourceProgress});
}

void ScenesManager::Dispose() {
    Destroy(*fadeScreen_);
    script_.Dispose();
}

// --- Queries

std::shared_ptr<ScenesManager::SceneData> ScenesManager::Find(const std::string& scene) const {
    // Returns a share in the data, so a caller can go on using it after a hook or an await has
    // removed the scene from the list.
    const auto found = std::ranges::find(scenes_, scene, &SceneData::name);
    return found == scenes_.end() ? nullptr : *found;
}

std::vector<std::string> ScenesManager::LoadedScenes() const {
    std::vector<std::string> names;
    for (const auto& data : scenes_) names.push_back(data->name);
    return names;
}

Ref<SceneBase> ScenesManager::GetSceneObject(const std::string& scene) const {
    const auto data = Find(scene);
    return data ? data->script : nullptr;
}

Ref<Object> ScenesManager::GetSceneGameObject(const std::string& scene) const {
    const auto data = Find(scene);
    return data ? data->root : nullptr;
}

// --- Activating and deactivating

bool ScenesManager::SceneSetActive(const std::string& scene, bool isActive) {
    // No error is logged, because an empty name is the normal value of current_ when there is no
    // scene.
    if (scene.empty()) return false;
    const auto data = Find(scene);
    if (!data) {
        log.Error("There is no scene with name '{}'!", scene);
        return false;
    }
    // Only activation is refused; a scene with errors can still be switched off.
    if (isActive && !data->isValid) {
        if (data->root)
            log.Warning("Attemp to activate scene with initialization errors '{}'!", scene);
        else
            log.Warning("Scene '{}' wasn't loaded!", scene);
        return false;
    }
    // Hooks and events don't run again for a scene that is already in the requested state.
    if (data->IsOn() == isActive) return true;
    return isActive ? SwitchOn(*data) : SwitchOff(*data);
}

bool ScenesManager::SwitchOn(SceneData& data) {
    const bool succeeded = Guarded("Scene activation", data.script.Get(), [&] {
        data.root->SetActive(true);
        if (data.script) data.script->Activate();
        // Checked again, because Activate may have destroyed the script.
        if (data.script) OnSceneActivated.Raise(data.script);
        data.lastShown = ++shown_;
    });
    // Undoes a half-finished activation, including the root's active state. Listeners then get
    // OnSceneDeactivated, possibly without an OnSceneActivated before it.
    if (!succeeded) SwitchOff(data);
    return succeeded;
}

bool ScenesManager::Deactivate(SceneData& data) {
    return Guarded("Scene deactivation", data.script.Get(), [&] {
        if (data.script) data.script->Deactivate();
    });
}

bool ScenesManager::SwitchOff(SceneData& data) {
    // The hook runs while the root is still active. If it throws, the scene is switched off all
    // the same, so false means a failed hook and not a scene that stayed on.
    const bool succeeded = Deactivate(data);
    if (data.name == current_) current_.clear();
    if (data.root) data.root->SetActive(false);
    if (data.script) OnSceneDeactivated.Raise(data.script);
    return succeeded;
}

void ScenesManager::StoreScenesState() {
    for (const auto& data : scenes_) data->wasActive = data->IsOn();
}

void ScenesManager::RestoreScenesState() {
    for (const auto& data : std::vector(scenes_)) SceneSetActive(data->name, data->wasActive);
}

// --- Unloading

Task<> ScenesManager::DestroyScene(std::string scene) {
    const auto data = Find(scene);
    if (!data) co_return;
    if (current_ == scene) {
        // Closing the close-up also restores the camera, input and focus of the scene below, which
        // clearing the name alone wouldn't do.
        if (IsCloseup())
            ForceCloseCloseup();
        else
            current_.clear();
    }
    Deactivate(*data);
    if (auto* texts = LocaleManager::Instance()) texts->DeleteSceneStrings(scene);
    // Removed before the wait, so the name is free at once and the scene can be loaded again while
    // the old one is still unloading. The local share keeps the data alive until then.
    std::erase(scenes_, data);
    if (data->scene) co_await TheScenes().Unload(data->scene);
}

namespace {

Task<> EndOf(Owner& owner, std::vector<Task<>> all) {
    for (const Task<>& one : all) co_await one;
}

}  // namespace

// Not a coroutine itself, so the condition is used up before the call returns and may be a
// temporary of the caller. The target of a switch in progress is left out, whatever the condition
// says.
template <class F>
Task<> ScenesManager::DestroyScenes(F&& shouldDestroy) {
    std::vector<Task<>> all;
    for (const auto& data : std::vector(scenes_)) {
        if (data->name != target_ && shouldDestroy(*data)) all.push_back(DestroyScene(data->name));
    }
    return EndOf(*this, std::move(all));
}

Task<> ScenesManager::DestroyUnusedScenes() {
    return DestroyScenes([](const SceneData& data) { return data.isAutoDestroy && !data.IsOn(); });
}

void ScenesManager::MarkSceneForErase(const std::string& scene) {
    // An unknown name is ignored. The mark stays if DestroyMarked passes over the scene as a
    // switch target, so a later call still removes it.
    if (const auto data = Find(scene)) data->isMarked = true;
}

Task<> ScenesManager::DestroyMarked() {
    // Takes active scenes too, unlike DestroyUnusedScenes.
    return DestroyScenes([](const SceneData& data) { return data.isMarked; });
}

Task<> ScenesManager::DestroyChapterScenes() {
    return DestroyScenes([](const SceneData& data) { return data.isOfChapter; });
}

// --- Focus

void ScenesManager::PushToLostFocus() {
    std::vector<Ref<SceneBase>> focused;
    for (const auto& data : scenes_) {
        if (data->IsOn() && data->script && data->script->InFocus()) focused.push_back(data->script);
    }
    // Pushed even if no scene has focus, so that the matching pop finds its own entry. If a dialog
    // takes the focus of one scene and a second dialog finds none left, closing the second
    // restores nothing and closing the first restores the scene.
    lostFocus_.push_back(focused);
    for (const Ref<SceneBase>& scene : focused) {
        Guarded("OnFocusLost", scene.Get(), [&] {
            if (scene) scene->LoseFocus();
        });
    }
}

void ScenesManager::PopFromLostFocus() {
    if (lostFocus_.empty()) return log.Error("PopFromLostFocus() called with empty stack!");
    const std::vector<Ref<SceneBase>> focused = std::move(lostFocus_.back());
    // Removed before the hooks run, so a hook may push or pop by itself. Scenes destroyed in the
    // meantime are empty references and are skipped.
    lostFocus_.pop_back();
    for (const Ref<SceneBase>& scene : focused) {
        Guarded("OnFocusGained", scene.Get(), [&] {
            if (scene) scene->GainFocus();
        });
    }
}

}  // namespace DeduzUrazod
