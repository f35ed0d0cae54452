#include "engine/support/support_reports.h"

#include <algorithm>

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/logging/log_writer.h"
#include "engine/logging/logger.h"
#include "engine/support/log_packing.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"
#include "platform/types/json.h"
#include "platform/zip/zip.h"

namespace DeduzUrazod {
namespace {

using std::filesystem::path;
namespace fs = std::filesystem;

const VortaLog log = LogManager::GetLogger("Report");
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
constexpr int best = 9, stored = 0;

// The file that holds the path of the waiting archive.
path NoteOf(ReportType type) {
    constexpr const char* names[] = {"report_loading.txt", "report_support.txt", "report_backup.txt"};
    return AppPaths::PersistentData() / names[static_cast<size_t>(type)];
}

path WaitingArchive(ReportType type) {
    std::string text = files::Read(NoteOf(type)).value_or("");
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
    return text;
}

void Remove(const path& file) {
    std::error_code ignored;
    fs::remove(file, ignored);
}

// Copies of the paths, since the app may end while a thread is packing.
struct Paths {
    path data = AppPaths::PersistentData(), database = AppPaths::DatabaseFile(), logs = AppPaths::Logs();
};

class Packing {
  public:
    explicit Packing(const path& archive) : zip_(archive) {}

    void Add(const path& file, int level, const std::string& folder = {}) {
        if (!fs::is_regular_file(file)) return;
        zip_.SetCompressLevel(level);
        zip_.AddFile(file, folder + file.filename().string());
    }
    void AddDatabase(const path& database, const path& temporary) {
        const path folder = temporary / "report";
        fs::remove_all(folder);
        if (LogBackupHelper::CopyDatabase(database, folder)) {
            zip_.SetCompressLevel(best);
            for (const path& copy : files::List(folder, "*")) {
                const std::string name = copy.filename().string();
                const size_t end = name.find("-");  // "-wal" and "-shm" of a damaged database
                bytes_ = files::Read(copy).value_or("");
                zip_.AddBuffer("data.db" + (end == name.npos ? "" : name.substr(end)), bytes_);
            }
        }
        fs::remove_all(folder);
    }
    void AddLogs(const path& logs, ILogWriter* writer) {
        const path newest = writer ? writer->LogFilePathName() : path();
        if (writer) writer->PauseLogWrite();
        Add(newest, best);
        if (writer) writer->ResumeLogWrite();
        for (const char* packed : {"*-*.zip", "*.logs2send"}) {
            for (const path& older : files::List(logs, packed)) Add(older, stored);
        }
    }

  private:
    ZipWriter zip_;
    std::string bytes_;
};

void Pack(const path& archive, const std::vector<path>& files, const Paths& paths,
          const std::shared_ptr<ILogWriter>& writer) {
    const path& data = paths.data;
    Packing packing(archive);
    for (const path& file : files) packing.Add(file, best);
    for (const path& backup : files::List(data / "backups", "*")) packing.Add(backup, stored);
    packing.AddDatabase(paths.database, archive.parent_path());
    const path receipts = data / "payment_validation.json";
    if (std::ranges::find(files, receipts) == files.end()) packing.Add(receipts, best);
    packing.AddLogs(paths.logs, writer.get());
    packing.Add(data / "preferences.json", best, "prefs/");
}

std::string NewName() {
    const std::string bytes =
        fmt::format("{:016x}{:016x}", TheEnvironment().random.Next(), TheEnvironment().random.Next());
    return fmt::format("{}-{}-{}-{}-{}.zip", bytes.substr(0, 8), bytes.substr(8, 4), bytes.substr(12, 4),
                       bytes.substr(16, 4), bytes.substr(20));
}

}  // namespace

Task<bool> SupportReports::CreateAndSend(ReportType type, std::vector<path> files) {
    const path archive = AppPaths::TemporaryCache() / NewName();
    const auto writer = Container::Find<ILogWriter>();
    const bool isPacked = co_await Background([archive, files, writer, paths = Paths()] {
        try {
            Pack(archive, files, paths, writer);
            return fs::exists(archive);
        } catch (const std::exception& error) {
            log.ErrorFormat("Can't prepare report: Exception: {}", error.what());
            return false;
        }
    });
    if (!isPacked) {
        Remove(archive);
        co_return false;
    }
    const path older = WaitingArchive(type);
    if (!files::Write(NoteOf(type), std::string(byteOrderMark) + archive.string())) {
        Remove(archive);
        co_return false;
    }
    if (!older.empty()) Remove(older);
    const bool isSent = co_await Send(type, archive);
    co_return isSent;
}

Task<bool> SupportReports::SendPending(ReportType type) {
    const path archive = WaitingArchive(type);
    if (archive.empty() || !fs::exists(archive)) {
        Remove(NoteOf(type));
        co_return false;
    }
    const bool isSent = co_await Send(type, archive);
    co_return isSent;
}

// The note may already belong to a newer report.
Task<bool> SupportReports::Send(ReportType type, path archive) {
    const std::string address = addressOf_(type);
    if (address.empty()) co_return false;
    const bool isSent = co_await Upload(address, archive);
    if (!isSent) co_return false;
    if (WaitingArchive(type) == archive) Remove(NoteOf(type));
    Remove(archive);
    co_return true;
}

Task<bool> SupportReports::Upload(std::string address, path archive) {
    const http::Response urlResponse = co_await http::Send({.url = address});
    if (!urlResponse.IsSuccess()) {
        log.WarningFormat("Can't complete get request: Exception: {}", urlResponse.error);
        co_return false;
    }
    std::string target;
    try {
        const Json answer = Json::Parse(urlResponse.body);
        if (const std::string* error = answer["error"].AsText())
            co_return log.ErrorFormat("Server error: {}", *error), false;
        if (const std::string* url = answer["url"].AsText()) target = *url;
    } catch (const std::exception& error) {
        co_return log.Error(error), false;
    }
    if (target.empty())
        co_return log.ErrorFormat("Can't parse 'url' param from response string '{}'!", urlResponse.body), false;
    auto bytes = files::Read(archive);
    if (!bytes) co_return log.ErrorFormat("Can't find report file at given path '{}'!", archive.string()), false;
    const http::Response response = co_await http::Send(
        {.method = "PUT", .url = target, .headers = {{"Content-Type", "application/zip"}}, .body = *std::move(bytes)});
    if (!response.IsSuccess()) {
        log.WarningFormat("Can't complete post request: Exception: {}", response.error);
        co_return false;
    }
    if (response.status == 200)
        log.Info("Report was successfully uploaded");
    else
        log.WarningFormat("Send report result: {}", response.status);
    co_return true;
}

}  // namespace DeduzUrazod
