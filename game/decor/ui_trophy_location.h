// The house of trophies, which follows the last garden. A trophy that was given appears when the player is here.
#pragma once
#include "game/decor/decor_locations_manager.h"
#include "game/decor/garden_screen.h"
#include "platform/base/animations.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"

namespace Game {

class UiTrophyItem final : public Component {
  public:
    void SetVisible(bool isVisible) const;
    // It gathers out of flakes, its shadow comes last. Whether it was cut short.
    Task<bool> RestoreAnimation();
    void CancelAnimation() { animations_.CancelAll(); }
    static void Describe();

  private:
    void SetShadowsAlpha(float alpha) const;

    Ref<Image> image_;
    std::vector<Ref<Image>> shadows_;
    Animations animations_{*this};
};

class UiTrophyLocation final : public Component, public DragHandler {
  public:
    // Without a screen nothing counts as shown.
    void Setup(IGardenScreen* screen, std::shared_ptr<TrophyLocation> location);
    bool HasTrophyAnimations() const;
    // Shows the trophies that came since, one after the other; after one that was cut short the others stand at once.
    Task<> ShowTrophyAnimations();
    Task<> PlayAllAnimations();  // if it is full
    void CancelAnimation();

    void OnDragBegin(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent&) override {}
    static void Describe();

  protected:
    void OnCreated() override { OnSizeChanged(); }
    void OnSizeChanged() override;

  private:
    // Where the screen is lower than the house: up or down, as far as its picture reaches.
    void MoveTo(float height);
    Task<bool> Show(int item);

    Ref<Object> location_;
    std::vector<Ref<UiTrophyItem>> items_;
    std::shared_ptr<IDecorLocationsManager> gardens_;
    std::shared_ptr<TrophyLocation> trophies_;
    IGardenScreen* screen_ = nullptr;
    int animated_ = -1;
};

}  // namespace Game
