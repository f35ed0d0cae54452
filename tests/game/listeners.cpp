// Errors in listeners, in the whole game.
#include <doctest/doctest.h>

#include "platform/files/files.h"
#include "tests/game/program.h"

using namespace pond;

TEST_CASE("if a script's listeners fail, windows open and close and scenes change as usual") {
    const TemporaryFolder folder;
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
