/*
 * Rolls several dice to a required total by splitting it at random among them and giving each a
 * recorded throw, whose faces the die renumbers to show its share. Without a usable total or
 * recordings, the throws are random. The recordings are read once, on creation, and dealt out in
 * shuffled order. Roll replaces the dice and then waits, so GetValue gives the final sum only once
 * they rest.
 */
#include "game/events/board_game/dice.h"

#include <algorithm>

#include "engine/resources/resource_helper.h"
#include "platform/base/log.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::GameEvents {

void Dice::OnCreated() {
    configPath_ = fmt::format("Assets/GameData/scenes/{}/config.txt", Host().GetScene()->Name());
    const auto text = ResourceHelper::ReadAsset(configPath_);
    if (text) recorded_ = FromJson<std::vector<RollInfo>>(*text);
    if (recorded_.empty()) LogError("Dice: no throws in {}", configPath_);
    MakeDice();  // they lie there until the first roll
}

void Dice::MakeDice() {
    if (std::ssize(spawnPoints_) < diceCount_) throw std::invalid_argument("Dice: _spawnPoints needs a place per die");
    for (int i = 0; i < diceCount_; i++) {
        Die& die = Object::Copy(*die_, content_.Get());
        die.Host().SetLocalPosition(spawnPoints_[static_cast<size_t>(i)]);
        dice_.emplace_back(&die);
    }
}

// The list is emptied before the first die is destroyed, so it never holds dice that are already
// gone because of this call.
void Dice::Clear() {
    for (const Ref<Die>& die : std::exchange(dice_, {}))
        if (die) Destroy(die->Host());
}

const RollInfo& Dice::NextThrow() {
    // Deals like a pack of cards: three recordings are each used once before the indices are
    // refilled and shuffled again. There must be at least one recording, which Roll checks before
    // calling.
    if (left_.empty()) {
        for (size_t i = 0; i < recorded_.size(); i++) left_.push_back(i);
        TheEnvironment().random.Shuffle(left_);
    }
    const RollInfo& next = recorded_[left_.back()];
    left_.pop_back();
    return next;
}

RollInfo Dice::RandomThrow() const {
    const auto between = [](Vector3 min, Vector3 max) {
        Random& random = TheEnvironment().random;
        return Vector3(random.Range(min.x, max.x), random.Range(min.y, max.y), random.Range(min.z, max.z));
    };
    return {.rotation = between({}, {360, 360, 360}),
            .torque = between({}, {50, 50, 50}),
            .force = between(throwForce_ - throwForceDeviation_, throwForce_ + throwForceDeviation_)};
}

Task<> Dice::Roll(std::optional<int> requiredValue) {
    int rest = requiredValue.value_or(0);
    // Two dice can show 2 to 12; any other total is logged and dropped.
    if (requiredValue && (rest < diceCount_ || rest > 6 * diceCount_)) {
        if (rest < diceCount_)
            LogError("Dice: Required value less than number of dice!");
        else
            LogError("Dice: {} dice can't show a total of {}", diceCount_, rest);
        requiredValue.reset();
    }
    Clear();
    MakeDice();
    for (int others = diceCount_ - 1; others >= 0; others--) {
        Die& die = *dice_[static_cast<size_t>(others)];
        // A share can only be forced with a recording, because its final face has to be known
        // beforehand.
        if (!requiredValue || recorded_.empty()) {
            die.Roll({}, RandomThrow());
            continue;
        }
        // Leaves a rest that the other dice can still show. For a total of 9 with two dice, the
        // first gets 3 to 6; if it gets 4, the bounds for the second are both 5. The upper bound
        // is exclusive, hence the + 1.
        const int shown = TheEnvironment().random.Range(std::max(1, rest - 6 * others), std::min(6, rest - others) + 1);
        die.Roll(shown, NextThrow());
        rest -= shown;
    }
    while (IsActive() && !AllRest()) co_await NextFrame();
    // Dice still rolling because this object was hidden are skipped, as are throws with value 0,
    // which name no final face to compare with.
    for (const Ref<Die>& die : dice_) {
        if (die && die->Rests() && die->Thrown().value != 0 && die->RealValue() != die->Thrown().value)
            LogError("Dice: Roll: {}. Result value: {}", ToJson(die->Thrown()), die->RealValue());
    }
}

bool Dice::AllRest() const {
    // Destroyed dice count as resting, so that Clear during a roll doesn't keep Roll waiting.
    return std::ranges::all_of(dice_, [](const Ref<Die>& die) { return !die || die->Rests(); });
}

int Dice::GetValue() const {
    int sum = 0;
    for (const Ref<Die>& die : dice_) sum += die ? die->Value() : 0;
    return sum;
}

// For scripts
static Task<> RollThenCall(Dice& dice, std::optional<int> requiredValue, Action<int> onComplete) {
    co_await dice.Roll(requiredValue);
    if (onComplete) onComplete(dice.GetValue());
}

void Dice::Describe() {
    Class<Dice> c("Game.GameEvents.Dice");
    c.bases<Component>();
    c.parts<&Dice::diceCount_, &Dice::spawnPoints_, &Dice::throwForce_, &Dice::throwForceDeviation_, &Dice::content_,
            &Dice::die_>();
    c.method("Roll", &RollThenCall);
    c.method("GetValue", &Dice::GetValue);
    c.method("Clear", &Dice::Clear);
    c.property("ConfigPath", &Dice::configPath_);
}

}  // namespace Game::GameEvents
