/*
 * Checks an asset pack object against scripted store answers and against a real zip built on disk.
 * Both cases open the kits on a fresh temporary folder first, then build the pack from a flag and
 * a path. The first case drives the wait by running frames; the second reads entries by names
 * relative to assets/assetpack/.
 */
#include "engine/resources/install_time_asset.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

TEST_CASE("startup waits for the asset pack from the store, and a build without one reports that") {
    const TemporaryFolder folder;
    OpenKits(folder.path, folder.path);
    const auto outcome = [&](const std::optional<std::string>& flag) {
        const auto pack = Make<GoogleInstallTimePlayAsset>(flag, folder.path);
        const bool wasReady = pack->IsReady();
        const Task<bool> task = pack->WaitForAsset();
        // The cap of five frames leaves room for the scripted two-frame answer while keeping a
        // stuck task from looping forever.
        for (int i = 0; i < 5 && !task.IsDone(); ++i) RunFrame();
        return fmt::format("{} {} {} {}", pack->IsActive(), wasReady, pack->IsReady(), task.Result());
    };
    CHECK(outcome("1") == "true true true true");
    // The answers are used in order: the next call succeeds after its frames, and the one after it
    // gets the error.
    TheEnvironment().answers["packs.Request"] = R"([{"frames": 2}, {"error": "NetworkError"}])";
    CHECK(outcome("1") == "true false true true");
    const Errors errors;
    CHECK(outcome("1") == "true false false false");
    TheEnvironment().answers.clear();
    CHECK(outcome({}) == "false false false false");
    CHECK(outcome("") == "false false false false");
    // Counts lines from the three outcome calls made since errors was declared.
    CHECK(errors.lines.size() == 5);
}

TEST_CASE("single files of the store's asset pack can be read") {
    const TemporaryFolder folder;
    OpenKits(folder.path, folder.path);
    {
        // The block destroys the outer writer before the pack opens Main.zip.
        ZipWriter inner, outer(folder.path / "Main.zip");
        inner.AddBuffer("rose", "red");
        outer.SetCompressLevel(0);
        // Mixed line endings and a blank line must still yield just two names.
        outer.AddBuffer("assets/assetpack/_internal_files.txt", "a.zip\r\n\r\nb.zip\n");
        outer.AddBuffer("assets/assetpack/kit.zip", inner.FinalizeArchiveInMemory().value());
    }
    const auto pack = Make<GoogleInstallTimePlayAsset>("1", folder.path / "Main.zip");
    CHECK(pack->ReadStrings("_internal_files.txt") == std::vector<std::string>{"a.zip", "b.zip"});
    REQUIRE(pack->CreateStoredZipPack("kit.zip"));
    CHECK(pack->CreateStoredZipPack("kit.zip")->GetEntryData("rose") == "red");
    const Errors errors;
    CHECK_FALSE(pack->ReadString("missing.txt"));
    CHECK(errors.lines == std::vector<std::string>{"Can't get string from path: 'assets/assetpack/missing.txt'"});
    CHECK(pack->ReadStrings("missing.txt").empty());
}
