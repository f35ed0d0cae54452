// What external services receive about the player.
#include <sstream>

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/services/local_notifications.h"
#include "engine/services/payments/in_app_product.h"
#include "game/analytics/attribution.h"
#include "game/analytics/providers.h"
#include "platform/files/files.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// A running game whose calls to outside services are read back from outside.jsonl, which holds one
// JSON object per line.
struct RecordedGame : FullGame {
    // The size of the file at the last reading, in bytes. Since and HasSet share it.
    size_t read = 0;
    // Returns the details of each call with this name since the last time.
    std::vector<Json> Since(std::string_view call) {
        const std::string all = *files::Read(folder.path / "outside.jsonl");
        std::vector<Json> found;
        std::istringstream lines(all.substr(read));
        for (std::string line; std::getline(lines, line);) {
            const Json json = Json::Parse(line);
            if (*json["call"].AsText() == call) found.push_back(json);
        }
        // Moves past the lines with other names too, so those can't be asked for later. That is
        // why Since("") serves to skip everything so far, and why a test that needs two kinds of
        // call from one moment can't get them with two readings.
        read = all.size();
        return found;
    }
    // Reads through Since, so it uses up the recorded calls: a second question sees only what was
    // sent after the first.
    bool HasSet(const char* property, const char* value) {
        return std::ranges::any_of(Since("analytics.SetProperty"), [&](const Json& call) {
            return call["name"] == Json(property) && call["value"] == Json(value);
        });
    }
};

}  // namespace

TEST_CASE("a long player property keeps its end, cut between characters") {
    RecordedGame game;
    game.Since("");
    SetPlayerProperty("whole", std::string(36, 'a'));
    // 45 characters go in. What remains is the star, 33 letters and the rabbit, which takes two
    // UTF-16 units: 1 + 33 + 2 = 36, the length that the first value may keep whole. All of the
    // b's and one a are lost from the front, and the rabbit isn't split.
    SetPlayerProperty("long", std::string(10, 'b') + std::string(34, 'a') + "🐰");
    const std::vector<Json> calls = game.Since("analytics.SetProperty");
    REQUIRE(calls.size() == 2);
    CHECK(*calls[0]["value"].AsText() == std::string(36, 'a'));
    CHECK(*calls[1]["value"].AsText() == "*" + std::string(33, 'a') + "🐰");
}

TEST_CASE("a new session begins with the current number of days since the installation") {
    RecordedGame game;
    game.Wait(1);
    game.app->SetPaused(true);
    TheEnvironment().Advance(TimeSpan::Days(2));
    game.app->SetPaused(false);
    // No frame is played after the game resumes, so SetPaused(false) itself must set the property.
    // Two days have passed since the installation, hence "2".
    CHECK(game.HasSet("p_day", "2"));
}

