/*
 * Tests how gardens are compared, packed, adopted, uploaded and replaced, from single functions up
 * to whole devices that share a simulated backend. Most device tests create a Phone, change its
 * garden, let simulated time pass and then look at the backend's files or at a later start from
 * the same folder. The tests with kills run each evening in a process of its own: the program
 * starts itself again with a filter for one skipped test, which gets its arguments from an
 * environment variable. Those processes report their levels through a file mapped into memory,
 * which keeps what a killed one had written.
 */
#include "game/cloud_save/saved_garden.h"

#include <doctest/doctest.h>
#include <fcntl.h>
#include <unistd.h>

#include <sstream>

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/database/database_files.h"
#include "engine/database/purchases.h"
#include "engine/services/account/auth_service.h"
#include "engine/services/account/sealed.h"
#include "game/cloud_save/cloud_helper.h"
#include "game/cloud_save/garden_archive.h"
#include "game/economy/player_game.h"
#include "game/shop/delivery.h"
#include "game/startup/registration.h"
#include "game/startup/startup.h"
#include "platform/app/find.h"
#include "platform/digests/digests.h"
#include "platform/files/files.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/preferences/preferences.h"
#include "platform/ui/controls.h"
#include "platform/zip/zip.h"
#include "tests/game/cloud_save/phones.h"
#include "tests/game/full_game.h"
#include "tests/kills.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace pond;
using DeduzUrazod::Container;

TEST_CASE("of two gardens, the one with more purchases wins, then the one with more progress") {
    struct Case {
        Game::Progress here, saved;
        bool isReplaced, isEarlier = false;
    };
    // Each row holds ltv and level of the garden here, then of the saved one, then the expected
    // answer. With {500, 1} here, a saved {0, 90} loses in spite of its 89 additional levels. Two
    // equal gardens count as replaceable, unless the saved one is marked as earlier.
    const Case cases[] = {
        {{0, 12}, {0, 12}, true},
        {{0, 12}, {0, 11}, false},
        {{0, 1}, {500, 1}, true},
        {{500, 1}, {0, 90}, false},
        {{1000, 10}, {1100, 14}, false},
        {{1000, 20}, {1100, 31}, true},
        {{1000, 20}, {900, 25}, false},
        {{1000, 20}, {1100, 19}, true},
        {{1000, 5}, {700, 50}, false},
        {{700, 50}, {1000, 5}, true},
        {{1000, 10}, {1100, 20}, true},
        // One that is worth less never wins, such as an earlier state of the same garden.
        {{1000, 31}, {1000, 20}, false},
        {{1000, 24}, {1000, 18}, false},
        {{1000, 18}, {1000, 18}, true},
        {{1000, 18}, {1000, 18}, false, true},
        {{0, 12}, {0, 12}, false, true},
    };
    for (const Case& each : cases) {
        CAPTURE(each.here.ltv);
        CAPTURE(each.here.level);
        CAPTURE(each.saved.level);
        CHECK(Game::ReplacesGarden(each.here, each.saved, each.isEarlier) == each.isReplaced);
    }
}

