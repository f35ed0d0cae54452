#include "engine/application/app_root.h"
#include "engine/application/device_overlays.h"
#include "engine/application/journal.h"
#include "engine/support/crash_logger.h"
#include "platform/app/app.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// The name by which scripts access the restart in place.
struct RestartEngineComponent {};

}  // namespace

void DescribeApplication() {
    AppMain::Describe();
    CrashLogger::Describe();
    Class<RestartEngineComponent> restart("DeduzUrazod.RestartEngineComponent");
    // Functions of scripts end with the run, so they are called before it.
    restart.staticMethod("Restart", +[](const Action<>& handler, const Action<>& asyncHandler) {
        handler();
        asyncHandler();
        app::TheApp().Restart();
    });
    Actions::Worker::Describe();
    DeviceOverlay::Describe();
    FPSCounter::Describe();
    MemoryCounter::Describe();
}