TEST_CASE("each origin of an installation is reported once") {
    RecordedGame game;
    game.Wait(1);
    Preferences& preferences = game.app->GetPreferences();
    // Raises one conversion and returns the source and campaign of the attr_conversion events that
    // it caused, or an empty string if there were none. Earlier calls are skipped first, so they
    // can't be mistaken for new ones.
    const auto conversion = [&](const char* text) {
        game.Since("");
        attribution::OnNews().Raise({.kind = attribution::News::Kind::Conversion, .text = text});
        std::string origin;
        for (const Json& call : game.Since("metrics.Send")) {
            const Json& values = call["values"];
            if (*call["event"].AsText() == "attr_conversion")
                origin +=
                    fmt::format("{} {}", values["zq_media_source"].AsText() ? *values["zq_media_source"].AsText() : "",
                                values["zq_campaign"].AsText() ? *values["zq_campaign"].AsText() : "");
        }
        return origin;
    };
    // Forgets the origin that was reported last, or the first conversion below might count as a
    // repeat.
    preferences.Delete("appsflyer_attr_conv_event_hash");
    // For an organic installation the given source "x" is ignored. The space at the end comes from
    // the format, as the campaign is empty.
    CHECK(conversion(R"({"af_status":"ORGANIC","media_source":"x"})") == "organic ");
    // The same origin as before despite the different case and the absent source, so nothing is
    // sent.
    CHECK(conversion(R"({"af_status":"Organic"})").empty());
    CHECK(conversion(R"({"af_status":"Non-organic","media_source":"Net","campaign":"May"})") == "net may");
    CHECK(conversion(R"({"af_status":"Non-organic","media_source":"Net","campaign":"May"})").empty());
    // Scripts can listen too. The handler leaves its result in a global variable, which a later
    // script compares.
    REQUIRE(game.game.RunScript(R"(Container.Get("Game.IAppsFlyerAnalytics").OnConversionSuccess:Add(function(origin)
                                       received = origin.MediaSource .. " " .. origin.Campaign
                                   end))"));
    // The campaign makes this differ from the organic origin above, so it is reported again. The
    // player property and the script get "Spring" as written, whereas the metrics above were in
    // lower case.
    const std::string organic = R"({"af_status":"Organic","campaign":"Spring"})";
    attribution::OnNews().Raise({.kind = attribution::News::Kind::Conversion, .text = organic});
    CHECK(game.HasSet("p_campaign", "Spring"));
    CHECK(game.game.RunScript("return received == 'organic Spring'"));
    const Errors errors;
    CHECK(conversion("broken").empty());
    CHECK(conversion("null").empty());
    // One line for each text: "broken" isn't JSON, and "null" is JSON but holds no origin.
    CHECK(errors.lines.size() == 2);
}

TEST_CASE("a key that is both an attribute and a metric only reaches the service that takes both") {
    RecordedGame game;
    game.Wait(1);
    game.Since("");
    const Errors errors;
    AnalyticsEvent event("mixed");
    // One key with two values, a text and a number. Both errors are logged, yet the event must
    // still be sent to analytics, and exactly once.
    Container::Get<IAnalyticsManager>()->Send(event.AddAttribute("speed", "high").AddMetric("speed", 3));
    CHECK(errors.lines.size() == 2);
    const std::vector<Json> sent = game.Since("analytics.Send");
    CHECK(std::ranges::count(sent, Json("mixed"), [](const Json& call) { return call["event"]; }) == 1);
}

TEST_CASE("the origin of an installation also reaches a service that starts slowly") {
    RecordedGame game;
    game.Wait(1);
    // Without this, the origin could count as already reported, and the restart would send
    // nothing.
    game.app->GetPreferences().Delete("appsflyer_attr_conv_event_hash");
    game.Since("");
    // Delays the answer to cloud.Check, so that the origin is known before the service is ready.
    // It has to be set before the restart that asks for it.
    TheEnvironment().answers["cloud.Check"] = R"({"after": 1})";
    game.app->Restart();
    game.Wait(3);
    CHECK(std::ranges::any_of(game.Since("analytics.Send"),
                              [](const Json& call) { return call["event"] == Json("attr_conversion"); }));
}

TEST_CASE("an error reaches crash reports at once with its stack, and analytics with its beginning") {
    RecordedGame game;
    game.Wait(1);
    game.Since("");
    const std::string letters(99, 'a');
    LogError("{}äö", letters);  // may be the last line before a crash
    // Read without playing a frame, so the line must have been written within LogError. Analytics,
    // below, may take until a later frame.
    const std::vector<Json> lines = game.Since("cloud.LogForCrash");
    REQUIRE(lines.size() == 1);
    // The line break right after the message shows that more text follows it.
    CHECK(lines[0]["line"].AsText()->starts_with(letters + "äö\n"));
    game.Wait(0.1);
    const std::vector<Json> events = game.Since("analytics.Send");
    REQUIRE(events.size() == 1);
    // 99 letters and ä make 100 characters, and the rest is cut off. As ä takes two bytes in
    // UTF-8, the limit counts characters, not bytes.
    CHECK(*events[0]["values"]["entity_source"].AsText() == letters + "ä");
}

