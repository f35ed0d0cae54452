/*
 * Supplies the main function of the benchmark programs, tools for measuring, and a comparison of
 * results with goals. Other files register their goals through AddGoals while globals are
 * initialised, before main runs. The Reporter then keeps the lowest value of each time and
 * counter, and PrintGoals looks up every goal among them. Allocations() and UsedByThisThread()
 * return running totals of the calling thread, so a caller takes the difference of two calls on
 * the same thread.
 */
#include "benchmarks/goals.h"

#include <fmt/format.h>
#include <time.h>

#include <algorithm>
#include <cstddef>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <map>
#include <new>
#include <optional>

namespace {

// One counter per thread, so work on other threads doesn't change a measurement and counting needs
// no lock.
thread_local int64_t allocations = 0;

// The static inside the function is created on first use, so AddGoals works whatever order the
// files' globals are initialised in.
std::vector<Goal>& Goals() {
    static std::vector<Goal> goals;
    return goals;
}

double UnitSeconds(const std::string& unit) {
    static const std::map<std::string, double> seconds{{"s", 1}, {"ms", 1e-3}, {"us", 1e-6}, {"ns", 1e-9}};
    const auto found = seconds.find(unit);
    // An unknown or empty unit counts as seconds.
    return found == seconds.end() ? 1 : found->second;
}

// Prints results as usual, and stores the best repetition of each benchmark.
class Reporter final : public benchmark::ConsoleReporter {
  public:
    Reporter() : ConsoleReporter(OO_Tabular) {}

    void ReportRuns(const std::vector<Run>& runs) override {
        ConsoleReporter::ReportRuns(runs);
        for (const Run& run : runs) {
            // Skips failed runs and aggregates such as mean and median.
            if (run.run_type != Run::RT_Iteration || run.error_occurred) continue;
            // Processor time, unless the benchmark measures real time: it doesn't depend on other processes.
            const std::string& name = run.run_name.function_name;
            // time_type is empty unless the benchmark uses real or manual time.
            const bool isReal = !run.run_name.time_type.empty();
            const double time = isReal ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
            // Converts to seconds: 4 ms has the multiplier 1000 and is kept as 0.004. Measured()
            // turns it back into the goal's unit.
            Keep(name, time / benchmark::GetTimeUnitMultiplier(run.time_unit));
            for (const auto& [label, counter] : run.counters) Keep(name + ' ' + label, counter.value);
        }
    }

    // Prints the goals that were measured in this run.
    void PrintGoals(std::ostream& out) const {
        for (const Goal& goal : Goals()) {
            const auto measured = Measured(goal);
            if (!measured) continue;
            out << fmt::format("{:<54}{:>8.3g} {:<6}goal {:>4g}  {}\n", goal.title, *measured, goal.unit, goal.maximum,
                               *measured <= goal.maximum ? "met" : "NOT MET");
        }
    }

  private:
    // Goals are upper limits, so the lowest value is the best. emplace leaves an existing entry as
    // it is, hence the std::min.
    void Keep(const std::string& name, double value) {
        const auto [kept, isNew] = best_.emplace(name, value);
        if (!isNew) kept->second = std::min(kept->second, value);
    }
    // Finds a counter under "benchmark counter", the key built in ReportRuns. Counters aren't
    // converted; their unit is just printed.
    std::optional<double> Measured(const Goal& goal) const {
        const auto found = best_.find(goal.counter.empty() ? goal.benchmark : goal.benchmark + ' ' + goal.counter);
        if (found == best_.end()) return {};
        return goal.counter.empty() ? found->second / UnitSeconds(goal.unit) : found->second;
    }

    std::map<std::string, double> best_;  // seconds, or the value of the counter
};

}  // namespace

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

int64_t Allocations() { return allocations; }

double UsedByThisThread() {
    timespec used;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
}

// Returns the processor seconds of a fixed task, by which benchmarks divide their own time. As
// 7919 and 1000 share no factor, the keys are 0 to 999 in mixed order: 0, 919, 838 and so on.
double ReferenceWork() {
    const double began = UsedByThisThread();
    std::map<std::string, int> numbers;
    for (int i = 0; i < 1000; ++i) numbers[std::to_string(i * 7919 % 1000)] = i;
    benchmark::DoNotOptimize(numbers);
    return UsedByThisThread() - began;
}

bool AddGoals(std::vector<Goal> goals) {
    Goals().insert(Goals().end(), goals.begin(), goals.end());
    return true;
}

// ./bench collects the goals of all programs in a file. A program that is started alone prints its own.
int main(int argc, char** argv) {
    // Removes the library's own flags from argv; anything left over ends the program with 1.
    benchmark::Initialize(&argc, argv);
    if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
    Reporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    std::ofstream file;
    // Appends, so that several programs can add to the same file in turn.
    if (const char* path = std::getenv("PONDRA_GOALS")) file.open(path, std::ios::app);
    reporter.PrintGoals(file.is_open() ? file : std::cout);
}
