// The files of the log: text in numbered parts, written by a thread of their own. Whoever logs never waits for the disk.
//     ============ 20240131-081500.01.log (part 1) ============
//     ... the device ...
//     [2024-01-31 07:15:00] E what went wrong
//                             and where: the calls of errors and exceptions
// The times are UTC; "[t]" marks what another thread said.
#pragma once
#include <filesystem>
#include <set>

#include "engine/logging/log_capture.h"

namespace DeduzUrazod {

struct LogFilesSettings {
    std::filesystem::path folder;
    DateTime start;      // local: names the files
    TimeSpan utcOffset;  // of that time
    size_t partSize = 0x500000;
    std::function<void()> onPartFull = {};  // on the thread that writes: there is something to pack
    std::function<void()> onDiskFull = {};  // the same; nothing more is written
};

class LogFiles {
  public:
    explicit LogFiles(LogFilesSettings settings);  // begins the first part
    ~LogFiles();                                   // when all is written
    LogFiles(const LogFiles&) = delete;

    void BeginPart();  // also goes on after the disk was full

    // --- Any thread
    void Write(const CapturedMessage& message);
    // Messages that begin so are left out until the item is removed.
    void AddExcludeItem(const std::string& beginning);
    void RemoveExcludeItem(const std::string& beginning);
    // Returns when the file is closed; nothing is written until each pause has ended.
    void Pause();
    void Resume();
    void Finish();  // returns when all is written, at the latest after a moment
    std::filesystem::path CurrentFile() const;
    // While the process divides: its child can't wait for a lock of a thread that it doesn't have.
    void BeforeFork() { mutex_.lock(); }
    void AfterFork() { mutex_.unlock(); }

    static std::string FileName(DateTime start, int part);  // "20240131-081500.01.log"

  private:
    // Messages that wait to be written. The text of one that begins a new part is empty.
    struct Waiting {
        struct Message {
            LogKind kind;
            bool isMainThread, beginsPart;
            DateTime time;
            size_t length;
            CallStack stack;
        };
        std::vector<Message> messages;
        std::string texts;
        void Add(const Message& message, std::string_view text);
        void DropOldest();
    };

    void Add(const Waiting::Message& message, std::string_view text);
    void Run();
    void WriteAll(const Waiting& batch);
    void Enter(const Waiting::Message& message, std::string_view text);
    void BeginNextPart();
    bool Flush();

    const LogFilesSettings settings_;
    // --- Of the thread that writes
    std::string output_;
    size_t written_ = 0;      // into this part
    bool hasFailed_ = false;  // which is told once a part

    mutable std::mutex mutex_;
    std::condition_variable somethingToDo_, done_;
    Waiting waiting_;
    std::set<std::string> excluded_;
    int part_ = 0;
    int pauses_ = 0;
    bool isAsleep_ = false;  // until somebody wakes it
    bool isWriting_ = false;
    bool isEnding_ = false;
    bool hasEnded_ = true;  // or hasn't begun; also because the disk is full
    std::thread thread_;
};

}  // namespace DeduzUrazod
