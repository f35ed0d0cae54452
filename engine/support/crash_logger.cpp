/*
 * Keeps a marker file on disk while the game is in the foreground. The constructor looks for a
 * file left by the previous run, creates its own, and then lets the events of IAppMain remove it
 * on pause, quit or destruction and create it again on resume.
 */
#include "engine/support/crash_logger.h"

#include <cerrno>
#include <fstream>
#include <stdexcept>
#include <utility>

#include "engine/core/app_main.h"
#include "engine/core/app_paths.h"
#include "engine/core/container.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

std::filesystem::path Marker() { return AppPaths::PersistentData() / "crash"; }

}  // namespace

// The old marker is looked up in the initializer, before Mark(true) creates this run's own;
// afterwards it would be found every time.
CrashLogger::CrashLogger() : wasThereCrash_(std::filesystem::exists(Marker())) {
    if (std::exchange(isRunning_, true)) throw std::logic_error("Only one instance of CrashLogger is allowed");
    LogInfo("CrashLogger: crash file path = '{}'", Marker().string());
    if (wasThereCrash_) LogInfo("CrashLogger: Was there crash.");
    Mark(true);
    const auto program = Container::Get<IAppMain>();
    program->OnApplicationPauseUnsafeEvent().AddListener({*this, [](bool isPaused) { Mark(!isPaused); }});
    program->OnApplicationQuitEvent().AddListener({*this, &CrashLogger::End});
    program->OnDestroyEvent().AddListener({*this, &CrashLogger::End});
}

void CrashLogger::End() {
    // Quit and destroy may both come: removing a file that is already gone is no error.
    Mark(false);
    isRunning_ = false;
}

void CrashLogger::Mark(bool isPlaying) {
    std::error_code problem;
    if (!isPlaying)
        std::filesystem::remove(Marker(), problem);
    else if (!std::ofstream(Marker()))
        problem = std::error_code(errno, std::generic_category());
    if (problem) LogError(problem.message());
}

void CrashLogger::Describe() {
    Class<ICrashLogger> c("DeduzUrazod.ICrashLogger");
    c.property("WasThereCrash", &ICrashLogger::WasThereCrash);
}

}  // namespace DeduzUrazod
