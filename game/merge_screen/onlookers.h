// The guests who look over the board's edge: they are glad about what grows, and when they are touched.
#pragma once
#include "platform/effects/skeleton.h"

namespace Game::MergeGames {

class Onlookers final : public Component {
  public:
    // The guest above that place, from 0 at the left edge to 1 at the right one, is glad.
    void Cheer(float place);
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    std::vector<Ref<Skeleton>> heads_;  // from left to right
};

}  // namespace Game::MergeGames
