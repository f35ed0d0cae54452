// Random input on every screen and window, while the device and the game interfere: the network goes, the device sleeps
// or runs short of memory, windows open during a change of scenes, the game restarts.
//
//   PONDRA_WILD=20 sets the number of players, who play for ten minutes each; PONDRA_SEED=7 sets the first seed.
//   PONDRA_DAYS=90 sets the number of days that a player plays.
#include <doctest/doctest.h>

#include <fstream>
#include <iostream>

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "game/hud/counters.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/app/step_player.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/objects/scenes.h"
#include "platform/outside/environment.h"
#include "platform/system_ui/system_ui.h"
#include "platform/types/json.h"
#include "tests/game/program.h"
#include "tests/logged.h"
#include "tests/number_from.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// The network may go while the game renews its session, which is logged as an error.
bool IsExpected(std::string_view error) { return error.ends_with(": Can't create new session."); }

// Collects what is left after the filter in `lines`. The tests join these and compare them with an
// empty string, so that a failure prints the errors themselves.
struct OnlyErrors : Logged {
    OnlyErrors()
        : Logged([](const LogMessage& message) {
              return message.kind != LogKind::Log && message.kind != LogKind::Warning && !IsExpected(message.text);
          }) {}
};

// Also prints the whole log.
std::string ErrorsIn(const std::filesystem::path& log) {
    std::ifstream lines(log);
    std::string errors;
    for (std::string line; std::getline(lines, line);) {
        std::cerr << line << '\n';
        // In the file the kind of a message is only a prefix of its line. `IsExpected` works for
        // both forms, because it looks only at the end.
        const bool isError =
            line.starts_with("error: ") || line.starts_with("exception: ") || line.starts_with("assert: ");
        if (isError && !IsExpected(line)) errors += line + "\n";
    }
    return errors;
}

// Counts the object itself too: one with two childless children gives 3.
size_t CountObjects(const Object& object) {
    size_t count = 1;
    for (const Object* child : object.Children()) count += CountObjects(*child);
    return count;
}

// Drives a whole game through text steps (`Do`) and Lua code (`Run`), choosing them with a random
// generator that the seed sets. Call `Rest` before the checks: they compare the board, its view
// and the database, which may differ while something still moves. A second player made with the
// same folder continues the first one's game, so the first must have been destroyed by then.
class WildPlayer {
  public:
    WildPlayer(const TemporaryFolder& folder, int seed) : random_(static_cast<uint64_t>(seed)) {
        DescribeProgram();
        peer::Open();
        // Seeded before the app exists, so that random numbers drawn during the start can be
        // repeated too.
        TheEnvironment().random.Seed(static_cast<uint64_t>(seed));
        // Even seeds agree to every dialog and may therefore quit the game with the back key; odd
        // ones, such as the default 1, refuse.
        TheEnvironment().answers["dialogs.Show"] = seed % 2 == 0 ? "\"Yes\"" : "\"No\"";
        app_.emplace(app::Options{.data = folder.path / "data", .content = PONDRA_CONTENT, .isOffscreen = true}, game_);
        player_.emplace(*app_);
        // Returns once the board can be seen, so other methods may assume a started game.
        Do("until", "cell_00");
    }
    ~WildPlayer() {
        // The step player works on the app, so it goes first.
        player_.reset();
        app_.reset();
    }

    // Only the seconds of random input count, not the waits in `Disturb` or the merges. `Range`
    // leaves out its upper bound, so a round lasts 1 to 5 seconds: 0.3 minutes are 18 seconds,
    // which makes 4 to 18 rounds.
    void Play(double minutes) {
        for (double played = 0; played < minutes * 60 && !HasQuit();) {
            const int seconds = random_.Range(1, 6);
            // Each piece of input gets a seed drawn from `random_`, so the player's seed
            // determines the whole sequence.
            Do("random", fmt::format("{} {} hurried", random_.Range(0, 1'000'000), seconds));
            played += seconds;
            if (random_.Range(0, 3) == 0) Merge();
            Disturb();
        }
    }

    // The back key quits the game if the system's dialog is answered with yes.
    bool HasQuit() const { return app_->IsQuitting(); }

