// Newer versions of the game and of its content. The phone's store is asked twice a day for one of the game; the remote
// configuration tells which one is expected: that one may be skipped for three days, any other can't be. Content comes next,
// when the settings name a host that has it.
#pragma once
#include "platform/base/task.h"
#include "platform/kits/app_update.h"

class Preferences;

namespace Game {

class GameResourcesUpdaterController final : public Owner {
  public:
    // Asks already, if it is time to: the start of the game waits for the answer later.
    explicit GameResourcesUpdaterController(Preferences& preferences);
    struct Outcome {
        bool needsRestart = false;        // new content is in place
        bool mustInstallVersion = false;  // the game can't go on before
    };
    Task<Outcome> TryCheckAndDownloadUpdates();
    void TryQueueRewardWindow() const;  // of the version that runs now

  private:
    using Availability = app_update::Availability;
    bool IsTimeToUpdate() const;
    bool CanSkip();
    Task<Availability> AskStore();
    Task<bool> LookForVersion(bool canSkip, bool isForced);
    Task<bool> LookForContent(bool isDue);
    Task<> OfferVersion(bool canSkip);
    Task<> Install(bool canSkip);

    Preferences& preferences_;
    Task<Availability> asked_;
};

}  // namespace Game
