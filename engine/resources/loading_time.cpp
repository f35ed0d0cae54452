#include "engine/resources/loading_time.h"

#include <algorithm>

#include "platform/base/frame.h"

namespace DeduzUrazod {
namespace {

constexpr std::chrono::microseconds budget{3000};  // the overhead of the frame takes the rest of the 4 ms

int64_t frame = 0;
std::chrono::nanoseconds used{}, longestStep{};  // in the current frame: in total, and by the longest step

}  // namespace

LoadingTime::~LoadingTime() {
    IsLeft();  // resets the values if a new frame has begun
    const std::chrono::nanoseconds step = Clock::now() - began_;
    used += step;
    longestStep = std::max(longestStep, step);
}

// Returns whether another step as long as the longest one fits in.
bool LoadingTime::IsLeft() {
    if (std::exchange(frame, ThisFrame().number) != ThisFrame().number) used = longestStep = {};
    return used + longestStep < budget;
}

}  // namespace DeduzUrazod
