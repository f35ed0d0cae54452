// Skeleton animations of the board's screen.
#pragma once
#include <string_view>
#include <vector>

#include "platform/effects/skeleton.h"

namespace Game::MergeGames {

// The animated figures listed in the screen's template, by object name: "plant_1_idle", "blocker1_open_anim".
class SkeletonAnimContainer final : public Component {
  public:
    const Skeleton* Find(std::string_view name) const;  // null if there is none
    static void Describe();

  private:
    std::vector<Ref<Skeleton>> animAssets_;
};

// Plays effects once, each centred on a position and above all earlier ones. Copies that have ended are reused.
class EffectLayer final : public Component {
  public:
    // Returns the copy that now plays.
    Skeleton& Play(const Skeleton& effect, Vector2 at);
    static void Describe();

  protected:
    void OnDisabled() override;

  private:
    struct Copy {
        const Skeleton* original;
        Ref<Skeleton> copy;
    };
    std::vector<Copy> copies_;
};

}  // namespace Game::MergeGames
