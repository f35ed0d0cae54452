/*
 * Turns captured messages into numbered text files. Logging threads copy their messages into
 * waiting_ under mutex_, and a writer thread swaps that batch out, formats it into output_ and
 * writes it with no lock held. A new part is requested by a marker in the same queue, so it keeps
 * its place among the messages. Flags guarded by mutex_ coordinate both sides: pauses_ holds back
 * new batches, isEnding_ lets the thread finish the rest, and hasEnded_ tells BeginPart() to start
 * a thread.
 */
#include "engine/logging/log_files.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <optional>

#include "engine/core/text_utils.h"
#include "platform/base/threads.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {
namespace {

// Pause after each write. Messages in between needn't notify the thread, which would cost more than everything else.
constexpr std::chrono::milliseconds pauseAfterWrite{5};
constexpr size_t maxWaitingBytes = 1 << 20;  // bytes that are kept while nothing can be written
constexpr std::string_view lineEnd = "\r\n";

std::string DeviceText() {
    const Device& device = TheEnvironment().device;
    const std::pair<const char*, std::string> facts[] = {
        {"App Version", fmt::format("{} ({})", device.version, device.build)},
        {"Vorta Version", device.version},
        {"OS Version", device.system},
        {"Device model", device.model},
        {"Device type", "Handheld"},
        {"CPU", device.processor},
        {"Memory size", fmt::format("{}MB", device.memory)},
        {"Video device", device.graphics},
        {"Video memory size", fmt::format("{}MB", device.graphicsMemory)},
    };
    std::string text;
    // Labels are padded to 22 columns, so that the colons line up with the one in OffsetLine().
    for (const auto& [label, fact] : facts) text += fmt::format("{:<22}: {}\r\n", label, fact);
    return text;
}

std::string TitleLine(const std::string& fileName, int part) {
    const std::string name = fmt::format(" {} (part {}) ", fileName, part);
    // Taking the larger size first keeps the unsigned subtraction from wrapping if the name
    // exceeds 80 characters. A name of 33 leaves 47: 23 signs on the left and 24 on the right.
    const size_t all = std::max<size_t>(80, name.size()) - name.size();
    return std::string(all / 2, '=') + name + std::string(all - all / 2, '=') + "\r\n";
}

std::string OffsetLine(TimeSpan offset) {
    // The sign is split off first, so that neither quotient nor remainder is negative: -210
    // minutes become "-03:30".
    const int64_t minutes = std::abs(offset.ticks) / TimeSpan::Minutes(1).ticks;
    const char* sign = offset > TimeSpan() ? "+" : offset < TimeSpan() ? "-" : "";
    return fmt::format("Local time UTC offset : {}{:02}:{:02}\r\n", sign, minutes / 60, minutes % 60);
}

char Letter(LogKind kind) {
    // Indexed by the numeric value of the kind, so the letters must stay in the order of LogKind.
    constexpr std::string_view letters = "EAW-X";
    return letters[static_cast<size_t>(kind)];
}

}  // namespace

std::string LogFiles::FileName(DateTime start, int part) {
    return fmt::format("{}.{:02}.log", start.ToText("yyyyMMdd-HHmmss"), part);
}

LogFiles::LogFiles(LogFilesSettings settings) : settings_(std::move(settings)), device_(DeviceText()) { BeginPart(); }

LogFiles::~LogFiles() {
    {
        const std::lock_guard lock(mutex_);
        isEnding_ = true;
    }
    somethingToDo_.notify_one();
    thread_.join();
}

std::filesystem::path LogFiles::CurrentFile() const {
    const std::lock_guard lock(mutex_);
    // part_ is 0 until the writer has begun the first part; the name of part 1 is returned even
    // then.
    return settings_.folder / FileName(settings_.start, std::max(part_, 1));
}

// --- Any thread

void LogFiles::Waiting::Add(const Message& message, std::string_view text) {
    messages.push_back(message);
    texts += text;
}

