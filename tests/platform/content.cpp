/*
 * Checks how assets are found, shared and released, and that installed updates survive a kill. The
 * Bundles fixture provides content whose number of open packs shows what the live asset pointers
 * keep open. Further tests load in parallel, replace the content during a load, look up names in a
 * manifest, and kill a process over and over while it installs updates.
 */
#include "platform/content/content.h"

#include <doctest/doctest.h>
#include <fmt/format.h>

#include "platform/base/frame.h"
#include "platform/content/installed.h"
#include "platform/files/files.h"
#include "tests/bundles.h"
#include "tests/kills.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace pond;

TEST_CASE_FIXTURE(Bundles, "a shared asset keeps its bundle and the bundle's dependencies open") {
    Open();
    const Errors errors;
    Content::AssetPtr first = content.LoadResource("Assets/a");
    REQUIRE(first);
    // Case doesn't matter in paths, and while the first pointer lives, a second request returns
    // the same object.
    CHECK(first == content.LoadResource("assets/A"));
    CHECK(content.OpenPacks() == 3);
    content.CloseUnused();
    CHECK(content.OpenPacks() == 3);
    // The asset can't be loaded, but the attempt opens a fourth pack, which stays open for now.
    CHECK_FALSE(content.LoadResource("Assets/missing_d"));
    CHECK_FALSE(content.LoadResource("Assets/unknown"));
    CHECK(content.OpenPacks() == 4);
    first.reset();
    CHECK(content.OpenPacks() == 1);  // the last one remains open for reuse
    content.CloseUnused();
    CHECK(content.OpenPacks() == 0);
    CHECK(errors.lines.empty());
}

TEST_CASE_FIXTURE(Bundles, "parallel requests for an asset share one load") {
    Open();
    const Task<Content::AssetPtr> one = content.LoadResourceAsync("Assets/a"),
                                  other = content.LoadResourceAsync("Assets/a"),
                                  missing = content.LoadResourceAsync("Assets/missing_a"),
                                  unknown = content.LoadResourceAsync("Assets/unknown");
    CHECK_FALSE(one.IsDone());
    // Overtakes the requests that are still pending. They must later deliver this same object
    // instead of loading a second copy.
    const Content::AssetPtr now = content.LoadResource("Assets/a");  // synchronously
    REQUIRE(now);
    CHECK(now->size() == 100'000);
    CHECK(Wait(one) == now);
    CHECK(Wait(other) == now);
    CHECK_FALSE(Wait(missing));
    CHECK_FALSE(Wait(unknown));
    CHECK(content.OpenPacks() == 3);
    CHECK(Wait(content.LoadResourceAsync("Assets/a")) == now);
}

TEST_CASE_FIXTURE(Bundles, "a load that outlives its content ends quietly") {
    Open();
    const Task<Content::AssetPtr> begun = content.LoadResourceAsync("Assets/d");
    // The pending load belongs to the old content. It has to finish without touching the new one,
    // which then loads the same asset normally.
    Open();  // replaces the content
    WaitForThreads();
    CHECK(begun.IsDone());
    CHECK(content.LoadResource("Assets/d"));
}

TEST_CASE("scenes and windows are found by name in any folder") {
    const TemporaryFolder folder;
    ZipWriter(folder.path / "Application.zip").AddBuffer("nothing", "");
    // Holds near misses: a text file beside the window, a template outside win_prefabs, and a
    // second window whose name differs only in case. The first window wins and the other is
    // logged.
    constexpr const char* manifest = R"({"Version":12,"GroupsInfo":[{"n":"all"}],"FilesInfo":[
        {"n":"fair.bundle","v":5,"c":["Assets/GameData/fair/scenes/fair/fair.scene","Assets/GameData/fair/Tent.template",
            "Assets/GameData/fair/win_prefabs/WinFair.template","Assets/GameData/fair/win_prefabs/WinFair.txt"]},
        {"n":"other.bundle","v":5,"c":["Assets/GameData/win_prefabs/winfair.template"]}]})";
    ZipWriter(folder.path / "Main.zip").AddBuffer("assets/assetpack/__info.json", manifest);
    Content content;
    const Errors errors;
    REQUIRE(content.Open(folder.path));
    CHECK(content.ScenePath("Fair") == "Assets/GameData/fair/scenes/fair/fair.scene");
    CHECK(content.WindowPath("WinFair") == "Assets/GameData/fair/win_prefabs/WinFair.template");
    // The lookup returns a path even for an unknown name, so HasAsset has to decide.
    CHECK_FALSE(content.HasAsset(content.WindowPath("Tent")));
    CHECK_FALSE(content.HasAsset(content.ScenePath("hall")));
    REQUIRE(errors.lines.size() == 1);  // the second window of the same name
}

TEST_CASE("killed while an update is installed, the next start finds a matching manifest") {
    const TemporaryFolder folder;
    const auto waiting = folder.path / "waiting", installed = folder.path / "installed";
    // Writes the same number into both files, such as Version 101 and "1.101", so that a mix of
    // two updates can be detected.
    const auto writeNext = [&](int number) {
        const std::string manifest = fmt::format(R"({{"Version":{},"FilesInfo":[],"GroupsInfo":[]}})", number);
        return files::Write(waiting / "__info.json", manifest) &&
               files::Write(waiting / "resources.ver", fmt::format("1.{}", number));
    };
    Random random(5);
    int last = 100;
    const Progress progress;
    for (int i = 0; i < Kills(); ++i) {
        CAPTURE(i);
        *progress.done = 0;
        KillDuring(random, 3000, [&] {
            for (int number = last + 1;; ++number) {
                // Leaves without running destructors, so the temporary folder isn't removed.
                if (!writeNext(number) || !installed::ActivateUpdate(waiting, installed)) _exit(1);
                *progress.done = number;
            }
        }, &progress);
        // Has to come before reading, as it completes an activation that the kill interrupted.
        installed::FinishActivation(installed);
        const auto manifest = installed::ReadManifest(installed, "1.0");
        REQUIRE(manifest);
        CHECK(installed::VersionOf(installed) == fmt::format("1.{}", manifest->Version));
        CHECK(manifest->Version >= *progress.done);
        // The next round continues from what is really installed, so the numbers keep rising.
        last = manifest->Version;
    }
}
