/*
 * Simulates a store whose purchases survive restarts. Opening it sets prices and product kinds,
 * and loads the player's purchases from store.json. A purchase goes from Buy() through Report(),
 * which gives it an id, to the listeners; paid ones pass through ReportPaid(), which saves them
 * first and repeats the report until it is handled. These coroutines wait frame by frame for a
 * listener, so purchases may arrive before the game listens. The purchases in memory belong to one
 * player's folder and are reloaded when it changes.
 */
#include "platform/kits/store.h"

#include "platform/base/cleanup.h"
#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/system_ui/system_ui.h"

namespace pond::store {

namespace {

constexpr Kit kit("store");

// Returns "4.99" for "golden_pass.4_99".
std::string PriceOf(std::string_view product) {
    // Without a dot, rfind() returns npos, and adding 1 wraps around to 0: the whole name is then
    // examined.
    const std::string_view end = product.substr(product.rfind('.') + 1);
    const size_t point = end.find('_');
    const auto isNumber = [](std::string_view text) { return text.find_first_not_of("0123456789") == text.npos; };
    // Requires digits before the underscore and exactly two characters after it. For "4_99", point
    // is 1 and the size is 4, which is 1 + 3. "gems.5" has no underscore and costs "0.99".
    if (point == 0 || point == end.npos || end.size() != point + 3) return "0.99";
    const std::string_view whole = end.substr(0, point), rest = end.substr(point + 1);
    return isNumber(whole) && isNumber(rest) ? fmt::format("{}.{}", whole, rest) : "0.99";
}
// Turns "golden_pass.4_99" into "Golden pass": the part before the first dot, with spaces, and
// with an ASCII capital at the start.
std::string TitleOf(std::string_view product) {
    std::string title(product.substr(0, product.find('.')));
    std::ranges::replace(title, '_', ' ');
    if (!title.empty() && title[0] >= 'a' && title[0] <= 'z') title[0] -= 'a' - 'A';
    return title;
}

class Service final : public Owner {
  public:
    Service() {
        kit.Subscribe("Restored", [this](const KitReply& reply) { ReportRestored(reply.error).RunDetached(); });
    }
    Task<Offer> Open(std::vector<Definition> definitions);
    Task<> Buy(std::string product);
    bool IsOwned(const std::string& product) const;

    // Filled by ReportAgain(). An id here makes ReportPaid() treat a handled report as unhandled
    // once, and is then removed.
    std::set<std::string> toReportAgain;  // ids of purchases
    bool isDialogOpen = false;
    Event<const std::vector<Purchase>&> onPurchases;
    Event<const std::string&> onRestored;

  private:
    Task<> ReportRestored(std::string error);
    void ListenForChanges();
    void LoadPurchases();
    void SavePurchases() const;
    Task<> Report(Purchase purchase, bool isLater);
    Task<> ReportPaid(std::string id, std::string product, PurchaseState state);
    Task<bool> AskPlayer(const std::string& product);

