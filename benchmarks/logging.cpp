// The cost of a log message for the calling thread. Another thread writes the files.
#include "engine/logging/log_writer.h"

#include "benchmarks/goals.h"
#include "engine/logging/log_capture.h"
#include "engine/logging/logger.h"
#include "tests/temporary_folder.h"

namespace {

using namespace DeduzUrazod;

const VortaLog log = LogManager::GetLogger("Benchmark");

void BeginToWrite() {
    static const TemporaryFolder folder;
    static const auto writer = MakeLogWriter(folder.path, {}, {});
    static const bool hasBegun = (LogMessageHandler::Init(), writer->Start(), true);
    benchmark::DoNotOptimize(hasBegun);
}

void WrittenMessage(benchmark::State& state) {
    BeginToWrite();
    int number = 0;
    for (auto _ : state) log.InfoFormat("Item {0} was moved to cell {1}", ++number, 17);
}
BENCHMARK(WrittenMessage);

void SilencedMessage(benchmark::State& state) {
    BeginToWrite();
    const int64_t before = Allocations();
    for (auto _ : state) log.SendFormat(LogType::Info, LogLevel::Warning, "Item {0} was moved to cell {1}", 5, 17);
    state.counters["allocations"] = static_cast<double>(Allocations() - before);
}
BENCHMARK(SilencedMessage);

void ErrorWithItsCalls(benchmark::State& state) {
    BeginToWrite();
    int number = 0;
    for (auto _ : state) log.ErrorFormat("Item {0} can't be moved", ++number);
}
BENCHMARK(ErrorWithItsCalls);

const bool goals = AddGoals({
    {"a message in the log", "WrittenMessage", "", 2, "us"},
    {"memory for a message below its level", "SilencedMessage", "allocations", 0, "times"},
    {"an error in the log, with its calls", "ErrorWithItsCalls", "", 20, "us"},
});

}  // namespace
