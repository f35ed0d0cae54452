// The player's sessions. A session continues after a pause or restart no longer than the timeout; after a longer one
// the next session begins. All times are in milliseconds, and timestamps count from 1970 UTC.
#pragma once
#include <cstdint>
#include <memory>

#include "engine/core/events.h"

namespace pond {
class Preferences;
}

namespace DeduzUrazod {

class ISessionManager {
  public:
    virtual ~ISessionManager() = default;
    // Raises OnNewSession for a session that began before there were listeners. Scripts call it when all are added.
    virtual void SendPendingEvents() = 0;
    virtual Events::ITavroEvent<>& OnNewSession() = 0;
    virtual int64_t SessionNumber() const = 0;  // starts at 1
    virtual bool FirstSession() const = 0;
    virtual int64_t StartTime() const = 0;
    virtual int64_t SessionTime() const = 0;  // active time so far, without pauses
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

// Continues the stored session or begins the next one. The manager pauses itself when the run ends.
std::shared_ptr<ISessionManager> MakeSessionManager(int timeOutSeconds, Preferences& preferences);

}  // namespace DeduzUrazod
