// Brings scenes into memory and out again, and decides which one the player sees and which ones hear him.
//
//     const auto scenes = Container::Get<IScenesManager>();
//     bool isThere = co_await scenes->SwitchScene("merge_game");
//
// A scene is called like its file and its root object. It is loaded beside the others and rests switched off until
// somebody switches to it; several may be on. Its tasks belong to the manager, so they go on whoever asked for them.
#pragma once
#include "engine/scenes/scene_base.h"
#include "platform/base/event.h"

namespace DeduzUrazod {

class IScenesManager {
  public:
    virtual ~IScenesManager() = default;

    // --- What there is. Names of scenes that aren't loaded give empty answers.
    virtual bool IsLoading() const = 0;
    virtual const std::string& CurSceneName() const = 0;  // empty when there is none
    virtual Ref<SceneBase> CurSceneObject() const = 0;
    virtual std::vector<std::string> LoadedScenes() const = 0;
    virtual bool IsLoaded(const std::string& scene) const = 0;
    virtual Ref<SceneBase> GetSceneObject(const std::string& scene) const = 0;
    virtual Ref<Object> GetSceneGameObject(const std::string& scene) const = 0;
    Event<Ref<SceneBase>> OnSceneActivated, OnSceneDeactivated;

    // --- Loading. The answers tell whether all went well.
    virtual Task<bool> LoadScene(std::string scene) = 0;
    virtual bool SceneSetActive(const std::string& scene, bool isActive) = 0;
    virtual Task<> DestroyScene(std::string scene) = 0;  // ends when it is gone

    // --- Switching: the current scene goes, with a fade if scenes_manager.lua wants one, and the other comes.
    virtual Task<bool> SwitchScene(std::string scene) = 0;
    // The same, but SwitchSceneBackward() comes back to this one, or to the one that is named instead.
    virtual Task<bool> SwitchSceneForward(std::string scene, std::string cameFrom = {}) = 0;
    virtual Task<bool> SwitchSceneBackward() = 0;

    // --- Focus: who opens something over the scenes takes it from them, and gives it back when that closes.
    virtual void PushToLostFocus() = 0;
    virtual void PopFromLostFocus() = 0;
};

}  // namespace DeduzUrazod
