// The log files of the program, from the first moment of a start.
#pragma once
#include "engine/support/support_reports.h"

namespace Game {

void BeginLog();

// The address for packed logs, empty when the settings name no host for them.
std::string LogsAddress();

// The same for reports to support (engine/support/support_reports.h).
std::string ReportAddress(DeduzUrazod::ReportType type);

// Of earlier runs. With `isWanted` they are sent, together with a copy of the player's database; else only what couldn't
// be sent before.
Task<> PackLogs(Owner& owner, bool isWanted);
Task<> SendLogs(Owner& owner, bool isWanted);

}  // namespace Game
