// The cost of a log message for the calling thread. Another thread writes the files.
#include "engine/logging/log_writer.h"

#include "benchmarks/goals.h"
#include "engine/logging/log_capture.h"
#include "engine/logging/logger.h"
#include "tests/temporary_folder.h"

namespace {

using namespace DeduzUrazod;

const VortaLog log = LogManager::GetLogger("Benchmark");

// Each benchmark calls this first. The static variables are set up by the first call and shared by
// the later ones. The folder is declared before the writer and thus destroyed after it.
void StartWriting() {
    static const TemporaryFolder folder;
    static const auto writer = MakeLogWriter(folder.path, {}, {});
    static const bool hasBegun = [] {
        LogMessageHandler::Init();
        writer->Start();
        return true;
    }();
    benchmark::DoNotOptimize(hasBegun);
}

void LogOneMessage(benchmark::State& state) {
    StartWriting();
    int number = 0;
    for (auto _ : state) log.Info("Item {} was moved to cell {}", ++number, 17);
}
BENCHMARK(LogOneMessage);

void LogFilteredMessage(benchmark::State& state) {
    StartWriting();
    // Read after StartWriting(), so that its allocations don't count. The counter is the sum over
    // all iterations, not an average: with a goal of 0, a single allocation in the loop exceeds
    // it.
    const int64_t before = Allocations();
    for (auto _ : state) log.Info(LogLevel::Warning, "Item {} was moved to cell {}", 5, 17);
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(LogFilteredMessage);

void LogErrorWithCallStack(benchmark::State& state) {
    StartWriting();
    int number = 0;
    for (auto _ : state) log.Error("Item {} can't be moved", ++number);
}
BENCHMARK(LogErrorWithCallStack);

// An empty counter sets a goal for the benchmark's time: 2 us for a message, 20 us for an error.
const bool goals = AddGoals({
    {"logging a message", "LogOneMessage", "", 2, "us"},
    {"logging a message below the level: allocations", "LogFilteredMessage", "allocations", 0, ""},
    {"logging an error with its call stack", "LogErrorWithCallStack", "", 20, "us"},
});

}  // namespace
