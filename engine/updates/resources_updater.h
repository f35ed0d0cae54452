// Brings the content to the version that its server publishes for this version of the game: Check, Download, Install.
// Each phase is a task that ends in one of its states and may be begun again after it failed; nothing that has come is
// loaded twice. The game plays with the old content until its next run, and whatever ends the program at whatever moment,
// that one finds all of the old content or all of the new.
//
// What the server has for a game, below PACKAGE/prod/google: VERSION.version, whose first line names the newest content,
// its manifest as CONTENT/__info.json, and all packs under their stored names in res/. `content_builder --publish` writes it.
#pragma once
#include <set>

#include "engine/updates/resources_pack.h"
#include "engine/updates/signed_urls.h"
#include "platform/base/task.h"

class Content;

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

struct UpdateWishes {
    bool baseOnly = false;            // only what the game needs
    std::set<std::string> forced;     // only these groups, of the version that is there. Empty: all
    bool skipsVersionUpdate = false;  // the server isn't asked for a newer one
    size_t connections = 4;           // files that are loaded side by side, at most
};

class ResourcesUpdater final : public Owner {
  public:
    // In the player's folder lie "assetpack", from which the content was opened, and "Updates", where new things wait.
    ResourcesUpdater(const Content& content, const std::filesystem::path& playersFolder,
                     std::shared_ptr<IUrlProvider> urls, UpdateWishes wishes = {});
    static std::string ServerUpdatePath();

    Task<> Check(double maxSeconds = 5);  // until the newest version is known
    Task<> Download();
    Task<> Install();

    UpdateState State() const { return state_; }

    // Of the version that is being loaded, once there is one.
    bool ResourcesAreFull() const;
    bool BaseResourcesAreFull() const;
    bool ForcedResourcesAreFull() const;
    int64_t MissingPacksSize() const { return missing_; }
    float Progress() const;                           // of the download, from 0 to 1
    bool NeedsRestart() const { return isChanged_; }  // the next run has other content than this one
    void PrintStatistics(bool onlyMissing) const;     // writes into the log what there is of each group

  private:
    struct Loading;
    struct Queue;
    // A frame is drawn before the phase goes on.
    Task<> SetStateAndWait(UpdateState state);
    Task<UpdateState> FindUpdate(double maxSeconds);
    Task<std::optional<std::string>> AskForVersion(double maxSeconds);
    Task<bool> FetchManifest(std::string version);
    std::optional<ResourceFilesInfo> ReadPendingManifest() const;
    void DeletePending() const;
    void CountMissing();
    bool IsWanted(const ResourcesPack& pack) const;
    void StartNext(Queue& queue);
    void TakeEnded(Queue& queue);

    const Content& content_;
    const ResourcesPack::Folders folders_;
    const std::shared_ptr<IUrlProvider> urls_;
    const UpdateWishes wishes_;
    std::vector<ResourcesPack> packs_;
    UpdateState state_ = UpdateState::None;
    bool isPending_ = false;  // `packs_` are those of a newer manifest
    int64_t missing_ = 0, received_ = 0;
    bool isChanged_ = false;
};

}  // namespace DeduzUrazod