// Removes whole messages until at least half of the bytes are gone: with lengths 300, 500 and 400,
// the first two go. Both containers must shrink together, because a text is found only by adding
// up the lengths before it.
void LogFiles::Waiting::DropOldest() {
    size_t bytes = 0, count = 0;
    while (count < messages.size() && bytes < texts.size() / 2) bytes += messages[count++].length;
    messages.erase(messages.begin(), messages.begin() + static_cast<std::ptrdiff_t>(count));
    texts.erase(0, bytes);
}

void LogFiles::Add(const Waiting::Message& message, std::string_view text) {
    bool wakes = false;
    {
        const std::lock_guard lock(mutex_);
        // Part markers have an empty text and pass, since AddExcludeItem() refuses the empty
        // prefix, which would match everything.
        if (std::ranges::any_of(excluded_, [&](auto& prefix) { return text.starts_with(prefix); })) return;
        // Checked before adding, so the last message may exceed the limit.
        if (waiting_.texts.size() > maxWaitingBytes) waiting_.DropOldest();
        // Only the first message after the writer fell asleep notifies it.
        wakes = std::exchange(isAsleep_, false);
        waiting_.Add(message, text);
    }
    if (wakes) somethingToDo_.notify_one();
}

void LogFiles::Write(const CapturedMessage& message) {
    Add({message.kind, message.isMainThread, false, message.time, message.text.size(), message.stack}, message.text);
}

void LogFiles::AddExcludeItem(const std::string& prefix) {
    const std::lock_guard lock(mutex_);
    if (!prefix.empty()) excluded_.insert(prefix);
}

void LogFiles::RemoveExcludeItem(const std::string& prefix) {
    const std::lock_guard lock(mutex_);
    excluded_.erase(prefix);
}

void LogFiles::BeginPart() {
    // Queued before the thread is checked, so messages that already wait still go to the previous
    // part.
    Add({.kind = LogKind::Log, .beginsPart = true}, {});
    {
        const std::lock_guard lock(mutex_);
        if (!hasEnded_) return;
    }
    // Joined without the lock, which the old thread needs in order to end. hasEnded_ is cleared
    // only afterwards, because the old loop would otherwise continue beside the new one.
    if (thread_.joinable()) thread_.join();  // may still be reporting that the disk is full
    {
        const std::lock_guard lock(mutex_);
        hasEnded_ = false;
    }
    thread_ = std::thread([this] { Run(); });
}

void LogFiles::Pause() {
    std::unique_lock lock(mutex_);
    // Counted before waiting, so that no further batch starts. onPartFull must not call this:
    // isWriting_ is set during that callback, and the wait would be for its own thread.
    ++pauses_;
    done_.wait(lock, [this] { return !isWriting_ || hasEnded_; });
}

void LogFiles::Resume() {
    bool isPaused = false;
    {
        const std::lock_guard lock(mutex_);
        isPaused = pauses_ > 0;
        if (isPaused) --pauses_;
    }
    // Logged after unlocking, because the message can come back through Add(), which locks mutex_.
    if (!isPaused) LogError("LogWriter: _logPauseRequestCount counter is already 0!");
    // Needed even if messages arrived during the pause: the first of them used up the wake-up, and
    // the writer went back to waiting.
    somethingToDo_.notify_one();
}

bool LogFiles::Finish() {
    std::unique_lock lock(mutex_);
    // A pause or an ended writer also ends the wait with true, although messages may still be
    // waiting.
    return done_.wait_for(lock, std::chrono::milliseconds(500),
                          [this] { return (waiting_.messages.empty() && !isWriting_) || hasEnded_ || pauses_ > 0; });
}

// --- Writer thread

