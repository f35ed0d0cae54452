/*
 * Simulates the store's server and its payment page. An order passes from CreateOrder() to
 * OpenBrowser(), which marks it as paid when the player closes the page; Track() and GetOrder()
 * only read that mark. The token and the orders are shared through a single Service. Its
 * coroutines each send a request through the kit, whose answer can replace a result or fail the
 * step.
 */
#include "platform/kits/web_store.h"

#include <algorithm>

#include "platform/digests/digests.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::web_store {

namespace {

constexpr Kit kit("web_store");
using Texts = std::map<std::string, std::string>;

class Service final : public Owner {
  public:
    // Parameters are taken by value, since a coroutine goes on after its caller's arguments are
    // gone.
    Task<> SignIn(DeviceFacts device);
    Task<std::vector<Item>> GetCatalogue(int limit, int offset, std::string locale, std::string country);
    Task<Order> CreateOrder(std::string product, std::string currency, std::string locale);
    Task<> Track(int order, bool playerPays);
    Task<OrderState> GetOrder(int order);
    Task<bool> OpenBrowser(std::string payToken);

    std::string token;
    bool isBrowserOpen = false;

  private:
    struct Placed {
        std::string product, payToken;
        bool isPaid = false;
    };
    std::map<int, Placed> orders_;
    // Rises by at least one per order, even within a second: with the clock at 1000, two orders
    // get the ids 1000 and 1001.
    int lastOrder_ = 0;
};

Service& TheService() {
    // Never destroyed, so that the token and the orders outlast any coroutine that still refers to
    // them.
    static Service& service = *new Service;
    return service;
}

// Returns Base64 without padding, with characters that are safe in URLs.
std::string ForAddress(std::string_view text) {
    std::string written = digests::Base64(text);
    // The 7 bytes of "desktop" give 12 characters, of which 2 are padding, so 10 remain.
    std::erase(written, '=');
    std::ranges::replace(written, '+', '-');
    std::ranges::replace(written, '/', '_');
    return written;
}

Task<> Service::SignIn(DeviceFacts device) {
    co_await kit.Request("SignIn", {{"id", device.id}, {"model", device.model}, {"name", device.name}});
    const int64_t now = UnixNow();
    // The token lasts for a day, 86400 seconds. If the request fails, the coroutine ends before
    // this and the former token stays.
    const Json payload = Json::Object{{"sub", "web." + device.id}, {"iat", now}, {"exp", now + 86400}};
    token =
        fmt::format("{}.{}.{}", ForAddress(R"({"alg":"none"})"), ForAddress(payload.ToText()), ForAddress("desktop"));
}

Task<std::vector<Item>> Service::GetCatalogue(int limit, int offset, std::string locale, std::string country) {
    const Texts prices = co_await kit.Request(
        "GetCatalogue", {{"limit", limit}, {"offset", offset}, {"locale", locale}, {"country", country}}, Texts());
    std::vector<Item> items;
    for (const auto& [product, price] : prices) {
        // The offset counts down with each product, in the order of their ids. With offset 2 and
        // limit 3, the first two products see 2 and 1 and are skipped; the third sees 0 and is the
        // first of up to three items.
        if (offset-- <= 0 && std::ssize(items) < limit) items.push_back({product, product, "", price, "USD"});
    }
    co_return items;
}

Task<Order> Service::CreateOrder(std::string product, std::string currency, std::string locale) {
    co_await kit.Request("CreateOrder", {{"product", product}, {"currency", currency}, {"locale", locale}});
    // Ids of earlier starts aren't reused, since the game may have stored them.
    lastOrder_ = std::max(lastOrder_ + 1, static_cast<int>(UnixNow()));
    const Order order{lastOrder_, fmt::format("pay-{}", lastOrder_)};
    // Stored only after the request has succeeded, so a failed one leaves no order behind.
    orders_[order.id] = {product, order.payToken};
    co_return order;
}

// Checks the order once per frame. An unknown order completes at once, and contains() comes first
// because [] would add it.
Task<> Service::Track(int order, bool playerPays) {
    co_await kit.Request("Track", {{"order", order}, {"playerPays", playerPays}});
    while (orders_.contains(order) && !orders_[order].isPaid) co_await NextFrame();
}

Task<OrderState> Service::GetOrder(int order) {
    const bool isKnown = orders_.contains(order);
    const Placed placed = isKnown ? orders_[order] : Placed();
    const Texts usual{{"status", placed.isPaid ? "done" : "new"}, {"product", placed.product}};
    Texts state = co_await kit.Request("GetOrder", {{"order", order}}, usual);
    // An unknown order is an error only if the answer equals the default, here "new" with an empty
    // product. Any other answer is accepted, so the settings can describe orders that were never
    // created.
    if (!isKnown && state == usual) throw KitError("OrderNotFound");
    co_return {state["status"], {state["product"]}};
}

Task<bool> Service::OpenBrowser(std::string payToken) {
    isBrowserOpen = true;
    const Task<> closing = kit.Request("OpenBrowser");
    while (isBrowserOpen && !closing.IsDone()) co_await NextFrame();
    // The flag is still set if the request ended by itself, which counts as closed by the player.
    // CloseBrowser() clears it first, and then no order is paid.
    const bool byPlayer = std::exchange(isBrowserOpen, false);
    if (byPlayer) closing.Result();  // throws if the page couldn't be opened
    for (auto& [id, order] : orders_) order.isPaid |= byPlayer && order.payToken == payToken;
    co_return byPlayer;
}

}  // namespace

