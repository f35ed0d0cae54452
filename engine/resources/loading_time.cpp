#include "engine/resources/loading_time.h"

#include "platform/base/frame.h"

namespace DeduzUrazod {
namespace {

constexpr std::chrono::microseconds most{3000};  // the frame itself takes the rest of the 4 ms

int64_t frame = 0;
std::chrono::nanoseconds used{}, longest{};  // in this frame; what the longest of its steps took

}  // namespace

LoadingTime::~LoadingTime() {
    IsLeft();  // another frame may have begun
    const std::chrono::nanoseconds step = Clock::now() - began_;
    used += step;
    longest = std::max(longest, step);
}

// Another step like the longest must fit in.
bool LoadingTime::IsLeft() {
    if (std::exchange(frame, ThisFrame().number) != ThisFrame().number) used = longest = {};
    return used + longest < most;
}

}  // namespace DeduzUrazod
