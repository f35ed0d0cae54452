/*
 * Runs the services around the game, such as the store, ads and remote settings, against answers
 * that the tests configure. Services opens the kits in a temporary folder; a test then sets
 * answers by the name of a call, makes the call, runs frames of a tenth of a second until the
 * reply is due, and compares the result and the log of calls. The folder also holds what the kits
 * remember, so opening it again stands for the next start of the game. Listeners belong to an
 * Owner and go away with it.
 */
#include <doctest/doctest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <tuple>

#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/kits/ads.h"
#include "platform/kits/analytics.h"
#include "platform/kits/app_update.h"
#include "platform/kits/asset_pack.h"
#include "platform/kits/attribution.h"
#include "platform/kits/cloud.h"
#include "platform/kits/game_services.h"
#include "platform/kits/in_app_messages.h"
#include "platform/kits/notifications.h"
#include "platform/kits/phone.h"
#include "platform/kits/remote_config.h"
#include "platform/kits/review.h"
#include "platform/kits/social.h"
#include "platform/kits/store.h"
#include "platform/kits/web_store.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/zip/zip.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace pond {
void DescribeSystemUi();
}

namespace {

// A folder for the log of calls, and the answers of the settings file, for one test.
struct Services {
    TemporaryFolder temporary;
    std::filesystem::path folder = temporary.path;
    // The environment's own map, so a change takes effect on the calls that follow. A key is kit
    // and call, such as test.Rate, and a value is JSON: either the answer or a list of answers for
    // successive calls, the last of which repeats. An object can hold after in seconds, frames,
    // answer, error and code; null stands for the usual answer.
    std::map<std::string, std::string>& answers = TheEnvironment().answers;

    Services() {
        // Answers such as "Denied" are converted by the descriptions of their types, so these are
        // registered before the kits open.
        DescribeTypes({DescribeBase, DescribeKits, DescribeSystemUi});
        OpenKits(folder, folder);
    }
    // The calls since the test began, without their times.
    std::string Calls() const {
        std::string calls;
        std::string all = *files::Read(folder / "outside.jsonl");
        // Drops what precedes "call" in each line and puts the brace back. Continuing at the end
        // of the line means that one entry is taken per line, even if its values contain the word
        // again.
        for (size_t at = 0; (at = all.find("\"call\"", at)) != all.npos;) {
            size_t end = all.find('\n', at);
            calls += "{" + all.substr(at, end + 1 - at);
            at = end;
        }
        return calls;
    }
};

// Returns the number of frames until a task is done.
template <class T>
int FramesOf(const Task<T>& task) {
    // Counts from now on, not from the start of the task. It gives up after 1000 frames, or 100
    // seconds of game time, so a task that never ends can't hang the test.
    int frames = 0;
    for (; !task.IsDone() && frames < 1000; ++frames) RunFrame(0.1);
    return frames;
}
template <class T>
T ResultOf(Task<T> task) {
    FramesOf(task);
    // If the service answered with an error, this is where it is thrown, so callers that expect
    // one wrap this call.
    return task.Result();
}

void RunSeconds(double seconds) {
    // Ten frames per second: 0.2 seconds are 2 frames and 1.5 seconds are 15.
    for (int i = 0; i < seconds * 10; ++i) RunFrame(0.1);
}

constexpr Kit kit("test");

}  // namespace

TEST_CASE("a service responds later, with its default or as configured, and all calls are logged") {
    Services services;
    Task<int> usual = kit.Request("Rate", {{"stars", 5}, {"text", "\"good\""}}, 7);
    // Even a service without a configured answer replies in a later frame, so callers can't rely
    // on getting it at once.
    CHECK_FALSE(usual.IsDone());
    CHECK(FramesOf(usual) == 1);
    CHECK(usual.Result() == 7);

    services.answers["test.Rate"] = R"([1, {"after": 1.0, "answer": 2}, {"frames": 3}, {"error": "Busy"}])";
    // Requests take the answers in the order in which they are made, whatever the order in which
    // they finish.
    auto first = kit.Request("Rate", {}, 7), second = kit.Request("Rate", {}, 7), third = kit.Request("Rate", {}, 7);
    CHECK(FramesOf(first) == 1);
    // All three advance together. One frame has gone by, so the third, due after 3 frames, needs 2
    // more; the second, due after a second or about 10 frames, then needs about 7.
    CHECK(FramesOf(third) == 2);
    CHECK(FramesOf(second) > 5);
    // The third answer sets just a delay, so its value is the default of 7.
    CHECK(std::tuple(first.Result(), second.Result(), third.Result()) == std::tuple(1, 2, 7));
    for (int i = 0; i < 2; ++i) {  // the last answer is repeated
        auto failed = kit.Request("Rate", {}, 7);
        FramesOf(failed);
        CHECK_THROWS_WITH_AS(failed.Result(), "Busy", KitError);
    }
    CHECK(
        services.Calls().starts_with("{\"call\":\"test.Rate\",\"stars\":5,\"text\":\"\\\"good\\\"\"}\n"
                                     "{\"call\":\"test.Rate\"}\n"));
}

