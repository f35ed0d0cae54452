// Players compared with each other while an event lasts.
#pragma once

namespace Game {

class ITournamentManager {
  public:
    virtual ~ITournamentManager() = default;
    // Asks for news of all tournaments, again and again after so many seconds.
    virtual void ScheduleGameEventsUpdate(int seconds, bool now) = 0;
};

// There are no tournaments yet.
class TournamentManager final : public ITournamentManager {
  public:
    void ScheduleGameEventsUpdate(int, bool) override {}
};

}  // namespace Game
