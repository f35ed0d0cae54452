/*
 * Tests the way of finished logs from loose files into archives and on to a server, together with
 * a copy of the database. PackLogs moves logs into .zip files, Prepare renames those to
 * .logs2send, and Send removes them once they are accepted. LogFolder lists the folder as one line
 * of text, so a check covers names, order and archive entries together. Several tests put in
 * damaged files or provoke failures to show that a log isn't lost on the way.
 */
#include "engine/support/log_packing.h"

#include <doctest/doctest.h>
#include <signal.h>
#include <sys/resource.h>

#include "engine/database/sqlite_connection.h"
#include "engine/support/logs_sender.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/zip/zip.h"
#include "tests/local_server.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

struct LogFolder : TemporaryFolder {
    Errors errors;

    void Add(const std::string& name, std::string_view text = "text") { REQUIRE(files::Write(path / name, text)); }
    // The current log is left out of the archive. Without a name, the path is that of the folder
    // itself, so no log is excepted.
    bool Pack(const std::string& current = "") { return LogBackupHelper::PackLogs(path, path / current); }
    // Lists the files, with the entries of archives: "name.zip(entry entry) other.log"
    std::string Content() const {
        std::string all;
        for (const auto& file : files::List(path)) {
            all += (all.empty() ? "" : " ") + file.filename().string();
            ZipReader reader;
            // Archives marked for sending and damaged ones appear without a list of entries.
            if (file.extension() != ".zip" || !reader.OpenFile(file)) continue;
            all += "(";
            for (const ZipEntry& entry : reader.GetFiles()) all += (all.ends_with('(') ? "" : " ") + entry.fileName;
            all += ")";
        }
        return all;
    }
};

// Random bytes, which hardly compress.
std::string Noise(size_t size) {
    Random random;
    std::string bytes(size, ' ');
    for (char& byte : bytes) byte = static_cast<char>(random.Range(0, 255));
    return bytes;
}

}  // namespace

TEST_CASE("finished logs are added to the newest archive until it is large enough") {
    LogFolder logs;
    CHECK(logs.Pack());
    for (int part = 1; part <= 3; ++part) logs.Add(fmt::format("20240101-080000.{:02}.log", part));
    logs.Add("20240102-080000.01.log");
    CHECK(logs.Pack("20240102-080000.01.log"));
    CHECK(logs.Content() ==
          "20240101-080000.zip(20240101-080000.01.log 20240101-080000.02.log 20240101-080000.03.log) "
          "20240102-080000.01.log");
    // The size is judged before a log is added: this megabyte still goes into the small archive,
    // and the log after it begins a new one.
    logs.Add("20240102-080000.01.log", Noise(1 << 20));
    CHECK(logs.Pack());
    logs.Add("20240102-080000.02.log");
    CHECK(logs.Pack());
    CHECK(logs.Content() ==
          "20240101-080000.zip(20240101-080000.01.log 20240101-080000.02.log 20240101-080000.03.log "
          "20240102-080000.01.log) 20240102-080000.zip(20240102-080000.02.log)");
    CHECK(logs.errors.lines.empty());
}

TEST_CASE("an archive holds 200 logs, and 30 earlier ones are kept") {
    LogFolder logs;
    for (int i = 0; i < 35; ++i) logs.Add(fmt::format("20230101-0800{:02}.zip", i), "damaged");
    // One log more than an archive holds, so a second archive is needed, with the suffix _02.
    for (int i = 0; i < 201; ++i) logs.Add(fmt::format("20240101-080000.{:03}.log", i));
    CHECK(logs.Pack());
    const auto archives = files::List(logs.path);
    REQUIRE(archives.size() == 32);
    // Of the 35 earlier archives the 5 oldest are gone, 00 to 04.
    CHECK(archives[0].filename() == "20230101-080005.zip");
    ZipReader reader;
    REQUIRE(reader.OpenFile(archives[30]));
    CHECK(reader.GetNumberFiles() == 200);
    CHECK(archives[31].filename() == "20240101-080000_02.zip");
    logs.Add("20240101-080000.201.log");
    CHECK(logs.Pack());  // into the newest one
    CHECK(files::List(logs.path).size() == 29);
    std::filesystem::remove(archives[30]);
    // The newest archive can't be extended now. Its successor becomes _03, although the name
    // without a suffix is free again, so that it still sorts last.
    logs.Add("20240101-080000_02.zip", "damaged");
    logs.Add("20240101-080000.201.log");
    CHECK(logs.Pack());
    CHECK(files::List(logs.path).back().filename() == "20240101-080000_03.zip");
}

