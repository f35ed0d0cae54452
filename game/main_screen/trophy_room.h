#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game {

// Takes the player to the garden when he wins a trophy, where it appears: at once, or when all windows have gone.
class TrophyRoomHelper final : public Owner {
  public:
    TrophyRoomHelper();
    static void Describe();

  private:
    Task<> OnTrophyAdded();
    bool waits_ = false;
};

}  // namespace Game
