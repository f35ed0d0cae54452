// The program's root, for services that listen to its lifecycle events. Tests raise these.
#pragma once
#include <string>

#include "engine/core/app_main.h"

namespace Game {

// The methods return references to members, so this object has to outlive everyone who keeps such
// a reference.
struct RunningApp final : DeduzUrazod::IAppMain {
    template <class... A>
    using Event = DeduzUrazod::Events::TavroEvent<A...>;
    using Once = DeduzUrazod::Events::TavroOneTimeEvent<>;
    using AnyOnce = DeduzUrazod::Events::ITavroOneTimeEvent<>;

    // Public, so that a test can raise them itself. Nothing here raises them.
    Event<> update;
    Event<bool> focus, pause, unsafePause;
    // One-time events, unlike the ones above, which can be raised repeatedly.
    Once quit, destroy, initialized;
    std::string version = "1.0.0";

    DeduzUrazod::Events::ITavroEvent<>& OnUpdateEvent() override { return update; }
    DeduzUrazod::Events::ITavroEvent<bool>& OnApplicationFocusEvent() override { return focus; }
    DeduzUrazod::Events::ITavroEvent<bool>& OnApplicationPauseEvent() override { return pause; }
    DeduzUrazod::Events::ITavroEvent<bool>& OnApplicationPauseUnsafeEvent() override { return unsafePause; }
    AnyOnce& OnApplicationQuitEvent() override { return quit; }
    AnyOnce& OnDestroyEvent() override { return destroy; }
    AnyOnce& OnGameInitializedEvent() override { return initialized; }
    // True from the beginning, whether or not a test has raised initialized.
    bool AppInitialized() const override { return true; }
    bool LogBackupComplete() const override { return true; }
    const std::string& Version() const override { return version; }
    // The same text as Version(), so a service sees no update, even if a test changes the version.
    const std::string& PreviousVersion() const override { return version; }
    void SetSendLogsFlag() override {}
    void UnloadResources() override {}
    void Stop() override {}
};

}  // namespace Game
