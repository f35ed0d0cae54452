// The shop in the real game, with a simulated store.
#include <doctest/doctest.h>
#include <sys/wait.h>

#include <cstdio>
#include <sstream>
#include <thread>

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/database/database_files.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/ads/ads.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/reset_game.h"
#include "game/economy/lifetime_value.h"
#include "game/economy/player_game.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/shop/bank_manager.h"
#include "game/shop/purchase_activity.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/http/http.h"
#include "platform/kits/peer/peer.h"
#include "platform/kits/web_store.h"
#include "platform/types/json.h"
#include "platform/ui/controls.h"
#include "tests/game/full_game.h"
#include "tests/game/writes.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// One delivery of this pack adds 90 to the 20 diamonds that a new player has, hence the sums 20 +
// 90 below. Once its purchase is counted, LifetimeValue() is 199.
constexpr const char* pack = "diamonds.1_99";  // 90 diamonds

// Plays in a folder that the caller owns, so a later start in the same folder finds the files that
// an earlier one left. The static helpers ask Container on each call, so they reach the game that
// runs at that moment, also after a restart.
struct Shopping : FullGameInFolder {
    explicit Shopping(const std::filesystem::path& folder) : FullGameInFolder(folder) {}
    ~Shopping() {
        // The app has to go first; only then does the loop wait for the work that it left behind.
        // Frames keep running meanwhile. Returning earlier could let the folder disappear under a
        // thread that still uses it.
        app.reset();
        while (ExternalWork::IsPending()) {  // a thread may still be copying the database
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            RunFrame();
        }
    }
    static IBankManager& Bank() { return *Container::Get<IBankManager>(); }
    static int64_t Has(CurrencyType currency) { return Container::Get<IPlayerGame>()->GetCurrencyValue(currency); }
    static int64_t Diamonds() { return Has(CurrencyType::Diamonds); }
    static WindowAbstract* Window(const char* name) { return Container::Get<IWindowsManager>()->GetWindow(name).Get(); }
    static WindowAbstract* Open(const char* name, ProductGroupType first) {
        return Container::Get<IWindowsManager>()->OpenWindow(name, {first}).Get();
    }
};
// The order of the bases matters: the folder is made before Shopping starts the game in it, and is
// destroyed after Shopping's destructor has waited for pending work.
struct NewPlayer : TemporaryFolder, Shopping {
    NewPlayer() : Shopping(path) {}
};

// Returns the player's diamonds after a start in a process of its own, with a purchase if it `buys`. Nothing if the
// process was killed.
std::optional<int64_t> PlayStart(const std::filesystem::path& folder, bool buys, int killedAtWrite = 0) {
    // The pipe carries the balance back as eight raw bytes. The child learns the number of the
    // writing end from its environment, and the descriptor stays open across execl(), since pipe()
    // doesn't mark it to be closed.
    int result[2];
    REQUIRE(pipe(result) == 0);
    // fork() copies the buffers of stdio, so text that still waits in them would exist in both
    // processes.
    std::fflush(nullptr);
    const pid_t child = fork();
    REQUIRE(child >= 0);
    if (child == 0) {  // a new program, since a forked copy would lack the threads of this one
        // Four words separated by spaces: the descriptor, 1 or 0 for buying, the write at which to
        // kill, and the folder, for example "5 1 3 /tmp/a". The reader splits at whitespace, so
        // the folder's path can't contain any.
        setenv("PONDRA_SHOPPING",
               fmt::format("{} {} {} {}", result[1], buys ? 1 : 0, killedAtWrite, folder.string()).c_str(), 1);
        // The filter has to match the name of the test case below exactly, and --no-skip is needed
        // because that case is marked as skipped. execl() returns only if it fails; _exit(1) then
        // ends the child without a result.
        execl("/proc/self/exe", "test_game", "--test-case=one start in a process of its own", "--no-skip", nullptr);
        _exit(1);
    }
    // As long as the parent held a writing end itself, read() would wait forever for a child that
    // was killed. With it closed, the child's death ends the stream and read() returns 0.
    close(result[1]);
    int64_t diamonds = 0;
    // Fewer than eight bytes mean that the child ended before it could report, which becomes
    // nullopt.
    const bool hasResult = read(result[0], &diamonds, sizeof(diamonds)) == sizeof(diamonds);
    close(result[0]);
    // Waits until the child is gone, so that the next start doesn't share the folder with it. Its
    // exit code isn't used: the bytes from the pipe decide.
    waitpid(child, nullptr, 0);
    return hasResult ? std::optional(diamonds) : std::nullopt;
}

}  // namespace

// The child's half of PlayStart(). It does nothing without PONDRA_SHOPPING, so a run of the tests
// with --no-skip passes over it.
TEST_CASE("one start in a process of its own" * doctest::skip()) {
    const char* plan = std::getenv("PONDRA_SHOPPING");
    if (!plan) return;
    std::istringstream words(plan);
    int answer = 0, buys = 0, killedAtWrite = 0;
    std::string folder;
    words >> answer >> buys >> killedAtWrite >> folder;
    // Answers set in the parent's TheEnvironment() don't reach a new program, so this one travels
    // in an environment variable. It is set before the game starts.
    if (const char* how = std::getenv("PONDRA_STORE")) TheEnvironment().answers["store.Buy"] = how;
    Shopping start(folder);
    start.Wait(1);
    // Called after the game has started and played for a second, so that the purchase is what gets
    // interrupted. With 0, the default of PlayStart(), the start runs to its end.
    KillAtWrite(killedAtWrite);
    if (buys) Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack));
    start.Wait(3);
    const int64_t diamonds = Shopping::Diamonds();
    // Leaves without running destructors, so the game isn't shut down in order: the next start
    // finds only what was stored by now. It also keeps the test runner from going on in the child.
    _exit(write(answer, &diamonds, sizeof(diamonds)) == sizeof(diamonds) ? 0 : 1);
}

