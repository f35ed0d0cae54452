// What hangs at the top of a screen: what the player has of each currency, and the way to the settings.
#pragma once
#include "game/economy/currency.h"
#include "platform/ui/controls.h"
#include "platform/ui/text.h"

namespace Game::Windows {

class TopBar final : public Component {
  public:
    // As it is stored. A currency appears with the first piece of it.
    void ShowMoney();
    // The picture to which money flies; it is there from now on.
    Object& IconOf(CurrencyType currency);
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Object> goldInfo_, diamondsInfo_;
    Ref<Text> gold_, diamonds_;
    Ref<Button> btnSettings_;
};

}  // namespace Game::Windows
