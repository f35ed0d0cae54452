// Tutorial steps: how they find the objects that they point at, and which steps are stored as completed.
#include "game/tutorial/tutorial.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "game/tutorial/tutorial_popup.h"
#include "platform/input/input.h"
#include "platform/lua/state.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "tests/game/full_game.h"
#include "tests/game/full_game_with_updates.h"
#include "tests/logged.h"

using namespace Game;

// Objects may share a name at different depths, so the search needs a rule for order and one for
// gaps in a path. The tree has both: two rows with a Button each, the second one a level deeper.
TEST_CASE("the target of a tutorial step is found by its path") {
    const FullGame game;
    Object& scene = Object::Make("scene");
    Object& panel = Object::Make("Panel", &scene);
    const auto add = [](Object& parent, const char* name) -> Object& { return Object::Make(name, &parent); };
    Object& first = add(add(panel, "row"), "Button");
    Object& second = add(add(add(panel, "row"), "column"), "Button");
    Object& icon = add(second, "icon");
    // A path lists ancestors in order but may skip levels: `Panel.icon` passes over row, column
    // and Button. A missing part, as in `Panel/none/icon`, makes the whole search fail instead of
    // falling back to the last name.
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

namespace {

// A script of its own adds this step, which only has a text.
constexpr const char* greeting = R"(function extern_Show(name, handler)
  if name == "greeting" then
    local text, parts = TutorialPopup(handler, this.Locale), this:CreateAnimationsList(1)
    text.TemplatePath, text.MessageId = "effects/tutorial_talk_rabbit", "merge_game_merge"
    text.SceneName, text.Parent = "merge_game", "speaker"
    assert(text:ApplySettings() and text:ApplySettings() and text.Targets.Count == 1)
    parts:Add(text)
    return TutorialEntityButton(name, parts, this)
  end
)";

// The scene's own text, with a button.
Object& AddText(Object& scene) {
    // Built in code, so the references that the view needs, its group and its message, are set by
    // hand below.
    Object& text = Object::Make("tutorial_popup", &scene);
    text.SetSize({600, 200});
    auto& view = text.Add<TutorialPopupView>();
    view.canvasGroup = &text.Add<Group>();
    view.message = &Object::Make("words", &text).Add<Text>();
    Object& button = Object::Make("thanks", &text);
    button.SetSize({200, 100});
    // The image has to take the pointer, or a press on the middle of the button wouldn't count as
    // one on the button.
    button.Add<Image>().SetTakesPointer(true);
    button.Add<Button>();
    return text;
}

}  // namespace

TEST_CASE_FIXTURE(FullGameWithUpdates,
                  "a text belongs to its step, which a button in it completes and a tap elsewhere closes") {
    // The replaced text is the function's first line, and `greeting` begins with the same line, so
    // the original body stays behind the new `if` and still serves all other names. It is
    // published before `Start`, so that the game starts with the changed script.
    server.Publish(1,
                   {{"_scripts.zip", "_configs/tutorial_config.lua", "function extern_Show(name, handler)", greeting}});
    Start();
    REQUIRE(Await("cell_00"));
    const auto tutorial = Container::Get<ITutorial>();
    const Object& text = AddText(Container::Get<IScenesManager>()->CurSceneObject()->Host());
    // The tap elsewhere comes first, because completion is stored: after the round with the
    // button, `IsCompleted` would be true whatever the tap did.
    for (const bool isButton : {false, true}) {
        // The game shows steps of its own accord, and `Show` is refused while another step is
        // active.
        tutorial->Close();
        tutorial->Show("greeting", {});
        REQUIRE(tutorial->IsNameEqual("greeting"));
        CHECK(text.IsActiveInHierarchy());
        const Vector2 place = app::FindMiddle(isButton ? "thanks" : "cell_00").value();
        TheInput().PressMouse(place);
        Play(3);
        // A press on the cell already closes the text, while the button waits for the release;
        // hence the check between the two.
        CHECK(text.IsActive() == isButton);
        TheInput().ReleaseMouse(place);
        Play(3);
        CHECK_FALSE(text.IsActive());
        CHECK_FALSE(tutorial->IsActive());
        CHECK(tutorial->IsCompleted("greeting") == isButton);
    }

    tutorial->Close();
    tutorial->Show("greeting", {});
    // Created after `Show` and kept until the test ends, so the press below falls wholly into the
    // time without controls and must not close the text.
    const ControlsOff disabledControls;  // as while the screen fades
    TheInput().PressMouse(app::FindMiddle("cell_00").value());
    Play(3);
    CHECK(text.IsActive());
}

