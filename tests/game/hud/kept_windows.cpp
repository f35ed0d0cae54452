// Windows that are stored until the player has claimed their rewards.
#include "engine/ui/windows/window_stack.h"
#include "game/hud/windows_helper.h"
#include "platform/app/step_player.h"
#include "platform/lua/state.h"
#include "tests/game/full_game.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// The window manager is registered in the constructor, so it is in place before MakeHelper runs.
// The helper is left to each test, because it reads the stored rows as it is made, and a test has
// to put its rows there first.
struct Start : BoardAndPlayer {
    std::shared_ptr<IWindowsManager> windows = Make<WindowsManager>();
    Start() { Container::Register(windows); }

    // As application.lua does.
    void MakeHelper() {
        LuaState lua("test");
        lua.Run(
            "import('Game', 'Game') import('Game', 'DeduzUrazod') "
            "Container.Register('Game.IWindowsHelper', WindowsHelper())",
            "test");
    }
    void Store(const std::string& type, const std::string& model) {
        std::string id;
        REQUIRE(rows->PushWindow({.WinName = "WinSettings", .ModelType = type, .Model = model}, id));
    }
};

}  // namespace

TEST_CASE_FIXTURE(Start, "stored windows of unknown types aren't opened") {
    // Only the model texts differ between the next rows: one has a word where a number belongs,
    // one breaks off after its first brace, and one can be read but brings no reward.
    const std::string level = "Game.MergeGames.MergeGame.WinPlayerLevelUpModel";
    Store("Game.PlayerGame", "{}");
    Store(level, "{\"l\":\"two\"}");
    Store(level, "{");
    Store(level, "{\"l\":1}");  // without a reward
    // Collecting starts here so that the count covers the making of the helper and not the storing
    // of the rows.
    const Errors errors;
    MakeHelper();
    CHECK(errors.lines.size() == 3);
    CHECK_FALSE(windows->IsWindowInQueue("WinPlayerLevelUp"));
    CHECK_FALSE(windows->IsWindowInQueue("WinSettings"));
    // A row that can't be shown is kept, not deleted, so all four are still there.
    CHECK(rows->GetWindows().size() == 4);
}

TEST_CASE_FIXTURE(Start, "a new level gets its window, even if the game was closed in between") {
    MakeHelper();
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 40);
    REQUIRE(rows->GetWindows().size() == 2);
    // Only the beginning is compared, since an id follows the level.
    CHECK(rows->GetWindows()[0].Model.starts_with("{\"l\":2,\"id\":\""));

    // A level is reached without the helper, as if the game had been closed in between.
    CloseFor(0);
    ThePlayer().ModifyCurrency(CurrencyType::XpPoints, 40);
    Container::Register(rows);
    Container::Register(windows);
    MakeHelper();
    // The second 40 points add one row to the two from before. It appears only because the new
    // helper catches up on a level that was reached while none was listening.
    CHECK(rows->GetWindows().size() == 3);
}

TEST_CASE("a new level without a reward keeps its stored window, in case an update brings one") {
    FullGame game;
    const auto rows = Container::Get<MergeGames::IDbAccess>();
    const auto level = std::make_shared<WinPlayerLevelUpModel>();
    level->Level = 1;
    const Errors errors;  // logged, since level 1 has neither a reward nor a text
    Container::Get<IWindowsHelper>()->ShowWindow(level);
    game.Wait(2);
    REQUIRE(Container::Get<IWindowsManager>()->GetWindow("WinPlayerLevelUp"));
    app::StepPlayer(*game.app).Play({0, "tap", "btnOk"});
    game.Wait(1);
    CHECK_FALSE(Container::Get<IWindowsManager>()->GetWindow("WinPlayerLevelUp"));
    // The tap closed the window, but its row stays because there was nothing to claim.
    CHECK(rows->GetWindows().size() == 1);
}
