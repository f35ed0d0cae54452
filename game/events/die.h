// The die of the picnic game, seen from above: its object lies over the tray's middle and is as wide as the die.
//     die_->Throw(recorded, 4);  // whatever face was on top when it was recorded, now it is the one with the 4
//     while (!die_->Rests()) co_await NextFrame();
#pragma once
#include "game/events/rolling_die.h"
#include "platform/objects/component.h"
#include "platform/ui/graphic.h"

namespace Game::GameEvents {

class Die final : public Graphic, public UpdateHandler {
  public:
    void Throw(const DieThrow& thrown, int shown);
    bool Rests() const { return rolling_.Rests(); }
    int Value() const { return numbers_[rolling_.UpperFace() - 1]; }

    void OnUpdate() override;
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;

  private:
    RollingDie rolling_;
    std::array<int, 6> numbers_ = NumbersWith(1, 1);
};

}  // namespace Game::GameEvents
