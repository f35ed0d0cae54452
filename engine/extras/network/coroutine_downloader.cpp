/*
 * Streams an HTTP body to a file or to memory and reports the outcome through getters and events.
 * Start runs Receive, which once per frame takes the pieces left by the network thread in Pieces
 * and hands them to a DownloadHandlerUniversal, which hashes and stores them. When the request is
 * over, the handler's result is checked first; then Accept judges the status code and gives the
 * file its final name. The http::Progress object is shared with the request: it brings the byte
 * counters back and carries the abort flag there. DownloaderQueue awaits such downloads in the
 * order they were added.
 */
#include "engine/extras/network/coroutine_downloader.h"

#include <fmt/format.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/http/http.h"

namespace DeduzUrazod {
namespace {

using Kind = digests::Kind;

const char* NameOf(DownloadHandlerState state) {
    switch (state) {
        case DownloadHandlerState::NoError: return "NoError";
        case DownloadHandlerState::FailedToCreateMemBuf: return "FailedToCreateMemBuf";
        case DownloadHandlerState::FailedToCreateFile: return "FailedToCreateFile";
        case DownloadHandlerState::FailedToReceiveData: return "FailedToReceiveData";
        case DownloadHandlerState::FailedMd5: return "FailedMd5";
    }
    return "";
}

std::shared_ptr<CoroutineDownloader> Create(const std::string& url, const std::filesystem::path& file, int64_t size,
                                            const std::string& md5) {
    if (url.contains("://")) return Make<CoroutineDownloader>(url, file, size, md5);
    LogError("Downloader: Wrong URL: '{}'", url);
    return nullptr;
}

// The pieces of a body that the network thread has received since the last frame.
class Pieces {
  public:
    // Copies the bytes, so that they don't depend on the network's buffer. The transfer is stopped
    // through Progress::abort, not through this result.
    bool Add(std::span<const std::byte> piece) {
        const std::lock_guard lock(mutex_);
        pieces_.emplace_back(reinterpret_cast<const char*>(piece.data()), piece.size());
        return true;
    }
    // Only the exchange happens under the lock, so hashing and writing the pieces don't hold up
    // the network thread.
    std::vector<std::string> Take() {
        const std::lock_guard lock(mutex_);
        return std::exchange(pieces_, {});
    }

