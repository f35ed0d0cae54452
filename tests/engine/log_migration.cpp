/*
 * Tests the conversion of old logs and numbered archives into a single archive whose entries are
 * named by time. Date sets file times, from which the new names are derived, and Content turns the
 * resulting folder into a text that can be compared.
 */
#include "engine/extras/diagnostics/log_migration.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include <chrono>

#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/zip/zip.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

namespace {

// 2015-03-10 14:20 UTC, plus some minutes.
void Date(const std::filesystem::path& file, int minutes) {
    const std::chrono::sys_seconds time{std::chrono::seconds(1425997200 + minutes * 60)};
    std::filesystem::last_write_time(file, std::chrono::file_clock::from_sys(time));
}

void AddArchive(const std::filesystem::path& file, int minutes, const std::vector<std::string>& texts) {
    {
        // The writer has to be gone before Date is called, since finishing the archive would
        // change the file's time again.
        ZipWriter writer(file);
        for (const std::string& text : texts) writer.AddBuffer(text + ".log", text);
    }
    Date(file, minutes);
}

// Lists files, and the entries of archives with their texts.
std::string Content(const std::filesystem::path& folder) {
    std::string all;
    for (const auto& file : files::List(folder)) {
        all += file.filename().string() + "\n";
        ZipReader reader;
        // A file that isn't a readable archive is listed by its name alone.
        if (!reader.OpenFile(file)) continue;
        for (const ZipEntry& entry : reader.GetFiles())
            all += fmt::format("  {} {}\n", entry.fileName, reader.ReadEntry(entry.id).value());
    }
    return all;
}

}  // namespace

TEST_CASE("logs of an earlier version are repacked by their time, and deleted once that is stored") {
    Errors errors;
    TemporaryFolder logs;
    CHECK_FALSE(LogMigrationHelper::NeedMigrate(logs.path / "missing"));
    CHECK_FALSE(LogMigrationHelper::NeedMigrate(logs.path));

    // A single log waits until there is an archive.
    REQUIRE(files::Write(logs.path / "deduzurazod.log", "newest"));
    Date(logs.path / "deduzurazod.log", 0);
    CHECK(LogMigrationHelper::NeedMigrate(logs.path));
    CHECK(LogMigrationHelper::Migrate(logs.path));
    CHECK(files::List(logs.path).size() == 1);

    // Takes the name that the new archive would get from its newest log, which forces it to
    // 14:20:01.
    REQUIRE(files::Write(logs.path / "20150310-142000.zip", "taken"));
    AddArchive(logs.path / "deduzurazod.log.10.zip", -30, {"oldest"});
    // Two logs share the time 14:00, so the second gets ".02". Number 2 comes before 10 in the
    // result, unlike in an alphabetical order. The damaged number 3 can't be repacked and is kept.
    AddArchive(logs.path / "deduzurazod.log.2.zip", -20, {"older", "old"});
    REQUIRE(files::Write(logs.path / "deduzurazod.log.3.zip", "damaged"));
    CHECK(LogMigrationHelper::Migrate(logs.path));
    CHECK(Content(logs.path) ==
          "20150310-142000.zip\n"
          "20150310-142001.zip\n"
          "  20150310-142000.log newest\n"
          "  20150310-140000.log older\n"
          "  20150310-140000.02.log old\n"
          "  20150310-135000.log oldest\n"
          "deduzurazod.log.3.zip\n");
}