    // Returns to the merge board, with nothing open and nothing moving.
    void Rest() {
        // `Disturb` may have left the network off.
        Do("network", "local");
        Do("wait", "10");  // for a restart, or the end of an ad
        if (system_ui::FindButton("Close")) Do("tap", "Close");
        // Windows go before the change of scenes, because one of them, WinDecorLocations, keeps
        // the main screen from being left.
        Run("windows:DestroyAllWindows()");
        Run("if scenes.CurSceneName ~= 'merge_game' then scenes:SwitchScene('merge_game') end");
        Do("wait", "5");
        // Again, for those that opened during the change.
        Run("windows:DestroyAllWindows()");
        Do("wait", "2");
    }

    void CheckBoard() {
        auto* scene = dynamic_cast<MergeGameScene*>(Container::Get<IScenesManager>()->CurSceneObject().Get());
        // The cast gives null for any other scene; stop here rather than use it below.
        REQUIRE(scene);
        CHECK(scene->Session().FindDifferences().empty());
        // Otherwise new rewards would stay invisible, and queued windows closed.
        CHECK(Container::Get<Game::UI::ICurrencyUIHandlersManager>()->IsQuiet());
        // The task board shows the stack of waiting items; its count must match the stored one, or
        // an item would be shown but not owned, or owned but not shown.
        CHECK(scene->Host().GetInChildren<TaskBoard>()->Stack().Count() ==
              Container::Get<IDbAccess>()->GetItemsCountInStack());
        const auto board = scene->Session().GetBoard();
        for (const auto& cell : scene->View().Cells()) {
            CAPTURE(cell->Index());
            const Object& view = cell->Item().Host();
            const bool isSeen = view.IsActiveInHierarchy() && app::IsVisible(view);
            const auto& state = (*board)[cell->Index()];
            // An empty cell shows an item's view only while it is blocked. Any other visible view
            // is a leftover, and a missing one hides an item that the player owns.
            CHECK(isSeen == (state.HasItem() || state.Item.BlockLevel() > 0));
            // An interrupted drag or flight could leave the view far from its cell.
            if (isSeen) CHECK((view.ToWorld({}) - cell->Host().ToWorld({})).Length() < 200);
        }
    }
    void CheckBelongings() {
        SqliteConnection& database = DataRequesterLocal::Connection();
        const auto content = Container::Get<IMergeGameResourceManager>()->Settings();
        // The keys are stored in a table of their own and joined here by `key_id`. Each must still
        // load with the current content, or the player would lose that item; rows with the value
        // '#' are left out.
        const auto items = database.ReadColumn<std::string>(
            "SELECT value FROM merge_game_items JOIN merge_game_items_keys USING(key_id) "
            "WHERE type IN (0, 1, 3) AND value<>'#'");
        for (const std::string& key : items.value()) CHECK_MESSAGE(BoardItemState::Load(*content, key), key);
        // Within one type a tag may occur only once among rows with a key. Two rows of type 0 with
        // tag 12 are reported; tag 12 in type 0 and again in type 1 is fine.
        for (const char* twice : {"merge_game_items WHERE type IN (0, 1, 3) AND key_id IS NOT NULL",
                                  "merge_miner_board WHERE rs=1 AND key_id IS NOT NULL"}) {
            const auto duplicates = database.ReadColumn<int>(
                db::Query::Trusted(fmt::format("SELECT tag FROM {} GROUP BY type, tag HAVING count(*)>1", twice)));
            CHECK_MESSAGE(duplicates.value().empty(), twice);
        }
        for (const CurrencyType currency : AllCurrencies)
            CHECK(DataAccess::GlobalValueGetAs<int64_t>(CurrencyKey(currency)) >= 0);
        // The store reports a payment until it has been delivered.
        const auto store = files::Read(app::TheApp().DataFolder() / "store.json");
        // A missing file passes. Otherwise the list of untold payments must be empty.
        CHECK((!store || store->contains(R"("untold":{})")));
        // A player who starts over keeps the record of deliveries, but not that of purchases.
        CHECK(**database.Read<int>("SELECT count(*) FROM purchases") <=
              **database.Read<int>("SELECT count(*) FROM deliveries WHERE is_counted"));
    }
    // Players keep these values under their names forever, so docs/names.md explains each, or an example of those whose
    // names are composed.
    void CheckStoredNames() {
        std::vector<std::string> names =
            DataRequesterLocal::Connection().ReadColumn<std::string>("SELECT name FROM g_values").value();
        // Reads files that must exist, so call this only after a start has written the
        // preferences.
        const Json preferences = Json::Parse(*files::Read(app::TheApp().DataFolder() / "preferences.json"));
        for (const auto& [name, value] : *preferences.AsObject()) names.push_back(name);
        // Only the beginning of these names is fixed, so they can't be looked up literally.
        std::erase_if(names, [](const std::string& name) {
            return name.starts_with("tournament_") || name.starts_with("__cloud_helper_log_in__");
        });
        const std::string known = *files::Read(PONDRA_SOURCE "/docs/names.md");
        // The backquotes are part of the search, so that a name isn't found as a piece of a longer
        // one: `gold` doesn't pass because of `gold_max`.
        for (const std::string& name : names)
            CHECK_MESSAGE(known.contains("`" + name + "`"), name,
                          " isn't in docs/names.md. If it is another value's new name, players lose that value");
    }
    // Shows that the game still reacts to a tap: the settings button must open its window. Queued
    // level-up windows are removed first, one per turn of the loop until none is left, since they
    // could open over the button.
    void CheckAnswers() {
        Run("while windows:RemoveWindowFromQueue('WinPlayerLevelUp') do end windows:DestroyAllWindows()");
        Do("wait", "1");
        Do("tap", "btnSettings");
        Do("until", "WinSettings");
        Run("windows:DestroyAllWindows()");
    }
    // Counts only these two scenes, which stay comparable between two rests, while the objects of
    // a board depend on what was played.
    static size_t ObjectsOfLayers() {
        size_t count = 0;
        for (const Scene* scene : TheScenes().Loaded()) {
            if (scene->Name() != "ui_windows" && scene->Name() != "start") continue;
            for (const Object* root : scene->Roots()) count += CountObjects(*root);
        }
        return count;
    }

