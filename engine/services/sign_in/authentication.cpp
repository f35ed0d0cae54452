/*
 * Registers the sign-in systems in the container and describes their common interface to scripts.
 * Apart from Facebook, the systems share one template, AccountSignIn, and differ in the Provider
 * record that it holds: names, availability and the functions that talk to the platform. Login
 * awaits the provider's signIn, keeps the returned id in memory and in the preferences, and then
 * raises the events. At the next start the constructor reads the id back, so that the player
 * counts as signed in without a new request.
 */
#include "engine/services/sign_in/authentication.h"

#include "engine/core/container.h"
#include "engine/services/sign_in/facebook.h"
#include "engine/services/sign_in/java/google_sign_in.h"
#include "platform/base/log.h"
#include "platform/kits/game_services.h"
#include "platform/outside/kit.h"
#include "platform/preferences/preferences.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using QuorvanVorta::Android::GoogleApi;

// Only InternalError becomes an exception. Any other status goes on to UserId(), and if that gives
// an empty text, Login takes it for a cancellation.
Task<std::string> SignInToGames(Owner& owner) {
    const game_services::SignInStatus status = co_await game_services::SignIn();
    if (status == game_services::SignInStatus::InternalError) throw KitError("ProcessAuthentication. InternalError");
    co_return game_services::UserId();
}

// Describes how a system signs in.
struct Provider {
    // The order of the fields matters, because some systems are registered with a positional list
    // of the first three strings.
    std::string name;  // for the log
    std::string userIdKey;
    std::string preference;  // where the user id is stored
    // While this is false, signIn may stay empty, because Login returns before calling it. An
    // available system must set signIn: calling an empty std::function throws
    // std::bad_function_call.
    bool isAvailable = false;
    // Returns the user id; empty if the player cancelled. Throws KitError on failure.
    std::function<Task<std::string>()> signIn = {};
    std::function<void()> signOut = {};        // if missing, the player stays signed in
    bool reportsMissingProfile = false;        // raises OnProfileLoaded(false) after a failure
    std::string canceled = "SignIn canceled";  // for the log
    std::string unavailable = {};              // an error for the log if the device doesn't support this system
};

// One template serves several systems: the Interface parameter gives each its own type for the
// container. As that base depends on the parameter, its events have to be reached through this->.
template <class Interface>
class AccountSignIn final : public Owner, public Interface {
  public:
    // The id is read through provider_, since the parameter has been moved from by then. A system
    // that isn't available ignores an id in the preferences and starts as signed out.
    AccountSignIn(Provider provider, Preferences& preferences)
        : provider_(std::move(provider)),
          preferences_(preferences),
          userId_(provider_.isAvailable ? preferences.GetText(provider_.preference) : std::string()) {
        // Support needs the account of an earlier sign-in to find its saves.
        if (!provider_.signOut && IsLoggedIn()) LogInfo("{}: {}", provider_.name, userId_);
    }

    bool IsAvailable() const override { return provider_.isAvailable; }
    bool IsLoggedIn() const override { return !userId_.empty(); }
    std::string UserId() const override { return userId_; }
    std::string UserIdKey() const override { return provider_.userIdKey; }

    // The permissions are ignored here. Both early returns skip the events, so that observers hear
    // only of attempts that reach the provider. A KitError ends as AuthResult::Error and isn't
    // passed on to the caller.
    Task<AuthResult> Login(std::vector<std::string>) override {
        if (!CheckIsAvailable()) co_return AuthResult::Cancel;
        // Without signOut, a kept id is enough and the provider isn't asked again. A system with
        // signOut asks it each time, even when the player is signed in, which allows a change of
        // account.
        if (!provider_.signOut && IsLoggedIn()) co_return AuthResult::Success;
        this->OnBeforeLogIn.Raise();
        std::string userId;
        AuthResult result = AuthResult::Cancel;
        try {
            userId = co_await provider_.signIn();
        } catch (const KitError& error) {
            LogError("{}: SignIn failed: {}", provider_.name, error.what());
            result = AuthResult::Error;
        }
        // A non-empty id is what makes a success; an empty one leaves Cancel, or Error from the
        // catch. In both of these cases an id from an earlier sign-in stays as it was.
        if (!userId.empty()) {
            result = AuthResult::Success;
            // The id is kept before any event is raised, so that listeners already see the new
            // UserId() and IsLoggedIn().
            Keep(userId);
        }
        if (result == AuthResult::Cancel) LogInfo("{}: {}", provider_.name, provider_.canceled);
        if (result == AuthResult::Success) LogInfo("{}: SignIn Succeeded {}", provider_.name, userId);
        const bool isLoaded = result == AuthResult::Success;
        if (isLoaded) this->OnProfileLoaded.Raise(true);
        this->OnAuthEvent.Raise(result);
        if (!isLoaded && provider_.reportsMissingProfile) this->OnProfileLoaded.Raise(false);
        co_return result;
    }
    // A system without signOut returns before the id is touched. For the others, the id is gone
    // before OnLogOut is raised, and the event comes even if nobody was signed in.
    void LogOut() override {
        if (!CheckIsAvailable() || !provider_.signOut) return;
        provider_.signOut();
        Keep("");
        this->OnLogOut.Raise(true);
    }

