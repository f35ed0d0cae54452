// Rolls the dice in its object as they were recorded; each recording comes once before one comes again. The picnic has
// one. More would need a tray each, since they don't push each other.
//     co_await dice_->Roll(4);
#pragma once
#include "game/events/die.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class Dice final : public Component {
  public:
    // Ends when they show this sum, or nobody sees it any more. 0 leaves it to chance, and so does what they can't show.
    Task<> Roll(int sum);
    bool Rests() const;
    int Value() const;  // their sum
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    const DieThrow& NextThrow();

    std::vector<DieThrow> throws_;
    std::vector<size_t> left_;  // of them, in the order in which they come; the next one last
};

}  // namespace Game::GameEvents
