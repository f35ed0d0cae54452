// What outside services hear of the player.
#include "engine/core/container.h"
#include "engine/services/payments/in_app_product.h"
#include "game/analytics/attribution.h"
#include "game/analytics/providers.h"
#include "platform/files/files.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"
#include "tests/game/running_game.h"
#include "tests/heard.h"

using namespace DeduzUrazod;

namespace {

// Reads the game's calls to outside services back from a file with one JSON object per line, each
// call handed out at most once.
struct Told : RunningGame {
    size_t read = 0;
    // Since the last time: the details of each call of this name.
    std::vector<Json> Since(std::string_view call) {
        const std::string all = *files::Read(folder.path / "outside.jsonl");
        std::vector<Json> found;
        std::istringstream lines(all.substr(read));
        for (std::string line; std::getline(lines, line);) {
            const Json json = Json::Parse(line);
            if (*json["call"].AsText() == call) found.push_back(json);
        }
        // The position moves to the end of the file whatever the name, so calls of other names are
        // passed over for good. Since("") relies on this to discard what came before.
        read = all.size();
        return found;
    }
};

}  // namespace

TEST_CASE("the end of a long fact about the player is what fits, cut between letters") {
    Told game;
    game.Since("");
    Game::SetPlayerProperty("whole", std::string(36, 'a'));
    // Ten b's and one a are dropped in favour of the star. The rest fills 36 UTF-16 units exactly:
    // 1 + 33 + 2 for the rabbit.
    Game::SetPlayerProperty("long", std::string(10, 'b') + std::string(34, 'a') + "🐰");
    const std::vector<Json> told = game.Since("analytics.SetProperty");
    REQUIRE(told.size() == 2);
    CHECK(*told[0]["value"].AsText() == std::string(36, 'a'));
    CHECK(*told[1]["value"].AsText() == "*" + std::string(33, 'a') + "🐰");
}

TEST_CASE("each origin of an installation is told once") {
    Told game;
    game.Wait(1);
    Preferences& preferences = game.app->GetPreferences();
    // Returns the source and campaign that one conversion sends to the metrics service, or nothing
    // if it is held to be a repeat.
    const auto conversion = [&](const char* text) {
        game.Since("");
        attribution::OnNews().Raise({.kind = attribution::News::Kind::Conversion, .text = text});
        std::string told;
        for (const Json& call : game.Since("metrics.Send")) {
            const Json& values = call["values"];
            if (*call["event"].AsText() == "attr_conversion")
                told +=
                    fmt::format("{} {}", values["zq_media_source"].AsText() ? *values["zq_media_source"].AsText() : "",
                                values["zq_campaign"].AsText() ? *values["zq_campaign"].AsText() : "");
        }
        return told;
    };
    // Clears the mark of the last origin, so that the first conversion is new.
    preferences.Delete("appsflyer_attr_conv_event_hash");
    // The source "x" doesn't count for an organic installation, and a campaign that is absent
    // leaves just the space.
    CHECK(conversion(R"({"af_status":"ORGANIC","media_source":"x"})") == "organic ");
    CHECK(conversion(R"({"af_status":"Organic"})").empty());
    // A different origin is sent again, in lower case.
    CHECK(conversion(R"({"af_status":"Non-organic","media_source":"Net","campaign":"May"})") == "net may");
    CHECK(conversion(R"({"af_status":"Non-organic","media_source":"Net","campaign":"May"})").empty());
    const Errors errors;
    CHECK(conversion("broken").empty());
    // Text that isn't JSON sends nothing and logs one line.
    CHECK(errors.lines.size() == 1);
}
