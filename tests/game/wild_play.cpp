// Wild fingers on every screen and window, while the phone and the game disturb them: the network goes, the phone sleeps
// or runs short of memory, windows open in the middle of a change of scenes, the game restarts.
//
//   PONDRA_WILD=20 asks for that many players of ten minutes each; PONDRA_SEED=7 names the first.
#include <doctest/doctest.h>

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/app/step_player.h"
#include "platform/base/frame.h"
#include "platform/objects/scenes.h"
#include "platform/outside/outside.h"
#include "tests/heard.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;
using Game::MergeGames::MergeGameScene;

namespace {

int NumberFrom(const char* variable, int otherwise) {
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : otherwise;
}

struct OnlyErrors : Heard {
    OnlyErrors() : Heard([](LogKind kind) { return kind != LogKind::Log && kind != LogKind::Warning; }) {}
};

size_t CountObjects(const Object& object) {
    size_t count = 1;
    for (const Object* child : object.Children()) count += CountObjects(*child);
    return count;
}

class WildPlayer {
  public:
    explicit WildPlayer(int seed) : random_(static_cast<uint64_t>(seed)) {
        DescribeProgram();
        TheOutside().random.Seed(static_cast<uint64_t>(seed));
        TheOutside().answers["dialogs.Show"] = seed % 2 == 0 ? "\"Yes\"" : "\"No\"";
        app_.emplace(app::Options{.data = folder_.path, .content = PONDRA_CONTENT, .isOffscreen = true}, false, game_);
        player_.emplace(*app_);
        Do("until", "cell_00");
    }
    ~WildPlayer() {
        player_.reset();
        app_.reset();
        TheOutside().answers.clear();
        TheOutside().StepClock(false);
    }

    void Play(double minutes) {
        for (double played = 0; played < minutes * 60 && !HasQuit();) {
            const int seconds = random_.Range(1, 6);
            Do("random", fmt::format("{} {} hurried", random_.Range(0, 1'000'000), seconds));
            played += seconds;
            Disturb();
        }
    }

    // The back key leads out of the game, if the phone's question is answered so.
    bool HasQuit() const { return app_->IsQuitting(); }

    // Back on the board, with nothing open and nothing moving.
    void Rest() {
        Do("network", "local");
        Do("wait", "10");  // for a restart
        Run("windows:DestroyAllWindows()");
        Run("if scenes.CurSceneName ~= 'merge_game' then scenes:SwitchScene('merge_game') end");
        Do("wait", "5");
        Run("windows:DestroyAllWindows()");
        Do("wait", "2");
    }

