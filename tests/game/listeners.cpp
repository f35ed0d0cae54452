// Errors in listeners and callbacks, in the whole game.
#include <doctest/doctest.h>

#include "platform/files/files.h"
#include "tests/game/program.h"

using namespace pond;

TEST_CASE("if a script's listeners fail, windows open and close and scenes change as usual") {
    const TemporaryFolder folder;
    // The steps are played in order. The same failing function is added to three events, so
    // opening the settings, closing them and switching the scene each run into the error. The
    // later steps pass only if the rest of the work is still done.
    REQUIRE(files::Write(folder.path / "steps", R"(until cell_00
lua windows, scenes = Container.Get("DeduzUrazod.IWindowsManager"), Container.Get("DeduzUrazod.IScenesManager")
lua function fail() error("a fault of its own") end
lua windows.OnOpenWindowEvent:Add(fail) windows.OnCloseWindowEvent:Add(fail) scenes.OnSceneActivated:Add(fail)
tap btnSettings
wait 0.5
tap WinSettings/btnClose
wait 0.5
absent WinSettings
lua scenes:SwitchSceneForward("main_screen")
until btnPlay
)"));
    CHECK(PlayProgram(folder) == 0);
}

TEST_CASE("if a script's callback fails after a purchase, queued windows still open") {
    const TemporaryFolder folder;
    // The callback fails while the purchase is finishing. The points added afterwards bring a
    // level window, and the last step waits for it, so the test would fail if the error left the
    // queue blocked.
    REQUIRE(files::Write(folder.path / "steps", R"(until cell_00
lua import("Game", "Game") Container.Get("Game.ITutorial"):SetCompleted "*"
lua bank = Container.Get("Game.IBankManager") bank:InitStore()
wait 1
lua found, pass = bank:TryGetStoreProduct("golden_pass.4_99") return found
lua PurchaseActivity():Start(pass, function() error("a fault of its own") end)
wait 5
lua Container.Get("Game.IPlayerGame"):ModifyCurrency(CurrencyType.XpPoints, 20)
until WinPlayerLevelUp
)"));
    CHECK(PlayProgram(folder) == 0);
}
