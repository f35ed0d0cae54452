#include "engine/updates/resources_updater.h"

#include <fmt/format.h>

#include "engine/core/parsing.h"
#include "engine/logging/logger.h"
#include "engine/updates/downloader.h"
#include "platform/base/frame.h"
#include "platform/content/content.h"
#include "platform/content/installed.h"
#include "platform/files/files.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"
#include "platform/zip/zip.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("ResourcesUpdater");
constexpr const char *manifestName = "__info.json", *versionName = "resources.ver";
constexpr double secondsForOneMore = 5;  // without a failure, until one more parallel download is allowed

bool IsVersion(std::string_view text) {
    constexpr size_t maxLength = 40;
    return !text.empty() && text.size() <= maxLength && text.find_first_not_of("0123456789.") == text.npos;
}

// Packs contain scripts, so a manifest without all digests is rejected.
bool HasDigests(const ResourceFilesInfo& manifest) {
    return std::ranges::all_of(manifest.FilesInfo, [](const ResourceFilesInfo::Info& file) {
        return file.Md5.size() == 32 && file.Md5.find_first_not_of("0123456789abcdefABCDEF") == file.Md5.npos;
    });
}

std::string UnpackedManifest(std::string answer) {
    if (answer.starts_with('{')) return answer;
    ZipReader archive;
    if (!archive.OpenBuffer(std::as_bytes(std::span(answer)))) return {};
    const auto entry = archive.LocateEntry(manifestName);
    return entry ? archive.ReadEntry(entry->id).value_or("") : "";
}

std::optional<ResourceFilesInfo> ParsedManifest(const std::string& text) {
    try {
        auto manifest = ResourceFilesInfoUtils::DeserializeResourceFilesInfoFromJsonString(text);
        if (HasDigests(manifest)) return manifest;
        log.Error("Update failed! ResourcesInfo file has files without a digest");
    } catch (const std::exception& error) {
        log.Error("Update failed! ResourcesInfo file can't be read: {}", error.what());
    }
    return {};
}

}  // namespace

ResourcesUpdater::ResourcesUpdater(const Content& content, const std::filesystem::path& playersFolder,
                                   std::shared_ptr<IUrlProvider> urls, UpdateOptions options)
    : content_(content),
      folders_{.updates = playersFolder / "Updates", .installed = content.Files().InstalledFolder()},
      urls_(std::move(urls)),
      options_(std::move(options)),
      packs_(ResourcesPack::AllOf(content.Files().ReadManifest(), content.Files().ShippedNames(), folders_)) {
    OnInitComplete.Invoke(this);
}

std::string ResourcesUpdater::ServerUpdatePath() {
    return fmt::format("{}/prod/{}", TheEnvironment().device.package, store::Name);
}

Task<> ResourcesUpdater::SetStateAndWait(UpdateState state) {
    if (std::exchange(state_, state) != state) OnUpdateStateChange.Raise(*this, state);
    co_await NextFrame();
}

// --- State

bool ResourcesUpdater::IsWanted(const ResourcesPack& pack) const {
    if (!options_.forced.empty()) return options_.forced.contains(pack.Name());
    return !options_.baseOnly || pack.Category() == ResourceCategory::Base;
}

bool ResourcesUpdater::ResourcesAreFull() const {
    return std::ranges::all_of(packs_, [](const ResourcesPack& pack) { return pack.State() == PackState::UpToDate; });
}
bool ResourcesUpdater::BaseResourcesAreFull() const {
    return std::ranges::all_of(packs_, [](const ResourcesPack& pack) {
        return pack.Category() != ResourceCategory::Base || pack.State() == PackState::UpToDate;
    });
}
bool ResourcesUpdater::ForcedResourcesAreFull() const {
    return std::ranges::all_of(packs_, [&](const ResourcesPack& pack) {
        return !options_.forced.contains(pack.Name()) || pack.State() == PackState::UpToDate;
    });
}

float ResourcesUpdater::Progress() const {
    if (state_ == UpdateState::DownloadUpdatesSuccessfull) return 1;
    if (state_ != UpdateState::DownloadUpdates) return -1;
    if (missing_ == 0) return 0;
    return std::min(1.0f, static_cast<float>(received_) / static_cast<float>(missing_));
}

