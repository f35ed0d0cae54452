// The root component of every loadable scene: stores whether it is visible and in focus, and calls its lifecycle hooks.
//
// After loading, OnInit runs and the scene stays inactive. OnActivate runs when the player enters the scene,
// OnFocusGained and OnFocusLost as windows close and open over it, OnDeactivate when the player leaves, and OnDestroyed
// when it is unloaded. Overrides must call the base class; the scene's script is called after each hook.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/base/log.h"
#include "platform/objects/component.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

class IScenesManager;
class SceneBase;

// The order in which the components of a loaded scene are initialised, before their OnCreated runs.
enum class InitOrderList { SceneBase, ResourceLoader, LayoutPositionSetter, SceneCommonComponents, SceneItems };
struct IComponentInitOrder {
    virtual ~IComponentInitOrder() = default;
    virtual InitOrderList Order() const = 0;
    virtual void OrderedInit() = 0;
};

// Implemented by components that need their scene. SetSceneInstance() is called before all other initialisation.
struct IRequireSceneInstance {
    virtual ~IRequireSceneInstance() = default;
    virtual void SetSceneInstance(SceneBase& scene) = 0;
};

class SceneBase : public Component, public UpdateHandler, public IComponentInitOrder {
  public:
    const std::string& SceneName() const { return Host().Name(); }
    bool Active() const { return isShown_; }
    bool InFocus() const { return inFocus_; }       // receives input
    int EntryCount() const { return entryCount_; }  // how often it was shown, over all sessions
    virtual float GetViewportAspectRatio() const;   // width / height of the view, by default that of the screen
    std::shared_ptr<IScenesManager> ScenesManager() const;
    void Log(const std::string& message, LogKind kind) const;  // as an error, warning or info that names the scene

    // Calls a function of the scene's script, if it has one.
    virtual void CallScriptHook(std::string_view function) {}
    // Calls its extern_OnUpdate, which is only looked up once, since this happens in each frame.
    virtual void CallUpdateHook() {}

    // --- Called by the scenes manager, which handles exceptions from hooks
    void Initialize();
    void Activate();
    void Deactivate();
    void GainFocus();
    void LoseFocus();
    virtual void SetupCamera() {}  // called before the scene is shown
    void NotifyBeforeFadeIn();     // the screen starts being covered
    void NotifyAfterFadeOut();     // the scene is fully visible again

    InitOrderList Order() const override { return InitOrderList::SceneBase; }
    void OrderedInit() override;
    static void Describe();

  protected:
    virtual void OnInit() {}
    virtual void OnActivate() {}
    virtual void OnDeactivate() {}
    virtual void OnFocusGained() {}
    virtual void OnFocusLost() {}
    virtual void BeforeFadeIn() {}
    virtual void AfterFadeOut() {}
    // Called in each frame in which the scene's root is active, before the script's extern_OnUpdate.
    virtual void OnSceneUpdate() {}
    void OnUpdate() final;

  private:
    bool isShown_ = false, inFocus_ = false;
    int entryCount_ = 0;
};

}  // namespace DeduzUrazod
