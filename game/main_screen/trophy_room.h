#pragma once
#include "platform/base/task.h"

namespace Game {

// When the player wins a trophy, takes them to the garden, where it appears, as soon as nothing else keeps them busy.
class TrophyRoomHelper final : public Owner {
  public:
    TrophyRoomHelper();
    static void Describe();

  private:
    Task<> OnTrophyAdded();
};

}  // namespace Game
