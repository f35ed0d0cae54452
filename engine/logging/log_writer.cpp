/*
 * Connects the log file service to a single LogFiles object for the whole process. The first
 * Start() creates it and registers the listener, the exit handler and the fork handlers once;
 * later calls, also from other services, only begin a new part. Before that, the other methods do
 * nothing or return an empty path.
 */
#include "engine/logging/log_writer.h"

#include <cstdio>
#include <cstdlib>

#include "engine/logging/log_files.h"
#include "platform/base/threads.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// Never freed: other threads may still be logging while the process exits.
LogFiles* files = nullptr;

// Its settings count only if its Start() is the first in the process; otherwise the folder and
// callbacks of the earlier service stay in use.
class LogWriter final : public ILogWriter {
  public:
    explicit LogWriter(LogFilesSettings settings) : settings_(std::move(settings)) {}

    void Start() override {
        if (files) return files->BeginPart();
        files = new LogFiles(settings_);
        // Unbuffered printing would cost more than everything else. The writer thread flushes ordinary messages.
        static std::array<char, 1 << 16> printed;
        // The stream goes on using this buffer after Start() returns, hence the static array.
        std::setvbuf(stderr, printed.data(), _IOFBF, printed.size());
        // Added after `files` is set, because the listener uses it without a check and earlier
        // messages go to the first listener.
        LogMessageHandler::AddListener([](const CapturedMessage& message) { files->Write(message); });
        std::atexit([] { files->Finish(); });
        AroundFork([] { files->BeforeFork(); }, [] { files->AfterFork(); });
    }
    void AddExcludeItem(const std::string& prefix) override {
        if (files) files->AddExcludeItem(prefix);
    }
    void RemoveExcludeItem(const std::string& prefix) override {
        if (files) files->RemoveExcludeItem(prefix);
    }
    void PauseLogWrite() override {
        if (files) files->Pause();
    }
    void ResumeLogWrite() override {
        if (files) files->Resume();
    }
    void Flush() override {
        if (files) files->Finish();
    }
    std::filesystem::path LogFilePathName() const override {
        return files ? files->CurrentFile() : std::filesystem::path();
    }

  private:
    LogFilesSettings settings_;
};

}  // namespace

std::shared_ptr<ILogWriter> MakeLogWriter(std::filesystem::path folder, std::function<void()> onFileFull,
                                          std::function<void()> onDiskFull) {
    const DateTime now = TheEnvironment().UtcNow();
    // Converted from the same instant, so the difference is exactly the offset: 08:15 local and
    // 07:15 UTC give one hour.
    const DateTime local = TheEnvironment().ToLocal(now);
    return std::make_shared<LogWriter>(LogFilesSettings{.folder = std::move(folder),
                                                        .start = local,
                                                        .utcOffset = local - now,
                                                        .onPartFull = std::move(onFileFull),
                                                        .onDiskFull = std::move(onDiskFull)});
}

}  // namespace DeduzUrazod
