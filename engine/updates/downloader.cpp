#include "engine/updates/downloader.h"

#include <fmt/format.h>

#include <cmath>
#include <fstream>
#include <thread>

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/base/threads.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/http/http.h"

namespace DeduzUrazod {

using digests::Digest, digests::Kind;

namespace {

constexpr int nothingLeft = 416;  // the server has no bytes in the requested range

// Returns whether the partial file was already complete: the response then has a "Content-Range: bytes */500".
bool WasAlreadyComplete(const http::Response& response, int64_t size) {
    const std::string* range = response.status == nothingLeft ? response.Header("Content-Range") : nullptr;
    return range && range->ends_with(fmt::format("*/{}", size));
}

}  // namespace

// The received part of a download. Background threads and the network thread use it in turn, never at the same time.
struct SafeDownloader::Transfer {
    explicit Transfer(DownloadInfo wanted) : info(std::move(wanted)), part(info.location) {
        part += ".tmp";
        Restart();
    }

    const DownloadInfo info;
    std::filesystem::path part;
    const std::shared_ptr<http::Progress> progress = std::make_shared<http::Progress>();
    std::atomic<int64_t> size = 0;           // received so far
    std::atomic<int64_t> total = info.size;  // -1 if unknown
    std::string data;
    DownloadProblem problem = DownloadProblem::None;
    std::string error, notice;  // of the problem; the notice may be empty

    bool IsFile() const { return !info.location.empty(); }

    bool HasAll() const { return isInPlace || (info.size >= 0 && size == info.size); }

    // Returns an empty string if the URL is invalid.
    std::string Url(const IUrlProvider* urls, bool usePolicy) const {
        std::string url = urls ? urls->GetUrl(info.url, usePolicy) : info.url;
        if (url.contains("://")) return url;
        LogError("Url '{}' is not a valid!", info.url);
        return "";
    }

