// Downloads that come to an end whatever the network does.
//     SafeDownloader downloader(urls, {.maxRetries = 5});
//     const auto result = co_await downloader.Download({.url = "res/kit.zip", .location = folder / "kit.zip", .size = 500});
// A file grows beside its place, as "kit.zip.tmp", and takes it when all of it is there and right: until then an old one
// stays. What was cut goes on where it ended, also in the next run of the program. One that is there already counts as
// loaded, unless it shall come anew.
#pragma once
#include <filesystem>
#include <memory>

#include "engine/updates/signed_urls.h"
#include "platform/base/task.h"

namespace http {
struct Request;
}

namespace DeduzUrazod {

// The numbers are the ones that callers report.
enum class DownloaderState { None = 0, Prepare = 1, Downloading = 2, Failed = 3, Aborted = 4, Completed = 5 };

// Why an attempt failed, as far as it tells whether another one makes sense.
enum class DownloadProblem {
    None,
    Network,  // it may come back
    Status,   // the server's answer was an error
    Url,
    Size,  // what came isn't what was announced
    Md5,
    NoSpace,
    File,
};

struct DownloadInfo {
    std::string url;                      // a path on the server, when there is somebody who makes addresses of paths
    std::filesystem::path location = {};  // empty: into memory, 64 MiB at most
    int64_t size = -1;                    // unknown
    std::string md5 = {};                 // unknown
    bool isAnew = false;                  // what is there of the file doesn't count
};

struct DownloadResult {
    DownloaderState state = DownloaderState::Failed;
    DownloadProblem problem = DownloadProblem::None;
    int status = 0;                        // of the last answer; 0: none came
    std::string data = {};                 // of a download into memory
    std::vector<std::string> errors = {};  // of all attempts

    bool IsComplete() const { return state == DownloaderState::Completed; }
};

class SafeDownloader final : public Owner {
  public:
    struct Settings {
        int maxRetries = 5;
        double answerSeconds = 5, silentSeconds = 10;  // until the answer begins, and without a byte of it
        double longestPause = 10;                      // before another attempt, in seconds
        bool usePolicy = true;
    };
    // Without `urls` a download's url is a whole address.
    SafeDownloader(std::shared_ptr<IUrlProvider> urls, Settings settings);

    // One at a time. It never throws for what the network, the server or the disk does.
    Task<DownloadResult> Download(DownloadInfo info);
    void Abort();  // also while it waits for another attempt

    DownloaderState State() const { return state_; }
    int RetryCount() const { return retries_; }
    int64_t ReceivedBytes() const;  // of the running download, with what was there before
    int64_t TotalBytes() const;     // that it will have; -1 until anybody has told

  private:
    struct Arrival;
    Task<DownloadResult> Try(std::shared_ptr<Arrival> arrival);
    http::Request RequestFor(const std::shared_ptr<Arrival>& arrival, const std::string& url) const;
    bool MustTryAgain(const DownloadResult& result) const;
    Task<> Pause();

    const std::shared_ptr<IUrlProvider> urls_;
    const Settings settings_;
    std::shared_ptr<Arrival> arrival_;
    DownloaderState state_ = DownloaderState::None;
    int retries_ = 0;
    bool isAborted_ = false;
};

}  // namespace DeduzUrazod
