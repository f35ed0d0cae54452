// Rolls the dice in its object with recorded throws, each of which comes once before any is repeated. The picnic has
// one die. Several would need a tray each, since they don't collide with each other.
//     co_await dice_->Roll(4);
#pragma once
#include "game/events/die.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class Dice final : public Component {
  public:
    // Finishes when the dice rest with this sum on top, or this object is hidden. With 0, or a sum that the dice can't
    // show, the result is random.
    Task<> Roll(int sum);
    bool Rests() const;
    int Value() const;  // their sum
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    const DieThrow& NextThrow();

    std::vector<DieThrow> throws_;
    std::vector<size_t> left_;  // indices of the throws still to come; the next one is last
};

}  // namespace Game::GameEvents