Problem ProblemOf(const KitError& error) {
    const std::string_view text = error.what();
    if (text == "NetworkError") return {.isNetwork = true};
    if (text == "OrderNotFound") return {.isOrderNotFound = true};
    // "401 8002" has its blank at 3, which gives "401" and "8002". Without a blank, both positions
    // are limited to the text's length, as substr() throws beyond it, and the code is empty.
    const size_t blank = std::min(text.find(' '), text.size());
    return {.status = std::string(text.substr(0, blank)),
            .code = std::string(text.substr(std::min(blank + 1, text.size())))};
}

void SetUp(bool isSandbox, bool isVerbose) { kit.LogCall("SetUp", {{"sandbox", isSandbox}, {"isVerbose", isVerbose}}); }

DeviceFacts GetDevice() {
    const Device& device = TheEnvironment().device;
    return {device.id, device.model, device.model};
}
Task<> SignIn(DeviceFacts device, const std::string& state) { return TheService().SignIn(std::move(device)); }
// By default, this succeeds if there is a token at the time of the call.
Task<bool> SignInWithToken() { return kit.Request("SignInWithToken", {}, HasToken()); }
bool HasToken() { return !TheService().token.empty(); }
std::string Token() { return TheService().token; }

Task<std::vector<Item>> GetCatalogue(int limit, int offset, std::string locale, std::string country) {
    return TheService().GetCatalogue(limit, offset, std::move(locale), std::move(country));
}

Task<Order> CreateOrder(std::string product, std::string currency, std::string locale) {
    return TheService().CreateOrder(std::move(product), std::move(currency), std::move(locale));
}
Task<> Track(int order, bool playerPays) { return TheService().Track(order, playerPays); }
Task<OrderState> GetOrder(int order) { return TheService().GetOrder(order); }

Task<bool> OpenBrowser(std::string payToken) { return TheService().OpenBrowser(std::move(payToken)); }
bool IsBrowserOpen() { return TheService().isBrowserOpen; }
void CloseBrowser() {
    kit.LogCall("CloseBrowser");
    // The waiting OpenBrowser() notices this in a later frame and returns false.
    TheService().isBrowserOpen = false;
}

}  // namespace pond::web_store