TEST_CASE("what happens early in a start reaches analytics, with the player's progress") {
    RecordedGame game;
    DataAccess::GlobalValueSet("leaderboard_reg_id", "damaged");  // read before the analytics service exists
    game.app.reset();
    // Builds another app over the same folder, so the damaged value is there when it starts.
    game.app.emplace(app::Options{.data = game.folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, game.game);
    TheEnvironment().Advance(TimeSpan::Days(8));  // a weekly report fell due while the game was closed
    game.Wait(3);
    // Read once and searched twice, since a second reading would find nothing.
    const std::vector<Json> events = game.Since("analytics.Send");
    const auto hasSent = [&](const char* name, const char* detail) {
        return std::ranges::any_of(events, [&](const Json& call) {
            // Looks for the detail anywhere in the values, whatever the name of its field.
            return call["event"] == Json(name) && call["values"].ToText().contains(detail);
        });
    };
    CHECK(hasSent("app_error", "leaderboard_reg_id"));
    CHECK(hasSent("player_activity_info", "decor_scene"));
}

TEST_CASE("a start reports the player's id in the web store") {
    RecordedGame game;
    // Stored before the restart, as the event is sent during the start.
    game.app->GetPreferences().SetText("xsolla_user_id", "web-7");
    game.Since("");
    game.app->Restart();
    game.Wait(1);
    const std::vector<Json> events = game.Since("analytics.Send");
    const auto start = std::ranges::find(events, Json("app_started"), [](const Json& event) { return event["event"]; });
    REQUIRE(start != events.end());
    CHECK((*start)["values"]["entity_name"] == Json("web-7"));
}

TEST_CASE("reminders are scheduled even after a visit that never left the merge board") {
    RecordedGame game;
    // Leaves the game and returns how many reminders that scheduled. They are counted before the
    // game resumes, so only the pause contributes.
    const auto leave = [&game] {
        game.Wait(1);
        game.Since("");
        game.app->SetPaused(true);
        const size_t reminders = game.Since("notifications.Schedule").size();
        game.app->SetPaused(false);
        return reminders;
    };
    CHECK(leave() == 0);
    Container::Get<ILocalNotificationProvider>()->SetupNotificationSettings();
    CHECK(leave() == 1);
    game.app->Restart();
    // Setup isn't called again after the restart, so its effect must have been stored.
    CHECK(leave() == 1);
}

TEST_CASE("a player who leaves during the start keeps the reminders of the last visit") {
    RecordedGame game;
    game.Since("");
    game.app->Restart();
    while (!game.game.IsStarting() || !Container::Find<ILocalNotificationProvider>()) game.app->PlayFrame();
    // The loop above stops while the game is still starting but the notification provider already
    // exists, so a pause could already reach the reminders.
    game.app->SetPaused(true);
    CHECK(game.Since("notifications.CancelAll").empty());
    game.app->SetPaused(false);
    game.Wait(1);
    // The old reminders are cancelled once the start is complete, and only once.
    CHECK(game.Since("notifications.CancelAll").size() == 1);
}

TEST_CASE("reminders contain no characters that older devices can't show") {
    RecordedGame game;
    auto& reminders = *Container::Get<ILocalNotificationProvider>();
    reminders.SetupNotificationSettings();
    game.Wait(0.1);
    // The two sides of the limit: 23 loses the emoji, and 24 keeps the text as it is.
    for (const int sdk : {23, 24}) {
        TheEnvironment().device.sdk = sdk;
        game.Since("");
        reminders.Schedule("Café 🌷 “Hare”", "It’s ❤️ open!  🐰", 60);
        const std::vector<Json> calls = game.Since("notifications.Schedule");
        REQUIRE(calls.size() == 1);
        // Removing the flower must not leave two spaces. The é and the curly quotes stay, so this
        // isn't a reduction to ASCII.
        CHECK(*calls[0]["title"].AsText() == (sdk == 23 ? "Café “Hare”" : "Café 🌷 “Hare”"));
        // On 23 the spaces before the rabbit go as well, while on 24 even the double space is
        // kept.
        CHECK(*calls[0]["body"].AsText() == (sdk == 23 ? "It’s open!" : "It’s ❤️ open!  🐰"));
    }
}
