// The app as its services see it: lifecycle events, version, and whether the start is complete.
//     Container::Get<IAppMain>()->OnApplicationPauseEvent().AddListener({*this, &Counter::OnPause});
// A restart in place creates a new instance. Main thread only.
#pragma once
#include <string>

#include "engine/core/events.h"

namespace DeduzUrazod {

class IAppMain {
  public:
    virtual ~IAppMain() = default;

    // The first three events are raised only after the start has succeeded.
    virtual Events::ITavroEvent<>& OnUpdateEvent() = 0;  // every frame
    virtual Events::ITavroEvent<bool>& OnApplicationFocusEvent() = 0;
    virtual Events::ITavroEvent<bool>& OnApplicationPauseEvent() = 0;
    // Also raised during the start, and always before OnApplicationPauseEvent.
    virtual Events::ITavroEvent<bool>& OnApplicationPauseUnsafeEvent() = 0;
    virtual Events::ITavroOneTimeEvent<>& OnApplicationQuitEvent() = 0;
    virtual Events::ITavroOneTimeEvent<>& OnDestroyEvent() = 0;  // also before a restart in place
    virtual Events::ITavroOneTimeEvent<>& OnGameInitializedEvent() = 0;

    virtual bool AppInitialized() const = 0;     // whether the start has succeeded
    virtual bool LogBackupComplete() const = 0;  // the logs of earlier runs are archived, or archiving them has failed
    virtual const std::string& Version() const = 0;
    // Version of the previous run. Throws std::logic_error until the start has read it.
    virtual const std::string& PreviousVersion() const = 0;

    virtual void SetSendLogsFlag() = 0;  // makes the next start, also a restart in place, archive and send the logs
    virtual void UnloadResources() = 0;  // unloads all resources; called before a restart in place
    virtual void Stop() = 0;             // stops raising these events
};

}  // namespace DeduzUrazod
