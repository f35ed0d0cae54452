// Asks the phone's store twice a day for a newer version of the game. The remote configuration tells which one is
// expected: that one may be skipped for three days, any other can't be.
#pragma once
#include "engine/updates/resources_updater.h"
#include "platform/kits/app_update.h"

class Preferences;

namespace Game {

class GameResourcesUpdaterController final : public Owner, public DeduzUrazod::IResourcesUpdater {
  public:
    // Asks already, if it is time to: the start of the game waits for the answer later.
    explicit GameResourcesUpdaterController(Preferences& preferences);
    Task<Outcome> TryCheckAndDownloadUpdates() override;
    void TryQueueRewardWindow() const;  // of the version that runs now

  private:
    using Availability = app_update::Availability;
    bool IsTimeToUpdate() const;
    bool CanSkip();
    Task<Availability> AskStore();
    Task<> OfferVersion(bool canSkip);
    Task<> Install(bool canSkip);

    Preferences& preferences_;
    Task<Availability> asked_;
    std::shared_ptr<DeduzUrazod::IResourcesUpdater> resources_ = Make<DeduzUrazod::ResourcesUpdater>();
};

}  // namespace Game
