// What was paid for is granted once, completely or not at all.
#include "game/shop/delivery.h"

#include <doctest/doctest.h>
#include <sqlite3.h>

#include "game/rewards/reward.h"
#include "tests/game/player_services.h"
#include "tests/logged.h"

using namespace Game;

TEST_CASE_FIXTURE(BoardAndPlayer, "a payment is delivered once, with what the product's owner grants") {
    Delivery delivery;
    std::string owned;
    // The product is registered with capitals but paid for without them: case must not matter. The
    // owner adds to a text, which shows at the end who was called, and in which order.
    delivery.RegisterOwner("Golden_Pass.4_99",
                           Action<const Payment&>([&](const Payment& payment) { owned += payment.id + " "; }));
    Reward reward("purchase");
    reward.AddCurrency(CurrencyType::Diamonds, 90);
    const int64_t before = Has(CurrencyType::Diamonds);
    CHECK(delivery.Deliver({"p1", "diamonds.1_99", "a"}, &reward));
    // The payment's id decides, not its last member: p1 has already been delivered. The answer is
    // still true, but the 90 diamonds come once.
    CHECK(delivery.Deliver({"p1", "diamonds.1_99", "b"}, &reward));
    CHECK(Has(CurrencyType::Diamonds) == before + 90);
    CHECK(delivery.Deliver({"p2", "golden_pass.4_99", "c"}, nullptr));
    // This new object knows no owner, so it can succeed only because p2 is stored as delivered.
    CHECK(Delivery().Deliver({"p2", "golden_pass.4_99", "c"}, nullptr));  // as after a restart
    // Nobody has registered this price. The part before the dot is enough to find the owner of
    // golden_pass.
    CHECK(delivery.Deliver({"p5", "golden_pass.9_99", "f"}, nullptr));    // ordered before its price changed
    delivery.RegisterOwner("golden_pass.9_99",
                           Action<const Payment&>([&](const Payment& payment) { owned += "large " + payment.id; }));
    // With two owners of golden_pass, the full name decides: p6 goes to the first, p7 to the
    // second.
    CHECK(delivery.Deliver({"p6", "golden_pass.4_99", "g"}, nullptr));
    CHECK(delivery.Deliver({"p7", "Golden_pass.9_99", "h"}, nullptr));
    CHECK(owned == "p2 p5 p6 large p7");
    CHECK(delivery.Deliver({"p0", "no_films", "0", true}, nullptr));

    const Errors errors;
    CHECK_FALSE(delivery.Deliver({"p4", "unknown", "e"}, nullptr));  // a later version may know the product
    delivery.RegisterOwner("parcels",
                           Action<const Payment&>([](const Payment&) { throw std::runtime_error("no parcel"); }));
    // An owner that throws doesn't leave the payment open. It counts as handled, and the message
    // is stored with it, so that the failure can be found later.
    CHECK(delivery.Deliver({"p3", "parcels", "d"}, nullptr));
    const auto marked =
        DataRequesterLocal::Connection().Read<std::string>("SELECT payment FROM deliveries WHERE error='no parcel'");
    CHECK((marked && *marked == "p3"));
}

TEST_CASE_FIXTURE(BoardAndPlayer, "a delivery only counts as complete once the disk has stored it") {
    sqlite3_file* log = nullptr;
    sqlite3* database = DataRequesterLocal::Connection().Handle();
    // Gives the open file of SQLite's journal, through which a transaction reaches the disk. The
    // null name means the main database.
    REQUIRE(sqlite3_file_control(database, nullptr, SQLITE_FCNTL_JOURNAL_POINTER, &log) == SQLITE_OK);
    const sqlite3_io_methods* disk = log->pMethods;
    REQUIRE(disk);
    // A copy of the file's methods in which just the sync fails. Reading and writing still work,
    // so the fault shows when the data should become durable.
    sqlite3_io_methods broken = *disk;
    broken.xSync = [](sqlite3_file*, int) { return SQLITE_IOERR_FSYNC; };
    Reward reward("purchase");
    reward.AddCurrency(CurrencyType::Diamonds, 90);
    const int64_t before = Has(CurrencyType::Diamonds);
    const Errors errors;
    // Two failures and then a success with the same payment. The last round also puts the real
    // methods back, which is necessary because the broken ones are a local variable.
    for (const bool isBroken : {true, true, false}) {
        log->pMethods = isBroken ? &broken : disk;
        CHECK(Delivery().Deliver({"p1", "diamonds.1_99", "a"}, &reward) == !isBroken);
    }
    // The failed attempts granted nothing, or the difference would be more than 90.
    CHECK(Has(CurrencyType::Diamonds) == before + 90);
}

TEST_CASE_FIXTURE(BoardAndPlayer, "a delivery that can't be stored grants nothing, and succeeds later") {
    const Errors errors;
    Reward reward("purchase");
    reward.AddCurrency(CurrencyType::Diamonds, 90);
    const int64_t before = Has(CurrencyType::Diamonds);
    // From here on the database takes no changes, so the delivery can't be recorded and has to be
    // refused.
    DataRequesterLocal::Connection().Freeze();
    CHECK_FALSE(Delivery().Deliver({"p1", "diamonds.1_99", "a"}, &reward));
    CloseFor(0);
    CHECK(Has(CurrencyType::Diamonds) == before);
    // The refused attempt must not have marked p1 as delivered, or this one would succeed without
    // granting the diamonds.
    CHECK(Delivery().Deliver({"p1", "diamonds.1_99", "a"}, &reward));
    CHECK(Has(CurrencyType::Diamonds) == before + 90);
}