TEST_CASE("a configured answer of the wrong type is reported to the caller") {
    Services services;
    services.answers["notifications.GetAccess"] = "\"Denied\"";
    auto access = notifications::GetAccess();
    FramesOf(access);
    CHECK(access.Result() == notifications::Access::Denied);
    // The name matches no enumerator. The error surfaces when the result is read, not when the
    // request is made.
    services.answers["notifications.GetAccess"] = "\"Perhaps\"";
    access = notifications::GetAccess();
    FramesOf(access);
    CHECK_THROWS_AS(access.Result(), BadValue);
}

TEST_CASE("a content pack is available at once, later or never") {
    Services services;
    CHECK(AssetPack("Main").GetStatus() == AssetPack::Status::Available);
    CHECK_FALSE(AssetPack("Main").Find("__info.json"));
    // The writer is a temporary, so it is destroyed, and the archive completed, before the next
    // line looks into it. The archive's name is that of the pack, and names are looked up below
    // assets/assetpack.
    ZipWriter(services.folder / "Main.zip").AddBuffer("assets/assetpack/__info.json", "{}");
    CHECK(AssetPack("Main").Find("__info.json") == services.folder / "Main.zip");
    CHECK_FALSE(AssetPack("Main").Find("other.json"));

    services.answers["packs.Request"] = R"([{"frames": 2}, {"error": "NetworkError"}])";
    // Creating a pack makes the request, so the first one takes the delayed answer and the second
    // one the error.
    AssetPack late("Main"), broken("Main");
    CHECK(late.GetStatus() == AssetPack::Status::Pending);
    FramesOf(late.Wait());
    FramesOf(broken.Wait());
    CHECK(late.GetStatus() == AssetPack::Status::Available);
    CHECK(broken.GetStatus() == AssetPack::Status::Failed);
}

TEST_CASE("activated remote values replace the defaults") {
    Services services;
    // The first fetch takes 20 seconds and exceeds its limit of 2000 milliseconds; later ones
    // succeed at once.
    services.answers["remote.Fetch"] = R"([{"after": 20}, null])";
    services.answers["remote.Update"] = R"([{"after": 30, "answer": {"cap": "60"}}, {"error": "StreamError"}])";
    std::string received;
    remote::OnUpdate().Add(
        [&](const remote::Update& u) { received += fmt::format("{} {};", u.error, fmt::join(u.keys, ",")); });
    TheEnvironment().remote = {{"cap", "50"}};
    remote::SetDefaults({{"cap", "20"}, {"case", "true"}, {"other", "x"}});
    CHECK(remote::Get("cap").ToInteger() == 20);

    auto slow = remote::FetchAndActivate(2000);
    FramesOf(slow);
    CHECK_FALSE(slow.Result());
    CHECK(remote::LastFetchStatus() == remote::FetchStatus::Failure);
    CHECK(remote::Get("cap").ToInteger() == 20);

    // Both calls fetch, but the first activates the values, so nothing new is left for the second
    // and it returns false.
    auto fetched = remote::FetchAndActivate(2000), again = remote::FetchAndActivate(2000);
    FramesOf(again);
    CHECK(fetched.Result());
    CHECK_FALSE(again.Result());
    CHECK(remote::Get("cap").ToInteger() == 50);
    CHECK(remote::Get("case").ToBool());
    CHECK_THROWS_AS(remote::Get("other").ToReal(), std::invalid_argument);
    // The keys come from both sources: cap has a remote value, case just a default.
    CHECK(remote::KeysByPrefix("ca") == std::vector<std::string>{"cap", "case"});

    // 40 seconds, enough for the update at 30 and the error that follows it. Being told of a new
    // value doesn't apply it: cap stays at 50 until Activate makes it 60.
    for (int i = 0; i < 400; ++i) RunFrame(0.1);
    CHECK(received == " cap;StreamError ;");
    CHECK(remote::Get("cap").ToInteger() == 50);
    auto activated = remote::Activate();
    FramesOf(activated);
    CHECK(remote::Get("cap").ToInteger() == 60);

    {
        const Services another;
        // Another folder has no activated values, so the default returns. The first folder still
        // has them, as the reopening below shows.
        CHECK(remote::Get("cap").ToInteger() == 20);
    }
    OpenKits(services.folder, services.folder);  // as the next process does
    CHECK(remote::Get("cap").ToInteger() == 60);
}

