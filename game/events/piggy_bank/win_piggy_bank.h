#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/effects/skeleton.h"

namespace Game {
class WinPurchaseHelper;
}

namespace Game::GameEvents {

class GameEventPiggyBankInfo;

// Shows how many diamonds the piggy bank holds. The button leads to the merge board until the first limit is reached,
// and sells the diamonds from then on.
class WinPiggyBank final : public WindowAbstract {
  public:
    void Initialize(const Ref<GameEventPiggyBankInfo>& bank);
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    void ShowSavings(const GameEventPiggyBankInfo& bank);
    void OnPurchase(bool isPaid);

    Ref<Skeleton> piggyImageAnim_;
    Ref<Slider> progressSlider_;
    Ref<Object> progressIcon1_;
    Ref<Text> infoText_, limit1Text_, limit2Text_, curValueText_, btnOkCaption_;
    Ref<WinPurchaseHelper> purchase_;
};

}  // namespace Game::GameEvents
