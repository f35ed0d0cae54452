#include <doctest/doctest.h>

#include "engine/services/payments/country_currencies.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/services/payments/subscriptions.h"
#include "engine/services/payments/web_store_account.h"
#include "engine/services/requests/network_reachability.h"
#include "platform/base/frame.h"
#include "platform/digests/digests.h"
#include "platform/objects/object.h"
#include "platform/outside/outside.h"
#include "platform/preferences/preferences.h"
#include "tests/heard.h"
#include "tests/temporary_folder.h"

void DescribeServices();
using namespace DeduzUrazod;

TEST_CASE("the web store's access is read without ever standing in the log") {
    const auto token = [](const std::string& payload) {
        std::string part = digests::Base64(payload);
        std::ranges::replace(part, '+', '-');
        std::ranges::replace(part, '/', '_');
        part.erase(part.find_last_not_of('=') + 1);
        return "e30." + part + ".secret";
    };
    for (const char* name : {"a", "ab", "abc", "abcd", "\xC3\xBF?>"}) {
        CAPTURE(name);
        const auto read = WebStoreToken::Read(token(fmt::format(R"({{"sub":"{}","iat":5,"exp":4102444800}})", name)));
        REQUIRE(read);
        CHECK(read->userId == name);
        CHECK(read->expires == 4102444800);
    }
    const Errors errors;
    for (const std::string& wrong : {std::string("secret"), std::string("a.secret"), std::string("a.*secret*.b"),
                                     token("secret"), token(R"({"sub":["secret"]})")})
        CHECK_FALSE(WebStoreToken::Read(wrong));
    CHECK(errors.lines.size() == 5);
    for (const std::string& line : errors.lines) CHECK_FALSE(line.contains("secret"));
}

TEST_CASE("a phone tells its name in as many letters as the web store takes") {
    const web_store::DeviceFacts device = Fitting({"1234567890", "abc", std::string(120, 'n')});
    CHECK(device.id == "0000001234567890");
    CHECK(device.name.size() == 96);
    CHECK(Fitting({"", std::string(120, 'm'), "name"}).name.empty());
    CHECK(Fitting({"", std::string(98, 'm'), "\xC3\xA4\xC3\xB6"}).name == "\xC3\xA4");
}

TEST_CASE("countries have their currencies") {
    CHECK(CountryCurrencies::GetCurrency("AD") == "EUR");
    CHECK(CountryCurrencies::GetCurrency("ZW") == "USD");
    const Errors errors;
    CHECK_FALSE(CountryCurrencies::GetCurrency("XX"));
    CHECK_FALSE(CountryCurrencies::GetCurrency("DE "));
    CHECK(errors.lines.size() == 2);
}

namespace {

struct Account final : IAuthService {
    PurchaseInfoResponse info{RequestResult::Success, true};
    std::string asked;

    bool IsRegistered() const override { return true; }
    Task<RequestResult> TryRegister() override { return {}; }
    std::string AuthToken() const override { return {}; }
    Task<bool> GenerateToken() override { return {}; }
    Task<ServiceAnswer> PerformRequest(ServiceRequest) override { return {}; }
    Task<PurchaseMakeResponse> MakePurchase(std::string, bool, Json, std::string, std::string) override { return {}; }
    Task<PurchaseInfoResponse> GetPurchaseInfo(std::string sku, bool, Json receipt) override {
        asked += sku + " " + *receipt.AsText() + "; ";
        Answer<PurchaseInfoResponse> answer;
        answer.Give(info);
        return answer.Wait();
    }
};

}  // namespace

TEST_CASE("a subscription is remembered until the makers' server says that it is over") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeServices});
    TemporaryFolder folder;
    Preferences preferences(folder.path / "preferences.json");
    TheOutside().StepClock(true);
    Container::Register<INetworkReachabilityService>(Make<NetworkReachabilityService>(1000));
    const auto account = std::make_shared<Account>();
    const int64_t now = TheOutside().UtcNow().UnixSeconds();
    account->info.expirationDate = now + 1000;
    std::string told;
    const auto begin = [&] {
        auto subscriptions = Make<SubscriptionsController>(account, preferences);
        subscriptions->AddSubscription("club");
        subscriptions->OnSubscriptionStateChanged.Add(*subscriptions, [&](const std::string& sku, bool isActive) {
            told += fmt::format("{} {}; ", sku, isActive);
        });
        return subscriptions;
    };
    auto subscriptions = begin();
    const auto bought = std::make_shared<PaymentTransaction>();
    for (const auto& [sku, receipt] : {std::pair("coins", "r0"), {"club", "r1"}, {"club", "r2"}}) {
        bought->Sku = sku;
        subscriptions->OnPurchaseEnd({bought, PaymentState::Success, "p", Json(receipt)});
        RunFrame(2);
    }
    for (int i = 0; i < 4; i++) RunFrame(2);
    CHECK(std::exchange(account->asked, {}) == "club r2; ");
    CHECK(std::exchange(told, {}) == "club true; ");

    // Later without a network, and when it is over
    subscriptions = begin();
    CHECK(subscriptions->HasActiveSubscriptions());
    TheOutside().SetNetwork("none");
    for (int i = 0; i < 3; i++) RunFrame(1);
    subscriptions->CheckSubscriptionsState(0);
    TheOutside().Advance(TimeSpan::Seconds(1000));
    subscriptions->CheckSubscriptionsState(0);
    CHECK(std::exchange(told, {}) == "club true; club false; ");
    TheOutside().SetNetwork("local");
    for (int i = 0; i < 3; i++) RunFrame(1);  // the phone notices
    account->info.isExpired = true;
    subscriptions->CheckSubscriptionsState(0);
    RunFrame();
    CHECK(told == "club false; ");
    CHECK_FALSE(begin()->HasActiveSubscriptions());
    subscriptions = nullptr;
    Container::Dispose();
    TheOutside().StepClock(false);
}
