/*
 * Plays the mine without a view on the game's database and checks what a stop leaves behind. One
 * case has random moves killed at some moment, reads what they left, then repeats the same moves
 * from the same stored file and compares both results. The other plays until the blockers are gone
 * and watches which item keys the storage of properties knows. Both build each session on a new
 * small event that finds its points and removed blockers in global values, as after a restart.
 */
#include <doctest/doctest.h>

#include <sstream>

#include "engine/database/data_access.h"
#include "game/mining/rules/mine_session.h"
#include "platform/files/files.h"
#include "tests/game/game_without_view.h"
#include "tests/game/mining/mine.h"
#include "tests/kills.h"

using namespace Game;

namespace Game::MergeMiner {
namespace {

constexpr int64_t start = 1'700'000'000;

// The event as far as the mine needs it, with its two lists stored as global values.
struct Event final : GameEvents::IGameEventMergeMinerInfo {
    std::shared_ptr<const MineLevel> level = std::make_shared<MineLevel>(0);
    std::vector<std::string> removed;
    // Splits the stored text at white space, which undoes what Store joins. An empty text gives an
    // empty list.
    Event() {
        std::istringstream text(DataAccess::GlobalValueGetAs<std::string>("fog"));
        for (std::string key; text >> key;) removed.push_back(key);
    }
    bool IsOpen() const override { return true; }
    std::string AnalyticsId() const override { return "mine"; }
    // Each of the 200 prizes costs one point.
    Progress GetProgress() const override { return {std::min(Keys() + 1, 200), Keys() < 200 ? 0 : 1, 1}; }
    std::shared_ptr<const MineLevel> Level() override { return level; }
    // The points have no copy in the object, so each Event reads the same stored number.
    void AddKeys(int count) override { DataAccess::GlobalValueSet("keys", Keys() + count); }
    const std::vector<std::string>& RemovedBlockers() const override { return removed; }
    // The whole list is written on each change. A key must not contain a space, or it would come
    // back as two.
    void RemoveBlocker(const std::string& key) override {
        removed.push_back(key);
        Store();
    }
    void ClearRemovedBlockers() override {
        removed.clear();
        Store();
    }
    bool TakeAllObjectivesCompleted() override { return false; }
    void SendAreaUnlockedEvent(int) override {}
    static int Keys() { return DataAccess::GlobalValueGetAs<int>("keys"); }
    void Store() const { DataAccess::GlobalValueSet("fog", fmt::format("{}", fmt::join(removed, " "))); }
};

// Everything that an action in the mine can change.
struct Belongings {
    std::string cells, fog;
    int keys = 0;
    std::map<CurrencyType, int64_t> money;
    bool operator==(const Belongings&) const = default;

    // Each cell adds a space even when it is empty, so an item that merely moved to another cell
    // makes a difference as well.
    static Belongings Of(const MineSession& mine) {
        Belongings all{.keys = Event::Keys()};
        for (const Cell& cell : mine.GetBoard()) all.cells += cell.Item.Key + cell.Item.GetData() + " ";
        for (const Blocker& blocker : mine.GetBoard().Blockers()) all.fog += blocker.Info->Key;
        for (const CurrencyType currency : AllCurrencies) all.money[currency] = PlayerServices::Has(currency);
        return all;
    }
};

void PlayAtRandom(MineSession& mine, Random& random, int64_t now) {
    const std::vector<MineMove> all = FindMoves(mine.GetBoard(), mine.Moves());
    // Without a move nothing is drawn from `random`, since the first condition decides. The
    // numbers drawn thus depend on the board alone, and the same seed on the same board repeats
    // the same moves.
    if (all.empty() || random.Range(0, 10) == 0)
        mine.Moves().AdvanceTimers(now);
    else
        Do(all[random.Range(0, static_cast<int>(all.size()))], mine.Moves(), now);
}

}  // namespace

TEST_CASE("killed between any two moves in the mine, the game neither loses nor duplicates anything") {
    GameWithoutView game;
    PlayerServices::ThePlayer().ModifyCurrency(CurrencyType::EventEnergy, 100'000);
    Random random(1);
    Progress progress;
    int finished = 0;
    for (int round = 0; round < Kills(); round++) {
        // One time for the whole round, so that the repetition gets the same `now`. Round 2 plays
        // at 1'700'007'200.
        const int64_t now = start + round * 3600;
        game.Close();
        const std::string stored = *files::Read(game.database.file);
        *progress.done = 0;
        KillDuring(random, 30'000, [&] {
            game.Open();
            MineSession mine(std::make_shared<Event>());
            Random chance(round);
            // Counts the move that is being played, not the finished ones. A kill during the
            // fourth leaves 4, and one before the first leaves 0.
            for (++*progress.done;; ++*progress.done) PlayAtRandom(mine, chance, now);
        }, &progress);
        game.Open();
        const Belongings found = Belongings::Of(MineSession(std::make_shared<Event>()));
        game.Close();
        const std::string next = *files::Read(game.database.file);

        // Repeats the moves without being killed.
        REQUIRE(files::Write(game.database.file, stored));
        game.Open();
        {
            MineSession mine(std::make_shared<Event>());
            Random chance(round);
            // With `done` at 4 this repeats the three moves that surely ended.
            for (int i = 1; i < *progress.done; i++) PlayAtRandom(mine, chance, now);
            finished += *progress.done - 1;
            // The interrupted move may have been stored completely before the kill. Then one more
            // move must lead to exactly what was found; anything in between fails the check.
            if (Belongings::Of(mine) != found) PlayAtRandom(mine, chance, now);
            CHECK(Belongings::Of(mine) == found);
            CHECK(mine.FindDifferences().empty());
        }
        game.Close();
        // The next round goes on from what the kill left, not from the repetition.
        REQUIRE(files::Write(game.database.file, next));
        game.Open();
    }
    MESSAGE(finished, " moves were finished, ", Event::Keys(), " points earned");
}

TEST_CASE("items under fog aren't known until it is removed") {
    GameWithoutView game;
    MineSession mine(std::make_shared<Event>());
    const auto properties = Container::Get<MergeGames::IMergeGameResourceManager>()->PropsStorage();
    // Keys in open cells, and those that barriers ask for, must have properties. Returns how many
    // different keys under fog have none; a key that also lies open isn't among them.
    const auto checkAll = [&] {
        std::set<std::string> seen, hidden;
        for (const Cell& cell : mine.GetBoard()) {
            if (cell.HasItem() && !cell.Item.IsWall()) (cell.IsBlocked ? hidden : seen).insert(cell.Item.Key);
            if (cell.Item.IsBarrier()) seen.insert(cell.Item.Property->Barrier->UnlockItem.Key);
        }
        for (const std::string& key : seen) CHECK(properties->HasItem(key));
        return std::ranges::count_if(hidden, [&](const std::string& key) { return !properties->HasItem(key); });
    };
    const auto unknown = checkAll();
    // Without an unknown key at the start, the zero at the end would prove nothing.
    CHECK(unknown > 0);
    Random random(1);
    for (int i = 0; i < 60'000 && !mine.GetBoard().Blockers().empty(); i++) {
        PlayerServices::ThePlayer().ModifyCurrency(CurrencyType::EventEnergy, 10);
        PlayAtRandom(mine, random, start + i * 3600);
    }
    CHECK(checkAll() == 0);
    CHECK(MineSession(std::make_shared<Event>()).GetBoard().Blockers().empty());  // as after a restart
}

}  // namespace Game::MergeMiner
