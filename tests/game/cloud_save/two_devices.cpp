// Random purchases on two devices of one player, while the network, the disk and the process fail at any moment.
//
//   PONDRA_KILLS=250 sets the number of sessions; PONDRA_SEED=7 sets the first seed.
#include <doctest/doctest.h>

#include <fstream>
#include <sstream>

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/economy/player_game.h"
#include "game/shop/bank_manager.h"
#include "game/shop/purchase_activity.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/types/json.h"
#include "platform/ui/controls.h"
#include "platform/zip/zip.h"
#include "tests/game/writes.h"
#include "tests/kills.h"
#include "tests/logged.h"
#include "tests/number_from.h"
#include "tests/temporary_folder.h"

using namespace Game;
namespace fs = std::filesystem;

namespace {

// The price is in hundredths, as in the product's name: 1_99 costs 199. The sum of the prices is
// what makes one garden worth more than another.
struct Product {
    const char* sku;
    int diamonds, price;
};
constexpr Product products[] = {{"diamonds.1_99", 90, 199},
                                {"diamonds.4_99", 240, 499},
                                {"diamonds.19_99", 1150, 1999},
                                {"starter.2_99", 300, 299},
                                {"golden_pass.4_99", 0, 499}};
// The only product in the catalogue of the simulated web store, so the web device buys nothing
// else.
constexpr const char* webProduct = "diamonds.4_99";
// While this preference exists, another garden is waiting to replace the present one at the next
// start.
constexpr const char* nextKey = "__cloud_helper_restart_db_hash__";

// The product must be in the list, as the result of the search is dereferenced without a check.
const Product& Find(const std::string& sku) { return *std::ranges::find(products, sku, &Product::sku); }

// What a garden contains of everything that was paid for.
struct Garden {
    std::map<std::string, std::string> paid;  // product by payment

    // Payments are the keys, so the same product bought twice counts twice: two of 499 and one of
    // 199 give 1197.
    int Value() const {
        int value = 0;
        for (const auto& [payment, sku] : paid) value += Find(sku).price;
        return value;
    }

    // Checks that each payment had its effect once, and that nothing else had.
    static Garden Read(SqliteConnection& database) {
        Garden garden;
        garden.paid = *database.ReadRowsToDictionary<std::string, std::string>(
            "SELECT payment, sku FROM deliveries WHERE error IS NULL");
        // A missing row counts as 0, so the checks also work before the game has written its first
        // values.
        const auto number = [&](const char* query) {
            return database.Read<int64_t>(db::Query::Trusted(query))->value_or(0);
        };
        const int64_t refills = number("SELECT value FROM g_values WHERE name='energy_purchase_count'");
        // For example, three refills cost 20 + 40 + 40 = 100, which is 3 * 40 - 20.
        const int64_t spent = refills > 0 ? refills * 40 - 20 : 0;  // 20 for the first refill, 40 for each other
        // A garden starts with 20 diamonds. With one purchase of 90 and two refills, 20 - 60 + 90
        // = 50 must be left.
        int64_t diamonds = 20 - spent, passes = 0;
        for (const auto& [payment, sku] : garden.paid) {
            diamonds += Find(sku).diamonds;
            passes += sku.starts_with("golden_pass") ? 1 : 0;
        }
        // Until the game has stored its first diamonds there is no row, and the query gives 0
        // instead of the initial 20.
        const bool isNew = number("SELECT count(*) FROM g_values WHERE name='diamonds'") == 0;
        CHECK(number("SELECT value FROM g_values WHERE name='diamonds'") == (isNew ? 0 : diamonds));
        CHECK(number("SELECT data->>'paid' + data->>'paid_ahead' FROM game_events WHERE name='event_golden_pass'") ==
              passes);
        // A delivery may be refused only because another garden received it. Deliveries without an
        // error aren't counted here, since comparing NULL in SQL is never true.
        CHECK(number("SELECT count(*) FROM deliveries WHERE error<>'delivered to another garden'") == 0);
        return garden;
    }
    // Reads a copy, since opening the device's own database would complete what its process has left undone.
    static Garden ReadFrom(const fs::path& device) {
        const TemporaryFolder copy;
        // The write-ahead log is copied too, because the latest transactions may be there and not
        // yet in the database file.
        for (const char* name : {"data.db", "data.db-wal"})
            if (fs::exists(device / name)) fs::copy_file(device / name, copy.path / name);
        // Declared after the folder, so the connection is closed before the copy is deleted.
        SqliteConnection database;
        if (!fs::exists(copy.path / "data.db") || !database.Open(copy.path / "data.db")) return {};
        // The process may have been killed before it had created all tables. This column is the last to be added.
        const auto isComplete = database.Read<int>("SELECT 1 FROM pragma_table_info('deliveries') WHERE name='error'");
        return isComplete->has_value() ? Read(database) : Garden();
    }
};

// Everything that one session depends on. Play passes these fields to the new program as text, and
// the test that runs there reads them back in the same order.
struct Plan {
    int seed = 0, session = 0, device = 0;
    bool isCalm = false;  // nothing fails
    std::string folder;