namespace {

struct End {
    std::vector<std::pair<const char*, const char*>> answers;  // of the store
    // What this one purchase adds, not the balance after it.
    int diamonds;
    const char* message;  // the window that follows, or null
};

// The waiting window always closes, and only what was paid for is granted.
void BuyInTurn(const std::vector<End>& ends) {
    // The same player goes through the whole list, so each entry also shows that the one before it
    // left the bank able to sell again. Balances add up, which is why each gain is measured from
    // `before`.
    NewPlayer player;
    for (const auto& [answers, diamonds, message] : ends) {
        // The JSON of the first answer names the entry if a check fails. An entry therefore needs
        // at least one answer, since front() of an empty vector is undefined.
        CAPTURE(answers.front().second);
        for (const auto& [call, answer] : answers) TheEnvironment().answers[call] = answer;
        const int64_t before = Shopping::Diamonds();
        auto* shop = Shopping::Open("WinShop", ProductGroupType::Diamonds);
        player.Wait(2);
        shop->Host().Find("items/button")->Get<Button>()->Click();
        // Has to outlast the slowest answers in the lists that do arrive, 20 and 25 seconds. It is
        // also the time within which the game must give up on an answer that comes after
        // 1000000000 seconds and close WinWaiting.
        player.Wait(35);
        CHECK_FALSE(Shopping::Window("WinWaiting"));
        CHECK(Shopping::Diamonds() == before + diamonds);
        CHECK((Shopping::Window("Win1BtnDlg") != nullptr) == (message != nullptr));
        CHECK_FALSE(Shopping::Bank().HasActiveTransaction());
        // A message left open here would be found by the check of the next entry.
        Container::Get<IWindowsManager>()->DestroyAllWindows();
        player.Wait(1);
        // The next entry must meet the usual answers except for its own.
        for (const auto& [call, answer] : answers) TheEnvironment().answers.erase(call);
    }
}

}  // namespace

TEST_CASE("every way in which a purchase can end in the device's store") {
    // Only the cancelled purchase is followed by Win1BtnDlg. The last entry repeats the first
    // after seven attempts that granted nothing: exactly 90 shows that the store still sells and
    // that none of those attempts is granted along with it.
    BuyInTurn({
        {{{"store.Buy", R"("Purchased")"}}, 90, nullptr},
        {{{"store.Buy", R"({"error": "USER_CANCELED", "code": 1})"}}, 0, "Win1BtnDlg"},
        {{{"store.Buy", R"({"error": "SERVICE_TIMEOUT"})"}}, 0, nullptr},
        {{{"store.Buy", R"({"error": "OK"})"}}, 0, nullptr},
        {{{"store.Buy", R"("Failed")"}}, 0, nullptr},
        {{{"store.Buy", R"("Deferred")"}}, 0, nullptr},
        {{{"store.Buy", R"("Purchasing")"}}, 0, nullptr},           // and no result follows
        {{{"store.Buy", R"({"after": 1000000000})"}}, 0, nullptr},  // later than in any other test
        {{{"store.Buy", R"("Purchased")"}}, 90, nullptr},
    });
}

TEST_CASE("a player who cancels a purchase after a long time is still informed") {
    NewPlayer player;
    TheEnvironment().isWatched = true;
    // The answer to the system dialog takes 40 seconds, longer than the 35 that BuyInTurn() allows
    // for a whole purchase. The 45 seconds below pass that point and leave time for the window to
    // open.
    TheEnvironment().answers["dialogs.Show"] = R"({"after": 40, "answer": "No"})";
    auto* shop = Shopping::Open("WinShop", ProductGroupType::Diamonds);
    player.Wait(2);
    shop->Host().Find("items/button")->Get<Button>()->Click();
    player.Wait(45);
    CHECK(Shopping::Window("Win1BtnDlg"));
}

TEST_CASE("every way in which a purchase can end in the web store") {
    TheEnvironment().device.storeServices = 1;  // the device has none of its own
    // Maps product ids to prices. It is set before BuyInTurn() creates its player, so the game
    // finds it from its first frame on.
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    // A list of answers is used up one per call, and null stands for the usual answer. So the same
    // error "401 8002" for CreateOrder ends differently: given once, the second call succeeds and
    // 90 diamonds arrive; given each time, nothing is granted. How long the browser stays open
    // matters too: after 3 seconds the purchase ends quietly, after 20 the diamonds still come,
    // but with Win1BtnDlg.
    BuyInTurn({
        {{{"web_store.OpenBrowser", R"({"after": 3})"}}, 90, nullptr},
        {{{"web_store.OpenBrowser", R"({"after": 20})"}}, 90, "Win1BtnDlg"},
        {{{"web_store.OpenBrowser", R"({"error": "no browser"})"}}, 0, nullptr},
        {{{"web_store.CreateOrder", R"({"after": 1000000000})"}}, 0, nullptr},           // later than in any other test
        {{{"web_store.CreateOrder", R"([{"error": "401 8002"}, null])"}}, 90, nullptr},  // signs in again
        {{{"web_store.SignInWithToken", R"({"error": "401 8002"})"}}, 90, nullptr},
        {{{"web_store.CreateOrder", R"({"error": "401 8002"})"}}, 0, nullptr},
        {{{"web_store.CreateOrder", R"({"error": "NetworkError"})"}}, 0, nullptr},
        {{{"web_store.GetOrder", R"({"status": "cancel"})"}}, 0, "Win1BtnDlg"},
        {{{"web_store.Track", R"({"after": 25})"}}, 90, "Win1BtnDlg"},  // the player has gone on: thanks come later
        {{{"web_store.GetOrder", R"({"error": "NetworkError"})"}}, 0, nullptr},  // last: queried again later
    });
    // Needs a player of its own: the order that the list above left without an answer is queried
    // again, and its 90 diamonds could arrive during this purchase.
    BuyInTurn({{{{"web_store.GetOrder", R"({"status": "new"})"}}, 0, nullptr}});
}