void ResourcesUpdater::PrintStatistics(bool onlyMissing, bool onlyTotals) const {
    constexpr const char* states[] = {"ReadyToDownload", "ReadyToInstall", "UpToDate"};
    std::string text = ResourcesAreFull() ? "Resources are full." : "Some resources are missed or not full:";
    for (const ResourcesPack& pack : packs_) {
        if (onlyMissing && pack.State() == PackState::UpToDate) continue;
        const int64_t missing = pack.SizeOf(PackState::ReadyToDownload),
                      received = pack.SizeOf(PackState::ReadyToInstall);
        text +=
            fmt::format("\n\t{} update pack: {}\n\tState: {}\n\tSize: {}",
                        pack.Category() == ResourceCategory::Base ? "Base resources" : "Resources", pack.Name(),
                        states[static_cast<int>(pack.State())], missing + received + pack.SizeOf(PackState::UpToDate));
        if (!onlyTotals && missing > 0) text += fmt::format("\n\tDownload size: {}", missing);
        if (!onlyTotals && received > 0) text += fmt::format("\n\tDownloaded bytes: {}", received);
    }
    log.Info(text);
}

// Counts the bytes to download. A pending manifest decides, if it is newer than the content of the game.
void ResourcesUpdater::CountMissing() {
    const auto pending = ReadPendingManifest();
    isPending_ = pending.has_value();
    packs_ = ResourcesPack::AllOf(pending ? *pending : content_.Files().ReadManifest(), content_.Files().ShippedNames(),
                                  folders_);
    missing_ = received_ = 0;
    for (const ResourcesPack& pack : packs_) {
        if (IsWanted(pack)) missing_ += pack.SizeOf(PackState::ReadyToDownload);
    }
}

std::optional<ResourceFilesInfo> ResourcesUpdater::ReadPendingManifest() const {
    const auto version = files::Read(folders_.updates / versionName);
    const auto text = files::Read(folders_.updates / manifestName);
    if (!version || !text || Utils::CompareVersions(*version, content_.ResourcesVersion()) <= 0) return {};
    return ParsedManifest(*text);
}

bool ResourcesUpdater::DeletePending() const {
    for (const auto& [name, text] : {std::pair(manifestName, "ResourcesInfo"), {versionName, "version"}}) {
        std::error_code error;
        std::filesystem::remove(folders_.updates / name, error);
        if (error) {
            log.Error("Can't delete pending {} file: {}", text, error.message());
            return false;
        }
    }
    return true;
}

// --- Check

Task<> ResourcesUpdater::Check(double maxSeconds) {
    co_await SetStateAndWait(UpdateState::UpdatesCheck);
    log.Info("Checking for updates.. Network: {}", TheEnvironment().device.network);
    const UpdateState found = co_await FindUpdate(maxSeconds);
    co_await SetStateAndWait(found);
}

Task<UpdateState> ResourcesUpdater::FindUpdate(double maxSeconds) {
    const std::string local = content_.ResourcesVersion();
    std::string newest = local;
    bool isPublished = false;
    if (options_.skipsVersionUpdate || !options_.forced.empty()) {
        log.Info("SkipResourcesVersionUpdate flag is set. Using local resources version for update check..");
    } else {
        if (!TheEnvironment().HasNetwork())
            co_return ResourcesAreFull() ? UpdateState::NothingToUpdate : UpdateState::UpdatesCheckFailed;
        const auto published = co_await RequestVersion(maxSeconds);
        if (!published) co_return UpdateState::UpdatesCheckFailed;
        if (published->empty() && ResourcesAreFull()) {
            log.Info("There is no version file on server. Nothing to update.");
            co_return UpdateState::NothingToUpdate;
        }
        if (published->empty())
            log.Warning("There is no version file on server. Local resources version will be used for update.");
        else if (*published != installed::RefusedVersion(folders_.installed))
            newest = *published;
        isPublished = !published->empty();
    }
    const int step = Utils::CompareVersions(newest, local);
    if (step < 0) log.Warning("Local resources version will be used for update because it's newer..");
    if (isPublished && step >= 0)
        log.Info("Local resources version: {}; Server resources version: {}", local, newest);
    else
        log.Info("Local resources version: {}", local);
    if (step == 0 && !DeletePending()) co_return UpdateState::UpdatesCheckFailed;
    if (step == 0 && ResourcesAreFull()) {
        log.Info("Nothing to update. Resources are full.");
        co_return UpdateState::NothingToUpdate;
    }
    if (step > 0 && !(files::Read(folders_.updates / versionName) == newest && ReadPendingManifest())) {
        const bool hasManifest = co_await FetchManifest(newest);
        if (!hasManifest) co_return UpdateState::UpdatesCheckFailed;
    }
    CountMissing();
    co_return UpdateState::UpdatesAvailable;
}