    bool IsWeb() const { return seed % 3 == 0 && device == 1; }  // the device has no store of its own
    // The order in which the backend lists saved gardens: see platform/kits/peer/assets.cpp.
    std::string SavesListed() const { return seed / 2 % 2 ? "newest" : ""; }
    fs::path Device() const { return fs::path(folder) / fmt::to_string(device); }
};

// The payments that were made ("paid") and delivered ("given"), as reported by all processes.
void Note(const Plan& plan, const char* what, const std::string& payment) {
    // Opens, writes and closes the file in one statement, so a kill of the process right
    // afterwards doesn't lose the line. Sessions may note a payment repeatedly, as AllNoted
    // returns a set.
    std::ofstream(fs::path(plan.folder) / what, std::ios::app) << payment + "\n" << std::flush;
}
std::set<std::string> AllNoted(const Plan& plan, const char* what) {
    std::ifstream lines(fs::path(plan.folder) / what);
    return {std::istream_iterator<std::string>(lines), {}};
}

// The log identifies a payment by the hash of its receipt. Those in the web store have none, but are noted alike.
std::string ReceiptHash(const std::string& payment) {
    return digests::Hex(digests::Of(digests::Kind::Sha256, "receipt of " + payment));
}

// Returns the delivered payments of which the player has no garden any more: neither on a device nor saved for one of
// their accounts.
std::set<std::string> Lost(const Plan& plan) {
    const fs::path folder = plan.folder;
    // Starts with all delivered payments and strikes out those found in a garden. What remains is
    // lost.
    std::set<std::string> lost = AllNoted(plan, "given");
    const auto search = [&](const fs::path& device) {
        for (const auto& [payment, sku] : Garden::ReadFrom(device).paid) lost.erase(payment);
    };
    search(folder / "0");
    search(folder / "1");
    const Json saves = Json::Parse(files::Read(folder / "peer/saves.json").value_or("[]"));
    for (const Json& save : *saves.AsList()) {
        // A save that no account points to can't be loaded by the player any more, so its payments
        // don't count as kept.
        if (save["accounts"].AsObject()->empty()) continue;
        const TemporaryFolder unpacked;
        ZipReader reader;
        REQUIRE(reader.OpenFile(folder / "peer/saves" / (*save["hash"].AsText() + ".zip")));
        // The first entry of the archive is the database. Under the name data.db it can be read
        // like the folder of a device.
        REQUIRE(files::Write(unpacked.path / "data.db", *reader.ReadEntry(reader.GetFiles().at(0).id)));
        search(unpacked.path);
    }
    return lost;
}

class Session {
  public:
    // The seed of a session follows from its plan, so it makes the same choices when it is run
    // again: seed 2 and session 5 give 2005.
    explicit Session(const Plan& plan) : plan_(plan), random_(static_cast<uint64_t>(plan.seed * 1000 + plan.session)) {
        DescribeProgram();
        SetUpOutside();
        // Read before the app starts, so that the first Observe compares with what the previous
        // process left on the disk.
        garden_ = Garden::ReadFrom(plan.Device());
        isOtherChosen_ = files::Read(plan.Device() / "preferences.json").value_or("").contains(nextKey);
        // The previous process may have been killed after it had stored a delivery but before it
        // noted it.
        for (const auto& [payment, sku] : garden_.paid) Note(plan, "given", payment);
        // Set before the app is created, so that the kill can also hit the writes of the start
        // itself.
        if (!plan.isCalm && random_.Range(0, 8) == 0) KillAtWrite(random_.Range(1, 150));
        app_.emplace(app::Options{.data = plan.Device(), .content = PONDRA_CONTENT, .isOffscreen = true}, game_);
    }
    // The listener refers to this session. It is removed before the members, and with them the
    // app, are destroyed.
    ~Session() { RemoveLogListener(listener_); }

