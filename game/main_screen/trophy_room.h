#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game {

// When a trophy is won, takes the player to the garden, where it appears: at once, or when all windows have gone.
class TrophyRoomHelper final : public Owner {
  public:
    TrophyRoomHelper();
    static void Describe();

  private:
    Task<> OnTrophyAdded();
    bool waits_ = false;
};

}  // namespace Game
