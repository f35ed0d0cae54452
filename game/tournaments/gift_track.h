// The gifts that the player gets on the way through a tournament. Each requires a number of points after the previous
// one. If several are reached at once, the player gets them one after the other.
#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/rewards/reward.h"

namespace Game {

struct TournamentWaypoint {
    int ActivitiesCount;  // since the previous gift
    std::shared_ptr<Game::Reward> Reward;
};

// Parses the match's metadata: Base64 of [{"p": 10, "r": "diamonds = 10"}]. Skips gifts without a reward. If anything
// can't be read, logs an error and returns no gifts at all.
std::vector<TournamentWaypoint> ReadWaypoints(const std::string& metadata);

class GiftTrack {
  public:
    struct Progress {
        int64_t value = 0, target = 0;  // both 0 if there are no gifts
        float Fraction() const { return target > 0 ? std::min(1.0f, static_cast<float>(value) / target) : 1; }
    };

    void SetWaypoints(std::vector<TournamentWaypoint> waypoints) { waypoints_ = std::move(waypoints); }
    const std::vector<TournamentWaypoint>& WaypointsData() const { return waypoints_; }
    int Count() const { return static_cast<int>(waypoints_.size()); }

    void Add(int64_t points) { value_ += points; }
    int Reach();                                           // returns the number of newly reached gifts
    int CurWaypointIndex() const { return index_; }        // of the next gift: the number of those reached
    int64_t CurActivitiesValue() const { return value_; }  // towards the next gift
    int HandledWaypointIndex() const { return handled_; }  // of the last gift that the player got; -1 if none
    int64_t HandledActivitiesValue() const { return shownValue_; }
    Progress GetWaypointProgress() const;         // towards the next gift
    Progress GetHandledWaypointProgress() const;  // as the player last saw it

    bool HasGift() const { return handled_ + 1 < std::min(index_, Count()); }  // reached, but not taken yet
    std::shared_ptr<Reward> Take(int index);                                   // null if taken already or not reached
    std::shared_ptr<Reward> TakeAll();  // all that haven't been taken, as one reward; null if none
    void ResetHandledActivities();      // call when the player has seen the current progress
    static void Describe();

  private:
    std::vector<TournamentWaypoint> waypoints_;
    int index_ = 0;
    int64_t value_ = 0;
    int handled_ = -1;
    int64_t shownValue_ = 0;
};

}  // namespace Game