    void PlayWildly() {
        if (!Begin()) return;  // the disk may be full
        if (random_.Range(0, 2)) Container::Get<ICloudHelper>()->LogInFacebook({});
        for (int i = random_.Range(3, 25); i > 0 && !app_->IsQuitting(); --i) {
            Act();
            // Waits after about two of three actions, mostly for up to 3 seconds and now and then
            // for up to 40. Without a wait, the next action meets the previous one still under
            // way.
            if (random_.Range(0, 3) != 0) Wait(random_.Range(0.0f, random_.Range(0, 4) ? 3.0f : 40.0f));
        }
        // Half of the sessions that get here end without any destructor or orderly shutdown. Play
        // accepts this signal from a wild session.
        if (random_.Range(0, 2)) raise(SIGKILL);
    }

    // Nothing fails here, so whatever the wild sessions left open has to be completed: the player
    // is signed in again, an upload makes a new save, the store has nothing left to tell and no
    // validation is pending.
    void PlayCalmly() {
        REQUIRE(Begin());
        Wait(40);
        SignInAnew();
        Wait(30);
        const auto lastSave = [] { return app::TheApp().GetPreferences().GetText("__cloud_helper_save_hash__"); };
        const std::string previous = lastSave();
        Container::Get<ICloudHelper>()->ScheduleUploadProgress(1);
        Wait(5);
        CHECK(lastSave() != previous);
        const auto store = files::Read(plan_.Device() / "store.json");
        CHECK((!store || store->contains(R"("untold":{})")));
        CHECK(!fs::exists(plan_.Device() / "payment_validation.json"));
        // Comparing the joined text, rather than the number of errors, prints the messages when
        // the check fails.
        CHECK(fmt::format("{}", fmt::join(errors_, "\n")) == "");
    }

