// With which account the garden is kept. Those that the phone doesn't know aren't offered.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/base/action.h"

namespace Game::Windows {

class WinSignIn final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  private:
    // `logIn` tells whether the player is signed in and the garden is saved: then the window has done its work.
    void Offer(Button& button, bool isOffered, const Action<const Action<bool>&>& logIn);
    Ref<Button> btnFacebook_, btnApple_, btnGoogle_, btnAmazon_;
};

}  // namespace Game::Windows
