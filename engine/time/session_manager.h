// The player's sessions. One goes on through pauses and restarts of up to the time-out; a longer one begins the next.
// All times are milliseconds, points in time since 1970 UTC.
#pragma once
#include "engine/core/events.h"

class Preferences;

namespace DeduzUrazod {

class ISessionManager {
  public:
    virtual ~ISessionManager() = default;
    // A session that began before anybody could listen is told now. Scripts call it when all listeners are in place.
    virtual void SendPendingEvents() = 0;
    virtual Events::ITavroEvent<>& OnNewSession() = 0;
    virtual int64_t SessionNumber() const = 0;  // from 1 on
    virtual bool FirstSession() const = 0;
    virtual int64_t StartTime() const = 0;
    virtual int64_t SessionTime() const = 0;  // played so far, without pauses
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

// Goes on with the stored session or begins the next one. It pauses itself when the run ends.
std::shared_ptr<ISessionManager> MakeSessionManager(int timeOutSeconds, Preferences& preferences);

}  // namespace DeduzUrazod
