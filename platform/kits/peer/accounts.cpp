// Accounts with a name and a password, and their tokens, which are valid for a day.
#include "platform/digests/digests.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"

namespace pond::peer {
namespace {

constexpr int64_t day = 24 * 60 * 60;  // seconds
// In seconds, a token lasts 86400 and a subscription 2592000.
constexpr int64_t tokenLifetime = day, subscriptionPeriod = 30 * day;

// Adds a token and leaves the name's other valid ones alone, so a player can be signed in on
// several devices. The token itself is only in the reply; what is stored is its hash, as the key
// of the entry.
http::Response IssueToken(const std::string& name) {
    const std::string token = digests::Hex(digests::RandomBytes(24));
    const Json stored = Read("tokens");
    // Starts with an empty list if nothing usable is stored yet.
    Json::Object tokens = stored.AsObject() ? *stored.AsObject() : Json::Object();
    // Expired entries are removed only here, when a new token is issued. One whose `until` equals
    // the present second goes too, in line with Sender(), which no longer accepts it.
    std::erase_if(tokens, [](const Json::Entry& old) { return old.value["until"].To<int64_t>(0) <= UnixNow(); });
    tokens.push_back({HashOf(token), Json::Object{{"name", name}, {"until", UnixNow() + tokenLifetime}}});
    Write("tokens", tokens);
    return Reply(Json::Object{{"jwt", token}});
}

// Compares hashes, as the password itself isn't stored. An unknown name has no stored hash and
// never matches.
bool HasValidPassword(const Json& accounts, const Call& call) {
    const std::string stored = accounts[call.body.TextOf("name")].TextOf("pass");
    return !stored.empty() && stored == HashOf(call.body.TextOf("pass"));
}

// A request that is repeated because its response got lost succeeds, since it has the right password.
http::Response Register(const Call& call) {
    const std::string name = call.body.TextOf("name"), password = call.body.TextOf("pass");
    // `app` must be present, but isn't stored.
    if (name.empty() || password.empty() || call.body.TextOf("app").empty())
        return Refuse(400, "name or pass is missing");
    Json accounts = Read("accounts");
    if (accounts.Find(name))
        return HasValidPassword(accounts, call) ? IssueToken(name) : Refuse(409, "the name is taken");
    accounts.Set(name, Json::Object{{"pass", HashOf(password)}});
    Write("accounts", accounts);
    return IssueToken(name);
}

http::Response RenewToken(const Call& call) {
    // An unknown name and a wrong password get the same response.
    if (!HasValidPassword(Read("accounts"), call)) return Refuse(403, "wrong name or password");
    return IssueToken(call.body.TextOf("name"));
}

// Each receipt of the store is valid for one purchase.
http::Response MakePurchase(const Call& call) {
    const std::string player = Sender(call), id = call.body.TextOf("iap_uuid");
    if (player.empty()) return Refuse(401, "the token has expired");
    const Json& receipt = call.body["receipt"];
    // Answered with a status through Reply(), not with Refuse(), and nothing is stored.
    if (receipt.IsNull()) return Reply(Json::Object{{"status", "Failed"}, {"iapId", id}});
    Json purchases = Read("purchases");
    // CheckPurchase() finds the purchase by the same hash of the receipt's JSON text, so both must
    // compute it alike.
    const std::string key = HashOf(receipt.ToText());
    const std::string earlier = purchases[key].TextOf("iap");
    // If a receipt is stored with the id "a", a repeated request with "a" passes again, while one
    // with "b" is a duplicate.
    if (!earlier.empty() && earlier != id)
        return Reply(Json::Object{{"status", "DuplicatedTransaction"}, {"iapId", id}});
    Json purchase = Json::Object{{"iap", id}, {"player", player}, {"sku", call.body["sku"]}};
    // Only subscriptions get an `until`; CheckPurchase() tells them from other purchases by it.
    if (call.body["subscription"].To(false)) purchase.Set("until", UnixNow() + subscriptionPeriod);
    purchases.Set(key, purchase);
    Write("purchases", purchases);
    return Reply(Json::Object{{"status", "Passed"}, {"iapId", id}});
}

http::Response CheckPurchase(const Call& call) {
    if (Sender(call).empty()) return Refuse(401, "the token has expired");
    const Json purchase = Read("purchases")[HashOf(call.body["receipt"].ToText())];
    // An unknown receipt isn't refused: the reply just says that it isn't validated. The two
    // fields about expiry are left out unless the purchase has an end.
    Json info = Json::Object{{"isValidated", !purchase.IsNull()}};
    if (const Json& end = purchase["until"]; !end.IsNull()) {
        info.Set("expirationDate", end);
        info.Set("isExpired", end.To<int64_t>() <= UnixNow());
    }
    return Reply(info);
}

}  // namespace

// Returns the name that the call's token was issued for, or an empty string if the token is
// unknown or expired; callers must check for that.
std::string Sender(const Call& call) {
    constexpr std::string_view bearer = "Bearer ";
    const std::string header = call.Header("Authorization");
    // "Bearer abc" gives "abc". Without that prefix the header is ignored and the call's `auth`
    // value is used.
    const std::string token = header.starts_with(bearer) ? header.substr(bearer.size()) : call.Value("auth");
    const Json entry = Read("tokens")[HashOf(token)];
    // An unknown token has no `until`, which counts as 0 and thus as expired.
    return entry["until"].To<int64_t>(0) > UnixNow() ? entry.TextOf("name") : std::string();
}

const Server& Accounts() {
    // Built once, at the first call, and then shared by reference. It starts from the
    // leaderboard's routes and adds those for accounts and purchases, so one server handles both.
    static const Server server = [] {
        Server server{.version = "/prod", .routes = LeaderboardRoutes()};
        server.routes.insert({{"POST /user/register", &Register},
                              {"POST /user/token", &RenewToken},
                              {"POST /purchase/make", &MakePurchase},
                              {"POST /purchase/info", &CheckPurchase}});
        return server;
    }();
    return server;
}

}  // namespace pond::peer