TEST_CASE("every service logs its calls, and responds as configured") {
    Services services;
    // Gives the number of an enumerator, so that rows with different result types can all be
    // compared as text.
    const auto nameOf = [](auto value) { return std::to_string(static_cast<int>(value)); };
    const auto requestReview = [] {
        ResultOf(review::Request());
        return "";
    };
    struct Row {
        std::string answer;  // in the settings file
        std::function<std::string()> ask;
        std::string answered, call;
    };
    const Row rows[] = {
        {R"("Missing")", [&] { return nameOf(ResultOf(cloud::Check())); }, "1", R"("cloud.Check")"},
        {R"("Success")", [&] { return nameOf(ResultOf(game_services::SignIn())); }, "0", R"("game_services.SignIn")"},
        {R"("")", [] { return ResultOf(social::SignIn({"email"}, social::Access::Read)); }, "",
         R"("social.SignIn","permissions":["email"],"publish":false)"},
        {R"({"id": "7"})", [] { return ResultOf(social::Get("/me")); }, R"({"id":"7"})",
         R"("social.Get","request":"/me")"},
        {"false", [&] { return nameOf(ResultOf(social::Share("a.b"))); }, "0", R"("social.Share","link":"a.b")"},
        {R"("abc")", [] { return ResultOf(metrics::GetDeviceId()); }, "abc", R"("metrics.GetDeviceId")"},
        {R"("Available")", [&] { return nameOf(ResultOf(app_update::Check())); }, "2", R"("app_update.Check")"},
        {R"({"error": "UserCanceled"})", [] { return ResultOf(app_update::Start(app_update::Kind::Flexible)); },
         "UserCanceled 0", R"("app_update.Start","flexible":true)"},
        {R"({"error": "StoreNotFound", "code": 3})", requestReview, "StoreNotFound 3", R"("review.Request")"},
    };
    std::string calls;
    for (const Row& row : rows) {
        // The name of the call is cut out of the expected log entry: for "cloud.Check" the closing
        // quote is at 12, so 11 characters from position 1 are taken. Replacing the whole map also
        // removes the previous row's answer.
        services.answers = {{row.call.substr(1, row.call.find('"', 1) - 1), row.answer}};
        std::string answered;
        try {
            answered = row.ask();
        } catch (const KitError& error) {
            // Errors are compared as message and code; the code is 0 if the answer sets none.
            answered = fmt::format("{} {}", error.what(), error.code);
        }
        CHECK(answered == row.answered);
        calls += fmt::format("{{\"call\":{}}}\n", row.call);
    }
    const EventValues values{{"level", 3.0}, {"place", "board"}};
    social::Send("mst_level", values, 2);
    analytics::Send("new_level", values);
    attribution::Send("af_purchase", {{"af_quantity", "1"}});
    calls += R"({"call":"social.Send","event":"mst_level","values":{"level":3.0,"place":"board"},"sum":2.0}
{"call":"analytics.Send","event":"new_level","values":{"level":3.0,"place":"board"}}
{"call":"attribution.Send","event":"af_purchase","values":{"af_quantity":"1"}}
)";
    // The whole log is compared, so a call that is missing, repeated or out of order fails as
    // well.
    CHECK(services.Calls() == calls);
}

