// Devices that have lost their database, or were restored from a backup, get their saved garden back.
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "game/economy/lifetime_value.h"
#include "game/shop/delivery.h"
#include "platform/preferences/preferences.h"
#include "tests/game/phones.h"

using namespace pond;
using DeduzUrazod::Container;

// Level 3 is saved by the first start, level 1 is played by the start after LoseDatabase, and only
// the start after that loads what was found. Each SUBCASE runs the whole body again with a new
// fixture; the empty one changes no answer and covers the plain case.
TEST_CASE_FIXTURE(Makers, "a signed-in player gets the garden back after the device has lost its database") {
    SUBCASE("") {}
    SUBCASE("even if the response to the only save was lost") {
        // The delay of 1000 is far longer than the waits of 3 below, so the phone loses its
        // database without having heard that its first upload arrived. The answer has to be set
        // before the phone makes that request.
        TheEnvironment().answers["peer.PUT /assets"] = R"([{"after": 1000}, null])";
    }
    SUBCASE("even if the next start signs in with another account, too") {
        // The lists are taken in the order of the calls: the first sign-in is canceled, which
        // leaves the account to LogInFacebook, and the next one succeeds.
        TheEnvironment().answers["game_services.SignIn"] = R"(["Canceled", "Success"])";
        TheEnvironment().answers["peer.GET /assets/save"] = R"([null, {"after": 1}, null])";
    }
    {
        Phone phone(folder.path, 0);
        Phone::Grow(3);
        Container::Get<Game::ICloudHelper>()->LogInFacebook({});
        phone.Wait(3);
        app::TheApp().Restart(LoseDatabase(app::TheApp()));
        phone.Wait(3);
        // Level 1 shows that the database is really gone; without this check, a LoseDatabase
        // without any effect would pass as well. It also shows that the garden isn't exchanged
        // under a running game, but at the next start.
        CHECK(Phone::Level() == 1);
        app::TheApp().Restart();
        phone.Wait(3);
        CHECK(Phone::Level() == 3);
    }
}

TEST_CASE_FIXTURE(Makers, "a lost garden is found even after a purchase in the new one") {
    Phone phone(folder.path, 0);
    Phone::Grow(3);
    phone.SignInAnew();
    // The search for the lost garden fails with 500 until the purchase has been delivered. So the
    // new garden already contains a payment when the two are first compared.
    TheEnvironment().answers["peer.GET /assets/save"] = R"({"code": 500})";
    app::TheApp().Restart(LoseDatabase(app::TheApp()));
    phone.Wait(3);
    const Game::Payment payment{.id = "1", .sku = "no_ads.1_99", .isWithoutReward = true};
    CHECK(Container::Get<Game::IDelivery>()->Deliver(payment, nullptr));
    // Has to come before Save and the restart, as the garden could still not be fetched otherwise.
    TheEnvironment().answers.erase("peer.GET /assets/save");
    phone.Save();
    app::TheApp().Restart();
    phone.Wait(3);
    CHECK(Phone::Level() == 3);
}

// Two devices save to one account, and then the first one loses its database. The second garden
// has level 1 but more revenue, so choosing by value alone would give the wrong one. Level 4 was
// only reached on the first device.
TEST_CASE_FIXTURE(Makers, "a device that has lost its database gets its own garden back, not another device's") {
    {
        Phone phone(folder.path / "first", 0);
        Phone::Grow(4);
        phone.SignInAnew();
    }
    {
        Phone phone(folder.path / "second", 0);
        Container::Get<Game::ILtvHelper>()->TrackRevenue("diamonds.1_99");  // counts more than the first garden
        phone.SignInAnew();
    }
    Phone phone(folder.path / "first", 1);
    app::TheApp().Restart(LoseDatabase(app::TheApp()));
    phone.Wait(3);
    app::TheApp().Restart();
    phone.Wait(3);
    CHECK(Phone::Level() == 4);
}

