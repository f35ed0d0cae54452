#pragma once
#include "platform/base/task.h"

namespace Game {

class TrophyRoomHelper final : public Owner {
  public:
    // Takes the player to the garden, where the trophy appears, as soon as nothing else keeps them busy.
    Task<> OnTrophyAdded();
    static void Describe();
};

void RegisterTrophyRoom();  // a startup step

}  // namespace Game
