// Simulates thousands of throws of the picnic game's die and writes the best ones in the format that the game replays:
//     throw_dice >content/data/scenes/boardgame_ms/config.txt
// A good throw rolls over several faces, comes to rest soon, flat and away from the rim, and has the same result if it
// begins slightly differently, so rounding differences between devices don't matter. The output is deterministic until the
// die or this program changes.
#include <fmt/format.h>

#include <string>
#include <vector>

#include "game/events/board_game/rolling_die.h"
#include "platform/base/random.h"

using namespace pond;

namespace {

using Game::GameEvents::RollInfo;
using Game::GameEvents::RollingDie;

constexpr int tries = 40000, wanted = 36;
constexpr float frameSeconds = 1 / 60.f;

struct End {
    int value = 0, rolls = 0;  // how often the top face changed after the first contact with the felt
    float seconds = 0, tilt = 0;
    Vector3 position, side;
};

// Returns 0 if the upper face is level.
float TiltOf(const RollingDie& die) {
    const auto& axes = die.Axes();
    return 1 - std::max({std::abs(axes[0].z), std::abs(axes[1].z), std::abs(axes[2].z)});
}

End Play(const RollInfo& thrown) {
    RollingDie die(thrown);
    End end;
    while (!die.Rests()) {
        die.Advance(frameSeconds);
        if (die.Position().z < 0.9f && die.UpperFace() != end.value) {
            end.value = die.UpperFace();
            ++end.rolls;
        }
    }
    return {die.UpperFace(), end.rolls, die.Time(), TiltOf(die), die.Position(), die.Axes()[0]};
}

// Rounded to the precision with which throws are written.
Vector3 RandomVector(Random& random, Vector3 middle, Vector3 spread) {
    const auto any = [&](float value, float far) {
        return std::round((value + random.Range(-far, far)) * 1000) / 1000;
    };
    return {any(middle.x, spread.x), any(middle.y, spread.y), any(middle.z, spread.z)};
}

RollInfo RandomThrow(Random& random) {
    return {RandomVector(random, {}, {180, 180, 180}), RandomVector(random, {-1.6f, -0.6f, 0}, {1.2f, 1.2f, 0.8f}),
            RandomVector(random, {-3.2f, 8.4f, 6.5f}, {1.4f, 1.6f, 1.6f})};
}

bool IsGood(const End& end) {
    const float away = std::hypot(end.position.x, end.position.y);
    return end.rolls >= 4 && end.seconds > 0.9f && end.seconds < 1.6f && end.tilt < 0.001f && away < 0.95f;
}

bool IsRobust(const RollInfo& thrown, int value, Random& random) {
    for (int i = 0; i < 60; ++i) {
        const auto nearly = [&](Vector3 v) {
            return v + Vector3{random.Range(-1.f, 1.f), random.Range(-1.f, 1.f), random.Range(-1.f, 1.f)} * 0.0005f;
        };
        if (Play({nearly(thrown.rotation), nearly(thrown.torque), nearly(thrown.force)}).value != value) return false;
    }
    return true;
}

// Whether the die rests in a different place or orientation than in all other throws.
bool IsNew(const End& end, const std::vector<End>& others) {
    for (const End& other : others) {
        const Vector3 away = end.position - other.position, turned = end.side - other.side;
        if (std::hypot(away.x, away.y) + 0.3f * std::hypot(turned.x, turned.y) < 0.2f) return false;
    }
    return true;
}

std::string ToJson(const RollInfo& thrown) {
    const auto vector = [](Vector3 v) { return fmt::format(R"({{"x":{:.3f},"y":{:.3f},"z":{:.3f}}})", v.x, v.y, v.z); };
    return fmt::format(R"({{"rotation":{},"torque":{},"force":{},"value":{}}})", vector(thrown.rotation),
                       vector(thrown.torque), vector(thrown.force), thrown.value);
}

}  // namespace

int main() {
    Random random(6);
    std::vector<End> ends;
    std::string list;
    for (int i = 0; i < tries && ends.size() < wanted; ++i) {
        RollInfo thrown = RandomThrow(random);
        const End end = Play(thrown);
        if (!IsGood(end) || !IsNew(end, ends) || !IsRobust(thrown, end.value, random)) continue;
        thrown.value = end.value;
        list += (ends.empty() ? "[\n" : ",\n") + ToJson(thrown);
        ends.push_back(end);
    }
    fmt::print("{}\n]\n", list);
}
