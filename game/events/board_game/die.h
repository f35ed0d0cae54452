// A die, seen from above. Its object is centred on the tray and as wide as the die.
//     die_->Roll(4, recorded);  // ends with the 4 on top, whatever the recorded throw ended with
//     while (!die_->Rests()) co_await NextFrame();
#pragma once
#include <array>
#include <optional>

#include "game/events/board_game/rolling_die.h"
#include "platform/objects/component.h"
#include "platform/ui/graphic.h"

namespace Game::GameEvents {

class Die final : public Graphic, public UpdateHandler {
  public:
    void Roll(std::optional<int> requiredValue, const RollInfo& thrown);
    bool Rests() const { return rolling_.Rests(); }
    int Value() const { return numbers_[rolling_.UpperFace() - 1]; }
    const RollInfo& Thrown() const { return thrown_; }
    // Returns which face is on top, whatever number it shows. After a recorded throw, this is Thrown().value.
    int RealValue() const { return rolling_.UpperFace(); }

    void OnUpdate() override;
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;

  private:
    RollInfo thrown_;
    RollingDie rolling_;
    std::array<int, 6> numbers_ = NumbersWith(1, 1);
};

// Has no effect: dice make no sound.
class DieSound final : public Component {
  public:
    static void Describe();

  private:
    float minImpactVelocity_ = 0.1f, maxImpactVelocity_ = 1;
};

}  // namespace Game::GameEvents
