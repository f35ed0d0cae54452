// Reports to support: one archive with everything about the state of a player's game. A report that can't be sent waits
// for the next time; only the newest one of each type is remembered.
//     const SupportReports reports(&ReportAddress);
//     co_await Background([reports] { return reports.CreateAndSend(ReportType::Support); });
#pragma once
#include <array>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/app_paths.h"

namespace DeduzUrazod {

class ILogWriter;

enum class ReportType { Loading = 0, Support = 1, Backup = 2 };

// Created on the main thread. All methods block, so call them on other threads.
class SupportReports {
  public:
    // `addressOf` returns a URL whose response names the upload URL. It is empty if no server accepts reports.
    explicit SupportReports(const std::function<std::string(ReportType)>& addressOf);

    // Packs `files` and what every report contains: the database without its secrets, logs, preferences, backups.
    // Returns the archive, which the caller deletes, or an empty path after an error.
    std::filesystem::path Create(const std::vector<std::filesystem::path>& files = {}) const;
    bool CreateAndSend(ReportType type, const std::vector<std::filesystem::path>& files = {}) const;
    bool SendPending(ReportType type) const;  // false also if there is none

  private:
    std::filesystem::path NoteOf(ReportType type) const;
    std::filesystem::path WaitingArchive(ReportType type) const;
    void Pack(const std::filesystem::path& archive, const std::vector<std::filesystem::path>& files) const;
    bool Send(ReportType type, const std::filesystem::path& archive) const;

    // Copies, since the app may end while a thread is packing.
    std::filesystem::path data_ = AppPaths::PersistentData(), cache_ = AppPaths::TemporaryCache(),
                          database_ = AppPaths::DatabaseFile(), logs_ = AppPaths::Logs();
    std::shared_ptr<ILogWriter> logWriter_;
    std::array<std::string, 3> addresses_;  // by type
};

}  // namespace DeduzUrazod