    static http::Request RequestFor(const std::shared_ptr<Transfer>& transfer, const std::string& url,
                                    const Settings& settings) {
        http::Request request{.url = url,
                              .limits = {.headers = settings.answerSeconds, .stall = settings.silentSeconds},
                              .receive =
                                  [transfer](std::span<const std::byte> bytes) {
            return transfer->Receive({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        },
                              .progress = transfer->progress};
        if (transfer->size > 0) request.headers = {{"Range", fmt::format("bytes={}-", transfer->size.load())}};
        return request;
    }

    void DeletePart() const {
        std::error_code ignored;
        if (IsFile()) std::filesystem::remove(part, ignored);
    }

    // Resumes from what an earlier download has left: the file itself, or a part of it.
    void Continue() {
        const bool canBeChecked = info.size >= 0 || !info.md5.empty();
        isInPlace = !info.ignoresExisting && canBeChecked && files::Exists(info.location) && IsCorrect(info.location);
        if (isInPlace) {
            std::error_code ignored;
            size = static_cast<int64_t>(std::filesystem::file_size(info.location, ignored));
            return;
        }
        std::ifstream stream(part, std::ios::binary);
        std::array<char, 65536> piece;
        while (!IsTooLong() && stream) {
            stream.read(piece.data(), piece.size());
            digest->Add({piece.data(), static_cast<size_t>(stream.gcount())});
            size += stream.gcount();
        }
        if (stream.bad() || IsTooLong()) Restart();
    }

    bool Receive(std::string_view bytes) {
        const int status = progress->status;
        if (progress->abort || (status != 200 && status != 206)) return false;  // ignores the body of an error response
        if (!std::exchange(hasBegun, true) && !Begin(status == 206)) return false;
        size += static_cast<int64_t>(bytes.size());
        if (IsTooLong()) return RefuseSize(size);
        digest->Add(bytes);
        if (!IsFile()) {
            data += bytes;
            return true;
        }
        return Check(file->Write(bytes));
    }

    // Called when everything is received: verifies the data, and moves a file to its final place.
    void Finish() {
        if (isInPlace) return;
        if (IsFile() && !file) file.emplace(part, size > 0);
        if (file && !Check(file->Close())) return;
        if (info.size >= 0 && size != info.size) {
            RefuseSize(size);
            return;
        }
        const std::string md5 = digests::Hex(digest->Finish());
        if (!info.md5.empty() && !EqualIgnoringCase(md5, info.md5)) return RefuseMd5(md5);
        std::error_code moved;
        if (IsFile()) std::filesystem::rename(part, info.location, moved);
        if (moved) Fail(DownloadProblem::File, info.location.string() + ": " + moved.message());
    }

    // If the partial file is longer than the server's, which may have changed since, the next attempt begins anew.
    void SetProblemOf(const http::Response& response) {
        if (response.status == nothingLeft) DeletePart();
        const bool isRefusal = response.status >= 400;
        problem = isRefusal ? DownloadProblem::Status : DownloadProblem::Network;
        error = isRefusal ? fmt::format("status {}", response.status) : response.error;
        if (response.problem == http::Problem::TimeOut && response.status == 0) {
            LogWarning("SafeDownloader: '{}' request will be aborted due to timeout!", info.url);
            error = "Request was aborted due to custom timeout";
        }
    }

    // Called after the response. Blocks while it verifies the data. `form` is the name of the downloader in errors.
    DownloadResult End(const http::Response& response, std::string_view form) {
        const bool wasComplete = WasAlreadyComplete(response, size);
        if (response.IsSuccess() || wasComplete)
            Finish();
        else if (problem == DownloadProblem::None)
            SetProblemOf(response);
        if (problem == DownloadProblem::None)
            return {.state = DownloaderState::Completed,
                    .status = wasComplete ? 200 : response.status,
                    .size = size,
                    .data = std::move(data)};
        DownloadResult result{
            .problem = problem, .status = response.status, .errors = {fmt::format("{}: {}", form, error)}};
        if (!notice.empty()) result.errors.push_back(notice);
        return result;
    }

  private:
    // Compares the size and the MD5, as far as they are known.
    bool IsCorrect(const std::filesystem::path& existing) const {
        std::error_code ignored;
        if (info.size >= 0 && std::cmp_not_equal(std::filesystem::file_size(existing, ignored), info.size))
            return false;
        if (info.md5.empty()) return true;
        const auto md5 = digests::OfFile(Kind::Md5, existing);
        return md5 && EqualIgnoringCase(digests::Hex(*md5), info.md5);
    }
    bool IsTooLong() const {
        constexpr int64_t maxInMemory = 64 << 20;
        if (info.size >= 0) return size > info.size;
        return !IsFile() && size > maxInMemory;
    }
    void Restart() {
        size = 0;
        digest.emplace(Kind::Md5);
    }
    bool Begin(bool isRest) {
        if (!isRest) Restart();
        if (progress->announced >= 0) total = size + progress->announced;
        if (info.size >= 0 && total != info.size) return RefuseSize(total);
        if (IsFile()) file.emplace(part, size > 0);
        return true;
    }
    bool Check(const std::expected<void, files::Error>& written) {
        if (written) return true;
        const bool isFull = written.error().problem == files::Problem::NoSpace;
        return Fail(isFull ? DownloadProblem::NoSpace : DownloadProblem::File, written.error().text);
    }
    bool RefuseSize(int64_t received) {
        notice = fmt::format(
            "SafeDownloader Download failed - received size {} for url '{}' is different from expected size {}. "
            "Retrying download from the beginning!",
            received, info.url, info.size);
        return Fail(DownloadProblem::Size,
                    fmt::format("Received size {} is different from expected size {}!", received, info.size));
    }
    void RefuseMd5(const std::string& md5) {
        notice = fmt::format(
            "SafeDownloader Download failed - calculated MD5 '{}' for url '{}' is different from expected MD5 {}. "
            "Retrying download from the beginning!",
            md5, info.url, info.md5);
        Fail(DownloadProblem::Md5,
             fmt::format("Calculated MD5: {} is different from expected MD5: {}!", md5, info.md5));
    }
    // Also deletes the partial file, which can't be completed any more.
    bool Fail(DownloadProblem what, std::string why) {
        problem = what;
        error = std::move(why);
        file.reset();
        DeletePart();
        return false;
    }

    std::optional<Digest> digest;
    std::optional<files::Writer> file;
    bool isInPlace = false;  // the final file exists already
    bool hasBegun = false;
};

// The attempts of one download: decides whether another one follows, and gathers the errors of all.
class SafeDownloader::Attempts {
  public:
    Attempts(DownloadInfo info, const Settings& settings, bool isAsync)
        : info_(std::move(info)), settings_(settings), isAsync_(isAsync), isResumed_(!info_.ignoresExisting) {}

    std::shared_ptr<Transfer> Begin() const {
        auto transfer = std::make_shared<Transfer>(info_);
        if (!isResumed_) transfer->DeletePart();
        return transfer;
    }
    // Returns the delay until the next attempt, in seconds, or nullopt if there is none.
    std::optional<double> PauseAfter(const DownloadResult& result) {
        errors_.insert(errors_.end(), result.errors.begin(), result.errors.end());
        const bool shouldRetry = result.state == DownloaderState::Failed && MustTryAgain(result);
        if (shouldRetry && retries_ < settings_.maxRetries) {
            const bool isLost = result.problem == DownloadProblem::Network;
            isResumed_ =
                !(isLost ? settings_.downloadFromScratchOnConnectionLost : settings_.downloadFromScratchOnOtherError);
            constexpr double first = 0.2;
            return std::min(std::ldexp(first, retries_++), settings_.maxPause);
        }
        if (shouldRetry && (retries_ > 0 || !isAsync_)) {
            const std::string count = retries_ > 0 ? fmt::format(" after {} attempts", retries_ + 1) : "";
            errors_.insert(errors_.begin(), fmt::format("SafeDownloader {} url '{}' failed{}!{}",
                                                        isAsync_ ? "Async downloading" : "Downloading", info_.url,
                                                        count, isAsync_ ? "." : ""));
        }
        return {};
    }
    std::vector<std::string> TakeErrors() { return std::move(errors_); }
    int Retries() const { return retries_; }

  private:
    bool MustTryAgain(const DownloadResult& result) const {
        switch (result.problem) {
            case DownloadProblem::NoSpace:
            case DownloadProblem::Url: return false;
            case DownloadProblem::Status: return result.status != 404 && (result.status != 403 || settings_.usePolicy);
            default: return true;
        }
    }

    const DownloadInfo info_;
    const Settings settings_;
    const bool isAsync_;
    bool isResumed_;
    int retries_ = 0;
    std::vector<std::string> errors_;
};

SafeDownloader::SafeDownloader(std::shared_ptr<IUrlProvider> urls, Settings settings)
    : urls_(std::move(urls)), settings_(settings) {}

int64_t SafeDownloader::ReceivedBytes() const { return transfer_ ? transfer_->size.load() : 0; }
int64_t SafeDownloader::TotalBytes() const { return transfer_ ? transfer_->total.load() : -1; }

void SafeDownloader::Abort() {
    isAborted_ = true;
    if (transfer_) transfer_->progress->abort = true;
}

Task<DownloadResult> SafeDownloader::Download(DownloadInfo info) {
    isAborted_ = false;
    Attempts attempts(std::move(info), settings_, true);
    while (true) {
        state_ = DownloaderState::Prepare;
        retries_ = attempts.Retries();
        transfer_ = attempts.Begin();
        DownloadResult result = co_await Try(transfer_);
        if (isAborted_ && !result.IsComplete()) result.state = DownloaderState::Aborted;
        if (const auto pause = attempts.PauseAfter(result)) {
            co_await Pause(*pause);
            if (result.status == 403 && urls_) urls_->UpdatePolicy();
            if (!isAborted_) continue;
            result.state = DownloaderState::Aborted;
        }
        transfer_.reset();
        state_ = result.state;
        result.errors = attempts.TakeErrors();
        co_return result;
    }
}

DownloadResult SafeDownloader::StartDownload(const DownloadInfo& info, const Settings& settings,
                                             const std::shared_ptr<IUrlProvider>& urls) {
    Attempts attempts(info, settings, false);
    while (true) {
        const auto transfer = attempts.Begin();
        DownloadResult result{.problem = DownloadProblem::Url};
        if (const std::string url = transfer->Url(urls.get(), settings.usePolicy); !url.empty()) {
            if (transfer->IsFile()) transfer->Continue();
            http::Response response{.status = 200};
            if (!transfer->HasAll()) response = http::SendAndWait(Transfer::RequestFor(transfer, url, settings));
            result = transfer->End(response, "Downloader");
        }
        const auto pause = attempts.PauseAfter(result);
        if (!pause || IsProgramEnding()) {
            result.errors = attempts.TakeErrors();
            return result;
        }
        std::this_thread::sleep_for(std::chrono::duration<double>(*pause));
        if (result.status == 403 && urls) urls->UpdatePolicy();
    }
}

Task<> SafeDownloader::Pause(double seconds) {
    const double end = ThisFrame().real + seconds;
    while (!isAborted_ && ThisFrame().real < end) co_await NextFrame();
}

Task<DownloadResult> SafeDownloader::Try(std::shared_ptr<Transfer> transfer) {
    // Aborts the request when this task ends, also if it is dropped because its owner was destroyed.
    const struct Ending {
        std::shared_ptr<http::Progress> progress;
        ~Ending() { progress->abort = true; }
    } ending{transfer->progress};
    const std::string url = transfer->Url(urls_.get(), settings_.usePolicy);
    if (url.empty()) co_return DownloadResult{.problem = DownloadProblem::Url};
    if (transfer->IsFile()) co_await Background([transfer] { transfer->Continue(); });
    http::Response response{.status = 200};
    if (!transfer->HasAll()) {
        state_ = DownloaderState::Downloading;
        response = co_await http::Send(Transfer::RequestFor(transfer, url, settings_));
    }
    DownloadResult result =
        co_await Background([transfer, response] { return transfer->End(response, "AsyncDownloader"); });
    co_return result;
}

}  // namespace DeduzUrazod