  private:
    void SetUpOutside() {
        const fs::path settings = plan_.Device() / "settings.json";
        REQUIRE(files::Write(settings, R"({"clock": "2024-05-01T09:00:00Z", "zone": "UTC",
            "remote": {"event_golden_pass": {"active": 1, "duration": 3, "cadence": 7, "ecap_bonus": 30}}})"));
        Environment& environment = TheEnvironment();
        environment.Load(settings);
        // The environment draws from the session's own generator, so its random events are
        // repeated with the seed as well.
        environment.random.Seed(random_.Next());
        environment.StepClock(true);
        // Each session begins 20 minutes after the previous one: session 3 starts at 10:00.
        environment.Advance(TimeSpan::Minutes(20 * plan_.session));
        // Both devices use the same backend folder, which outlives the processes, so the saves of
        // one can reach the other.
        environment.answers["peer.Folder"] = Json(plan_.folder + "/peer").ToText();
        environment.answers["peer.SavesListed"] = Json(plan_.SavesListed()).ToText();
        environment.answers["dialogs.Show"] = R"("Yes")";
        if (random_.Range(0, 2)) environment.answers["game_services.SignIn"] = R"("Success")";
        // The second device is updated last.
        if (plan_.session > 3 && (plan_.device == 0 || plan_.isCalm)) environment.device.version = "0.2.0";
        if (plan_.IsWeb()) {
            environment.device.storeServices = 1;
            environment.answers["web_store.GetCatalogue"] = fmt::format(R"({{"{}": "4.99"}})", webProduct);
            environment.answers["web_store.OpenBrowser"] = R"({"after": 3})";
            environment.answers["web_store.GetOrder"] =
                fmt::format(R"({{"status": "done", "product": "{}"}})", webProduct);
            // Has to run at the start, as an order of an earlier session may have been paid after
            // its process had ended.
            NotePaidOrders();
        } else if (!plan_.isCalm && random_.Range(0, 3) == 0) {  // paid elsewhere, or long after the order
            environment.answers["store.Change"] =
                fmt::format(R"({{"after": {}, "answer": {{"{}": "Purchased"}}}})", random_.Range(0, 30), AnyProduct());
        }
        peer::Open();
        listener_ = AddLogListener([this](const LogMessage& message) { OnLogged(message); });
    }
    // Range excludes its upper end, so the number of products can be passed as it is.
    const char* AnyProduct() { return products[random_.Range(0, static_cast<int>(std::size(products)))].sku; }

    // The log shows which payments were made, and which errors occurred. Payments are noted for
    // the comparison at the end of the test; errors are gathered for PlayCalmly.
    void OnLogged(const LogMessage& message) {
        // Returns the text from the given words up to the next space, or nothing if the words
        // don't occur.
        const auto wordAfter = [text = message.text](std::string_view words) {
            const size_t at = text.find(words);
            const std::string_view rest = at == text.npos ? "" : text.substr(at + words.size());
            return std::string(rest.substr(0, rest.find(' ')));
        };
        const std::string receipt = wordAfter("TransactionState: Purchased Receipt: ");
        if (!receipt.empty()) Note(plan_, "paid", receipt);
        // The simulated web store reports each order as paid, even if the game was killed before it opened the browser.
        const std::string order = wordAfter("Trying to restore transaction: ");
        if (!order.empty()) Note(plan_, "paid", ReceiptHash(order));
        const bool isExpected = plan_.IsWeb() && (message.text.contains("isGooglePlayServicesAvailable") ||
                                                  message.text.contains("not found"));  // it sells one product only
        if (message.kind != LogKind::Log && message.kind != LogKind::Warning && !isExpected)
            errors_.emplace_back(message.text);
    }

    // Each order that the player was sent to pay counts as paid. Its payment has the ID of the attempt.
    void NotePaidOrders() const {
        constexpr std::string_view key = R"("entity_id":")";
        std::ifstream calls(plan_.Device() / "outside.jsonl");
        // Reads the calls of earlier sessions too. From a line with "entity_id":"a1" it takes a1,
        // the text up to the closing quote. Orders noted before do no harm.
        for (std::string line; std::getline(calls, line);) {
            if (!line.contains(R"("event":"iap_started")")) continue;
            const size_t at = line.find(key) + key.size();
            Note(plan_, "paid", ReceiptHash(line.substr(at, line.find('"', at) - at)));
        }
    }

    // Waits up to a minute of game time for the garden to appear. Returns false if the game quits
    // or doesn't get that far.
    bool Begin() {
        for (int i = 0; i < 600 && !app_->IsQuitting(); ++i) {
            if (app::FindVisible("cell_00")) return true;
            Wait(0.1);
        }
        return false;
    }
    // Plays frame by frame in simulated time and observes the garden after each one, so a wrong
    // state is noticed even if a later frame would repair it. Stops early when the app quits.
    void Wait(double seconds) {
        for (double passed = 0; passed < seconds && !app_->IsQuitting(); passed += 1.0 / 60) {
            TheEnvironment().Advance(TimeSpan::Seconds(1.0 / 60));
            app_->PlayFrame();
            app_->AwaitNextFrame();
            Observe();
        }
    }