// Returns an empty string if no version is published or the server can't be reached, and nullopt after a timeout or an
// invalid response.
Task<std::optional<std::string>> ResourcesUpdater::RequestVersion(double maxSeconds) {
    using Settings = SafeDownloader::Settings;
    const auto downloader =
        Make<SafeDownloader>(urls_, Settings{.maxRetries = 1, .answerSeconds = 3, .usePolicy = false});
    const std::string url = fmt::format("{}/{}.version", ServerUpdatePath(), TheEnvironment().device.version);
    DownloadResult result;
    try {
        result = co_await Within(maxSeconds, downloader->Download({.url = url}));
    } catch (const TimedOut&) {
        log.Warning("Update check failed due to timeout {}s.", maxSeconds);
        co_return std::nullopt;
    }
    if (result.status == 404 || result.status == 403 || result.status == 0) co_return std::string();
    const std::string version = result.data.substr(0, result.data.find_first_of("\r\n"));
    if (result.IsComplete() && IsVersion(version)) co_return version;
    if (!result.IsComplete())
        log.Error("Update check failed! Can't get version file from server.\n{}", fmt::join(result.errors, "\n"));
    else if (version.empty())
        log.Error("Update check failed! Version file is empty.");
    else
        log.Warning("Update check failed! The version file is invalid.");  // a captive portal may have responded
    co_return std::nullopt;
}

// Writes the version last, since the manifest only takes effect with it.
Task<bool> ResourcesUpdater::FetchManifest(std::string version) {
    if (!DeletePending()) co_return false;
    const auto downloader = Make<SafeDownloader>(urls_, SafeDownloader::Settings{.maxRetries = 1, .answerSeconds = 2});
    const std::string url = fmt::format("{}/{}/{}", ServerUpdatePath(), version, manifestName);
    const double began = ThisFrame().real;
    DownloadResult result = co_await downloader->Download({.url = url});
    if (result.status == 0) co_return false;
    if (result.status == 404) {
        log.Error("Update failed! Can't find ResourcesInfo file on server!");
        co_return false;
    }
    if (!result.IsComplete()) {
        log.Error("Update failed! Can't download ResourcesInfo file.\n{}", fmt::join(result.errors, "\n"));
        co_return false;
    }
    log.Info("ResourcesInfo file was downloaded in: {:.2f}s", ThisFrame().real - began);
    const std::string text = UnpackedManifest(std::move(result.data));
    if (text.empty()) {
        log.Error("Update failed! Can't unpack ResourcesInfo file from zip!");
        co_return false;
    }
    if (!ParsedManifest(text)) co_return false;
    if (const auto written = files::Write(folders_.updates / manifestName, text); !written) {
        log.Error("Can't move pending ResourcesInfo file: {}", written.error().text);
        co_return false;
    }
    if (const auto written = files::Write(folders_.updates / versionName, version); !written) {
        log.Error("Can't write pending version File: {}", written.error().text);
        co_return false;
    }
    co_return true;
}

// --- Download

struct ResourcesUpdater::Loading {
    DownloadInfo info;
    std::shared_ptr<SafeDownloader> downloader;
    Task<DownloadResult> result;
};

// Begins with a single download, and adds a parallel one after each period with successful downloads and no failure.
struct ResourcesUpdater::Queue {
    std::vector<ResourceFilesInfo::Info> waiting;  // in reverse order
    std::vector<Loading> busy;
    const size_t maxDownloads;
    size_t allowed = 1;
    double since = ThisFrame().real;
    bool hasLoaded = false, hasFailed = false;
    int64_t loaded = 0;  // bytes of completed files

    bool IsOver() const { return busy.empty() && (waiting.empty() || hasFailed); }
    void AllowMore() {
        if (allowed >= maxDownloads || !hasLoaded || ThisFrame().real < since + secondsForOneMore) return;
        ++allowed;
        hasLoaded = false;
        since = ThisFrame().real;
    }
};

