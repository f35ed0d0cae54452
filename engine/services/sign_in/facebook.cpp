/*
 * Signs the player in to the social network, fetches the profile, shares links and sends analytics
 * events. The constructor starts Open in the background, which announces whether the network's
 * library can be used and then calls OnGameInit. Login raises the events around SignIn, which asks
 * the network for an id, fetches the profile and only then keeps the id in profile_ and in the
 * preferences. Being signed in takes both the network's session and that id. Errors of the kit
 * during opening, sign-in, fetching and sharing end as logged messages and results, not as
 * exceptions for the caller.
 */
#include "engine/services/sign_in/facebook.h"

#include "engine/core/analytics.h"
#include "engine/services/payments/in_app_product.h"
#include "engine/services/sign_in/user_picture.h"
#include "platform/base/log.h"
#include "platform/kits/social.h"
#include "platform/lua/state.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Read by the constructor, written by SignIn and deleted by LogOut; all three must use the same
// key.
constexpr const char* idPreference = "__facebook_uid";

// A field that is missing or isn't text leaves the value as it was, so an email from an earlier
// fetch survives an answer without one.
void Read(const Json& answer, std::string_view name, std::string& value) {
    if (const std::string* text = answer[name].AsText()) value = *text;
}

// Converts a script's table for the analytics kit. The order of the attempts decides the type: a
// flag is tried first and sent as a number, so won = true becomes 1.0. What is neither flag nor
// number is sent as text.
EventValues ValuesOf(const LuaTable& table) {
    EventValues values;
    for (const auto& [key, value] : table.GetData()) {
        if (bool flag = false; value.TryTo(flag))
            values.emplace_back(key.To<std::string>(), flag ? 1.0 : 0.0);
        else if (double number = 0; value.TryTo(number))
            values.emplace_back(key.To<std::string>(), number);
        else
            values.emplace_back(key.To<std::string>(), value.To<std::string>());
    }
    return values;
}

}  // namespace

// The id from the preferences fills the profile before Open starts, so UserId() answers at once.
// The other fields of the profile stay empty until a fetch succeeds.
Facebook::Facebook(Preferences& preferences, bool fetchesProfile)
    : preferences_(preferences),
      fetchesProfile_(fetchesProfile),
      profile_{.userId = preferences.GetText(idPreference)},
      picture_(Make<FacebookPicture>(preferences)) {
    Open().RunDetached();
}

// The catch lets the code after it run in either case: whoever waits for initialized_ gets an
// answer, false if the library couldn't be opened.
Task<> Facebook::Open() {
    try {
        if (!social::IsOpen()) co_await social::Open();
        LogInfo("Facebook: API version {}", social::ApiVersion());
        // The activation is sent by hand only if the library doesn't send events by itself.
        if (!social::HasAutomaticEvents()) social::SendActivation();
    } catch (const KitError& error) {
        LogWarning("Facebook: the social network can't be used. {}", error.what());
    }
    LogInfo("Facebook: Init complete. FB.IsInitialized: {}", social::IsOpen() ? "True" : "False");
    // Listeners learn the state of the library before OnGameInit may start to load the profile.
    initialized_.Invoke(social::IsOpen());
    OnGameInit();
}

// With the constructor's default for fetchesProfile this does nothing, which is how
// RegisterSignIns creates the system.
void Facebook::OnGameInit() {
    if (fetchesProfile_ && IsInitialized() && IsLoggedIn()) LoadProfile().RunDetached();
}

// Without a network it ends silently. Once a fetch is tried, OnProfileLoaded tells the outcome,
// true or false.
Task<> Facebook::LoadProfile() {
    if (!TheEnvironment().HasNetwork()) co_return;
    const bool isLoaded = co_await FetchProfile();
    OnProfileLoaded.Raise(isLoaded);
}

bool Facebook::IsInitialized() const { return social::IsOpen(); }

// After a reset of the player's data, the network may still be signed in although the game has no user id any more.
bool Facebook::IsLoggedIn() const { return social::IsSignedIn() && !profile_.userId.empty(); }