  private:
    void Do(const char* step, std::string rest = {}) {
        try {
            player_->Play({0, step, rest});
        } catch (const std::exception& error) {
            // A step can't finish once the game has quit, so its exception is ignored then.
            // Otherwise `FAIL` ends the test case and names the step.
            if (!HasQuit()) FAIL(fmt::format("{} {}: {}", step, rest, error.what()));
        }
    }
    // Merges items as players do, and taps one where no merge is possible.
    void Merge() {
        // Up to 19 tries. The condition is checked before each, because the previous touch may
        // have opened a window or left the board.
        for (int i = random_.Range(1, 20); i > 0 && app::FindVisible("cell_00"); --i) {
            // `Find` and the null checks allow for a restart, when there may be no manager or
            // another scene.
            const auto scenes = Container::Find<IScenesManager>();
            auto* scene = scenes ? dynamic_cast<MergeGameScene*>(scenes->CurSceneObject().Get()) : nullptr;
            if (!scene) return;
            const auto board = scene->Session().GetBoard();
            const int from = random_.Range(0, board->CellsCount());
            // Takes the first cell that would merge with `from`. If there is none, `to` ends at
            // `CellsCount()`, and the item in `from`, if any, is tapped. Indices are written with
            // two digits, so 7 becomes "cell_07".
            int to = 0;
            while (to < board->CellsCount() && !scene->Session().Moves().WouldMerge(from, to)) ++to;
            if (to < board->CellsCount())
                Touch(fmt::format("cell_{:02}", from), fmt::format("cell_{:02}", to));
            else if ((*board)[from].HasItem())
                Touch(fmt::format("cell_{:02}", from));
        }
    }
    // Unlike the steps `tap` and `drag`, also touches what covers the cells, such as a window.
    void Touch(const std::string& from, const std::string& to = {}) {
        // Without `to`, or when that cell can no longer be seen, this is a tap in place. The
        // release is sent in either case, so that no press stays open for the next step.
        Do("press", from);
        if (!to.empty() && app::FindVisible(to)) Do("move", to);
        Do("release");
    }
    // Does nothing while the game is starting, since random input may have restarted it.
    void Run(const std::string& code) {
        // Put before every piece of code, since a restart makes new managers. `change` does
        // nothing if the scene is current already or the page holds the main screen. The space
        // after the last `end` separates it from the code that follows.
        constexpr const char* names = R"(
            import("Game", "Game") import("Game", "DeduzUrazod")
            scenes, windows = Container.Get("DeduzUrazod.IScenesManager"), Container.Get("DeduzUrazod.IWindowsManager")
            local function isHeld()  -- the main screen can't be left while this page is open
                return windows:GetWindow("WinDecorLocations") or windows:IsWindowInQueue("WinDecorLocations")
            end
            function change(scene)
                if not isHeld() and scenes.CurSceneName ~= scene then scenes:SwitchScene(scene) end
            end
            function open(window, ...) windows:OpenWindowLua(window, ...) end
            function gift(key) Container.Get("Game.MergeGames.MergeGame.IDbAccess"):PushItemToStack(key, 1) end )";
        (void)game_.RunScript(names + code);
    }

    void Disturb() {
        // Each entry is a whole Lua argument list with its quotes, so that a window with
        // parameters fits into `open({})` like one without.
        static constexpr const char* windows[] = {R"("WinSettings")",
                                                  R"("WinCollections")",
                                                  R"("WinBuyEnergy")",
                                                  R"("WinBuyEventEnergy")",
                                                  R"("WinEnergyBoostHelp")",
                                                  R"("WinRateUs")",
                                                  R"("WinPlayerName")",
                                                  R"("WinDecorEarnCoins")",
                                                  R"("Win2BtnDlg", {"Plant another seed?", "Now"})",
                                                  R"("WinReward", {Reward({gold = 20, diamonds = 2}, "wild")})"};
        static constexpr const char* gifts[] = {"bM1", "bB1", "eh1", "ec1", "ed1", "ef1", "jA1", "sA1",
                                                "cE3", "cD2", "cG4", "ei1", "aa9", "ae6", "aa4", "ac5"};
        static constexpr const char* changes[] = {"change('merge_game')", "change('main_screen')"};
        const auto oneOf = [this](const auto& list) {
            return std::string(list[random_.Range(0, static_cast<int>(std::size(list)))]);
        };
        // The bound is exclusive, so there are 16 equally likely values. 12 to 15 do nothing,
        // which leaves a quarter of the rounds undisturbed.
        switch (random_.Range(0, 16)) {
            case 0:
                Do("pause");
                // The clock moves while the game is paused, so on its return it finds up to 4999
                // seconds gone.
                TheEnvironment().Advance(TimeSpan::Seconds(random_.Range(0, 5000)));
                return Do("resume");
            case 1: Do("unfocus"); return Do("focus");
            case 2: return Do("network", random_.Range(0, 2) ? "none" : "local");
            case 3: return Do("memory");
            // Up to 89,999 seconds, a little more than a day of 86,400, so that the date can
            // change during play.
            case 4: return Do("skip", std::to_string(random_.Range(0, 90'000)));
            case 5: return Do("key", "back");
            case 6: return Run(fmt::format("open({})", oneOf(windows)));
            case 7:
            case 8:
                Run(oneOf(changes));
                // A random delay of at most 0.6 seconds lets the window open at different moments
                // of the change of scenes.
                Do("wait", fmt::format("{}", random_.Range(0.0f, 0.6f)));
                return Run(fmt::format("open({})", oneOf(windows)));
            case 9:
                return Run(
                    "player = Container.Get('Game.IPlayerGame') for _, what in pairs{'Gold', 'Energy', 'XpPoints', "
                    "'Diamonds'} do player:ModifyCurrency(CurrencyType[what], 50) end");
            case 10: return Run(fmt::format("gift('{}')", oneOf(gifts)));
            case 11:
                // One in five of these draws restarts, thus 1 round in 80; the others press back,
                // as case 5 does.
                if (random_.Range(0, 5) == 0) return Do("restart");
                return Do("key", "back");
            default: return;
        }
    }

    // Declared first and so destroyed last, because the app is made with it.
    Startup game_;
    Random random_;
    // Optional, because the environment has to be set up in the constructor's body before the app
    // starts.
    std::optional<app::App> app_;
    std::optional<app::StepPlayer> player_;
};

// Checks with the next start what must be true for any player, whatever they and their device have done.
void CheckLife(const TemporaryFolder& folder, int seed) {
    // Listens before the player exists, so errors of the start itself count as well.
    const OnlyErrors errors;
    WildPlayer player(folder, seed);
    player.Rest();
    player.CheckBoard();
    player.CheckBelongings();
    player.CheckStoredNames();
    CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == "");
}

// The player comes back every day, and now and then the device kills the game.
void PlayDays(const std::string& begin, const std::string& settings) {
    // Without PONDRA_DAYS this plays 3 days of 10 seconds; with 90 it plays 90 days of 120
    // seconds.
    const int days = NumberFrom("PONDRA_DAYS", 0), seed = NumberFrom("PONDRA_SEED", 1);
    std::string steps = "until merge_game\n" + begin;
    for (int day = 1; day <= std::max(days, 3); ++day) {
        // Every day has its own seed: day 12 of seed 7 gives 7012. The play and the skip together
        // stay a little below 86,400 seconds, so the visits don't all fall on the same time of
        // day.
        steps += fmt::format("random {} {}\nskip 86000\n", seed * 1000 + day, days > 0 ? 120 : 10);
        // Days 5, 15 and 25 end with a restart, days 10, 20 and 30 with a kill. The short run of 3
        // days reaches neither.
        if (day % 5 == 0) steps += day % 10 == 0 ? "kill\nuntil merge_game\n" : "restart\nuntil merge_game\n";
    }
    const TemporaryFolder folder;
    REQUIRE(files::Write(folder.path / "steps", steps));
    const std::filesystem::path log = folder.path / "log";
    // The steps run in a program of their own, whose errors can only be read from its log file
    // afterwards. The path is absolute, so it doesn't depend on that program's working folder.
    CHECK(PlayProgram(folder, {"--settings", std::filesystem::absolute("tests/play/" + settings)}, log) == 0);
    CHECK(ErrorsIn(log) == "");
    // Opens the same folder once more, now in this process, to check what the days have left in
    // it.
    CheckLife(folder, seed);
}

}  // namespace

