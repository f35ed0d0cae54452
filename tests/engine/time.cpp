/*
 * Tests how durations are written, how the server's time is read and how play sessions are
 * counted. The formatting test compares a table of durations with the expected texts, the time
 * service talks to a local HTTP server through tasks and script callbacks, and the session test
 * moves a stepped clock by hand and recreates the manager over the same preferences to act as a
 * restart.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/time/server_time.h"
#include "engine/time/session_manager.h"
#include "engine/time/time_tools.h"
#include "platform/base/frame.h"
#include "platform/lua/state.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/types/types.h"
#include "tests/local_server.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

TimeSpan Span(int days, int hours, int minutes, double seconds) {
    return TimeSpan::Days(days) + TimeSpan::Hours(hours) + TimeSpan::Minutes(minutes) + TimeSpan::Seconds(seconds);
}

// Plays frames until the task is done, since the answer is delivered during frames. The short
// sleep gives the connection real time to proceed.
template <class T>
T WaitFor(Task<T> task) {
    while (!task.IsDone()) {
        RunFrame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return task.Result();
}

}  // namespace

TEST_CASE("durations are formatted for players") {
    Errors errors;
    CHECK(TimeTools::TimeToString(Span(1, 2, 3, 4), TimeFormat::TextFull) == "01.02:03:04");
    CHECK(TimeTools::TimeToString(Span(0, 0, 0, 4.9), TimeFormat::TextFull) == "00.00:00:04");
    // Before Initialize() a built-in pattern is used, and the two calls above log the error once.
    CHECK(errors.lines == std::vector<std::string>{"TimeTools class is not initialized!"});
    CHECK_THROWS(TimeTools::Initialize("", "", {{"{0}d"}}));

    // The lists start with days, hours, minutes and seconds as the largest unit; within a list,
    // each pattern drops one more of the smaller units. D2 pads a number to two digits.
    TimeTools::Initialize("{0}:{1:D2}:{2:D2}", "{0}:{1:D2}",
                          {{"{0}d{1}h{2}m{3}s", "{0}d{1}h{2}m", "{0}d{1}h", "{0}d"},
                           {"{0}h{1}m{2}s", "{0}h{1}m", "{0}h"},
                           {"{0}m{1}s", "{0}m"},
                           {"{0}s"}});
    struct Case {
        TimeSpan time;
        std::array<const char*, 7> texts;  // one for each format
    };
    // The first formats cut fractions and count hours beyond a day: 1 day and 23 hours give 47.
    // The last two round step by step: 5:29:31 becomes 5h30m, and from that 6h, though it is
    // nearer to 5 hours. Likewise 23:59:40 becomes 1d. Zero units at the end are left out, and
    // negative times count as zero.
    const Case cases[] = {
        {Span(1, 23, 45, 0), {"47:45:00", "47:45:00", "2d", "2d", "1d23h45m", "2d", "2d"}},
        {Span(2, 0, 0, 5), {"48:00:05", "48:00:05", "2d", "2d", "2d0h0m5s", "2d", "2d"}},
        {Span(0, 23, 59, 40), {"23:59:40", "23:59:40", "23:59:40", "23:59:40", "23h59m40s", "1d", "1d"}},
        {Span(0, 5, 29, 31), {"5:29:31", "5:29:31", "5:29:31", "5:29:31", "5h29m31s", "5h30m", "6h"}},
        {Span(0, 5, 0, 10), {"5:00:10", "5:00:10", "5:00:10", "5:00:10", "5h0m10s", "5h", "5h"}},
        {Span(0, 0, 59, 30), {"0:59:30", "59:30", "0:59:30", "59:30", "59m30s", "59m30s", "1h"}},
        {Span(0, 0, 59, 29), {"0:59:29", "59:29", "0:59:29", "59:29", "59m29s", "59m29s", "59m"}},
        {Span(0, 0, 0, 7.9), {"0:00:07", "0:07", "0:00:07", "0:07", "7s", "7s", "7s"}},
        {Span(0, 0, 0, -90), {"0:00:00", "0:00", "0:00:00", "0:00", "0s", "0s", "0s"}},
    };
    for (const Case& each : cases) {
        for (int format = 0; format < 7; ++format) {
            CAPTURE(format);
            CHECK(TimeTools::TimeToString(each.time, static_cast<TimeFormat>(format)) == each.texts[format]);
        }
    }
    errors.lines.clear();
    // A value outside the enumeration still gives a readable time, along with an error.
    CHECK(TimeTools::TimeToString(Span(0, 1, 2, 3), static_cast<TimeFormat>(7)) == "1:02:03");
    CHECK(errors.lines == std::vector<std::string>{"TimeTools.TimeToString: 'TimeFormat.7' is not implemented!"});
}

TEST_CASE("TimeService reads the server's time") {
    // Builds an answer without a body. A header passed in must bring its own line end, because the
    // last \r\n is the empty line that closes the headers.
    const auto answer = [](std::string_view header, std::string_view status = "200 OK") {
        return fmt::format("HTTP/1.1 {}\r\nContent-Length: 0\r\n{}\r\n", status, header);
    };
    const auto service = Make<TimeService>();
    CHECK(WaitFor(service->GetUnixTimestamp()) == 0);  // no server is configured
    DescribeTypes({&DescribeBase, &DescribeObjects, &DescribeTime});
    LuaState script("test");
    script.Run("import('Game', 'DeduzUrazod').TimeService():GetDateTime(function(time) known = time == nil end)",
               "test");
    CHECK(script.Get("known").To<bool>());
    struct Case {
        std::string answer;
        int64_t time;
    };
    // Spaces around the number are allowed, but other text after it or a failed status gives 0. A
    // negative number is passed on as it is, yet gives no date, as that needs a time above 0.
    const Case cases[] = {
        {answer("unix-time:  1000 \r\n"), 1000},
        {answer("unix-time: 0\r\n"), 0},
        {answer("unix-time: -5\r\n"), -5},
        {answer("unix-time: 12 o'clock\r\n"), 0},
        {answer(""), 0},
        {answer("unix-time: 1000\r\n", "500 Broken"), 0},
    };
    for (const Case& each : cases) {
        LocalServer server({each.answer});
        TheEnvironment().hosts["time"] = server.url.substr(0, server.url.size() - 1);
        CHECK(WaitFor(service->GetUnixTimestamp()) == each.time);
        CHECK(server.request.starts_with("HEAD /prod/time HTTP/1.1\r\n"));
        const auto time = WaitFor(service->GetDateTime());
        CHECK(time.has_value() == (each.time > 0));
        // The timestamp is in milliseconds: 1000 is one second after the start of 1970.
        if (time) CHECK(time->ToText() == "1970-01-01 00:00:01");
        // `known` is cleared after the request, so a value seen later must come from a callback in
        // a later frame, not from the previous case.
        script.Run(
            "import('Game', 'DeduzUrazod').TimeService():GetUnixTimestamp(function(time) known = time end) known = nil",
            "test");
        // The script keeps no reference to the service or the callback, so this checks that a
        // pending request survives a collection.
        script.CollectGarbage();
        for (int i = 0; i < 5000 && script.Get("known").IsNothing(); ++i) {
            RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        CHECK(script.Get("known").To<int64_t>() == each.time);
    }
}

TEST_CASE("a session continues after a short pause or restart") {
    DescribeTypes({&DescribeBase, &DescribeObjects, &DescribeTime});
    // Time now moves in exact steps, which allows session times to be compared to the millisecond.
    TheEnvironment().StepClock(true);
    const auto pass = [](double seconds) { TheEnvironment().Advance(TimeSpan::Seconds(seconds)); };
    TemporaryFolder folder;
    Preferences preferences(folder.path / "preferences.json");
    Errors errors;
    int begun = 0;
    std::shared_ptr<ISessionManager> sessions;
    // Acts as a restart: a new manager reads what the previous one saved. A pause of up to 1200 s
    // continues the session. Its event waits for SendPendingEvents(), so a listener added after
    // creation doesn't miss it.
    const auto start = [&] {
        sessions = MakeSessionManager(1200, preferences);
        sessions->OnNewSession().AddListener([&begun] { ++begun; });
    };
    // Returns the sessions begun since the last call and resets the count.
    const auto newSessions = [&] {
        sessions->SendPendingEvents();
        return std::exchange(begun, 0);
    };

    start();
    CHECK(begun == 0);
    CHECK(newSessions() == 1);
    CHECK(newSessions() == 0);
    CHECK(sessions->FirstSession());
    pass(60);
    sessions->Pause();
    pass(1200);
    // The second call must not move the stop time: the session time below is 60 + 5 s, without the
    // 1200 s of the pause.
    sessions->Pause();  // the game also calls this when it ends
    start();
    CHECK(newSessions() == 0);
    CHECK(sessions->SessionNumber() == 1);
    pass(5);
    CHECK(sessions->SessionTime() == 65'000);
    // The saved stop time is removed when the session continues. If it is absent at the next
    // start, the game ended without a pause.
    CHECK_FALSE(preferences.GetText("session_manager_data").contains("stopTime"));

    sessions->Pause();
    // Just over the limit, while exactly 1200 s above still continued the session.
    pass(1200.001);
    sessions->Resume();
    CHECK(newSessions() == 1);
    CHECK(sessions->SessionNumber() == 2);
    CHECK_FALSE(sessions->FirstSession());
    CHECK(sessions->SessionTime() == 0);
    CHECK(errors.lines.empty());

    SUBCASE("after a crash, the time without the game doesn't count") {
        pass(10);
        start();
        CHECK(sessions->SessionNumber() == 2);
        // The 10 s since the last save are lost, but the session keeps its number.
        CHECK(sessions->SessionTime() == 0);
        CHECK(errors.lines == std::vector<std::string>{"SessionManager: Resume. Session Pause was not called."});
    }
    SUBCASE("setting the clock back doesn't shorten the session") {
        pass(10);
        sessions->Pause();
        pass(-3600);
        sessions->Resume();
        pass(5);
        CHECK(sessions->SessionTime() == 15'000);
        pass(-3600);
        // Turning the clock back during play loses the 5 s since the last resume; the 10 s saved
        // by Pause() remain.
        CHECK(sessions->SessionTime() == 10'000);
        CHECK(errors.lines.size() == 1);
    }
}