TEST_CASE("a downloaded garden becomes the player's") {
    FullGame game;
    const std::filesystem::path file = game.folder.path / "other.db";
    // The id and the purchase go into the live database before the backup, so that the copy
    // belongs to somebody else and has a value of its own.
    DeduzUrazod::DataAccess::GlobalValueSet("player_id", "somebody");
    CHECK(DeduzUrazod::PurchasesDbAccess(DeduzUrazod::DataRequesterLocal::Connection()).AddPurchase("diamonds.1_99"));
    REQUIRE(DeduzUrazod::SqliteBackupBuilder(game.folder.path / "data.db", file).CreateBackup());

    // Adopting changes the file itself. That is why the first call reports a foreign garden and
    // the second, on the same file, the player's own.
    const auto adopt = [&] { return Game::AdoptGarden(file, "me", game.app->GetContent()); };
    const auto adopted = adopt();
    REQUIRE(adopted);
    // The product diamonds.1_99 counts as 199.
    CHECK(adopted->ltv == 199);
    CHECK(!adopted->isOwn);
    CHECK(adopt()->isOwn);
    {
        DeduzUrazod::SqliteConnection connection;
        connection.Open(file);
        CHECK(connection.Read<std::string>("SELECT value FROM g_values WHERE name='player_id'") == "me");
    }
    // Runs the script on the adopted file and tells whether adopting it fails afterwards. The
    // damage stays in the file for the next call.
    const auto isDamagedBy = [&](const char* sql) {
        DeduzUrazod::SqliteConnection connection;
        connection.Open(file);
        CHECK(connection.RunScript(sql));
        connection.Close();
        return !adopt();
    };
    // A downloaded database can bring code along: this trigger would empty the table of timers as
    // soon as one of them was updated.
    CHECK(isDamagedBy("CREATE TRIGGER x AFTER UPDATE ON timers BEGIN DELETE FROM timers; END"));
    // The trigger is dropped first, so that the schema's version is the one reason left for a
    // refusal.
    CHECK(isDamagedBy("DROP TRIGGER x; UPDATE schema SET value=0"));  // no start could open it
    REQUIRE(files::Write(file, "no database"));
    CHECK(!adopt());

    // A garden that can't replace the current one leaves nothing behind.
    Game::GardenForNextStart next(game.app->GetPreferences());
    const std::string hash(32, 'a');
    const std::filesystem::path waiting = Game::GardenForNextStart::FileOf(hash);
    // The file contains "no database" since the last step, so Install() has to give up on it and
    // still remove it.
    std::filesystem::rename(file, waiting);
    next.Choose(hash);
    next.Install();
    CHECK(!std::filesystem::exists(waiting));

    // With a full disk, the choice may outlive the file.
    const Errors errors;
    // The file is gone by now, so this choice points to nothing. Install() must forget it without
    // logging an error, or each start would try again.
    next.Choose(hash);
    next.Install();
    CHECK(!next.IsChosen());
    CHECK(errors.lines.empty());
}

// Copies the game's content, with an additional file in Application.zip.
static void CopyContent(const std::filesystem::path& folder, const std::string& name, const std::string& bytes) {
    std::filesystem::copy_file(PONDRA_CONTENT "/Main.zip", folder / "Main.zip");
    ZipReader reader;
    REQUIRE(reader.OpenFile(PONDRA_CONTENT "/Application.zip"));
    ZipWriter writer(folder / "Application.zip");
    // The archive is written anew, entry by entry, and the additional file comes last.
    for (const ZipEntry& entry : reader.GetFiles()) writer.AddBuffer(entry.fileName, *reader.ReadEntry(entry.id));
    writer.AddBuffer(name, bytes);
}

TEST_CASE("a garden is saved together with the changes of the same transaction") {
    FullGame game;
    Task<Game::GardenArchive> packing;
    {
        db::UnitOfWork work(DeduzUrazod::DataRequesterLocal::Connection());
        DeduzUrazod::DataAccess::GlobalValueSet("gold", 7);
        // Packing begins while the change of gold is still uncommitted. A copy made right now
        // through another connection would lack it, so packing has to wait for the commit.
        packing = Game::GardenArchive::Pack(*game.app);
        std::this_thread::sleep_for(std::chrono::milliseconds(50));  // an early copy would be finished by now
        // Commits before any frame is played; the loop below then lets the packing finish.
        REQUIRE(work.Commit());
    }
    while (!packing.IsDone()) game.Wait(0.1);
    const std::filesystem::path file = game.folder.path / "saved.db";
    const Task<bool> unpacking = Game::GardenArchive::Unpack(packing.Result().bytes, file);
    while (!unpacking.IsDone()) game.Wait(0.1);
    DeduzUrazod::SqliteConnection saved;
    REQUIRE(saved.Open(file));
    CHECK(saved.Read<int>("SELECT value FROM g_values WHERE name='gold'") == 7);
}