// OnProfileLoaded is raised only after a success; a failure shows in OnAuthEvent alone. By then
// SignIn has kept the new id, so listeners can read it.
Task<AuthResult> Facebook::Login(std::vector<std::string> permissions) {
    OnBeforeLogIn.Raise();
    const AuthResult result = co_await SignIn(std::move(permissions));
    OnAuthEvent.Raise(result);
    if (result == AuthResult::Success) OnProfileLoaded.Raise(true);
    co_return result;
}

Task<AuthResult> Facebook::SignIn(std::vector<std::string> permissions) {
    if (permissions.empty()) permissions = {FacebookPermissions::PublicProfile, FacebookPermissions::UserEmail};
    // One publishing permission turns the whole request into one for publishing: "public_profile"
    // with "publish_actions" asks for Access::Publish. This must be computed before the list is
    // moved into the call below.
    const bool publishes =
        std::ranges::any_of(permissions, [](const auto& one) { return one.starts_with("publish_"); });
    std::string id;
    try {
        id =
            co_await social::SignIn(std::move(permissions), publishes ? social::Access::Publish : social::Access::Read);
    } catch (const KitError& error) {
        LogError("Facebook: Login access token is null. {}", error.what());
        co_return AuthResult::Error;
    }
    // An id without a session means that the session ended in the meantime, and it counts as a
    // cancellation.
    if (!id.empty() && !social::IsSignedIn()) LogInfo("Facebook: Log out.");
    if (id.empty() || !social::IsSignedIn()) co_return AuthResult::Cancel;
    // Say the kept id is "7" and the fetch fails: signing in as "7" again still succeeds, while
    // "8" is refused and signed out.
    const bool isLoaded = co_await FetchProfile();
    // The player is only signed in from here on: progress that was saved before doesn't belong to this account. A player
    // who was signed in already remains so, even if the profile can't be loaded again.
    if (isLoaded || id == profile_.userId) {
        profile_.userId = id;
        preferences_.SetText(idPreference, id);
        co_return AuthResult::Success;
    }
    // Ends the network's session as well, so that it doesn't stay signed in to an account the game
    // has refused. OnLogOut is thus raised before Login raises OnAuthEvent with Error.
    LogOut();
    co_return AuthResult::Error;
}

// Fills the names and the email but not userId, which is left to SignIn. The catch is wider than
// elsewhere because the answer is also parsed inside the try.
Task<bool> Facebook::FetchProfile() {
    if (!TheEnvironment().HasNetwork()) co_return false;
    try {
        const std::string text = co_await social::Get("/me?fields=id,name,first_name,last_name,email");
        const Json answer = Json::Parse(text);
        // Checked after the wait and before the first write: otherwise the names would land in a
        // profile that LogOut has just emptied.
        if (!social::IsSignedIn()) co_return false;  // the player has signed out meanwhile
        Read(answer, "name", profile_.name);
        Read(answer, "first_name", profile_.firstName);
        Read(answer, "last_name", profile_.lastName);
        Read(answer, "email", profile_.email);
        co_return true;
    } catch (const std::exception& error) {
        LogWarning("Facebook: the profile can't be fetched. {}", error.what());
        co_return false;
    }
}

// The check is for the network's session and not for IsLoggedIn(), so a session can be ended even
// when the game has no id. The entry and the profile are cleared before the event, so that
// listeners find nobody signed in.
void Facebook::LogOut() {
    if (!social::IsSignedIn()) return LogWarning("Facebook: User is not logged in");
    preferences_.Delete(idPreference);
    social::SignOut();
    profile_ = {};
    OnLogOut.Raise(true);
}

// Takes the link by value, because ShareLink doesn't wait and its caller's string may be gone
// before sharing ends. A KitError is reported to listeners as false.
Task<> Facebook::Share(std::string uri) {
    bool isShared = false;
    try {
        isShared = co_await social::Share(std::move(uri));
    } catch (const KitError& error) {
        LogWarning("Facebook: the link wasn't shared. {}", error.what());
    }
    shared_.Invoke(isShared);
}