// Both gardens contain the same single payment, so revenue can't decide between them. The new
// garden may win, but the file of the lost one must stay on the server.
TEST_CASE_FIXTURE(Makers, "support can still find a lost garden after the player has paid as much in the new one") {
    const auto pay = [] { Container::Get<Game::ILtvHelper>()->TrackRevenue("diamonds.1_99"); };
    Phone phone(folder.path / "phone", 0);
    pay();
    phone.SignInAnew();
    // The hash names the uploaded file, as the last check shows. It has to be read before the
    // restart, because the new garden's save puts another one in its place.
    const std::string lost = app::TheApp().GetPreferences().GetText("__cloud_helper_save_hash__");
    // Without a network the new garden gets its payment before it can learn of the lost one, which
    // makes the two equal at their first meeting.
    TheEnvironment().SetNetwork("none");
    app::TheApp().Restart(LoseDatabase(app::TheApp()));
    phone.Wait(3);
    pay();
    TheEnvironment().SetNetwork("local");
    phone.Save();
    // The new garden was kept, and the different hash below shows that it was uploaded as a save
    // of its own. Only then does the old file's existence mean that it outlived a newer save.
    CHECK(!Container::Get<Game::ICloudHelper>()->IsGardenDiscarded());
    CHECK(app::TheApp().GetPreferences().GetText("__cloud_helper_save_hash__") != lost);
    CHECK(files::Exists(folder.path / "peer/saves" / (lost + ".zip")));
}

TEST_CASE_FIXTURE(Makers, "a garden is still saved after the device has lost the key to the player's account") {
    const std::filesystem::path device = folder.path / "0";
    {
        Phone phone(device, 0);
        Phone::Grow(3);
        phone.SignInAnew();
    }
    // Returns false if there was no such file, and then the rest would prove nothing, hence
    // REQUIRE. The first phone is closed by its block before the file is removed.
    REQUIRE(std::filesystem::remove(device / "key"));
    {
        Phone phone(device, 1);
        Phone::Grow(4);
        // Goes through the scheduled upload instead of phone.Save(), and the wait of 5 leaves time
        // for the delay of 1 and the requests.
        Container::Get<Game::ICloudHelper>()->ScheduleUploadProgress(1);
        phone.Wait(5);
    }
    Phone other(folder.path / "1", 2);
    other.SignInAnew();
    // Level 3 was already saved while the key was there, so 3 here would mean that the later
    // upload never reached the account.
    CHECK(Phone::Level() == 4);
}

// The old device saves level 2, is copied, and goes on to save level 4. Then the level 2 state is
// started twice against the same server state, once from the full copy and once as just the
// database in the newer folder.
TEST_CASE_FIXTURE(Makers, "a garden from the device's backup doesn't replace a later one that was saved") {
    const std::filesystem::path old = folder.path / "old", backup = folder.path / "backup";
    for (const int level : {2, 4}) {
        Phone phone(old, level);
        Phone::Grow(level);
        if (level == 2) phone.SignInAnew();
        phone.Save();
        // The copy is made while the phone is still running, so recent changes may be in
        // data.db-wal and not yet in data.db. That is why both files are copied together below:
        // SQLite needs the log that belongs to its database.
        if (level == 2) std::filesystem::copy(old, backup, std::filesystem::copy_options::recursive);
    }
    const std::filesystem::path servers = folder.path / "peer", saved = folder.path / "saved";
    std::filesystem::copy(servers, saved, std::filesystem::copy_options::recursive);
    for (const char* name : {"data.db", "data.db-wal"})
        std::filesystem::copy_file(backup / name, old / name, std::filesystem::copy_options::overwrite_existing);
    for (const auto& device : {backup, old}) {  // all of the backup, and only its database
        CAPTURE(device);
        // The first device may change the saves, so the servers are put back for each round.
        // Otherwise the second round would depend on the first.
        std::filesystem::remove_all(servers);
        std::filesystem::copy(saved, servers, std::filesystem::copy_options::recursive);
        Phone phone(device, 5);
        // Shows that the phone really starts from the backup. If it were 4 already, the check at
        // the end would say nothing about the search.
        CHECK(Phone::Level() == 2);
        phone.Wait(3);
        app::TheApp().Restart();
        phone.Wait(3);
        CHECK(Phone::Level() == 4);
    }
}

// One device saves levels 2, 3 and 4, and the backup is from level 2. The restored device has to
// pick 4 from the list, so taking the first or the last entry isn't enough.
TEST_CASE_FIXTURE(Makers, "a restored device gets the best of its saves, in whatever order the backend lists them") {
    const std::filesystem::path device = folder.path / "device", backup = folder.path / "backup";
    for (const int level : {2, 3, 4}) {
        Phone phone(device, 0);
        if (level == 2) phone.SignInAnew();
        if (level == 4) Container::Get<Game::ICloudHelper>()->LogInGoogle({});  // from then on, saves are kept apart
        phone.Wait(3);
        Phone::Grow(level);
        phone.Save();
        if (level == 2) std::filesystem::copy(device, backup, std::filesystem::copy_options::recursive);
    }
    // Set only now, so that the saves above are made with the usual order of the list.
    TheEnvironment().answers["peer.SavesListed"] = R"("shuffled")";
    TheEnvironment().random.Seed(1);  // lists the best one last
    Phone phone(backup, 1);
    phone.Save();
    app::TheApp().Restart();
    phone.Wait(3);
    CHECK(Phone::Level() == 4);
}

