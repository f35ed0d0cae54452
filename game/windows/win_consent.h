// Asks the player for consent, before the first board. Only the button confirms it: if the window is closed in any
// other way, it opens again at the next start.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

// The result is whether the player has confirmed.
class WinConsent final : public AnsweringWindow<bool>, public PointerClickHandler {
  public:
    void Initialize();
    bool AdsIdAgree() const { return adsIdToggle_->IsOn(); }
    void OnPointerClick(PointerEvent& event) override;
    void NotifyClosed() override;
    void CloseByHotKey() override {}  // can't be skipped
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Ref<Text> msgText_;
    Ref<Toggle> adsIdToggle_;
};

}  // namespace Game::Windows