TEST_CASE("a log is only deleted after its archive is complete") {
    LogFolder logs;
    // Noise keeps the archive above the limit of 1000 bytes set below; plain text might be
    // compressed to less.
    logs.Add("20240101-080000.01.log", Noise(5000));
    logs.Add("20240101-080000.zip", "damaged");
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    // Just the soft limit is lowered, as a process may raise that again up to the hard one.
    const rlimit little{.rlim_cur = 1000, .rlim_max = before.rlim_max};
    // By default this signal would end the process; when it is ignored, the write fails with an
    // error instead.
    signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &little);
    const bool isPacked = logs.Pack();
    // Restored before the checks, so that the limit can't affect their own output.
    setrlimit(RLIMIT_FSIZE, &before);
    CHECK_FALSE(isPacked);
    CHECK(logs.Content() == "20240101-080000.01.log 20240101-080000.zip");
    // The failed attempt left no partial archive behind. The damaged one is neither extended nor
    // replaced, hence _02.
    CHECK(logs.Pack());
    CHECK(logs.Content() == "20240101-080000.zip 20240101-080000_02.zip(20240101-080000.01.log)");
}

TEST_CASE("a log that can't be read is kept, and the others are packed") {
    LogFolder logs;
    for (int part : {1, 3}) logs.Add(fmt::format("20240101-080000.{:02}.log", part));
    // This file can be opened, but reading from its beginning fails, as nothing is mapped at
    // address 0.
    std::filesystem::create_symlink("/proc/self/mem", logs.path / "20240101-080000.02.log");
    // The second pass shows that the log left behind neither causes an error nor adds entries
    // twice.
    for (int i = 0; i < 2; ++i) {
        CHECK(logs.Pack());
        CHECK(logs.Content() ==
              "20240101-080000.02.log 20240101-080000.zip(20240101-080000.01.log 20240101-080000.03.log)");
    }
}

TEST_CASE("a copy of the database is packed, too") {
    LogFolder logs;
    TemporaryFolder game;
    SqliteConnection connection;
    REQUIRE(connection.Open(game.path / "data.db"));
    REQUIRE(connection.RunScript(
        "CREATE TABLE t(a); INSERT INTO t VALUES(5); CREATE TABLE g_values(name, value);"
        "INSERT INTO g_values VALUES('game_on', '{\"playerName\":\"Ann\",\"playerToken\":\"open sesame\"}')"));
    REQUIRE(LogBackupHelper::CopyDatabase(game.path / "data.db", logs.path));
    CHECK(logs.Content() == "database.bak.db");
    // Opened in another folder, so that SQLite can't leave files of its own among the logs.
    std::filesystem::copy(logs.path / "database.bak.db", game.path / "copy.db");
    SqliteConnection copy;
    REQUIRE(copy.Open(game.path / "copy.db"));
    CHECK(**copy.Read<int>("SELECT a FROM t") == 5);
    CHECK(copy.Read<std::string>("SELECT value FROM g_values")
              .value()
              ->starts_with(R"({"playerName":"Ann","playerToken":"")"));
    // Searches the raw bytes, because SQLite may leave replaced text in unused parts of a file.
    CHECK_FALSE(files::Read(game.path / "copy.db")->contains("open sesame"));
    CHECK(logs.Pack());
    const std::string content = logs.Content();
    CHECK(content.ends_with(".zip(database.bak.db)"));
    // The copy has no time in its name, so the archive must get one of its own: eight digits of
    // the date, then a hyphen.
    CHECK(content[8] == '-');
}

