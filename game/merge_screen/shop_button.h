// The button that leads from the board to the shop. Only visible if the shop has offers.
#pragma once
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class ShopButton final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Button> button_;
};

}  // namespace Game::MergeGames
