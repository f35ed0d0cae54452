#include "platform/kits/store.h"

#include "platform/outside/kit.h"
#include "platform/outside/outside.h"

namespace store {

namespace {

constexpr Kit kit("store");

class Service final : public Owner {
  public:
    Service() {
        kit.Hear("Restored", [this](const KitReply& reply) { TellRestored(reply.error).LetRun(); });
    }
    Task<Offer> Open(std::vector<Definition> definitions);
    Task<> Buy(std::string product);

    std::set<std::string> owned;
    Event<const std::vector<Purchase>&> onPurchases;
    Event<const std::string&> onRestored;

  private:
    Task<> TellRestored(std::string error);
    void HearChanges();
    Task<> Tell(Purchase purchase, bool isLater);

    std::set<std::string> consumables_;
    bool hearsChanges_ = false;
    int purchases_ = 0;
};

Service& TheService() {
    static Service& service = *new Service;
    return service;
}

Task<Offer> Service::Open(std::vector<Definition> definitions) {
    std::map<std::string, std::string> prices;
    Json::List ids;
    for (const Definition& definition : definitions) {
        prices[definition.id] = "0.99";
        ids.push_back(definition.id);
    }
    prices = co_await kit.Ask("Open", {{"products", ids}}, prices);

    Offer offer;
    for (const auto& [id, isConsumable] : definitions) {
        if (isConsumable) consumables_.insert(id);
        if (auto price = prices.find(id); price != prices.end())
            offer.products.push_back({id, id, "", price->second, "$" + price->second, "USD"});
        else
            offer.rejected.push_back(id);
    }
    if (!std::exchange(hearsChanges_, true)) HearChanges();
    co_return offer;
}

Task<> Service::TellRestored(std::string error) {
    while (onRestored.IsEmpty()) co_await NextFrame();
    onRestored.Raise(error);
}

void Service::HearChanges() {
    kit.Hear("Change", [this](const KitReply& reply) {
        for (auto& [product, state] : reply.Get(std::map<std::string, PurchaseState>()))
            Tell({.product = product, .state = state}, true).LetRun();
    });
}

Task<> Service::Buy(std::string product) {
    Purchase purchase{.product = product, .state = PurchaseState::Failed};
    try {
        purchase.state = co_await kit.Ask("Buy", {{"product", product}}, PurchaseState::Purchased);
    } catch (const KitError& error) {
        purchase.errorCode = error.code;
        purchase.error = error.what();
    }
    co_await RealSeconds(1);
    co_await Tell(std::move(purchase), false);
}

Task<> Service::Tell(Purchase purchase, bool isLater) {
    purchase.id = fmt::format("{}-{}", TheOutside().UtcNow().ToText("yyyyMMddHHmmss"), ++purchases_);
    purchase.receipt = "receipt of " + purchase.id;
    while (onPurchases.IsEmpty()) co_await NextFrame();
    const bool isPaid =
        purchase.state == PurchaseState::Purchased || (purchase.state == PurchaseState::Purchasing && isLater);
    if (isPaid) owned.insert(purchase.product);
    onPurchases.Raise({purchase});
    if (consumables_.contains(purchase.product)) owned.erase(purchase.product);
}

}  // namespace

Task<Offer> Open(std::vector<Definition> definitions) { return TheService().Open(std::move(definitions)); }
bool IsAvailable() { return kit.Now("IsAvailable", true); }
bool CanPay() { return kit.Now("CanPay", true); }
bool IsOwned(const std::string& product) { return TheService().owned.contains(product); }
void Buy(const std::string& product) { TheService().Buy(product).LetRun(); }
Event<const std::vector<Purchase>&>& OnPurchases() { return TheService().onPurchases; }
Event<const std::string&>& OnRestored() { return TheService().onRestored; }

}  // namespace store
