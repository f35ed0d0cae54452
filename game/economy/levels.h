// Computes levels from experience. Only the progress through the levels is stored, 2.5 being halfway from level 3 to 4,
// so players keep their level when the balance of the game changes.
#pragma once
#include <cstdint>
#include <vector>

namespace Game {

class Levels {
  public:
    Levels() = default;
    // `thresholds` are the experience needed for each level, starting with the first. After the last level, experience
    // no longer counts; a player who is beyond it already stays there.
    Levels(std::vector<int> thresholds, double progress);

    double Progress() const { return progress_; }
    int64_t Score() const { return score_; }  // total experience that corresponds to Progress()
    // Logs an error and changes nothing if a threshold is below 1.
    void Add(int64_t experience);

  private:
    int64_t ThresholdOf(int level) const;
    int64_t ScoreOf(double progress) const;

    std::vector<int> thresholds_;
    double progress_ = 0;
    int64_t score_ = 0;
};

}  // namespace Game