TEST_CASE("the web store takes no money for an order that can't be stored") {
    TheEnvironment().device.storeServices = 1;
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    NewPlayer player;
    player.Wait(1);
    // A directory that isn't empty takes the name of the file that is written first, so the order
    // can't be stored.
    std::filesystem::create_directories(player.path / "payment_transactions.json.part/x");
    // True only means that the attempt has begun. That the order can't be stored shows later, when
    // the transaction ends without a payment.
    CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
    player.Wait(3);
    CHECK_FALSE(Shopping::Bank().HasActiveTransaction());
    // The log of calls to the outside shows how far the purchase came: the order was created, but
    // the page on which the player would pay was not opened.
    const auto calls = files::Read(player.path / "outside.jsonl");
    CHECK(calls->contains("web_store.CreateOrder"));
    CHECK_FALSE(calls->contains("web_store.OpenBrowser"));
}

TEST_CASE("a purchase in the web store counts, even if that can only be stored after a restart") {
    TheEnvironment().device.storeServices = 1;
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    NewPlayer player;
    player.Wait(1);
    // The trigger lasts until the game restarts, which it does when something can't be stored.
    REQUIRE(DataRequesterLocal::ExecuteQuery(
        "CREATE TEMP TRIGGER full BEFORE INSERT ON purchases BEGIN SELECT RAISE(ABORT, 'the disk is full'); END"));
    CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
    // Leaves time for the payment, the failed insert, the restart that follows from it and the
    // second attempt to count the purchase.
    player.Wait(10);
    CHECK(Shopping::Diamonds() == 20 + 90);
    // One purchase at 1.99. If it had been counted both before and after the restart, this would
    // be 398.
    CHECK(Container::Get<ILtvHelper>()->LifetimeValue() == 199);
}

TEST_CASE("the web store's page stays open if its connection is lost, and what the player pays for arrives") {
    TheEnvironment().device.storeServices = 1;
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    // The call is answered when the page closes, here after 9 seconds, as if by the player.
    TheEnvironment().answers["web_store.OpenBrowser"] = R"({"after": 9})";
    TheEnvironment().answers["web_store.Track"] = R"([{"error": "NetworkError"}, null])";
    // Successive queries get an error, "paid" twice, and then the usual answer. "paid" alone
    // grants nothing yet: the balance stays at 20 until a later query finds the order completed.
    TheEnvironment().answers["web_store.GetOrder"] =
        R"([{"error": "500 1"}, {"status": "paid"}, {"status": "paid"}, null])";
    NewPlayer player;
    player.Wait(1);
    CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
    player.Wait(3);
    CHECK(web_store::IsBrowserOpen());
    // 3 + 7 = 10 seconds after the purchase, the page with its 9 seconds is closed, but the order
    // isn't delivered yet.
    player.Wait(7);  // until the player closes it
    CHECK(Shopping::Diamonds() == 20);
    // Gives the repeated queries time to get past the error and both "paid" answers.
    player.Wait(175);
    CHECK(Shopping::Diamonds() == 20 + 90);
}

TEST_CASE("the web store's page closes once it is paid, even if the player has left the game meanwhile") {
    TheEnvironment().device.storeServices = 1;
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    // The player doesn't close the page and Track always fails, so only the answer of GetOrder can
    // lead to its closing.
    TheEnvironment().answers["web_store.OpenBrowser"] = R"({"after": 1000000000})";
    TheEnvironment().answers["web_store.Track"] = R"({"error": "NetworkError"})";
    TheEnvironment().answers["web_store.GetOrder"] = R"({"status": "done", "product": "diamonds.1_99"})";
    NewPlayer player;
    player.Wait(1);
    CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
    player.Wait(1);
    // Pausing and resuming stand for a player who leaves the game and comes back while the page is
    // open.
    player.app->SetPaused(true);
    player.app->SetPaused(false);
    // The page is still open about 21 seconds after the purchase and has to be closed by about 66,
    // so the order is looked up somewhere between these two checks.
    player.Wait(20);
    CHECK(web_store::IsBrowserOpen());
    player.Wait(45);
    CHECK_FALSE(web_store::IsBrowserOpen());
    CHECK(Shopping::Diamonds() == 20 + 90);
    CHECK(Shopping::Window("Win1BtnDlg"));
}

