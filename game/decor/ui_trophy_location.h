// A location with trophies, which follows the last garden. A new trophy appears while the player is watching.
#pragma once
#include <memory>
#include <vector>

#include "game/decor/decor_locations_manager.h"
#include "game/decor/garden_screen.h"
#include "platform/base/animations.h"
#include "platform/ui/image.h"

namespace Game {

class UiTrophyItem final : public Component {
  public:
    void SetVisible(bool isVisible) const;
    // The trophy forms out of flakes, then its shadow fades in. Returns whether that was cut short.
    Task<bool> RestoreAnimation();
    void CancelAnimation() { animations_.CancelAll(); }
    static void Describe();

  private:
    void SetShadowsAlpha(float alpha) const;

    Ref<Image> image_;
    std::vector<Ref<Image>> shadows_;
    float seconds_ = 1.2f;  // that the trophy takes to appear
    Animations animations_{*this};
};

enum class NewTrophies { Hide, Show };

class UiTrophyLocation final : public Component {
  public:
    // Shows the trophies that the player has already seen, and the new ones if wanted, which then count as seen.
    void Setup(std::shared_ptr<TrophyLocation> location, NewTrophies added);
    bool HasTrophyAnimations() const;
    // Animates the other trophies, one after the other. If one is cut short, the rest appears at once.
    Task<> ShowTrophyAnimations();
    Task<> PlayAllAnimations();  // no-op unless all trophies have been received
    void CancelAnimation();

    static void Describe();

  protected:
    void OnCreated() override { OnSizeChanged(); }
    void OnSizeChanged() override;

  private:
    Task<bool> Show(int item);

    Ref<Object> location_;
    std::vector<Ref<UiTrophyItem>> items_;
    std::shared_ptr<IDecorLocationsManager> gardens_;
    std::shared_ptr<TrophyLocation> trophies_;
    int animated_ = -1;
};

}  // namespace Game
