// Newer versions of the game and of its content.
#pragma once
#include "platform/base/task.h"
#include "platform/outside/kit.h"

namespace DeduzUrazod {

class IResourcesUpdater {
  public:
    virtual ~IResourcesUpdater() = default;
    struct Outcome {
        bool needsRestart = false;        // new content is in place
        bool mustInstallVersion = false;  // the game can't go on before
    };
    virtual Task<Outcome> TryCheckAndDownloadUpdates() = 0;
};

// There is never a newer one, unless the settings file says so: "updates.NeedsRestart": [false, true, false]
class ResourcesUpdater final : public Owner, public IResourcesUpdater {
  public:
    Task<Outcome> TryCheckAndDownloadUpdates() override {
        constexpr Kit kit("updates");
        co_return Outcome{.needsRestart = kit.Now("NeedsRestart", false)};
    }
};

}  // namespace DeduzUrazod