  private:
    std::mutex mutex_;
    std::vector<std::string> pieces_;
};

}  // namespace

// --- DownloadHandlerUniversal

DownloadHandlerUniversal::DownloadHandlerUniversal(std::string md5, const std::filesystem::path& file)
    : md5_(std::move(md5)) {
    if (!md5_.empty()) digest_.emplace(Kind::Md5);
    if (file.empty()) return;
    file_.emplace(file);
    // The empty write shows at once whether the file can be created, so that this failure gets its
    // own state instead of that of a later write.
    Check(file_->Write({}), DownloadHandlerState::FailedToCreateFile);
}

void DownloadHandlerUniversal::Check(const std::expected<void, files::Error>& written, DownloadHandlerState failure) {
    if (written) return;
    LogError(written.error().text);
    state_ = failure;
}

bool DownloadHandlerUniversal::ReceiveData(std::string_view piece) {
    // After a failure, pieces may still arrive until the request has ended. They are dropped here,
    // so the first failure stays the reported one.
    if (state_ != DownloadHandlerState::NoError) return false;
    if (digest_) digest_->Add(piece);
    if (file_)
        Check(file_->Write(piece), DownloadHandlerState::FailedToReceiveData);
    else
        memory_.Write(piece);
    return state_ == DownloadHandlerState::NoError;
}

void DownloadHandlerUniversal::CompleteContent() {
    if (state_ != DownloadHandlerState::NoError) return;
    // Closing can fail as well, and it has to come before Accept renames the file.
    if (file_) Check(file_->Close(), DownloadHandlerState::FailedToReceiveData);
    if (digest_ && !EqualIgnoringCase(digests::Hex(digest_->Finish()), md5_)) state_ = DownloadHandlerState::FailedMd5;
}

// --- CoroutineDownloader

std::shared_ptr<CoroutineDownloader> CoroutineDownloader::DownloadToFile(const std::string& url,
                                                                         const std::filesystem::path& saveFilePathName,
                                                                         int64_t size, const std::string& md5) {
    // Create takes an empty path to mean a download to memory, so without this check the caller
    // would wait for a file that never appears.
    if (saveFilePathName.empty()) throw std::invalid_argument("Downloader: saveFilePathName can't be null");
    return Create(url, saveFilePathName, size, md5);
}

std::shared_ptr<CoroutineDownloader> CoroutineDownloader::DownloadToMemory(const std::string& url) {
    return Create(url, {}, 0, {});
}

// `temporary_` is built from `file_`, which must stay declared before it, because the parameter
// has been moved from. "kit.zip" gives "kit.zip.tmp", while an empty path stays empty and makes
// the handler use memory.
CoroutineDownloader::CoroutineDownloader(std::string url, std::filesystem::path file, int64_t size, std::string md5)
    : url_(std::move(url)),
      file_(std::move(file)),
      temporary_(file_.empty() ? "" : file_.string() + ".tmp"),
      md5_(std::move(md5)),
      contentLength_(size) {}

int64_t CoroutineDownloader::DownloadedSize() const { return progress_ ? progress_->received.load() : 0; }

// Divides by the length announced by the server, not by the size given to the constructor: 250
// bytes received of 500 announced give 0.5.
float CoroutineDownloader::Progress() const {
    const int64_t announced = progress_ ? progress_->announced.load() : 0;
    return announced > 0 ? static_cast<float>(DownloadedSize()) / static_cast<float>(announced) : 0;
}

CoroutineDownloader::ContentLengthResult CoroutineDownloader::GetContentLength(int64_t& contentLength) const {
    contentLength = contentLength_;
    return contentLengthResult_;
}

Task<> CoroutineDownloader::Start(Action<CoroutineDownloader&> completeAction) {
    OnDownloadEndEvent.Add(completeAction);
    state_ = DownloadState::Downloading;
    handlerState_ = DownloadHandlerState::NoError;
    if (file_.empty())
        LogInfo("Downloader: Downloading from URL: '{}' to memory.", url_);
    else
        LogInfo("Downloader: Downloading from URL: '{}' to file: '{}'", url_, temporary_.string());
    // Receive writes under the temporary name, so an interrupted download leaves no partial file
    // here that would be taken for a finished one.
    bool isComplete = !file_.empty() && files::Exists(file_);
    if (!isComplete) isComplete = co_await Receive();
    // Must be set before the event is raised, since listeners read State() to tell success from
    // failure.
    state_ = isComplete ? DownloadState::Success : DownloadState::Failed;
    OnDownloadEndEvent.Raise(*this);
}

Task<bool> CoroutineDownloader::Receive() {
    DownloadHandlerUniversal handler(md5_, temporary_);
    const auto progress = progress_ = std::make_shared<http::Progress>();
    // Ends the request if the downloader is destroyed.
    const struct Ending {
        std::shared_ptr<http::Progress> progress;
        ~Ending() { progress->abort = true; }
    } ending{progress};
    // Shared with the receive callback, so that the network thread still has a valid object to
    // write to if this coroutine is destroyed first.
    const auto pieces = std::make_shared<Pieces>();
    const Task<http::Response> request =
        http::Send({.url = url_, .receive = [pieces](auto piece) { return pieces->Add(piece); }, .progress = progress});
    int count = 0;
    for (bool isOver = false; !isOver;) {
        co_await NextFrame();
        // Must be read before Take(). If it were read afterwards, pieces arriving between the two
        // calls would be lost when the loop ends.
        isOver = request.IsDone();  // the last pieces have arrived by then
        for (const std::string& piece : pieces->Take()) {
            // `count` runs across frames, so this happens at most once per request. A negative
            // length becomes 0, which TakeContentLength treats as not announced.
            if (++count == 2) TakeContentLength(std::max<int64_t>(progress->announced, 0));
            // This only asks for the end. The loop goes on until the request is done, and the
            // handler refuses the remaining pieces.
            if (!handler.ReceiveData(piece)) progress->abort = true;
        }
    }
    const http::Response response = request.Result();
    // A response with an error status still has a complete body, so it is finished like any other
    // and can reach Accept, which tells the codes apart.
    const bool hasBody = response.IsSuccess() || response.problem == http::Problem::Status;
    if (hasBody) handler.CompleteContent();
    handlerState_ = handler.State();
    data_ = hasBody ? handler.GetData() : "";
    if (hasBody && handlerState_ == DownloadHandlerState::NoError) co_return Accept(response.status);
    LogError("Downloader: Download FAIL for URL: '{}'. {}\nResponse Code: {}\nHandler State: {}", url_, response.error,
             response.status, NameOf(handlerState_));
    co_return false;
}

bool CoroutineDownloader::Accept(int responseCode) {
    responseCode_ = responseCode;
    const std::string failure = fmt::format("Downloader: Download FAIL for URL: '{}'. ", url_);
    // Only 200 is accepted. Other codes that HTTP counts as successes, such as 204 or 206, end in
    // the default case and fail the download.
    switch (responseCode) {
        case 200: break;
        case 403: LogError("{}403 Forbidden.", failure); return false;
        case 404: LogError("{}404 Not Found", failure); return false;
        default: LogInfo("{}Unknown response code {}", failure, responseCode); return false;
    }
    // This overload of rename reports an error instead of throwing. For a download to memory
    // nothing is renamed, so `moved` stays clear and the result is true.
    std::error_code moved;
    if (!file_.empty()) std::filesystem::rename(temporary_, file_, moved);
    if (!moved) return true;
    LogError("{}{}", failure, moved.message());
    return false;
}

// The announced length wins over the given size. With 500 known and 480 announced, the length
// becomes 480, with a warning; with 0 announced, it stays 500 and still counts as Success. The
// result is Fail only if both are 0.
void CoroutineDownloader::TakeContentLength(int64_t announced) {
    const int64_t known = contentLength_;
    if (announced != 0) contentLength_ = announced;
    contentLengthResult_ = contentLength_ != 0 ? ContentLengthResult::Success : ContentLengthResult::Fail;
    if (announced != 0 && known != 0 && announced != known)
        LogWarning("Downloader: Received ContentLength size for URL: '{}' and known size are not matched ({}!={})!!!",
                   url_, announced, known);
    if (announced == 0)
        LogWarning("Downloader: Can't receive ContentLength size for URL: '{}'{}!!!", url_,
                   known == 0 ? "" : fmt::format(". Known size {} will be used", known));
}

// --- DownloaderQueue

void DownloaderQueue::AddFileDownloader(std::shared_ptr<CoroutineDownloader> coroutineDownloader) {
    downloaders_.push_back(std::move(coroutineDownloader));
}

bool DownloaderQueue::AddNewDownloadTask(const std::string& url, const std::filesystem::path& downloadPathName,
                                         int64_t size, const std::string& md5) {
    auto downloader = CoroutineDownloader::DownloadToFile(url, downloadPathName, size, md5);
    if (!downloader) return false;
    AddFileDownloader(std::move(downloader));
    return true;
}

Task<> DownloaderQueue::Start(Action<CoroutineDownloader&> onNextDownloadEndEvent,
                              Action<DownloaderQueue&, const Downloaders&> onAllDownloadEndEvent) {
    OnNextDownloadEndEvent.Add(onNextDownloadEndEvent);
    OnAllDownloadEndEvent.Add(onAllDownloadEndEvent);
    // Uses an index and reads the size again each time, because downloaders added during the
    // co_await may reallocate the vector. For the same reason `downloader` is a copy of the
    // pointer, not a reference into the vector.
    for (size_t i = 0; i < downloaders_.size(); ++i) {
        const auto downloader = downloaders_[i];
        co_await downloader->Start();
        OnNextDownloadEndEvent.Raise(*downloader);
    }
    OnAllDownloadEndEvent.Raise(*this, downloaders_);
}

// Each download has the same weight whatever its size: one at 1 and one at 0.5 give 0.75.
float DownloaderQueue::Progress() const {
    float sum = 0;
    for (const auto& downloader : downloaders_) sum += downloader->Progress();
    return downloaders_.empty() ? 0 : sum / static_cast<float>(downloaders_.size());
}

int64_t DownloaderQueue::DownloadedBytes() const {
    int64_t sum = 0;
    for (const auto& downloader : downloaders_) sum += downloader->DownloadedSize();
    return sum;
}

}  // namespace DeduzUrazod
