// Reports to support, against a server inside the program.
#include "engine/support/support_reports.h"

#include "engine/core/app_paths.h"
#include "engine/database/sqlite_connection.h"
#include "engine/extras/diagnostics/load_watchdog.h"
#include "engine/support/crash_logger.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/zip/zip.h"
#include "tests/game/full_game.h"
#include "tests/local_server.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Plays both sides of an upload. A request other than PUT is answered with the address to upload
// to, and the PUT that follows leaves its body in archive. The status applies to the PUT alone, so
// a test can let the upload fail after the address was given out.
struct Server : Owner {
    std::string answer = R"({"url": "peer:put"})", archive;
    int status = 200;

    Task<http::Response> Answer(http::Request request) {
        if (request.method != "PUT") co_return http::Response{.status = 200, .body = answer};
        archive = request.body;
        co_return http::Response{.status = status};
    }
};

struct Reporting : FullGame {
    std::shared_ptr<Server> server = Make<Server>();
    SupportReports reports{[](ReportType) { return std::string("peer:reports"); }};

    Reporting() {
        http::SetPeer([server = server](http::Request request) { return server->Answer(std::move(request)); });
    }
    // Pending sends need frames and the server to finish, so they are played to the end here,
    // while the app of the base class still exists and before the peer is removed.
    ~Reporting() {
        PlayUntil([] { return !ExternalWork::IsPending(); });  // reports that are still being sent
        http::SetPeer({});
    }
    template <class F>
    void PlayUntil(F isDone) {
        // Background work takes real time, which the frames alone don't pass. The limit of 10,000
        // rounds, at least ten seconds, turns a hang into a failed check.
        for (int i = 0; i < 10'000 && !isDone(); ++i) {
            app->PlayFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));  // for the other threads
        }
        CHECK(isDone());
    }
    template <class F>
    bool WaitFor(const F& function) {
        // The reports run on another thread while this one plays frames, as blocking here would
        // stop whatever they need from the main thread. The task gets its own copies of reports
        // and function.
        const Task<bool> task = Background([reports = reports, function] { return function(reports); });
        PlayUntil([&] { return task.IsDone(); });
        return task.Result();
    }
    bool Send(const std::vector<std::filesystem::path>& files = {}) {
        return WaitFor([=](const auto& reports) { return reports.CreateAndSend(ReportType::Support, files); });
    }
    bool SendPending(ReportType type) {
        return WaitFor([=](const auto& reports) { return reports.SendPending(type); });
    }
    std::set<std::string> Packed() const {
        ZipReader reader;
        REQUIRE(reader.OpenBuffer(std::as_bytes(std::span(server->archive))));
        std::set<std::string> names;
        for (const ZipEntry& entry : reader.GetFiles()) names.insert(entry.fileName);
        return names;
    }
};

}  // namespace

TEST_CASE("a report contains what support needs, and is kept if it can't be sent") {
    Reporting game;
    const std::filesystem::path note = game.folder.path / "report_support.txt", extra = game.folder.path / "extra.txt";
    REQUIRE(files::Write(extra, "x"));
    // The address is still given out, but the upload fails, so the report must stay on disk. It
    // waits under its own type: asking for pending Loading reports doesn't send it.
    game.server->status = 500;
    CHECK_FALSE(game.Send({extra}));
    CHECK(std::filesystem::exists(note));
    CHECK_FALSE(game.SendPending(ReportType::Loading));

    game.server->status = 200;
    CHECK(game.SendPending(ReportType::Support));
    CHECK_FALSE(std::filesystem::exists(note));
    const std::set<std::string> packed = game.Packed();
    for (const char* name : {"extra.txt", "data.db", "prefs/preferences.json"}) CHECK(packed.contains(name));
    CHECK_FALSE(packed.contains("key"));  // for encrypted data
    // The report was removed once it had been sent, so nothing is left to send.
    CHECK_FALSE(game.SendPending(ReportType::Support));

    // An answer without an address to upload to fails before any PUT, and is logged once.
    game.server->answer = R"({"error": "full"})";
    const Errors errors;
    CHECK_FALSE(game.Send());
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("the first stage of loading that takes too long sends a report, at most once a day") {
    Reporting game;
    std::string completed;
    LoadingStage quick("quick", [&](const LoadingStage& stage) { completed += stage.Name(); });
    quick.Complete();
    // Completing a stage again must not call the listener again, or the text would be
    // "quickquick".
    quick.Complete();
    CHECK(completed == "quick");

    // With a limit of 0 the stage is late at once. It is registered before the watchdog is made.
    const auto slow = LoadWatchdog::CreateAndRegisterLoadingStage("slow", 0);
    const auto watchdog = Make<LoadWatchdog>(game.reports);
    game.PlayUntil([&] { return !game.server->archive.empty(); });
    CHECK(game.Packed().contains("preferences.json"));
    CHECK_FALSE(watchdog->CreateAndSendReport());
    TheEnvironment().Advance(TimeSpan::Hours(25));
    CHECK(watchdog->CreateAndSendReport());
    // The clock is now 23 hours before the first report, so the last one lies in the future. If it
    // counted, no report could be sent until the clock had caught up.
    TheEnvironment().Advance(TimeSpan::Hours(-48));  // a time in the future doesn't count
    CHECK(watchdog->CreateAndSendReport());
}

TEST_CASE("a stage that never ends is reported although it blocks the main thread") {
    const Reporting game;
    const LocalServer storage({"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n"});
    // The storage server has to exist first, because its address is part of what the service
    // answers. Real local servers are used since this test plays no frames.
    const std::string place = fmt::format(R"({{"url": "{}"}})", storage.url);
    const LocalServer service({fmt::format("HTTP/1.1 200 OK\r\nContent-Length: {}\r\n\r\n{}", place.size(), place)});
    const auto endless = LoadWatchdog::CreateAndRegisterLoadingStage("endless", 0);
    const auto watchdog = Make<LoadWatchdog>(SupportReports([&](ReportType) { return service.url; }));
    // Sleeps without playing a frame, as a blocked main thread would, so the report has to be sent
    // entirely by other threads.
    for (int i = 0; i < 10'000 && storage.answered == 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    REQUIRE(storage.answered == 1);
    CHECK(storage.request.starts_with("PUT "));
}

TEST_CASE("a second crash logger is refused, since it would take the first one's marker for a crash") {
    const FullGame game;
    CHECK_THROWS_AS(Make<CrashLogger>(), std::logic_error);
}