// Both backups contain level 2 of one garden, which then goes on to level 4 on the first device
// and to level 5 on the second. Each backup has to find the continuation made on its own device.
TEST_CASE_FIXTURE(Makers, "a restored device gets its own last garden, not another device's continuation of it") {
    const std::filesystem::path first = folder.path / "first", second = folder.path / "second";
    const std::filesystem::path backups = folder.path / "backups";
    const auto backUp = [&](const std::filesystem::path& device) {
        // Copying a directory doesn't create the parents of its target, so the folder of the
        // backups has to exist first.
        std::filesystem::create_directories(backups);
        std::filesystem::copy(device, backups / device.filename(), std::filesystem::copy_options::recursive);
    };
    {
        Phone phone(first, 0);
        Phone::Grow(2);
        phone.SignInAnew();
    }
    backUp(first);
    {
        Phone phone(second, 0);
        phone.SignInAnew();
        CHECK(Phone::Level() == 2);
        phone.Wait(2);
    }
    backUp(second);  // after taking over the garden, before continuing it
    // The second device saves first. So level 5 is the higher save and level 4 the later one, and
    // neither rule alone gives both results expected below.
    for (const auto& [device, level] : {std::pair(second, 5), std::pair(first, 4)}) {
        Phone phone(device, 1);
        Phone::Grow(level);
        phone.Save();
    }
    for (const auto& [name, level] : {std::pair("first", 4), std::pair("second", 5)}) {
        Phone phone(backups / name, 2);
        phone.Save();
        app::TheApp().Restart();
        phone.Wait(3);
        CHECK(Phone::Level() == level);
    }
}

// The garden that ends at level 5 began on the second device: it reached 4 there, the first device
// took it over in place of its own level 2, and continued it. The first device's old backup has to
// follow this change.
TEST_CASE_FIXTURE(Makers, "a restored device gets its last garden, even one that began on another device") {
    const std::filesystem::path first = folder.path / "first", backup = folder.path / "backup";
    {
        Phone phone(first, 0);
        Phone::Grow(2);
        phone.SignInAnew();
    }
    std::filesystem::copy(first, backup, std::filesystem::copy_options::recursive);
    for (const auto& [name, level] : {std::pair("second", 4), std::pair("first", 5)}) {
        Phone phone(folder.path / name, 1);
        // The second device grows before it signs in, so that its level 4 wins over the saved
        // level 2. The first device doesn't grow here, so its level 4 in the check below comes
        // from the account.
        if (level == 4) Phone::Grow(level);
        phone.SignInAnew();
        CHECK(Phone::Level() == 4);
        Phone::Grow(level);
        phone.Save();
    }
    Phone phone(backup, 2);
    phone.Save();
    app::TheApp().Restart();
    phone.Wait(3);
    CHECK(Phone::Level() == 5);
}

// The backup is made offline, before the device could have an account on the server. Both copies
// then save in turn, and the server's list has to show level 2 after the first and level 3 after
// the second.
TEST_CASE_FIXTURE(Makers, "a device from a backup that is older than the player's account can still save") {
    const std::filesystem::path first = folder.path / "first", backup = folder.path / "backup";
    TheEnvironment().SetNetwork("none");
    {
        // Starting and closing the game is enough to write the device's files, which are copied
        // next.
        Phone phone(first, 0);
    }
    std::filesystem::copy(first, backup, std::filesystem::copy_options::recursive);
    TheEnvironment().SetNetwork("local");
    for (const auto& [device, level] : {std::pair(first, 2), std::pair(backup, 3)}) {
        Phone phone(device, 1);
        Phone::Grow(level);
        phone.Save();
        CHECK(files::Read(folder.path / "peer/saves.json")->contains(fmt::format(R"("level":{})", level)));
    }
}

TEST_CASE_FIXTURE(Makers, "two devices that were set up from one backup don't replace each other's gardens in turn") {
    const std::filesystem::path first = folder.path / "first", second = folder.path / "second";
    {
        Phone phone(first, 0);
        Phone::Grow(2);
        phone.SignInAnew();
    }
    std::filesystem::copy(first, second, std::filesystem::copy_options::recursive);
    int replaced = 0;
    // Even evenings use the second device and odd ones the first, three each. One replacement is
    // allowed, when the two gardens first meet; a second would mean that they push each other out
    // in turn.
    for (int evening = 0; evening < 6; ++evening) {
        Phone phone(evening % 2 ? first : second, 0);
        phone.Save();
        replaced += Container::Get<Game::ICloudHelper>()->IsGardenDiscarded() ? 1 : 0;
    }
    CHECK(replaced <= 1);
}

