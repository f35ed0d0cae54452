// The main screen: the current garden over the whole screen, with buttons that lead to the board, the collections and
// the other gardens. The view mode determines which of them are visible. In the script ui/main_screen.lua, this object
// is called `this`.
#pragma once
#include <string>
#include <vector>

#include "engine/resources/load_task.h"
#include "engine/scenes/location_scene.h"
#include "game/decor/ui_decor_location.h"
#include "game/decor/ui_trophy_location.h"
#include "game/hud/rect_transform_anim.h"

namespace Game {

enum class ViewMode {
    Undefined = 0,
    Default = 1,
    DecorAction = 2,    // a stage is being restored: all panels are hidden
    DecorViewing = 3,   // another garden is visited: only the back button is visible
    TrophyViewing = 4,  // the same for trophies
    TrophyAppear = 5,   // a new trophy appears in its place
};

// Quits the game when the back key is pressed twice within two seconds, unless that key has another function: see
// MainScreen::QuitsOnBack().
class AppExitHandler final : public Component, public UpdateHandler {
  public:
    static void Describe();

  protected:
    void OnCreated() override { ResetState(); }
    void OnDisabled() override { ResetState(); }
    void OnUpdate() override;

  private:
    void ResetState();

    Ref<Object> exitMessage_;
    float timer_ = -1;  // seconds since the first press; negative if there was none
};

// The back key presses this button while its scene has the focus.
class EscKeyHandler final : public Component, public UpdateHandler {
  public:
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    Ref<Button> button_;
};

class MainScreen final : public LocationScene, public ILoadingQueueBuilder, public IGardenScreen {
  public:
    // Returns false if this is already the mode, or while panels are sliding. If forced, the panels don't slide.
    bool SetViewMode(ViewMode mode, bool isForced = false);
    ViewMode VMode() const { return mode_; }
    bool QuitsOnBack() const { return InFocus() && !IsVisit(mode_); }
    int PanelsAnimCount() const { return panelsAnimCount_ + scriptAnimCount_; }  // number of sliding panels
    // For panels that the script moves itself, which keep the view mode, too.
    void StartPanelAnim() { scriptAnimCount_++; }
    void EndPanelAnim();
    void ChangeDecorLocation(int index);  // shows a garden other than the current one
    void OnClickPlay() { CallScriptHook("extern_OnClickPlay"); }
    void CheckTutorial() { CallScriptHook("extern_CheckTutorial"); }
    Task<> ShowTrophyAnimations();  // for trophies won since the player was last here

    std::vector<ResourceLoadTask> GetResourcesForLoading() override;
    bool SetRestoring(bool isRestoring) override;
    void OnDecorStageCompleted() override;
    void SetHasAnimations(bool hasAnimations) override { hasAnimations_ = hasAnimations; }
    static void Describe();

  protected:
    std::string GetLuaScriptPath() const override { return "ui/main_screen.lua"; }
    bool IsSceneDragEnabled() const override { return false; }
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnFocusGained() override;

  private:
    static bool IsVisit(ViewMode mode);  // the player looks at another garden or at the trophies
    void OnLocationChanged();
    void CreateDecorLocation(int index);
    void LoadPictures(int index);
    void UnloadPictures();
    void OnClickBack();
    Task<> Slide(Ref<UI::RectTransformAnim> panel, bool isShown, bool isForced);
    void UpdateCollectionsCounter();
    void OnLevelChanged();
    void UpdateRateUs();

    Ref<Object> decorPlaceholder_, trophyMessage_;
    Ref<UI::RectTransformAnim> topBar_, eventsAnim_, footerPanel_, btnBackAnim_, btnRateUsAnim_;
    Ref<Button> btnPlay_, btnBack_, btnCollections_, btnDecorWin_, btnRateUs_;
    Ref<Object> collectionsCounter_;
    Ref<Text> collectionsCount_, rateUsReward_;

    int shown_ = -1;    // index of the shown garden; -1: the current one
    Ref<Object> view_;  // a garden, or the trophy room
    // All pictures of the garden, including those of stages in ruins, so that these can be restored without a delay.
    std::vector<ResourceLoadTask> pictures_;
    Ref<UiDecorLocation> decorLocation_;
    Ref<UiTrophyLocation> trophyLocation_;
    ViewMode mode_ = ViewMode::Undefined;
    int panelsAnimCount_ = 0, scriptAnimCount_ = 0;
    bool hasAnimations_ = false;
};

}  // namespace Game
