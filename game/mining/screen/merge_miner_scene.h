// The mine's screen: turns touches into moves, and passes their events to the view. A move is stored before any of it
// is shown.
//
// Opens for the active mining event; without one it stays empty. Its script, merge_miner.lua, accesses it as `this`.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/resources/load_task.h"
#include "engine/scenes/location_scene.h"
#include "game/mining/screen/mine_view.h"
#include "game/mining/screen/tutorial_focus.h"

namespace Game::MergeMiner {

class MergeMinerScene final : public LocationScene, public ILoadingQueueBuilder, public ICellTouchHandler {
  public:
    std::vector<ResourceLoadTask> GetResourcesForLoading() override;

    bool MayDrag(int cell) override;
    void OnPressCell(int cell, bool isDown) override;
    void OnClickCell(int cell) override;
    void OnBeginDragCell(int cell, const PointerEvent& pointer) override;
    void OnDragCell(const PointerEvent& pointer) override { view_->Follow(pointer); }
    void OnEndDragCell(const PointerEvent& pointer) override;

    // While disabled, the board ignores touches. Disabling returns a dragged item to its cell.
    bool ItemEventsEnabled() const { return acceptsTouches_; }
    void SetItemEventsEnabled(bool isEnabled);
    MineView& View() const { return *view_; }
    static void Describe();

  protected:
    std::string GetLuaScriptPath() const override;
    bool IsSceneDragEnabled() const override { return false; }
    void OnInit() override;
    void OnActivate() override;
    void AfterFadeOut() override;
    void OnFocusGained() override;
    void OnFocusLost() override;
    void OnFocus(bool focus) override;
    void OnSceneUpdate() override;
    void OnDestroyed() override;

  private:
    bool AcceptsTouches() const;
    bool AcceptsTouches(int cell) const;
    void ShowMine();
    void Activate(int cell);
    void Dig();
    Task<> FinishNow();  // for diamonds, after the player has confirmed
    void ClearFog(const std::string& key);
    void ShowItemInformation(const std::string& key) const;
    Task<> ShowPrizes();
    Task<> CheckObjectives();

    // --- For the script, in merge_miner_scene_script.cpp
    void BindScript();
    void FollowTutorial();
    void SetTutorialMode(TutorialMode mode);
    void OnTutorialShown(const std::string& name, bool isShown);
    void OnScrolled(Vector2 position);
    Task<> CheckTutorialSoon();
    void SelectCell(Ref<UiBoardCell> cell);
    TutorialFocus::Cells ToCells(const std::vector<int>& cells) const;

    Ref<MineView> view_;

    LuaApi hooks_;
    std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event_;
    std::shared_ptr<MineSession> session_;  // null if there is no event or the board can't be read
    std::map<std::string, std::unique_ptr<TutorialFocus>> focuses_;
    TutorialMode mode_ = TutorialMode::None;
    float dragGoal_ = 0;  // scroll position that ends the step
    bool acceptsTouches_ = true;
    bool isSeen_ = false;  // the fade after the scene's opening is over
    int64_t time_ = 0;     // of the last update of the timers
};

}  // namespace Game::MergeMiner