TEST_CASE("random input and interruptions: the game stays responsive, logs no error and leaks nothing") {
    // PONDRA_WILD=20 with PONDRA_SEED=7 plays the seeds 7 to 26 for ten minutes each. Without them
    // one player with seed 1 plays for 0.3 minutes.
    const int players = NumberFrom("PONDRA_WILD", 0), first = NumberFrom("PONDRA_SEED", 1);
    for (int seed = first; seed < first + std::max(players, 1); ++seed) {
        CAPTURE(seed);
        const OnlyErrors errors;
        const TemporaryFolder folder;
        {
            // The inner block destroys this player before the errors are compared, so those of the
            // shutdown count too, and before `CheckLife` opens the same folder.
            WildPlayer player(folder, seed);
            player.Rest();
            // Counted after a rest, as the second count is, so that both see the game with its
            // windows closed.
            const size_t before = WildPlayer::ObjectsOfLayers();
            player.Play(players > 0 ? 10 : 0.3);
            // A game that has quit can't be examined here; `CheckLife` still checks what it
            // stored.
            if (!player.HasQuit()) {
                player.Rest();
                player.CheckBoard();
                player.CheckAnswers();
                // Some growth is allowed, as for objects made on first use; windows that were
                // never destroyed would soon exceed it.
                CHECK(WildPlayer::ObjectsOfLayers() <= before + 20);
            }
        }
        CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == "");
        CheckLife(folder, seed);
    }
}

TEST_CASE("days of a player: nothing is lost or duplicated") { PlayDays("", "settings.json"); }

// Each line is one step, so a script has to fit on a single line. The second uses the global
// `player` that the first has set. All tutorial steps are marked as completed first, so that none
// gets in the way of the random input.
TEST_CASE("days with all live events, for an advanced player") {
    PlayDays(
        "lua import('Game', 'Game') Container.Get('Game.ITutorial'):SetCompleted '*' player = "
        "Container.Get('Game.IPlayerGame')\n"
        "lua for name, value in pairs{ Gold = 5000, Diamonds = 500, Energy = 9000, XpPoints = 3000 } do "
        "player:ModifyCurrency(CurrencyType[name], value) end\n"
        "lua for key in ('bM1 bB1 eh1 ec1 ed1 ef1 jA1 sA1 cE3 cD2 cG4 ei1 aa9 aa9 ae6 ae6'):gmatch '%S+' do "
        "Container.Get('Game.MergeGames.MergeGame.IDbAccess'):PushItemToStack(key, 1) end\n",
        "events.json");
}
