/*
 * Packs logs, a copy of the database and other files of the player into a zip, and uploads it to a
 * URL that the service hands out in a first request. CreateAndSend() writes the path of the
 * archive into a note, one per ReportType, before it sends. Archive and note are deleted as soon
 * as Upload() returns true; until then SendPending() can find the archive through the note, also
 * in a later run. All of this blocks the calling thread on files and HTTP.
 */
#include "engine/support/support_reports.h"

#include <algorithm>
#include <mutex>

#include "engine/core/container.h"
#include "engine/logging/log_writer.h"
#include "engine/logging/logger.h"
#include "engine/support/log_packing.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/types/json.h"
#include "platform/zip/zip.h"

namespace DeduzUrazod {
namespace {

using std::filesystem::path;
namespace fs = std::filesystem;

const VortaLog log = LogManager::GetLogger("Report");
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
// Packed logs go in at level 0, since compressing them a second time costs time and gains next to
// nothing.
constexpr int best = 9, stored = 0;

void Remove(const path& file) {
    std::error_code ignored;
    fs::remove(file, ignored);
}

class Packing {
  public:
    explicit Packing(const path& archive) : zip_(archive) {}

    void Add(const path& file, int level, const std::string& folder = {}) {
        // Lets callers pass files that may not exist, and also the empty path that AddLogs() has
        // without a writer.
        if (!fs::is_regular_file(file)) return;
        zip_.SetCompressLevel(level);
        zip_.AddFile(file, folder + file.filename().string());
    }
    // If this fails, the rest of the report is still of use.
    void AddDatabase(const path& database, const path& temporary) {
        const path folder = temporary / "report";
        try {
            // AddCopy() takes whatever is in the folder, so remains of an interrupted report must
            // go first.
            fs::remove_all(folder);
            if (LogBackupHelper::CopyDatabase(database, folder)) AddCopy(folder);
        } catch (const std::exception& error) {
            log.Error("Can't backup database. Exception: {}", error.what());
        }
        std::error_code ignored;
        fs::remove_all(folder, ignored);
    }
    void AddLogs(const path& logs, ILogWriter* writer) {
        const path newest = writer ? writer->LogFilePathName() : path();
        // The current log must not grow while it is added to the archive.
        if (writer) writer->PauseLogWrite();
        Add(newest, best);
        if (writer) writer->ResumeLogWrite();
        for (const char* packed : {"*-*.zip", "*.logs2send"}) {
            for (const path& older : files::List(logs, packed)) Add(older, stored);
        }
    }

  private:
    void AddCopy(const path& folder) {
        zip_.SetCompressLevel(best);
        for (const path& copy : files::List(folder, "*")) {
            const std::string name = copy.filename().string();
            // "database.bak.db" becomes "data.db", and "database.bak.db-wal" becomes
            // "data.db-wal", so that SQLite still finds the two together.
            const size_t end = name.find("-");  // "-wal" and "-shm" of a damaged database
            bytes_ = files::Read(copy).value_or("");
            zip_.AddBuffer("data.db" + (end == name.npos ? "" : name.substr(end)), bytes_);
        }
    }

