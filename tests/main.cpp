#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include <chrono>
#include <filesystem>
#include <iostream>

#include "platform/base/frame.h"
#include "platform/http/http.h"
#include "platform/input/input.h"
#include "platform/outside/environment.h"
#include "platform/system_ui/system_ui.h"

using namespace pond;

namespace {

// What tests change in the environment.
struct Surroundings {
    TimeSpan ahead = Ahead();  // of the machine's clock
    Device device = TheEnvironment().device;
    Random random = TheEnvironment().random, scriptSeeds = TheEnvironment().scriptSeeds;
    std::map<std::string, std::string> hosts = TheEnvironment().hosts, keys = TheEnvironment().keys,
                                       answers = TheEnvironment().answers, remote = TheEnvironment().remote;

    static TimeSpan Ahead() {
        const auto machine = std::chrono::system_clock::now().time_since_epoch();
        const TimeSpan since1970{std::chrono::duration_cast<std::chrono::nanoseconds>(machine).count() / 100};
        return TheEnvironment().UtcNow() - DateTime::FromUnix(0) - since1970;
    }
    void Restore() const {
        Environment& environment = TheEnvironment();
        environment.device = device;
        environment.SetNetwork(device.network);
        environment.random = random;
        environment.scriptSeeds = scriptSeeds;
        environment.hosts = hosts;
        environment.keys = keys;
        environment.answers = answers;
        environment.remote = remote;
        environment.isWatched = false;
        environment.StepClock(false);
        environment.Advance(ahead - Ahead());
        environment.StepClock(true);
        environment.Advance(TimeSpan() - environment.SinceStart());
        environment.StepClock(false);
        http::SetPeer({});
        CloseDialog();
        LiftFingers();
    }
    // Touches that a test has left would be part of the next test's gestures.
    static void LiftFingers() {
        for (int finger = 0; finger < 128; finger++) TheInput().Cancel(finger);  // tests also name them 'a' and 'b'
        do TheInput().BeginFrame();
        while (!TheInput().Touches().empty());
    }
    // A dialog that a test has left open would receive all touches of later tests.
    static void CloseDialog() {
        const auto button = system_ui::FindButton("OK");
        if (!button) return;
        TheInput().Press(0, *button);
        TheInput().Release(0, *button);
        RunFrame();  // its callback must not run in the next test
    }
};

// Restores the environment after each test. Repeats all failures at the end, since the game's own log may be thousands
// of lines long.
class Listener : public doctest::IReporter {
  public:
    explicit Listener(const doctest::ContextOptions&) {}

    void test_case_start(const doctest::TestCaseData& test) override { test_ = test.m_name; }
    void test_case_reenter(const doctest::TestCaseData&) override { before_.Restore(); }
    void log_assert(const doctest::AssertData& check) override {
        if (check.m_failed) Add(check.m_file, check.m_line, std::string(check.m_expr) + ": " + check.m_decomp.c_str());
    }
    void log_message(const doctest::MessageData& message) override {
        if (message.m_severity != doctest::assertType::is_warn)
            Add(message.m_file, message.m_line, message.m_string.c_str());
    }
    void test_case_exception(const doctest::TestCaseException& exception) override {
        Add("", 0, exception.error_string.c_str());
    }
    void test_run_end(const doctest::TestRunStats&) override { std::cout << list_ << std::flush; }

    void report_query(const doctest::QueryData&) override {}
    void test_run_start() override {}
    void test_case_end(const doctest::CurrentTestCaseStats&) override { before_.Restore(); }
    void subcase_start(const doctest::SubcaseSignature&) override {}
    void subcase_end() override {}
    void test_case_skipped(const doctest::TestCaseData&) override {}

  private:
    void Add(const char* file, int line, const std::string& what) {
        list_ += "FAILED: " + test_ + "\n    " + file + ":" + std::to_string(line) + ": " + what + "\n";
    }

    const Surroundings before_;
    std::string test_, list_;
};
DOCTEST_REGISTER_LISTENER("listener", 1, Listener);

}  // namespace

// No test simulates a power failure, so nothing has to wait until data has reached the disk. SQLite calls these, too.
extern "C" int fsync(int) { return 0; }
extern "C" int fdatasync(int) { return 0; }

// PONDRA_SETTINGS=FILE runs the tests with another time, time zone or random seed: platform/outside/environment.h
int main(int argc, char** argv) {
    std::filesystem::current_path(PONDRA_ROOT);
    if (const char* settings = std::getenv("PONDRA_SETTINGS")) TheEnvironment().Load(settings);
    return doctest::Context(argc, argv).run();
}