TEST_CASE_FIXTURE(Makers, "a later garden isn't lost to the device's backup, although they can't be compared") {
    const std::filesystem::path old = folder.path / "old", backup = folder.path / "backup";
    const std::string version = TheEnvironment().device.version;
    std::string later = version;
    std::string download = "null";
    SUBCASE("because it can't be downloaded") { download = R"({"code": 500})"; }
    SUBCASE("because only a newer version can read it") { later = "9.0.0"; }
    for (const int level : {2, 4}) {
        // Has to be set before the phone starts, so that in the second case level 4 is saved by
        // version 9.0.0, while the backup is from the current version.
        TheEnvironment().device.version = level == 4 ? later : version;
        Phone phone(old, level);
        Phone::Grow(level);
        if (level == 2) phone.SignInAnew();
        phone.Save();
        if (level == 2) std::filesystem::copy(old, backup, std::filesystem::copy_options::recursive);
    }
    // Read from the file after the phone was closed. It is the hash of the level 4 save, the last
    // one made on the old device.
    const std::string lost = Preferences(old / "preferences.json").GetText("__cloud_helper_save_hash__");
    TheEnvironment().device.version = version;
    TheEnvironment().answers["peer.GET /files/"] = download;
    Phone phone(backup, 5);
    // Five saves and a sign-out give the backup many occasions to replace the later garden; a
    // refusal that holds only once wouldn't be enough.
    for (int orders = 0; orders < 5; ++orders) phone.Save();
    Container::Get<Game::ICloudHelper>()->SignOut({});
    phone.Wait(3);
    CHECK(files::Exists(folder.path / "peer/saves" / (lost + ".zip")));  // at least as a copy for support
}

TEST_CASE_FIXTURE(Makers, "a restored device doesn't replace a garden that a new log-in is about to find") {
    const std::filesystem::path old = folder.path / "old", backup = folder.path / "backup";
    {
        Phone phone(old, 0);
        Phone::Grow(2);
        phone.SignInAnew();
    }
    std::filesystem::copy(old, backup, std::filesystem::copy_options::recursive);
    TheEnvironment().answers["game_services.SignIn"] = R"("Success")";
    {
        Phone phone(old, 1);
        Phone::Grow(4);
        phone.Save();
    }
    // The sign-in takes 12, but the first Save comes after a wait of 1. So the backup is asked to
    // save while the log-in that leads to level 4 is still open.
    TheEnvironment().answers["game_services.SignIn"] = R"({"after": 12, "answer": "Success"})";
    Phone phone(backup, 2);
    phone.Wait(1);
    SUBCASE("although a save has begun before") {
        TheEnvironment().answers["peer.GET /assets/save"] = R"([{"after": 12}, {"after": 14}, null])";
    }
    SUBCASE("although its first search fails") {
        TheEnvironment().answers["peer.GET /assets/save"] = R"([null, {"code": 500}, null])";
    }
    phone.Save();
    // The sign-in has been answered after this wait, as 1 and 12 make 13. The second Save is thus
    // made with the new log-in.
    phone.Wait(12);
    phone.Save();
    // Longer than the slowest searches together, 12 and 14, so that a late answer can still take
    // effect before the restart.
    phone.Wait(45);
    app::TheApp().Restart();
    phone.Wait(3);
    CHECK(Phone::Level() == 4);
}

TEST_CASE_FIXTURE(Makers, "signing out while a lost garden is being restored doesn't lose it") {
    {
        Phone phone(folder.path, 0);
        Phone::Grow(3);
        phone.SignInAnew();
        // The first upload is answered after 9, and only 3 pass before the sign-out. The sign-out
        // therefore falls into the restoring.
        TheEnvironment().answers["peer.PUT /assets"] = R"([{"after": 9}, null])";
        app::TheApp().Restart(LoseDatabase(app::TheApp()));
        phone.Wait(3);
        const auto cloud = Container::Get<Game::ICloudHelper>();
        CHECK(cloud->IsGardenDiscarded());  // the garden left here is still being uploaded
        cloud->ScheduleUploadProgress(20);
        cloud->SignOut({});
        phone.Wait(20);
        // After the sign-out the new garden goes on, even though 20 is time enough for the upload
        // to end. Level 3 has to come back with the next sign-in.
        CHECK(Phone::Level() == 1);
        phone.SignInAnew();
        CHECK(Phone::Level() == 3);
    }
}
