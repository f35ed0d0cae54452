/*
 * Simulates the network's account through kit requests with fixed fallback answers, and only logs
 * analytics. Whether the network is open and has automatic events is kept in memory and starts as
 * false in each process. Being signed in is kept as a marker file in the player's folder instead,
 * so it can be asked before anything is opened.
 */
#include "platform/kits/social.h"

#include "platform/files/files.h"
#include "platform/outside/kit.h"

namespace pond::social {

namespace {

constexpr Kit kit("social");

class Service final : public Owner {
  public:
    Task<> Open() {
        co_await kit.Request("Open");
        // Reached only if the request succeeds; an exception leaves the network closed.
        isOpen = true;
    }
    Task<std::string> SignIn(std::vector<std::string> permissions, Access access) {
        const Json::List asked(permissions.begin(), permissions.end());
        const std::string id = co_await kit.Request(
            "SignIn", {{"permissions", asked}, {"publish", access == Access::Publish}}, std::string("1"));
        // An empty id means that the player canceled. An earlier sign-in then stays as it was.
        if (!id.empty()) SetSignedIn(true);
        co_return id;
    }
    Task<std::string> Get(std::string request) {
        const Json player = Json::Object{{"id", "1"}, {"name", "Desktop Player"}};
        const Json answer = co_await kit.Request("Get", {{"request", request}}, player);
        co_return answer.ToText();
    }

    // Stored in a file, since players stay signed in when the game ends.
    static bool IsSignedIn() { return std::filesystem::exists(Remembered()); }
    // Only the existence of the file matters, so its content is empty. Removing it goes through an
    // error code, so that signing out doesn't throw if the removal fails.
    static void SetSignedIn(bool isSignedIn) {
        std::error_code ignored;
        if (isSignedIn)
            (void)files::Write(Remembered(), "");
        else
            std::filesystem::remove(Remembered(), ignored);
    }

    bool isOpen = false, hasAutomaticEvents = false;

  private:
    // Built anew at each call, so the answer follows a change of player.
    static std::filesystem::path Remembered() { return KitsPlayersFolder() / "social.signed_in"; }
};

Service& TheService() {
    static Service& service = *new Service;
    return service;
}

}  // namespace

void SetAutomaticEvents(bool isOn) {
    kit.LogCall("SetAutomaticEvents", {{"on", isOn}});
    TheService().hasAutomaticEvents = isOn;
}
void SetCollectsAdvertiserId(bool isOn) { kit.LogCall("SetCollectsAdvertiserId", {{"on", isOn}}); }

Task<> Open() { return TheService().Open(); }
bool IsOpen() { return TheService().isOpen; }
bool HasAutomaticEvents() { return TheService().hasAutomaticEvents; }
std::string ApiVersion() { return "desktop"; }

Task<std::string> SignIn(std::vector<std::string> permissions, Access access) {
    return TheService().SignIn(std::move(permissions), access);
}
bool IsSignedIn() { return Service::IsSignedIn(); }
void SignOut() {
    // Takes effect at once, without waiting for an answer as SignIn() does.
    kit.LogCall("SignOut");
    Service::SetSignedIn(false);
}

Task<std::string> Get(std::string request) { return TheService().Get(std::move(request)); }
Task<bool> Share(std::string link) { return kit.Request("Share", {{"link", link}}, true); }

void Send(const std::string& event, const EventValues& values, std::optional<double> sum) {
    // A missing sum is logged as an empty Json value, which keeps it distinct from a sum of 0.
    kit.LogCall("Send", {{"event", event}, {"values", AsJson(values)}, {"sum", sum ? Json(*sum) : Json()}});
}
void SendPurchase(double price, const std::string& currency, const EventValues& values) {
    kit.LogCall("SendPurchase", {{"price", price}, {"currency", currency}, {"values", AsJson(values)}});
}
void SendActivation() { kit.LogCall("SendActivation"); }

}  // namespace pond::social
