// The game's log files, which are written from the first step of the startup on.
#pragma once
#include <string>

#include "engine/support/support_reports.h"
#include "platform/base/task.h"

namespace Game {

void BeginLog();

// Returns the URL for packed logs, or an empty string if the settings contain no host for them.
std::string LogsAddress();

// Returns the URL for reports to support (engine/support/support_reports.h).
std::string ReportAddress(ReportType type);

// Pack and send the logs of earlier runs. With `isWanted`, all are sent, together with a copy of the player's database;
// otherwise only those that couldn't be sent before.
Task<> PackLogs(Owner& owner, bool isWanted);
Task<> SendLogs(Owner& owner, bool isWanted);

}  // namespace Game
