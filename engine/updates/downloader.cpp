#include "engine/updates/downloader.h"

#include <fmt/format.h>

#include <cmath>
#include <fstream>

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/http/http.h"

namespace DeduzUrazod {

using digests::Digest, digests::Kind;

// The status of a response to a request for the rest of a file, if the server has no bytes there.
constexpr int nothingLeft = 416;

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
    std::string error;

    bool IsFile() const { return !info.location.empty(); }

    bool HasAll() const { return info.size >= 0 && size == info.size; }

    void DeletePart() const {
        std::error_code ignored;
        if (IsFile()) std::filesystem::remove(part, ignored);
    }

    // Resumes from the partial file of an earlier download.
    void Continue() {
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
        if (IsFile() && !file) file.emplace(part, size > 0);
        if (file && !Check(file->Close())) return;
        if (info.size >= 0 && size != info.size) return (void)RefuseSize(size);
        const std::string md5 = digests::Hex(digest->Finish());
        if (!info.md5.empty() && !EqualIgnoringCase(md5, info.md5))
            return (void)Fail(DownloadProblem::Md5,
                              fmt::format("Calculated MD5: {} is different from expected MD5: {}!", md5, info.md5));
        std::error_code moved;
        if (IsFile()) std::filesystem::rename(part, info.location, moved);
        if (moved) Fail(DownloadProblem::File, info.location.string() + ": " + moved.message());
    }

    // Sets the problem after an unsuccessful response. If the partial file is longer than the server's, which may have
    // changed since, the next attempt begins anew.
    void SetProblemOf(const http::Response& response) {
        if (response.status == nothingLeft) DeletePart();
        const bool isRefusal = response.status >= 400;
        problem = isRefusal ? DownloadProblem::Status : DownloadProblem::Network;
        error = isRefusal ? fmt::format("status {}", response.status) : response.error;
    }

  private:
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
        return Fail(DownloadProblem::Size,
                    fmt::format("Received size {} is different from expected size {}!", received, info.size));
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
    bool hasBegun = false;
};

namespace {

// Returns whether the partial file was already complete: the response then has a "Content-Range: bytes */500".
bool WasAlreadyComplete(const http::Response& response, int64_t size) {
    const std::string* range = response.status == nothingLeft ? response.Header("Content-Range") : nullptr;
    return range && range->ends_with(fmt::format("*/{}", size));
}

}  // namespace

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
    if (!info.ignoresExisting && !info.location.empty() && files::Exists(info.location))
        co_return DownloadResult{.state = state_ = DownloaderState::Completed};
    std::vector<std::string> errors;
    for (retries_ = 0;; ++retries_) {
        state_ = DownloaderState::Prepare;
        transfer_ = std::make_shared<Transfer>(info);
        if (info.ignoresExisting && retries_ == 0) transfer_->DeletePart();
        DownloadResult result = co_await Try(transfer_);
        std::ranges::move(result.errors, std::back_inserter(errors));
        const bool shouldRetry = !result.IsComplete() && MustTryAgain(result);
        if (shouldRetry && retries_ < settings_.maxRetries) {
            co_await Pause();
            if (result.status == 403 && urls_) urls_->UpdatePolicy();
            if (!isAborted_) continue;
        }
        if (isAborted_ && !result.IsComplete())
            result.state = DownloaderState::Aborted;
        else if (shouldRetry && retries_ > 0)
            errors.insert(errors.begin(),
                          fmt::format("SafeDownloader Async downloading url '{}' failed after {} attempts!.", info.url,
                                      retries_ + 1));
        transfer_.reset();
        state_ = result.state;
        result.errors = std::move(errors);
        co_return result;
    }
}

// Exponential backoff: 200, 400, 800 ms ...
Task<> SafeDownloader::Pause() {
    constexpr double first = 0.2;
    const double end = ThisFrame().real + std::min(std::ldexp(first, retries_), settings_.maxPause);
    while (!isAborted_ && ThisFrame().real < end) co_await NextFrame();
}

bool SafeDownloader::MustTryAgain(const DownloadResult& result) const {
    switch (result.problem) {
        case DownloadProblem::NoSpace:
        case DownloadProblem::Url: return false;
        case DownloadProblem::Status: return result.status != 404 && (result.status != 403 || settings_.usePolicy);
        default: return true;
    }
}

Task<DownloadResult> SafeDownloader::Try(std::shared_ptr<Transfer> transfer) {
    // Aborts the request when this task ends, also if it is dropped because its owner was destroyed.
    const struct Ending {
        std::shared_ptr<http::Progress> progress;
        ~Ending() { progress->abort = true; }
    } ending{transfer->progress};
    const std::string path = transfer->info.url, url = urls_ ? urls_->GetUrl(path, settings_.usePolicy) : path;
    if (!url.contains("://")) {
        LogError(fmt::format("Url '{}' is not a valid!", path));
        co_return DownloadResult{.problem = DownloadProblem::Url};
    }
    if (transfer->IsFile()) co_await Background([transfer] { transfer->Continue(); });
    http::Response response{.status = 200};
    if (!transfer->HasAll()) {
        state_ = DownloaderState::Downloading;
        response = co_await http::Send(RequestFor(transfer, url));
    }
    if (response.IsSuccess() || WasAlreadyComplete(response, transfer->size))
        co_await Background([transfer] { transfer->Finish(); });
    else if (transfer->problem == DownloadProblem::None)
        transfer->SetProblemOf(response);
    if (transfer->problem == DownloadProblem::None)
        co_return DownloadResult{
            .state = DownloaderState::Completed, .status = response.status, .data = std::move(transfer->data)};
    co_return DownloadResult{
        .problem = transfer->problem, .status = response.status, .errors = {"AsyncDownloader: " + transfer->error}};
}

http::Request SafeDownloader::RequestFor(const std::shared_ptr<Transfer>& transfer, const std::string& url) const {
    http::Request request{.url = url,
                          .limits = {.headers = settings_.answerSeconds, .stall = settings_.silentSeconds},
                          .receive =
                              [transfer](std::span<const std::byte> bytes) {
        return transfer->Receive({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    },
                          .progress = transfer->progress};
    if (transfer->size > 0) request.headers = {{"Range", fmt::format("bytes={}-", transfer->size.load())}};
    return request;
}

}  // namespace DeduzUrazod
