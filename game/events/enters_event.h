#pragma once
#include "platform/objects/component.h"

namespace Game::GameEvents {

// On a window that invites to an event: its main button leads there.
class EntersEvent final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Enter();

    bool anyClosing_ = false;  // so does whatever closes it
};

}  // namespace Game::GameEvents
