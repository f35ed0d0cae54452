// The starter pack, offered on its own after an ad: who buys it sees none any more.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "game/hud/image_spinner.h"
#include "game/shop/bank_manager.h"
#include "platform/ui/text.h"

namespace Game::Windows {

class WinOfferNoAds final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize(const std::shared_ptr<IStarterPackStoreGroup>& pack);  // its first product
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    void ShowReward(const Reward& reward);
    Task<> WaitForStore();
    void OnStoreInited(bool isOpen);
    void ShowPrice();

    Ref<ImageSpinner> spinner_;
    Ref<Object> badgeObj_;
    Ref<Text> badgeText_, diamondsText_, energyText_;
    std::shared_ptr<IStoreContent> product_;
};

}  // namespace Game::Windows