    void CheckBoard() {
        auto* scene = dynamic_cast<MergeGameScene*>(Container::Get<IScenesManager>()->CurSceneObject().Get());
        REQUIRE(scene);
        CHECK(scene->Session().FindDifferences().empty());
        const auto board = scene->Session().GetBoard();
        for (const auto* cell : scene->View().Cells()) {
            CAPTURE(cell->Index());
            const Object& view = cell->Item().Host();
            const bool isSeen = view.IsActiveInHierarchy() && app::IsVisible(view);
            const auto& state = (*board)[cell->Index()];
            CHECK(isSeen == (state.HasItem() || state.Item.BlockLevel() > 0));
            if (isSeen) CHECK((view.ToWorld({}) - cell->Host().ToWorld({})).Length() < 200);
        }
    }
    void CheckAnswers() {
        Run("while windows:RemoveWindowFromQueue('WinPlayerLevelUp') do end windows:DestroyAllWindows()");
        Do("wait", "1");
        Do("tap", "btnSettings");
        Do("until", "WinSettings");
        Run("windows:DestroyAllWindows()");
    }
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
            if (!HasQuit()) FAIL(fmt::format("{} {}: {}", step, rest, error.what()));
        }
    }
    // Nothing while the game starts: fingers may have restarted it.
    void Run(const std::string& code) {
        constexpr const char* names = R"(
            import("Game", "Game") import("Game", "DeduzUrazod")
            scenes, windows = Container.Get("DeduzUrazod.IScenesManager"), Container.Get("DeduzUrazod.IWindowsManager")
            function change(scene, isForward)  -- a page's own window holds it
                local own = "WinDecorLocations"
                if windows:GetWindow(own) or windows:IsWindowInQueue(own) or scenes.CurSceneName == scene then return end
                if isForward then scenes:SwitchSceneForward(scene) else scenes:SwitchScene(scene) end
            end
            function gift(key) Container.Get("Game.MergeGames.MergeGame.IDbAccess"):PushItemToStack(key, 1) end )";
        (void)game_.RunScript(names + code, false);
    }

    void Disturb() {
        static constexpr const char* windows[] = {R"("WinSettings")",
                                                  R"("WinCollections")",
                                                  R"("WinBuyEnergy")",
                                                  R"("WinBuyEventEnergy")",
                                                  R"("WinEnergyBoostHelp")",
                                                  R"("WinRateUs")",
                                                  R"("WinFilm")",
                                                  R"("WinPlayerName")",
                                                  R"("WinDecorEarnCoins")",
                                                  R"("Win2BtnDlg", {"Plant another seed?", "Now"})",
                                                  R"("WinReward", {Reward({gold = 20, diamonds = 2}, "wild")})"};
        static constexpr const char* gifts[] = {"bM1", "bB1", "eh1", "ec1", "ed1", "ef1", "jA1", "sA1",
                                                "cE3", "cD2", "cG4", "ei1", "aa9", "ae6", "aa4", "ac5"};
        static constexpr const char* changes[] = {"change('merge_game')", "change('main_screen')",
                                                  "change('greenhouse', true)"};
        const auto oneOf = [this](const auto& list) {
            return std::string(list[random_.Range(0, static_cast<int>(std::size(list)))]);
        };
        switch (random_.Range(0, 16)) {
            case 0:
                Do("pause");
                TheOutside().Advance(TimeSpan::Seconds(random_.Range(0, 5000)));
                return Do("resume");
            case 1: return Do("unfocus"), Do("focus");
            case 2: return Do("network", random_.Range(0, 2) ? "none" : "local");
            case 3: return Do("memory");
            case 4: return Do("skip", std::to_string(random_.Range(0, 90'000)));
            case 5: return Do("key", "back");
            case 6: return Run(fmt::format("windows:OpenWindowLua({})", oneOf(windows)));
            case 7:
            case 8:
                Run(oneOf(changes));
                Do("wait", fmt::format("{}", random_.Range(0.0f, 0.6f)));
                return Run(fmt::format("windows:OpenWindowLua({})", oneOf(windows)));
            case 9:
                return Run(
                    "player = Container.Get('Game.IPlayerGame') for _, what in pairs{'Gold', 'Energy', 'XpPoints', "
                    "'Diamonds'} do player:ModifyCurrency(CurrencyType[what], 50) end");
            case 10: return Run(fmt::format("gift('{}')", oneOf(gifts)));
            case 11: return random_.Range(0, 5) == 0 ? Do("restart") : Do("key", "back");
            default: return;
        }
    }

    TemporaryFolder folder_;
    Game::Startup game_;
    Random random_;
    std::optional<app::App> app_;
    std::optional<app::StepPlayer> player_;
};

}  // namespace

TEST_CASE("wild fingers and a restless phone: the game goes on answering, without an error, and nothing piles up") {
    const int players = NumberFrom("PONDRA_WILD", 0), first = NumberFrom("PONDRA_SEED", 1);
    for (int seed = first; seed < first + std::max(players, 1); ++seed) {
        CAPTURE(seed);
        const OnlyErrors errors;
        WildPlayer player(seed);
        player.Rest();
        const size_t before = WildPlayer::ObjectsOfLayers();
        player.Play(players > 0 ? 10 : 0.3);
        if (!player.HasQuit()) {
            player.Rest();
            player.CheckBoard();
            player.CheckAnswers();
            CHECK(WildPlayer::ObjectsOfLayers() <= before + 20);
        }
        CHECK(fmt::format("{}", fmt::join(errors.lines, "\n")) == "");
    }
}
