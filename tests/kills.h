// Kills a child process at a random moment, as the operating system may kill the game.
#pragma once
#include <doctest/doctest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <functional>
#include <thread>

#include "platform/base/random.h"
#include "tests/number_from.h"

// Returns the number of kills, which PONDRA_KILLS raises for long tests.
inline int Kills() { return NumberFrom("PONDRA_KILLS", 15); }

// The child's progress, in memory that it shares with the parent.
struct Progress {
    std::atomic<int>* done =
        new (mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0))
            std::atomic<int>(0);
    ~Progress() { munmap(done, sizeof(*done)); }
};

// Runs `work` in a child process, and kills it up to `maxMicroseconds` microseconds after `hasBegun` has returned true.
template <class F>
void KillDuring(pond::Random& random, int maxMicroseconds, F work, const std::function<bool()>& hasBegun) {
    std::fflush(nullptr);  // or the child would write the buffered output again
    pid_t child = fork();
    REQUIRE(child >= 0);
    if (child == 0) {
        std::freopen("/dev/null", "w", stdout);
        std::freopen("/dev/null", "w", stderr);
        work();
        _exit(0);
    }
    constexpr std::chrono::microseconds moment{20};  // spinning would take a core from the tests beside this one
    while (!hasBegun() && waitpid(child, nullptr, WNOHANG) == 0) std::this_thread::sleep_for(moment);
    const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(random.Range(0, maxMicroseconds));
    while (std::chrono::steady_clock::now() < end) {
        if (waitpid(child, nullptr, WNOHANG) != 0) return;  // finished already
        std::this_thread::sleep_until(std::min(end, std::chrono::steady_clock::now() + std::chrono::milliseconds(10)));
    }
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}
template <class F>
void KillDuring(pond::Random& random, int maxMicroseconds, F work, const Progress* progress = nullptr) {
    KillDuring(random, maxMicroseconds, work, [=] { return !progress || *progress->done != 0; });
}
