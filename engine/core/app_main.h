// The program as its services see it: the events of its life, its version, whether its start is over.
//     Container::Get<IAppMain>()->OnApplicationPauseEvent().AddListener({*this, &Counter::OnPause});
// A restart in place makes a new one. Main thread only.
#pragma once
#include <string>

#include "engine/core/events.h"

namespace DeduzUrazod {

class IAppMain {
  public:
    virtual ~IAppMain() = default;

    // These tell nothing before the start is over.
    virtual Events::ITavroEvent<>& OnUpdateEvent() = 0;  // every frame
    virtual Events::ITavroEvent<bool>& OnApplicationFocusEvent() = 0;
    virtual Events::ITavroEvent<bool>& OnApplicationPauseEvent() = 0;
    // Told during the start, too, and before OnApplicationPauseEvent.
    virtual Events::ITavroEvent<bool>& OnApplicationPauseUnsafeEvent() = 0;
    virtual Events::ITavroOneTimeEvent<>& OnApplicationQuitEvent() = 0;
    virtual Events::ITavroOneTimeEvent<>& OnDestroyEvent() = 0;  // also when the game restarts in place
    virtual Events::ITavroOneTimeEvent<>& OnGameInitializedEvent() = 0;

    virtual bool AppInitialized() const = 0;     // the start went well
    virtual bool LogBackupComplete() const = 0;  // the logs of earlier runs are packed, or couldn't be
    virtual const std::string& Version() const = 0;
    // Of the run before. Throws until the start has read it.
    virtual const std::string& PreviousVersion() const = 0;

    virtual void SetSendLogsFlag() = 0;  // the next start packs and sends the logs, also one in place
    virtual void UnloadResources() = 0;  // what the program itself holds, before a restart in place
    virtual void Stop() = 0;             // none of these events is raised any more
};

}  // namespace DeduzUrazod
