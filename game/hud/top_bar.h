// What hangs at the top of a screen. Its numbers are counters (counters.h), which follow the player by themselves.
#pragma once
#include "game/hud/counters.h"

namespace Game::Windows {

class TopBar final : public Component {
  public:
    void ShowMoney();  // what was held back is shown now
    // The picture to which money flies; it is there from now on.
    Object& IconOf(CurrencyType currency);
    // Over the windows instead of below them: to be seen while something flies there, but not to be pressed.
    void SetTopMost(bool isTopMost);
    static void Describe();
};

}  // namespace Game::Windows