TEST_CASE("a purchase is reported when it is complete, even to a run of the game that began later") {
    Services services;
    services.answers["store.Open"] = R"({"coins": "4.99", "album": "9.99"})";
    services.answers["store.Buy"] = R"(["Purchased", {"error": "USER_CANCELED", "code": 1}, "Purchasing"])";
    services.answers["store.Change"] = R"([{"after": 20, "answer": {"coins": "Purchasing"}}, {"album": "Purchased"}])";
    const store::Offer offer =
        ResultOf(store::Open({{"coins"}, {"album", store::ProductKind::Permanent}, {"unknown"}}));
    // The store knows two of the three products; the third is returned as rejected instead of
    // failing the offer.
    REQUIRE(offer.products.size() == 2);
    CHECK(offer.products[0].price == "4.99");
    CHECK(offer.rejected == std::vector<std::string>{"unknown"});

    std::string received;
    // Notes whether the product is owned at the moment of the report. Coins can be bought again,
    // so they are owned during the report of a purchase and no longer afterwards; the album is
    // permanent.
    const auto listen = [&](const std::vector<store::Purchase>& purchases) {
        for (const auto& p : purchases)
            received +=
                fmt::format("{} {} {}{};", p.product, static_cast<int>(p.state), store::IsOwned(p.product), p.error);
    };
    auto run = Make<Owner>();
    store::OnPurchases().Add(*run, listen);
    for (int i = 0; i < 3; ++i) {
        store::Buy("coins");
        RunSeconds(2);
    }
    // An answer of "Purchased" arrives as 1, an error as 2 and "Purchasing" as 0. The exchange
    // also empties the text for the next part.
    CHECK(std::exchange(received, "") == "coins 1 true;coins 2 falseUSER_CANCELED;coins 0 false;");
    CHECK_FALSE(store::IsOwned("coins"));

    // Ends the subscription. The changes that arrive in the next 20 seconds find no listener and
    // are kept for the one added below.
    Destroy(*run);
    RunSeconds(20);
    CHECK(received.empty());
    run = Make<Owner>();
    store::OnPurchases().Add(*run, listen);
    RunSeconds(0.2);
    CHECK(received == "coins 0 true;album 1 true;");
    CHECK(store::IsOwned("album"));
}

TEST_CASE("in a visible game, the store's dialog asks for confirmation, with name and price") {
    Services services;
    services.answers["dialogs.Show"] = R"(["No", "Yes"])";
    // With somebody watching, a purchase goes through a dialog, whose configured answers refuse
    // the first and accept the second.
    TheEnvironment().isWatched = true;
    const store::Offer offer = ResultOf(store::Open({{"golden_pass.4_99"}, {"coins"}, {"a.b_99"}}));
    std::string received;
    for (const store::Product& product : offer.products) received += product.title + " " + product.localizedPrice + ";";
    // Without configured prices, name and price come from the identifier: golden_pass.4_99 gives
    // "Golden pass" and $4.99. The ending b_99 isn't a price, so that product costs $0.99, like
    // coins, which has no ending.
    CHECK(std::exchange(received, {}) == "Golden pass $4.99;Coins $0.99;A $0.99;");
    Owner run;
    store::OnPurchases().Add(run, [&](const std::vector<store::Purchase>& purchases) {
        for (const auto& p : purchases) received += fmt::format("{} {};", static_cast<int>(p.state), p.error);
    });
    for (int i = 0; i < 2; i++) {
        store::Buy("golden_pass.4_99");
        RunSeconds(3);
    }
    CHECK(received == "2 USER_CANCELED;1 ;");
}

