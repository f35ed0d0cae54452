// Reports to support: one archive with everything about the state of a player's game. A report that can't be sent waits
// for the next time; only the newest one of each type is kept.
//     co_await reports->CreateAndSend(ReportType::Support);
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/base/task.h"

namespace DeduzUrazod {

enum class ReportType { Loading = 0, Support = 1, Backup = 2 };

class SupportReports final : public Owner {
  public:
    // `addressOf` returns a URL whose response names the upload URL. It is empty if no server accepts reports.
    explicit SupportReports(std::function<std::string(ReportType)> addressOf) : addressOf_(std::move(addressOf)) {}

    // Sends `files` and what every report contains: the database without its secrets, logs, preferences, backups.
    Task<bool> CreateAndSend(ReportType type, std::vector<std::filesystem::path> files = {});
    Task<bool> SendPending(ReportType type);  // false also if there is none

  private:
    Task<bool> Send(ReportType type, std::filesystem::path archive);
    Task<bool> Upload(std::string address, std::filesystem::path archive);

    std::function<std::string(ReportType)> addressOf_;
};

}  // namespace DeduzUrazod