TEST_CASE("if the store doesn't answer, the shop informs the player, and the next visit asks again") {
    // The first attempt to open the store stays without an answer; null gives the second one the
    // usual answer.
    TheEnvironment().answers["store.Open"] = R"([{"after": 1000000000}, null])";
    NewPlayer player;
    Shopping::Open("WinShop", ProductGroupType::Diamonds);
    player.Wait(35);
    CHECK(Shopping::Window("Win1BtnDlg"));
    // Closes the message and the shop, so that the next Open() is a new visit, which has to make
    // the bank try again by itself.
    Container::Get<IWindowsManager>()->DestroyAllWindows();
    Shopping::Open("WinShop", ProductGroupType::Diamonds);
    player.Wait(1);
    CHECK(Shopping::Bank().Initialized());
}

TEST_CASE("purchases can't be restored without a network, even if the store was never open") {
    TheEnvironment().answers["store.Open"] = R"([{"after": 1000000000}])";
    NewPlayer player;
    std::optional<PaymentState> result;
    // The handler runs inside RestorePurchases(): the check after the first call finds the result
    // without a frame in between.
    Shopping::Bank().OnRestorePurchasesCompleted.Add([&](PaymentState state) { result = state; });
    Shopping::Bank().RestorePurchases();
    CHECK(result == PaymentState::StoreNotReady);
    TheEnvironment().device.network = "none";
    player.Wait(2);
    // `result` still holds StoreNotReady from the first call, so the last check passes only if
    // this call reports again, now with the missing network as the reason.
    Shopping::Bank().RestorePurchases();
    CHECK(result == PaymentState::NoInternetConnection);
}

TEST_CASE("an order that can't be completed for long is reported as an error at most once, and delivered later") {
    // Three ways to keep an order open for the 300 seconds below: the server fails for queries and
    // sign-ins alike; the order stays "new" while tracking fails; or access is refused twice,
    // after which the order stays "paid".
    const struct {
        std::map<std::string, std::string> answers;
        bool signsIn;
    } cases[] = {
        {{{"web_store.GetOrder", R"({"error": "503 1"})"},
          {"web_store.SignInWithToken", R"({"error": "503 1"})"},
          {"web_store.SignIn", R"({"error": "503 1"})"}},
         false},
        {{{"web_store.GetOrder", R"({"status": "new"})"}, {"web_store.Track", R"({"error": "500 1"})"}}, false},
        {{{"web_store.GetOrder", R"([{"error": "401 8002"}, {"error": "401 8002"}, {"status": "paid"}])"}}, true},
    };
    // Keeps only messages of kind Error, while a plain Logged also takes the others, among them
    // the successful sign-ins counted below.
    struct Reported : Logged {
        Reported() : Logged([](const LogMessage& message) { return message.kind == LogKind::Error; }) {}
    };
    TheEnvironment().device.storeServices = 1;
    for (const auto& [answers, signsIn] : cases) {
        CAPTURE(answers.at("web_store.GetOrder"));
        TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
        TheEnvironment().answers["web_store.OpenBrowser"] = R"({"after": 3})";
        NewPlayer player;
        player.Wait(1);
        CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
        player.Wait(1);
        // Both begin to listen after the purchase was started, so messages from the start of the
        // game don't count.
        const Logged all;
        const Reported errors;
        // The faults begin only now, when the order has been made and the page, which closes after
        // 3 seconds, is still open. Set earlier, they could have prevented the order itself.
        for (const auto& [call, answer] : answers) TheEnvironment().answers[call] = answer;
        player.Wait(300);
        CHECK(errors.lines.size() <= 1);
        const auto isSignIn = [](const std::string& line) { return line.contains("AuthViaDeviceID: Success"); };
        // The bool is compared as a number: true demands exactly one successful sign-in in the 300
        // seconds, false demands none.
        CHECK(std::ranges::count_if(all.lines, isSignIn) == signsIn);
        CHECK(Shopping::Diamonds() == 20);
        // With the faults gone, the usual answers complete the order, and the next minute has to
        // deliver it without any action of the player.
        for (const auto& [call, answer] : answers) TheEnvironment().answers.erase(call);
        player.Wait(60);
        CHECK(Shopping::Diamonds() == 20 + 90);
    }
}

TEST_CASE("an earlier order of the same product doesn't end the purchase that the player is making") {
    TheEnvironment().device.storeServices = 1;
    TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
    // The page stays open for 60 seconds, far longer than the 4 that the answer about the earlier
    // order takes.
    TheEnvironment().answers["web_store.OpenBrowser"] = R"({"after": 60})";
    // The first query concerns order 7 from the file below and completes it after 4 seconds. Later
    // queries get the usual answer.
    TheEnvironment().answers["web_store.GetOrder"] =
        R"([{"after": 4, "answer": {"status": "done", "product": "diamonds.1_99"}}, null])";
    const TemporaryFolder folder;
    // What an earlier run would have left: an attempt with an order of its own for the same
    // product. It has to exist before the game starts.
    REQUIRE(files::Write(folder.path / "payment_transactions.json",
                         R"([{"id":"a","sku":"diamonds.1_99","reward":{"_items":[{"ItemType":1,"value":)"
                         R"({"Currency":3,"Value":90}}]},"state":3,"timestamp":1,"order_id":7}])"));
    {
        Shopping player(folder.path);
        // Empty until the activity reports its end, so "still open" differs from "ended without
        // payment".
        std::optional<bool> isPaid;
        PurchaseActivity::Start(Shopping::Bank().FindStoreProduct(pack), {},
                                Action<bool>([&](bool isDone) { isPaid = isDone; }));
        // By now the earlier order has brought its 90 diamonds while the page is still open. If it
        // were taken for the current purchase, isPaid would already have a value.
        player.Wait(10);
        CHECK(Shopping::Diamonds() == 20 + 90);
        CHECK(!isPaid);
        // 10 + 60 = 70 seconds pass the closing of the page, so the player's own purchase ends and
        // adds the second 90.
        player.Wait(60);
        CHECK(Shopping::Diamonds() == 20 + 90 + 90);
        CHECK(isPaid == true);
    }
}

