// The base of every screen of the game: a scene with its own Lua script, whose `this` it is.
//
// After each hook the script's function of the same meaning is called: extern_OnInit, extern_OnUpdate,
// extern_OnActivate, extern_OnDeactivate, extern_OnFocus, extern_OnFocusLost, extern_BeforeFadeIn, extern_AfterFadeOut.
// Only extern_OnDestroy comes before the scene's own part. A script, or any function in it, may be missing.
//   extern_OnClick(item or nil) -> whether that is all; extern_OnClickItem(item); extern_OnDragBegin, extern_OnDragEnd
//   extern_PlayClickEffect(), extern_PlayBadClickSound(), extern_PlayItemWrongApplySound()
//   extern_OnClickWithItemOnCursor(), extern_OnClickWithItemOnCursorInInventory() -> whether the thing was used
//   extern_IsSceneDragEnabled(), extern_IsCutByVisibleArea(), extern_GetMaxSceneScale(): how the camera follows fingers
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/cam_fitted_scene.h"
#include "engine/scripting/lua_script_helper.h"

template <class T>
class Class;

namespace DeduzUrazod {

enum class CursorItemDropTypes;
class IGameCursor;
class IInventoryItem;
class IInventoryView;
class LocaleGroup;
class ParticlesGroup;
class SceneItemAbstract;
class SceneItemsCollection;

class LocationScene : public CamFittedScene {
  public:
    LuaScriptHelper& Script() { return script_; }
    // The movements of this scene: cancelled when the player leaves it, held while a window is open over it.
    AnimationHandler& Movements() const;
    void SetAnimationPause(bool isPaused);
    ParticlesGroup& Particles() const;  // effects that are played here by their names

    int CompletionCount() const { return completionCount_; }  // how often the player got through it, in all sessions
    void Complete();
    void MarkCompleted();  // in the present chapter, for this run
    void ResetState();     // as it was at first
    void Solve();          // for developers

    // --- Its items, if it has a collection of them
    SceneItemsCollection* Items() const;
    void SetItemTopOrder(SceneItemAbstract& item);  // over all others
    // Over everything, windows included, or in another layer: "SceneTop", "UI".
    void BringItemToFront(SceneItemAbstract& item, const std::string& layerName = "OverUI");
    void BringItemToDefault(SceneItemAbstract& item);

    // --- What the player carries, in a scene that has a cursor: items/game_cursor.h
    using Carried = std::shared_ptr<IInventoryItem>;
    virtual IGameCursor* GameCursor() const { return nullptr; }
    virtual IInventoryView* InventoryView() const { return nullptr; }
    Carried ItemOnCursor() const;
    // What `set` does to the object, `drop` undoes when it leaves the cursor.
    void SetItemOnCursor(const Carried& item, const Action<Ref<Object>>& set, const Action<Ref<Object>>& drop);
    void SetItemOnCursor(const Carried& item, bool hideChildren);
    void DropItemFromCursor(CursorItemDropTypes how);

    // Something that was told to this scene, perhaps while it wasn't shown: see location_messages.h.
    virtual void OnMessage(const std::string& message, const std::optional<std::string>& value);
    static void Describe();

  protected:
    // By default scenes/NAME.lua, or NAME.lua in the folder of the present chapter.
    virtual std::string GetLuaScriptPath() const;
    // Fingers on the items of a scene in focus; none: beside all of them. The script is asked first.
    virtual void OnClick(Ref<SceneItemAbstract> item);
    virtual void OnClickItem(Ref<SceneItemAbstract> item);
    virtual void OnDragBegin(Ref<SceneItemAbstract> item);
    virtual void OnDragEnd(Ref<SceneItemAbstract> item);
    bool IsItemGotByDrag() const { return carried_.isByDrag; }  // the one on the cursor
    virtual bool OnClickWithItemOnCursor();
    virtual bool OnClickWithItemOnCursorInInventory();
    virtual void OnResetState();
    virtual void OnSolve() {}
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnEnding() override;
    void TellScript(std::string_view function) override;

    float ScaleMax() const override;
    bool CutByVisibleArea() const override;
    bool IsSceneDragEnabled() const override;
    void OnSceneDrag(Vector2 pixels) override;

  private:
    // Of the thing on the cursor, as it was before.
    struct CarriedBefore {
        Vector2 position;
        bool wasActive = false;
        bool isByDrag = false;  // the player holds it with the drag that took it
        bool areChildrenHidden = false;
        std::vector<Ref<SceneItemAbstract>> children;
        std::optional<Action<Ref<Object>>> drop;
    };
    void BeginWithItems();
    void BeginWithCursor();
    bool TakeOnCursor(const Carried& item);
    void RestoreItemFromCursorDefaults();
    void OnActionWithItemOnCursorWithUI();
    static void DescribeCommands(Class<LocationScene>& c);
    void LoadItemsState();

    // The script's answer, or the other one when it has none.
    template <class T>
    T Ask(std::string_view function, T otherwise) const;

    mutable LuaScriptHelper script_;
    mutable Ref<AnimationHandler> movements_;
    int completionCount_ = 0;
    CarriedBefore carried_;
};

}  // namespace DeduzUrazod
