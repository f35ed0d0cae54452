#include "engine/scenes/scenes_service.h"

#include "engine/logging/logger.h"
#include "engine/texts/locale_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ScenesManager");

constexpr const char* scriptPath = "scenes_manager.lua";

// Hooks of scenes may fail; the manager goes on. False when one did.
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
    std::shared_ptr<ILuaFileSystem> files;
    if (Container::TryGet(files) && files->FileExists(scriptPath))
        script_.LoadScript(scriptPath, this);
    else
        log.Warning("'scenes_manager.lua' does not exist!");
    for (IResManager* manager : ResManagerProvider::GetAll())
        manager->Events().onLoadingProgress.AddListener({*this, &ScenesManager::OnResourceProgress});
}

void ScenesManager::Dispose() {
    fadeScreen_->Uncover();
    script_.Dispose();
}

// --- What there is

std::shared_ptr<ScenesManager::SceneData> ScenesManager::Find(const std::string& scene) const {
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

// --- On and off

bool ScenesManager::SceneSetActive(const std::string& scene, bool isActive) {
    if (scene.empty()) return false;
    const auto data = Find(scene);
    if (!data) return log.Error("There is no scene with name '" + scene + "'!"), false;
    if (isActive && !data->isValid) {
        log.Warning(data->root ? "Attemp to activate scene with initialization errors '" + scene + "'!"
                               : "Scene '" + scene + "' wasn't loaded!");
        return false;
    }
    if (data->IsOn() == isActive) return true;
    return isActive ? SwitchOn(*data) : SwitchOff(*data);
}

bool ScenesManager::SwitchOn(SceneData& data) {
    const bool isWell = Guarded("the activation of a scene", data.script.Get(), [&] {
        data.root->SetActive(true);
        if (data.script) data.script->Activate();
        if (data.script) OnSceneActivated.Raise(data.script);
        data.lastShown = ++shown_;
    });
    if (!isWell) SwitchOff(data);
    return isWell;
}

bool ScenesManager::Deactivate(SceneData& data) {
    return Guarded("the deactivation of a scene", data.script.Get(), [&] {
        if (data.script) data.script->Deactivate();
    });
}

bool ScenesManager::SwitchOff(SceneData& data) {
    const bool isWell = Deactivate(data);
    if (data.name == current_) current_.clear();
    if (data.root) data.root->SetActive(false);
    return Guarded("after the deactivation of a scene", data.script.Get(),
                   [&] {
                       if (data.script) OnSceneDeactivated.Raise(data.script);
                   }) &&
           isWell;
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
        if (IsCloseup())
            ForceCloseCloseup();
        else
            current_.clear();
    }
    Deactivate(*data);
    if (auto* texts = LocaleManager::Instance()) texts->DeleteSceneStrings(scene);
    std::erase(scenes_, data);
    if (data->scene) co_await TheScenes().Unload(data->scene);
}

namespace {

Task<> EndOf(Owner& owner, std::vector<Task<>> all) {
    for (const Task<>& one : all) co_await one;
}

}  // namespace

template <class F>
Task<> ScenesManager::DestroyThose(F&& isMeant) {
    std::vector<Task<>> all;
    for (const auto& data : std::vector(scenes_)) {
        if (isMeant(*data)) all.push_back(DestroyScene(data->name));
    }
    return EndOf(*this, std::move(all));
}

Task<> ScenesManager::DestroyUnusedScenes() {
    return DestroyThose([](const SceneData& data) { return data.isAutoDestroy && !data.IsOn(); });
}

void ScenesManager::MarkSceneForErase(const std::string& scene) {
    if (const auto data = Find(scene)) data->isMarked = true;
}

Task<> ScenesManager::DestroyMarked() {
    return DestroyThose([](const SceneData& data) { return data.isMarked; });
}

Task<> ScenesManager::DestroyChapterScenes() {
    return DestroyThose([](const SceneData& data) { return data.isOfChapter; });
}

// --- Focus

void ScenesManager::PushToLostFocus() {
    std::vector<Ref<SceneBase>> focused;
    for (const auto& data : scenes_) {
        if (data->IsOn() && data->script && data->script->InFocus()) focused.push_back(data->script);
    }
    lostFocus_.push_back(focused);
    for (const Ref<SceneBase>& scene : focused) {
        Guarded("a lost focus", scene.Get(), [&] {
            if (scene) scene->TakeFocus();
        });
    }
}

void ScenesManager::PopFromLostFocus() {
    if (lostFocus_.empty()) return log.Error("PopFromLostFocus() called with empty stack!");
    const std::vector<Ref<SceneBase>> focused = std::move(lostFocus_.back());
    lostFocus_.pop_back();
    for (const Ref<SceneBase>& scene : focused) {
        Guarded("a given focus", scene.Get(), [&] {
            if (scene) scene->GiveFocus();
        });
    }
}

// --- For scripts, which get answers through a function

namespace {

using Done = std::optional<Action<bool>>;

Task<> TellWhenDone(Owner& owner, Task<bool> task, Done done) {
    const bool isWell = co_await task;
    if (done) (*done)(isWell);
}
Task<> TellWhenGone(Owner& owner, Task<> task, std::optional<Action<>> done) {
    co_await task;
    if (done) (*done)();
}

}  // namespace

