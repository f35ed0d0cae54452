// The social network: sign-in, sharing links, and analytics events.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/events.h"
#include "engine/services/sign_in/authentication.h"
#include "platform/kits/analytics.h"

namespace DeduzUrazod {

// A declaration is enough here, since the class is used only by reference.
class AnalyticsEvent;

// Adds to the common sign-in what only the social network offers. Scripts are given this
// interface, so a new member has to be described in Facebook::Describe() before they can use it.
class IFacebook : public IAuthenticationSystem {
  public:
    virtual const Profile& GetProfile() const = 0;
    virtual const std::shared_ptr<IUserPicture>& Picture() const = 0;
    virtual bool IsInitialized() const = 0;
    virtual Events::ITavroOneTimeEvent<bool>& OnSdkInitComplete() = 0;  // whether the network's library can be used
    // Called when the library is ready. Loads the profile if the system was created to do so and the player is signed in.
    virtual void OnGameInit() = 0;
    virtual void ShareLink(const std::string& uri) = 0;
    virtual Events::ITavroEvent<bool>& OnShareEvent() = 0;  // true if the link was shared
    virtual void LogAppEvent(const std::string& logEvent, std::optional<double> valueToSum,
                             const EventValues& parameters) = 0;
    virtual void LogPurchaseEvent(const AnalyticsEvent& item) = 0;  // the price must be above 0
};

struct FacebookPermissions {  // for Login()
    static constexpr const char *PublicProfile = "public_profile", *UserFriends = "user_friends",
                                *UserLocation = "user_location", *UserEmail = "email";
};

class Facebook final : public Owner, public IFacebook {
  public:
    // Starts opening the network's library without waiting for it; OnSdkInitComplete() tells when
    // that has ended.
    explicit Facebook(Preferences& preferences, bool fetchesProfile = false);

    // Says nothing about the library, which may have failed to open; IsInitialized() answers that.
    bool IsAvailable() const override { return true; }
    bool IsLoggedIn() const override;
    // May return the id from the preferences while IsLoggedIn() is false, because the network has
    // no session. Check IsLoggedIn() before relying on it.
    std::string UserId() const override { return profile_.userId; }
    std::string UserIdKey() const override { return "facebook_id"; }
    Task<AuthResult> Login(std::vector<std::string> permissions) override;
    void LogOut() override;

    const Profile& GetProfile() const override { return profile_; }
    const std::shared_ptr<IUserPicture>& Picture() const override { return picture_; }
    bool IsInitialized() const override;
    Events::ITavroOneTimeEvent<bool>& OnSdkInitComplete() override { return initialized_; }
    void OnGameInit() override;
    // Returns without waiting; the outcome comes through OnShareEvent().
    void ShareLink(const std::string& uri) override { Share(uri).RunDetached(); }
    Events::ITavroEvent<bool>& OnShareEvent() override { return shared_; }
    void LogAppEvent(const std::string& logEvent, std::optional<double> valueToSum,
                     const EventValues& parameters) override;
    void LogPurchaseEvent(const AnalyticsEvent& item) override;
    static void Describe();

  private:
    Task<> Open();
    // The part of Login that does the work and decides the result; Login adds the events around
    // it.
    Task<AuthResult> SignIn(std::vector<std::string> permissions);
    Task<> Share(std::string uri);
    Task<bool> FetchProfile();
    // FetchProfile followed by OnProfileLoaded, for loading outside of Login.
    Task<> LoadProfile();

    // Kept as a reference, so the preferences must outlive this object.
    Preferences& preferences_;
    const bool fetchesProfile_;
    // Its userId matches the entry in the preferences: SignIn and LogOut change both.
    Profile profile_;
    std::shared_ptr<IUserPicture> picture_;
    Events::TavroOneTimeEvent<bool> initialized_;
    Events::TavroEvent<bool> shared_;
};

}  // namespace DeduzUrazod
