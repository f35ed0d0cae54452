// Downloads files frame by frame on the main thread, without retries. SafeDownloader (engine/updates/downloader.h) is
// more reliable.
//     const auto kit = CoroutineDownloader::DownloadToFile(url, folder / "kit.zip", 500, md5);
//     co_await kit->Start();
//     if (kit->State() == CoroutineDownloader::DownloadState::Success) ...
// A file is written as "kit.zip.tmp", which replaces "kit.zip" once it is complete and verified.
#pragma once
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/extras/tools/chunked_memory_stream.h"
#include "platform/base/event.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"

namespace pond::http {
struct Progress;
}

namespace DeduzUrazod {

// Callers report these numbers, so they must not change.
enum class DownloadHandlerState {
    NoError = 0,
    FailedToCreateMemBuf = 1,  // never set
    FailedToCreateFile = 2,
    FailedToReceiveData = 3,
    FailedMd5 = 4,
};

// Receives the body of a response in pieces.
class DownloadHandlerUniversal {
  public:
    // Keeps the data in memory if `file` is empty, and doesn't verify it if `md5` is.
    DownloadHandlerUniversal(std::string md5, const std::filesystem::path& file);
    bool ReceiveData(std::string_view piece);  // returns false if the transfer must end
    void CompleteContent();
    std::string GetData() const { return memory_.ToArray(); }
    DownloadHandlerState State() const { return state_; }

  private:
    void Check(const std::expected<void, files::Error>& written, DownloadHandlerState failure);

    const std::string md5_;
    std::optional<digests::Digest> digest_;
    std::optional<files::Writer> file_;
    ChunkedMemoryStream memory_;
    DownloadHandlerState state_ = DownloadHandlerState::NoError;
};

class CoroutineDownloader final : public Owner {
  public:
    enum class DownloadState { Init = 0, Downloading = 1, Failed = 2, Success = 3 };
    enum class ContentLengthResult { Pending = 0, Fail = 1, Success = 2 };

    // Both return null if the URL isn't absolute. `size` is 0 and `md5` empty if they are unknown. An empty path throws
    // std::invalid_argument.
    static std::shared_ptr<CoroutineDownloader> DownloadToFile(const std::string& url,
                                                               const std::filesystem::path& saveFilePathName,
                                                               int64_t size = 0, const std::string& md5 = {});
    static std::shared_ptr<CoroutineDownloader> DownloadToMemory(const std::string& url);
    CoroutineDownloader(std::string url, std::filesystem::path file, int64_t size, std::string md5);

    // A file that already exists counts as downloaded. `completeAction` is added to OnDownloadEndEvent.
    Task<> Start(Action<CoroutineDownloader&> completeAction = {});

    const std::filesystem::path& DownloadedFilePathName() const { return file_; }
    std::string Name() const { return file_.filename(); }
    float Progress() const;  // 0 to 1; 0 while the content length is unknown
    int64_t DownloadedSize() const;
    // Pending until a second piece of the body arrives; `contentLength` is the given size until then.
    ContentLengthResult GetContentLength(int64_t& contentLength) const;
    DownloadState State() const { return state_; }
    int ResponseCode() const { return responseCode_; }
    DownloadHandlerState HandlerState() const { return handlerState_; }
    std::span<const std::byte> Data() const { return std::as_bytes(std::span(data_)); }  // empty for a file
    const std::string& Text() const { return data_; }

    Event<CoroutineDownloader&> OnDownloadEndEvent;

  private:
    Task<bool> Receive();
    void TakeContentLength(int64_t announced);
    bool Accept(int responseCode);

    const std::string url_;
    const std::filesystem::path file_, temporary_;
    const std::string md5_;
    int64_t contentLength_;  // 0 if unknown
    ContentLengthResult contentLengthResult_ = ContentLengthResult::Pending;
    std::shared_ptr<http::Progress> progress_;
    DownloadState state_ = DownloadState::Init;
    int responseCode_ = 0;
    DownloadHandlerState handlerState_ = DownloadHandlerState::NoError;
    std::string data_;
};

// Downloads one file after the other. More may be added while it is running.
class DownloaderQueue final : public Owner {
  public:
    using Downloaders = std::vector<std::shared_ptr<CoroutineDownloader>>;

    void AddFileDownloader(std::shared_ptr<CoroutineDownloader> coroutineDownloader);
    // Returns false if the URL isn't absolute.
    bool AddNewDownloadTask(const std::string& url, const std::filesystem::path& downloadPathName, int64_t size = 0,
                            const std::string& md5 = {});

    // Continues after a failed download: listeners check the downloader's State(). Both actions are added to the events.
    Task<> Start(Action<CoroutineDownloader&> onNextDownloadEndEvent = {},
                 Action<DownloaderQueue&, const Downloaders&> onAllDownloadEndEvent = {});

    float Progress() const;  // the mean of all downloads
    int64_t DownloadedBytes() const;

    Event<CoroutineDownloader&> OnNextDownloadEndEvent;
    Event<DownloaderQueue&, const Downloaders&> OnAllDownloadEndEvent;

  private:
    Downloaders downloaders_;
};

}  // namespace DeduzUrazod
