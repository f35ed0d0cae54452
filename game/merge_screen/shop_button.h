// The board's way to the shop: there as soon as that has something to offer.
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
