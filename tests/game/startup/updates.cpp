// The real game, with newer content in the backend.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/core/loading_screens.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/services/payments/subscriptions.h"
#include "engine/ui/console/commands.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/ads/ads.h"
#include "game/economy/player_game.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/settings/remote_config.h"
#include "game/shop/bank_manager.h"
#include "game/shop/purchase_activity.h"
#include "game/startup/content_update.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/input/input.h"
#include "platform/ui/controls.h"
#include "platform/ui/pointers.h"
#include "tests/game/full_game_with_updates.h"
#include "tests/game/program.h"
#include "tests/kills.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace Game;

namespace {

struct Updating : FullGameWithUpdates {
    // Changes two packs, a text and a script, so that a mix of old and new content would be noticed.
    void Publish(int number, const std::string& script = "") const {
        // Each entry names a pack, a file in it, a text and its replacement. For number 2 the
        // script becomes "function GardenNumber() return 2 end", followed by the extra script and
        // the original "import(", so the rest of the file still works. Playing reads both marks
        // back.
        server.Publish(number, {{"texts.bundle", "Assets/GameData/win_prefabs/WinSettings.txt",
                                 "GAME_VERSION = Version", fmt::format("GAME_VERSION = Garden {}", number)},
                                {"_scripts.zip", "application.lua", "import(",
                                 fmt::format("function GardenNumber() return {} end {} import(", number, script)}});
    }
    // The game looks for updates twice a day, so 13 hours away are enough to make the next look
    // due when it resumes.
    void Sleep() {
        app->SetPaused(true);
        TheEnvironment().Advance(TimeSpan::Hours(13));
        app->SetPaused(false);
    }
    // Clicks the button itself rather than sending a tap, then plays a second so that the window
    // can react and close.
    void Press(const char* name) {
        REQUIRE(Await(name));
        app::FindVisible(name)->Get<Button>()->Click();
        Play(60);
    }
    // Returns where the item came from.
    Vector2 DragItem() {
        using Game::MergeGames::MergeGameScene;
        const auto scenes = Container::Get<IScenesManager>();
        // The cast to a reference throws if the current scene isn't the board, so the board has to
        // be open when this is called.
        const auto board = dynamic_cast<MergeGameScene&>(*scenes->CurSceneObject()).Session().GetBoard();
        // Takes the first item that the player could move: neither locked nor covered. The board
        // needs to have at least one.
        const auto cell = std::ranges::find_if(
            *board, [](const auto& one) { return one.HasItem() && !one.Item.IsLocked() && !one.IsCovered; });
        // Cells are named with two digits, so index 7 is "cell_07".
        const Vector2 item = app::FindMiddle(fmt::format("cell_{:02}", cell->Index)).value();
        // The frame between press and move lets the game see the press at the item first. The
        // button stays down afterwards, and the caller ends the drag with ReleaseMouse at the
        // returned position.
        TheInput().PressMouse(item);
        Play(1);
        TheInput().MoveMouse(item + Vector2(90, 0));
        return item;
    }
    // Returns the number of the content with which the game runs: 0 for the shipped one, -1 for a mix.
    int Playing() {
        REQUIRE(Await("cell_00"));
        // The scripts decide which number is tried, and the texts then have to agree. Shipped
        // scripts lack GardenNumber altogether, so 0 is recognised by nil. Content numbered above
        // 2 isn't known here and would count as a mix.
        for (const int number : {0, 1, 2}) {
            const std::string expected = number ? fmt::format("GardenNumber() == {}", number) : "GardenNumber == nil";
            if (!game.RunScript("return " + expected)) continue;
            const auto texts = app->GetContent().Asset("Assets/GameData/win_prefabs/WinSettings.txt").value();
            const bool isSame = texts.contains(number ? fmt::format("Garden {}", number) : "Version {0}");
            return isSame ? number : -1;
        }
        return -1;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Updating, "newer content is installed by the next start, without interrupting the game") {
    const Errors errors;
    Publish(1);
    Start();
    CHECK(Await("lsInfoText"));
    CHECK(Playing() == 1);
    CHECK(app->GetContent().ResourcesVersion() == TheEnvironment().device.version + ".1");

    Publish(2);
    // The Ref stays set as long as this very object lives, so checking it later shows that the
    // board wasn't rebuilt by a restart.
    const Ref<Object> board = app::FindVisible("cell_00");
    Sleep();
    for (int i = 0; i < 600; ++i) {
        Play(1);
        // Checked in each of the 600 frames, as a loading screen that flashes up briefly would
        // also interrupt the player.
        REQUIRE_FALSE(Container::Get<ILoadingScreenProvider>()->Current()->IsShown());
    }
    CHECK(board);
    Start();
    CHECK(Playing() == 2);
    CHECK(errors.lines == std::vector<std::string>());
    // The second update has to remove the pack of the first one, or old packs would pile up.
    CHECK(files::List(folder.path / "data" / "assetpack", "texts_*").size() == 1);
    const std::string calls = files::Read(folder.path / "data" / "outside.jsonl").value();
    CHECK(calls.contains("download_start"));
    CHECK(calls.contains("download_end"));
}

TEST_CASE_FIXTURE(Updating, "the startup only says that it looks for new content while it does") {
    Start();
    REQUIRE(Await("lsInfoText"));
    while (app::FindVisible("lsInfoText")) Play(1);
    // Checked in the first frame without the text: the startup goes on behind the loading screen
    // after the search has ended.
    CHECK(Container::Get<ILoadingScreenProvider>()->Current()->IsShown());
}

TEST_CASE_FIXTURE(Updating, "a new version of the game is offered even if the app was only paused for long") {
    bool isMandatory = false;
    // doctest runs the whole test once for each subcase, with a new fixture, so the code below
    // sees both values of isMandatory.
    SUBCASE("and can be postponed") {}
    SUBCASE("and is mandatory") { isMandatory = true; }
    // The answers are used in turn: the look during the start finds nothing, and the one after the
    // pause finds a version, nine frames late.
    TheEnvironment().answers["app_update.Check"] = R"(["None", {"frames": 9, "answer": "Available"}])";
    TheEnvironment().remote["app_update"] =
        fmt::format(R"({{"version_to_update":"0.2.0","force_update":{}}})", isMandatory);
    Start();
    REQUIRE(Await("cell_00"));
    Sleep();
    CHECK(Await("WinAppUpdate"));
    // The button to cancel has to be missing exactly when the version is mandatory.
    CHECK((app::FindVisible("btnCancel") == nullptr) == isMandatory);
}

TEST_CASE_FIXTURE(Updating, "a new session only looks for a new version of the game once all windows are closed") {
    TheEnvironment().answers["app_update.Check"] = R"(["None", "Available"])";
    TheEnvironment().remote["app_update"] = R"({"version_to_update":"0.2.0"})";
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    // The window is open before the pause, so the new session begins with it on the screen. The
    // offer has to wait for Close instead of being dropped.
    const auto window = Container::Get<IWindowsManager>()->OpenWindow("WinSettings");
    Sleep();
    Play(60);
    CHECK_FALSE(app::FindVisible("WinAppUpdate"));
    window->Close();
    CHECK(Await("WinAppUpdate"));
}

TEST_CASE_FIXTURE(Updating,
                  "a new version that was downloaded meanwhile isn't installed while the player drags an item") {
    TheEnvironment().answers["app_update.Check"] = "\"Available\"";
    // The download takes 900 frames. The 1000 frames played during the drag therefore outlast it,
    // and the update is ready while the item is still held.
    TheEnvironment().answers["app_update.Start"] = R"({"frames": 900})";
    TheEnvironment().remote["app_update"] = R"({"version_to_update":"0.2.0"})";
    // The game's calls to services outside it are recorded in this file, so the installation shows
    // up there as a call.
    const auto isInstalled = [&] {
        return files::Read(folder.path / "data" / "outside.jsonl").value().contains("app_update.Complete");
    };
    Start();
    Press("btnOk");
    REQUIRE(Await("cell_00"));
    Play(60);
    const Vector2 item = DragItem();
    Play(1000);
    CHECK(ThePointers().IsDragging());
    CHECK_FALSE(isInstalled());
    // Lets go where the item came from. The finished download has to be installed soon after,
    // without another question.
    TheInput().ReleaseMouse(item);
    Play(60);
    CHECK(isInstalled());
}

TEST_CASE_FIXTURE(Updating, "a postponed version of the game is offered again, however often the player starts") {
    TheEnvironment().answers["app_update.Check"] = "\"Available\"";
    TheEnvironment().remote["app_update"] = R"({"version_to_update":"0.2.0"})";
    Start();
    Press("btnCancel");
    REQUIRE(Await("cell_00"));
    // Seven hours after the postponement it's too early to ask again. The start in between must
    // not begin a new wait: at the third start 14 hours have passed since the player's answer, but
    // only 7 since the last start.
    TheEnvironment().Advance(TimeSpan::Hours(7));
    Start();
    REQUIRE(Await("cell_00"));
    CHECK_FALSE(app::FindVisible("WinAppUpdate"));
    TheEnvironment().Advance(TimeSpan::Hours(7));
    Start();
    CHECK(Await("WinAppUpdate"));
}

TEST_CASE_FIXTURE(Updating, "if the store allows no update just now, the player is taken to the game's page there") {
    TheEnvironment().answers["app_update.Check"] = "\"Available\"";
    // Both ways of updating are refused, although the check has said that a version is available.
    TheEnvironment().answers["app_update.AllowsFlexible"] = TheEnvironment().answers["app_update.AllowsImmediate"] =
        "false";
    TheEnvironment().remote["app_update"] = R"({"version_to_update":"0.2.0"})";
    Start();
    Press("btnOk");
    CHECK(Await("cell_00"));
    CHECK(files::Read(folder.path / "data" / "outside.jsonl").value().contains("market://details"));
}

TEST_CASE_FIXTURE(Updating, "a restart gets past a mandatory version that the store can't install") {
    bool isForced = false;
    SUBCASE("by default") {}
    SUBCASE("unless the remote configuration forces it") { isForced = true; }
    TheEnvironment().answers["app_update.Check"] = "\"Available\"";
    TheEnvironment().answers["app_update.Start"] = R"({"error":"UpdateFailed"})";
    // No version is named here, so the offer comes from the store's answer alone, and the flag
    // decides whether a failed update still blocks the next start.
    TheEnvironment().remote["app_update"] = fmt::format(R"({{"force_update":{}}})", isForced);
    Start();
    Press("btnOk");
    // The store has reported an error, so the window must stay open instead of letting the player
    // through at once.
    CHECK(app::FindVisible("WinAppUpdate"));
    Start();
    CHECK(Await(isForced ? "WinAppUpdate" : "cell_00"));
}

TEST_CASE_FIXTURE(Updating, "a new version of the game keeps the content made for it") {
    Start();
    CHECK(Playing() == 0);
    // Stands for an update from the store. The version has to change before Publish, which puts
    // the content under the device's current version and so makes it 0.2.0.1.
    TheEnvironment().device.version = "0.2.0";
    Publish(1);
    TheEnvironment().Advance(TimeSpan::Hours(13));
    Start();
    CHECK(Playing() == 1);
    CHECK(app->GetContent().ResourcesVersion() == "0.2.0.1");
    app.reset();
}

TEST_CASE_FIXTURE(Updating, "if new content can't be downloaded, the player can retry or continue with the old one") {
    Publish(1);
    // The packs can't be downloaded, though the game can still learn that they exist. The first OK
    // therefore runs into the same failure and brings the window back, with both buttons.
    TheEnvironment().answers["peer.GET /res/"] = R"({"code": 404})";
    Start();
    Press("btnOk");  // tries again
    Press("btnCancel");
    CHECK(Playing() == 0);
}

TEST_CASE_FIXTURE(Updating, "a player whose content is incomplete can only retry") {
    Publish(1);
    const auto manifest = folder.path / "server" / (TheEnvironment().device.version + ".1") / "__info.json";
    std::string text = files::Read(manifest).value();
    const std::string needed = R"({"n":"texts","c":0})";
    REQUIRE(text.contains(needed));
    // The manifest has to be changed between Publish and Start, as the game reads it when it
    // installs the content. The REQUIRE above makes sure that there is something to replace.
    REQUIRE(files::Write(manifest, text.replace(text.find(needed), needed.size(), R"({"n":"texts","c":1})")));
    Start();
    CHECK(Playing() == 1);
    // The pack disappears behind the game's back, so the installed content is no longer complete
    // and going on without a download isn't an option.
    for (const auto& pack : files::List(folder.path / "data" / "assetpack", "texts_*")) std::filesystem::remove(pack);

    TheEnvironment().answers["peer.GET /res/"] = R"({"code": 404})";
    Start();
    REQUIRE(Await("btnOk"));
    CHECK_FALSE(app::FindVisible("btnCancel"));
    // The download works again from here on, so the retry has to repair the content without
    // another restart by the test.
    TheEnvironment().answers.erase("peer.GET /res/");
    Press("btnOk");
    CHECK(Playing() == 1);
}

TEST_CASE_FIXTURE(Updating, "missing content that is loaded during play needs no restart") {
    Publish(1);
    Start();
    CHECK(Playing() == 1);
    const auto texts = [&] { return files::List(folder.path / "data" / "assetpack", "texts_*"); };
    // The running game has already read its texts, so a pack can be taken away and fetched again
    // under it.
    std::filesystem::remove(texts().at(0));
    ContentUpdateOptions options;
    options.skipsVersionUpdate = true;
    const auto update = Make<ContentUpdate>(app->GetPreferences(), options);
    const Task<bool> needsRestart = update->Run(true);
    while (!needsRestart.IsDone()) Play(1);
    // The fetched pack belongs to the version that is already running, so nothing has to be
    // reloaded.
    CHECK_FALSE(needsRestart.Result());
    CHECK(texts().size() == 1);
}

TEST_CASE_FIXTURE(Updating, "a player whose installed update is damaged plays offline with the shipped content") {
    for (const char* pack : {"texts_*", "_scripts_*"}) {
        CAPTURE(pack);
        // Both rounds share one fixture, and the first one ends without a network. The network has
        // to return and half a day has to pass before the game downloads the content again.
        TheEnvironment().SetNetwork("local");
        TheEnvironment().Advance(TimeSpan::Hours(13));
        Publish(1);
        Start();
        CHECK(Playing() == 1);
        const auto damaged = files::List(folder.path / "data" / "assetpack", pack).at(0);
        // The size stays the same, so the damage can't be noticed by comparing file sizes.
        REQUIRE(files::Write(damaged, std::string(std::filesystem::file_size(damaged), '?')));
        // Without a network the pack can't be fetched again, so the game has to fall back to
        // everything shipped: Playing would return -1 if it replaced the damaged pack alone.
        TheEnvironment().SetNetwork("none");
        Start();
        CHECK(Playing() == 0);
    }
}

TEST_CASE_FIXTURE(Updating, "a download that would fill the disk isn't started") {
    Publish(1);
    // 100 << 20 is 104,857,600 bytes, or 100 MiB, with 1000 bytes on top. The space is far from
    // used up, yet the download has to be refused before it leaves a file in Updates.
    TheEnvironment().device.freeSpace = (100 << 20) + 1000;
    Start();
    Press("btnCancel");
    CHECK(Playing() == 0);
    CHECK(files::List(folder.path / "data" / "Updates", "*.bundle*").empty());
}

TEST_CASE_FIXTURE(Updating, "newer content with which the game can't start isn't used") {
    // The error is raised while application.lua is loaded, so the new scripts fail as soon as they
    // run.
    Publish(1, "error('a bad day')");
    Start();
    CHECK(Playing() == 0);
    // The second start makes sure that the failure is remembered and the broken content doesn't
    // come back.
    Start();
    CHECK(Playing() == 0);
}

TEST_CASE_FIXTURE(Updating, "a damaged database doesn't cost the player the installed content") {
    Publish(1);
    Start();
    CHECK(Playing() == 1);
    // Ends the app first, so that it has let go of the database before the file is overwritten.
    app.reset();
    REQUIRE(files::Write(folder.path / "data" / "data.db", std::string(10'000, 'x')));
    TheEnvironment().answers["dialogs.Show"] = "\"Yes\"";  // continues with what can still be read
    Start();
    CHECK(Playing() == 1);
    // The unreadable file is kept under another name, not deleted, so its data isn't lost for
    // good.
    CHECK(std::filesystem::exists(folder.path / "data" / "data.db.damaged"));
}

TEST_CASE_FIXTURE(Updating, "new content may give an event's name to another kind of event") {
    TheEnvironment().remote["piggy_bank"] = R"({"active":1})";
    // The event that was a golden pass now has the id of a piggy bank, so whatever the game has
    // stored under its name belongs to another kind.
    server.Publish(
        1, {{"_scripts.zip", "game_events/events_config.lua", "GameEventId.GoldenPass", "GameEventId.PiggyBank"}});
    Start();
    Press("btnBack");
    CHECK(Await("btnPlay"));
    CHECK(app->GetContent().ResourcesVersion().ends_with(".1"));
}

TEST_CASE_FIXTURE(Updating, "a mandatory new version comes before its content, whatever the clock did") {
    Publish(1);
    TheEnvironment().answers["app_update.Check"] = "\"Available\"";
    TheEnvironment().remote["app_update"] = R"({"version_to_update":"0.2.0"})";
    Start();
    Press("btnCancel");  // the update can be postponed for three days
    CHECK(Playing() == 1);
    // Moves the end of the postponement to the present. The value is stored as the ticks of the
    // time with bit 62 set, and the test has to write it in the same form.
    app->GetPreferences().SetText("app_update_no_skip_time",
                                  std::to_string((int64_t{1} << 62) | TheEnvironment().UtcNow().ticks));
    // One hour more than three days, so the version can no longer be postponed.
    TheEnvironment().Advance(TimeSpan::Hours(73));
    Publish(2);
    Start();
    REQUIRE(Await("WinAppUpdate"));
    CHECK_FALSE(app::FindVisible("btnCancel"));
    // More than three seconds without an answer: content 2 must not be installed behind the
    // window, nor may its download begin.
    Play(200);
    CHECK(app->GetContent().ResourcesVersion().ends_with(".1"));
    CHECK(files::List(folder.path / "data" / "Updates").empty());
    Start();  // without an answer
    REQUIRE(Await("WinAppUpdate"));
    CHECK_FALSE(app::FindVisible("btnCancel"));

    // Stored while the device's clock was years ahead.
    app->GetPreferences().SetText(
        "app_update_no_skip_time",
        std::to_string((int64_t{1} << 62) | (TheEnvironment().UtcNow() + TimeSpan::Hours(99'999)).ticks));
    TheEnvironment().Advance(TimeSpan::Hours(13));
    Start();
    Press("btnCancel");
    // Counted from the postponement just made, so the three days work as usual after the wrong
    // time was dropped.
    TheEnvironment().Advance(TimeSpan::Hours(73));
    Start();
    REQUIRE(Await("WinAppUpdate"));
    CHECK_FALSE(app::FindVisible("btnCancel"));
    // The command makes the game forget the postponement, so the next start offers to cancel once
    // more.
    CHECK(Console::TheCommands().Run("look_for_updates", [](LogKind, const std::string&) {}));
    Start();
    Press("btnCancel");
}

TEST_CASE_FIXTURE(Updating,
                  "killed while an update is installed, the game starts with either the old or the new content") {
    Publish(1);
    // The killed game is a process of its own and doesn't share this fixture's environment, so
    // it's told through the settings file where the content is.
    const std::string settings =
        fmt::format(R"({{"hosts":{{"content":"peer://content"}},"answers":{{"peer.Content":"{}"}}}})",
                    (folder.path / "server").string());
    REQUIRE(files::Write(folder.path / "settings", settings));
    REQUIRE(files::Write(folder.path / "steps", "until cell_00\n"));
    Random random(7);
    constexpr int update = 150'000;  // microseconds
    for (int i = 0; i < Kills() / 15; ++i) {
        CAPTURE(i);
        std::error_code none;  // the last run's log may still be written, so its folder can't be removed
        // Moves the last round's data away so that each round installs the update from scratch.
        // The error is ignored, since there's nothing to move in the first round.
        std::filesystem::rename(folder.path / "data", folder.path / std::to_string(i), none);
        // The last function tells when the update has begun, namely once its folder exists.
        // Otherwise many kills would hit the start before it.
        KillDuring(random, update, [&] { BecomeProgram(folder, {"--settings", "settings"}); },
                   [&] { return std::filesystem::exists(folder.path / "data" / "Updates"); });
        TheEnvironment().hosts["content"] = "";
        Start();
        // Both the old and the new content are fine here, depending on the moment of the kill.
        // Only a mix, -1, is wrong.
        CHECK(Playing() != -1);
        // The app has to be gone before the next round renames the folder that it works in.
        app.reset();
    }
    TheEnvironment().hosts["content"] = "peer://content";
    TheEnvironment().Advance(TimeSpan::Hours(13));
    Start();
    // After the last kill, an undisturbed start has to be able to finish the update.
    CHECK(Playing() == 1);
}

TEST_CASE_FIXTURE(Updating, "a new shop script can use the shop while it is loaded, and listen to it afterwards") {
    // Puts code in front of a function of the shop script. One listener counts how often the store
    // was opened and writes the count into the shop. The other sets the price to 199 when a
    // configuration is activated for the first time, and removes the whole group the second time.
    server.Publish(1, {{"_scripts.zip", "_configs/bank_manager.lua", "function extern_GetProductPrices",
                        R"(import("Game", "DeduzUrazod")
                           if this and not this:TryGetAmount("films") then
                             local opened = 0
                             this.OnStoreInitCompleted:Add(function()
                               opened = opened + 1
                               this.EnergyFreePurchaseCount = opened
                             end)
                             ProductGroups[1].IsNeedRefresh = true
                             Container.Get "Game.IGameRemoteConfig".OnActivateNewConfig:Add(function()
                               local isChanged = ProductGroups[1].Items[1].Price == 199
                               ProductGroups[1].Items[1].Price = 199
                               if isChanged then ProductGroups[1] = nil end
                             end)
                           end
                           function extern_GetProductPrices)"}});
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    const auto shop = Container::Get<IBankManager>();
    const int opened = shop->GetCount(IBankManager::Counter::EnergyFree);
    CHECK(opened > 0);
    const Errors errors;
    // The first activation changes the price in Lua, and the shop has to read its products again
    // to see it.
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Raise();
    CHECK(shop->FindStoreProduct("starter.2_99")->ConfigPrice() == 199);
    shop->InitStore();
    // One more opening adds exactly one. Two would mean that the script's listener had been added
    // twice.
    CHECK(shop->GetCount(IBankManager::Counter::EnergyFree) == opened + 1);
    CHECK(errors.lines == std::vector<std::string>());
    Container::Get<IGameRemoteConfig>()->OnActivateNewConfig.Raise();  // the script now removes the group
    // With the group gone from the script, the shop keeps the product it had and logs one error,
    // so the player can still buy it.
    CHECK(shop->FindStoreProduct("starter.2_99")->IsActive());
    CHECK(errors.lines == std::vector<std::string>{"BankManager: Refresh. Can't get \"ProductGroups[1]\" lua table"});
}

TEST_CASE_FIXTURE(Updating, "the player gets what they pay for even if the shop script's listeners fail") {
    // Fails in each of the three events that a purchase passes, so the reward must not depend on
    // any listener getting to its end.
    server.Publish(1, {{"_scripts.zip", "_configs/bank_manager.lua", "function extern_GetProductPrices",
                        R"(if this then
                             local function fail() error("a fault of its own") end
                             this.OnStoreInitCompleted:Add(fail)
                             this.OnPurchaseCompleted:Add(fail)
                             this.OnValidationCompleted:Add(fail)
                           end
                           function extern_GetProductPrices)"}});
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    const auto shop = Container::Get<IBankManager>();
    const auto player = Container::Get<IPlayerGame>();
    const int64_t diamonds = player->GetCurrencyValue(CurrencyType::Diamonds);
    const auto product = shop->FindStoreProduct("diamonds.1_99");
    bool isBought = false;
    PurchaseActivity::Start(product, {}, {[&](bool isPaid) { isBought = isPaid; }});
    // Stops as soon as the purchase is reported as paid, and gives up after ten seconds.
    for (int i = 0; i < 600 && !isBought; ++i) Play(1);
    CHECK(isBought);
    CHECK(player->GetCurrencyValue(CurrencyType::Diamonds) > diamonds);

    TheEnvironment().SetNetwork("none");
    // Two seconds for the game to notice that the network is gone before the next purchase.
    Play(120);
    PurchaseActivity::Start(product, {}, {});
    REQUIRE(Await("Win1BtnDlg"));
    // The dialog about the failure must replace the waiting window; if that stayed open, it would
    // block the game.
    CHECK_FALSE(app::FindVisible("WinWaiting"));
}

TEST_CASE_FIXTURE(Updating, "a subscription is paid for once, and sold again when it has expired") {
    // Turns an ordinary product into a subscription by adding a type behind its Sku, and leaves
    // its other values as shipped.
    server.Publish(1, {{"_scripts.zip", "_configs/bank_manager.lua", R"(Sku = "diamonds.1_99",)",
                        R"(Sku = "diamonds.1_99", Type = InAppProductType.Subscription,)"}});
    const auto find = [] { return Container::Get<IBankManager>()->FindStoreProduct("diamonds.1_99"); };
    const auto diamonds = [] { return Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds); };
    const auto isSubscribed = [] { return Container::Get<ISubscriptionsController>()->HasActiveSubscriptions(); };
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    REQUIRE(find()->IsActive());
    CHECK(find()->StoreProduct()->Terms()->SubscriptionPeriod == "P30D");
    const int64_t before = diamonds();
    // The script may listen to these events but not raise them: the last line expects the attempt
    // to fail, since a script could otherwise declare a subscription active.
    REQUIRE(game.RunScript(R"(began = nil
        subscriptions = Container.Get "DeduzUrazod.PaymentSystem.ISubscriptionsController"
        subscriptions.OnNewSubscription:Add(function(sku) began = sku end)
        local changed = subscriptions.OnSubscriptionStateChanged
        assert(not pcall(changed.Invoke, changed, "diamonds.1_99", true)))"));
    // The second round tries to buy what is already owned. The diamonds have to stay at 90 more
    // than before, not 180.
    for (int i = 0; i < 2; i++) {
        PurchaseActivity::Start(find(), {}, {});
        Play(300);
        CHECK(isSubscribed());
        CHECK(game.RunScript("return began ~= nil and subscriptions.HasActiveSubscriptions"));
        CHECK(find()->StoreProduct()->Purchased());
        CHECK(diamonds() == before + 90);
        TheEnvironment().SetNetwork("none");  // before the backend has confirmed the purchase
    }
    TheEnvironment().SetNetwork("local");
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    CHECK(isSubscribed());
    // The subscription outlasts the restart, and as long as it runs, the product can't be bought
    // again.
    CHECK_FALSE(find()->IsActive());

    app->SetPaused(true);
    // The period is 30 days, so after 31 it's over by the clock. Without a network the player
    // keeps it; it ends once the backend can be asked, and the product is then on sale again.
    TheEnvironment().Advance(TimeSpan::Days(31));
    TheEnvironment().SetNetwork("none");
    app->SetPaused(false);
    Play(60);
    CHECK(isSubscribed());
    TheEnvironment().SetNetwork("local");
    Play(60);
    CHECK_FALSE(isSubscribed());
    CHECK(find()->IsActive());
    // The expiry has to be stored, or the subscription would come back with the next start.
    Start();
    REQUIRE(Await("cell_00"));
    Play(60);
    CHECK(find()->IsActive());
}

TEST_CASE_FIXTURE(Updating, "a new script of the shop's items can renew them while it is loaded") {
    // The script asks for new items while it is still being loaded, when the shop's group isn't
    // complete yet. Shown after level 1 instead of 5, the group is within a new player's reach.
    server.Publish(1, {{"_scripts.zip", "merge_game/merge_game_shop.lua", "this.ShownAfterLevel = 5",
                        "this.ShownAfterLevel = 1 this:GenNewItemsList()"}});
    Start();
    REQUIRE(Await("cell_00"));
    std::shared_ptr<IMergeGameItemsShopGroup> items;
    REQUIRE(Container::Get<IBankManager>()->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, items));
    CHECK_FALSE(items->ItemsForSale().empty());
}

TEST_CASE_FIXTURE(Updating, "the shop leaves out its items for the board if their script is damaged") {
    // A lone question mark isn't valid Lua, so the script can't even be loaded.
    server.Publish(1, {{"_scripts.zip", "merge_game/merge_game_shop.lua", "this.ShownAfterLevel = 5", "?"}});
    Start();
    REQUIRE(Await("cell_00"));
    std::shared_ptr<IProductGroup> items;
    CHECK_FALSE(Container::Get<IBankManager>()->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, items));
    // The rest of the shop has to work without the missing group: it opens and shows prices.
    Open("WinShop");
    CHECK(Await("textPrice"));
}

TEST_CASE_FIXTURE(Updating, "the content check names a wrong price and a wrong tab") {
    const struct {
        const char *file, *from, *to, *error;
    } mistakes[] = {{"_configs/bank_manager.lua", "Price = 499", "Price = 199",
                     "The product \"golden_pass.4_99\" has the Price 199"},
                    {"merge_game/chains.lua", "\"flowers\", 1, 1", "\"flowers\", 1, 11",
                     "The chain \"aa\" is on tab 11 of the collections window, which has tabs 1 to 5"}};
    int number = 0;
    for (const auto& [file, from, to, error] : mistakes) {
        // Each update is made from the shipped content and holds a single mistake, so the check
        // has to report one error per round; the first mistake must not turn up again in the
        // second.
        server.Publish(++number, {{"_scripts.zip", file, from, to}});
        TheEnvironment().Advance(TimeSpan::Days(1));  // the game looks for updates twice a day
        Start();
        REQUIRE(Await("cell_00"));
        // Created once the game is running, so that it collects what the check itself reports.
        const Errors errors;
        CHECK(Console::TheCommands().Run("check_content", [](LogKind, const std::string&) {}));
        CHECK(errors.lines == std::vector<std::string>{error});
    }
}
