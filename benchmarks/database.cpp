// What a stored merge costs beyond SQLite itself: two board rows and a key, in turns with the bare prepared statements.
#include <benchmark/benchmark.h>

#include "benchmarks/bare_board.h"
#include "engine/database/transaction_builder.h"
#include "tests/temporary_folder.h"

namespace {

const char* const Keys[] = {"fl1", "fl2", "fl3", "fl4", "egg1", "egg2", "egg3", "egg4"};
const std::string Data = R"({"l":1,"bts":638000000000,"est":638000000000})";

bool Merge(db::Connection& connection, int from, int to, const char* key) {
    DeduzUrazod::TransactionBuilder changes;
    changes.AddForeignKeyBuilder("key_id", "merge_game_items_keys", "value");
    auto& cells = changes.AddUpdateQuery("merge_game_items", {"id", "key_id", "data"});
    cells.AddRowValues(to, key, Data);
    cells.AddRowValues(from, nullptr, nullptr);
    return changes.Commit(connection);
}

void StoringAMerge(benchmark::State& state) {
    TemporaryFolder folder;
    Bare bare(folder.path / "bare.db");
    db::Connection ours;
    if (!ours.Open(folder.path / "ours.db") || !ours.RunScript(Tables)) return state.SkipWithError("no database");
    using Clock = std::chrono::steady_clock;
    std::chrono::duration<double, std::micro> bareTime{}, ourTime{};
    int i = 0;
    for (auto _ : state) {
        i++;
        int from = i % 63 + 1, to = i * 7 % 63 + 1;
        auto start = Clock::now();
        bare.Merge(from, to, Keys[i % 8], Data);
        auto middle = Clock::now();
        if (!Merge(ours, from, to, Keys[i % 8])) return state.SkipWithError("not stored");
        ourTime += Clock::now() - middle;
        bareTime += middle - start;
        if (i % 100 == 0) {
            state.PauseTiming();
            bare.TidyUp();
            ours.TidyUp();
            state.ResumeTiming();
        }
    }
    state.counters["bare_us"] = bareTime.count() / i;
    state.counters["ours_us"] = ourTime.count() / i;
    state.counters["ratio"] = ourTime / bareTime;
}
BENCHMARK(StoringAMerge);

}  // namespace
