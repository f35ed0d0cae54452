// Throw up what the player has just received: its picture and "+5" rise from a point and fade. For scripts; C++ calls
// ICurrencyUIHandlersManager::ThrowPopupInfo (counters.h).
#pragma once
#include "platform/objects/component.h"

namespace Game::UI {

class MergeItemAnimator final : public Component {  // items of the merge board
  public:
    static void Describe();
};

class RewardsAnimator final : public Component {  // currencies
  public:
    static void Describe();
};

}  // namespace Game::UI
