// The way to a reward in parts, for the scripts of live events: each point wants so much experience and brings something.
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
    // Where so much experience leads: the point that is being filled, its share, and what it has of what it wants.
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