TEST_CASE("open orders in the web store are completed at the next start, however old they are") {
    // Left without its closing brace: each case appends its `order` fields, and the brace follows
    // when the file is written.
    const std::string attempt = R"({"id":"a","sku":"diamonds.1_99","reward":{"_items":[{"ItemType":1,"value":)"
                                R"({"Currency":3,"Value":90}}]},"state":3,)";
    // An answer that settles the order, such as "done", "cancel" or "OrderNotFound", removes the
    // attempt; a server error keeps it for another start. The last case has no order_id, so even
    // "done" grants nothing and the attempt is dropped.
    const struct {
        const char *order, *answer;
        int diamonds;
        bool stays;
    } cases[] = {
        {R"("timestamp":1,"order_id":7)", R"({"status": "done", "product": "diamonds.1_99"})", 90, false},
        {R"("timestamp":1,"order_id":7)", R"({"status": "cancel"})", 0, false},
        {R"("timestamp":1,"order_id":7)", R"({"error": "OrderNotFound"})", 0, false},
        {R"("timestamp":1,"order_id":7)", R"({"error": "500 1"})", 0, true},
        {R"("timestamp":4102444800)", R"({"status": "done"})", 0, false},
    };
    TheEnvironment().device.storeServices = 1;
    for (const auto& [order, answer, diamonds, stays] : cases) {
        CAPTURE(answer);
        const TemporaryFolder folder;
        // The null in front is an entry without an attempt. The game has to pass over it and still
        // handle the one behind it.
        REQUIRE(files::Write(folder.path / "payment_transactions.json", "[null," + attempt + order + "}]"));
        TheEnvironment().answers["web_store.GetCatalogue"] = R"({"diamonds.1_99": "1.99"})";
        TheEnvironment().answers["web_store.GetOrder"] = answer;
        Shopping start(folder.path);
        start.Wait(3);
        CHECK(Shopping::Diamonds() == 20 + diamonds);
        // When no attempt stays, the file itself has to be gone, not just hold an empty list.
        CHECK(std::filesystem::exists(folder.path / "payment_transactions.json") == stays);
    }
}

TEST_CASE("a payment that is completed later is delivered at a later start, even if the attempt was forgotten") {
    for (const bool isForgotten : {false, true}) {
        CAPTURE(isForgotten);
        const TemporaryFolder folder;
        const auto attempts = folder.path / "payment_transactions.json";
        // Reaches only the first start: the variable is removed before the second one, which
        // doesn't buy anything itself.
        setenv("PONDRA_STORE", R"("Deferred")", 1);
        const auto before = PlayStart(folder.path, true);
        unsetenv("PONDRA_STORE");
        // The file begins with the UTF-8 byte order mark, and its list isn't empty: a deferred
        // purchase is remembered although nothing was granted.
        CHECK(files::Read(attempts)->starts_with("\xEF\xBB\xBF[{\"id\":\""));
        // Without the attempt, the delivery has only the product's id from the store to go by.
        if (isForgotten) std::filesystem::remove(attempts);
        // Under "untold" are the payments that the store has yet to report. "late" is for the
        // pack, so the next start has to grant 90 diamonds and take it off the list.
        const auto paid =
            R"({"count":9,"owned":["diamonds.1_99"],"untold":{"late":"diamonds.1_99","new":"moon.1_99"}})";
        REQUIRE(files::Write(folder.path / "store.json", paid));
        CHECK(PlayStart(folder.path, false).value_or(0) == before.value_or(0) + 90);
        CHECK_FALSE(std::filesystem::exists(attempts));
        // A product that only another version of the game knows is left to that one.
        CHECK(files::Read(folder.path / "store.json")->ends_with(R"("untold":{"new":"moon.1_99"}})"));
    }
}

TEST_CASE("a paid product is delivered even if the store no longer offers it") {
    const TemporaryFolder folder;
    const auto paid = R"({"count":9,"owned":["diamonds.1_99"],"untold":{"late":"diamonds.1_99"}})";
    REQUIRE(files::Write(folder.path / "store.json", paid));
    // The opened store lists only another product, so what the paid one grants can't come from the
    // store's list.
    TheEnvironment().answers["store.Open"] = R"({"diamonds.4_99": "4.99"})";
    Shopping start(folder.path);
    start.Wait(1);
    CHECK(Shopping::Diamonds() == 20 + 90);
}

