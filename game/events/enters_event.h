#pragma once
#include "platform/objects/component.h"

namespace Game::GameEvents {

// Added to a window that invites the player to an event: its main button enters the event.
class EntersEvent final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Enter();

    bool anyClosing_ = false;  // true: closing the window in any way enters it, too
};

}  // namespace Game::GameEvents
