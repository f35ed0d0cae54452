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
    const std::string recorded = fmt::format("Assets/GameData/scenes/{}/config.txt", Host().GetScene()->Name());
    const auto text = DeduzUrazod::ResourceHelper::ReadAsset(recorded);
    if (text) throws_ = FromJson<std::vector<DieThrow>>(*text);
    if (throws_.empty()) LogError("Dice: no throws in " + recorded);
}

const DieThrow& Dice::NextThrow() {
    if (left_.empty()) {
        for (size_t i = 0; i < throws_.size(); i++) left_.push_back(i);
        TheEnvironment().random.Shuffle(left_);
    }
    const DieThrow& next = throws_[left_.back()];
    left_.pop_back();
    return next;
}

Task<> Dice::Roll(int sum) {
    if (throws_.empty()) co_return;
    const std::vector<Die*> dice = Host().GetAllInChildren<Die>();
    int others = static_cast<int>(dice.size());
    const bool isPossible = sum >= others && sum <= 6 * others;
    if (sum != 0 && !isPossible) {
        LogError(sum < others ? "Dice: Required value less than number of dice!"
                              : fmt::format("Dice: {} dice can't show a total of {}", others, sum));
    }
    for (Die* die : dice) {
        others--;
        const int minimum = isPossible ? std::max(1, sum - 6 * others) : 1;
        const int maximum = isPossible ? std::min(6, sum - others) : 6;
        const int shown = TheEnvironment().random.Range(minimum, maximum + 1);
        die->Host().SetActive(true);
        die->Throw(NextThrow(), shown);
        sum -= shown;
    }
    while (IsActive() && !Rests()) {
        co_await NextFrame();
    }
    for (const Die* die : Host().GetAllInChildren<Die>()) {
        if (die->Rests() && die->UpperFace() != die->Thrown().value)
            LogError(fmt::format("Dice: Roll: {}. Result value: {}", ToJson(die->Thrown()), die->UpperFace()));
    }
}

bool Dice::Rests() const { return std::ranges::all_of(Host().GetAllInChildren<Die>(), &Die::Rests); }

int Dice::Value() const {
    int sum = 0;
    for (const Die* die : Host().GetAllInChildren<Die>()) sum += die->Host().IsActive() ? die->Value() : 0;
    return sum;
}

void Dice::Clear() {
    for (const Die* die : Host().GetAllInChildren<Die>()) die->Host().SetActive(false);
}

// For scripts
static Task<> RollThenCall(Dice& dice, std::optional<int> sum, Action<int> onComplete) {
    co_await dice.Roll(sum.value_or(0));
    if (onComplete) onComplete(dice.Value());
}

void Dice::Describe() {
    Class<DieThrow> thrown("Game.GameEvents.DieThrow");
    thrown.field("rotation", &DieThrow::rotation).json("rotation");
    thrown.field("torque", &DieThrow::torque).json("torque");
    thrown.field("force", &DieThrow::force).json("force");
    thrown.field("value", &DieThrow::value).json("value");
    Class<Dice> c("Game.GameEvents.Dice");
    c.bases<Component>();
    c.method("Roll", &RollThenCall);
    c.property("Rests", &Dice::Rests);
    c.property("Value", &Dice::Value);
    c.method("GetValue", &Dice::Value);
    c.method("Clear", &Dice::Clear);
}

}  // namespace Game::GameEvents
