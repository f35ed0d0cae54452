// A stage of a garden: its restored pictures, the sign above it while it is in ruins, and the spot on the ground to
// which the player drags the sign's icon.
#pragma once
#include <vector>

#include "game/decor/decor_locations_manager.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace Game {

// A price with an icon, which pulsates and turns green once the player can afford it.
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
    std::vector<Ref<Text>> unlockPrice_;  // one for each look of the price
    Ref<Image> actionIcon_;
    Ref<Object> affordable_, tooDear_;
    int price_ = 0;
    int breath_ = -1;
    Animations animations_{*this};
};

class UiDecorStage final : public Component {
  public:
    struct Look {
        bool isCompleted = false, hasActionSpot = false, hasRestoreSpot = false;
    };
    void Setup(const Look& look);
    bool Active() const { return actionSpot_->Host().IsActive(); }
    UiDecorActionSpot& ActionSpot() const { return *actionSpot_; }
    Object& RestoreSpot() const { return *restoreSpot_; }

    // Reveals the restored pictures from the ground up, behind a running light. Returns whether that was cut short; the
    // pictures are then fully visible.
    Task<bool> RestoreAnimation(Ref<Object> stageAnimPrefab);
    void CancelAnimation() { animations_.CancelAll(); }
    static void Describe();

  private:
    struct Veiled {
        Ref<Object> picture, mask;
        Placement home;
    };
    Rect Bounds() const;  // bounding box of all pictures, in their parent's coordinates
    void Veil(const Object& stageAnimPrefab);
    void Unveil();
    void ShowUpTo(float height) const;
    void Breathe();

    Ref<UiDecorActionSpot> actionSpot_;
    Ref<Object> restoreSpot_;
    std::vector<Ref<Image>> images_;
    std::vector<Veiled> veiled_;
    Ref<Object> light_;
    float lightEnds_ = 0;  // at the top of the largest picture: anything above it, such as smoke, has no light
    Animations animations_{*this};
};

}  // namespace Game