TEST_CASE("killed at any write during a purchase, the game delivers what was paid for once") {
    const TemporaryFolder folder;
    // How often the simulated store has charged the player, read from its own file; 0 as long as
    // there is no such file. It doesn't depend on what the game has stored.
    const auto paid = [&]() -> int64_t {
        const auto store = files::Read(folder.path / "store.json");
        return store ? Json::Parse(*store)["count"].To<int64_t>(0) : 0;
    };
    const int64_t first = PlayStart(folder.path, false).value_or(0);
    bool isWhole = false;
    // Kills the first purchase at write 1, the next at write 2 and so on, until a start gets
    // through to its end. The folder is the same throughout, so payments add up: with three
    // charged, the balance has to be first + 270.
    for (int writes = 1; !isWhole; writes++) {
        // Ends the test if no start ever gets through, instead of repeating forever.
        REQUIRE(writes < 200);
        isWhole = PlayStart(folder.path, true, writes).has_value();
        CAPTURE(writes);
        // This start buys nothing, it only delivers what the killed one left open. If it ends
        // without a result, nullopt equals no number and the check fails.
        CHECK(PlayStart(folder.path, false) == first + 90 * paid());
    }
    // Makes sure that enough of the starts got as far as a payment; kills that all came before it
    // would show nothing about delivery.
    CHECK(paid() > 5);
}

TEST_CASE("receipts wait until the backend can validate them, and each purchase counts once") {
    const TemporaryFolder folder;
    const auto queue = folder.path / "payment_validation.json";
    Shopping player(folder.path);
    const auto purchases = Container::Get<ILtvHelper>();
    std::shared_ptr<IStarterPackStoreGroup> starter;
    REQUIRE(Shopping::Bank().TryGetProductGroup(ProductGroupType::StarterPack, starter));
    CHECK(starter->IsActive());
    // Three purchases leave three receipts in the queue, as the count of 3 below confirms. Each
    // gets two seconds to end before the next one.
    for (const char* sku : {pack, "starter.2_99", "diamonds.4_99"}) {
        Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(sku));
        player.Wait(2);
    }
    CHECK(purchases->PurchasesCount() == 0);  // there is no backend yet
    // The payment ends the player's status as one who has never paid at once, while the count of
    // purchases still waits for the validation.
    CHECK_FALSE(Container::Get<IInterstitialShowController>()->HasNeverPaid());
    CHECK(starter->IsActive());  // until the payment is validated
    CHECK(Json::Parse(files::Read(queue).value_or("")).AsList()->size() == 3);

    peer::Open();
    TheEnvironment().answers["peer.POST /user/register"] = R"({"code": 503})";
    // Each InitStore() from here on prompts another attempt to validate the queue. In this one the
    // registration fails, so the receipts have to stay.
    Shopping::Bank().InitStore();
    player.Wait(2);
    TheEnvironment().answers.erase("peer.POST /user/register");
    TheEnvironment().answers["peer.POST /user/token"] = R"({"code": 503})";
    // None of these answers is a verdict on a receipt: 401, 408 and 429 refuse or delay the
    // request, and "ConnectionError" comes with code 200. All three receipts have to survive them.
    TheEnvironment().answers["peer.POST /purchase/make"] =
        R"([{"code": 401}, {"code": 408}, {"code": 429}, {"code": 200, "answer": {"status": "ConnectionError"}}])";
    for (int i = 0; i < 2; i++) {
        Shopping::Bank().InitStore();
        player.Wait(2);
    }
    CHECK(Json::Parse(files::Read(queue).value_or("[]")).AsList()->size() == 3);  // the backend hasn't examined them

    {
        const Logged log;
        Shopping::Bank().InitStore();
        player.Wait(0.01);
        TheEnvironment().SetNetwork("none");  // while the request is under way
        player.Wait(2);
        // A request cut off by the lost network must not be logged by
        // AuthServiceValidationRequest.
        for (const std::string& line : log.lines) CHECK_FALSE(line.starts_with("AuthServiceValidationRequest"));
        TheEnvironment().SetNetwork("local");
    }
    // Code 500 leaves a receipt in the queue, while 404 and "Failed" are refusals that remove
    // theirs: 3 - 2 = 1 stays.
    TheEnvironment().answers["peer.POST /purchase/make"] =
        R"([{"code": 500}, {"code": 404}, {"code": 403, "answer": {"status": "Failed"}}])";
    Shopping::Bank().InitStore();
    player.Wait(2);
    CHECK(purchases->PurchasesCount() == 0);  // one has no answer, the others were refused
    CHECK(Json::Parse(files::Read(queue).value_or("")).AsList()->size() == 1);
    // The remaining receipt now gets the usual answer.
    TheEnvironment().answers.erase("peer.POST /purchase/make");
    // The trigger lasts until the game restarts, which it does when something can't be stored.
    REQUIRE(DataRequesterLocal::ExecuteQuery(
        "CREATE TEMP TRIGGER full BEFORE INSERT ON purchases BEGIN SELECT RAISE(ABORT, 'the disk is full'); END"));
    // The first round can't store the accepted purchase because of the trigger and makes the game
    // restart; the second finds the database without it.
    for (int i = 0; i < 2; i++) {
        Shopping::Bank().InitStore();
        player.Wait(2);
    }
    // Asked of Container anew, since `purchases` was fetched before the restart. 199 is the value
    // of one pack: the two refused receipts add nothing.
    CHECK(Container::Get<ILtvHelper>()->LifetimeValue() == 199);
    CHECK(starter->IsActive());  // its receipt was refused
    CHECK_FALSE(std::filesystem::exists(queue));
}

TEST_CASE("a purchase counts even if its receipt is validated after the player's database was lost") {
    const TemporaryFolder folder;
    {
        // No backend is open during this first game, so the receipt stays in its queue. The block
        // ends the game before its database is removed.
        Shopping player(folder.path);
        Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack));
        player.Wait(2);
    }
    DatabaseFileHandler::Remove(folder.path / "data.db");
    peer::Open();
    Shopping player(folder.path);
    player.Wait(2);
    // With the database gone, the value can only come from the receipt that was kept outside it.
    CHECK(Container::Get<ILtvHelper>()->LifetimeValue() == 199);
}