TEST_CASE("a garden repaired by support replaces the player's, once") {
    TemporaryFolder content;
    {
        // This game only produces the repaired database. Its scope ends before the second game
        // starts, since both use the same global Container.
        FullGame game;
        Container::Get<Game::IPlayerGame>()->ModifyCurrency(Game::CurrencyType::Gold, 500);
        DeduzUrazod::DataAccess::GlobalValueSet("game_on", R"({"playerToken":""})");  // as support receives it
        const std::filesystem::path mended = game.folder.path / "mended.db";
        REQUIRE(DeduzUrazod::SqliteBackupBuilder(game.folder.path / "data.db", mended).CreateBackup());
        // The entry is named after the player's id, the same "ann" that the preferences below
        // contain.
        CopyContent(content.path, "db_file_patcher/ann", *files::Read(mended));
    }
    TemporaryFolder folder;
    REQUIRE(files::Write(folder.path / "preferences.json", R"({"PlayerIdHolder.Id": "ann"})"));
    DescribeProgram();
    Game::Startup game;
    app::App app({.data = folder.path, .content = content.path, .isOffscreen = true}, game);
    const auto gold = [] { return Container::Get<Game::IPlayerGame>()->GetCurrencyValue(Game::CurrencyType::Gold); };
    // Plays a fixed number of frames, enough for a start to reach the garden, and fails if it
    // didn't.
    const auto play = [&] {
        for (int frame = 0; frame < 600; ++frame) app.PlayFrame();
        REQUIRE(app::FindVisible("cell_00"));
    };
    play();
    CHECK(gold() == 500);
    // From here on 501 means the player's current garden and 500 the repaired one.
    Container::Get<Game::IPlayerGame>()->ModifyCurrency(Game::CurrencyType::Gold, 1);
    // The other version makes the next start look for a repaired garden again. The remembered MD5
    // still matches the file, so the garden with 501 stays.
    app.GetPreferences().SetText("Game.Helpers.DbFilePatcher.Version", "0.0.9");  // the next version has the same file
    app.Restart();
    play();
    CHECK(gold() == 501);

    // The player remains in the tournament.
    DeduzUrazod::DataAccess::GlobalValueSet("game_on", R"({"playerToken":"Ann's"})");
    // With another MD5 remembered, the same file counts as a new repair and is installed again,
    // which brings the gold back to 500.
    app.GetPreferences().SetText("Game.Helpers.DbFilePatcher.MD5", "of the previous one");
    app.GetPreferences().SetText("Game.Helpers.DbFilePatcher.Version", "0.0.9");
    app.Restart();
    play();
    CHECK(gold() == 500);
    // The repaired garden has an empty token, so this one must have been carried over from the
    // garden it replaced.
    CHECK(DeduzUrazod::DataAccess::GlobalValueGetAs<std::string>("game_on").contains("Ann's"));
}

namespace {

// Outlives the devices' processes: all of them map this file into memory.
struct Diary {
    // Atomic, because the test and the processes it starts access the same memory.
    std::atomic<int> level[2];  // of the garden on each device
    std::atomic<int> saved;     // the highest level that has certainly reached the backend
    std::atomic<int> lost;      // gardens that were worse after signing in than before, or than what was saved
};

// The last test searches the logs for this text, and needs it to have at least 20 characters.
constexpr const char* storeReceipt = "what the store gave for the money";

Diary& OpenDiary(const std::filesystem::path& folder) {
    const int file = open((folder / "diary").c_str(), O_RDWR | O_CREAT, 0600);
    // A new file is filled with zeros, so all counters start at 0. A file that already has this
    // size keeps its contents, which lets each process continue the diary.
    REQUIRE(ftruncate(file, sizeof(Diary)) == 0);
    // The mapping is shared, so that writes reach the other processes and outlast a killed one. It
    // remains valid after the file is closed.
    void* memory = mmap(nullptr, sizeof(Diary), PROT_READ | PROT_WRITE, MAP_SHARED, file, 0);
    close(file);
    return *static_cast<Diary*>(memory);
}

// Signs in, plays on until the next level, and waits until that is saved.
void PlayEvening(const std::filesystem::path& folder, int phoneNumber, int evening) {
    Diary& diary = OpenDiary(folder);
    TheEnvironment().answers["peer.Folder"] = Json((folder / "peer").string()).ToText();
    // Lets downloads succeed with a text that isn't a garden. The variable is inherited from the
    // test that starts this process.
    if (std::getenv("PONDRA_BROKEN_FILES"))
        TheEnvironment().answers["peer.GET /files/"] = R"({"code": 200, "answer": "no garden"})";
    peer::Open();
    // The number of the evening is also the number of days passed, so later evenings have later
    // dates.
    Phone phone(folder / fmt::to_string(phoneNumber), evening);
    std::atomic<int>& level = diary.level[phoneNumber];
    // Checked before signing in: what this device had reached must have survived the last kill on
    // the device itself.
    if (Phone::Level() < level) ++diary.lost;
    phone.SignInAnew();
    // After signing in, the better of both counts. If this phone was at level 3 and level 5 had
    // been saved, anything below 5 is a loss.
    if (Phone::Level() < std::max<int>(level, diary.saved)) ++diary.lost;
    level = Phone::Level();

    Container::Get<DeduzUrazod::IAuthService>()
        ->MakePurchase("diamonds", false, storeReceipt, "ann", "first")
        .RunDetached();
    const int next = level + 1;
    Phone::Grow(next);
    // Written after the garden has grown. A kill in between leaves the lower level here, and a
    // garden that is better than its entry isn't counted as lost.
    level = next;
    Container::Get<Game::ICloudHelper>()->ScheduleUploadProgress(20);
    phone.Wait(22);
    // Comes last, after more time than the upload's delay of 20. A kill before this line leaves
    // the older level, so the diary doesn't promise a garden that may not have arrived.
    diary.saved = next;
}

// Starts the program again, since a forked copy of this process would lack its threads.
void BeginEvening(const std::filesystem::path& folder, int phoneNumber, int evening) {
    // The test that reads this splits it at spaces, so the folder's path must not contain any.
    setenv("PONDRA_EVENING", fmt::format("{} {} {}", phoneNumber, evening, folder.string()).c_str(), 1);
    // The filter selects just that one test, and --no-skip is needed because it is marked as
    // skipped.
    execl("/proc/self/exe", "test_game", "--test-case=an evening on one phone", "--no-skip", nullptr);
    // Reached only if the program couldn't be started. The code 1 then makes a whole evening fail,
    // and _exit() keeps the forked copy from running the parent's cleanup.
    _exit(1);
}

void PlayWholeEvening(const std::filesystem::path& folder, int phoneNumber, int evening) {
    std::fflush(nullptr);
    const pid_t child = fork();
    REQUIRE(child >= 0);
    if (child == 0) BeginEvening(folder, phoneNumber, evening);
    // Starts as a failure, so that a waitpid() that sets nothing isn't taken for a success.
    int status = 1;
    waitpid(child, &status, 0);
    // Zero means that the process ended by itself and none of its checks failed.
    CHECK(status == 0);
}

}  // namespace

TEST_CASE("an evening on one phone" * doctest::skip()) {
    const char* which = std::getenv("PONDRA_EVENING");
    // Without the variable there is no evening to play, as when somebody runs all tests with
    // --no-skip.
    if (!which) return;
    std::istringstream words(which);
    int phoneNumber = 0, evening = 0;
    std::string folder;
    words >> phoneNumber >> evening >> folder;
    PlayEvening(folder, phoneNumber, evening);
}

TEST_CASE("two phones in turn, killed at any moment: no evening is lost") {
    TemporaryFolder folder;
    Diary& diary = OpenDiary(folder.path);
    // The fixed seed gives the same sequence of random numbers in each run.
    Random random(7);
    std::chrono::microseconds duration{0};
    for (int evening = 0; evening < Kills(); ++evening) {
        const int phone = evening % 2;
        // Evenings 0 and 1 are played to the end, 2 to 4 are killed, 5 and 6 are whole again. As
        // five is odd, the first whole evening of each group alternates between the phones.
        // Evening 0 has to be whole, because it measures the duration that the kills need.
        if (evening % 5 < 2) {  // on both devices
            const auto began = std::chrono::steady_clock::now();
            PlayWholeEvening(folder.path, phone, evening);
            duration = std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - began);
        } else {
            // Passes the real time that the last whole evening took, in microseconds. The function
            // given here doesn't return, since it either becomes the new program or exits.
            KillDuring(random, static_cast<int>(duration.count()), [&] { BeginEvening(folder.path, phone, evening); });
        }
    }
    // Without saved levels, the check for losses would prove nothing.
    CHECK(diary.saved > 3);
    CHECK(diary.lost == 0);
    munmap(&diary, sizeof(Diary));
}

