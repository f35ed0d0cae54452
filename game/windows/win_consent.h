// Asks the player for consent, before the first board. Only its button confirms: closed in any other way, it comes
// again with the next start.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/ui/controls.h"

namespace Game::Windows {

// Its answer is whether the player has confirmed.
class WinConsent final : public DeduzUrazod::AnsweringWindow<bool>, public PointerClickHandler {
  public:
    void Initialize() { adsIdToggle_->SetOnQuietly(true); }
    bool AdsIdAgree() const { return adsIdToggle_->IsOn(); }
    void OnPointerClick(PointerEvent& event) override;
    void TellClosed() override;
    void CloseByHotKey() override {}  // closing it is no answer
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Ref<Text> msgText_;
    Ref<Toggle> adsIdToggle_;
};

}  // namespace Game::Windows
