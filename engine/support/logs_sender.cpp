/*
 * Uploads packed logs in two steps that are linked by the file name. Prepare() renames each zip to
 * .logs2send, after which log packing neither extends nor deletes it; Send() waits for a network
 * and lets SendAll() upload the files with that ending in the background. A file is deleted after
 * status 200 and otherwise keeps its name, so the next Send() finds it again.
 */
#include "engine/support/logs_sender.h"

#include <mutex>

#include "engine/logging/logger.h"
#include "platform/base/cleanup.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

using std::filesystem::path;

const VortaLog log = LogManager::GetLogger("LogsSender");
constexpr const char* toSend = "*.logs2send";
std::mutex sendingMutex;

bool SendOne(const path& archive, const std::string& url) {
    auto bytes = files::Read(archive);
    if (!bytes) {
        log.Error(bytes.error().text);
        return false;
    }
    const http::Response response = http::SendAndWait(
        {.method = "PUT", .url = url, .headers = {{"Content-Type", "application/zip"}}, .body = *std::move(bytes)});
    if (!response.IsSuccess()) {
        log.Warning("Can't complete post request: Exception: {}", response.error);
        return false;
    }
    if (response.status != 200) {
        log.Warning("Send logs backup result: {}", response.status);
        return false;
    }
    log.Info("Logs backup was successfully uploaded");
    std::error_code problem;
    // False if the file couldn't be deleted: it would then be sent again.
    return std::filesystem::remove(archive, problem);
}

bool SendAll(const path& folder, const std::string& url) {
    // The files are listed under the lock, so a second call sees what the first one has left
    // instead of sending the same files.
    const std::lock_guard lock(sendingMutex);
    bool isDone = true;
    // SendOne() stands before the &&: if the first of three archives fails, the other two are
    // still sent, and the result is false.
    for (const path& archive : files::List(folder, toSend)) isDone = SendOne(archive, url) && isDone;
    return isDone;
}

class LogsSender final : public Owner, public ILogsSender {
  public:
    LogsSender(path folder, std::string url) : folder_(std::move(folder)), url_(std::move(url)) {}

    void Prepare() override {
        log.Info("Preparing backups..");
        for (const path& archive : files::List(folder_, "*-*.zip")) {
            std::error_code problem;
            std::filesystem::rename(archive, path(archive).replace_extension(".logs2send"), problem);
            if (problem) log.Error("{}: {}", archive.string(), problem.message());
        }
    }

    Task<bool> Send() override {
        if (url_.empty()) co_return false;
        // A counter, since calls may overlap. The wait for a network counts as sending, and the
        // Cleanup also runs if an exception ends the coroutine.
        ++sending_;
        const Cleanup sent([this] { --sending_; });
        while (!TheEnvironment().HasNetwork()) co_await RealSeconds(1);
        log.Info("Sending logs..");
        const bool isDone = co_await Background([folder = folder_, url = url_] { return SendAll(folder, url); });
        co_return isDone;
    }

    bool IsSendingInProgress() const override { return sending_ > 0; }

  private:
    const path folder_;
    const std::string url_;
    int sending_ = 0;
};

}  // namespace

std::shared_ptr<ILogsSender> MakeLogsSender(path folder, std::string url) {
    const std::string backend = TheEnvironment().Url("accounts", "");
    const bool isReal = !backend.empty() && !backend.starts_with("peer:");  // a simulated one takes no logs
    if (url.empty() && isReal) log.Error("Send logs uri is null or empty");
    return Make<LogsSender>(std::move(folder), std::move(url));
}

bool HasLogsToSend(const path& folder) { return !files::List(folder, toSend).empty(); }

}  // namespace DeduzUrazod