TEST_CASE("a damaged database is copied as it is, but without its secrets") {
    LogFolder logs;
    TemporaryFolder game;
    const auto database = game.path / "data.db";
    {
        // The block closes the connection, so the file is complete before it is read and
        // overwritten.
        SqliteConnection connection;
        REQUIRE(connection.Open(database));
        REQUIRE(connection.RunScript(
            "CREATE TABLE g_values(name, value); CREATE TABLE t(a); INSERT INTO t VALUES(5);"
            "INSERT INTO g_values VALUES('game_on', '{\"playerName\":\"Ann\",\"playerToken\":\"open sesame\"}')"));
    }
    const std::string whole = files::Read(database).value();
    constexpr size_t page = 4096;
    // Damages either the header of the file, which takes up its first 100 bytes, or the beginning
    // of the last page.
    for (const size_t position : {size_t{0}, whole.size() - page}) {
        CAPTURE(position);
        REQUIRE(files::Write(database, std::string(whole).replace(position, 100, 100, '?')));
        CHECK(LogBackupHelper::CopyDatabase(database, logs.path));
        CHECK(logs.Content() == "database.bak.db");
        const std::string copy = files::Read(logs.path / "database.bak.db").value();
        // An equal size shows that the token was overwritten in place. The additional parentheses
        // are needed because doctest can't take apart an expression with &&.
        CHECK((copy.size() == whole.size() && copy.contains("Ann") && !copy.contains("sesame")));
    }
}

TEST_CASE("archives are sent until the server has accepted them") {
    LogFolder logs;
    LocalServer server({"HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n", "HTTP/1.1 204 No Content\r\n\r\n"});
    const auto send = [&](const std::string& url) {
        const auto sender = MakeLogsSender(logs.path, url);
        Task<bool> sending = sender->Send();
        // The task advances with the frames, so they are run here; the sender stays alive until it
        // is done.
        while (!sending.IsDone()) {
            RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return sending.Result();
    };
    logs.Add("20240101-080000.zip", "a");
    logs.Add("20240102-080000.zip", "b");
    CHECK(send(server.url + "0"));  // nothing was marked for sending
    // Prepare just renames the archives, so the address doesn't matter.
    MakeLogsSender(logs.path, "x")->Prepare();
    CHECK(HasLogsToSend(logs.path));
    CHECK_FALSE(send(server.url + "1"));
    CHECK_FALSE(send("http://127.0.0.1:1/"));
    // Both failed attempts leave the archives marked, ready for the next one.
    CHECK(logs.Content() == "20240101-080000.logs2send 20240102-080000.logs2send");
    logs.Add("20240102-080000.02.log");
    // The archive's usual name belongs to one that still waits, so the new one becomes _02 instead
    // of replacing it.
    CHECK(logs.Pack());
    MakeLogsSender(logs.path, "x")->Prepare();
    CHECK(logs.Content() == "20240101-080000.logs2send 20240102-080000.logs2send 20240102-080000_02.logs2send");
    CHECK(send(server.url + "0"));
    CHECK(server.request.starts_with("PUT /0 HTTP/1.1\r\n"));
    CHECK(server.request.contains("Content-Type: application/zip\r\n"));
    CHECK_FALSE(HasLogsToSend(logs.path));
}

TEST_CASE("a missing address for logs is only an error beside a real backend") {
    const LogFolder logs;
    // Sending fails for all three hosts, but just the last, an ordinary host name, makes the
    // missing address an error. No frame is run, as the result is there at once.
    for (const char* host : {"", "peer://accounts", "accounts.example.com"}) {
        TheEnvironment().hosts = {{"accounts", host}};
        CHECK_FALSE(MakeLogsSender(logs.path, "")->Send().Result());
    }
    TheEnvironment().hosts.clear();
    CHECK(logs.errors.lines == std::vector<std::string>{"LogsSender: Send logs uri is null or empty"});
}
