/*
 * Keeps a list of points with their costs and rewards, and converts a total of experience into a
 * position on that track.
 */
#include "game/decor/stage_points.h"

#include "platform/types/describe.h"

namespace Game {

void StagePoints::Add(int count, const std::string& reward) {
    points_.push_back({count, reward});
    totalXp_ += count;
}

const std::string* StagePoints::Reward(int point) const {
    return point >= 0 && point < Count() ? &points_[static_cast<size_t>(point)].reward : nullptr;
}

// Pays for the points in order and stops at the first one that `xp` can't cover. With counts 10
// and 20, 15 gives index 1, 5 of 20 and progress 0.25; exactly 10 gives index 1 with 0 of 20. Past
// the last point the index equals Count(), and the last point is reported as full.
void StagePoints::GetProgress(int xp, int& curPointIndex, float& curPointProgress, int& curPoints,
                              int& curPointsTotal) const {
    curPointIndex = curPoints = curPointsTotal = 0;
    curPointProgress = 1;
    for (const Point& point : points_) {
        curPointsTotal = curPoints = point.count;
        if (xp < point.count) {
            curPoints = xp;
            curPointProgress = static_cast<float>(xp) / static_cast<float>(point.count);
            return;
        }
        xp -= point.count;
        curPointIndex++;
    }
}

void StagePoints::Describe() {
    Class<StagePoints> c("Game.StagePoints");
    c.constructor<>();
    c.method("Add", &StagePoints::Add);
    c.property("Count", &StagePoints::Count);
    c.property("TotalXp", &StagePoints::TotalXp);
    c.method("[]", +[](const StagePoints& points, int point) {
        const std::string* reward = points.Reward(point);
        return reward ? std::optional(*reward) : std::nullopt;
    });
    c.method("GetProgress", &StagePoints::GetProgress);
}

}  // namespace Game
