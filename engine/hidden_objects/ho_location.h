// A scene with hidden things as the game shows it: finds fly to the panel below, a bar tells how many are found, and a
// lamp points at what is hard to see. Tools wait in the panel until the player taps where they are of use. A close-up
// of such a scene is one too, with fewer parts. The place may be larger than the screen: then a camera shows it, and
// only the interface lies on the screen.
#pragma once
#include "engine/hidden_objects/search_panel.h"
#include "engine/scenes/flashlight.h"
#include "engine/scenes/items/game_cursor.h"
#include "platform/effects/skeleton.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod {

class HoLocation final : public AbstractHoLocation, private IHintsManager {
  public:
    // When the feast is over, `reward` is called; when no window is open any more, the player goes back to where they
    // came from.
    Task<> Celebrate(Action<> reward);
    void Say(const std::string& key);                      // for a moment, in the texts of the scene
    void FadeItem(const std::string& name, bool isShown);  // only for now
    void PointAtHints();                                   // the lamp swings
    // Into the panel, and from there to another item, where it is used up before `done` is called.
    void TakeTool(SceneItemAbstract& tool);
    void UseTool(const std::string& tool, SceneItemAbstract& target, Action<> done);
    void GiveHint();  // one more than there were
    // The player can drag a tool out of the panel. When it is let go, extern_OnClickWithItemOnCursor says whether it is
    // of use there; otherwise it returns.
    IGameCursor* GameCursor() const override;
    IInventoryView* InventoryView() const override;
    bool IsItemOnCursorOver(const SceneItemAbstract& place) const;
    static void Describe();

  protected:
    int TaskListSize() const override { return static_cast<int>(tasks_.size()); }
    ITask& GetTask(int place) override { return *tasks_[place]; }
    void SetTaskActive(int place, bool isActive) override { tasks_[place]->Host().SetActive(isActive); }
    void SetTaskData(int place, const std::string& hoItemName, int left) override;
    IHintsManager& HintsManager() override { return *this; }
    Rect SceneViewArea() const override;

    void StartItemFoundAnim(SceneItemAbstract& item) override;
    void AfterClickItem(bool isGood) override;
    void PlayItemFoundSound() override;
    void PlayShowHintSound() override;
    void OnSearchChanged() override;
    void OnInit() override;
    void OnActivate() override;
    void OnDeactivate() override;
    void OnFocusGained() override;
    void OnFocusLost() override;
    void OnSceneDrag(Vector2 pixels) override;
    void OnLateUpdate() override;

  private:
    bool IsHinted(int itemId) const override { return hinted_.contains(itemId); }
    void CreateHintAnimation(SceneItemAbstract& item) override;
    void CancelHintAnimation(SceneItemAbstract& item) override;
    void OnClickHint();
    Task<> GiveHintBack();
    void ShowHintsLeft();
    static void ShowShadow(const SceneItemAbstract& item, bool isShown);
    bool IsNight() const;
    void ShineAt(Vector2 place);
    void FollowLight();
    void RollOn();
    Vector2 FromScreen(Vector2 place) const;  // to the world of the place
    float ScreenUnit() const;                 // how long one is there
    void FlyToPanel(SceneItemAbstract& item, const Object& cell, float share, float seconds, Action<bool> done);
    int GetSpecifiedSetIndex() const override;
    void GoBack();
    void ShowSign(const std::string& text);
    Task<> ShowFinds();
    Skeleton& Burst(const Ref<Skeleton>& effect, Vector2 place);

    // --- Tools: ho_tools.cpp
    class Hand;
    void BeginWithTools();
    void AddTool(const std::string& name);
    void RemoveTool(const std::string& name, int place);
    void OnClickTool(const std::string& name);
    void TakeInHand(const std::string& name, Vector2 finger);
    void CarryTo(Vector2 finger);
    void LetGo();
    void PutBack();

    std::vector<Ref<SearchTask>> tasks_;
    std::map<std::string, Ref<PanelInventoryItem>> cells_;  // of tools, by their names
    std::shared_ptr<Hand> hand_;
    Ref<Group> interface_;  // nothing but it takes fingers from the place
    Ref<TaskPanel> searchPanel_;
    Ref<Object> foundFill_, effects_, hints_, sign_;
    Ref<Text> foundText_, hintsText_, signText_;
    Ref<Button> btnBack_, btnHint_;
    Ref<Skeleton> hint_, found_, miss_, celebration_;
    std::map<int, Ref<Skeleton>> hinted_;  // by item
    Ref<FlashlightEffect> darkness_;       // follows the finger as long as it is shown
    int hintsLeft_ = 0;
    int visit_ = 0;
    Vector2 speed_;       // of the place below the finger, and after it for a while
    int quickFinds_ = 0;  // one soon after the other
    double lastFind_ = 0;
};

}  // namespace DeduzUrazod
