// Players compared with each other while an event lasts.
#pragma once
#include <cstdint>

#include "game/events/game_events.h"

namespace Game {

class IGameEventTournamentBase {
  public:
    virtual ~IGameEventTournamentBase() = default;
    virtual void PostScore(int64_t score) = 0;  // what the player gained
};
class IGameEventMergeTournamentInfo : public IGameEventInfo {
  public:
    virtual IGameEventTournamentBase& GameEventTournament() = 0;
    virtual void PostScore(int64_t score) = 0;
};
class IGameEventEndgameTournamentInfo : public IGameEventInfo {
  public:
    virtual IGameEventTournamentBase& GameEventTournament() = 0;
};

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
