// The base of every screen of the game: a scene with its own Lua script, whose `this` it is.
//
// After each hook the script's function of the same meaning is called: extern_OnInit, extern_OnUpdate,
// extern_OnActivate, extern_OnDeactivate, extern_OnFocus, extern_OnFocusLost, extern_BeforeFadeIn, extern_AfterFadeOut.
// Only extern_OnDestroy comes before the scene's own part. A script, or any function in it, may be missing.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/scene_base.h"
#include "engine/scripting/lua_script_helper.h"

namespace DeduzUrazod {

class LocationScene : public SceneBase {
  public:
    LuaScriptHelper& Script() { return script_; }
    // The movements of this scene: cancelled when the player leaves it, held while a window is open over it.
    AnimationHandler& Movements();

    void SetAnimationPause(bool isPaused);
    // Something that was told to this scene, perhaps while it wasn't shown: see location_messages.h.
    virtual void OnMessage(const std::string& message, const std::optional<std::string>& value);
    static void Describe();

  protected:
    // By default scenes/NAME.lua.
    virtual std::string GetLuaScriptPath() const;
    void OnInit() override;
    void OnDeactivate() override;
    void OnDestroyed() override;
    void TellScript(std::string_view function) override;

  private:
    LuaScriptHelper script_;
    Ref<AnimationHandler> movements_;
};

}  // namespace DeduzUrazod
