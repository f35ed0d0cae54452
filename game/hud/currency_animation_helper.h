// The layer above all windows in which rewards fly to counters, with the templates that the services for flying rewards
// use: counters.h and rewards_animation_handler.h.
#pragma once
#include <memory>

#include "engine/ui/components/popup_info_prefab.h"
#include "game/economy/currency.h"

namespace Game::UI {

class CurrencyAnimationHelper final : public Component {
  public:
    // Throws GoneError if the scene with the layer isn't loaded.
    static std::shared_ptr<CurrencyAnimationHelper> Instance();

    Object& CreateIcon(CurrencyType currency);
    DeduzUrazod::UI::PopupInfoPrefab& CreatePopup() { return popupPrefab_->Create(Host()); }
    static void Describe();

  protected:
    void OnCreated() override { instance_ = this; }

  private:
    static Ref<CurrencyAnimationHelper> instance_;
    Ref<DeduzUrazod::UI::PopupInfoPrefab> popupPrefab_;
};

}  // namespace Game::UI