void LogFiles::Run() {
    NameThisThread("LogWriter");
    Waiting batch;
    std::unique_lock lock(mutex_);
    while (!hasEnded_) {
        const auto isReady = [this] { return !waiting_.messages.empty() && pauses_ == 0; };
        isAsleep_ = true;
        somethingToDo_.wait(lock, [&] { return isReady() || isEnding_; });
        isAsleep_ = false;
        // Empty only when ending. Until then the remaining batches are written, even during a
        // pause.
        if (waiting_.messages.empty()) break;
        // The swap hands the cleared buffers back to the logging threads, so their memory is
        // reused.
        std::swap(batch, waiting_);
        isWriting_ = true;
        lock.unlock();
        WriteAll(batch);
        std::fflush(stderr);
        batch.messages.clear();
        batch.texts.clear();
        lock.lock();
        isWriting_ = false;
        done_.notify_all();
        somethingToDo_.wait_for(lock, pauseAfterWrite, [this] { return isEnding_; });
    }
    hasEnded_ = true;
    done_.notify_all();
}

void LogFiles::WriteAll(const Waiting& batch) {
    std::string_view texts = batch.texts;
    for (const Waiting::Message& message : batch.messages) {
        const std::string_view text = texts.substr(0, message.length);
        texts.remove_prefix(message.length);
        // Checked before each message, so none is split and a part may grow slightly beyond
        // partSize.
        const bool isFull = written_ + output_.size() >= settings_.partSize;
        if (isFull || message.beginsPart) {
            // Must come before BeginNextPart(), which changes the current file and overwrites
            // output_.
            if (!Flush()) return;
            BeginNextPart();
            // A part begun on request keeps the count: with a limit of 5 MiB, one begun after 3
            // MiB is full after about 2 more.
            if (isFull) written_ = 0;
            if (isFull && settings_.onPartFull) settings_.onPartFull();
        }
        if (!message.beginsPart) AppendMessage(message, text);
    }
    Flush();
}

void LogFiles::BeginNextPart() {
    int part = 0;
    {
        const std::lock_guard lock(mutex_);
        part = ++part_;
    }
    hasFailed_ = false;
    output_ = TitleLine(FileName(settings_.start, part), part) + device_ + OffsetLine(settings_.utcOffset) +
              std::string(80, '=') + "\r\n";
}

void LogFiles::AppendMessage(const Waiting::Message& message, std::string_view text) {
    const std::string prefix = fmt::format("[{}] {} ", message.time.ToText(), Letter(message.kind));
    // Measured before "[t] " is added, so further lines have the same indent on all threads, 24
    // columns after "[2024-01-31 07:15:00] E ".
    const int indent = static_cast<int>(prefix.size());
    output_ += prefix;
    if (!message.isMainThread) output_ += "[t] ";
    TextUtils::AppendWithIndent(output_, text, indent, false);
    if (!message.stack.IsEmpty()) {
        std::string stack = message.stack.ToText();
        stack.pop_back();
        output_ += lineEnd;
        TextUtils::AppendWithIndent(output_, stack, indent, true);
    }
    output_ += lineEnd;
}

// Returns false if the disk is full. The thread then ends, and only the newest messages are kept in memory.
bool LogFiles::Flush() {
    if (output_.empty()) return true;
    // The writer exists only within this statement, so no file stays open between batches, as
    // Pause() requires.
    const auto written = files::Writer(CurrentFile(), true).Write(output_);
    // NotFound is tested before hasFailed_ is set, so it doesn't use up the one report per part.
    // Without that limit, each failed write could log an error that causes the next write.
    const std::optional problem = written ? std::nullopt : std::optional(written.error().problem);
    // A missing folder isn't an error: it was a temporary one and has just been deleted.
    if (problem && problem != files::Problem::NotFound && !std::exchange(hasFailed_, true))
        LogError("LogWriter: {}", written.error().text);
    // Failed output is counted and discarded too, so it can't pile up in memory.
    written_ += output_.size();
    output_.clear();
    if (problem != files::Problem::NoSpace) return true;
    {
        const std::lock_guard lock(mutex_);
        // Set before the callback, so Pause() and Finish() no longer wait for this thread.
        // BeginPart() joins it and must therefore be called from another one.
        hasEnded_ = true;
    }
    if (settings_.onDiskFull) settings_.onDiskFull();
    return false;
}

}  // namespace DeduzUrazod
