// The log files: text in numbered parts, written by a thread of their own, so that logging never waits for the disk.
//     ============ 20240131-081500.01.log (part 1) ============
//     ... the device ...
//     [2024-01-31 07:15:00] E what went wrong
//                             and where: the call stack of errors and exceptions
// Times are UTC; "[t]" marks messages from threads other than the main thread.
#pragma once
#include <condition_variable>
#include <cstddef>
#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/logging/log_capture.h"

namespace DeduzUrazod {

struct LogFilesSettings {
    std::filesystem::path folder;
    DateTime start;      // local time, used in the file names
    TimeSpan utcOffset;  // local time minus UTC
    size_t partSize = 0x500000;
    std::function<void()> onPartFull = {};  // on the writer thread: a part can be archived
    std::function<void()> onDiskFull = {};  // on the writer thread, which then ends
};

class LogFiles {
  public:
    explicit LogFiles(LogFilesSettings settings);  // begins the first part
    ~LogFiles();                                   // waits until everything is written
    LogFiles(const LogFiles&) = delete;

    void BeginPart();  // also resumes writing after the disk was full

    // --- Any thread
    void Write(const CapturedMessage& message);
    // Skips messages that start with this text, until the item is removed.
    void AddExcludeItem(const std::string& prefix);
    void RemoveExcludeItem(const std::string& prefix);
    // Returns when the file is closed. Writing continues when every Pause() has been followed by a Resume().
    void Pause();
    void Resume();
    bool Finish();  // waits until everything is written; returns false if that takes more than 0.5 s
    std::filesystem::path CurrentFile() const;
    // Called around fork(): a mutex held by another thread would stay locked in the child forever.
    void BeforeFork() { mutex_.lock(); }
    void AfterFork() { mutex_.unlock(); }

    static std::string FileName(DateTime start, int part);  // "20240131-081500.01.log"

  private:
    // Messages to be written. One with `beginsPart` starts a new part and has no text.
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
    void AppendMessage(const Waiting::Message& message, std::string_view text);
    void BeginNextPart();
    bool Flush();

    const LogFilesSettings settings_;
    const std::string device_;  // facts about the device, with which each part begins
    // --- Only used by the writer thread
    std::string output_;
    size_t written_ = 0;      // bytes since the last part that became full
    bool hasFailed_ = false;  // an error was logged, which happens once per part

    mutable std::mutex mutex_;
    std::condition_variable somethingToDo_, done_;
    Waiting waiting_;
    std::set<std::string> excluded_;
    int part_ = 0;
    int pauses_ = 0;
    bool isAsleep_ = false;  // the writer thread waits to be notified
    bool isWriting_ = false;
    bool isEnding_ = false;
    bool hasEnded_ = true;  // the writer thread has ended, also because the disk is full, or hasn't started
    std::thread thread_;
};

}  // namespace DeduzUrazod