    // A garden never loses a payment, and is only replaced by one with at least as many.
    void Observe() {
        // While the game starts or restarts, there may be no player or no open database to look
        // at.
        if (!Container::Find<IPlayerGame>() || !DataRequesterLocal::Connection().IsOpen()) return;
        const Garden before = std::exchange(garden_, Garden::Read(DataRequesterLocal::Connection()));
        for (const auto& [payment, sku] : garden_.paid)
            if (!before.paid.contains(payment)) Note(plan_, "given", payment);
        const bool wasChosen = std::exchange(isOtherChosen_, app_->GetPreferences().Has(nextKey));
        // Payments may disappear only in the frame in which the preference goes away, since that
        // is when the other garden has taken over. In all other frames every earlier payment must
        // still be there.
        if (!wasChosen || isOtherChosen_) CHECK(std::ranges::includes(garden_.paid, before.paid));
        // This holds even when the garden is replaced: the new one must be worth at least as much.
        CHECK(garden_.Value() >= before.Value());
    }

    void Act() {
        if (!app::FindVisible("cell_00")) return Wait(0.5);
        const auto cloud = Container::Get<ICloudHelper>();
        // Of the 18 numbers, 0 to 10 have a case of their own and the other seven buy something,
        // so that purchases meet each kind of failure often.
        switch (random_.Range(0, 18)) {
            // Turns the network off or on with equal chance. Together with the next case it comes
            // back more often than it goes, so the devices aren't offline for most of the session.
            case 0: return TheEnvironment().SetNetwork(random_.Range(0, 2) ? "none" : "local");
            case 1: return TheEnvironment().SetNetwork("local");
            case 2: return BreakBackend();
            case 3:
                return FailWrites(random_.Range(0, 5) ? random_.Range(0, 12) : 1000,
                                  random_.Range(0, 2) ? ENOSPC : EIO);
            case 4:
                // Two of three times this only waits; otherwise the process will be killed at one
                // of its next 99 writes.
                if (random_.Range(0, 3)) return Wait(5);
                return KillAtWrite(random_.Range(1, 100));
            case 5: return app_->Restart();
            case 6: return cloud->LogInFacebook({});
            case 7: return cloud->SyncProgress({}, random_.Range(0, 2), {});
            case 8:
                if (random_.Range(0, 3)) return cloud->ScheduleUploadProgress(1);
                return cloud->SignOut({});
            case 9: return Container::Get<IWindowsManager>()->DestroyAllWindows();
            case 10: return BuyEnergy();
            default: return Buy();
        }
    }

    // Changes the answer of one route, which stays until the same route is drawn again. Null
    // stands three times among the seven answers, so that a broken route often recovers.
    void BreakBackend() {
        static constexpr const char* routes[] = {"PUT /assets",         "GET /assets/save",    "GET /files/",
                                                 "POST /purchase/make", "POST /user/register", "POST /user/token"};
        static constexpr const char* answers[] = {R"({"code": 500})",
                                                  R"({"after": 3})",
                                                  R"({"after": 1000})",
                                                  R"({"code": 200, "answer": "no JSON"})",
                                                  "null",
                                                  "null",
                                                  "null"};
        TheEnvironment().answers[fmt::format("peer.{}", routes[random_.Range(0, 6)])] = answers[random_.Range(0, 7)];
    }

    void BuyEnergy() {
        Open("WinBuyEnergy");
        Wait(1);
        // The button may be missing, for example if the window could not open, and then nothing is
        // bought. Refills that succeed are part of the sum that Garden::Read checks.
        if (Object* buy = app::FindVisible("WinBuyEnergy/btnBuy")) buy->Get<Button>()->Click();
    }

