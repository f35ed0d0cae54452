// The small movements of the board's screen.
#pragma once
#include "platform/effects/skeleton.h"

namespace Game::MergeGames {

// The figures that the screen's template lists, by their names: "plant_1_idle", "blocker1_open_anim".
class SkeletonAnimContainer final : public Component {
  public:
    const Skeleton* Find(std::string_view name) const;  // null when there is none
    static void Describe();

  private:
    std::vector<Ref<Skeleton>> animAssets_;
};

// Plays effects once, each in the middle of a place, over all that lay there before. Those that have ended are used
// again.
class EffectLayer final : public Component {
  public:
    // The new or old copy that plays from now on.
    Skeleton& Play(const Skeleton& effect, Vector2 at);
    static void Describe();

  private:
    struct Copy {
        const Skeleton* original;
        Ref<Skeleton> copy;
    };
    std::vector<Copy> copies_;
};

}  // namespace Game::MergeGames
