// Throws dice and adds up their values. They don't collide: each rolls in a tray of its own.
//     co_await dice_->Roll(4);
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <vector>

#include "game/events/board_game/die.h"
#include "platform/base/task.h"

namespace Game::GameEvents {

class Dice final : public Component {
  public:
    // Replaces the dice of the previous roll. Completes when the new ones have come to rest with this sum on top, or
    // when this object is hidden. Without a value, or with an impossible one, the result is random.
    Task<> Roll(std::optional<int> requiredValue);
    int GetValue() const;  // their sum
    void Clear();          // destroys them
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void MakeDice();
    bool AllRest() const;
    const RollInfo& NextThrow();
    RollInfo RandomThrow() const;

    // --- Set by the scene
    int diceCount_ = 2;
    std::vector<Vector2> spawnPoints_;          // the middle of each die's tray, relative to `content_`
    Vector3 throwForce_, throwForceDeviation_;  // of random throws
    Ref<Object> content_;                       // parent of the dice
    Ref<Die> die_;                              // their template

    std::string configPath_;  // of the recorded throws
    std::vector<Ref<Die>> dice_;
    std::vector<RollInfo> recorded_;
    std::vector<size_t> left_;  // indices of the recorded throws still to come before any is repeated; the next is last
};

}  // namespace Game::GameEvents
