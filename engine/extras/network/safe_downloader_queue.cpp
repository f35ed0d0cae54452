/*
 * Feeds one SafeDownloader from a queue, file by file. A file stays at the front until it is
 * complete or its failure is accepted, so after an abort or a failure the next Start resumes with
 * it.
 */
#include "engine/extras/network/safe_downloader_queue.h"

#include <algorithm>

namespace DeduzUrazod {

SafeDownloaderAsyncQueue::SafeDownloaderAsyncQueue(std::shared_ptr<IUrlProvider> urls,
                                                   SafeDownloader::Settings settings)
    : downloader_(Make<SafeDownloader>(std::move(urls), settings)) {}

void SafeDownloaderAsyncQueue::Add(DownloadInfo info) {
    total_ += std::max<int64_t>(info.size, 0);
    waiting_.push_back(std::move(info));
}

Task<SafeDownloaderAsyncQueue::State> SafeDownloaderAsyncQueue::Start() {
    if (state_ == State::Downloading)
        throw std::logic_error("SafeDownloaderAsyncQueue: Start() was called while downloading");
    state_ = State::Downloading;
    while (!waiting_.empty()) {
        // A copy, because `info` is still needed for onDownloaded after pop_front has destroyed
        // the element.
        const DownloadInfo info = waiting_.front();
        const DownloadResult result = co_await downloader_->Download(info);
        if (result.state == DownloaderState::Aborted) co_return state_ = State::Aborted;
        if (!result.IsComplete() && !continuesAfterFailure(info, result)) co_return state_ = State::Failed;
        waiting_.pop_front();
        // A skipped file isn't added to `received_`, though its size remains in `total_`.
        if (!result.IsComplete()) continue;
        received_ += result.size;
        onDownloaded(info, result);
    }
    co_return state_ = State::Complete;
}

}  // namespace DeduzUrazod
