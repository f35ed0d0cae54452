// Loads and unloads scenes, and decides which one is visible and which ones receive input.
//
//     const auto scenes = Container::Get<IScenesManager>();
//     const bool isThere = co_await scenes->SwitchScene("merge_game");
//
// A scene has the name of its file and of its root object. It is loaded in addition to others and stays inactive until
// something switches to it; several scenes may be active. The tasks belong to the manager, so they run to their end
// even if the caller is destroyed.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/loading_screens.h"
#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

class ICloseupHandler;

class IScenesManager {
  public:
    virtual ~IScenesManager() = default;

    // --- Queries. For a scene that isn't loaded they return an empty value.
    virtual bool IsLoading() const = 0;
    virtual const std::string& CurSceneName() const = 0;  // empty if there is none
    virtual Ref<SceneBase> CurSceneObject() const = 0;
    virtual std::vector<std::string> LoadedScenes() const = 0;  // including those that were loaded with errors
    virtual bool IsLoaded(const std::string& scene) const = 0;
    virtual Ref<SceneBase> GetSceneObject(const std::string& scene) const = 0;
    virtual Ref<Object> GetSceneGameObject(const std::string& scene) const = 0;
    Event<Ref<SceneBase>> OnSceneActivated, OnSceneDeactivated;

    // --- Loading. The results are true if everything was loaded without errors.
    // Shows the given loading screen, or else the one that scenes_manager.lua selects for the scene.
    virtual Task<bool> LoadScene(std::string scene, std::optional<LoadingScreenType> screen = {}) = 0;
    virtual bool AddSceneToQueue(const std::string& scene) = 0;
    virtual Task<bool> StartLoading(LoadingScreenType screen) = 0;  // loads the queued scenes one by one
    virtual bool SceneSetActive(const std::string& scene, bool isActive) = 0;

    // --- Unloading. The tasks complete when the scenes are gone. Only DestroyScene() also destroys the scene that a switch
    // in progress leads to.
    virtual Task<> DestroyScene(std::string scene) = 0;
    virtual Task<> DestroyUnusedScenes() = 0;  // inactive ones for which extern_IsAutoDestroy is true
    virtual void MarkSceneForErase(const std::string& scene) = 0;
    virtual Task<> DestroyMarked() = 0;
    virtual Task<> DestroyChapterScenes() = 0;  // all that were loaded during a chapter
    virtual void StoreScenesState() = 0;        // remembers which scenes are active
    virtual void RestoreScenesState() = 0;

    // --- Switching: leaves the current scene, under a fade if scenes_manager.lua requests one, and enters the other
    // one. The task completes as soon as the new scene is active, or with false if the player stays where they are.
    virtual Task<bool> SwitchScene(std::string scene) = 0;
    // Like SwitchScene, but SwitchSceneBackward() will return to the current scene, or to `cameFrom` if given.
    virtual Task<bool> SwitchSceneForward(std::string scene, std::string cameFrom = {}) = 0;
    virtual Task<bool> SwitchSceneBackward() = 0;
    virtual void ResetSwitchScenesOrder() = 0;  // forgets the way back

    // --- Close-ups: a second scene in a frame over the current one (closeups.h). `mayClose(false)` may refuse to close
    // it; `mayClose(true)` only announces that it is being closed.
    virtual void RegisterCloseupHandler(const std::string& id, Ref<ICloseupHandler> frame) = 0;
    virtual void SetDefaultCloseupHandler(const std::string& id) = 0;
    virtual Task<bool> OpenCloseup(std::string scene, Func<bool, bool> mayClose = {}, std::string frameId = {}) = 0;
    virtual void CloseCloseup() = 0;
    virtual void ForceCloseCloseup() = 0;
    virtual bool IsCloseup() const = 0;

    // --- Focus: whatever opens over the scenes takes their focus with Push, and returns it with Pop when it closes.
    virtual void PushToLostFocus() = 0;
    virtual void PopFromLostFocus() = 0;
};

}  // namespace DeduzUrazod
