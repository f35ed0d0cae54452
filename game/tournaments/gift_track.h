// Gifts on the way through a tournament. Each is so many points behind the one before it. Who reaches several at once gets
// them one after the other.
#pragma once
#include "game/rewards/reward.h"

namespace Game {

struct TournamentWaypoint {
    int ActivitiesCount;  // points from the gift before
    std::shared_ptr<Game::Reward> Reward;
};

// As the service tells them: Base64 of [{"p": 10, "r": "diamonds = 10"}]. Empty, with an error line, when one of them can't
// be read; those without a reward are left out.
std::vector<TournamentWaypoint> ReadWaypoints(const std::string& metadata);

class GiftTrack {
  public:
    struct Progress {
        int64_t value = 0, most = 0;  // (0, 0) where there are no gifts
        float Share() const { return most > 0 ? std::min(1.0f, static_cast<float>(value) / most) : 1; }
    };

    void SetWaypoints(std::vector<TournamentWaypoint> waypoints) { waypoints_ = std::move(waypoints); }
    const std::vector<TournamentWaypoint>& WaypointsData() const { return waypoints_; }
    int Count() const { return static_cast<int>(waypoints_.size()); }

    void Add(int64_t points) { value_ += points; }
    int Reach();                                           // how many more gifts that is enough for
    int CurWaypointIndex() const { return index_; }        // of the next gift: so many were reached
    int64_t CurActivitiesValue() const { return value_; }  // towards it
    int HandledWaypointIndex() const { return handled_; }  // of the last one that the player got; -1: none yet
    Progress GetWaypointProgress() const;                  // towards the next
    Progress GetHandledWaypointProgress() const;           // as the player saw it last

    bool HasGift() const { return handled_ + 1 < std::min(index_, Count()); }  // one was reached and waits
    std::shared_ptr<Reward> Take(int index);                                   // null: taken already, or not reached
    std::shared_ptr<Reward> TakeAll();  // what still waits, together. Null: nothing
    void ResetHandledActivities();      // the player has seen how far it is
    static void Describe();

  private:
    std::vector<TournamentWaypoint> waypoints_;
    int index_ = 0;
    int64_t value_ = 0;
    int handled_ = -1;
    int64_t shownValue_ = 0;
};

}  // namespace Game
