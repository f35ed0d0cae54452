// The mine in the running game: whatever fingers did, each cell shows what the board says, and what is stored.
#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/mining/screen/merge_miner_scene.h"
#include "platform/app/step_player.h"
#include "tests/game/running_game.h"

using namespace Game::MergeGames::MergeMiner;
using DeduzUrazod::Container;

namespace {

struct Mine : RunningGame {
    app::StepPlayer player{*app};

    // Begin is evaluated before the base class is constructed, so the event is already configured
    // when the game starts. The steps then open the mine.
    Mine() : RunningGame(Begin()) {
        for (const char* step : {"until WinMergeMinerIntro", "wait 0.6", "tap btnOk", "until merge_miner", "wait 1"}) {
            const std::string text = step;
            // Splits at the first blank: "wait 0.6" becomes the command "wait" and the argument
            // "0.6".
            const size_t blank = text.find(' ');
            player.Play({0, text.substr(0, blank), text.substr(blank + 1)});
        }
    }
    static const char* Begin() {
        TheOutside().remote["event_merge_miner"] = R"({"active": 1, "start_level": 1})";
        return "cell_00";
    }
    // Looks the scene up at each call, and ends the test if another one is current.
    static MergeMinerScene& Scene() {
        auto* scene =
            dynamic_cast<MergeMinerScene*>(Container::Get<DeduzUrazod::IScenesManager>()->CurSceneObject().Get());
        REQUIRE(scene);
        return *scene;
    }
};

}  // namespace

TEST_CASE("after wild fingers the mine shows what lies there") {
    Mine mine;
    for (const char* name : {"btnBack", "btnSettings", "sign"})  // ways out
        Mine::Scene().Host().Find(name)->SetActive(false);
    mine.player.Play({0, "random", "3 15 hurried"});
    // Windows opened by the random taps are closed first, then the wait lets movements end.
    Container::Get<DeduzUrazod::IWindowsManager>()->DestroyAllWindows();
    mine.Wait(4);
    const MineView& view = Mine::Scene().View();
    const Board& board = view.Session().GetBoard();
    CHECK(view.Session().FindDifferences().empty());
    for (const Cell& cell : board) {
        CAPTURE(cell.Index);
        const UiBoardItem& item = view.Cells()[cell.Index]->Item();
        CHECK(!cell.HasAnimation);
        // A wall counts as an item on the board, but the cell's item view doesn't show it.
        CHECK(item.Host().IsActiveInHierarchy() == (cell.HasItem() && !cell.Item.IsWall()));
        CHECK(item.IsMarked() == cell.Item.TaskMark);
        // The tolerance is wide, so a slight change of size is accepted, but not an item that has
        // shrunk to nothing.
        CHECK(item.Host().Scale().x == doctest::Approx(1).epsilon(0.3));
    }
    // Each fog left on the board must still have its picture.
    for (const Blocker& fog : board.Blockers()) CHECK(view.FindFog(fog.Info->Id));
}
