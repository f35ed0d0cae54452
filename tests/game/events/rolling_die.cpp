// The picnic's die falls as recorded in the list of throws, however long the frames are.
#include "game/events/board_game/rolling_die.h"

#include <doctest/doctest.h>

#include <fstream>
#include <nlohmann/json.hpp>

using namespace pond;

// Replays recorded throws through RollingDie with three frame lengths and compares the face on top
// with the recorded value, then checks the numbering from NumbersWith for all 36 pairs of shown
// number and upper face.
TEST_CASE("a recorded throw ends with its face up") {
    using namespace Game::GameEvents;
    const auto vector = [](const nlohmann::json& json) { return Vector3{json["x"], json["y"], json["z"]}; };
    std::ifstream file(PONDRA_SOURCE "/content/data/scenes/boardgame_ms/config.txt");
    const nlohmann::json list = nlohmann::json::parse(file);
    CHECK(list.size() > 20);
    for (const auto& entry : list) {
        // 0.21 is a very long frame: the result must not depend on how the time is divided.
        for (const float frame : {1 / 144.f, 1 / 60.f, 0.21f}) {
            RollingDie die(
                {vector(entry["rotation"]), vector(entry["torque"]), vector(entry["force"]), entry["value"]});
            while (!die.Rests()) die.Advance(frame);
            CHECK(die.UpperFace() == entry["value"]);
            CHECK(die.Time() < 1.7f);
        }
    }
}

TEST_CASE("showing another number rotates the whole die") {
    using Game::GameEvents::NumbersWith;
    // The index is the face minus one, so face 2 shows 4. Opposite faces lie at i and 5 - i and
    // still add up to 7: 1 + 6, 4 + 3, 2 + 5.
    CHECK(NumbersWith(4, 2) == std::array{1, 4, 2, 5, 3, 6});
    for (int shown = 1; shown <= 6; ++shown) {
        for (int upper = 1; upper <= 6; ++upper) {
            const auto numbers = NumbersWith(shown, upper);
            CHECK(numbers[upper - 1] == shown);
            for (int face = 0; face < 3; ++face) CHECK(numbers[face] + numbers[5 - face] == 7);
        }
    }
}
