// The service for the log files (log_files.h). The files belong to the process; each run creates its own service.
#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

namespace DeduzUrazod {

class ILogWriter {
  public:
    virtual ~ILogWriter() = default;
    virtual void Start() = 0;  // starts writing, or begins a new file
    // Skips messages that start with this text, until the item is removed. Has no effect before Start().
    virtual void AddExcludeItem(const std::string& prefix) = 0;
    virtual void RemoveExcludeItem(const std::string& prefix) = 0;
    // Closes the current file so that it can be read or copied, until each pause is followed by ResumeLogWrite().
    virtual void PauseLogWrite() = 0;
    virtual void ResumeLogWrite() = 0;
    virtual void Flush() = 0;                                   // waits until everything is written, but at most 0.5 s
    virtual std::filesystem::path LogFilePathName() const = 0;  // the current file; empty before Start()
};

// Both callbacks run on the writer thread: when a file is full and can be archived, and when the disk is full.
std::shared_ptr<ILogWriter> MakeLogWriter(std::filesystem::path folder, std::function<void()> onFileFull,
                                          std::function<void()> onDiskFull);

}  // namespace DeduzUrazod
