#include "platform/files/files.h"

#include <doctest/doctest.h>

#include "platform/preferences/preferences.h"

namespace fs = std::filesystem;

namespace {

struct Folder {
    fs::path path = fs::temp_directory_path() / fmt::format("files_{}", getpid());
    Folder() { fs::remove_all(path); }
    ~Folder() { fs::remove_all(path); }
};

}  // namespace

TEST_CASE("a file is there whole or not at all") {
    Folder folder;
    auto file = folder.path / "sub" / "a.txt";
    CHECK(files::Read(file).error().problem == files::Problem::NotFound);
    REQUIRE(files::Write(file, "one"));
    REQUIRE(files::Write(file, std::string("two\0", 4)));
    CHECK(files::Read(file) == std::string("two\0", 4));
    CHECK(files::List(folder.path / "sub") == std::vector{file});
    CHECK(files::List(folder.path / "sub", "*.tx").empty());
    CHECK(files::FreeSpace(folder.path / "not" / "there") > 0);

    // A folder stands where the file should go: the write fails and leaves nothing behind.
    fs::create_directories(folder.path / "taken" / "x");
    CHECK_FALSE(files::Write(folder.path / "taken", "three"));
    CHECK_FALSE(fs::exists(folder.path / "taken.part"));
    CHECK(files::Write("/dev/full/x", "").error().problem == files::Problem::Other);
}

TEST_CASE("names from outside can't leave their folder") {
    for (auto good : {"a", "a/b.txt", "..a/b..", "a.b"}) CHECK(files::StaysInside(good));
    for (auto bad : {"", "/a", "\\a", "..", "a/../../b", "a\\..\\b", "c:x"}) CHECK_FALSE(files::StaysInside(bad));
}

TEST_CASE("preferences survive a restart, and a damaged file costs only itself") {
    Folder folder;
    auto file = folder.path / "preferences.json";
    {
        Preferences preferences(file);
        preferences.SetInt("PrivacyShown", 1);
        preferences.SetText("name", "Zoë\xff");
        preferences.SetText("gone", "x");
        preferences.Delete("gone");
    }
    Preferences again(file);
    CHECK(again.GetInt("PrivacyShown") == 1);
    CHECK(again.GetText("name").starts_with("Zoë"));
    CHECK(again.GetInt("name", 7) == 7);
    CHECK_FALSE(again.Has("gone"));

    REQUIRE(files::Write(file, "{\"PrivacyShown\":"));
    CHECK(Preferences(file).GetInt("PrivacyShown", -1) == -1);
    CHECK(fs::exists(folder.path / "preferences.json.damaged"));
}
