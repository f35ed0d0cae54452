// The root component of every loadable scene: whether it is shown and hears the player, and the hooks of its life.
//
// One life: loaded and OnInit, then it rests switched off; OnActivate when the player comes to it, OnFocusGained and
// OnFocusLost as windows come and go over it, OnDeactivate when the player leaves, OnDestroyed when it is unloaded.
// Override what you need and call the base's; a script of the scene hears of each after that.
#pragma once
#include "platform/objects/component.h"
#include "platform/objects/object.h"

namespace DeduzUrazod {

class IScenesManager;
class SceneBase;

// The order in which components of a scene are initialised: after it was loaded, before they are created.
enum class InitOrderList { SceneBase, ResourceLoader, LayoutPositionSetter, SceneCommonComponents, SceneItems };
struct IComponentInitOrder {
    virtual ~IComponentInitOrder() = default;
    virtual InitOrderList Order() const = 0;
    virtual void OrderedInit() = 0;
};

// Components that want to know their scene. They are told first of all.
struct IRequireSceneInstance {
    virtual ~IRequireSceneInstance() = default;
    virtual void SetSceneInstance(SceneBase& scene) = 0;
};

class SceneBase : public Component, public UpdateHandler, public IComponentInitOrder {
  public:
    const std::string& SceneName() const { return Host().Name(); }
    bool Active() const { return isShown_; }
    bool InFocus() const { return inFocus_; }       // it hears the player
    int EntryCount() const { return entryCount_; }  // how often it was shown, in all sessions
    std::shared_ptr<IScenesManager> ScenesManager() const;

    // --- For the scenes manager. What a hook throws reaches it.
    void Initialize();
    void Activate();
    void Deactivate();
    void GiveFocus();
    void TakeFocus();
    virtual void SetupCamera() {}  // before it is shown
    void TellBeforeFadeIn();       // the screen begins to be covered
    void TellAfterFadeOut();       // it can be seen again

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
    // In every frame in which its root is on, the scene's own part before the script's.
    virtual void OnSceneUpdate() {}
    void OnUpdate() final;
    // Calls a function of the scene's script, if it has one.
    virtual void TellScript(std::string_view function) {}

  private:
    bool isShown_ = false, inFocus_ = false;
    int entryCount_ = 0;
};

}  // namespace DeduzUrazod
