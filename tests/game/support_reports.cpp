// Reports to support, against a server inside the program.
#include "engine/support/support_reports.h"

#include "engine/core/app_paths.h"
#include "engine/database/sqlite_connection.h"
#include "engine/extras/load_watchdog.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/zip/zip.h"
#include "tests/game/running_game.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

// Plays both steps of sending a report. A request other than PUT gets the answer, whose "url" says
// where to upload, and the PUT that follows delivers the archive. The status applies to the upload
// only, so 500 means that the first step succeeds and the second fails.
struct Server : Owner {
    std::string answer = R"({"url": "peer:put"})", archive;
    int status = 200;

    Task<http::Response> Answer(http::Request request) {
        if (request.method != "PUT") co_return http::Response{.status = 200, .body = answer};
        // The body is kept even when the status is an error, so a filled archive proves that an
        // upload arrived, not that it was accepted.
        archive = request.body;
        co_return http::Response{.status = status};
    }
};

struct Reporting : RunningGame {
    std::shared_ptr<Server> server = Make<Server>();
    std::shared_ptr<SupportReports> reports =
        Make<SupportReports>([](ReportType) { return std::string("peer:reports"); });

    Reporting() {
        // The handler holds its own pointer to the server, which therefore lives as long as the
        // handler does.
        http::SetPeer([server = server](http::Request request) { return server->Answer(std::move(request)); });
    }
    // Otherwise requests of later tests would still reach this server.
    ~Reporting() { http::SetPeer({}); }
    // Plays frames until the task is done, and returns its result. The limit of 5000 frames turns
    // a task that never ends into a failed test instead of a hang.
    bool Wait(const Task<bool>& task) {
        for (int frame = 0; frame < 5000 && !task.IsDone(); frame++) {
            app->PlayFrame();
            app->AwaitNextFrame();
        }
        REQUIRE(task.IsDone());
        return task.Result();
    }
    // Lists the names of the files in the last upload. An archive that can't be opened, such as
    // one that never arrived, ends the test.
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
    game.server->status = 500;
    CHECK_FALSE(game.Wait(game.reports->CreateAndSend(ReportType::Support, {extra})));
    CHECK(std::filesystem::exists(note));
    // The unsent report is of another type, so there is nothing to send for this one.
    CHECK_FALSE(game.Wait(game.reports->SendPending(ReportType::Loading)));

    game.server->status = 200;
    CHECK(game.Wait(game.reports->SendPending(ReportType::Support)));
    CHECK_FALSE(std::filesystem::exists(note));
    const std::set<std::string> packed = game.Packed();
    for (const char* name : {"extra.txt", "data.db", "prefs/preferences.json"}) CHECK(packed.contains(name));
    CHECK_FALSE(packed.contains("key"));  // for encrypted data
    // The successful upload removed the pending report, so a second attempt has nothing to send.
    CHECK_FALSE(game.Wait(game.reports->SendPending(ReportType::Support)));

    // Without a "url" there is no place to upload to, so the sending fails in its first step.
    game.server->answer = R"({"error": "full"})";
    // Created only now, so that the failures above aren't counted.
    const Errors errors;
    CHECK_FALSE(game.Wait(game.reports->CreateAndSend(ReportType::Support)));
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("the first slow step of loading sends a report, at most once a day") {
    Reporting game;
    const auto slow = LoadWatchdog::CreateAndRegisterLoadingStage("slow", 0);
    const auto watchdog = Make<LoadWatchdog>(game.reports);
    slow->CompleteWithError("it was slow");
    slow->Complete();
    // The watchdog starts the report itself and the test has no task to wait for, so it watches
    // for the upload. If none comes, Packed fails.
    for (int frame = 0; frame < 5000 && game.server->archive.empty(); frame++) {
        game.app->PlayFrame();
        game.app->AwaitNextFrame();
    }
    CHECK(game.Packed().contains("preferences.json"));
    // The report that the slow step caused already uses up the day.
    CHECK_FALSE(watchdog->CreateAndSendReport());
    TheEnvironment().Advance(TimeSpan::Hours(25));
    CHECK(watchdog->CreateAndSendReport());
    // The last report now lies 48 hours ahead of the clock. If only the elapsed time were compared
    // with a day, -48 hours would block reports until the clock caught up.
    TheEnvironment().Advance(TimeSpan::Hours(-48));  // a time in the future doesn't count
    CHECK(watchdog->CreateAndSendReport());
}
