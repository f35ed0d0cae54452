// A garden is restored, levels are reached and their rewards claimed, while the process is killed again and again.
#include "engine/ui/windows/window_stack.h"
#include "game/rewards/reward.h"
#include "game/windows/kept_reward.h"
#include "platform/lua/state.h"
#include "platform/types/json.h"
#include "tests/game/game_without_view.h"
#include "tests/kills.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Plays in steps that keep nothing in this object: Act decides from the garden and the database
// what comes next. That is why a game reopened after a kill can simply go on.
struct Restorer {
    GameWithoutView game;

    Restorer() { MakeWindows(); }
    void Open() {
        game.Open();
        MakeWindows();
    }
    // Takes the next step in the first garden; returns false when everything is done.
    bool Act() {
        IDecorLocationsManager& garden = game.Garden();
        // Restoring comes before any window. While the garden is unfinished, too little gold or a
        // refused restoration returns false, even if windows are waiting.
        if (int stage = 0; garden.CurrentLocationIndex() == 0 && !garden.IsCurrentLocationFinished())
            return garden.GetStagesToComplete(stage) > 0 && RestoreStage(stage);
        // The waiting windows are read from the database, so those stored before a kill are found
        // too.
        const auto windows = Container::Get<IDbAccess>()->GetWindows();
        return !windows.empty() && Take(windows.front());
    }
    // Returns all that the player has, and all rewards that wait for them.
    std::string Belongings() const {
        const auto rows = Container::Get<IDbAccess>();
        std::string text = fmt::format(
            "gold {} diamonds {} points {} garden {} stages {} waiting", PlayerServices::Has(CurrencyType::Gold),
            PlayerServices::Has(CurrencyType::Diamonds), PlayerServices::ThePlayer().XpPointsHandler().Score(),
            game.Garden().CurrentLocationIndex(), game.Garden().CompletedStages().size());
        for (const MergeGameWindow& window : rows->GetWindows())
            text += ' ' + window.WinName + window.Model.substr(0, window.Model.find("\"id\""));
        std::string key;
        for (int i = 0; rows->TryGetTopItemFromStack(key, i); i++) text += ' ' + key;
        return text;
    }

  private:
    static void MakeWindows() {
        Container::Register<IWindowsManager>(Make<WindowsManager>());
        LuaState lua("test");
        lua.Run(
            "import('Game', 'Game') import('Game', 'DeduzUrazod') "
            "Container.Register('Game.IWindowsHelper', WindowsHelper())",
            "test");
    }
    bool Take(const MergeGameWindow& window) const {
        // Takes an empty model by value, so its type selects what is read from the JSON.
        const auto read = [&](auto model) {
            FillFromJson(model, window.Model);
            return model;
        };
        if (window.WinName == "WinPlayerLevelUp") {
            const auto model = read(WinPlayerLevelUpModel());
            // The reward is looked up by level. The temporary that owns it lives until the end of
            // the whole expression, so the pointer stays valid during the call.
            return Windows::TakeStoredReward(model, LevelReward(model.Level).get());
        }
        // Anything but a level up is read as the window of a completed garden.
        const auto model = read(WinDecorLocationCompletedModel());
        return Windows::TakeStoredReward(
            model, game.Garden().Locations()[static_cast<size_t>(model.LocationIndex)]->Reward.get());
    }
};

}  // namespace

TEST_CASE("killed at any moment of restoring a garden, the game neither loses nor duplicates anything") {
    Restorer player;
    PlayerServices::ThePlayer().ModifyCurrency(CurrencyType::Gold, 2000);
    player.game.Close();
    // Read after Close, so that the file holds everything and each round can begin from the same
    // 2000 gold.
    const std::string stored = *files::Read(player.game.database.file);

    std::vector<std::string> moments;  // of a player who is never interrupted
    player.Open();
    // The state before the first step is recorded too, so the index of a moment equals the number
    // of steps done.
    do moments.push_back(player.Belongings());
    while (player.Act());
    player.game.Close();
    // The eight stages alone give nine moments, so more than 12 shows that rewards were claimed as
    // well.
    REQUIRE(moments.size() > 12);
    MESSAGE(moments.back());

    Random random(1);
    Progress progress;
    std::map<size_t, int> ends;  // how often each number of steps was done
    for (int round = 0; round < Kills(); round++) {
        // SQLite would apply a log left by the killed process to the restored file, so both files
        // go first.
        for (const char* suffix : {"-wal", "-shm"})
            std::filesystem::remove(player.game.database.file.string() + suffix);
        REQUIRE(files::Write(player.game.database.file, stored));
        *progress.done = 0;
        KillDuring(random, 4000, [&] {
            player.Open();
            *progress.done = 1;
            while (player.Act()) {
            }
        }, &progress);
        player.Open();
        // Gold taken without its stage, or a reward paid while its window still waits, matches
        // none of the uninterrupted moments.
        const auto moment = std::ranges::find(moments, player.Belongings());
        CHECK_MESSAGE(moment != moments.end(), player.Belongings());
        // A state that wasn't found is counted one past the last index.
        ends[static_cast<size_t>(moment - moments.begin())]++;
        while (player.Act()) {
        }
        // Going on after the kill must also lead to the same end.
        CHECK(player.Belongings() == moments.back());
        player.game.Close();
    }
    for (const auto& [done, times] : ends) MESSAGE(done, " done: ", times, " times");
    // The rounds leave the game closed, but Restorer began with an open one and is destroyed in
    // that state.
    player.game.Open();
}
