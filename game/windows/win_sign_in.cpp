/*
 * Gives four account buttons the same behaviour. Initialize pairs each with a check for support
 * and a log-in call, and Offer turns these into a button's visibility and its click handler.
 */
#include "game/windows/win_sign_in.h"

#include "game/cloud_save/cloud_helper.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinSignIn::Initialize() {
    const auto cloud = Container::Get<ICloudHelper>();
    using Done = const Action<bool>&;
    // Each function passes on the callback that Offer creates for a click, and holds its own copy
    // of the pointer to the cloud helper for later clicks.
    Offer(*btnFacebook_, cloud->HasFacebook(), [cloud](Done done) { cloud->LogInFacebook(done); });
    Offer(*btnApple_, cloud->HasSignInWithApple(), [cloud](Done done) { cloud->LogInApple(done); });
    Offer(*btnGoogle_, cloud->HasSignInWithGoogle(), [cloud](Done done) { cloud->LogInGoogle(done); });
    Offer(*btnAmazon_, cloud->HasLoginWithAmazon(), [cloud](Done done) { cloud->LogInAmazon(done); });
}

void WinSignIn::Offer(Button& button, bool isOffered, const Action<const Action<bool>&>& logIn) {
    button.Host().SetActive(isOffered);
    button.OnClick.Add(*this, [this, logIn] {
        // An unsuccessful sign-in leaves the window open, so the player can try again or choose
        // another account.
        logIn(Action<bool>(*this, [this](bool isSignedIn) {
            if (isSignedIn && !IsClosing()) Close();  // two sign-ins may have succeeded
        }));
    });
}

void WinSignIn::Describe() {
    Class<WinSignIn> c("Game.Windows.WinSignIn");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinSignIn::Initialize);
    c.parts<&WinSignIn::btnFacebook_, &WinSignIn::btnApple_, &WinSignIn::btnGoogle_, &WinSignIn::btnAmazon_>();
}

}  // namespace Game::Windows