TEST_CASE("a payment made while another garden replaces this one is delivered to the new one") {
    NewPlayer player;
    peer::Open();
    // doctest runs the whole case once for each SUBCASE; this empty one covers a replacement
    // without an upload in progress.
    SUBCASE("at once") {}
    SUBCASE("after an upload that has begun") {
        // The upload takes 20 seconds and is still under way when the purchase and the removal
        // start 2 seconds later.
        TheEnvironment().answers["peer.PUT /assets"] = R"({"after": 20})";
        Container::Get<ICloudHelper>()->ScheduleUploadProgress(1);
        player.Wait(2);
    }
    const int64_t before = Shopping::Diamonds();
    const auto product = Shopping::Bank().FindStoreProduct(pack);
    CHECK(Shopping::Bank().Purchase(product));
    // Starts while the payment is still open, since no frame has run after Purchase(). From here
    // on this garden must neither receive the diamonds nor start another purchase.
    Container::Get<ICloudHelper>()->RemoveAllAssets().RunDetached();
    player.Wait(3);
    CHECK(Shopping::Diamonds() == before);
    CHECK_FALSE(Shopping::Bank().Purchase(product));
    // The restart brings the new garden, to which the payment that was held back is then
    // delivered.
    player.app->Restart();
    player.Wait(3);
    CHECK(Shopping::Diamonds() == before + 90);
}

TEST_CASE("a payment and links that arrive at the last message about starting over are for the new garden") {
    TheEnvironment().answers["store.Buy"] = R"({"after": 3, "answer": "Purchased"})";
    NewPlayer player;
    CHECK(Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack)));
    ResetGameHandler::Execute();
    // The question is confirmed after about 1 second, the message after about 5. The payment, due
    // 3 seconds after the purchase, therefore arrives between the two clicks, and the links follow
    // just before the second.
    for (const int seconds : {1, 4}) {  // the question, then the message
        player.Wait(seconds);
        if (seconds == 4) {
            for (const char* link : {"rwrd?diamonds=5", "gift?uts=1&gold=5"})
                app::TheApp().FollowLink(std::string("pondra://n_") + link).RunDetached();
        }
        player.Wait(0.1);
        app::FindVisible("btnOk")->Get<Button>()->Click();
    }
    player.Wait(3);
    // The new garden's 20, the 90 that were paid for and the 5 of the first link.
    CHECK(Shopping::Diamonds() == 20 + 90 + 5);
    CHECK(Shopping::Window("WinReward"));
}

TEST_CASE("a product that grants nothing isn't charged") {
    NewPlayer player;
    player.Wait(2);
    // This product has no reward until one is assigned below, so the first Purchase() has to
    // refuse it and log one error.
    const auto product = Shopping::Bank().FindBestDeal("sparks.1_99");
    const Errors errors;
    CHECK_FALSE(Shopping::Bank().Purchase(product));
    CHECK(errors.lines.size() == 1);
    Reward reward("purchase");
    reward.AddCurrency(CurrencyType::Diamonds, 5);
    REQUIRE(product->TryAssignReward(reward));
    // The same product can be bought once it has a reward, so the refusal depended on nothing
    // else.
    CHECK(Shopping::Bank().Purchase(product));
    player.Wait(2);
}

TEST_CASE("a payment isn't delivered again after the player has started over, although the store reports it again") {
    const TemporaryFolder folder;
    std::string payment;
    {
        Shopping player(folder.path);
        // Another garden would replace this one at the next start.
        REQUIRE(SqliteBackupBuilder(folder.path / "data.db", folder.path / "patch.db").CreateBackup());
        Shopping::Bank().Purchase(Shopping::Bank().FindStoreProduct(pack));
        player.Wait(2);
        // The store's id of this payment, kept so that the same payment can be reported once more
        // below. The first star unwraps the result of the query, the second the value, which could
        // be NULL.
        payment = **DataRequesterLocal::Connection().Read<std::string>("SELECT payment FROM deliveries");
        // No backend is open here to validate the receipt, so the delivery is marked as counted by
        // hand.
        DataRequesterLocal::ExecuteQuery("UPDATE deliveries SET is_counted=1");
        ResetGameHandler().Execute();
        for (int i = 0; i < 2; i++) {  // the question, then the confirmation
            player.Wait(1);
            app::FindVisible("btnOk")->Get<Button>()->Click();
        }
        player.Wait(3);
        // The new garden starts with its own 20 diamonds and keeps the 90 that were bought in the
        // old one.
        CHECK(Shopping::Diamonds() == 20 + 90);
        CHECK(Container::Get<ILtvHelper>()->UnverifiedProducts().empty());  // its revenue isn't counted again either
        CHECK(Container::Get<ILtvHelper>()->HasPaid());                     // there are still no interstitials
    }
    // Doubled braces are literal in fmt. For a payment "p" the text ends in
    // "untold":{"p":"diamonds.1_99"}, so the store reports a payment that was already delivered.
    const auto reported = fmt::format(R"({{"count":1,"owned":["{0}"],"untold":{{"{1}":"{0}"}}}})", pack, payment);
    REQUIRE(files::Write(folder.path / "store.json", reported));
    // A second delivery would make this 200.
    CHECK(PlayStart(folder.path, false) == 20 + 90);
}