void Facebook::LogAppEvent(const std::string& logEvent, std::optional<double> valueToSum,
                           const EventValues& parameters) {
    social::Send(logEvent, parameters, valueToSum);
}

// An item with a price of 0 or less, or without a currency, is logged and not sent. The product is
// optional; its title becomes the name of the parameter and its Sku the value.
void Facebook::LogPurchaseEvent(const AnalyticsEvent& item) {
    const double price = item.Metric("Price");
    const std::string currency = item.Attribute("Currency");
    if (price <= 0) return LogError("Facebook: SendPurchaseEvent: Incorrect cost value {}", price);
    if (currency.empty()) return LogError("Facebook: SendPurchaseEvent: Currency value is null or empty");
    EventValues values;
    if (item.Product()) values.emplace_back(item.Product()->Title(), item.Product()->Sku());
    social::SendPurchase(price, currency, values);
}

void Facebook::Describe() {
    // Profile is also what the Profile property of the other systems returns.
    Class<Profile> profile("DeduzUrazod.Social.Profile");
    profile.property("UserId", &Profile::userId);
    profile.property("Name", &Profile::name);
    profile.property("FirstName", &Profile::firstName);
    profile.property("LastName", &Profile::lastName);
    profile.property("Email", &Profile::email);
    profile.property("Picture", &Profile::picture);
    using Permissions = FacebookPermissions;
    Class<Permissions> permissions("DeduzUrazod.Social.FacebookPermissions");
    permissions.staticProperty("PublicProfile", +[] { return std::string(Permissions::PublicProfile); });
    permissions.staticProperty("UserFriends", +[] { return std::string(Permissions::UserFriends); });
    permissions.staticProperty("UserLocation", +[] { return std::string(Permissions::UserLocation); });
    permissions.staticProperty("UserEmail", +[] { return std::string(Permissions::UserEmail); });
    Class<IFacebook> c("DeduzUrazod.Social.IFacebook");
    c.bases<IAuthenticationSystem>();
    c.property("ApiVersion", +[](const IFacebook&) { return social::ApiVersion(); });
    c.property("IsInitialized", &IFacebook::IsInitialized);
    // The explicit return type hands out the event itself; plain auto would try to return a copy.
    c.property("OnSdkInitComplete", +[](IFacebook& facebook) -> const auto& { return facebook.OnSdkInitComplete(); });
    c.method("OnGameInit", &IFacebook::OnGameInit);
    c.property("Profile", +[](IFacebook& facebook) {
        // Scripts get a copy with the picture added, which later sign-ins don't change. Unlike for
        // the other systems, it isn't null when nobody is signed in; its id may then be empty.
        auto profile = std::make_shared<Profile>(facebook.GetProfile());
        profile->picture = facebook.Picture();
        return profile;
    });
    // The form without a sum insists on a table, whereas the form below takes a missing one as no
    // parameters.
    c.method("LogAppEvent", +[](IFacebook& facebook, const std::string& name, const std::shared_ptr<LuaTable>& table) {
        if (!table) return LogError("Facebook: LogAppEvent. Lua table is null");
        facebook.LogAppEvent(name, {}, ValuesOf(*table));
    }).optional();
    c.method("LogAppEvent", +[](IFacebook& facebook, const std::string& name, std::optional<double> valueToSum,
                                const std::shared_ptr<LuaTable>& parameters) {
        facebook.LogAppEvent(name, valueToSum, parameters ? ValuesOf(*parameters) : EventValues());
    }).optional();
    c.method("LogPurchaseEvent", &IFacebook::LogPurchaseEvent);
    c.method("ShareLink", &IFacebook::ShareLink).optional();
    c.property("OnShareEvent", +[](IFacebook& facebook) -> const auto& { return facebook.OnShareEvent(); });
    // Scripts pass the fields of these entries to RegisterLuaDelegateType, which ignores them.
    c.property("LuaDelegates", +[](const IFacebook&) { return std::vector<std::string>(2); });
}

}  // namespace DeduzUrazod
