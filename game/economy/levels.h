// Levels from experience. Only the way is kept, 2.5 being halfway from level 3 to 4: so players keep their level
// when the balance of the game changes.
#pragma once
#include <cstdint>
#include <vector>

namespace Game {

class Levels {
  public:
    Levels() = default;
    // `thresholds` tell what each level asks for, from the first on. After the last one no experience counts any more.
    Levels(std::vector<int> thresholds, double way);

    double Way() const { return way_; }
    int64_t Score() const { return score_; }  // all experience that this is
    // A threshold below 1 is an error line, and nothing changes.
    void Add(int64_t experience);

  private:
    int64_t ThresholdOf(int level) const;
    int64_t ScoreOf(double way) const;

    std::vector<int> thresholds_;
    double way_ = 0;
    int64_t score_ = 0;
};

}  // namespace Game
