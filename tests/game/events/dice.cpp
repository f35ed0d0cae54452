// Dice that a scene makes at several places.
#include "game/events/board_game/dice.h"

#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace pond;
using namespace Game::GameEvents;

TEST_CASE_FIXTURE(FullGame, "several dice show the required sum") {
    Scene& scene = TheScenes().Make("boardgame_ms");  // has recorded throws
    TheScenes().SetActive(scene);
    // The first line of the template is the table, the second the die that it refers to as @die.
    // Each of the three dice has its own spawn point.
    const auto file = Template::Parse(
        "table",
        R"({"path":"table","has":[{"is":"Game.GameEvents.Dice","diceCount":3,"content":".","die":"@die",)"
        R"("spawnPoints":[{"x":-200,"y":0},{"x":0,"y":0},{"x":200,"y":0}],"throwForce":{"x":-4,"y":10,"z":6.5}}]})"
        "\n"
        R"({"path":"@die","size":[80,80],"has":[{"is":"Game.GameEvents.Die"}]})");
    Dice& dice = *Object::Copy(file->Root(), nullptr).Get<Dice>();
    // Rolls once and returns the sum. The roll must take time, be done after 3.1 seconds, and
    // leave the dice exactly at their spawn points, in order.
    const auto roll = [&](std::optional<int> sum) {
        const Task<> rolling = dice.Roll(sum);
        CHECK_FALSE(rolling.IsDone());
        Wait(3.1);
        REQUIRE(rolling.IsDone());
        std::vector<float> places;
        for (const Object* die : dice.Host().Children()) places.push_back(die->LocalPosition().x);
        CHECK(places == std::vector<float>{-200, 0, 200});
        return dice.GetValue();
    };
    const Errors errors;
    // Three dice can show 3 to 18, so both limits and their neighbours are tried.
    for (const int sum : {3, 4, 10, 17, 18}) CHECK(roll(sum) == sum);
    CHECK(errors.lines.empty());
    std::set<int> sums;
    for (int i = 0; i < 5; i++) sums.insert(roll({}));
    // Without a required sum the throws must vary. It is enough that two of five differ.
    CHECK(sums.size() > 1);
    CHECK(errors.lines.empty());
    // Three dice can't show 2. The roll still takes place with some possible sum, and the error is
    // logged once.
    CHECK(roll(2) >= 3);
    CHECK(errors.lines == std::vector<std::string>{"Dice: Required value less than number of dice!"});
    dice.Clear();
    CHECK(dice.GetValue() == 0);
}
