// Downloads newer content from its server, as the player sees it: texts and a progress bar on the loading screen, and a
// dialog if something fails. If the installed content is complete, the player can always continue without the update.
#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/updates/resources_updater.h"

namespace pond {
class Preferences;
}

namespace Game {

struct ContentUpdateOptions : UpdateOptions {
    std::string name = "Regular";  // of the download, for analytics
    bool warnsOfSize = true;       // before large downloads over a mobile network
};

class ContentUpdate final : public Owner {
  public:
    explicit ContentUpdate(Preferences& preferences, ContentUpdateOptions options = {});
    static bool HasServer();

    // If the update isn't due, only loads missing content. Returns whether the game has to restart for new content.
    Task<bool> Run(bool isDue);

  private:
    using UpdateState = UpdateState;
    bool IsComplete() const;
    Task<> NextPhase();
    std::optional<bool> Result() const;
    Task<> Check();
    Task<> Download();
    Task<> Install();
    Task<bool> MayContinue();
    Task<> WarnOfSize();
    Task<bool> AskToRetry(bool isFull);
    bool HasFailed() const;
    bool HasDiskSpace() const;
    void ReportStart();
    void ReportEnd();

    Preferences& preferences_;
    const ContentUpdateOptions options_;
    const std::shared_ptr<IUrlProvider> urls_;
    const std::shared_ptr<ResourcesUpdater> updater_;
    const bool wasComplete_;  // before the update

    int starts_ = 0;      // number of times that the download was started
    int64_t size_ = 0;    // of the whole download, in bytes
    double seconds_ = 0;  // duration of the download, excluding the time while the game was paused
};

}  // namespace Game
