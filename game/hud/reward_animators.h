// Throw up what the player has just received: its picture and "+5" rise from a point and fade.
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/base/math.h"
#include "platform/objects/component.h"

namespace Game::UI {

class MergeItemAnimator final : public Component {  // items of the merge board
  public:
    static void Throw(const std::string& item, int amount, Vector2 from, int distance = 70,
                      const Action<bool>& onComplete = {});
    static void Describe();
};

class RewardsAnimator final : public Component {  // currencies
  public:
    static void Describe();
};

}  // namespace Game::UI
