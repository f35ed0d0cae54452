// Brings scenes into memory and out again, and decides which one is seen and which ones hear the player.
//
//     const auto scenes = Container::Get<IScenesManager>();
//     const bool isThere = co_await scenes->SwitchScene("merge_game");
//
// A scene is called like its file and its root object. It is loaded beside the others and rests switched off until
// somebody switches to it; several may be on. The tasks belong to the manager, so they go on whoever asked for them.
#pragma once
#include "engine/core/loading_screens.h"
#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

class ICloseupHandler;

class IScenesManager {
  public:
    virtual ~IScenesManager() = default;

    // --- What there is. A scene that isn't loaded gives an empty answer.
    virtual bool IsLoading() const = 0;
    virtual const std::string& CurSceneName() const = 0;  // empty when there is none
    virtual Ref<SceneBase> CurSceneObject() const = 0;
    virtual std::vector<std::string> LoadedScenes() const = 0;  // also those that failed to load well
    virtual bool IsLoaded(const std::string& scene) const = 0;
    virtual Ref<SceneBase> GetSceneObject(const std::string& scene) const = 0;
    virtual Ref<Object> GetSceneGameObject(const std::string& scene) const = 0;
    Event<Ref<SceneBase>> OnSceneActivated, OnSceneDeactivated;

    // --- Loading. The answers tell whether all of it went well.
    // Under the loading screen that scenes_manager.lua names for the scene, or the one that is given.
    virtual Task<bool> LoadScene(std::string scene, std::optional<LoadingScreenType> screen = {}) = 0;
    virtual bool AddSceneToQueue(const std::string& scene) = 0;
    virtual Task<bool> StartLoading(LoadingScreenType screen) = 0;  // all that were queued, one after the other
    virtual bool SceneSetActive(const std::string& scene, bool isActive) = 0;

    // --- Unloading. The tasks end when the scenes are gone.
    virtual Task<> DestroyScene(std::string scene) = 0;
    virtual Task<> DestroyUnusedScenes() = 0;  // those that may go by themselves and aren't shown
    virtual void MarkSceneForErase(const std::string& scene) = 0;
    virtual Task<> DestroyMarked() = 0;
    virtual Task<> DestroyChapterScenes() = 0;  // all that were loaded while there was a chapter
    virtual void StoreScenesState() = 0;        // which ones are on
    virtual void RestoreScenesState() = 0;

    // --- Switching: the current scene goes, under a fade if scenes_manager.lua wants one, and the other comes. The
    // answer comes when it is there, and false when the player stays where they are.
    virtual Task<bool> SwitchScene(std::string scene) = 0;
    // The same, but SwitchSceneBackward() comes back to this one, or to the one that is named instead.
    virtual Task<bool> SwitchSceneForward(std::string scene, std::string cameFrom = {}) = 0;
    virtual Task<bool> SwitchSceneBackward() = 0;
    virtual void ResetSwitchScenesOrder() = 0;  // nothing to come back to

    // --- Close-ups: a second scene in a frame over the current one (closeups.h). `mayClose` is asked before it closes,
    // and only told when it is given true.
    virtual void RegisterCloseupHandler(const std::string& id, Ref<ICloseupHandler> frame) = 0;
    virtual void SetDefaultCloseupHandler(const std::string& id) = 0;
    virtual Task<bool> OpenCloseup(std::string scene, Func<bool, bool> mayClose = {}, std::string frameId = {}) = 0;
    virtual void CloseCloseup() = 0;
    virtual void ForceCloseCloseup() = 0;
    virtual bool IsCloseup() const = 0;

    // --- Focus: who opens something over the scenes takes it from them, and gives it back when that closes.
    virtual void PushToLostFocus() = 0;
    virtual void PopFromLostFocus() = 0;
};

}  // namespace DeduzUrazod
