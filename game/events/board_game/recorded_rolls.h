// Rolls the picnic's die as it was recorded. Each recording comes once before one comes again.
//     co_await dice_->Roll(4);
#pragma once
#include "game/events/die.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class Dice final : public Component {
  public:
    Task<> Roll(int value);  // ends when this number lies on top, or nobody sees it any more
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Die> die_;
    std::vector<DieThrow> throws_;
    std::vector<size_t> left_;  // of them, in the order in which they come; the next one last
};

}  // namespace Game::GameEvents
