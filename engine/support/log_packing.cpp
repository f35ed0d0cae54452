#include "engine/support/log_packing.h"

#include <algorithm>
#include <chrono>

#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "engine/database/database_files.h"
#include "engine/logging/log_files.h"
#include "engine/logging/log_writer.h"
#include "engine/logging/logger.h"
#include "platform/base/cleanup.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/sqlite/connection.h"
#include "platform/zip/zip.h"

namespace DeduzUrazod {
namespace {

using std::filesystem::path;
namespace fs = std::filesystem;

const VortaLog log = LogManager::GetLogger("LogBackupHelper");
constexpr size_t maxArchives = 30;
constexpr size_t maxEntries = 200;
constexpr uintmax_t largestArchive = 1 << 20;
constexpr uintmax_t maxBytes = 8 << 20;  // bytes per archive, before compression
constexpr std::string_view databaseCopy = "database.bak.db";
constexpr std::array<std::string_view, 3> databaseSuffixes{"", "-shm", "-wal"};

std::mutex packingMutex, copyMutex;
std::atomic<int> pendingCopies = 0;

// Waits for database copies in progress, but only for a few seconds: the start of the game may depend on the logs.
void AwaitCopies() {
    for (int i = 0; pendingCopies > 0 && i < 200; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(25));
}

uintmax_t SizeOf(const path& file) {
    std::error_code problem;
    const uintmax_t size = fs::file_size(file, problem);
    return problem ? 0 : size;
}

bool Remove(const path& file) {
    std::error_code problem;
    fs::remove(file, problem);
    if (problem) log.Error("{}: {}", file.string(), problem.message());
    return !problem;
}

std::vector<path> FilesToPack(const path& folder, const path& current) {
    std::vector<path> all = files::List(folder, "*-*.log");
    std::erase(all, current);
    for (std::string_view end : databaseSuffixes) {
        const path copy = folder / fmt::format("{}{}", databaseCopy, end);
        if (fs::exists(copy)) all.push_back(copy);
    }
    return all;
}

// Opens the archive if more logs can be added to it. Returns false if it is full or damaged and must stay as it is.
bool OpenToExtend(const path& archive, ZipReader& reader) {
    if (SizeOf(archive) >= largestArchive || !reader.OpenFile(archive)) return false;
    const std::vector<ZipEntry> entries = reader.GetFiles();
    const auto isIntact = [&](const ZipEntry& entry) { return reader.ReadEntry(entry.id).has_value(); };
    return entries.size() < maxEntries && std::ranges::all_of(entries, isIntact);
}

// Returns "20240131-081500.zip" for the log files of that start, or "20240131-081500_02.zip" if that exists. Always
// follows the existing ones, also those that wait to be sent: the oldest archive is the first by name.
path NewArchive(const path& folder, const path& first) {
    std::string name = first.stem().string();
    if (first.extension() != ".log") name = TheEnvironment().Now().ToText("yyyyMMdd-HHmmss");
    name.resize(std::min(name.size(), name.find('.')));
    path archive = folder / (name + ".zip");
    path last;
    for (std::string_view end : {".zip", ".logs2send"}) {
        for (path existing : files::List(folder, fmt::format("{}*{}", name, end)))
            last = std::max(last, existing.replace_extension(".zip"));
    }
    for (int number = 2; archive <= last; ++number) archive = folder / fmt::format("{}_{:02}.zip", name, number);
    return archive;
}

// Files are only deleted after the archive is complete. One that can't be read is kept, and doesn't stop the others.
bool Pack(const path& archive, ZipReader* before, const std::vector<path>& added) {
    const auto isAdded = [&](const ZipEntry& entry) {
        return std::ranges::any_of(added, [&](const path& file) { return file.filename() == entry.fileName; });
    };
    ZipWriter writer;
    writer.SetCompressLevel(9);
    for (const ZipEntry& entry : before ? before->GetFiles() : std::vector<ZipEntry>()) {
        if (!isAdded(entry) && !writer.AddEntry(*before, entry)) return false;
    }
    std::vector<path> packed;
    for (const path& file : added) {
        if (writer.AddFile(file, file.filename())) packed.push_back(file);
    }
    const std::optional<std::string> bytes = writer.FinalizeArchiveInMemory();
    if (!bytes) return false;
    if (packed.empty()) return true;
    if (const auto written = files::Write(archive, *bytes); !written) {
        log.Error(written.error().text);
        return false;
    }
    return std::ranges::count_if(packed, Remove) == std::ssize(packed);
}

// Takes as many of the next files as fit into one archive.
std::vector<path> TakeNext(std::vector<path>& files, size_t entries) {
    std::vector<path> taken;
    uintmax_t bytes = 0;
    while (!files.empty() && entries + taken.size() < maxEntries && (taken.empty() || bytes < maxBytes)) {
        bytes += SizeOf(files.front());
        taken.push_back(files.front());
        files.erase(files.begin());
    }
    return taken;
}

// Archives that wait to be sent are kept. `isExtended`: the newest one gets further logs.
void DropOldest(std::vector<path> archives, bool isExtended) {
    const size_t kept = isExtended ? maxArchives - 1 : maxArchives;
    if (archives.size() <= kept) return;
    archives.resize(archives.size() - kept);
    log.Warning("{} old packed logs will be deleted because exceeding files limit: {}", archives.size(), maxArchives);
    std::ranges::for_each(archives, Remove);
}

}  // namespace

bool LogBackupHelper::PackLogs(const path& folder, const path& current) {
    const std::lock_guard lock(packingMutex);
    const auto began = std::chrono::steady_clock::now();
    std::vector<path> waiting = FilesToPack(folder, current);
    if (waiting.empty()) return true;
    bool isDone = true, hasRoom = false;
    while (!waiting.empty()) {
        const std::vector<path> archives = files::List(folder, "*-*.zip");
        ZipReader newest;
        const bool isExtended = !archives.empty() && OpenToExtend(archives.back(), newest);
        if (!std::exchange(hasRoom, true)) DropOldest(archives, isExtended);
        const path archive = isExtended ? archives.back() : NewArchive(folder, waiting.front());
        const std::vector<path> next = TakeNext(waiting, isExtended ? newest.GetNumberFiles() : 0);
        isDone = Pack(archive, isExtended ? &newest : nullptr, next) && isDone;
    }
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - began;
    if (isDone)
        log.Info("Logs are packed successfully in {:.2f}s", passed.count());
    else
        log.Error("Logs are packed with errors!");
    return isDone;
}

// Removes tokens with which someone else could play tournaments as this player, also from the file's free pages.
static bool RemoveSecrets(const path& database) {
    db::Connection connection;
    bool hasValues = false;
    const auto see = [&](const db::Row&) { hasValues = true; };
    if (!connection.Open(database) || !connection.Read("SELECT 1 FROM sqlite_master WHERE name='g_values'", see))
        return false;
    if (!hasValues) return true;
    const db::Query forget =
        "UPDATE g_values SET value=json_set(value, '$.playerToken', '', '$.sessionId', '', '$.sessionApiKey', '') "
        "WHERE name='game_on' AND json_valid(value); DELETE FROM g_values WHERE name LIKE 'game_on%' AND NOT "
        "json_valid(value)";
    return connection.Run(forget) && connection.Run("VACUUM") && connection.Close();
}

// Does the same for a damaged database, of which only the raw bytes can be searched.
static bool CopyWithoutSecrets(const path& from, const path& to) {
    auto bytes = files::Read(from);
    if (!bytes) {
        log.Error(bytes.error().text);
        return false;
    }
    for (std::string_view prefix : {R"("playerToken":")", R"("sessionId":")", R"("sessionApiKey":")"}) {
        for (size_t at = 0; (at = bytes->find(prefix, at)) != std::string::npos;) {
            at += prefix.size();
            while (at < bytes->size() && (*bytes)[at] >= ' ' && (*bytes)[at] != '"') (*bytes)[at++] = ' ';
        }
    }
    const auto written = files::Write(to, *bytes);
    if (!written) log.Error(written.error().text);
    return written.has_value();
}

// The copy gets its final name once it is complete. A damaged database is copied with its damage, since support can't
// repair what it hasn't seen.
bool LogBackupHelper::CopyDatabase(const path& database, const path& folder) {
    const std::lock_guard lock(copyMutex);
    const path copy = folder / databaseCopy, unfinished = folder / "database.tmp";
    std::error_code problem;
    fs::create_directories(folder, problem);
    fs::remove(unfinished, problem);
    const bool isCopied = SqliteBackupBuilder(database, unfinished).CreateBackup();
    if (isCopied && RemoveSecrets(unfinished)) {
        fs::rename(unfinished, copy, problem);
        return !problem;
    }
    log.Warning("Database is corrupted?");
    bool isDone = true;
    for (std::string_view end : databaseSuffixes) {
        const path file = fmt::format("{}{}", (isCopied ? unfinished : database).string(), end);
        if (fs::exists(file)) isDone = CopyWithoutSecrets(file, fmt::format("{}{}", copy.string(), end)) && isDone;
    }
    fs::remove(unfinished, problem);
    return isDone;
}

Task<bool> LogBackupHelper::Backup(Owner&) {
    const bool isDone = co_await Background([writer = Container::Get<ILogWriter>(), folder = AppPaths::Logs()] {
        try {
            AwaitCopies();
            writer->Flush();
            return PackLogs(folder, writer->LogFilePathName());
        } catch (const std::exception& error) {
            log.Error("Failed to pack logs: {}", error.what());
            return false;
        }
    });
    co_return isDone;
}

Task<> LogBackupHelper::PrepareDatabaseBackup(Owner&) {
    if (pendingCopies > 0) co_return;  // a script could otherwise keep all threads busy, so that nothing is loaded
    ++pendingCopies;
    co_await Background([database = AppPaths::DatabaseFile(), folder = AppPaths::Logs()] {
        const Cleanup copied([] { --pendingCopies; });
        CopyDatabase(database, folder);
    });
}

}  // namespace DeduzUrazod