TEST_CASE_FIXTURE(FullGameWithUpdates,
                  "a step that only calls a function of the scene's script lasts until it is hidden") {
    // The step has an empty list of animations, so nothing on the screen could end it; only the
    // calls of `Pause` show that it began and ended.
    server.Publish(1, {{"_scripts.zip", "_configs/tutorial_config.lua", "function extern_Show(name, handler)",
                        R"(function extern_Show(name, handler)
                             if name == "pause" then
                               return TutorialEntityAction(name, "merge_game", "Pause", this:CreateAnimationsList(0))
                             end
                        )"}});
    Start();
    REQUIRE(Await("cell_00"));
    const auto scene = Container::Get<IScenesManager>()->CurSceneObject();
    // The function has to exist in the scene's own Lua state before the step is shown, since the
    // step knows it only by the name "Pause". The cast to a reference throws if the current scene
    // is of another kind.
    LuaState& script = *dynamic_cast<LocationScene&>(*scene).Script().LuaObject;
    script.Run("function Pause(isOn) isPaused = isOn end", "test");
    const auto tutorial = Container::Get<ITutorial>();
    tutorial->Close();
    tutorial->Show("pause", {});
    tutorial->SetCompleted("pause");  // a script may do so at once, to show a step only once
    Play(3);
    CHECK(tutorial->IsNameEqual("pause"));
    // `Pause` keeps its argument in a global: true when the step is shown, false once it is
    // hidden.
    CHECK(script.Get("isPaused").To<bool>());
    tutorial->Hide();
    CHECK_FALSE(script.Get("isPaused").To<bool>());
}

TEST_CASE("one step is shown at a time, is completed when hidden, and disappears silently with its scene") {
    FullGame game;
    const auto tutorial = Container::Get<ITutorial>();
    std::string recorded;
    // The handlers belong to this owner, which is destroyed before the string they append to.
    struct : Owner {
    } listener;
    tutorial->OnShowHandler.Add(listener, [&](const std::string& name) { recorded += "+" + name + " "; });
    tutorial->OnCloseHandler.Add(listener, [&](const std::string& name) { recorded += "-" + name + " "; });
    game.Wait(1);
    const std::string first = "merge_game_merge";
    // The game has shown its first step by itself within the second; everything below depends on
    // that one being active.
    REQUIRE(tutorial->IsNameEqual(first));
    const Errors errors;
    tutorial->Show("merge_game_energy", {});
    CHECK(errors.lines.size() == 1);
    tutorial->Close();
    CHECK_FALSE(tutorial->IsActive());
    CHECK_FALSE(tutorial->IsCompleted(first));
    game.Wait(0.5);
    REQUIRE(tutorial->IsActive());  // the step is shown again
    tutorial->Hide();
    CHECK(tutorial->IsCompleted("MERGE_GAME_merge"));
    // `Close` and `Hide` both report the end of a step, so there are two equal pairs, and the
    // refused step has left no trace between them.
    CHECK(recorded == "+merge_game_merge -merge_game_merge +merge_game_merge -merge_game_merge ");
    tutorial->Show(first, {});  // a script may repeat a hint
    CHECK(tutorial->IsActive());
    tutorial->Close();
    recorded.clear();

    tutorial->Show("merge_game_nothing", {});
    CHECK_FALSE(tutorial->IsActive());
    // Starts as false, so the last check fails only if the handler runs and still finds the step
    // active.
    bool wasActive = false;
    tutorial->Show("merge_game_energy", {listener, [&] { wasActive = tutorial->IsActive(); }});
    REQUIRE(tutorial->IsActive());
    // The change of scenes runs on its own, and the wait below gives it the time to finish and
    // take the step away.
    Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached();
    game.Wait(3);
    CHECK_FALSE(tutorial->IsCompleted("merge_game_energy"));
    CHECK(recorded == "+merge_game_energy ");
    CHECK_FALSE(wasActive);
}