TEST_CASE("a payment is reported after a kill, until its listener succeeds") {
    Services services;
    const pid_t child = fork();
    REQUIRE(child >= 0);
    // The child stands for a run that is killed between payment and report. It has no listener,
    // and _exit skips destructors, so the temporary folder stays for the parent to read.
    if (child == 0) {
        ResultOf(store::Open({{"gems"}}));
        store::Buy("gems");
        RunSeconds(2);
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    Owner run;
    std::string received;
    store::OnPurchases().Add(run, [&](const std::vector<store::Purchase>& purchases) {
        const bool isFirst = received.empty();
        for (const auto& p : purchases) received += fmt::format("{} {};", p.product, static_cast<int>(p.state));
        // An exception means that the purchase wasn't handled. It stays noted as untold and is
        // reported again after the next Open, hence gems twice in the text.
        if (isFirst) throw std::runtime_error("the database is busy");
    });
    for (int opened = 0; opened < 2; ++opened) {
        ResultOf(store::Open({{"gems"}}));
        RunSeconds(0.2);
    }
    CHECK(received == "gems 1;gems 1;");
    // After the successful report nothing is left to tell, and gems, which can be bought again,
    // aren't listed as owned.
    CHECK(*files::Read(services.folder / "store.json") == R"({"count":1,"owned":[],"ends":{},"untold":{}})");
}

TEST_CASE("only safe URLs are opened, and low memory is reported") {
    Services services;
    services.answers["phone.LowMemory"] = R"({"after": 5})";
    services.answers["phone.SafeArea"] = R"({"y": 0.03, "width": 1, "height": 0.93})";
    int warnings = 0;
    Owner run;
    phone::OnLowMemory().Add(run, [&] { ++warnings; });
    CHECK(phone::OpenUrl("https://pondra.example/privacy"));
    CHECK_FALSE(phone::OpenUrl("file:///etc/passwd"));
    phone::Vibrate(phone::Haptic::Heavy);
    // The answer has no x, which therefore stays 0.
    CHECK(phone::SafeArea() == Rect{0, 0.03f, 1, 0.93f});
    CHECK(phone::StartLink().empty());
    RunSeconds(6);
    // The warning is due after 5 of the 6 seconds.
    CHECK(warnings == 1);
    // A refused address is logged under a name of its own. Reading the safe area and the start
    // link leaves no entry.
    CHECK(services.Calls() ==
          "{\"call\":\"phone.OpenUrl\",\"address\":\"https://pondra.example/privacy\"}\n"
          "{\"call\":\"phone.RefuseUrl\",\"address\":\"file:///etc/passwd\"}\n"
          "{\"call\":\"phone.Vibrate\",\"haptic\":\"Heavy\"}\n");
}

TEST_CASE("ads are loaded automatically, and pay before or after they close") {
    Services services;
    services.answers["ads.Show"] = R"(["Rewarded", "RewardedLate", "Failed"])";
    services.answers["ads.LoadRewarded"] = R"([null, {"error": "no fill", "code": 509}, null])";
    std::string received;
    Owner run;
    ads::OnNews().Add(run, [&](const ads::News& news) {
        // One letter per kind of news, chosen by its number. The sequences below use R for loaded,
        // l for a failed load, s for a failed show, O for opened, C for closed and P for the
        // reward.
        received += "RlsOkCP"[static_cast<int>(news.what)];
        if (news.what == ads::AdEventKind::LoadFailed) CHECK(news.errorCode == 509);
        if (news.what == ads::AdEventKind::Rewarded) CHECK(news.reward->placement == "energy");
    });
    ads::Show(ads::Kind::Rewarded, "energy");
    // Nothing is loaded before Open, so showing fails immediately.
    CHECK(std::exchange(received, "") == "s");
    FramesOf(ads::Open({.key = "secret"}));
    CHECK_FALSE(ads::IsReady(ads::Kind::Rewarded));
    RunSeconds(1.5);
    CHECK(ads::IsReady(ads::Kind::Rewarded));
    CHECK_FALSE(ads::IsReady(ads::Kind::Interstitial));
    // Showing uses up the ad and the next one is loaded without being asked for. The first R is
    // the load after Open; then the ad opens, pays and closes, one load fails with 509 and the
    // retry succeeds. The second ad pays after it has closed, and the third fails to show.
    for (auto events : {"ROPClR", "OCPR", "sR"}) {
        ads::Show(ads::Kind::Rewarded, "energy");
        CHECK_FALSE(ads::IsReady(ads::Kind::Rewarded));
        RunSeconds(20);
        CHECK(std::exchange(received, "") == events);
    }
    CHECK(services.Calls().find("secret") == std::string::npos);
}

TEST_CASE("a web order is done when the player has paid; after a restart the settings decide") {
    Services services;
    services.answers["web_store.GetCatalogue"] = R"({"album": "9.99", "coins": "4.99"})";
    services.answers["web_store.CreateOrder"] = R"([{"error": "401 8002"}, null])";
    FramesOf(web_store::SignIn(web_store::GetDevice(), "state"));
    // Two dots: the token has three parts.
    CHECK(std::ranges::count(web_store::Token(), '.') == 2);
    CHECK(ResultOf(web_store::SignInWithToken()));
    // The catalogue has two items. Of up to 50, starting after the first, one is left: coins.
    const auto items = ResultOf(web_store::GetCatalogue(50, 1, "en", "US"));
    REQUIRE(items.size() == 1);
    CHECK(items[0].price == "4.99");

    // Turns a failed call into the problem that its error describes; a call that succeeds gives an
    // empty one.
    const auto problemOf = [](auto task) {
        try {
            ResultOf(task);
        } catch (const KitError& error) {
            return web_store::ProblemOf(error);
        }
        return web_store::Problem();
    };
    const auto problem = problemOf(web_store::CreateOrder("coins", "USD", "en"));
    // The error "401 8002" is split at the space into two texts, which are joined here without it.
    CHECK(problem.status + problem.code == "4018002");
    const web_store::Order order = ResultOf(web_store::CreateOrder("coins", "USD", "en"));
    CHECK(ResultOf(web_store::GetOrder(order.id)).status == "new");
    const Task<> tracked = web_store::Track(order.id, true);
    // Set before the browser opens and after tracking has begun: the order stays new while the
    // browser is open, for 5 seconds, and is done when it closes.
    services.answers["web_store.OpenBrowser"] = R"({"after": 5})";
    const Task<bool> closed = web_store::OpenBrowser(order.payToken);
    RunSeconds(1);
    CHECK(web_store::IsBrowserOpen());
    CHECK_FALSE(tracked.IsDone());
    FramesOf(tracked);
    CHECK(closed.Result());
    const auto state = ResultOf(web_store::GetOrder(order.id));
    CHECK(state.status == "done");
    CHECK(state.products == std::vector<std::string>{"coins"});

    // This run has no order 7, as after a restart. A configured answer then takes the place of the
    // order that was forgotten.
    CHECK(problemOf(web_store::GetOrder(7)).isOrderNotFound);
    services.answers["web_store.GetOrder"] = R"({"status": "done", "product": "album"})";
    CHECK(ResultOf(web_store::GetOrder(7)).products == std::vector<std::string>{"album"});
    // Neither the payment token nor the sign-in token may appear in the log.
    CHECK(services.Calls().find(order.payToken) == std::string::npos);
    CHECK(services.Calls().find(web_store::Token()) == std::string::npos);
}

TEST_CASE("news from a service waits until somebody listens") {
    Services services;
    services.answers["attribution.Start"] =
        R"([{"af_status": "Non-organic", "campaign": "Snow"}, {"error": "offline"}])";
    attribution::Start();
    // Nobody listens yet, so the first news has to be kept for the listener added below, which
    // gets it along with the error of the second start.
    RunSeconds(1);
    std::string received;
    Owner run;
    attribution::OnNews().Add(run, [&](const attribution::News& news) { received += news.text; });
    RunSeconds(0.2);
    attribution::Start();
    RunSeconds(0.2);
    CHECK(std::exchange(received, "") == R"({"af_status":"Non-organic","campaign":"Snow"}offline)");

    services.answers["dialogs.Show"] = R"([{"after": 1, "answer": "Yes"}, {"after": 1, "answer": "No"}])";
    services.answers["in_app_messages.Show"] = R"([{"text": "A gift!", "link": "gift"}, {"text": "News"}])";
    in_app_messages::OnButton().Add(run, [&](const std::string& link) { received += link + " "; });
    in_app_messages::OnDismiss().Add(run, [&] { received += "dismissed "; });
    RunSeconds(1);
    // Listeners for the button and for closing aren't enough: a message waits until somebody
    // listens for its being shown.
    CHECK_FALSE(in_app_messages::IsShown());
    in_app_messages::OnShow().Add(run, [&] { received += "shown "; });
    RunSeconds(10);
    // "Yes" reports the link and then the closing, "No" just the closing.
    CHECK(received == "shown gift dismissed shown dismissed ");
}
