#include "engine/extras/diagnostics/load_watchdog.h"
#include "engine/extras/diagnostics/log_migration.h"
#include "engine/extras/diagnostics/payload.h"
#include "engine/extras/media/subtitles.h"
#include "engine/extras/tools/formuler.h"

using namespace DeduzUrazod;

void DescribeExtras() {
    Formuler::Describe();
    LoadWatchdog::Describe();
    LogMigrationHelper::Describe();
    PayloadPreprocessor::Describe();
    Subtitles::Describe();
}
