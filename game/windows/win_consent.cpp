/*
 * Asks for the player's privacy choices and saves them when OK is pressed. Taps on the text open
 * the links in it, and closing without OK gives the answer false. `Describe` also lets scripts
 * read the saved choices and open the dialog.
 */
#include "game/windows/win_consent.h"

#include "engine/ui/windows/windows_manager.h"
#include "game/settings/consent.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/kits/phone.h"
#include "platform/types/describe.h"

namespace Game::Windows {

void WinConsent::Initialize() {
    LogInfo("GameConsent: Showing dialog");
    adsIdToggle_->SetOnQuietly(true);
}

// The window's texts contain the URL under the name of the link.
void WinConsent::OnPointerClick(PointerEvent& event) {
    const std::string link = msgText_->LinkAt(event.WorldPosition());
    // An empty name means that the tap missed the links, which is no error. Otherwise the name is
    // the key of a text that holds the URL, and a failure to open it is logged.
    if (!link.empty() && !phone::OpenUrl(GetString(link))) LogError("WinConsent: Unknown key '{}'", link);
}

void WinConsent::OnOkPressed() {
    // Saved before the window closes, so that code waiting for the closing already reads the new
    // choice.
    GameConsent::Confirm(app::TheApp().GetPreferences(), AdsIdAgree());
    LogInfo("GameConsent: Result: {}", AdsIdAgree() ? "True" : "False");
    CloseWith(true);
}

void WinConsent::NotifyClosed() {
    // Has to be set before the base class reports the closing to whoever awaits the answer.
    SetDefaultAnswer(false);
    AnsweringWindow::NotifyClosed();
}

void WinConsent::Describe() {
    // An empty type that exists to carry the static members under their script name.
    struct Consent {};  // for scripts
    Class<Consent> consent("Game.GameConsent");
    consent.staticProperty("IsPrivacyShown",
                           +[] { return GameConsent::IsPrivacyShown(app::TheApp().GetPreferences()); });
    consent.staticProperty("IsAdsIdAgree", +[] { return GameConsent::IsAdsIdAgree(app::TheApp().GetPreferences()); });
    consent.staticMethod("ShowPrivacyDialog", +[](const Action<>& onComplete) {
        const auto window = Open<WinConsent>();
        // If the window can't be opened, the script continues at once instead of waiting for a
        // closing that never comes. `onComplete` gets no answer in either case; scripts read the
        // choice from the properties above.
        if (!window) return onComplete();
        window->OnClosed.Add(*window, [onComplete] { onComplete(); });
    });

    Class<WinConsent> c("Game.Windows.WinConsent");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinConsent::Initialize);
    c.parts<&WinConsent::msgText_, &WinConsent::adsIdToggle_>();
}

}  // namespace Game::Windows
