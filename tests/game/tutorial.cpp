// Tutorial steps: how they find the objects that they point at, and which steps are stored as completed.
#include "game/tutorial/tutorial.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "tests/game/running_game.h"
#include "tests/logged.h"

using namespace Game;
using DeduzUrazod::Container;

// The tree holds two objects named `row` and two named `Button`, so a bare name is ambiguous and
// the cases show which match wins.
TEST_CASE("the target of a tutorial step is found by its path") {
    const RunningGame game;
    Object& scene = Object::Make("scene");
    Object& panel = Object::Make("Panel", &scene);
    const auto add = [](Object& parent, const char* name) -> Object& { return Object::Make(name, &parent); };
    Object& first = add(add(panel, "row"), "Button");
    Object& second = add(add(add(panel, "row"), "column"), "Button");
    Object& icon = add(second, "icon");
    // `#` picks among several matches, counted from zero: with two Buttons, `#1` is the deeper one
    // and `#2` finds nothing. Dots and slashes separate alike, empty parts are skipped, and levels
    // may be left out, as `Panel.icon` shows. The search covers what lies below the scene, not the
    // scene itself.
    const struct {
        const char* path;
        const Object* found;
    } cases[] = {
        {"Panel", &panel},
        {"Button", &first},
        {"Panel/Button#0", &first},
        {"Panel/Button#1", &second},
        {"Panel/Button#2", nullptr},
        {"Panel.icon", &icon},
        {"//Panel..column/icon/", &icon},
        {"Panel/none/icon", nullptr},
        {"", nullptr},
        {"scene", nullptr},
    };
    for (const auto& [path, found] : cases) {
        CAPTURE(path);
        CHECK(TutorialHelper::SearchTargetObject(scene, path, false) == found);
    }
}

TEST_CASE("one step is shown at a time, is completed when hidden, and disappears silently with its scene") {
    RunningGame game;
    const auto tutorial = Container::Get<ITutorial>();
    std::string recorded;
    // Declared after `recorded`, so it is destroyed before the string that its handlers write to.
    struct : Owner {
    } listener;
    tutorial->OnShowHandler.Add(listener, [&](const std::string& name) { recorded += "+" + name + " "; });
    tutorial->OnCloseHandler.Add(listener, [&](const std::string& name) { recorded += "-" + name + " "; });
    game.Wait(1);
    const std::string first = "merge_game_merge";
    REQUIRE(tutorial->IsNameEqual(first));
    // Made only now, so that it counts just the error of the refused `Show`.
    const Errors errors;
    tutorial->Show("merge_game_energy", {});
    CHECK(errors.lines.size() == 1);
    // `Close` ends a step without completing it, so the game shows it again; `Hide` below also
    // stores it as completed.
    tutorial->Close();
    CHECK_FALSE(tutorial->IsActive());
    CHECK_FALSE(tutorial->IsCompleted(first));
    game.Wait(0.5);
    REQUIRE(tutorial->IsActive());  // the step is shown again
    tutorial->Hide();
    CHECK(tutorial->IsCompleted("MERGE_GAME_merge"));
    CHECK(recorded == "+merge_game_merge -merge_game_merge +merge_game_merge -merge_game_merge ");
    tutorial->Show(first, {});  // a script may repeat a hint
    CHECK(tutorial->IsActive());
    tutorial->Close();
    recorded.clear();

    tutorial->Show("merge_game_nothing", {});
    CHECK_FALSE(tutorial->IsActive());
    bool wasActive = false;
    // `wasActive` would become true if the step's own handler ran while the step still counted as
    // active.
    tutorial->Show("merge_game_energy", {listener, [&] { wasActive = tutorial->IsActive(); }});
    REQUIRE(tutorial->IsActive());
    Container::Get<DeduzUrazod::IScenesManager>()->SwitchScene("main_screen").RunDetached();
    game.Wait(3);
    CHECK_FALSE(tutorial->IsCompleted("merge_game_energy"));
    // No "-" follows: the end of the scene doesn't reach `OnCloseHandler`.
    CHECK(recorded == "+merge_game_energy ");
    CHECK_FALSE(wasActive);
}
