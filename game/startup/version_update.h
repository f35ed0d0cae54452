// Looks for newer versions of the game and of its content. The store is queried twice a day for a new version. If that
// is the one that the remote configuration names, the player can skip it for three days; any other version can't be
// skipped. Newer content is only looked for at the start, since the game has to restart for it, and only if the settings
// contain a host for it.
#pragma once
#include "platform/base/task.h"
#include "platform/kits/app_update.h"

namespace pond {
class Preferences;
}

namespace Game {

class GameResourcesUpdaterController final : public Owner {
  public:
    // Queries the store at once if that is due. The startup awaits the response later.
    explicit GameResourcesUpdaterController(Preferences& preferences);
    struct Outcome {
        bool needsRestart = false;        // new content has been installed
        bool mustInstallVersion = false;  // the game can't continue with this version
    };
    Task<Outcome> TryCheckAndDownloadUpdates();  // for the startup
    Task<bool> LookForVersion();                 // returns whether the player has to install it before they can go on
    void TryQueueRewardWindow() const;           // for having updated to this version

  private:
    using Availability = app_update::Availability;
    Task<Availability> QueryStore();
    Task<bool> LookForContent();
    Task<> OfferVersion(bool canSkip);
    Task<> Install(bool canSkip);

    Preferences& preferences_;
    Task<Availability> storeQuery_;
};

}  // namespace Game
