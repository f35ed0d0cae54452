// A garden that the player sees and restores. A tap on the sign of a stage hides everything else; the player then drags
// the sign's icon to a spot on the ground. Gold, experience and the stage are stored in one transaction, and the new
// pictures rise.
#pragma once
#include <memory>
#include <utility>
#include <vector>

#include "game/decor/garden_screen.h"
#include "game/decor/ui_decor_stage.h"
#include "platform/base/animations.h"

namespace Game {

class UiDecorLocation final : public Component, public PointerClickHandler, public DragHandler {
  public:
    // With a screen, the player can restore the open stages. Without one, the garden is only displayed, fully restored.
    void Setup(IGardenScreen* screen);
    void UpdateStages(bool showAllStages = false);
    // Acts like a tap on the sign of this stage, if it is open.
    void OnClickActionSpot(int stage);
    // Deselects the stage, unless it is being restored or its icon dragged.
    void ExitFromDecorAction();
    // Plays the animations of all stages, one after the other. Calls `onFinish` with true if that was cancelled.
    Task<> PlayAllAnimations(Action<bool> onFinish = {});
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
    void ApplyScale();  // makes the garden cover the screen; its signs keep their size
    void MoveIntoView(const std::vector<Object*>& objects, float above, float below);
    void MoveToSigns();
    bool IsCompleted(int stage) const;
    bool IsOpen(int stage) const;
    void ShowDragHint();
    Task<> FlyBack();
    Task<> Restore(int stage);
    void OpenGoldShop();

    std::vector<Ref<Object>> layers_;  // the first two are scaled, the third keeps its size
    std::vector<Ref<UiDecorStage>> stages_;
    Ref<Object> stageAnimPrefab_, hintArrow_;
    Ref<Image> dragActionIcon_;

    std::shared_ptr<IDecorLocationsManager> gardens_;
    IGardenScreen* screen_ = nullptr;
    int activeStage_ = -1, animated_ = -1;
    float height_ = 0;
    // Objects that were shifted into view, and their original positions.
    std::vector<std::pair<Ref<Object>, Vector2>> shifted_;
    int iconPointer_ = -1;  // the pointer that drags the icon, or -1
    bool isAnimating_ = false;
    Animations animations_{*this};
};

}  // namespace Game
