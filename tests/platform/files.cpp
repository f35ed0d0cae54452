/*
 * Checks the file functions and the two stores built on them, Preferences and PersistedJson, with
 * emphasis on failures. Real files in temporary folders are used, along with system paths that
 * reliably fail: /dev/full refuses data and /proc/self/mem can be opened but not read from its
 * start. In both stores damaged content is moved to a name ending in .damaged and defaults take
 * its place, so nothing is lost silently.
 */
#include "platform/files/files.h"

#include <doctest/doctest.h>

#include "platform/preferences/preferences.h"
#include "platform/types/describe.h"
#include "platform/types/persisted_json.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace fs = std::filesystem;

namespace {

// The JSON names differ from the field names, so stored text has to use musicVol and leftHand.
struct Volumes {
    float music = 0.5f;
    int left = 0;
    static void Describe() {
        Class<Volumes> c("Tests.Volumes");
        c.constructor<>();
        c.field("music", &Volumes::music).json("musicVol");
        c.field("left", &Volumes::left).json("leftHand");
    }
};

}  // namespace

TEST_CASE("a file is written completely or not at all") {
    TemporaryFolder folder;
    auto file = folder.path / "sub" / "a.txt";
    CHECK(files::Read(file).error().problem == files::Problem::NotFound);
    REQUIRE(files::Write(file, "one"));
    // The explicit length keeps the zero byte, which has to survive writing and reading.
    REQUIRE(files::Write(file, std::string("two\0", 4)));
    CHECK(files::Read(file) == std::string("two\0", 4));
    // The list has just this one file, so a successful write leaves no temporary file either.
    CHECK(files::List(folder.path / "sub") == std::vector{file});
    // A pattern has to match the whole name, so *.tx doesn't find a.txt.
    CHECK(files::List(folder.path / "sub", "*.tx").empty());
    CHECK(files::FreeSpace(folder.path / "not" / "there") > 0);

    // The target is a folder: writing fails and leaves no temporary file behind.
    fs::create_directories(folder.path / "taken" / "x");
    CHECK_FALSE(files::Write(folder.path / "taken", "three"));
    CHECK_FALSE(fs::exists(folder.path / "taken.part"));
    // Here a device stands where a folder is needed, which is neither a missing file nor a full
    // disk.
    CHECK(files::Write("/dev/full/x", "").error().problem == files::Problem::Other);
}

TEST_CASE("the home folder is known without $HOME") {
    // The value is copied, because setenv may invalidate the pointer from getenv.
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", "/home/ann", 1);
    CHECK(files::HomeFolder() == "/home/ann");
    for (const bool isEmpty : {false, true}) {
        if (isEmpty)
            setenv("HOME", "", 1);
        else
            unsetenv("HOME");
        CHECK(fs::is_directory(files::HomeFolder()));
        CHECK(files::HomeFolder().is_absolute());
    }
    if (!home.empty()) setenv("HOME", home.c_str(), 1);
}

TEST_CASE("external file names can't leave their folder") {
    for (auto good : {"a", "a/b.txt", "..a/b..", "a.b"}) CHECK(files::StaysInside(good));
    // Backslashes and drive letters count on every platform. Only a part that is exactly two dots
    // leads upwards, so ..a is allowed above.
    for (auto bad : {"", "/a", "\\a", "..", "a/../../b", "a\\..\\b", "c:x"}) CHECK_FALSE(files::StaysInside(bad));
}

TEST_CASE("preferences survive a restart, and a damaged file affects nothing else") {
    TemporaryFolder folder;
    auto file = folder.path / "preferences.json";
    {
        // There is no explicit save: the changes have to be in the file once this object is
        // destroyed at the end of the block.
        Preferences preferences(file);
        preferences.SetInt("PrivacyShown", 1);
        // The last byte isn't valid UTF-8. It may be replaced, but must not make the file
        // unreadable.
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
    // The damaged file has been moved away, so its name is free; create_symlink would throw
    // otherwise.
    fs::create_symlink("/proc/self/mem", file);  // an unreadable file may still be intact
    Preferences(file).SetInt("PrivacyShown", 1);
    CHECK(fs::is_symlink(folder.path / "preferences.json.damaged"));
}

TEST_CASE("a document keeps its values, or has defaults if it is damaged") {
    DescribeTypes({DescribeBase, Volumes::Describe});
    TemporaryFolder folder;
    Preferences preferences(folder.path / "preferences.json");
    // The same rules hold for both kinds of storage, a file of its own and an entry in the
    // preferences.
    for (auto storage : {InFile(folder.path / "volumes.json"), InPreference(preferences, "volumes")}) {
        CAPTURE(storage.name);
        PersistedJson<Volumes> volumes(storage);
        CHECK(volumes->music == 0.5f);
        volumes->music = 0.25f;
        REQUIRE(volumes.Save());
        CHECK(PersistedJson<Volumes>(storage)->music == 0.25f);

        // The first entry is valid and the second has the wrong type. The document is rejected as
        // a whole, so left must be 0 below, not 1.
        const std::string wrong = R"({"leftHand":1,"musicVol":"loud"})";
        storage.write(wrong);
        storage.isLogged = true;
        const Errors errors;
        PersistedJson<Volumes> damaged(storage);
        CHECK(errors.lines.at(0).ends_with("\njson: '" + wrong + "'"));
        CHECK(damaged->music == 0.5f);
        CHECK(damaged->left == 0);
        // The damaged text is no longer under its usual name, so the next start won't meet it
        // again.
        CHECK_FALSE(storage.read());
    }
    CHECK(std::filesystem::exists(folder.path / "volumes.json.damaged"));
    CHECK(preferences.Has("volumes.damaged"));

    const auto file = folder.path / "unread.json";
    std::filesystem::create_symlink("/proc/self/mem", file);  // unreadable, but may still be intact
    const PersistedJson<Volumes> volumes(InFile(file));
    // Loading leaves an unreadable file where it is. Only saving moves it aside, before the new
    // one takes its name.
    CHECK(std::filesystem::is_symlink(file));
    CHECK(volumes.Save());
    CHECK(std::filesystem::is_symlink(folder.path / "unread.json.damaged"));
}

TEST_CASE("a file can be written in pieces, and a full disk is reported") {
    const TemporaryFolder folder;
    const auto path = folder.path / "new" / "file";
    // The second round appends to the abc of the first; the third starts afresh and drops both.
    for (const bool isContinued : {false, true, false}) {
        files::Writer writer(path, isContinued);
        CHECK(writer.Write("ab"));
        CHECK(writer.Write("c"));
        CHECK(writer.Close());
        CHECK(files::Read(path) == (isContinued ? "abcabc" : "abc"));
    }
    files::Writer full("/dev/full");
    // Even a single byte must reach the device before Write returns, or the failure would only
    // show later. Close then reports the same cause.
    REQUIRE_FALSE(full.Write("a"));
    CHECK(full.Close().error().problem == files::Problem::NoSpace);
    // A folder can't be opened for writing; the constructor doesn't report this, but Close does.
    CHECK_FALSE(files::Writer(folder.path).Close());
}
