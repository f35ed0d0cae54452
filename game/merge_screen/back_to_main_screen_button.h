// The button that leads from the board to the garden. A dot shows that there is something to do there.
#pragma once
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class BackToMainScreenButton final : public Component {
  public:
    Event<> OnClick;  // raised before the scene switches
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override { UpdateNotification(); }

  private:
    void UpdateNotification();

    Ref<Button> button_;
    Ref<Object> notification_;
};

}  // namespace Game::MergeGames