TEST_CASE_FIXTURE(Backend, "a garden is saved after the last of several changes, even if the game is closed by then") {
    const std::filesystem::path saves = folder.path / "peer/saves.json";
    {
        Phone phone(folder.path / "phone", 0);
        for (int change = 0; change < 3; ++change) {
            Container::Get<Game::ICloudHelper>()->ScheduleUploadProgress(20);
            phone.Wait(8);
        }
        // 24 seconds have passed, more than the first delay of 20. Each change has postponed the
        // upload, so the last one, made after 16 seconds, would be due after 36.
        CHECK(!std::filesystem::exists(saves));
    }
    // The same device a day later. It makes no change of its own, so an upload can only come from
    // what the first run had noted on the disk.
    Phone phone(folder.path / "phone", 1);
    phone.Wait(2);
    CHECK(std::filesystem::exists(saves));
}

TEST_CASE_FIXTURE(Backend, "progress during a slow upload is saved by another one") {
    Phone phone(folder.path / "phone", 0);
    phone.SignInAnew();
    // Delays the answer to the first upload by 9 seconds. The two calls of Save() take 3 each, so
    // the garden grows and is scheduled again while that upload is still running.
    TheEnvironment().answers["peer.PUT /assets"] = R"([{"after": 9}, null])";
    phone.Save();
    Phone::Grow(2);
    phone.Save();
    phone.Wait(25);
    CHECK(files::Read(folder.path / "peer/saves.json")->contains(R"("level":2)"));
}