TEST_CASE("event energy that the store doesn't sell isn't offered, and no message is shown") {
    // Two reasons for a missing offer: the store is open but doesn't know the product, or the
    // product exists and the store fails to open.
    const struct {
        std::string sku;
        bool isOpen;
    } cases[] = {{"withdrawn", true}, {"sparks.1_99", false}};
    for (const auto& [sku, isOpen] : cases) {
        CAPTURE(sku);
        TheEnvironment().remote["event_energy"] =
            fmt::format(R"({{"sku": "{}", "sku_amount": 250, "price": [20]}})", sku);
        if (!isOpen) TheEnvironment().answers["store.Open"] = R"({"error": "Busy"})";
        NewPlayer player;
        Open("WinBuyEventEnergy");
        player.Wait(3);
        // Only the offer for money disappears; the window can still be used with its other button.
        CHECK(app::FindVisible("btnBuy"));
        CHECK_FALSE(app::FindVisible("skuOffer"));
        CHECK_FALSE(Shopping::Window("Win1BtnDlg"));
    }
}

TEST_CASE("the window that sells a missing currency opens only once the player's action is stored") {
    NewPlayer player;
    db::UnitOfWork action(DataRequesterLocal::Connection());
    // The player has less than 1000 energy, so Pay() fails. The window that would sell more has to
    // wait, because `action` is still open.
    CHECK_FALSE(Container::Get<ICurrencyHelper>()->Pay(CurrencyType::Energy, 1000, "", {}));
    CHECK_FALSE(Shopping::Window("WinBuyEnergy"));
    CHECK(action.Commit());
    // No frame passes after Commit(), so the commit itself opens the window.
    CHECK(Shopping::Window("WinBuyEnergy"));
}

TEST_CASE("prices only use characters that the font has") {
    NewPlayer player;
    Text& text = *app::FindVisible("diamondsInfo/label")->Get<Text>();
    const struct {
        const char *price, *shown;
    } cases[] = {{"$4.99", "$4.99"},
                 {"4,99\u00A0\u20AC", "4,99\u00A0\u20AC"},
                 {"\u10DA 1\u00A0299,50", "1\u00A0299,50\u00A0GEL"},
                 {"5 \u10DA", "5\u00A0GEL"},
                 {"59\u202F994\u00A0F\u202FCFA", "59\u00A0994\u00A0GEL"},
                 {"\u0662\u066C\u0664\u0664\u0669\u066B\u0665\u0661\u00A0\u062C.", "2,449.51\u00A0GEL"},
                 {"129$50\u00A0\u200B", "129$50\u00A0GEL"},
                 {"\U0001E951\u2E41\U0001E952\U0001E959\U0001E950", "1,290\u00A0GEL"},
                 {"\u10DA", "as before"}};
    for (const auto& [price, shown] : cases) {
        CAPTURE(price);
        // Shows whether the text was touched: the last price has no digits, and then the label has
        // to keep what it had.
        text.SetText("as before");
        BaseInAppProduct({.localizedPrice = price, .currency = "GEL"}).SetLocalizedPrice(text);
        CHECK(text.GetText() == shown);
    }
}

TEST_CASE("shop items can sell out, and new ones come each day or for diamonds") {
    NewPlayer player;
    const Errors errors;
    const auto currencies = Container::Get<ICurrencyHelper>();
    currencies->ModifyCurrency(CurrencyType::XpPoints, 3000, "test");
    // Brings the balance to exactly 200 whatever it was, so the sums below are fixed.
    currencies->ModifyCurrency(CurrencyType::Diamonds, 200 - Shopping::Diamonds(), "test");
    player.Wait(1);
    std::shared_ptr<IMergeGameItemsShopGroup> shop;
    REQUIRE(Shopping::Bank().TryGetProductGroup(ProductGroupType::MergeGameItemsShop, shop));
    CHECK(shop->Items().size() > 2);  // not only a parcel and a tool, but also items that the player's emitters lead to
    CHECK(shop->ItemsForSale().size() == shop->Items().size());

    const auto ware = shop->FindContent("bA1");  // three parcels for 4 each
    REQUIRE(ware);
    // One try more than there are parcels: three cost 3 * 4 = 12 and leave 188, and the fourth
    // must not be charged.
    for (int i = 0; i < 4; i++) shop->Purchase(ware, {});
    CHECK(Shopping::Diamonds() == 188);
    CHECK(ware->Quantity() == 0);
    // A ware that is sold out is no longer found, though the pointer fetched earlier still shows
    // its quantity of 0.
    CHECK_FALSE(shop->FindContent("bA1"));

    // Costs 10 diamonds, 188 - 178, and brings the parcels back.
    CHECK(shop->BuyNewItems());
    CHECK(Shopping::Diamonds() == 178);
    CHECK(shop->FindContent("bA1"));
    const auto shown = shop->Items();
    // A minute changes nothing; only the new day below replaces the items.
    player.Wait(60);
    CHECK(shop->Items() == shown);
    TheEnvironment().Advance(TimeSpan::Days(1));
    player.Wait(1);
    CHECK(shop->Items() != shown);
    currencies->ModifyCurrency(CurrencyType::Diamonds, -Shopping::Diamonds(), "test");
    // Without diamonds the request is refused, and as the last check shows, that isn't logged as
    // an error.
    CHECK_FALSE(shop->BuyNewItems());
    CHECK(errors.lines.empty());
}
