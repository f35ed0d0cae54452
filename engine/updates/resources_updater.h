// Updates the content to the version that the server publishes for this version of the game, in three phases: Check,
// Download, Install. Each phase is a task that ends in one of its states and may be repeated after a failure; files
// that are complete aren't downloaded again. The game uses the old content until its next run. Even if the process is
// killed meanwhile, that run finds either the complete old content or the complete new one.
//
// The server's files are below PACKAGE/prod/google: VERSION.version, whose first line is the newest version of the
// content, its manifest as CONTENT/__info.json, and all packs under their stored names in res/. `content_builder
// --publish` writes them.
#pragma once
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "engine/updates/resources_pack.h"
#include "engine/updates/signed_urls.h"
#include "platform/base/event.h"
#include "platform/base/task.h"

namespace pond {
class Content;
}

namespace DeduzUrazod {

enum class UpdateState {
    None = 0,
    UpdatesCheck = 1,
    NothingToUpdate = 2,
    UpdatesAvailable = 3,
    UpdatesCheckFailed = 4,
    DownloadUpdates = 5,
    DownloadUpdatesSuccessfull = 6,
    DownloadUpdatesFailed = 7,
    InstallUpdates = 8,
    InstallUpdatesSuccessfull = 9,
    InstallUpdatesFailed = 10
};

struct UpdateOptions {
    bool baseOnly = false;            // only packs that the game can't do without
    std::set<std::string> forced;     // only these groups of the current version; empty for all
    bool skipsVersionUpdate = false;  // doesn't request the newest version from the server
    size_t connections = 4;           // maximum number of parallel downloads
};

class ResourcesUpdater final : public Owner {
  public:
    // The player's folder contains "assetpack" with the installed content, and "Updates" with pending downloads.
    ResourcesUpdater(const Content& content, const std::filesystem::path& playersFolder,
                     std::shared_ptr<IUrlProvider> urls, UpdateOptions options = {});
    static std::string ServerUpdatePath();

    Task<> Check(double maxSeconds = 5);  // `maxSeconds` limits the request for the newest version
    Task<> Download();
    Task<> Install();

    UpdateState State() const { return state_; }
    Events::TavroOneTimeEvent<ResourcesUpdater*> OnInitComplete;  // raised by the constructor
    Event<ResourcesUpdater&, UpdateState> OnUpdateStateChange;    // the next frame is drawn before the phase continues

    // These refer to the version being downloaded, if there is one.
    bool ResourcesAreFull() const;
    bool BaseResourcesAreFull() const;
    bool ForcedResourcesAreFull() const;
    int64_t MissingPacksSize() const { return missing_; }
    float Progress() const;                           // of the download, from 0 to 1; -1 if there is none
    bool NeedsRestart() const { return isChanged_; }  // the next run will use different content
    // Logs the state of each group, with the sizes of what is missing or not installed yet unless `onlyTotals` is set.
    void PrintStatistics(bool onlyMissing, bool onlyTotals = false) const;

  private:
    struct Loading;
    struct Queue;
    // Sets the state and waits a frame, so that it is drawn before the phase continues.
    Task<> SetStateAndWait(UpdateState state);
    Task<UpdateState> FindUpdate(double maxSeconds);
    Task<std::optional<std::string>> RequestVersion(double maxSeconds);
    Task<bool> FetchManifest(std::string version);
    std::optional<ResourceFilesInfo> ReadPendingManifest() const;
    bool DeletePending() const;  // on failure logs an error
    void CountMissing();
    bool IsWanted(const ResourcesPack& pack) const;
    void StartNext(Queue& queue);
    void CollectFinished(Queue& queue);

    const Content& content_;
    const ResourcesPack::Folders folders_;
    const std::shared_ptr<IUrlProvider> urls_;
    const UpdateOptions options_;
    std::vector<ResourcesPack> packs_;
    UpdateState state_ = UpdateState::None;
    bool isPending_ = false;  // `packs_` belong to a newer manifest, which isn't installed yet
    int64_t missing_ = 0, received_ = 0;
    bool isChanged_ = false;
};

}  // namespace DeduzUrazod
