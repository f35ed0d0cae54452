// Reports to support: one archive with all that tells how a player's game stands. What can't be sent waits for the next
// time; of each kind only the newest.
//     co_await reports->CreateAndSend(ReportType::Support);
#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "platform/base/task.h"

namespace DeduzUrazod {

enum class ReportType { Loading = 0, Support = 1, Backup = 2 };

class SupportReports final : public Owner {
  public:
    // The address answers with another one, which takes the archive. An empty one: nobody takes reports.
    explicit SupportReports(std::function<std::string(ReportType)> addressOf) : addressOf_(std::move(addressOf)) {}

    // With these files, besides what all reports have: the database without its secrets, logs, preferences, backups.
    Task<bool> CreateAndSend(ReportType type, std::vector<std::filesystem::path> files = {});
    Task<bool> SendWaiting(ReportType type);  // false also when none waits

  private:
    Task<bool> Send(ReportType type, std::filesystem::path archive);
    Task<bool> Upload(std::string address, std::filesystem::path archive);

    std::function<std::string(ReportType)> addressOf_;
};

}  // namespace DeduzUrazod
