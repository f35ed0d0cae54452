// Opening the player's database at the start of the game, with a long history of schema scripts.
#include "benchmarks/goals.h"
#include "engine/database/data_requester.h"
#include "engine/database/schema_updater.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

// Applies the scripts once before the loop, so the timed part opens a file that already holds all
// the tables.
void OpenDatabaseWith100Scripts(benchmark::State& state) {
    const TemporaryFolder folder;
    const auto file = folder.path / "data.db";
    SchemaProfile profile{"db_schema_game", "game_version", {}};
    // Must come first, as each later script inserts into this table.
    profile.scripts.push_back({"00001_begin", "CREATE TABLE querys(name TEXT PRIMARY KEY, query TEXT NOT NULL)"});
    for (int i = 2; i <= 100; ++i) {
        std::string script = fmt::format("CREATE TABLE t{0}(id INTEGER PRIMARY KEY, a, b);", i);
        // The doubled braces leave a literal {0} in the stored text: for i = 2 and query = 0, q2_0
        // becomes SELECT a FROM t2 WHERE b={0}.
        for (int query = 0; query < 5; ++query)
            script +=
                fmt::format("INSERT INTO querys VALUES('q{0}_{1}', 'SELECT a FROM t{0} WHERE b={{0}}');", i, query);
        profile.scripts.push_back({fmt::format("{:05}_more", i), std::move(script)});
    }
    if (!SchemaUpdater::UpdateDatabase(file, {&profile, 1})) return state.SkipWithError("can't create the tables");
    for (auto _ : state) {
        const bool isOpen = SchemaUpdater::UpdateDatabase(file, {&profile, 1}) &&
                            DataRequesterLocal::Initialize(file) && QueriesHolder::Initialize();
        if (!isOpen) return state.SkipWithError("can't open the database");
        // Closing isn't timed, but is needed so that the next iteration opens the database anew.
        state.PauseTiming();
        DataRequesterLocal::Destroy();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenDatabaseWith100Scripts)->Unit(benchmark::kMillisecond);

// The initialiser registers the goal before main runs. The empty counter name selects the
// benchmark's time.
const bool goals =
    AddGoals({{"opening the database after 100 schema scripts", "OpenDatabaseWith100Scripts", "", 4, "ms"}});

}  // namespace
