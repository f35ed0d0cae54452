// The game's root script comes with the content, so the program must also start with others than its own.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "game/economy/player_game.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "tests/game/published_content.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

// The variable links is global because the second function needs the provider that the first one
// made. OneTimeInit waits until the game is initialized.
constexpr const char* smallest = R"(
import("Game", "DeduzUrazod")
import("Game", "Game")
import("Game", "Game.MergeGames.MergeGame")
dofile "time_texts.lua"

function extern_OnInit()
    links = DeeplinkProvider()
    handler = GameDeeplinkHandler(links, nil)
    Container.Register("Game.MergeGames.MergeGame.IDbAccess", DbAccess())
    Container.Register("Game.IEveryDayEvent", EveryDayEvent())
    Container.Register("Game.IPlayerGame", PlayerGame())
    Container.Register("Game.MergeGames.MergeGame.IMergeGameResourceManager", MergeGameResourceManager())
    Container.Register("Game.ICurrencyHelper", CurrencyHelper())
    Container.Register("Game.ILootBoxManager", LootBoxManager())
    Container.Register("Game.IBankManager", BankManager())
end

function extern_OnGameInitialized(loadingScreen)
    loadingScreen:Destroy()
    links:OneTimeInit()
end
)";

}  // namespace

TEST_CASE("the game starts with other application scripts than its own") {
    // doctest runs the test anew for each SUBCASE, so script and error are set by one of them at a
    // time. With the older script, error stays empty, which means that nothing may be logged.
    std::string script, error;
    SUBCASE("with one that only registers the services that no script can do without") {
        script = smallest;
        error =
            "PaymentValidationManager: Validation check is enabled but there is no way to execute the validation "
            "request";  // since the shop is created first
    }
    SUBCASE("with an older one, which players may have downloaded") {
        script = files::Read("tests/game/scripts/older_application.lua").value();
    }
    const TemporaryFolder folder;
    const PublishedContent server(folder.path / "server");
    const std::string own = files::Read("content/scripts/application.lua").value();
    // Publishes version 1 of the content, in which the script under test takes the place of the
    // game's own. The app has to download it, hence the version that ends in ".1" below.
    server.Publish(1, {{"_scripts.zip", "application.lua", own, script}});

    // A link left over from an earlier run, worth 5 diamonds. The list is JSON text within a JSON
    // string, hence the escaped quotes. It must be in place before the app is created.
    REQUIRE(
        files::Write(folder.path / "data/preferences.json", R"({"links_for_next_run": "[\"n_rwrd?diamonds=5\"]"})"));

    DescribeProgram();
    // Listens from before the app exists, so errors during its start are included.
    const Errors errors;
    Game::Startup game;
    app::App app({.data = folder.path / "data", .content = PONDRA_CONTENT, .isOffscreen = true}, false, game);
    // Plays frames until the object is visible, but at most 5000, so a start that hangs fails the
    // check and doesn't block the tests.
    const auto awaitObject = [&](const char* name) {
        for (int frame = 0; frame < 5000 && !app::FindVisible(name); ++frame) {
            app.PlayFrame();
            app.AwaitNextFrame();  // threads download and install
        }
        return app::FindVisible(name) != nullptr;
    };
    CHECK(awaitObject("cell_00"));
    CHECK(app.GetContent().ResourcesVersion() == TheEnvironment().device.version + ".1");
    REQUIRE(game.RunScript("Container.Get('DeduzUrazod.IScenesManager'):SwitchScene('main_screen')", false));
    CHECK(awaitObject("btnPlay"));
    app.FollowLink("pondra://n_rwrd?diamonds=3").RunDetached();
    // The link is followed in the background, so it needs frames to take effect.
    for (int frame = 0; frame < 120; ++frame) app.PlayFrame();
    const auto player = DeduzUrazod::Container::Get<Game::IPlayerGame>();
    // 28 in all. If the stored link paid twice it would be 33, and 31 if the new one did.
    CHECK(player->GetCurrencyValue(Game::CurrencyType::Diamonds) == 20 + 5 + 3);  // each link pays once
    CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == error);
}
