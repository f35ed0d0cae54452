/*
 * Converts between progress, which is the number of completed levels plus a fraction of the
 * current one, and total experience. The constructor derives the score from the progress, and Add
 * then advances both together. Invalid thresholds make ThresholdOf throw; both callers catch this
 * and log it.
 */
#include "game/economy/levels.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "platform/base/log.h"

namespace Game {

Levels::Levels(std::vector<int> thresholds, double progress)
    : thresholds_(std::move(thresholds)), progress_(std::max(progress, 0.0)) {
    try {
        score_ = ScoreOf(progress);
    } catch (const std::exception& error) {
        LogError("ScoreLevelsNormalizer: {}", error.what());
    }
}

int64_t Levels::ThresholdOf(int level) const {
    // A level outside the list is treated like a threshold of 0, so both cases end in the same
    // exception.
    const int threshold = level >= 0 && level < std::ssize(thresholds_) ? thresholds_[level] : 0;
    if (threshold > 0) return threshold;
    throw std::runtime_error(fmt::format("Invalid score value '{}' for level '{}'!", threshold, level));
}

// Halves are rounded to even.
int64_t Levels::ScoreOf(double progress) const {
    // The limit is applied before the conversion, as a huge progress wouldn't fit into an int.
    // With thresholds 100 and 200, a progress of 1.5 gives 100 + 0.5 * 200 = 200.
    const int last = static_cast<int>(std::min<double>(progress, static_cast<double>(thresholds_.size())));
    int64_t score = 0;
    for (int level = 0; level < last; level++) score += ThresholdOf(level);
    if (progress > last && last < std::ssize(thresholds_)) score += std::llrint((progress - last) * ThresholdOf(last));
    return score;
}

void Levels::Add(int64_t experience) {
    if (experience < 0) return LogError("ScoreLevelsNormalizer Invalid value ({}) to add!", experience);
    const int last = static_cast<int>(thresholds_.size());
    if (last > 0 && progress_ >= last) return;
    try {
        int level = static_cast<int>(progress_);
        int64_t threshold = ThresholdOf(level);
        // With thresholds 100 and 200, a progress of 0.5 and 100 more experience, 150 remain; 100
        // of them complete the level, and 50 of 200 give a progress of 1.25.
        int64_t remaining = std::llrint((progress_ - level) * threshold) + experience;
        // Exactly the threshold leaves the loop too: 100 of 100 adds 1.0, which is the start of
        // the next level.
        while (remaining > threshold) {
            remaining -= threshold;
            if (++level >= last) {
                progress_ = last;
                // Only the experience up to the end of the last level counts; the rest is dropped.
                score_ += experience - remaining;
                return;
            }
            threshold = ThresholdOf(level);
        }
        // Assigned after all thresholds were read, so an exception leaves both members as they
        // were.
        progress_ = level + static_cast<double>(remaining) / threshold;
        score_ += experience;
    } catch (const std::exception& error) {
        LogError("ScoreLevelsNormalizer: {}", error.what());
    }
}

}  // namespace Game
