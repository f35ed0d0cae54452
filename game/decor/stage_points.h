// A progress track with several rewards, for the scripts of live events. Each point requires an amount of experience
// and gives something.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Game {

class StagePoints {
  public:
    void Add(int count, const std::string& reward);
    int Count() const { return static_cast<int>(points_.size()); }
    int TotalXp() const { return totalXp_; }
    const std::string* Reward(int point) const;  // null past the end
    // Returns where an amount of experience leads: the current point, its progress from 0 to 1, and the experience that
    // it has and requires.
    void GetProgress(int xp, int& curPointIndex, float& curPointProgress, int& curPoints, int& curPointsTotal) const;
    static void Describe();

  private:
    struct Point {
        int count;
        std::string reward;
    };
    std::vector<Point> points_;
    int totalXp_ = 0;
};

}  // namespace Game