    void Buy() {
        static constexpr const char* answers[] = {R"("Purchased")",
                                                  R"("Purchased")",
                                                  R"("Purchased")",
                                                  R"({"after": 5})",
                                                  R"({"after": 35})",
                                                  R"("Deferred")",
                                                  R"({"error": "USER_CANCELED"})"};
        const auto bank = Container::Get<IBankManager>();
        // One purchase at a time: a delayed one may still be open from an earlier action.
        if (bank->HasActiveTransaction()) return;
        // Prepared before the purchase starts. Three of seven answers pay at once, two pay later,
        // one is deferred and one is cancelled by the player.
        TheEnvironment().answers["store.Buy"] = answers[random_.Range(0, 7)];
        const auto product = bank->FindStoreProduct(plan_.IsWeb() ? webProduct : AnyProduct());
        // Sets the kill right before the purchase, so that it falls among the writes that record
        // and deliver it.
        if (random_.Range(0, 12) == 0) KillAtWrite(random_.Range(1, 40));
        // A purchase can begin in the shop's activity or directly at the bank. Both ways must
        // deliver it once.
        if (random_.Range(0, 2))
            PurchaseActivity::Start(product, {}, {});
        else
            bank->Purchase(product);
    }

    void SignInAnew() {
        const auto cloud = Container::Get<ICloudHelper>();
        Container::Get<IWindowsManager>()->DestroyAllWindows();
        cloud->SignOut({});
        // Empty until the callback is called, which tells a log-in that is still running from one
        // that failed.
        std::optional<bool> isSynced;
        cloud->LogInFacebook(Action<bool>([&](bool isDone) { isSynced = isDone; }));
        for (int i = 0; i < 600 && !isSynced; ++i) Wait(0.1);
        CHECK(isSynced == true);
        Wait(0.5);
        // A log-in that was cut short earlier may find another garden afterwards.
        for (int restarts = 0; Container::Get<ICloudHelper>()->IsGardenDiscarded(); ++restarts) {
            REQUIRE(restarts < 2);
            app_->Restart();
            Wait(0.1);
            REQUIRE(Begin());
            Wait(1);
        }
    }

    const Plan plan_;
    Random random_;
    // The garden as it was last seen: at first from the disk, then from the latest observed frame.
    Garden garden_;
    bool isOtherChosen_ = false;  // another garden replaces this one at the next start
    std::vector<std::string> errors_;
    int listener_ = 0;
    // Declared before the app, which uses it, so it is destroyed after the app.
    Startup game_;
    // Optional, because the app may start only once the outside has been set up in the
    // constructor.
    std::optional<app::App> app_;
};

// Runs a session in a new program, since a forked copy of this process would lack its threads. Returns false if a check
// failed. Both devices may use the same account with the store, which then reports open payments to either.
bool Play(const Plan& plan) {
    // Empties the output buffers first, as the child would otherwise inherit their content and
    // could print it a second time.
    std::fflush(nullptr);
    const pid_t child = fork();
    REQUIRE(child >= 0);
    if (child == 0) {
        const std::string text =
            fmt::format("{} {} {} {} {}", plan.seed, plan.session, plan.device, plan.isCalm ? 1 : 0, plan.folder);
        setenv("PONDRA_SESSION", text.c_str(), 1);
        // Starts this same program with the one test that plays a session. That test is normally
        // skipped, so it needs --no-skip.
        execl("/proc/self/exe", "test_game", "--test-case=a session on one of two devices", "--no-skip", nullptr);
        // Reached only if the program could not be started. Unlike exit, this runs none of the
        // cleanup inherited from the parent.
        _exit(1);
    }
    // Starts as a failure, so that a wait that gives no status isn't taken for success.
    int status = 1;
    waitpid(child, &status, 0);
    const fs::path store = plan.Device() / "store.json",
                   other = fs::path(plan.folder) / fmt::to_string(1 - plan.device);
    // For the seeds 1, 4, 7 and so on, the state of the store is carried over to the other device,
    // as if both used one store account.
    if (plan.seed % 3 == 1 && fs::exists(store)) {
        fs::create_directories(other);
        fs::copy_file(store, other / "store.json", fs::copy_options::overwrite_existing);
    }
    // A wild session may also end by SIGKILL, the signal it uses on itself. Any other signal or
    // exit code is a failure, and a calm session must end normally.
    return status == 0 || (!plan.isCalm && WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
}

}  // namespace

