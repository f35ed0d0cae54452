// The picnic's die, seen from above. Its object is centred on the tray and as wide as the die.
//     die_->Throw(recorded, 4);  // ends with the 4 on top, whatever the recorded throw ended with
//     while (!die_->Rests()) co_await NextFrame();
#pragma once
#include <array>

#include "game/events/board_game/rolling_die.h"
#include "platform/objects/component.h"
#include "platform/ui/graphic.h"

namespace Game::GameEvents {

class Die final : public Graphic, public UpdateHandler {
  public:
    void Throw(const DieThrow& thrown, int shown);
    bool Rests() const { return rolling_.Rests(); }
    int Value() const { return numbers_[rolling_.UpperFace() - 1]; }
    const DieThrow& Thrown() const { return thrown_; }
    int UpperFace() const { return rolling_.UpperFace(); }  // Thrown().value, unless the throw was recorded wrongly

    void OnUpdate() override;
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;

  private:
    DieThrow thrown_;
    RollingDie rolling_;
    std::array<int, 6> numbers_ = NumbersWith(1, 1);
};

// For dice with a sound of their own: how fast an impact must be to be heard, and from which speed on it is at its
// loudest.
class DieSound final : public Component {
  public:
    static void Describe();

  private:
    float minImpactVelocity_ = 0.1f, maxImpactVelocity_ = 1;
};

}  // namespace Game::GameEvents