    std::map<std::string, std::string> prices_;
    std::set<std::string> consumables_, subscriptions_, owned_;
    std::map<std::string, int64_t> ends_;            // of subscriptions, in Unix seconds
    std::map<std::string, std::string> unreported_;  // product by id, for paid purchases that no listener has handled
    std::filesystem::path folder_;                   // the player's folder with these purchases
    // Counts the calls of Open() that got an answer. Each one lets waiting purchases be reported
    // again.
    int openings_ = 0;
    int purchases_ = 0;  // over all starts, so that ids are unique
};

Service& TheService() {
    static Service& service = *new Service;
    return service;
}

Task<Offer> Service::Open(std::vector<Definition> definitions) {
    std::map<std::string, std::string> prices;
    Json::List ids;
    for (const Definition& definition : definitions) {
        prices[definition.id] = PriceOf(definition.id);
        ids.push_back(definition.id);
    }
    // The answer replaces the proposed prices. Products that it leaves out end up in `rejected`,
    // which allows the settings to simulate them.
    prices = co_await kit.Request("Open", {{"products", ids}}, prices);

    Offer offer;
    for (const auto& [id, kind] : definitions) {
        const bool isSubscription = kind == ProductKind::Subscription;
        // The kinds are recorded before purchases are loaded below, since ReportPaid() needs them
        // to decide whether a product stays owned.
        if (kind == ProductKind::Consumable) consumables_.insert(id);
        if (isSubscription) subscriptions_.insert(id);
        if (auto price = prices.find(id); price != prices.end())
            offer.products.push_back(
                {id, TitleOf(id), "", price->second, "$" + price->second, "USD", isSubscription ? "P30D" : ""});
        else
            offer.rejected.push_back(id);
    }
    prices_ = std::move(prices);
    openings_++;
    if (folder_ != KitsPlayersFolder()) LoadPurchases();
    co_return offer;
}

// Loads the purchases of earlier runs. As in a real store, paid ones are reported until a listener has handled them.
void Service::LoadPurchases() {
    folder_ = KitsPlayersFolder();
    ListenForChanges();
    // Everything of the previous player is dropped before reading, because a new player may have
    // no file yet.
    owned_.clear();
    ends_.clear();
    unreported_.clear();
    purchases_ = 0;
    const auto text = files::Read(folder_ / "store.json");
    if (!text) return;
    try {
        const Json kept = Json::Parse(*text);
        purchases_ = kept["count"].To<int>(0);
        owned_ = kept["owned"].To<std::set<std::string>>();
        ends_ = kept["ends"].To(ends_);
        unreported_ = kept["untold"].To<std::map<std::string, std::string>>();
    } catch (const std::exception& error) {
        return LogException(error, "store.json");
    }
    // Iterates over a copy, since ReportPaid() erases from unreported_ as purchases are handled.
    for (const auto& [id, product] : std::map(unreported_))
        ReportPaid(id, product, PurchaseState::Purchased).RunDetached();
}

void Service::SavePurchases() const {
    // Doubled braces stand for single ones in the format string. The keys must match those in
    // LoadPurchases(); "untold" holds the unreported purchases.
    const std::string text = fmt::format(R"({{"count":{},"owned":{},"ends":{},"untold":{}}})", purchases_,
                                         ToJson(owned_), ToJson(ends_), ToJson(unreported_));
    if (const auto written = files::Write(KitsPlayersFolder() / "store.json", text); !written)
        LogError(written.error().text);
}

Task<> Service::ReportRestored(std::string error) {
    while (onRestored.IsEmpty()) co_await NextFrame();
    onRestored.Raise(error);
}

void Service::ListenForChanges() {
    kit.Subscribe("Change", [this](const KitReply& reply) {
        for (auto& [product, state] : reply.Get(std::map<std::string, PurchaseState>()))
            Report({.product = product, .state = state}, true).RunDetached();
    });
}

// The store's own payment dialog.
Task<bool> Service::AskPlayer(const std::string& product) {
    // Shared with the callback, which runs after this function has returned.
    const auto answer = std::make_shared<Promise<bool>>();
    system_ui::ShowDialog(
        {.title = TitleOf(product),
         .message = fmt::format("${}. This purchase is simulated: you won't be charged.", prices_[product]),
         .yes = "Buy",
         .no = "Cancel"},
        [answer](system_ui::DialogAnswer chosen) { answer->Resolve(chosen == system_ui::DialogAnswer::Yes); });
    return answer->Wait();
}

Task<> Service::Buy(std::string product) {
    // Starts as Failed, so a KitError below only has to add its code and text.
    Purchase purchase{.product = product, .state = PurchaseState::Failed};
    try {
        bool wants = true;
        // The dialog needs somebody to answer it. Unwatched runs, and those with a prepared answer
        // for "Buy", go straight to the request.
        if (TheEnvironment().isWatched && !kit.HasAnswer("Buy")) {
            isDialogOpen = true;
            // Resets the flag when the block is left, even by an exception.
            const Cleanup answered([this] { isDialogOpen = false; });
            wants = co_await AskPlayer(product);
        }
        // Caught just below, so canceling is reported to listeners like a refusal by the store,
        // with code 1.
        if (!wants) throw KitError("USER_CANCELED", 1);
        purchase.state = co_await kit.Request("Buy", {{"product", product}}, PurchaseState::Purchased);
    } catch (const KitError& error) {
        purchase.errorCode = error.code;
        purchase.error = error.what();
    }
    co_await RealSeconds(1);
    // Outside the handler, because co_await isn't allowed in a catch block. Successes and failures
    // both pass through here.
    co_await Report(std::move(purchase), false);
}

Task<> Service::Report(Purchase purchase, bool isLater) {
    // Must precede the new id: loading replaces purchases_, the counter that makes ids unique,
    // with the one of the current player.
    if (folder_ != KitsPlayersFolder()) LoadPurchases();
    purchase.id = fmt::format("{}-{}", TheEnvironment().UtcNow().ToText("yyyyMMddHHmmss"), ++purchases_);
    purchase.receipt = "receipt of " + purchase.id;
    const bool isPaid =
        purchase.state == PurchaseState::Purchased || (purchase.state == PurchaseState::Purchasing && isLater);
    if (isPaid) {
        constexpr int64_t period = 30 * 24 * 60 * 60;  // seconds
        // The period is 2,592,000 seconds, matching "P30D" in the offer. It counts from now, so
        // buying again early doesn't add the remaining time.
        if (subscriptions_.contains(purchase.product)) ends_[purchase.product] = UnixNow() + period;
        // Entered before ReportPaid() saves, so that the file already lists the purchase as
        // unreported if the game ends while listeners are working.
        unreported_[purchase.id] = purchase.product;
        co_return co_await ReportPaid(purchase.id, purchase.product, purchase.state);
    }
    while (onPurchases.IsEmpty()) co_await NextFrame();
    // Unpaid purchases are raised once and don't enter store.json, so they aren't repeated after a
    // restart.
    onPurchases.Raise({purchase});
}

// Also called for purchases loaded from the file, which is why the receipt is built again from the
// id. The product is owned from the start, before any listener has reacted.
Task<> Service::ReportPaid(std::string id, std::string product, PurchaseState state) {
    owned_.insert(product);
    SavePurchases();
    const Purchase paid{.id = id, .product = product, .state = state, .receipt = "receipt of " + id};
    for (bool isHandled = false; !isHandled;) {
        while (onPurchases.IsEmpty()) co_await NextFrame();
        // Remembered before raising, so that an Open() during the report already allows the next
        // attempt.
        const int opening = openings_;
        // If the listeners return true and the id isn't in toReportAgain, the purchase is done.
        // Otherwise the loop waits until openings_ changes, say from 1 to 2, and raises it again.
        // After a veto, && skips the erase, so the id stays for a later round.
        isHandled = onPurchases.RaiseWithVeto({paid}) && toReportAgain.erase(id) == 0;
        while (!isHandled && openings_ == opening) co_await NextFrame();
    }
    unreported_.erase(id);
    // A consumable is only owned until it has been handled; other products stay in owned_.
    if (consumables_.contains(product)) owned_.erase(product);
    SavePurchases();
}

bool Service::IsOwned(const std::string& product) const {
    const auto end = ends_.find(product);
    // Products without an end are owned indefinitely. A subscription is no longer owned from the
    // very second of its end, although it remains in owned_.
    return owned_.contains(product) && (end == ends_.end() || UnixNow() < end->second);
}

}  // namespace

Task<Offer> Open(std::vector<Definition> definitions) { return TheService().Open(std::move(definitions)); }
bool IsAvailable() { return kit.Get("IsAvailable", true); }
bool CanPay() { return kit.Get("CanPay", true); }
bool IsOwned(const std::string& product) { return TheService().IsOwned(product); }
// Returns without waiting for the purchase; its outcome, including a failure, arrives through
// OnPurchases().
void Buy(const std::string& product) { TheService().Buy(product).RunDetached(); }
bool IsDialogOpen() { return TheService().isDialogOpen; }
Event<const std::vector<Purchase>&>& OnPurchases() { return TheService().onPurchases; }
// Has an effect only if the id is here when a report is handled. It doesn't start a report by
// itself.
void ReportAgain(const std::string& purchase) { TheService().toReportAgain.insert(purchase); }
Event<const std::string&>& OnRestored() { return TheService().onRestored; }

}  // namespace pond::store
