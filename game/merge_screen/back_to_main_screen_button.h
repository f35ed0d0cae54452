// The board's way back to the garden. A dot says that something can be done there.
#pragma once
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class BackToMainScreenButton final : public Component {
  public:
    Event<> OnClick;  // before the scene switches
    void Click() const { button_->Click(); }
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
