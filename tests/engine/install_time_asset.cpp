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
    const auto outcome = [](const std::optional<std::string>& flag) {
        const auto pack = Make<GoogleInstallTimePlayAsset>(flag);
        const bool wasReady = pack->IsReady();
        const Task<bool> task = pack->WaitForAsset();
        for (int i = 0; i < 5 && !task.IsDone(); ++i) RunFrame();
        return fmt::format("{} {} {} {}", pack->IsActive(), wasReady, pack->IsReady(), task.Result());
    };
    CHECK(outcome("1") == "true true true true");
    TheEnvironment().answers["packs.Request"] = R"([{"frames": 2}, {"error": "NetworkError"}])";
    CHECK(outcome("1") == "true false true true");
    const Errors errors;
    CHECK(outcome("1") == "true false false false");
    TheEnvironment().answers.clear();
    CHECK(outcome({}) == "false false false false");
    CHECK(outcome("") == "false false false false");
    CHECK(errors.lines.size() == 5);
}
