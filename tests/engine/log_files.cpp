/*
 * Tests the log files on disk, the filter that condenses repeated messages, and the forwarding of
 * errors to analytics. Logs wraps a LogFiles in a temporary folder with fixed times, so whole
 * entries can be compared. Writing isn't finished when Log returns; Part therefore waits for
 * Finish before it reads a file. The later tests use the global LogMessageHandler, TheEnvironment
 * and Container, and so have to undo what they register or set there.
 */
#include "engine/logging/log_files.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/core/analytics.h"
#include "engine/support/cloud_services.h"
#include "engine/support/error_sender.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

struct Logs {
    // The order of the members matters: files is destroyed first, while the folder and the counter
    // used by its callback still exist.
    TemporaryFolder folder;
    int full = 0;
    LogFiles files;

    // The file's start is 08:15 and the entries are dated 07:15, so a test can tell which time was
    // written. The offset of -210 minutes appears as -03:30 in the header.
    explicit Logs(size_t partSize = 0x500000)
        : files({.folder = folder.path / "Logs",
                 .start = DateTime::Of(2024, 1, 31, 8, 15),
                 .utcOffset = TimeSpan::Minutes(-210),
                 .partSize = partSize,
                 .onPartFull = [this] { ++full; }}) {}

    void Log(std::string_view text, LogKind kind = LogKind::Log, bool isMainThread = true,
             const CallStack& stack = {}) {
        files.Write({kind, text, stack, DateTime::Of(2024, 1, 31, 7, 15), isMainThread});
    }
    std::string Part(int part) {
        while (!files.Finish()) {  // a busy machine may stop this process for longer
        }
        const auto text =
            files::Read(folder.path / "Logs" / LogFiles::FileName(DateTime::Of(2024, 1, 31, 8, 15), part));
        return text.value_or("");
    }
    // Cuts off the header, which ends at the first line of 80 equals signs. The part must exist
    // and have that line.
    std::string Entries(int part = 1) {
        const std::string text = Part(part);
        const std::string end = std::string(80, '=') + "\r\n";
        return text.substr(text.find(end) + end.size());
    }
};

}  // namespace

TEST_CASE("a log file begins with its name and facts about the device") {
    Logs logs;
    const std::string text = logs.Part(1);
    const std::string title = text.substr(0, text.find("\r\n"));
    // The title is padded to 80 characters: 23 + 33 + 24. The odd one goes to the right.
    CHECK(title == std::string(23, '=') + " 20240131-081500.01.log (part 1) " + std::string(24, '='));
    CHECK(text.contains("\r\nApp Version           : 0.1.0 (1)\r\n"));
    CHECK(text.contains("\r\nLocal time UTC offset : -03:30\r\n"));
    CHECK(text.ends_with("\r\n" + std::string(80, '=') + "\r\n"));
}

TEST_CASE("entries contain time, kind and thread, and errors their call stack") {
    Logs logs;
    logs.Log("a\nb", LogKind::Log, false);
    logs.Log("careful\r\n", LogKind::Warning);
    // Line breaks become CR LF, and further lines are indented by the 24 characters that time and
    // kind take up. A break at the end of a message is kept, hence the empty line after "careful".
    CHECK(logs.Entries() ==
          "[2024-01-31 07:15:00] - [t] a\r\n                        b\r\n"
          "[2024-01-31 07:15:00] W careful\r\n\r\n");
    logs.Log("broken", LogKind::Exception, true, CallStack::Here());
    const std::string all = logs.Entries();
    CHECK(all.contains("] X broken\r\n                        "));
    CHECK(all.contains("main"));
}

TEST_CASE("excluded messages aren't written") {
    Logs logs;
    logs.files.AddExcludeItem("tick");
    // An excluded item is compared with the beginning of a message, so "a tick" is written.
    for (const char* text : {"tick 1", "a tick"}) logs.Log(text);
    logs.files.RemoveExcludeItem("tick");
    logs.Log("tick 2");
    CHECK(logs.Entries() == "[2024-01-31 07:15:00] - a tick\r\n[2024-01-31 07:15:00] - tick 2\r\n");
}

TEST_CASE("when a file is full, the next one continues without a gap") {
    Logs logs(2000);
    std::string said, read;
    for (int i = 0; i < 200; ++i) {
        const std::string text = fmt::format("message {}", i);
        logs.Log(text);
        said += text + "\r\n";
        // Forces a change of file in addition to those caused by the size.
        if (i == 50) logs.files.BeginPart();
    }
    int parts = 0;
    for (int part = 1; !logs.Part(part).empty(); ++part, ++parts) {
        const std::string entries = logs.Entries(part);
        // A part may exceed its 2000 bytes a little, as an entry isn't split; one takes at most 37
        // bytes here.
        CHECK(logs.Part(part).size() < 2100);
        // Skips the "- " and copies up to and including the line feed, which gives the same form
        // as said.
        for (size_t at = 0; (at = entries.find("- message", at)) != entries.npos; ++at)
            read += entries.substr(at + 2, entries.find('\n', at) - at - 1);
    }
    CHECK(read == said);
    // The first file and the one begun by hand don't follow a full part, hence the 2.
    CHECK(parts == logs.full + 2);
    CHECK(logs.files.CurrentFile().filename() == LogFiles::FileName(DateTime::Of(2024, 1, 31, 8, 15), parts));
}

