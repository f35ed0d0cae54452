// The log files of the program, from the first moment of a start.
#pragma once
#include "platform/base/task.h"

namespace Game {

void BeginLog();

// The address for packed logs, empty when the settings name no host for them.
std::string LogsAddress();

// The same for a report that the player or the program sends to support.
enum class ReportType { Loading = 0, Support = 1, Backup = 2 };
std::string ReportAddress(ReportType type);

// Of earlier runs. With `isWanted` they are sent, together with a copy of the player's database; else only what couldn't
// be sent before.
Task<> PackLogs(Owner& owner, bool isWanted);
Task<> SendLogs(Owner& owner, bool isWanted);

}  // namespace Game