TEST_CASE_FIXTURE(Backend, "while the game is being reset, the old garden isn't saved again") {
    Phone phone(folder.path / "phone", 0);
    phone.Save();
    // Makes sure that there is a saved garden to remove; otherwise the empty list at the end would
    // mean little.
    CHECK(SavesOf(folder.path / "peer", "saves").size() == 1);
    // Isn't awaited, so that the following Save() falls into the time of the reset.
    Container::Get<Game::ICloudHelper>()->RemoveAllAssets().RunDetached();
    phone.Save();
    CHECK(SavesOf(folder.path / "peer", "saves").empty());
}

TEST_CASE_FIXTURE(Backend, "if the game can't be reset without a network, a better garden that was found still comes") {
    // Phone a comes first and leaves its garden of level 4 in the backend. Phone b has only level
    // 2 and finds that better one when it signs in.
    for (const auto& [name, level] : {std::pair("a", 4), std::pair("b", 2)}) {
        Phone phone(folder.path / name, 0);
        Phone::Grow(level);
        const auto cloud = Container::Get<Game::ICloudHelper>();
        cloud->LogInFacebook({});
        phone.Wait(3);
        // The network goes away after signing in, when the saved garden has been found, but before
        // the reset, which therefore can't finish.
        TheEnvironment().SetNetwork("none");
        cloud->RemoveAllAssets().RunDetached();
        phone.Wait(1);
        TheEnvironment().SetNetwork("local");
        // Phone a keeps its garden, since nothing better was found. On phone b the garden stays
        // discarded, because the one of level 4 is to replace it. Both have level 4 after the
        // restart.
        CHECK(cloud->IsGardenDiscarded() == (level == 2));
        app::TheApp().Restart();
        phone.Wait(3);
        CHECK(Phone::Level() == 4);
    }
}

TEST_CASE_FIXTURE(Backend, "a purchase counts for the saved garden even before its receipt is validated") {
    Phone phone(folder.path, 0);
    const Game::Payment payment{.id = "1", .sku = "diamonds.1_99", .isWithoutReward = true};
    CHECK(Container::Get<Game::IDelivery>()->Deliver(payment, nullptr));
    phone.Save();
    // The price of 1.99 has to be part of the saved garden's value already, although nothing in
    // this test validates a receipt.
    CHECK(SavesOf(folder.path / "peer", "saves").at(0)["meta"]["ltv"] == Json(199));
}

