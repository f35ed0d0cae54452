/*
 * Reads throws from a JSON asset when the object is created and has the die play one of them for
 * each roll. Roll takes indices from a shuffled list, passes the throw and the wanted value to the
 * die, and checks once per frame whether it still has to wait.
 */
#include "game/events/board_game/recorded_rolls.h"

#include "engine/resources/resource_helper.h"
#include "platform/base/log.h"
#include "platform/outside/outside.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::GameEvents {

void Dice::OnCreated() {
    constexpr const char* recorded = "Assets/GameData/scenes/boardgame_ms/config.txt";
    const auto text = DeduzUrazod::ResourceHelper::ReadAsset(recorded);
    if (text) throws_ = FromJson<std::vector<DieThrow>>(*text);
    if (throws_.empty()) LogError(std::string("Dice: no throws in ") + recorded);
}

Task<> Dice::Roll(int value) {
    if (throws_.empty()) co_return;
    // With three throws the shuffle may give 2, 0, 1; they are then played from the back: 1, 0, 2.
    if (left_.empty()) {
        for (size_t i = 0; i < throws_.size(); i++) left_.push_back(i);
        TheOutside().random.Shuffle(left_);
    }
    die_->Throw(throws_[left_.back()], value);
    // Used up before the wait, so a roll cut short by hiding doesn't come again in this round.
    left_.pop_back();
    while (IsActive() && !die_->Rests()) {
        co_await NextFrame();
    }
}

void Dice::Describe() {
    Class<DieThrow> thrown("Game.GameEvents.DieThrow");
    thrown.field("rotation", &DieThrow::rotation).json("rotation");
    thrown.field("torque", &DieThrow::torque).json("torque");
    thrown.field("force", &DieThrow::force).json("force");
    thrown.field("value", &DieThrow::value).json("value");
    Class<Dice> c("Game.GameEvents.Dice");
    c.bases<Component>();
    c.parts<&Dice::die_>();
}

}  // namespace Game::GameEvents
