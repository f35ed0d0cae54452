// Downloads files reliably: retries after errors, and resumes interrupted downloads.
//     SafeDownloader downloader(urls, {.maxRetries = 5});
//     const auto result =
//         co_await downloader.Download({.url = "res/kit.zip", .location = folder / "kit.zip", .size = 500});
// A file is written as "kit.zip.tmp" and renamed when it is complete and verified; until then an old one stays in
// place. An interrupted download is resumed, even after a restart of the app. A file that already exists with the
// expected size and MD5 counts as downloaded, unless `ignoresExisting` is set.
#pragma once
#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/updates/signed_urls.h"
#include "platform/base/task.h"

namespace DeduzUrazod {

// Callers report these numbers, so they must not change.
enum class DownloaderState { None = 0, Prepare = 1, Downloading = 2, Failed = 3, Aborted = 4, Completed = 5 };

// Why an attempt failed. Decides whether to retry.
enum class DownloadProblem {
    None,
    Network,  // no connection, or it was interrupted
    Status,   // the server responded with an error
    Url,
    Size,  // the size differs from the expected one
    Md5,
    NoSpace,
    File,
};

struct DownloadInfo {
    std::string url;                      // a path if there is an IUrlProvider, otherwise a complete URL
    std::filesystem::path location = {};  // empty: downloads into memory, at most 64 MiB
    int64_t size = -1;                    // -1 if unknown
    std::string md5 = {};                 // empty if unknown
    bool ignoresExisting = false;         // ignores an existing or partial file
};

struct DownloadResult {
    DownloaderState state = DownloaderState::Failed;
    DownloadProblem problem = DownloadProblem::None;
    int status = 0;                        // HTTP status of the last response; 0 if there was none
    int64_t size = 0;                      // bytes of a complete download
    std::string data = {};                 // the content, if downloaded into memory
    std::vector<std::string> errors = {};  // of all attempts

    bool IsComplete() const { return state == DownloaderState::Completed; }
};

class SafeDownloader final : public Owner {
  public:
    struct Settings {
        int maxRetries = 5;
        double answerSeconds = 5, silentSeconds = 10;  // timeouts: until the response begins, and without data
        double maxPause = 10;                          // maximum delay between attempts, in seconds
        bool usePolicy = true;
        // Whether the next attempt ignores the partial file, after a lost connection or any other error.
        bool downloadFromScratchOnConnectionLost = false, downloadFromScratchOnOtherError = true;
    };
    // If `urls` is null, a download's url must be complete.
    SafeDownloader(std::shared_ptr<IUrlProvider> urls, Settings settings);

    // Only one at a time. Errors of the network, the server and the disk are returned, not thrown.
    Task<DownloadResult> Download(DownloadInfo info);
    void Abort();  // also between two attempts
    // For worker threads and tools: blocks until the download has ended.
    static DownloadResult StartDownload(const DownloadInfo& info, const Settings& settings,
                                        const std::shared_ptr<IUrlProvider>& urls);

    DownloaderState State() const { return state_; }
    int RetryCount() const { return retries_; }
    int64_t ReceivedBytes() const;  // of the current download, including a resumed part
    int64_t TotalBytes() const;     // of the complete download; -1 if unknown

  private:
    struct Transfer;
    class Attempts;
    Task<DownloadResult> Try(std::shared_ptr<Transfer> transfer);
    Task<> Pause(double seconds);

    const std::shared_ptr<IUrlProvider> urls_;
    const Settings settings_;
    std::shared_ptr<Transfer> transfer_;
    DownloaderState state_ = DownloaderState::None;
    int retries_ = 0;
    bool isAborted_ = false;
};

}  // namespace DeduzUrazod
