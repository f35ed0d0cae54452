// Newer versions of the game and of its content.
#pragma once
#include "platform/base/task.h"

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

// There is never a newer one.
class ResourcesUpdater final : public Owner, public IResourcesUpdater {
  public:
    Task<Outcome> TryCheckAndDownloadUpdates() override { co_return Outcome{}; }
};

}  // namespace DeduzUrazod