TEST_CASE_FIXTURE(Backend, "a reward link that arrives while this garden is being discarded outlives the process") {
    int64_t before = 0;
    {
        Phone phone(folder.path / "phone", 0);
        before = Phone::Diamonds();
        // The reset is still under way when the link arrives, so the diamonds must not go to the
        // garden that is about to disappear.
        Container::Get<Game::ICloudHelper>()->RemoveAllAssets().RunDetached();
        app::TheApp().FollowLink("pondra://n_rwrd?diamonds=5").RunDetached();
        phone.Wait(1);
        CHECK(Phone::Diamonds() == before);
    }
    // The first start has to add the 5 diamonds, and the second must not add them again, so both
    // see the same amount.
    for (int starts = 0; starts < 2; ++starts) {
        Phone phone(folder.path / "phone", 0);
        phone.Wait(1);
        CHECK(Phone::Diamonds() == before + 5);
    }
}

TEST_CASE_FIXTURE(Backend, "a gift that is taken while this garden is being discarded is offered again") {
    int64_t before = 0;
    // Fails if the gift isn't on offer, so calling it again below also proves that the gift has
    // returned.
    const auto take = [](Phone& phone) {
        phone.Wait(1);
        REQUIRE(app::FindVisible("WinReward"));
        app::FindVisible("btnOk")->Get<Button>()->Click();
        phone.Wait(1);
    };
    {
        Phone phone(folder.path / "phone", 0);
        before = Phone::Diamonds();
        // The gift is offered before the reset begins, but taken after it.
        app::TheApp().FollowLink("pondra://n_gift?uts=1&diamonds=7").RunDetached();
        phone.Wait(1);
        Container::Get<Game::ICloudHelper>()->RemoveAllAssets().RunDetached();
        take(phone);
        // The old garden gets nothing, as the gift would vanish with it.
        CHECK(Phone::Diamonds() == before);
    }
    Phone phone(folder.path / "phone", 0);
    take(phone);
    CHECK(Phone::Diamonds() == before + 7);
}

// Returns the secrets of the device and of the servers. Any of them would give access to the garden.
static std::vector<std::string> SecretsOf(const std::filesystem::path& phone, const std::filesystem::path& servers) {
    using Table = std::map<std::string, std::map<std::string, std::string>>;
    Preferences preferences(phone / "preferences.json");
    // Reads a preference the way the game does, with the key file from the device's own folder.
    const auto sealed = [&](const char* key) {
        return DeduzUrazod::Sealed(InPreference(preferences, key), phone / "key");
    };
    std::vector<std::string> secrets{storeReceipt, *files::Read(phone / "key")};
    for (const auto& [id, user] : *PersistedJson<Table>(sealed("_@AuthService@_"))) secrets.push_back(user.at("jwt"));
    for (const auto& [id, secret] :
         *PersistedJson<std::map<std::string, std::string>>(sealed("_@AuthService.Secrets@_")))
        secrets.push_back(secret);
    // The servers' side is included, since the key of a saved garden would also open it.
    for (const Json& save : *Json::Parse(*files::Read(servers / "saves.json")).AsList())
        secrets.push_back(*save["key"].AsText());
    return secrets;
}

TEST_CASE("no secret that gives access to a garden reaches a log, an external service or the preferences") {
    TemporaryFolder folder;
    const std::filesystem::path servers = folder.path / "peer", phone = folder.path / "0";
    // The other phone plays first, so that the backend has a garden for phone 0 to download.
    PlayWholeEvening(folder.path, 1, 0);
    // On the next evening a download is broken, too.
    setenv("PONDRA_BROKEN_FILES", "1", 1);
    PlayWholeEvening(folder.path, 0, 2);
    // Tests that run later in this process must not inherit the broken downloads.
    unsetenv("PONDRA_BROKEN_FILES");

    std::string written = *files::Read(phone / "outside.jsonl") + *files::Read(phone / "preferences.json");
    for (const auto& log : files::List(phone / "Logs", "*.log")) written += *files::Read(log);
    // These two checks show that the texts do cover the broken download and the purchase.
    // Otherwise finding no secret in them would prove nothing.
    CHECK(written.contains("Incorrect asset"));
    CHECK(written.contains("POST /purchase/make"));
    const std::vector<std::string> secrets = SecretsOf(phone, servers);
    // Two secrets are fixed, the receipt and the device's key. The others come from tables that
    // could be empty, which this check would reveal.
    CHECK(secrets.size() >= 6);
    for (const std::string& secret : secrets) {
        // A short text could occur in a log by chance and say nothing about a secret.
        REQUIRE(secret.size() >= 20);
        CHECK(!written.contains(secret));
    }
}