    ZipWriter zip_;
    std::string bytes_;
};

// Returns the URL for the archive from the response of the service, or an empty one.
std::string UploadUrl(const http::Response& response) {
    if (!response.IsSuccess()) {
        log.Warning("Can't complete get request: Exception: {}", response.error);
        return "";
    }
    try {
        const Json answer = Json::Parse(response.body);
        // An error text wins even if the answer also has a URL.
        if (const std::string* error = answer["error"].AsText()) {
            log.Error("Server error: {}", *error);
            return "";
        }
        if (const std::string* url = answer["url"].AsText(); url && !url->empty()) return *url;
    } catch (const std::exception& error) {
        log.Error(error);
        return "";
    }
    log.Error("Can't parse 'url' param from response string '{}'!", response.body);
    return "";
}

bool Upload(const std::string& address, const path& archive) {
    const std::string url = UploadUrl(http::SendAndWait({.url = address}));
    if (url.empty()) return false;
    auto bytes = files::Read(archive);
    if (!bytes) {
        log.Error("Can't find report file at given path '{}'!", archive.string());
        return false;
    }
    const http::Response response = http::SendAndWait(
        {.method = "PUT", .url = url, .headers = {{"Content-Type", "application/zip"}}, .body = *std::move(bytes)});
    if (!response.IsSuccess()) {
        log.Warning("Can't complete post request: Exception: {}", response.error);
        return false;
    }
    if (response.status == 200)
        log.Info("Report was successfully uploaded");
    else
        log.Warning("Send report result: {}", response.status);
    return true;
}

}  // namespace

// The addresses here and the names in NoteOf() are indexed by the value of ReportType, so both
// must keep its order. An address may be empty: Send() then returns false and the archive stays.
SupportReports::SupportReports(const std::function<std::string(ReportType)>& addressOf)
    : logWriter_(Container::Find<ILogWriter>()),
      addresses_{addressOf(ReportType::Loading), addressOf(ReportType::Support), addressOf(ReportType::Backup)} {}

// The file that holds the path of the waiting archive.
path SupportReports::NoteOf(ReportType type) const {
    constexpr const char* names[] = {"report_loading.txt", "report_support.txt", "report_backup.txt"};
    return data_ / names[static_cast<size_t>(type)];
}

// Empty if there is no note or it can't be read. A note without the byte order mark is accepted
// too.
path SupportReports::WaitingArchive(ReportType type) const {
    std::string text = files::Read(NoteOf(type)).value_or("");
    if (text.starts_with(byteOrderMark)) text.erase(0, byteOrderMark.size());
    return text;
}

void SupportReports::Pack(const path& archive, const std::vector<path>& files) const {
    static std::mutex one;  // all share the folder for the copy of the database
    const std::lock_guard lock(one);
    Packing packing(archive);
    for (const path& file : files) packing.Add(file, best);
    for (const path& backup : files::List(data_ / "backups", "*")) packing.Add(backup, stored);
    packing.AddDatabase(database_, cache_);
    const path receipts = data_ / "payment_validation.json";
    // A caller may have listed the receipts itself; the archive would otherwise get two entries
    // with the same name.
    if (std::ranges::find(files, receipts) == files.end()) packing.Add(receipts, best);
    packing.AddLogs(logs_, logWriter_.get());
    packing.Add(data_ / "preferences.json", best, "prefs/");
}

path SupportReports::Create(const std::vector<path>& files) const {
    const path archive = cache_ / (digests::NewUuid() + ".zip");
    try {
        Pack(archive, files);
        // The ZipWriter is gone once Pack() has returned, so the file is looked for only after
        // that.
        if (fs::exists(archive)) return archive;
    } catch (const std::exception& error) {
        log.Error("Can't prepare report: Exception: {}", error.what());
    }
    Remove(archive);
    return {};
}

bool SupportReports::CreateAndSend(ReportType type, const std::vector<path>& files) const {
    const path archive = Create(files);
    if (archive.empty()) return false;
    // The note comes before the upload, so that a run that ends in between leaves a trace for
    // SendPending(). Without a note nobody would find the archive again, so it is deleted.
    if (files::Write(NoteOf(type), std::string(byteOrderMark) + archive.string())) return Send(type, archive);
    Remove(archive);
    return false;
}

bool SupportReports::SendPending(ReportType type) const {
    const path archive = WaitingArchive(type);
    // If sending fails, note and archive both stay for the next call. A note whose archive is gone
    // is deleted below.
    if (!archive.empty() && fs::exists(archive)) return Send(type, archive);
    Remove(NoteOf(type));
    return false;
}

// The note may already belong to a newer report.
bool SupportReports::Send(ReportType type, const path& archive) const {
    const std::string& address = addresses_[static_cast<size_t>(type)];
    if (address.empty() || !Upload(address, archive)) return false;
    // If report B writes its note while A of the same type is uploading, the note names B: only
    // the archive of A is deleted, and B can still be sent later.
    if (WaitingArchive(type) == archive) Remove(NoteOf(type));
    Remove(archive);
    return true;
}

}  // namespace DeduzUrazod
