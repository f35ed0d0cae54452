#include <doctest/doctest.h>
#include <unistd.h>

#include <fstream>

#include "platform/app/options.h"
#include "platform/app/players_folder.h"
#include "platform/app/steps.h"

namespace {

struct Folder {
    std::filesystem::path path = std::filesystem::temp_directory_path() / fmt::format("pondra_app_{}", getpid());
    ~Folder() { std::filesystem::remove_all(path); }
};

}  // namespace

TEST_CASE("a program that gets an option it doesn't know says so") {
    const auto errorOf = [](std::vector<const char*> arguments) {
        const auto options = app::ReadOptions(arguments);
        return options ? "" : options.error().substr(0, options.error().find('\n'));
    };
    CHECK(errorOf({"--offscreen", "--data", "somewhere"}) == "");
    CHECK(errorOf({"--ofscreen"}) == "There is no option --ofscreen");
    CHECK(errorOf({"--offscreen", "--steps"}) == "--steps needs a path");
}

TEST_CASE("steps are read with their lines, and what follows an end belongs to the next start") {
    Folder folder;
    std::filesystem::create_directories(folder.path);
    const std::filesystem::path file = folder.path / "steps";
    std::ofstream(file) << "# a remark\n\nuntil  cell_00 \r\nkill\nwait 1\nquit\n";
    const std::vector<app::Sitting> sittings = app::ReadSteps(file);
    REQUIRE(sittings.size() == 2);
    CHECK(sittings[0].isKilled);
    REQUIRE(sittings[0].steps.size() == 1);
    CHECK(sittings[0].steps[0].line == 3);
    CHECK(sittings[0].steps[0].name == "until");
    CHECK(sittings[0].steps[0].rest == "cell_00");
    CHECK(!sittings[1].isKilled);
    CHECK(sittings[1].steps[0].line == 5);
}

TEST_CASE("a name with blanks stands in quotes, and nothing may be left over") {
    app::Words words("\"Buy now\"  12.5 and more");
    CHECK(words.Next() == "Buy now");
    CHECK(words.NextNumber() == 12.5);
    CHECK_THROWS_WITH(words.End(), "\"and more\" is more than it takes");
    CHECK_THROWS_WITH(words.NextNumber(), "\"and\" is no number");
    CHECK(words.Rest() == "more");
    CHECK_THROWS_WITH(words.Next(), "something is missing at its end");
}

TEST_CASE("one program at a time has the player's folder, and the device keeps its id") {
    Folder folder;
    std::string id;
    {
        const app::PlayersFolder first(folder.path);
        id = first.DeviceId();
        CHECK(id.size() == 16);
        CHECK_THROWS_AS(app::PlayersFolder(folder.path), std::runtime_error);
    }
    CHECK(app::PlayersFolder(folder.path).DeviceId() == id);
    CHECK_THROWS_AS(app::PlayersFolder("/proc/nowhere"), std::runtime_error);
}