TEST_CASE("a session on one of two devices" * doctest::skip()) {
    const char* text = std::getenv("PONDRA_SESSION");
    // Without a plan from Play there is nothing to do, for example when all skipped tests are run
    // by hand.
    if (!text) return;
    Plan plan;
    // The folder comes last and is read up to the next space, so its path must not contain any.
    std::istringstream(text) >> plan.seed >> plan.session >> plan.device >> plan.isCalm >> plan.folder;
    Session session(plan);
    if (plan.isCalm)
        session.PlayCalmly();
    else
        session.PlayWildly();
}

TEST_CASE("two devices with one account: whatever fails, each payment is delivered once") {
    int sessions = 0;
    // Each seed is played to its end, so the total may be somewhat higher than the number asked
    // for.
    for (int seed = NumberFrom("PONDRA_SEED", 1); sessions < Kills(); ++seed) {
        CAPTURE(seed);
        const TemporaryFolder folder;
        Plan plan{.seed = seed, .folder = folder.path};
        Random random(static_cast<uint64_t>(seed));
        const int wild = random.Range(3, 12);
        // The wild sessions are followed by four calm ones in which the devices take turns. With
        // five wild sessions, sessions 5 to 8 run on devices 1, 0, 1 and 0, so both get two
        // chances to settle.
        for (; plan.session < wild + 4; ++plan.session) {
            plan.isCalm = plan.session >= wild;
            plan.device = plan.isCalm ? plan.session % 2 : random.Range(0, 2);
            CAPTURE(plan.session);
            // Taken before the session, so that a payment that is already lost is reported only
            // for the session that lost it.
            const std::set<std::string> lost = Lost(plan);
            REQUIRE(Play(plan));
            for (const std::string& payment : Lost(plan)) {
                CAPTURE(payment);
                CHECK(lost.contains(payment));
            }
        }
        sessions += plan.session;

        const std::set<std::string> paid = AllNoted(plan, "paid");
        std::set<std::string> given;
        // Payments are noted as paid by the hash of the receipt but as given by their ID, so the
        // IDs are hashed before the two sets are compared.
        for (const std::string& payment : AllNoted(plan, "given")) given.insert(ReceiptHash(payment));
        // Nothing may be paid and not delivered, nor delivered and not paid. Both sets are sorted,
        // so equal sets give equal texts, and a difference can be read in the output.
        CHECK(fmt::format("{}", fmt::join(paid, " ")) == fmt::format("{}", fmt::join(given, " ")));
        // Between two paying players, only a fifth more money decides, and only if the backend lists the better garden
        // first. Otherwise each device keeps its own.
        const Garden one = Garden::ReadFrom(folder.path / "0"), other = Garden::ReadFrom(folder.path / "1");
        const auto [less, more] = std::minmax({one.Value(), other.Value()});
        const bool isBestFirst = plan.SavesListed().empty();
        // If the gardens still differ, the poorer one must be worth at least four fifths of the
        // richer: 400 against 500 passes, as 2000 >= 2000, while 399 against 500 doesn't, as 1995
        // < 2000.
        CHECK((!isBestFirst || one.paid == other.paid || less * 5 >= more * 4));
    }
}
