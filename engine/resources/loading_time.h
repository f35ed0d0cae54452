// Limits everything that is loaded asynchronously to 4 ms per frame in total. Main thread only.
//     while (!LoadingTime::IsLeft()) co_await NextFrame();
//     const LoadingTime taken;
#pragma once
#include <chrono>

namespace DeduzUrazod {

class LoadingTime {
  public:
    LoadingTime() = default;
    LoadingTime(const LoadingTime&) = delete;
    ~LoadingTime();
    static bool IsLeft();

  private:
    using Clock = std::chrono::steady_clock;
    const Clock::time_point began_ = Clock::now();
};

}  // namespace DeduzUrazod
