// A garden as the player sees and restores it: after a tap on the sign over a part everything else leaves, and what the
// sign holds is dragged to the place on the ground. Then gold is taken, experience given and the part stored as one
// action, and the new pictures rise.
#pragma once
#include "game/decor/garden_screen.h"
#include "game/decor/ui_decor_stage.h"

namespace Game {

namespace UI {
class CurrencyCounter;
}

class UiDecorLocation final : public Component, public PointerClickHandler, public DragHandler {
  public:
    // With a screen the player can restore what is open; without one the garden is only looked at, all of it restored.
    void Setup(IGardenScreen* screen);
    void UpdateStages(bool showAllStages = false);
    // As if the sign of this stage was tapped, if it is open now.
    void OnClickActionSpot(int stage);
    // All parts rise one after the other.
    Task<> PlayAllAnimations();
    void CancelAnimation();

    void OnPointerClick(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    static void Describe();

  protected:
    void OnCreated() override;
    void OnSizeChanged() override { ApplyScale(); }

  private:
    void ApplyScale();  // it covers the screen, whose signs keep their size
    // Where the screen is lower than the garden: up or down, as far as its pictures reach.
    void MoveTo(float height);
    Vector2 Hidden(const Object& object) const;
    void MoveIntoView(const std::vector<Object*>& wanted, float above, float below);
    void MoveHome();
    bool IsCompleted(int stage) const;
    bool IsOpen(int stage) const;
    void ShowTheWay();
    void ExitFromDecorAction();
    Task<> FlyBack();
    Task<> Restore(int stage);
    Task<> PayFor(int stage);
    void OpenGoldShop();

    std::vector<Ref<Object>> layers_;  // the first two are scaled, the third keeps its size
    std::vector<Ref<UiDecorStage>> stages_;
    Ref<Object> stageAnimPrefab_, hintArrow_;
    Ref<Image> dragActionIcon_;

    std::shared_ptr<IDecorLocationsManager> gardens_;
    IGardenScreen* screen_ = nullptr;
    Ref<UI::CurrencyCounter> gold_;  // which leaves the screen while something is restored
    int activeStage_ = -1, animated_ = -1;
    float height_ = 0;
    float below_ = 0;  // how much a bar hides of the screen's lower edge
    // What doesn't stand where it belongs, and where that is.
    std::vector<std::pair<Ref<Object>, Vector2>> beside_;
    int pointer_ = -1;  // that drags the icon
    int mover_ = -1;    // that drags the garden
    bool isAnimating_ = false;
    Animations animations_{*this};
};

}  // namespace Game
