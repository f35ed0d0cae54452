// The log files of the program (log_files.h). There is one writer for the whole process; each run has a service for it.
#pragma once
#include <filesystem>
#include <functional>
#include <memory>

namespace DeduzUrazod {

class ILogWriter {
  public:
    virtual ~ILogWriter() = default;
    virtual void Start() = 0;  // begins to write, or a new file
    // Messages that begin so are left out until the item is removed. Only after Start().
    virtual void AddExcludeItem(const std::string& beginning) = 0;
    virtual void RemoveExcludeItem(const std::string& beginning) = 0;
    // For whoever reads or copies the newest file: it is closed until each pause has ended.
    virtual void PauseLogWrite() = 0;
    virtual void ResumeLogWrite() = 0;
    virtual void Flush() = 0;  // returns when all of before is written, at the latest after a moment
    virtual std::filesystem::path LogFilePathName() const = 0;  // the newest; empty before the start
};

// The two are called on the writer's thread: when a file is full, so that it can be packed, and when the disk is.
std::shared_ptr<ILogWriter> MakeLogWriter(std::filesystem::path folder, std::function<void()> onFileFull,
                                          std::function<void()> onDiskFull);

}  // namespace DeduzUrazod
