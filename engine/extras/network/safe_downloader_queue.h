// Downloads files one after the other. More may be added while it is running.
//     queue->Add({.url = "res/kit.zip", .location = folder / "kit.zip", .size = 500});
//     if (co_await queue->Start() == SafeDownloaderAsyncQueue::State::Complete) ...
#pragma once
#include <cstdint>
#include <deque>
#include <memory>

#include "engine/updates/downloader.h"
#include "platform/base/action.h"

namespace DeduzUrazod {

class SafeDownloaderAsyncQueue final : public Owner {
  public:
    enum class State { None = 0, Downloading = 1, Failed = 2, Aborted = 3, Complete = 4 };

    explicit SafeDownloaderAsyncQueue(std::shared_ptr<IUrlProvider> urls, SafeDownloader::Settings settings = {});
    void Add(DownloadInfo info);
    // Downloads all files. If one fails or is aborted, another call continues with that one. Only one call at a time.
    Task<State> Start();
    void Abort() { downloader_->Abort(); }

    Action<const DownloadInfo&, const DownloadResult&> onDownloaded;
    // Called when a file has failed. If it returns true, the queue continues with the other files.
    Func<bool, const DownloadInfo&, const DownloadResult&> continuesAfterFailure;

    State GetState() const { return state_; }
    int64_t ReceivedSize() const { return received_ + downloader_->ReceivedBytes(); }
    int64_t TotalSize() const { return total_; }  // of all files with a known size

  private:
    const std::shared_ptr<SafeDownloader> downloader_;
    std::deque<DownloadInfo> waiting_;
    State state_ = State::None;
    int64_t received_ = 0, total_ = 0;
};

}  // namespace DeduzUrazod
