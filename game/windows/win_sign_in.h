// Lets the player choose an account for saving the garden online. Offers those that the device supports.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/base/action.h"

namespace Game::Windows {

class WinSignIn final : public WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  private:
    // `logIn` reports whether the player is signed in and the garden is saved. If so, the window closes.
    void Offer(Button& button, bool isOffered, const Action<const Action<bool>&>& logIn);
    Ref<Button> btnFacebook_, btnApple_, btnGoogle_, btnAmazon_;
};

}  // namespace Game::Windows
