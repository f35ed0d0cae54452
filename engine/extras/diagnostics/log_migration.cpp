/*
 * Repacks old log archives into new ones that are named by time. Migrate() unpacks the old
 * archives one after another and adds their entries to a NewArchive, which is saved as soon as it
 * is full and once more at the end. Old files are deleted only after the archive that replaces
 * them was written. StartAsync() runs this in the background, and a mutex admits one migration at
 * a time.
 */
#include "engine/extras/diagnostics/log_migration.h"

#include <algorithm>
#include <chrono>
#include <memory>
#include <mutex>
#include <set>
#include <stdexcept>
#include <vector>

#include "engine/core/app_paths.h"
#include "engine/core/coroutine_starter.h"
#include "engine/logging/log_files.h"
#include "engine/logging/logger.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/zip/zip.h"

namespace DeduzUrazod {
namespace {

using std::filesystem::path;
namespace fs = std::filesystem;

const VortaLog log = LogManager::GetLogger("LogMigrationHelper");
constexpr std::string_view singleLog = "deduzurazod.log";
constexpr size_t maxEntries = 200;
// 1 MiB, compared with the total size of the old files and not with that of the new archive.
constexpr uintmax_t largestArchive = 1 << 20;

// Returns the archives by number, so that the newest comes first.
std::vector<path> OldArchives(const path& folder) {
    std::vector<path> archives = files::List(folder, "deduzurazod.log.*.zip");
    // Sorts by whether the name is longer than one with a single digit, and keeps the listed order
    // otherwise. A list of 1, 10, 2 becomes 1, 2, 10.
    std::ranges::stable_sort(archives, {}, [](const path& archive) {
        return archive.filename().native().size() > std::string_view("deduzurazod.log.1.zip").size();
    });
    return archives;
}

DateTime ChangedAt(const path& file) {
    const auto changed = std::chrono::file_clock::to_sys(fs::last_write_time(file));
    // Whole seconds are enough, since the names made from this time have no finer part.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(changed).time_since_epoch().count();
    return TheEnvironment().ToLocal(DateTime::FromUnix(seconds));
}

std::string NameOf(DateTime time, std::string_view end) {
    return fmt::format("{}{}", time.ToText("yyyyMMdd-HHmmss"), end);
}

// Collects entries in memory and writes the file in Save(). Call Replaces() for an old file after
// its entries were added, because Save() deletes the files noted there.
class NewArchive {
  public:
    NewArchive(const path& folder, DateTime time) {
        // Moves on by a second until the name is free: if the archive for 14:07:09 exists, this
        // one is named for 14:07:10. The empty path lets the first round run.
        for (; file_.empty() || fs::exists(file_); time = time + TimeSpan::Seconds(1))
            file_ = folder / NameOf(time, ".zip");
        writer_.SetCompressLevel(9);
    }

    void Add(DateTime time, std::string_view bytes) {
        std::string name = NameOf(time, ".log");
        // The entries of one old archive share its time, so the first gets the plain name, the
        // second is part 2, the third part 3.
        for (int part = 2; names_.contains(name); ++part) name = LogFiles::FileName(time, part);
        // A name is taken only if the entry was really added, so names_ also gives the number of
        // entries for IsFull().
        if (writer_.AddBuffer(name, bytes)) names_.insert(name);
    }
    // Notes that everything readable of an old file was added.
    void Replaces(const path& old) {
        size_ += fs::file_size(old);
        replaced_.push_back(old);
    }
    bool IsFull() const { return names_.size() >= maxEntries || size_ > largestArchive; }

    // Deletes the old files only once the new one is complete.
    void Save() {
        const std::optional<std::string> bytes = writer_.FinalizeArchiveInMemory();
        if (!bytes) throw std::runtime_error(fmt::format("Can't create {}", file_.string()));
        // Without entries no file is written, and that counts as success. An error throws before
        // the loop below, so the old files remain.
        const auto written = names_.empty() ? std::expected<void, files::Error>() : files::Write(file_, *bytes);
        if (!written) throw std::runtime_error(written.error().text);
        for (const path& old : replaced_) fs::remove(old);
    }

  private:
    path file_;
    ZipWriter writer_;
    std::set<std::string> names_;
    std::vector<path> replaced_;
    uintmax_t size_ = 0;  // bytes of the replaced files, which is about the size of the new one
};

}  // namespace

bool LogMigrationHelper::NeedMigrate(const path& folder) {
    return files::Exists(folder / singleLog) || !OldArchives(folder).empty();
}

bool LogMigrationHelper::Migrate(const path& folder) {
    // Two migrations at once could choose the same new name and delete files that the other is
    // still reading.
    static std::mutex migration;
    const std::lock_guard lock(migration);
    const auto began = std::chrono::steady_clock::now();
    std::vector<std::string> failures;
    std::unique_ptr<NewArchive> target;
    // Turns an exception into a logged failure, so that one bad archive doesn't keep the others
    // from being repacked.
    const auto attempt = [&](const auto& step) {
        try {
            step();
        } catch (const std::exception& error) {
            failures.emplace_back(error.what());
        }
    };
    const auto save = [&] {
        // Moving the pointer out leaves target empty even if Save() throws. The next old archive
        // then starts a new one instead of adding to the one that failed.
        if (const auto full = std::move(target)) full->Save();
    };
    for (const path& old : OldArchives(folder)) {
        attempt([&] {
            const DateTime time = ChangedAt(old);
            if (!target) {
                const path single = folder / singleLog;
                const bool hasSingle = files::Exists(single);
                target = std::make_unique<NewArchive>(folder, hasSingle ? ChangedAt(single) : time);
                // If the single log can't be read, it is neither added nor noted as replaced, and
                // so it isn't deleted.
                if (const auto text = hasSingle ? files::Read(single) : std::unexpected(files::Error())) {
                    target->Add(ChangedAt(single), *text);
                    target->Replaces(single);
                }
            }
            ZipReader reader;
            if (!reader.OpenFile(old)) return;
            for (const ZipEntry& entry : reader.GetFiles()) {
                if (const auto bytes = reader.ReadEntry(entry.id)) target->Add(time, *bytes);
            }
            target->Replaces(old);
            // Checked only between old archives, so one old archive is never split over two new
            // ones, and a new one may exceed the limits by its last addition.
            if (target->IsFull()) save();
        });
    }
    // Saves the last archive, which usually isn't full. Does nothing if there is none.
    attempt(save);
    const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - began;
    if (failures.empty())
        log.Info("Logs are migrated successfully in {:.2f}s", passed.count());
    else
        log.Error("Logs are migrated with errors in {:.2f}s", passed.count());
    for (const std::string& failure : failures) log.Error(failure);
    return failures.empty();
}

// Takes the folder and the callback by value, since the coroutine goes on after StartAsync() has
// returned.
static Task<> MigrateInBackground(Owner&, path folder, Action<bool> onComplete) {
    const bool isDone = co_await Background([folder] { return LogMigrationHelper::Migrate(folder); });
    onComplete(isDone);
}

void LogMigrationHelper::StartAsync(const Action<bool>& onComplete) {
    if (!NeedMigrate(AppPaths::Logs())) return onComplete(false);
    CoroutineStarter::StartCoroutine(&MigrateInBackground, AppPaths::Logs(), onComplete).RunDetached();
}

void LogMigrationHelper::Describe() {
    Class<LogMigrationHelper> c("DeduzUrazod.LogMigrationHelper");
    c.staticMethod("StartAsync", &LogMigrationHelper::StartAsync);
}

}  // namespace DeduzUrazod
