// The base class of every screen of the game: a scene with its own Lua script, which sees the scene as `this`.
//
// After each hook of the scene, the matching function of the script is called: extern_OnInit, extern_OnUpdate,
// extern_OnActivate, extern_OnDeactivate, extern_OnFocus, extern_OnFocusLost, extern_BeforeFadeIn, extern_AfterFadeOut.
// Only extern_OnDestroy runs before the scene's own hook. The script and any function in it may be missing.
//   extern_OnClick(item or nil) -> true if the click was handled completely
//   extern_OnClickItem(item), extern_OnDragBegin(item), extern_OnDragEnd(item)
//   extern_PlayClickEffect(), extern_PlayBadClickSound(), extern_PlayItemWrongApplySound()
//   extern_OnClickWithItemOnCursor(), extern_OnClickWithItemOnCursorInInventory() -> true if the item was used
//   extern_IsSceneDragEnabled(), extern_IsCutByVisibleArea(), extern_GetMaxSceneScale(): panning and zooming
//   extern_OnMessage(message, value or nil), extern_SetAnimationPause(isPaused), extern_ResetState(), extern_Solve()
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scenes/animation_handler.h"
#include "engine/scenes/cam_fitted_scene.h"
#include "engine/scripting/lua_script_helper.h"

namespace pond {
template <class T>
class Class;
}  // namespace pond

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
    void CallScriptHook(std::string_view function) override;
    void CallUpdateHook() override { script_.CallCachedFunction("extern_OnUpdate"); }
    // The animations of this scene: cancelled when the player leaves it, paused while a window is open over it.
    AnimationHandler& Movements() const;
    virtual void SetAnimationPause(bool isPaused);
    ParticlesGroup& Particles() const;  // plays effects in this scene by name

    int CompletionCount() const { return completionCount_; }  // how often the player completed it, in all sessions
    virtual void Complete();
    void MarkCompleted();  // in the current chapter, until the end of this run
    void ResetState();     // restores the initial state
    void Solve();          // solves the scene, for developers

    // --- Items, if the scene has an items collection
    SceneItemsCollection* Items() const;
    void SetItemTopOrder(SceneItemAbstract& item);  // above all other items
    // Moves the item to a sorting layer: "SceneTop", "UI", or "OverUI", which is above everything, windows included.
    void BringItemToFront(SceneItemAbstract& item, const std::string& layerName = "OverUI");
    void BringItemToDefault(SceneItemAbstract& item);

    // --- The item on the cursor, in scenes that have a cursor: items/game_cursor.h
    using Carried = std::shared_ptr<IInventoryItem>;
    virtual IGameCursor* GameCursor() const { return nullptr; }
    virtual IInventoryView* InventoryView() const { return nullptr; }
    Carried ItemOnCursor() const;
    // Calls `set` with the item's object now, and `drop` when it leaves the cursor, to undo what `set` did.
    virtual void SetItemOnCursor(const Carried& item, const Action<Ref<Object>>& set, const Action<Ref<Object>>& drop);
    virtual void SetItemOnCursor(const Carried& item, bool hideChildren);
    virtual void DropItemFromCursor(CursorItemDropTypes how);

    // --- Reactions to clicks in the scene. By default, these call the functions of the same names in the script.
    virtual void PlayClickEffect() { CallScriptHook("extern_PlayClickEffect"); }
    virtual void PlayBadClickSound() { CallScriptHook("extern_PlayBadClickSound"); }
    virtual void PlayItemWrongApplySound() { CallScriptHook("extern_PlayItemWrongApplySound"); }

    // Receives a message that was sent to this scene, perhaps while it was hidden: see location_messages.h.
    virtual void OnMessage(const std::string& message, const std::optional<std::string>& value);
    static void Describe();

  protected:
    // By default scenes/NAME.lua, or NAME.lua in the folder of the current chapter.
    virtual std::string GetLuaScriptPath() const;
    // Touches on the items of a scene in focus; null if no item was touched. The script is called first.
    virtual void OnClick(Ref<SceneItemAbstract> item);
    virtual void OnClickItem(Ref<SceneItemAbstract> item);
    virtual void OnDragBegin(Ref<SceneItemAbstract> item);
    virtual void OnDragEnd(Ref<SceneItemAbstract> item);
    bool IsItemGotByDrag() const { return carried_.isByDrag; }  // whether the item on the cursor was taken by dragging
    virtual bool OnClickWithItemOnCursor();
    virtual bool OnClickWithItemOnCursorInInventory();
    virtual void OnUiClick(Vector2 position) { OnActionWithItemOnCursorWithUI(); }
    // Called after a click on the interface and after a drag, which may have dropped the item on the inventory.
    virtual void OnActionWithItemOnCursorWithUI();
    virtual void LoadItemsState();  // applies the stored visibility of the items
    virtual void OnResetState();
    virtual void OnSolve() {}
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnEnding() override;

    float ScaleMax() const override;
    bool CutByVisibleArea() const override;
    bool IsSceneDragEnabled() const override;
    void OnSceneDrag(Vector2 pixels) override;

  private:
    // State of the item on the cursor before it was taken.
    struct CarriedBefore {
        Vector2 position;
        bool wasActive = false;
        bool isByDrag = false;  // the player still holds the item with the drag that took it
        bool areChildrenHidden = false;
        std::vector<Ref<SceneItemAbstract>> children;
        std::optional<Action<Ref<Object>>> drop;
    };
    void InitializeItems();
    void InitializeCursor();
    bool TakeOnCursor(const Carried& item);
    void RestoreItemFromCursorDefaults();
    static void DescribeCommands(Class<LocationScene>& c);

    // Returns the result of the script's function, or `fallback` if it is missing or returns nothing.
    template <class T>
    T CallScriptHookOr(std::string_view function, T fallback) const;

    mutable LuaScriptHelper script_;
    mutable Ref<AnimationHandler> movements_;
    int completionCount_ = 0;
    CarriedBefore carried_;
};

}  // namespace DeduzUrazod
