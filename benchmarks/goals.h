// Performance goals. They are defined next to the benchmarks that measure them, and printed at the end of a run.
#pragma once
#include <benchmark/benchmark.h>

#include <cstdint>
#include <string>
#include <vector>

struct Goal {
    std::string title;
    std::string benchmark;  // its full name
    std::string counter;    // a counter of the benchmark; empty for its time
    double maximum = 0;
    std::string unit;  // "ms", "us" and "ns" for times; "times" for a ratio
};

// Assign the result to a static constant, so that goals are registered before main().
bool AddGoals(std::vector<Goal> goals);

// The number of memory allocations by this thread.
int64_t Allocations();

// The CPU time of this thread, in seconds.
double UsedByThisThread();

// Does a fixed amount of work and returns its CPU time. Where only CPU time counts, goals are multiples of it, since the
// same machine can be twice as fast a minute later. Call it in between what is measured.
double ReferenceWork();
