// Rolls the dice in its object with recorded throws, in random order; all are used once before any is repeated. The
// picnic has one die. Several dice would need separate trays, since they don't collide with each other.
//     co_await dice_->Roll(4);
#pragma once
#include <cstddef>
#include <vector>

#include "game/events/board_game/die.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class Dice final : public Component {
  public:
    // Completes when the dice have come to rest with this sum on top, or when this object is hidden. The result is
    // random if `sum` is 0 or impossible.
    Task<> Roll(int sum);
    bool Rests() const;
    int Value() const;  // their sum
    void Clear();       // hides them until the next roll
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    const DieThrow& NextThrow();

    std::vector<DieThrow> throws_;
    std::vector<size_t> left_;  // indices of the throws still to come; the next one is last
};

}  // namespace Game::GameEvents
