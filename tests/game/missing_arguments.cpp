/*
 * Calls the game as a script may, with arguments that it can't use, and checks that it goes on.
 * The first case tries each window that has a template and counts which calls are accepted. The
 * second runs its lines one after the other in the same game, so what one line spoils can show in
 * the next.
 */
#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "platform/objects/template.h"
#include "platform/types/description.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;

// Scripts can open any window. One that needs an object, such as its event, must refuse nil instead of using it.
TEST_CASE("no window crashes the game if a script opens it with nil for all of its arguments") {
    FullGame game;
    TheEnvironment().answers["dialogs.Show"] = R"("Yes")";  // a refusal is reported before the game restarts
    const auto windows = Container::Get<IWindowsManager>();
    const Errors errors;
    int opened = 0, refused = 0;
    for (const Type* type : DescribedTypes()) {
        const std::string name = WindowNameOf(*type);
        if (!IsA(*type, typeOf<WindowAbstract>) || !Template::Exists(app::TheContent().WindowPath(name))) continue;
        // From no argument to four, because a window may check one argument and use another. A new
        // Value is nil.
        for (size_t count = 0; count <= 4; ++count) {
            (windows->OpenWindow(name, std::vector<Value>(count)) ? opened : refused)++;
            windows->DestroyAllWindows();
        }
    }
    // Both bounds show that the loop really reached windows and saw both answers. A filter that
    // lets nothing through would otherwise pass.
    CHECK(opened > 20);
    CHECK(refused > 20);
    game.Wait(1);  // an open dialog would block the input of later tests
}

// wild_scripts.cpp has found these.
TEST_CASE("calls that once crashed or blocked the game end, and it goes on") {
    FullGame running;
    // These names are global in the script, so the lines below can use them. `many` is
    // 1'073'741'824.
    REQUIRE(running.game.RunScript(R"(
        import("Game", "DeduzUrazod") import("Game", "Game") import("Game", "Game.MergeGames")
        scene = Container.Get("DeduzUrazod.IScenesManager").CurSceneObject
        resm = Container.Get("Game.MergeGames.MergeGame.IMergeGameResourceManager")
        counters = Container.Get("Game.UI.ICurrencyUIHandlersManager")
        many = 1 << 30)"));
    // Lines with `not pcall` demand an error that the script can catch. The others have to end
    // without one.
    for (const char* code : {
             "scene:OnClickWithItemOnCursor()",
             "assert(scene.Board:GetCellsInRadius(Point(3, 3), many).Count == 0)",
             "counters:AnimateCharging(CurrencyType.Gold, many, Vector2(0, 0), nil)",
             "assert(not pcall(resm.Settings.AddRectBlocker, resm.Settings, 1, 0, 0, many, many, 9))",
             "assert(not pcall(LocalMatchDbAccess.CreatePlayers, 'nobody', many))",
             "Utils.RandomShuffle({1, 2, 3}, 2147483647, 63)",
             "LuaAppConfig.LuaHelper:Dispose() assert(LuaAppConfig.Get('AppConfig.InitialDiamonds', -1) == -1)",
         }) {
        CAPTURE(code);
        CHECK_NOTHROW(running.game.RunScript(code));
        running.Wait(0.1);
    }
    CHECK(app::FindVisible("cell_00"));
}