TEST_CASE("nothing is written while the newest file is being read") {
    Logs logs;
    logs.Log("before");
    logs.files.Pause();
    // Pauses are counted, so a single Resume below isn't enough to continue.
    logs.files.Pause();
    const std::string before = logs.Part(1);
    logs.Log("meanwhile");
    logs.files.Resume();
    // Gives the writer time to write "meanwhile", in case it wrongly continued.
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    CHECK(logs.Part(1) == before);
    logs.files.Resume();
    CHECK(logs.Entries().ends_with("meanwhile\r\n"));
}

TEST_CASE("a new file can be begun while a full disk is being reported") {
    const TemporaryFolder folder;
    const DateTime start = DateTime::Of(2024, 1, 31, 8, 15);
    // Writes to /dev/full fail as on a full disk. The link has the name of part 1, so already its
    // header can't be written; part 2 is an ordinary file.
    std::filesystem::create_symlink("/dev/full", folder.path / LogFiles::FileName(start, 1));
    std::atomic<bool> isFull = false;
    LogFiles files({.folder = folder.path, .start = start, .onDiskFull = [&] {
        isFull = true;
        // Keeps the callback running, so that BeginPart is called during the report.
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }});
    while (!isFull) std::this_thread::yield();
    files.BeginPart();
    while (!files.Finish()) {
    }
    CHECK(files::Read(folder.path / LogFiles::FileName(start, 2)).value_or("").contains("(part 2)"));
}

TEST_CASE("a message that is logged in every frame is reported once, with the number of repetitions") {
    TheEnvironment().StepClock(true);
    LogMessageHandler::Init();
    // A second Init must not make messages arrive twice.
    LogMessageHandler::Init();
    std::vector<std::string> received;
    const int id = LogMessageHandler::AddListener([&](const CapturedMessage& message) {
        received.push_back(
            fmt::format("{} {}{}", static_cast<int>(message.kind), message.text, message.isMainThread ? "" : " [t]"));
    });
    const auto take = [&] { return fmt::format("{}", fmt::join(std::exchange(received, {}), ", ")); };
    LogInfo("begin");
    // Drops "begin" and whatever was still held back from earlier messages.
    take();
    const auto pass = [](double seconds) { TheEnvironment().Advance(TimeSpan::Seconds(seconds)); };

    for (int i = 0; i < 3; ++i, pass(0.25)) LogInfo("a");
    LogInfo("b");
    // The first "a" is passed on at once. The other two, up to 0.50s later, are held back until a
    // different message arrives.
    CHECK(take() == "3 a, 3 identical 2 lines in 0.50s, 3 b");
    LogInfo("b");
    LogWarning("b");
    // A single repetition is passed on as it is, without a summary. The same text with another
    // kind, or from another thread, is a new message.
    CHECK(take() == "3 b, 2 b");
    std::thread([] { LogWarning("b"); }).join();
    CHECK(take() == "2 b [t]");
    for (int i = 0; i <= 10; ++i, pass(2)) LogWarning("c");
    // Long repetitions are reported in between. Of the 11 messages, 1 comes at once, 8 are summed
    // up, 1 begins anew, and the last is held back until the next log call.
    CHECK(take() == "2 c, 2 identical 8 lines in 15s, 2 c");
    LogInfo(" ");
    CHECK(take() == "2 c, 1 LogAn empty log string detected and call stack will be generated");
    LogMessageHandler::RemoveListener(id);
}

TEST_CASE("an error in an analytics service doesn't cause further reports") {
    struct Broken final : IAnalyticsProvider {
        int calls = 0;
        // The number makes the texts differ, so the filter for repeated messages can't hide an
        // endless series of reports.
        void Send(const AnalyticsEvent&) override { throw std::runtime_error(fmt::format("fault {}", ++calls)); }
    };
    LogMessageHandler::Init();
    const auto manager = Make<AnalyticsManager>();
    const auto broken = std::make_shared<Broken>();
    manager->Register(broken);
    Container::Register<IAnalyticsManager>(manager);
    Container::Register<ICloudServicesInitializator>(Make<CloudServicesInitializator>());
    const auto sender = Make<ErrorSender>("Ann");
    const auto takeReports = [&] {
        for (int i = 0; i < 5; i++) RunFrame();
        return std::exchange(broken->calls, 0);
    };
    takeReports();  // about errors of earlier tests
    LogError("something is wrong");
    CHECK(takeReports() == 1);
    sender->Dispose();
    Container::Dispose();
}

TEST_CASE("analytics receives errors only if the player and the build allow error reports") {
    struct Counting final : IAnalyticsProvider {
        int events = 0;
        void Send(const AnalyticsEvent&) override { events++; }
    };
    LogMessageHandler::Init();
    for (const bool isAllowed : {true, false}) {
        TheEnvironment().answers["cloud.CollectsCrashes"] = isAllowed ? "true" : "false";
        const auto manager = Make<AnalyticsManager>();
        const auto received = std::make_shared<Counting>();
        manager->Register(received);
        Container::Register<IAnalyticsManager>(manager);
        Container::Register<ICloudServicesInitializator>(Make<CloudServicesInitializator>());
        const auto sender = Make<ErrorSender>("Ann");
        // Logged before any frame has run; with permission, the error must still arrive exactly
        // once.
        LogError("something is wrong before the answer is known");
        for (int i = 0; i < 5; i++) RunFrame();
        CHECK(received->events == isAllowed);
        sender->Dispose();
        Container::Dispose();
    }
    TheEnvironment().answers.clear();
}
