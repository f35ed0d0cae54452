/*
 * Checks the purchase side of the engine without a real store or server: web store tokens, device
 * names, currencies, subscriptions and one-time products. Account, Attempts and Steps stand in for
 * the server, the stored transactions and the analytics, and record what they are asked so that
 * tests can compare it as text. Program starts an offscreen application in a temporary folder, and
 * the tests that use it register their services in the shared Container. Time and network state
 * come from TheEnvironment, which the tests change by hand. Purchases reach the subscriptions
 * through the OnPurchaseEnd event of the payment manager.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/core/analytics.h"
#include "engine/extras/tools/country_currencies.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/store_billing.h"
#include "engine/services/payments/subscriptions.h"
#include "engine/services/payments/web_store_account.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/app/app.h"
#include "platform/app/options.h"
#include "platform/base/frame.h"
#include "platform/digests/digests.h"
#include "platform/objects/object.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"
#include "platform/ui/visual.h"
#include "tests/logged.h"
#include "tests/temporary_folder.h"

using namespace DeduzUrazod;

TEST_CASE("a web store token is parsed, and never appears in the log") {
    // Builds the middle part in the URL form of Base64: '-' and '_' replace '+' and '/', and the
    // '=' padding at the end is dropped. The reader has to undo both.
    const auto token = [](const std::string& payload) {
        std::string part = digests::Base64(payload);
        std::ranges::replace(part, '+', '-');
        std::ranges::replace(part, '/', '_');
        part.erase(part.find_last_not_of('=') + 1);
        return "e30." + part + ".secret";
    };
    // Names of one to four letters give payload lengths with every remainder by 3, and so every
    // amount of dropped padding. The last name puts the bytes BF 3F 3E into one group, whose last
    // six bits are 62, a '+' that becomes '-'.
    for (const char* name : {"a", "ab", "abc", "abcd", "\xC3\xBF?>"}) {
        CAPTURE(name);
        const auto read = WebStoreToken::Read(token(fmt::format(R"({{"sub":"{}","iat":5,"exp":4102444800}})", name)));
        REQUIRE(read);
        CHECK(read->userId == name);
        // The number is above 2147483647, so it would not fit a signed 32-bit integer.
        CHECK(read->expires == 4102444800);
    }
    const Errors errors;
    // These have too few parts, characters outside the alphabet, a payload that isn't JSON, or a
    // user id of the wrong type. Each must log one line that doesn't quote the input.
    for (const std::string& wrong : {std::string("secret"), std::string("a.secret"), std::string("a.*secret*.b"),
                                     token("secret"), token(R"({"sub":["secret"]})")})
        CHECK_FALSE(WebStoreToken::Read(wrong));
    CHECK(errors.lines.size() == 5);
    for (const std::string& line : errors.lines) CHECK_FALSE(line.contains("secret"));
}

TEST_CASE("device names are cut to the length that the web store accepts") {
    const web_store::DeviceFacts device = FitToStoreLimits({"1234567890", "abc", std::string(120, 'n')});
    // Ten digits are filled up with zeros on the left to sixteen.
    CHECK(device.id == "0000001234567890");
    // The results fit a shared limit of 100 characters for the second fact, one character between,
    // and the name: 3 + 1 + 96. With 120 characters in the second fact nothing is left for the
    // name.
    CHECK(device.name.size() == 96);
    CHECK(FitToStoreLimits({"", std::string(120, 'm'), "name"}).name.empty());
    // 98 + 1 leaves room for one character. It is kept whole although it takes two bytes in UTF-8,
    // so the cut must count characters rather than bytes.
    CHECK(FitToStoreLimits({"", std::string(98, 'm'), "\xC3\xA4\xC3\xB6"}).name == "\xC3\xA4");
}

TEST_CASE("each country has a currency") {
    CHECK(CountryCurrencies::GetCurrency("AD") == "EUR");
    CHECK(CountryCurrencies::GetCurrency("ZW") == "USD");
    const Errors errors;
    CHECK_FALSE(CountryCurrencies::GetCurrency("XX"));
    // Codes are compared exactly, so a trailing space makes one unknown.
    CHECK_FALSE(CountryCurrencies::GetCurrency("DE "));
    CHECK(errors.lines.size() == 2);
}

namespace {

// Answers purchase requests with whatever `info` holds at that moment, so a test can change the
// server's mind between two requests. The other calls return empty results.
struct Account final : IAuthService {
    PurchaseInfoResponse info{RequestResult::Success, true};
    std::string requested;

    bool IsRegistered() const override { return true; }
    Task<RequestResult> TryRegister() override { return {}; }
    std::string AuthToken() const override { return {}; }
    Task<bool> GenerateToken() override { return {}; }
    Task<ServiceResponse> PerformRequest(ServiceRequest) override { return {}; }
    Task<PurchaseMakeResponse> MakePurchase(std::string, bool, Json, std::string, std::string) override { return {}; }
    Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool, Json receipt) override {
        // The receipt must be a JSON text, since the result of AsText is used unchecked.
        requested += sku + " " + *receipt.AsText() + "; ";
        // The promise is resolved before it is waited for, so the answer is ready at once and
        // needs no further frame.
        Promise<PurchaseInfoResponse> answer;
        answer.Resolve(info);
        return answer.Wait();
    }
};

// Keeps transactions in memory. Create only makes an attempt, and it isn't in `all` until Add is
// called. Attempts are shared pointers, so SetState is seen by everyone who holds the same one.
struct Attempts final : ITransactionRepository {
    std::vector<Transaction> all;
    std::set<std::string> delivered;  // ids of payments

    Transaction Create(const std::string& sku) override {
        auto attempt = std::make_shared<PaymentTransaction>();
        attempt->Sku = sku;
        return attempt;
    }
    void Add(const Transaction& attempt) override { all.push_back(attempt); }
    void Remove(const Transaction& attempt) override { std::erase(all, attempt); }
    void SetState(const Transaction& attempt, TransactionState state) override { attempt->State = state; }
    bool SetOrderId(const Transaction&, int) override { return true; }
    Transaction FindLast(const std::string&, TransactionState) const override { return all.empty() ? nullptr : all[0]; }
    std::vector<Transaction> All() const override { return all; }
    bool IsDelivered(const std::string& payment) const override { return delivered.contains(payment); }
    // True only for the first delivery of a payment id, because insert reports whether the id was
    // new.
    bool Deliver(const PaymentResult& paid) override { return delivered.insert(paid.paymentId).second; }
};

struct Steps final : IAnalyticsProvider {
    std::string recorded;
    // An event without this attribute still leaves a "; ", so the number of entries is the number
    // of events.
    void Send(const AnalyticsEvent& event) override { recorded += event.Attribute("entity_name") + "; "; }
};

// A running application that has nothing but what a test registers.
struct Program : app::Game {
    TemporaryFolder folder;
    // Optional, so that the types are described before the application starts, and the container
    // can be disposed before it ends.
    std::optional<app::App> app;

    Program() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeKits, DescribeServices});
        app.emplace(app::Options{.data = folder.path, .content = PONDRA_CONTENT, .isOffscreen = true}, *this);
        Container::Register<INetworkReachabilityService>(Make<NetworkReachabilityService>(1000));
    }
    ~Program() override {
        // Services are disposed while the application still exists, as they may use it until then.
        Container::Dispose();
        app.reset();
    }
    void Begin() override {}
    void End() override {}
    bool RunScript(const std::string&) override { return false; }
};

// A store that lists the terms of its subscriptions.
struct Club final : PaymentManager {
    Club() : PaymentManager(std::make_shared<Attempts>(), {}) {}
    // Opens without suspending, so the products can be read as soon as InitStore returns.
    Task<> Open() override {
        ReadOffer({{.sku = "club", .price = 5, .terms = SubscriptionTerms{.SubscriptionPeriod = "P1M"}},
                   {.sku = "without_terms", .price = 5},
                   {.sku = "arbour", .price = 2},
                   {.sku = "coins", .price = 1}});
        isOpen_ = true;
        co_return;
    }
    void PlaceOrder(const Transaction&) override {}
};

}  // namespace

TEST_CASE_FIXTURE(Program, "a subscription is stored until the server reports that it has expired") {
    TheEnvironment().StepClock(true);
    const auto account = std::make_shared<Account>();
    Container::Register<IAuthService>(account);
    const auto payments = Make<Club>();
    Container::Register<PaymentManager>(payments);
    const int64_t now = TheEnvironment().UtcNow().UnixSeconds();
    // The expiry is given in Unix seconds of the environment's clock, which is the clock that the
    // test moves on by 1000 seconds below.
    account->info.expirationDate = now + 1000;
    std::string recorded;
    // Stands for a new start of the program: a fresh controller that knows the subscription only
    // by name and must get its state from storage. The listener is added after AddSubscription, so
    // a stored state has to be reported later than that call.
    const auto begin = [&] {
        auto subscriptions = Make<SubscriptionsController>();
        subscriptions->AddSubscription("club");
        subscriptions->OnSubscriptionStateChanged.Add(*subscriptions, [&](const std::string& sku, bool isActive) {
            recorded += fmt::format("{} {}; ", sku, isActive);
        });
        return subscriptions;
    };
    auto subscriptions = begin();
    const auto bought = std::make_shared<PaymentTransaction>();
    for (const auto& [sku, receipt] : {std::pair("coins", "r0"), {"club", "r1"}, {"club", "r2"}}) {
        bought->Sku = sku;
        payments->OnPurchaseEnd.Raise({bought, PaymentState::Success, "p", Json(receipt)});
        RunFrame(2);
    }
    for (int i = 0; i < 4; i++) RunFrame(2);
    // The coins aren't a subscription, and r2 replaces r1 before a request is sent, so the server
    // is asked once. exchange also empties the text, so that the next check sees only what is new.
    CHECK(std::exchange(account->requested, {}) == "club r2; ");
    CHECK(std::exchange(recorded, {}) == "club true; ");

    // A later start without a network, and after the subscription has expired.
    subscriptions = begin();
    CHECK(subscriptions->HasActiveSubscriptions());
    TheEnvironment().SetNetwork("none");
    for (int i = 0; i < 3; i++) RunFrame(1);
    subscriptions->CheckSubscriptionsState(0);
    TheEnvironment().Advance(TimeSpan::Seconds(1000));
    // There is no network to ask, so the stored expiry alone ends the subscription.
    subscriptions->CheckSubscriptionsState(0);
    CHECK(std::exchange(recorded, {}) == "club true; club false; ");
    TheEnvironment().SetNetwork("local");
    for (int i = 0; i < 3; i++) RunFrame(1);  // until the network is noticed
    account->info.isExpired = true;
    subscriptions->CheckSubscriptionsState(0);
    RunFrame();
    // The text was emptied above, so this is a new report that follows the server's answer.
    CHECK(recorded == "club false; ");
    subscriptions = begin();
    CHECK_FALSE(subscriptions->HasActiveSubscriptions());
    // A disposed controller must no longer listen, so the purchase r3 changes nothing.
    subscriptions->Dispose();
    payments->OnPurchaseEnd.Raise({bought, PaymentState::Success, "p", Json("r3")});
    CHECK_FALSE(subscriptions->HasActiveSubscriptions());
}

TEST_CASE_FIXTURE(Program, "a permanent product is sold only once, and a subscription only with its terms") {
    TheEnvironment().answers["store.Restored"] = R"({"error": "Busy"})";
    const auto steps = std::make_shared<Steps>();
    const auto analytics = Make<AnalyticsManager>();
    analytics->Register(steps);
    Container::Register<IAnalyticsManager>(analytics);

    const auto attempts = std::make_shared<Attempts>();
    const auto store = Make<PaymentCPNP>(attempts);
    std::vector<PaymentState> ends;
    store->OnPurchaseEnd.Add(*store, [&](const PaymentResult& result) { ends.push_back(result.state); });
    store->OnRestoreEnd.Add(*store, [&](PaymentState state) { ends.push_back(state); });
    store->AddProduct("arbour.4_99", InAppProductType::NonConsumable);
    // Passes 30 * 0.1 = 3 seconds with a frame after each step, as the store answers over several
    // frames.
    const auto wait = [&] {
        for (int i = 0; i < 30; i++) {
            TheEnvironment().Advance(TimeSpan::Seconds(0.1));
            app->PlayFrame();
        }
    };
    store->RestorePurchases();
    store->InitStore();
    wait();
    for (int i = 0; i < 2; i++) {
        store->Purchase(attempts->Create("arbour.4_99"));
        wait();
    }
    store->RestorePurchases();
    using enum PaymentState;
    // In order: restoring before the store is open, the "Busy" answer while it opens, the two
    // purchases, and the last restore, which ends within the call.
    CHECK(ends == std::vector{StoreNotReady, Fail, Success, AlreadyPurchased, NotSupported});
    // The first event has no entity name. Two transactions finish, but only one payment is
    // acknowledged.
    CHECK(steps->recorded == "; acknowledge_finished; transaction_finished; transaction_finished; ");

    // The store may assign no id to a payment, and may report it again.
    for (const char* receipt : {"first", "second", "second"}) {
        store::OnPurchases().Raise(
            {{.product = "arbour.4_99", .state = store::PurchaseState::Purchased, .receipt = receipt}});
    }
    // The purchase above counts one, and the receipts "first" and "second" one each. The repeated
    // "second" is recognised even though it has no payment id.
    CHECK(attempts->delivered.size() == 3);

    const auto club = Make<Club>();
    for (const char* sku : {"club", "without_terms"}) club->AddProduct(sku, InAppProductType::Subscription);
    club->AddProduct("arbour", InAppProductType::NonConsumable);
    club->AddProduct("coins", InAppProductType::Consumable);
    club->InitStore();
    // "without_terms" is left out because the store gave no terms for it.
    REQUIRE(club->Subscriptions().size() == 1);
    CHECK(club->Subscriptions()[0]->Terms()->SubscriptionPeriod == "P1M");
    REQUIRE(club->Products().size() == 2);
    for (const auto& product : club->Products()) product->SetPurchased(true);
    CHECK(club->IsPurchased("arbour"));
    // A consumable can be bought again, so marking it as purchased has no effect.
    CHECK_FALSE(club->IsPurchased("coins"));
}
