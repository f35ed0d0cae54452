// The goals of the game. They stand beside the benchmarks that measure them; all of them are told at the end of a run.
#pragma once
#include <benchmark/benchmark.h>

#include <string>
#include <vector>

struct Goal {
    std::string what;
    std::string benchmark;  // by its full name
    std::string counter;    // of the benchmark; empty: its time
    double most = 0;        // that it may reach
    std::string unit;       // "ms", "us" and "ns" for times; "times" for the time of its twin
    std::string twin;       // the same thing done bare; told beside the measure
};

// Give the answer to a static constant: goals are known before main begins.
bool MustReach(std::vector<Goal> goals);

// The number of times that this thread has asked for memory.
int64_t Allocations();
