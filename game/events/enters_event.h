#pragma once
#include "platform/objects/component.h"

namespace Game::GameEvents {

// Added to a window that announces an event: makes the window's main button enter the event.
class EntersEvent final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Enter();

    bool anyClosing_ = false;  // true: the event is entered however the window is closed
};

}  // namespace Game::GameEvents