  private:
    // The error is logged only for a provider that has a text for it, such as AppleSignIn; the
    // others decline silently.
    bool CheckIsAvailable() const {
        if (!IsAvailable() && !provider_.unavailable.empty()) LogError("{}: {}", provider_.name, provider_.unavailable);
        return IsAvailable();
    }
    // Changes the id in memory and in the preferences together, so that a restart finds the same
    // state. An empty id removes the entry instead of storing an empty text.
    void Keep(const std::string& userId) {
        userId_ = userId;
        if (userId.empty())
            preferences_.Delete(provider_.preference);
        else
            preferences_.SetText(provider_.preference, userId);
    }

    // Must stay declared before userId_: members are initialized in this order, and userId_ is
    // computed from provider_.
    const Provider provider_;
    Preferences& preferences_;
    std::string userId_;
};

template <class Interface>
void RegisterSystem(Preferences& preferences, Provider provider) {
    Container::Register<Interface>(Make<AccountSignIn<Interface>>(std::move(provider), preferences));
}

}  // namespace

void RegisterSignIns(Preferences& preferences) {
    // Never deleted, so it stays valid for a sign-in that is still running when the program ends.
    // Being static, it can be used by the lambdas below without a capture.
    static Owner& services = *new Owner;
    Container::Register<IFacebook>(Make<Facebook>(preferences));
    // Availability keeps its default of false, so Login returns Cancel at once. Registering the
    // system still lets the container find it.
    RegisterSystem<ILoginWithAmazon>(preferences, {"LoginWithAmazon", "lwa_id", "__login_with_amazon_uid"});
    RegisterSystem<IAppleSignIn>(preferences, {.name = "AppleSignIn",
                                               .userIdKey = "siwa_id",
                                               .preference = "__sign_in_with_apple_uid",
                                               .unavailable = "Feature is not available (needed iOS >= 13)"});
    RegisterSystem<IAppleGameCenterAuth>(preferences, {"AppleGameCenterAuth", "agc_id", "__apple_game_center__"});
    // Availability is asked once, here, and stays fixed for as long as the system exists.
    RegisterSystem<IGoogleSignIn>(preferences, {.name = "GameGoogleSignIn",
                                                .userIdKey = "google_id",
                                                .preference = "__google_sign_uid",
                                                .isAvailable = GoogleApi::IsAvailable(),
                                                .signIn = [] { return GoogleApi::SignIn(services); },
                                                .signOut = &GoogleApi::SignOut});
    // There is no signOut, so after the first success the kept id answers later calls of Login,
    // also after a restart.
    RegisterSystem<IGooglePlayGamesAuth>(preferences, {.name = "GooglePlayGamesAuth",
                                                       .userIdKey = "gpg_id",
                                                       .preference = "__google_play_games__",
                                                       .isAvailable = true,
                                                       .signIn = [] { return SignInToGames(services); },
                                                       .reportsMissingProfile = true,
                                                       .canceled = "ProcessAuthentication. Canceled"});
}

// The systems take these members over through bases(), including IFacebook, which is described
// with its own additions in facebook.cpp.
void IAuthenticationSystem::Describe() {
    Enumeration<AuthResult> result("DeduzUrazod.Social.AuthResult");
    result.value("Success", AuthResult::Success);
    result.value("Error", AuthResult::Error);
    result.value("Cancel", AuthResult::Cancel);
    Class<IAuthenticationSystem> c("DeduzUrazod.Social.IAuthenticationSystem");
    c.property("IsAvailable", &IAuthenticationSystem::IsAvailable);
    c.property("IsLoggedIn", &IAuthenticationSystem::IsLoggedIn);
    c.property("UserId", &IAuthenticationSystem::UserId);
    c.property("UserIdKey", &IAuthenticationSystem::UserIdKey);
    // Only the social network knows more than the id.
    c.property("Profile", +[](const IAuthenticationSystem& system) {
        // Each read creates a new object with just the id filled in, so a script that keeps one
        // doesn't see later changes. It is null when nobody is signed in.
        return system.IsLoggedIn() ? std::make_shared<Profile>(Profile{.userId = system.UserId()}) : nullptr;
    });
    // OnAuthEvent reports the result.
    c.method("Login", +[](IAuthenticationSystem& system, const std::optional<std::vector<std::string>>& permissions) {
        // Scripts may leave the permissions out; the system then gets an empty list.
        return system.Login(permissions.value_or(std::vector<std::string>()));
    });
    c.method("LogOut", &IAuthenticationSystem::LogOut);
    c.constantEvents<&IAuthenticationSystem::OnBeforeLogIn, &IAuthenticationSystem::OnAuthEvent,
                     &IAuthenticationSystem::OnProfileLoaded, &IAuthenticationSystem::OnLogOut>();
    Class<IAppleSignIn>("DeduzUrazod.Social.IAppleSignIn").bases<IAuthenticationSystem>();
    Class<IAppleGameCenterAuth>("DeduzUrazod.Social.IAppleGameCenterAuth").bases<IAuthenticationSystem>();
    Class<IGoogleSignIn>("DeduzUrazod.Social.IGoogleSignIn").bases<IAuthenticationSystem>();
    Class<IGooglePlayGamesAuth>("DeduzUrazod.Social.IGooglePlayGamesAuth").bases<IAuthenticationSystem>();
    Class<ILoginWithAmazon>("DeduzUrazod.Social.ILoginWithAmazon").bases<IAuthenticationSystem>();
}

}  // namespace DeduzUrazod
