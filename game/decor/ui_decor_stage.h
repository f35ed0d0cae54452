// One part of a garden: its new pictures, the sign over it while it is in ruins, and the place on the ground where the
// player drags what the sign holds.
#pragma once
#include "game/decor/decor_locations_manager.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game {

// A price with an icon, which breathes and turns green once the gold is there.
class UiDecorActionSpot final : public Component {
  public:
    void Setup(int price);
    void UpdateHighlight();
    void SetVisibleIcon(bool isVisible) const { actionIcon_->Host().SetActive(isVisible); }
    bool CanDrag(Vector2 worldPosition) const;
    Object& Icon() const { return actionIcon_->Host(); }
    Button& TheButton() const { return *Host().Get<Button>(); }
    static void Describe();

  protected:
    void OnEnabled() override { UpdateHighlight(); }

  private:
    std::vector<Ref<Text>> unlockPrice_;  // once for each look of the price
    Ref<Image> actionIcon_;
    Ref<Object> affordable_, tooDear_;
    int price_ = 0;
    int breath_ = -1;
    Animations animations_{*this};
};

class UiDecorStage final : public Component {
  public:
    void Setup(bool isCompleted, bool showActionSpot, bool showRestoreSpot);
    bool Active() const { return actionSpot_->Host().IsActive(); }
    UiDecorActionSpot& ActionSpot() const { return *actionSpot_; }
    Object& RestoreSpot() const { return *restoreSpot_; }

    // The new pictures rise out of the ground behind a running light. Whether it was cut short; then they simply stand.
    Task<bool> RestoreAnimation(Ref<Object> stageAnimPrefab);
    void CancelAnimation() { animations_.CancelAll(); }
    static void Describe();

  private:
    struct Veiled {
        Ref<Object> picture, mask;
        Placement home;
    };
    Rect Bounds() const;  // of all pictures, in their parent's space
    void Veil(const Object& stageAnimPrefab);
    void Unveil();
    void ShowUpTo(float height) const;
    void Breathe();

    Ref<UiDecorActionSpot> actionSpot_;
    Ref<Object> restoreSpot_;
    std::vector<Ref<Image>> images_;
    std::vector<Veiled> veiled_;
    Ref<Object> light_;
    float lightEnds_ = 0;  // where its largest picture does: smoke rises on in the dark
    Animations animations_{*this};
};

}  // namespace Game