void ScenesManager::Describe() {
    Class<ScenesManagerHelperBegin> begin("DeduzUrazod.ScenesManagerHelperBegin");
    begin.bases<Component>();
    Class<ScenesManagerHelperEnd> end("DeduzUrazod.ScenesManagerHelperEnd");
    end.bases<Component>();

    Class<IScenesManager> scenes("DeduzUrazod.IScenesManager");
    scenes.property("IsLoading", &IScenesManager::IsLoading);
    scenes.property("CurSceneName", &IScenesManager::CurSceneName);
    scenes.property("CurSceneObject", &IScenesManager::CurSceneObject);
    scenes.property("CurSceneGameObject", +[](IScenesManager& m) { return m.GetSceneGameObject(m.CurSceneName()); });
    scenes.property("LoadedScenes", &IScenesManager::LoadedScenes);
    scenes.property("OnSceneActivated", &IScenesManager::OnSceneActivated);
    scenes.property("OnSceneDeactivated", &IScenesManager::OnSceneDeactivated);
    scenes.method("GetSceneObject", &IScenesManager::GetSceneObject);
    scenes.method(
        "TryGetSceneObject", +[](IScenesManager& m, const std::string& scene, Ref<SceneBase>& found) {
            found = m.GetSceneObject(scene);
            return m.IsLoaded(scene);
        });
    scenes.method(
        "GetActiveScenesGameObjects", +[](IScenesManager& m) {
            std::vector<Ref<Object>> all;
            for (const std::string& scene : m.LoadedScenes()) {
                const Ref<Object> root = m.GetSceneGameObject(scene);
                if (root && root->IsActive()) all.push_back(root);
            }
            return all;
        });
    scenes.method("GetSceneGameObject", &IScenesManager::GetSceneGameObject);
    scenes.method("AddSceneToQueue", &IScenesManager::AddSceneToQueue);
    scenes.method("SceneSetActive", &IScenesManager::SceneSetActive);
    scenes.method("DestroyUnusedScenes", &IScenesManager::DestroyUnusedScenes);
    scenes.method("MarkSceneForErase", &IScenesManager::MarkSceneForErase);
    scenes.method("DestroyMarked", &IScenesManager::DestroyMarked);
    scenes.method("DestroyChapterScenes", &IScenesManager::DestroyChapterScenes);
    scenes.method("StoreScenesState", &IScenesManager::StoreScenesState);
    scenes.method("RestoreScenesState", &IScenesManager::RestoreScenesState);
    scenes.method("ResetSwitchScenesOrder", &IScenesManager::ResetSwitchScenesOrder);
    scenes.method("PushToLostFocus", &IScenesManager::PushToLostFocus);
    scenes.method("PopFromLostFocus", &IScenesManager::PopFromLostFocus);
    scenes.property("IsCloseup", &IScenesManager::IsCloseup);
    scenes.method("SetDefaultCloseupHandler", &IScenesManager::SetDefaultCloseupHandler);
    scenes.method("CloseCloseup", &IScenesManager::CloseCloseup);
    scenes.method("ForceCloseCloseup", &IScenesManager::ForceCloseCloseup);

    Class<ScenesManager> c("DeduzUrazod.ScenesManager");
    c.bases<Owner, IScenesManager>();
    c.method(
        "LoadScene", +[](ScenesManager& m, std::string scene, Done done) {
            TellWhenDone(m, m.LoadScene(std::move(scene), {}), std::move(done)).LetRun();
        });
    c.method(
        "LoadScene", +[](ScenesManager& m, std::string scene, LoadingScreenType screen, Done done) {
            TellWhenDone(m, m.LoadScene(std::move(scene), screen), std::move(done)).LetRun();
        });
    c.method(
        "StartLoading", +[](ScenesManager& m, LoadingScreenType screen, Done done) {
            TellWhenDone(m, m.StartLoading(screen), std::move(done)).LetRun();
        });
    using MayClose = std::optional<Func<bool, bool>>;
    c.method(
        "OpenCloseup", +[](ScenesManager& m, std::string scene, Done done, const MayClose& mayClose) {
            TellWhenDone(m, m.OpenCloseup(std::move(scene), mayClose.value_or(nullptr), {}), std::move(done)).LetRun();
        });
    c.method(
        "OpenCloseup",
        +[](ScenesManager& m, std::string scene, std::string frameId, Done done, const MayClose& mayClose) {
            Task<bool> opened = m.OpenCloseup(std::move(scene), mayClose.value_or(nullptr), std::move(frameId));
            TellWhenDone(m, std::move(opened), std::move(done)).LetRun();
        });
    c.method("GetLoadingProgress", &ScenesManager::GetLoadingProgress);
    c.method("IsSceneAvailable", +[](ScenesManager&, const std::string& scene) { return IsSceneAvailable(scene); });
    c.method(
        "SwitchScene", +[](ScenesManager& m, std::string scene, Done done) {
            TellWhenDone(m, m.SwitchScene(std::move(scene)), std::move(done)).LetRun();
        });
    c.method(
        "SwitchSceneForward",
        +[](ScenesManager& m, std::string scene, Done done, const std::optional<std::string>& from) {
            TellWhenDone(m, m.SwitchSceneForward(std::move(scene), from.value_or("")), std::move(done)).LetRun();
        });
    c.method(
        "SwitchSceneBackward",
        +[](ScenesManager& m, Done done) { TellWhenDone(m, m.SwitchSceneBackward(), std::move(done)).LetRun(); });
    c.method(
        "DestroyScene", +[](ScenesManager& m, std::string scene, std::optional<Action<>> done) {
            if (m.IsLoaded(scene)) TellWhenGone(m, m.DestroyScene(std::move(scene)), std::move(done)).LetRun();
        });
}

}  // namespace DeduzUrazod
