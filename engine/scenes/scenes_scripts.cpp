// The functions of the scenes manager for scripts, which receive results through a callback.
#include "engine/scenes/scenes_service.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using Done = Action<bool>;

// Passes on failure as well as success: the script gets false if the task completes with false. If
// the task is cancelled instead of completed, the callback isn't called.
Task<> CallWhenDone(Owner& owner, Task<bool> task, Done done) {
    const bool succeeded = co_await task;
    done(succeeded);
}
// The counterpart for tasks without a result; the script only learns that the work is over.
Task<> CallWhenGone(Owner& owner, Task<> task, Action<> done) {
    co_await task;
    done();
}

// Holds the members that can be bound without a callback. Those that report back through one are
// bound to ScenesManager in Describe.
void DescribeInterface() {
    Class<IScenesManager> scenes("DeduzUrazod.IScenesManager");
    scenes.property("IsLoading", &IScenesManager::IsLoading);
    scenes.property("CurSceneName", +[](IScenesManager& m) {
        // The manager uses an empty name for no current scene, and scripts see nil instead.
        return m.CurSceneName().empty() ? std::nullopt : std::optional(m.CurSceneName());
    });
    scenes.property("CurSceneObject", &IScenesManager::CurSceneObject);
    // Without a current scene the empty name matches no loaded scene, so the result is an empty
    // reference and not an error.
    scenes.property("CurSceneGameObject", +[](IScenesManager& m) { return m.GetSceneGameObject(m.CurSceneName()); });
    scenes.property("LoadedScenes", &IScenesManager::LoadedScenes);
    scenes.property("OnSceneActivated", &IScenesManager::OnSceneActivated);
    scenes.property("OnSceneDeactivated", &IScenesManager::OnSceneDeactivated);
    scenes.method("GetSceneObject", &IScenesManager::GetSceneObject);
    scenes.method("TryGetSceneObject", +[](IScenesManager& m, const std::string& scene, Ref<SceneBase>& found) {
        found = m.GetSceneObject(scene);
        // Tells whether the scene is loaded, not whether an object was found: a loaded scene
        // without a SceneBase script gives true and an empty `found`.
        return m.IsLoaded(scene);
    });
    scenes.method("GetActiveScenesGameObjects", +[](IScenesManager& m) {
        std::vector<Ref<Object>> all;
        for (const std::string& scene : m.LoadedScenes()) {
            const Ref<Object> root = m.GetSceneGameObject(scene);
            // The root is empty if the scene file couldn't be loaded, since such scenes are listed
            // too.
            if (root && root->IsActive()) all.push_back(root);
        }
        return all;
    });
    scenes.method("GetSceneGameObject", &IScenesManager::GetSceneGameObject);
    scenes.method("AddSceneToQueue", &IScenesManager::AddSceneToQueue);
    // The name may be nil, like CurSceneName; the result is then false.
    scenes.method("SceneSetActive", +[](IScenesManager& m, const std::optional<std::string>& scene, bool isActive) {
        return m.SceneSetActive(scene.value_or(""), isActive);
    });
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
}

}  // namespace

void ScenesManager::Describe() {
    Class<ScenesManagerHelperBegin> begin("DeduzUrazod.ScenesManagerHelperBegin");
    begin.bases<Component>();
    Class<ScenesManagerHelperEnd> end("DeduzUrazod.ScenesManagerHelperEnd");
    end.bases<Component>();

    // Scripts reach these members on a ScenesManager through the base class named below.
    DescribeInterface();

    Class<ScenesManager> c("DeduzUrazod.ScenesManager");
    c.bases<Owner, IScenesManager>();
    // The short form leaves the choice of the loading screen to the script function that
    // GetLoadingScreenType calls. A nil screen in the longer form has the same effect.
    c.method("LoadScene", +[](ScenesManager& m, std::string scene, Done done) {
        CallWhenDone(m, m.LoadScene(std::move(scene), {}), std::move(done)).RunDetached();
    });
    c.method("LoadScene", +[](ScenesManager& m, std::string scene, std::optional<LoadingScreenType> screen, Done done) {
        CallWhenDone(m, m.LoadScene(std::move(scene), screen), std::move(done)).RunDetached();
    });
    // Unlike LoadScene, which reports false when loading is already in progress, a refused start
    // yields an empty task. The callback then isn't called, so a script must not rely on it to
    // continue.
    c.method("StartLoading", +[](ScenesManager& m, LoadingScreenType screen, Done done) {
        CallWhenDone(m, m.StartLoading(screen), std::move(done)).RunDetached();
    });
    using MayClose = Func<bool, bool>;
    // Uses the default frame, since an empty id selects it in OpenCloseup. The callback reports
    // whether the close-up was opened, not when it is closed; mayClose comes last in both forms.
    c.method("OpenCloseup", +[](ScenesManager& m, std::string scene, Done done, const MayClose& mayClose) {
        CallWhenDone(m, m.OpenCloseup(std::move(scene), mayClose, {}), std::move(done)).RunDetached();
    });
    // The frame id stands before the callback here. An id that isn't registered gives false and
    // loads nothing.
    c.method("OpenCloseup",
             +[](ScenesManager& m, std::string scene, std::string frameId, Done done, const MayClose& mayClose) {
        Task<bool> opened = m.OpenCloseup(std::move(scene), mayClose, std::move(frameId));
        CallWhenDone(m, std::move(opened), std::move(done)).RunDetached();
    });
    // Without a loaded scene, there is no current one.
    c.method("SetCurScene", +[](ScenesManager& m, const std::optional<std::string>& scene) {
        // Changes only the name of the current scene. No scene is activated or deactivated, no
        // event is raised and the focus stays as it is. An unknown name clears the current scene,
        // just as nil does.
        m.current_ = scene && m.IsLoaded(*scene) ? *scene : "";
    });
    // Meant for polling: the value moves from 0 to 1 across the whole queue, not per scene.
    c.method("GetLoadingProgress", &ScenesManager::GetLoadingProgress);
    // The check needs no state of the manager, so the instance is left unnamed. It tests whether
    // the scene file exists, not whether the scene is loaded.
    c.method("IsSceneAvailable", +[](ScenesManager&, const std::string& scene) { return IsSceneAvailable(scene); });
    c.method("SwitchScene", +[](ScenesManager& m, std::string scene, Done done) {
        CallWhenDone(m, m.SwitchScene(std::move(scene)), std::move(done)).RunDetached();
    });
    c.method("SwitchSceneForward",
             +[](ScenesManager& m, std::string scene, Done done, const std::optional<std::string>& from) {
        // A nil origin becomes an empty name, which stands for the current scene.
        CallWhenDone(m, m.SwitchSceneForward(std::move(scene), from.value_or("")), std::move(done)).RunDetached();
    });
    c.method("SwitchSceneBackward", +[](ScenesManager& m, Done done) {
        CallWhenDone(m, m.SwitchSceneBackward(), std::move(done)).RunDetached();
    });
    // The optional flag is ignored: what no scene uses any more is always unloaded.
    c.method("DestroyScene", +[](ScenesManager& m, std::string scene, Action<> done, std::optional<bool>) {
        // The callback is called only for a scene that was loaded; for any other name nothing
        // happens at all. The check has to come before the name is moved into the call.
        if (m.IsLoaded(scene)) CallWhenGone(m, m.DestroyScene(std::move(scene)), std::move(done)).RunDetached();
    });
}

}  // namespace DeduzUrazod