Task<> ResourcesUpdater::Download() {
    co_await SetStateAndWait(UpdateState::DownloadUpdates);
    Queue queue{.maxDownloads = options_.connections};
    for (const ResourcesPack& pack : packs_) {
        for (const ResourcesPack::File& file : pack.Files()) {
            if (IsWanted(pack) && file.state == PackState::ReadyToDownload) queue.waiting.push_back(file.info);
        }
    }
    std::ranges::reverse(queue.waiting);
    while (!queue.IsOver()) {
        queue.AllowMore();
        if (!queue.hasFailed && !queue.waiting.empty() && queue.busy.size() < queue.allowed) StartNext(queue);
        co_await NextFrame();
        CollectFinished(queue);
    }
    if (queue.hasFailed) CountMissing();
    co_await SetStateAndWait(queue.hasFailed ? UpdateState::DownloadUpdatesFailed
                                             : UpdateState::DownloadUpdatesSuccessfull);
}

void ResourcesUpdater::StartNext(Queue& queue) {
    const ResourceFilesInfo::Info file = std::move(queue.waiting.back());
    queue.waiting.pop_back();
    const std::string name = file.NameWithMd5();
    const DownloadInfo info{.url = fmt::format("{}/res/{}", ServerUpdatePath(), name),
                            .location = folders_.updates / name,
                            .size = file.Size,
                            .md5 = file.Md5};
    const auto downloader = Make<SafeDownloader>(urls_, SafeDownloader::Settings());
    queue.busy.push_back({info, downloader, downloader->Download(info)});
}

// The first final failure aborts the other downloads. Their partial files are kept.
void ResourcesUpdater::CollectFinished(Queue& queue) {
    received_ = 0;
    std::erase_if(queue.busy, [&](const Loading& one) {
        if (!one.result.IsDone()) {
            received_ += one.downloader->ReceivedBytes();
            return false;
        }
        const DownloadResult result = one.result.Result();
        if (result.IsComplete()) {
            log.Info("File '{}' was downloaded successfully.", one.info.location.string());
            queue.loaded += one.info.size;
            queue.hasLoaded = true;
        } else if (result.state == DownloaderState::Aborted) {
            log.Warning("Can't download file '{}'!", one.info.url);
        } else {
            queue.hasFailed = true;
            log.Error("Can't download file '{}'! Network: {}. Errors:\n{}", one.info.url,
                      TheEnvironment().device.network, fmt::join(result.errors, "\n"));
        }
        return true;
    });
    received_ += queue.loaded;
    if (!queue.hasFailed) return;
    for (const Loading& one : queue.busy) one.downloader->Abort();
}

// --- Install

Task<> ResourcesUpdater::Install() {
    if (state_ != UpdateState::DownloadUpdatesSuccessfull && state_ != UpdateState::InstallUpdatesFailed) {
        log.Warning("Nothing to install!");
        co_return;
    }
    co_await SetStateAndWait(UpdateState::InstallUpdates);
    struct Installed {
        std::vector<ResourcesPack> packs;
        std::string error;
        bool isChanged = false;
    };
    // New packs have other names than the old ones, so they aren't used until the new manifest is installed.
    const Installed result = co_await Background([all = Installed{packs_, {}}, folders = folders_]() mutable {
        for (ResourcesPack& pack : all.packs) {
            pack.UpdateStateAfterDownload(folders);
            if (pack.State() != PackState::ReadyToInstall) continue;
            all.isChanged = true;
            if (const auto installed = pack.Install(folders); !installed) {
                all.error = installed.error();
                break;
            }
        }
        return all;
    });
    packs_ = result.packs;
    isChanged_ = isChanged_ || result.isChanged;
    std::string error = result.error;
    if (error.empty() && isPending_ && BaseResourcesAreFull()) {
        const auto taken = installed::ActivateUpdate(folders_.updates, folders_.installed);
        isChanged_ = isChanged_ || taken;
        if (!taken) error = taken.error();
    }
    if (!error.empty())
        log.Error(error);
    else if (result.isChanged)
        log.Info("Updates are installed successfully.");
    co_await SetStateAndWait(error.empty() ? UpdateState::InstallUpdatesSuccessfull
                                           : UpdateState::InstallUpdatesFailed);
}

}  // namespace DeduzUrazod
