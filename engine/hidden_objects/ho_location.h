// The game's scenes with hidden objects: found objects fly to the panel at the bottom, a bar shows how many are found,
// and a lamp gives hints. Tools stay in the panel until they are used on something in the scene. A close-up of such a
// scene is an instance too, with fewer parts. The scene may be larger than the screen: then a camera shows it, and only
// the interface stays fixed.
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
    // Plays the celebration, then calls `reward`. Once all windows are closed, returns to the previous scene.
    Task<> Celebrate(Action<> reward);
    void Say(const std::string& key);                      // shows a text of the scene for a moment
    void FadeItem(const std::string& name, bool isShown);  // isn't stored
    void PointAtHints();                                   // swings the lamp
    // TakeTool() moves a tool into the panel. UseTool() moves it from there to the target, hides it and calls `done`.
    void TakeTool(SceneItemAbstract& tool);
    void UseTool(const std::string& tool, SceneItemAbstract& target, Action<> done);
    void GiveHint();  // adds a hint
    // The player can drag a tool out of the panel. When it is released, extern_OnClickWithItemOnCursor decides whether
    // it is used there; otherwise it returns to the panel.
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
    void MoveLightTo(Vector2 place);
    void PanWithLight();
    void ContinuePanning();
    Vector2 FromScreen(Vector2 place) const;  // to world coordinates
    float ScreenUnit() const;                 // its length in the world
    void FlyToPanel(SceneItemAbstract& item, const Object& cell, float share, float seconds, Action<bool> done);
    int GetSpecifiedSetIndex() const override;
    void GoBack();
    void ShowSign(const std::string& text);
    Task<> ShowFinds();
    Skeleton& Burst(const Ref<Skeleton>& effect, Vector2 place);

    // --- Tools: ho_tools.cpp
    class CarriedTool;
    void InitTools();
    void AddTool(const std::string& name);
    void RemoveTool(const std::string& name, int place);
    void OnClickTool(const std::string& name);
    void BeginCarrying(const std::string& name, Vector2 finger);
    void CarryTo(Vector2 finger);
    void ReleaseTool();
    void ReturnToPanel();

    std::vector<Ref<SearchTask>> tasks_;
    std::map<std::string, Ref<PanelInventoryItem>> cells_;  // cells of tools, by name
    std::shared_ptr<CarriedTool> carriedTool_;
    Ref<Group> interface_;  // the only part that keeps touches from the scene
    Ref<TaskPanel> searchPanel_;
    Ref<Object> foundFill_, effects_, hints_, sign_;
    Ref<Text> foundText_, hintsText_, signText_;
    Ref<Button> btnBack_, btnHint_;
    Ref<Skeleton> hint_, found_, miss_, celebration_;
    std::map<int, Ref<Skeleton>> hinted_;  // by item id
    Ref<FlashlightEffect> darkness_;       // while shown, its light follows the finger
    int hintsLeft_ = 0;
    int visit_ = 0;
    Vector2 speed_;       // of panning; after a drag, the scene slows down gradually
    int quickFinds_ = 0;  // finds in quick succession
    double lastFind_ = 0;
};

}  // namespace DeduzUrazod
