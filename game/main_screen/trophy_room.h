#pragma once
#include "engine/ui/windows/window_abstract.h"

namespace Game {

// When the player wins a trophy, takes them to the garden, where it appears: immediately, or once all windows are
// closed. Does nothing if the garden has no place for it.
class TrophyRoomHelper final : public Owner {
  public:
    TrophyRoomHelper();
    static void Describe();

  private:
    Task<> OnTrophyAdded();
    bool waits_ = false;
};

}  // namespace Game
