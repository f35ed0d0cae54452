// The merge board with the game's own content: checking the merge rule, finding hint pairs for an idle player, and
// storing merges, alternating with bare prepared statements.
#include <chrono>

#include "benchmarks/bare_board.h"
#include "benchmarks/goals.h"
#include "engine/core/container.h"
#include "engine/core/run_end.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_file_system.h"
#include "game/merge_board/rules/board_storage.h"
#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/rules/merge_game_resource_manager.h"
#include "game/startup/registration.h"
#include "platform/outside/environment.h"
#include "tests/game/stub_services.h"
#include "tests/schema_profiles.h"
#include "tests/temporary_folder.h"

using namespace Game::MergeGames;
using namespace DeduzUrazod;

namespace {

// Sets up what the game needs to run its rules and storage on a database in a temporary folder.
// The destructor calls EndRun() before the members are destroyed, so the folder still exists at
// that time.
struct Game {
    TemporaryFolder folder;
    std::shared_ptr<IDbAccess> rows = std::make_shared<DbAccess>();
    std::unique_ptr<MergeGameResourceManager> resources;

    Game() {
        DescribeProgram();
        Container::Register<ILuaFileSystem>(
            std::make_shared<NativeLuaScriptsFileSystem>(PONDRA_SOURCE "/content/scripts"));
        const std::filesystem::path file = folder.path / "ours.db";
        // The steps depend on their order, and || stops at the first that fails. Aborting prevents
        // measurements on a database that is only partly set up.
        if (!SchemaUpdater::UpdateDatabase(file, SchemaProfiles()) || !DataRequesterLocal::Initialize(file) ||
            !QueriesHolder::Initialize() || !DataRequesterLocal::Connection().RunScript(Rows)) {
            std::abort();
        }
        ::Game::StubServices::Register();
        resources = std::make_unique<MergeGameResourceManager>(rows);
        resources->OneTimeInit();
    }
    ~Game() { EndRun(); }
    // Every cell contains an item, one in four in a web.
    Board FullBoard() const {
        Board board(resources->Settings());
        for (BoardCell& cell : board) {
            // The letter changes with each cell and the digit after every 7: cell 3 gets "ad1",
            // cell 10 "ad2" and cell 24 "ad1" again. Such repeated keys give the hint search equal
            // items to find.
            const std::string key = fmt::format("a{}{}", "abcdefg"[cell.Index % 7], 1 + cell.Index / 7 % 3);
            cell.Item = *BoardItemState::Load(board.Settings(), key, cell.Index % 4 ? "" : "{\"l\":1}");
            // Ids start at 1. StoreMerge() relies on this when it passes from + 1 and to + 1 to
            // the bare board.
            cell.DatabaseId = cell.Index + 1;
        }
        return board;
    }
};

void CheckMergeRule(benchmark::State& state) {
    const Game game;
    const Board board = game.FullBoard();
    const ItemsUseValidator rule(board.Settings());
    int i = 0;
    for (auto _ : state) {
        i++;
        // The target goes through all 63 cells, while the source takes every seventh: i = 1 checks
        // cell 7 on cell 1, i = 2 cell 14 on cell 2, and i = 9 cell 0 on cell 9.
        benchmark::DoNotOptimize(rule.Validate(board[i * 7 % 63].Item, board[i % 63]));
    }
    state.counters["checks"] = benchmark::Counter(i, benchmark::Counter::kIsRate);
}
BENCHMARK(CheckMergeRule);

void FindHintPairs(benchmark::State& state) {
    const Game game;
    const Board board = game.FullBoard();
    for (auto _ : state) benchmark::DoNotOptimize(FindPairsForHint(board));
}
BENCHMARK(FindHintPairs)->Unit(benchmark::kMicrosecond);

// Stores the same merge twice per iteration, first with bare statements, then with the game's
// storage, so that both meet similar conditions of the machine. The benchmark's own time covers
// both, which is why the goals use the counters.
void StoreMerge(benchmark::State& state) {
    const Game game;
    BareBoard bare(game.folder.path / "bare.db");
    Board board = game.FullBoard();
    BoardStorage storage(game.rows, game.resources->PropsStorage());
    using Clock = std::chrono::steady_clock;
    std::chrono::duration<double, std::micro> bareTime{}, ourTime{};
    std::vector<double> waits;
    int i = 0;
    for (auto _ : state) {
        i++;
        // Spreads the merges over the board: from 1 to 9, then from 2 to 17, then from 3 to 25.
        const int from = i % 63, to = (i * 8 + 1) % 63;
        if (from == to) continue;
        // A copy, put back after both stores, so that each iteration starts with a full board in
        // memory.
        BoardCell before = board[from];
        board[from].Item = {};
        // Read before the clock starts, so that the bare time contains only the statements.
        const std::string key = board[to].Item.Key, data = board[to].Item.GetData().value_or("");
        const auto start = Clock::now();
        bare.Merge(from + 1, to + 1, key.c_str(), data);
        const auto middle = Clock::now();
        storage.Store(board, {.cells = {from, to}});
        const std::chrono::duration<double, std::micro> wait = Clock::now() - middle;
        ourTime += wait;
        waits.push_back(wait.count());
        bareTime += middle - start;
        board[from] = before;
        // The checkpoints of both databases are in neither sum, as they come after the last clock
        // reading, and the paused timer leaves them out of the benchmark's time too.
        if (i % 100 == 0) {
            state.PauseTiming();
            bare.Checkpoint();
            DataRequesterLocal::Connection().Checkpoint();
            state.ResumeTiming();
        }
    }
    // With 1,000 waits this is index 990. nth_element() puts the value there that sorting would,
    // without sorting the rest.
    const auto slow = waits.begin() + static_cast<ptrdiff_t>(waits.size() * 99 / 100);
    std::ranges::nth_element(waits, slow);
    state.counters["slow_us"] = slow == waits.end() ? 0 : *slow;  // 99th percentile
    state.counters["bare_us"] = bareTime.count() / i;
    state.counters["ours_us"] = ourTime.count() / i;
    state.counters["ratio"] = ourTime / bareTime;
}
BENCHMARK(StoreMerge);

const bool goals = AddGoals({
    {"storing a merge, compared with plain SQLite", "StoreMerge", "ratio", 1.2, "times"},
    {"storing a merge: 99th percentile", "StoreMerge", "slow_us", 100, "us"},
    {"checking the merge rule", "CheckMergeRule", "", 1, "us"},
    {"finding hint pairs on a full board", "FindHintPairs", "", 20, "us"},
});

}  // namespace
